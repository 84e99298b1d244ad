/*
 * Finds the numbers of equal columns that have white running down between them. The constructor
 * sweeps once over words and rules and keeps just the longest white run of each column of pixels.
 * Every search works on these lengths: it turns them into marks for a required length and width,
 * then asks of each count whether there are marks near all its boundaries and enough unmarked
 * space inside its columns. Marks are stored as running sums, so that counting them in a span
 * takes two lookups.
 */
#include "MultiColumn/Preparation/WhiteCorridors.h"

#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <span>

// A column of pixels belongs to a corridor if the white in it, and in most columns around it, has a certain length.
// Short and wide corridors are tried first, then ever longer ones, which may be narrower.

namespace Velmora {

namespace {

// Words and rules in the rectangle, from top to bottom.
Vtl::CArray<CSRect> collectObstacles(const CPageContent& content, const CSRect& rect)
{
    Vtl::CArray<CSRect> obstacles;
    const auto collect = [&](const auto& objects) {
        for (const CShapedObject* object : CollectObjectsInRect(objects, rect)) {
            // Clipped to the bounds, because its sides become indices into an array that is just
            // as wide as they are.
            if (Intersects(*object, rect))
                obstacles.Add(object->GetRect() & rect);
        }
    };
    collect(*content.WordFragments);
    collect(*content.BlackSeparators[0]);
    // The sweep measures white from the lowest bottom so far to the next top, which works only if
    // the tops ascend.
    std::ranges::sort(obstacles, {}, &CSRect::top);
    return obstacles;
}

}

CWhiteCorridors::CWhiteCorridors(const CColumnedRegion& region, const CSRect& bounds)
    : region(region), columns(GetColumns(bounds))
{
    struct CWhite {
        int Top; // below all obstacles so far
        int MaxLength = 0;
    };
    Vtl::CArray<CWhite> whites(columns.Length(), CWhite{bounds.top});
    const auto addObstacle = [&](const CSRect& rect) {
        for (CWhite& white : std::span(whites).subspan(rect.left - bounds.left, rect.Width())) {
            // With bounds from 0 to 400 and obstacles at 100 to 120, 110 to 115 and 300 to 320,
            // the runs are 100, 180 and 80, and 180 is kept. The second obstacle gives -10, which
            // the maximum ignores, and it doesn't move Top back up.
            white.MaxLength = std::max(white.MaxLength, rect.top - white.Top);
            white.Top = std::max<int>(white.Top, rect.bottom);
        }
    };
    std::ranges::for_each(collectObstacles(region.GetContent(), bounds), addObstacle);
    // An obstacle without height closes the last run. Without it, white below the last word would
    // be lost, and a column with no obstacles would have the length 0.
    addObstacle({bounds.left, bounds.bottom, bounds.right, bounds.bottom});
    for (const CWhite& white : whites)
        lengths.Add(white.MaxLength);
}

CColumnsCounts CWhiteCorridors::FindCounts(const CSRect& rect, CColumnsCounts skipped) const
{
    const int lengthStep = std::max(3 * region.VerticalSpacing + 4 * region.TextHeight, 1);
    const int minWidth = std::min(region.HorizontalSpacing, region.TextHeight);
    // For a minWidth of 12 the trials ask for widths of 24, 18, 12 and then 6, while the length
    // grows by one step each time.
    const int widths[] = {2 * minWidth, 3 * minWidth / 2, minWidth, minWidth / 2}; // the last one for all longer ones
    const int height = rect.Height();

    CColumnsCounts counts;
    for (int trial = 1, length = 0; length < height; ++trial) {
        length = std::min(trial * lengthStep, height);
        const bool isAlongAll = 10 * length >= 9 * height;
        int width = widths[std::min<int>(trial, std::size(widths)) - 1];
        if (isAlongAll)
            width = std::min(width, minWidth);
        if (width >= columns.Length())
            break;

        const CSums marks = markCorridors(length, width);
        // From the last width on, only the length grows, so marks can't come back. Before that,
        // the next trial is narrower and may find some where this one found none.
        if (trial >= std::ssize(widths) && marks.back() == 0)
            break; // nor are there longer ones
        for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count) {
            // The share of the columns' width that must stay unmarked. Corridors along nearly the
            // whole height may take up much more of it than short ones.
            const Vtl::rational minShare = isAlongAll   ? Vtl::rational(3, 10)
                                           : count == 2 ? Vtl::rational(8, 10)
                                                        : Vtl::rational(7, 10);
            if (!counts[count] && !skipped[count] && areColumnsParted(marks, rect, count) &&
                areColumnsFilled(marks, rect, count, minShare))
                counts.set(count);
        }
    }
    return counts;
}

// A column is marked if four fifths of those in a window around it are long enough.
CWhiteCorridors::CSums CWhiteCorridors::markCorridors(int minLength, int width) const
{
    const int size = lengths.Size();
    CSums longOnes(size + 1, 0), marks(size + 1, 0);
    for (int i = 0; i < size; ++i)
        longOnes[i + 1] = longOnes[i] + (lengths[i] >= minLength);
    // A width of 12 gives 5 columns to the left, the column itself and 6 to the right, of which 10
    // must be long enough.
    const int right = width / 2, left = width - right - 1;
    const int minCount = static_cast<int>(Vtl::RoundDiv(4 * width, 5));
    for (int i = 0; i < size; ++i) {
        // Widths below 3 mark nothing, nor does a window that sticks out of the bounds.
        const bool isMarked =
            left >= 1 && i >= left && i + right < size && longOnes[i + right + 1] - longOnes[i - left] >= minCount;
        marks[i + 1] = marks[i] + isMarked;
    }
    return marks;
}

bool CWhiteCorridors::areColumnsParted(const CSums& marks, const CSRect& rect, int count) const
{
    const int tolerance = rect.Width() / count / 8;
    for (int i = 1; i < count; ++i) {
        const int x = GetColumnBoundary(rect, count, i);
        if (countMarks(marks, x - tolerance, x + tolerance + 1) == 0)
            return false;
    }
    return true;
}

bool CWhiteCorridors::areColumnsFilled(
    const CSums& marks, const CSRect& rect, int count, const Vtl::rational& minShare) const
{
    // Half a tenth is left out at either end of a column, so that the corridor at the boundary
    // isn't held against the text. Three columns across 600 pixels are measured over 180 each; for
    // a share of 7/10, up to 162 of the 540 may be marked.
    const int tenth = rect.Width() / count / 10;
    // Columns of fewer than 10 pixels are too narrow to judge. This also keeps the total above 0.
    if (tenth == 0)
        return false;
    int total = 0, marked = 0;
    for (int i = 0; i < count; ++i) {
        const int left = GetColumnBoundary(rect, count, i) + tenth / 2;
        const int right = GetColumnBoundary(rect, count, i + 1) - tenth / 2;
        total += right - left;
        marked += countMarks(marks, left, right);
    }
    return Vtl::rational(total - marked, total) >= minShare;
}

int CWhiteCorridors::countMarks(const CSums& marks, int from, int to) const
{
    // Clamped, since the tolerance around a boundary may reach beyond the bounds, where there are
    // no marks.
    const auto sumTo = [&](int x) { return marks[std::clamp(x - columns.start, 0, columns.Length())]; };
    return sumTo(to) - sumTo(from);
}

}
