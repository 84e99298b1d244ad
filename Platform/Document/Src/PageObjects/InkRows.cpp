/*
 * Searches lists of black runs, copies them from and to black-and-white images, and derives new
 * lists from them without changing the source. Runs are half-open intervals, sorted and apart
 * within their row, and a marker closes each row, so that a sweep needs no count of runs. Rows are
 * appended from top to bottom: single runs and then CloseRow, or a whole row at once with AddRow.
 */
#include "Platform/Document/Src/PageObjects/InkRows.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora::PageObjects {

int CInkRows::FindRun(int y, int from, int to) const
{
    // The first run that ends after from is the only candidate. With runs 2-5 and 8-12, a search
    // in [5, 8) passes over the first and finds that the second starts too late: -1. If all runs
    // end before, the marker is left, which starts too far right to match.
    const CSInterval* const run =
        std::partition_point(Row(y), Row(y + 1) - 1, [from](const CSInterval& each) { return each.end <= from; });
    return run->start < to ? static_cast<int>(run - runs.data()) : -1;
}

int CInkRows::FindRun(int y, int from, int to, int n) const
{
    const CSInterval* const first = Row(y);
    const CSInterval* const end = Row(y + 1) - 1;
    // Starts at the guess and walks to the same run that the binary search would find, so a bad
    // guess costs time but doesn't change the result. Only the upper end is clamped: n must not be
    // negative.
    const CSInterval* run = std::min(first + n, end);
    while (run != first && run[-1].end > from)
        --run;
    while (run != end && run->end <= from)
        ++run;
    return run->start < to ? static_cast<int>(run - runs.data()) : -1;
}

void CInkRows::Reserve(int rows, int positions)
{
    rowStarts.Reserve(rows + 1);
    runs.Reserve(positions);
}

void CInkRows::CloseRow()
{
    // The marker must come before the row start is noted, since the next row begins behind it.
    runs.push_back(Image::EndOfRuns);
    rowStarts.push_back(Size());
}

void CInkRows::AddRow(const CSInterval* row)
{
    // The marker is copied along with the runs, so no CloseRow may follow.
    runs.insert(runs.end(), row, Image::NextRow(row));
    rowStarts.push_back(Size());
}

CInkRows ReadInk(Image::IImage& blackWhite)
{
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(blackWhite.GetReader());
    CInkRows ink(blackWhite.GetWidth());
    ink.Reserve(blackWhite.GetHeight(), 0);
    for (int y = 0; y < blackWhite.GetHeight(); ++y) {
        ink.AddRow(reader->GetRow(y));
        reader->ReleaseRow(y);
    }
    return ink;
}

Vtl::CPtr<Image::IImage> CreateImage(const CInkRows& ink, int resolution)
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    const Vtl::CPtr<Image::IImage> image = services->CreateBWImage(ink.Width(), ink.Height(), resolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
    for (int y = 0; y < ink.Height(); ++y) {
        // Without the marker.
        const int runs = ink.RowStart(y + 1) - ink.RowStart(y) - 1;
        writer->SetRowEnd(Image::CopyRuns(ink.Row(y), writer->GetRowBuffer(runs)));
        writer->CloseRow();
    }
    return image;
}

namespace {

// Compares each row with the one above: where white turns black a column's stretch of ink begins, where black turns
// white one ends. The stretches are found from top to bottom and put into their columns at the end.
class CTransposer {
public:
    explicit CTransposer(const CInkRows& ink) : ink(ink) {}
    CInkRows Transpose();

private:
    struct CStretch {
        int column;
        CSInterval rows;
    };
    void compareRows(const CSInterval* above, const CSInterval* row, int y);
    CInkRows sortByColumns() const;

    const CInkRows& ink;
    // Left over from an earlier stretch, and without meaning, where the last row compared is
    // white.
    Vtl::CArray<short> began; // by column: the first row of the stretch that is open there
    Vtl::CArray<CStretch> stretches;
};

CInkRows CTransposer::Transpose()
{
    began.SetSize(ink.Width());
    stretches.Reserve(ink.Size());
    // One step more than there are rows: the empty row below the last one ends the stretches that
    // reach the bottom.
    for (int y = 0; y <= ink.Height(); ++y)
        compareRows(y == 0 ? &Image::EndOfRuns : ink.Row(y - 1), y == ink.Height() ? &Image::EndOfRuns : ink.Row(y), y);
    return sortByColumns();
}

void CTransposer::compareRows(const CSInterval* above, const CSInterval* run, int y)
{
    // With 2-6 above and 4-9 in row 7, stretches end in columns 2 and 3, columns 4 and 5 go on,
    // and in 6 to 8 new ones begin at 7.
    int aboveStart = above->start, start = run->start; // of what is left of the two runs
    for (;;) {
        if (aboveStart < start) {
            const int end = std::min<int>(above->end, start);
            for (int x = aboveStart; x < end; ++x)
                stretches.push_back({x, {began.data()[x], y}});
            aboveStart = end;
        } else if (start < aboveStart) {
            const int end = std::min<int>(run->end, aboveStart);
            std::fill(began.data() + start, began.data() + end, static_cast<short>(y));
            start = end;
        } else if (start == Image::EndOfRuns.start) {
            return;
        } else {
            aboveStart = start = std::min(above->end, run->end);
        }
        if (aboveStart == above->end)
            aboveStart = (++above)->start;
        if (start == run->end)
            start = (++run)->start;
    }
}

CInkRows CTransposer::sortByColumns() const
{
    Vtl::CArray<int> columnStarts;
    columnStarts.SetSize(ink.Width() + 1);
    for (const CStretch& stretch : stretches)
        ++columnStarts.data()[stretch.column + 1];
    // Counts of 2, 0 and 1 stretches give the starts 0, 3, 4 and 6.
    for (int x = 0; x < ink.Width(); ++x)
        columnStarts[x + 1] += columnStarts[x] + 1; // with the marker

    // Filled with markers beforehand: the stretches leave the last place of each column free, and
    // its marker stays there.
    Vtl::CArray<CSInterval> runs(columnStarts.back(), Image::EndOfRuns);
    Vtl::CArray<int> next = columnStarts;
    // Stretches were found from top to bottom, so those of a column arrive in order.
    for (const CStretch& stretch : stretches)
        runs.data()[next.data()[stretch.column]++] = stretch.rows;
    return CInkRows(ink.Height(), std::move(runs), std::move(columnStarts));
}

}

CInkRows Transpose(const CInkRows& ink)
{
    return CTransposer(ink).Transpose();
}

CInkRows GetWhite(const CInkRows& ink, const CSRect& rect)
{
    CInkRows white(ink.Width());
    for (int y = 0; y < ink.Height(); ++y) {
        if (rect.top <= y && y < rect.bottom) {
            // Where white may begin next. In a rectangle from 10 to 30, runs 5-12 and 20-25 leave
            // 12-20 and 25-30.
            int start = rect.left;
            for (const CSInterval* run = ink.Row(y); run->start < rect.right && !Image::IsEndOfRuns(*run); ++run) {
                if (run->start > start)
                    white.AddRun({start, run->start});
                start = std::max<int>(start, run->end);
            }
            if (start < rect.right)
                white.AddRun({start, rect.right});
        }
        // Rows outside the rectangle are closed as well, so that row numbers stay those of the
        // ink.
        white.CloseRow();
    }
    return white;
}

CInkRows Subtract(const CInkRows& ink, const CInkRows& taken)
{
    CInkRows rest(ink.Width());
    // A taken run can split a run of ink in two, which adds one run at most.
    rest.Reserve(ink.Height(), ink.Size() + taken.Size());
    // Room for the most runs that a row can hold, and the marker: a width of 5 allows 3 runs,
    // which makes 4 places.
    Vtl::CArray<CSInterval> row(ink.Width() / 2 + 2);
    for (int y = 0; y < ink.Height(); ++y) {
        const CSInterval* remaining = ink.Row(y);
        if (!Image::IsEndOfRuns(*taken.Row(y))) {
            Image::CombineRuns<Image::SO_Subtract>(ink.Row(y), taken.Row(y), row.data());
            remaining = row.data();
        }
        rest.AddRow(remaining);
    }
    return rest;
}

}
