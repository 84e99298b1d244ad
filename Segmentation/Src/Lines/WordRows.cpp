#include "Lines/WordRows.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

constexpr int levelTolerance = 1; // pixels
constexpr int minLettersOnLevel = 3;
constexpr int minStretchInBandHeights = 7; // a shorter stretch of text doesn't show its level

// Calls visit(rectangle, isLetter) for the ink of the words; what is lower than a quarter of its word is no letter.
template<class TVisitor>
void forEachComponent(CWordRow words, const TVisitor& visit)
{
    for (const auto& word : words) {
        if (word->RasterInfo == nullptr)
            continue;
        for (const auto& component : word->RasterInfo->Components)
            visit(component->GetRect(), 4 * component->GetRect().Height() >= word->GetRect().Height());
    }
}

bool isOnLevel(int y, int level)
{
    return std::abs(y - level) <= levelTolerance;
}

// From where most letters begin to where those of them end that have no tails. All rows if no two letters agree.
CSInterval calculateLevelBand(CWordRow words)
{
    const CSInterval rows = GetRows(GetBoundingRect(words));
    CProfileBuilder builder(rows);
    forEachComponent(words, [&](const CSRect& rect, bool isLetter) {
        if (isLetter)
            builder.Add({rect.top - levelTolerance, std::min<int>(rect.top + levelTolerance + 1, rows.end)});
    });
    const Vtl::CArray<int> lettersBeginningNear = builder.Build();
    const int peak = HistogramFindMaximum(lettersBeginningNear, 0, rows.Length());
    if (lettersBeginningNear[peak] < 2)
        return rows;

    const int top = rows.start + peak;
    Vtl::CArray<int> bottoms;
    forEachComponent(words, [&](const CSRect& rect, bool) {
        if (isOnLevel(rect.top, top))
            bottoms.Add(rect.bottom);
    });
    const CSInterval band(top, GetQuantile(std::move(bottoms), {1, 3}));
    return band.IsEmpty() ? rows : band;
}

bool isBandSupported(CWordRow words, CSInterval band)
{
    int onTop = 0, onBottom = 0;
    forEachComponent(words, [&](const CSRect& rect, bool isLetter) {
        onTop += isLetter && isOnLevel(rect.top, band.start);
        onBottom += isLetter && isOnLevel(rect.bottom, band.end);
    });
    return onTop >= minLettersOnLevel && onBottom >= minLettersOnLevel;
}

// Both ends moved the same way, by 1/100 inch on average, and by a quarter of what both bands cover.
bool areBandsDifferent(CSInterval a, CSInterval b, int resolution)
{
    if (Contains(a, b) || Contains(b, a))
        return false;
    const int minShift = std::max((resolution + 50) / 100, 2);
    return std::abs(a.start - b.start) + std::abs(a.end - b.end) >= 2 * minShift &&
           4 * GetOverlap(a, b) <= 3 * GetHull(a, b).Length();
}

// The columns of the fewest words, taken from one end, that stand on another level than the band. Empty: there are
// none.
CSInterval findStepRangeFromEnd(CWordRow words, CSInterval band, bool isLeftEnd, int resolution)
{
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> sorted(words.begin(), words.end());
    Vtl::QuickSort(sorted, [&](const auto& a, const auto& b) { return isLeftEnd ? ByLeft(a, b) : ByLeft(b, a); });

    const CSInterval allColumns = GetColumns(GetBoundingRect(words));
    CSInterval columns;
    for (int count = 1; count < sorted.Size(); ++count) {
        const CWordRow stretch = CWordRow(sorted).first(count);
        columns = GetHull(columns, GetColumns(stretch.back()->GetRect()));
        if (columns == allColumns)
            break;
        if (columns.Length() < minStretchInBandHeights * band.Length())
            continue;
        const CSInterval kernel = CalculateKernelBand(stretch);
        if (areBandsDifferent(band, kernel, resolution) && isBandSupported(stretch, kernel))
            return columns;
    }
    return {};
}

CSInterval findStepRange(CWordRow words, CSInterval band, int resolution)
{
    const CSInterval left = findStepRangeFromEnd(words, band, /*isLeftEnd*/ true, resolution);
    const CSInterval right = findStepRangeFromEnd(words, band, /*isLeftEnd*/ false, resolution);
    const CSInterval range = !left.IsEmpty() && (right.IsEmpty() || left.Length() < right.Length()) ? left : right;
    // What begins last needn't end last: it may stand over a long word, and is no end of the row then.
    const CSRect rect = GetBoundingRect(words);
    return range.start == rect.left || range.end == rect.right ? range : CSInterval();
}

// Parts on different levels have the smallest rectangles when each word is on its side.
CDividedRow divideIntoSmallestAreas(CWordRow words, const CIntervals& gaps)
{
    const auto areaOfParts = [&](CSInterval gap) {
        const auto [left, right] = DivideAtGap(words, gap);
        return GetArea(GetBoundingRect(left)) + GetArea(GetBoundingRect(right));
    };
    return DivideAtGap(words, std::ranges::min(gaps, {}, areaOfParts));
}

}

CIntervals FindWordGaps(CWordRow words)
{
    CIntervals columns;
    for (const auto& word : words)
        columns.Add(GetColumns(word->GetRect()));
    IntervalsSortAndUniteClose(columns, 0);
    return GetIntervalsGaps(columns);
}

CDividedRow DivideAtGap(CWordRow words, CSInterval gap)
{
    CDividedRow parts;
    for (const auto& word : words)
        parts[word->GetRect().right <= gap.start ? 0 : 1].Add(word);
    return parts;
}

CSInterval CalculateKernelBand(CWordRow words)
{
    Vtl::CArray<int> tops, bottoms;
    const auto add = [&](const CSRect& rect) {
        tops.Add(rect.top);
        bottoms.Add(rect.bottom);
    };
    for (const auto& word : words) {
        if (word->RasterInfo == nullptr) {
            add(word->GetRect());
            continue;
        }
        for (const auto& component : word->RasterInfo->Components) {
            if (4 * component->GetRect().Height() > word->GetRect().Height())
                add(component->GetRect());
        }
    }

    const CSInterval rows = GetRows(GetBoundingRect(words));
    if (tops.empty())
        return rows;
    const CSInterval band(GetQuantile(std::move(tops), {2, 3}), GetQuantile(std::move(bottoms), {1, 3}));
    return 4 * band.Length() < rows.Length() ? rows : band;
}

std::optional<CDividedRow> DivideAtLevelStep(CWordRow words, const CIntervals& gaps, int resolution)
{
    const CSInterval band = calculateLevelBand(words);
    const CSInterval stepRange = findStepRange(words, band, resolution);
    if (gaps.empty() || stepRange.IsEmpty())
        return std::nullopt;

    CDividedRow parts = divideIntoSmallestAreas(words, gaps);
    auto& [level, stepped] = parts;
    if (Contains(GetColumns(GetBoundingRect(level)), stepRange))
        std::swap(level, stepped);
    const CSInterval levelColumns = GetColumns(GetBoundingRect(level));
    const CSInterval steppedColumns = GetColumns(GetBoundingRect(stepped));
    if (!Contains(steppedColumns, stepRange) || levelColumns.Length() < minStretchInBandHeights * band.Length() ||
        steppedColumns.Length() > 2 * levelColumns.Length())
        return std::nullopt;

    const CSInterval levelBand = calculateLevelBand(level);
    if (!isOnLevel(levelBand.start, band.start) || !isOnLevel(levelBand.end, band.end) ||
        !areBandsDifferent(band, calculateLevelBand(stepped), resolution))
        return std::nullopt;
    return parts;
}

}
