/*
 * Turns points, rectangles, regions and pixels by two shears in whole pixels. CShifts rounds the
 * shifts, so all of them follow the same numbers: columns move by Down, then rows by Right, and
 * the way back undoes the rows first. Regions go through run lists: moveRows shifts them row by
 * row, while moveColumns spreads them over new rows strip by strip.
 */
#include "Platform/Image/Src/Deskew.h"

#include "Platform/Image/RunList.h"

#include <cmath>
#include <numbers>

namespace Image {

// Neighbouring columns that move equally far.
struct CDeskew::CStrip {
    int left, right, down;
};

CDeskew::CShifts::CShifts(double degrees, Vtl::CSize sourceSize)
    : fall(std::tan(degrees * std::numbers::pi / 180)), lean(std::sin(degrees * std::numbers::pi / 90) / 2)
{
    // The origin must still be zero while the source is measured. Afterwards Down and Right
    // subtract the corner found here, so that the moved source begins at 0, 0.
    const Vtl::CRect moved = Move(Vtl::CRect{0, 0, sourceSize.width, sourceSize.height}, Forward);
    origin = {moved.left, moved.top};
    targetSize = {moved.Width(), moved.Height()};
}

static int roundToPixel(double shift)
{
    // Halves go up for either sign: 2.5 becomes 3 and -2.5 becomes -2.
    return static_cast<int>(std::floor(shift + 0.5));
}

int CDeskew::CShifts::Down(int x) const
{
    return roundToPixel(x * fall) - origin.y;
}

int CDeskew::CShifts::Right(int y) const
{
    // Down has already taken origin.y off the row, so it is added again before the lean is
    // applied.
    return -roundToPixel((y + origin.y) * lean) - origin.x;
}

Vtl::CPoint CDeskew::CShifts::Move(Vtl::CPoint pixel, TWay way) const
{
    if (way == Forward) {
        pixel.y += Down(pixel.x);
        // Right needs the row after the column has moved. The way back starts with that same row,
        // regains the column and can then take off its Down.
        pixel.x += Right(pixel.y);
    } else {
        pixel.x -= Right(pixel.y);
        pixel.y -= Down(pixel.x);
    }
    return pixel;
}

Vtl::CRect CDeskew::CShifts::Move(const Vtl::CRect& rect, TWay way) const
{
    Vtl::CRect bounds;
    for (const int x : {rect.left, rect.right - 1})
        for (const int y : {rect.top, rect.bottom - 1}) {
            const Vtl::CPoint corner = Move(Vtl::CPoint{x, y}, way);
            bounds = bounds | Vtl::CRect{corner.x, corner.y, corner.x + 1, corner.y + 1};
        }
    return bounds;
}

// At 3 degrees the fall is about 0.052, so a full strip is 19 or 20 columns wide.
std::vector<CDeskew::CStrip> CDeskew::findStrips(int left, int right) const
{
    std::vector<CStrip> strips;
    for (int x = left; x < right; ++x) {
        const int down = shifts.Down(x);
        if (strips.empty() || strips.back().down != down)
            strips.push_back({x, x, down});
        strips.back().right = x + 1;
    }
    return strips;
}

void CDeskew::MovePixels(CByteImage& source, CByteImage& target) const
{
    const std::vector<CStrip> strips = findStrips(0, source.GetWidth());
    // A target row takes a strip from source row y - down; where there is no such row, the target
    // keeps its white.
    for (int y = 0; y < target.GetHeight(); ++y)
        for (const auto& [left, right, down] : strips)
            if (0 <= y - down && y - down < source.GetHeight())
                std::copy_n(source.Pixel(left, y - down), (right - left) * source.PixelSize(),
                    target.Pixel(left + shifts.Right(y), y));
}

void CDeskew::moveRegion(IRegion& region, TWay way) const
{
    // moveColumns reads the first and the last strip, so it needs at least one column.
    if (region.IsEmpty())
        return;
    if (way == Forward) {
        moveColumns(region, way);
        moveRows(region, way);
    } else {
        moveRows(region, way);
        moveColumns(region, way);
    }
}

void CDeskew::moveRows(IRegion& region, TWay way) const
{
    const Vtl::CRect bounds = region.GetBoundingRect();
    std::vector<CSInterval> rows;
    for (int y = bounds.top; y < bounds.bottom; ++y) {
        const CSInterval* const row = region.GetRow(y);
        const size_t rowStart = rows.size();
        rows.resize(rowStart + (NextRow(row) - row));
        // The limits below apply before the shift: with right = 5, runs are cut at 32762, so that
        // the shifted ones fit 16 bits.
        const int right = way == Forward ? shifts.Right(y) : -shifts.Right(y);
        const CSInterval* const rowEnd =
            ClipRuns(row, INT16_MIN - right, INT16_MAX - right, right, rows.data() + rowStart);
        rows.resize(rowEnd - rows.data());
    }
    region.SetRows(rows.data(), bounds.Height(), {0, bounds.top});
}

// Strip by strip the runs go to other rows. Those of a new row come from the left if the old rows are read in the right
// order: upwards if the strips move further down from one to the next.
void CDeskew::moveColumns(IRegion& region, TWay way) const
{
    const Vtl::CRect bounds = region.GetBoundingRect();
    const std::vector<CStrip> strips = findStrips(bounds.left, bounds.right);
    std::vector<int> stripOfColumn;
    for (size_t i = 0; i < strips.size(); ++i)
        stripOfColumn.insert(stripOfColumn.end(), strips[i].right - strips[i].left, static_cast<int>(i));

    const int direction = way == Forward ? 1 : -1;
    const bool isFalling = direction * strips.front().down < direction * strips.back().down;
    // The shifts run one way from left to right, so the outer strips hold the extremes. Rows 10 to
    // 19 with shifts from -1 to 2 need rows 9 to 21, so top is 9 and height 13.
    const auto [least, most] = std::minmax({direction * strips.front().down, direction * strips.back().down});
    const int top = bounds.top + least, height = bounds.Height() + most - least;
    const auto visitPieces = [&](const auto& visit) {
        for (int i = 0; i < bounds.Height(); ++i) {
            // If one strip moves by 0 and the next by 1, new row 5 takes its left piece from old
            // row 5 and the next from old row 4, so row 5 must be read first.
            const int y = isFalling ? bounds.bottom - 1 - i : bounds.top + i;
            for (const CSInterval* run = region.GetRow(y); !IsEndOfRuns(*run); ++run) {
                const CStrip* strip = &strips[stripOfColumn[run->start - bounds.left]];
                for (int start = run->start; start < run->end; start = (strip++)->right)
                    visit(y + direction * strip->down - top, start, std::min<int>(run->end, strip->right));
            }
        }
    };

    std::vector<int> ends(height + 1); // of the rows, without their markers
    visitPieces([&](int row, int, int) { ++ends[row + 1]; });
    // Counts become row starts, with one place more for each marker: counts of 2, 0 and 1 give the
    // starts 0, 3 and 4 and a total of 6.
    for (int row = 0; row < height; ++row)
        ends[row + 1] += ends[row] + 1;
    std::vector<CSInterval> runs(ends.back());
    const std::vector<int> starts = ends;
    visitPieces([&](int row, int start, int end) {
        // ends[row] is now the next free place of the row. A piece that touches the run before it
        // extends that run instead of opening a new one.
        if (ends[row] > starts[row] && runs[ends[row] - 1].end == start)
            runs[ends[row] - 1].end = static_cast<int16_t>(end);
        else
            runs[ends[row]++] = CSInterval(start, end);
    });

    // Joined pieces have left room behind the rows.
    CSInterval* next = runs.data();
    // An empty row still gets its marker, since SetRows is told only how many rows there are.
    for (int row = 0; row < height; ++row) {
        next = std::copy(runs.data() + starts[row], runs.data() + ends[row], next);
        *next++ = EndOfRuns;
    }
    region.SetRows(runs.data(), height, {0, top});
}

}
