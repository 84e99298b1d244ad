// From top to bottom of the page: the gap between two lines that stand side by side opens a corridor or makes one
// longer, and what stands in a corridor narrows it or ends it. Vertical text comes transposed.
//
// A gutter may be no wider than the widest gaps between words, so that lines run across it. They are cut at all gaps
// that are wide for a word space. By chance such gaps lie below each other in two or three lines, but not in five.

#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"

#include "Platform/Document/Src/PageObjects/LastSeen.h"
#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Image/RunList.h"

#include <cmath>

namespace Velmora::PageObjects {

namespace {

constexpr double minWidthInHeights = 0.55, sureWidthInHeights = 0.8; // of a gap; heights of the text
constexpr int minGaps = 5, minWideGaps = 3;                          // that make the narrowest corridor, and a wide one
constexpr int minGapsInBend = 2;                                     // that continue another corridor
constexpr int minGapsAcrossRules = 4;                                // that make one of pieces between a table's rules
constexpr double maxReachInHeights = 4;                              // of a corridor to its last rule or next gap
constexpr int manyGaps = 10;                                         // that tell of a table without its rules
constexpr int sureGaps = 15;                                         // that leave no doubt, however narrow they are
constexpr int gapsInSparseColumn = 2;                                // that part the columns of a few rows far apart
constexpr double minSparseWidthInHeights = 3, maxSparseShiftInHeights = 2;

// A piece of a line of text, or what no gap may run through.
struct CItem {
    CSRect Rect;
    bool IsBlocker = false;
    int Neighbour = -1; // the nearest line to the right of a line
};

struct CCorridor {
    CSRect Rect;
    int GapCount = 1;
    bool IsNarrowerSide = false;    // of a cut one: worth nothing unless it continues another
    int EndOfTextBelow = INT16_MAX; // of the first one below its gaps that runs across another corridor
};

class CCorridorsFinder {
public:
    CCorridorsFinder(const CLines& lines, const CObstacles& blockers, const CObstacles& rulesBetweenColumns,
        int textHeight, double minHeight, bool isVertical);
    Vtl::CArray<CCorridor> Find();

private:
    void addLines(const CLines& lines, int textHeight);
    void findNeighbours();
    bool isFree(const CSRect& gap, int itemIndex) const;
    void cutCorridors(const CSRect& rect);
    void extendCorridor(const CSRect& gap);
    void narrow(CCorridor& corridor, int left, int right);
    void close(const CCorridor& corridor);
    void joinAcrossRules();
    void addSparseColumns();
    void addContinuations();
    void extendToRules();
    bool cutAtTable(int index);
    bool cutAtLevel(int index, int level, bool isTableBelow, const CSRect& left, const CSRect& right);
    bool goesOn(const Vtl::CArray<CCorridor>& others, const CSRect& free, int top, int bottom) const;

    const double minWidth, sureWidth, minHeight, maxReach, minSparseWidth, maxSparseShift;
    Vtl::CArray<CItem> items;          // by top, then left
    Vtl::CArray<CSRect> dividers;      // rules between columns
    Vtl::CArray<CSRect> blockersAbove; // seen so far that may reach further down
    Vtl::CArray<CCorridor> corridors;
    Vtl::CArray<CCorridor> found, tooShort;
};

}

static bool isHigher(const CSRect& a, const CSRect& b)
{
    return a.top != b.top ? a.top < b.top : a.left < b.left;
}

static bool shareColumns(const CSRect& a, const CSRect& b)
{
    return a.left < b.right && b.left < a.right;
}

CCorridorsFinder::CCorridorsFinder(const CLines& lines, const CObstacles& blockers,
    const CObstacles& rulesBetweenColumns, int textHeight, double minHeight, bool isVertical)
    : minWidth(minWidthInHeights * textHeight),
      sureWidth(sureWidthInHeights * textHeight),
      minHeight(minHeight),
      maxReach(maxReachInHeights * textHeight),
      minSparseWidth(minSparseWidthInHeights * textHeight),
      maxSparseShift(maxSparseShiftInHeights * textHeight)
{
    addLines(lines, textHeight);
    for (const CRectangularArea* const blocker : blockers)
        items.push_back({isVertical ? Transpose(blocker->GetRect()) : blocker->GetRect(), true});
    std::ranges::stable_sort(items, isHigher, &CItem::Rect);
    for (const CRectangularArea* const rule : rulesBetweenColumns)
        dividers.push_back(isVertical ? Transpose(rule->GetRect()) : rule->GetRect());
}

// In pieces, cut at wide gaps.
void CCorridorsFinder::addLines(const CLines& lines, int textHeight)
{
    const double wide = 1.2 * IObjectsExtraction().EstimateWordSpacing(lines);
    for (const CLineFragment* const line : lines) {
        CSRect piece, last;
        for (const auto& word : line->GetWordFragments()) {
            const CSRect rect = ReadingRect(*word);
            const double height =
                std::max<int>({textHeight, last.Height(), rect.Height()}); // large print has wide spaces
            if (!piece.IsEmpty() && rect.left - piece.right >= height / textHeight * std::max(wide, minWidth)) {
                items.push_back({piece});
                piece = CSRect();
            }
            piece |= rect;
            last = rect;
        }
        items.push_back({piece});
    }
}

Vtl::CArray<CCorridor> CCorridorsFinder::Find()
{
    findNeighbours();
    for (int i = 0; i < items.Size(); ++i) {
        const CItem& item = items[i];
        cutCorridors(item.Rect);
        std::erase_if(blockersAbove, [&](const CSRect& blocker) { return blocker.bottom <= item.Rect.top; });
        if (item.IsBlocker)
            blockersAbove.push_back(item.Rect);
        if (item.Neighbour < 0)
            continue;
        const CSRect& neighbour = items[item.Neighbour].Rect;
        const CSRect gap(item.Rect.right, std::min(item.Rect.top, neighbour.top), neighbour.left,
            std::max(item.Rect.bottom, neighbour.bottom));
        if (gap.Width() >= minWidth && isFree(gap, i))
            extendCorridor(gap);
    }
    std::ranges::for_each(corridors, [this](const CCorridor& corridor) { close(corridor); });
    joinAcrossRules();
    addSparseColumns();
    addContinuations();
    for (int i = 0; i < found.Size();)
        i += !cutAtTable(i);
    extendToRules();
    return std::move(found);
}

// Of blockers that have begun before the item, and of those that follow it.
bool CCorridorsFinder::isFree(const CSRect& gap, int itemIndex) const
{
    for (int i = itemIndex + 1; i < items.Size() && items[i].Rect.top < gap.bottom; ++i)
        if (items[i].IsBlocker && Intersects(items[i].Rect, gap))
            return false;
    return std::ranges::none_of(blockersAbove, [&](const CSRect& blocker) { return Intersects(blocker, gap); });
}

void CCorridorsFinder::findNeighbours()
{
    std::vector<int> fromRight;
    int bottom = 0;
    for (int i = 0; i < items.Size(); ++i) {
        if (items[i].IsBlocker)
            continue;
        fromRight.push_back(i);
        bottom = std::max<int>(bottom, items[i].Rect.bottom);
    }
    std::ranges::stable_sort(fromRight, std::greater(), [&](int i) { return items[i].Rect.left; });
    CLastSeen last(0, bottom);
    for (const int i : fromRight) {
        CItem& item = items[i];
        int leastGap = INT16_MAX;
        last.Visit(item.Rect.top, item.Rect.bottom, [&](int index) {
            const CSRect& other = items[index].Rect;
            const int common = std::min(item.Rect.bottom, other.bottom) - std::max(item.Rect.top, other.top);
            const int gap = other.left - item.Rect.right;
            if (other.right <= item.Rect.right && 2 * common >= other.Height())
                items[index].Neighbour = -1; // this line hides what is right of it
            if (gap >= 0 && gap < leastGap && 4 * common >= std::min(item.Rect.Height(), other.Height())) {
                leastGap = gap;
                item.Neighbour = index;
            }
        });
        last.Enter(item.Rect.top, item.Rect.bottom, i, [](int, int) { return true; });
    }
}

// What is free on both sides of it goes on.
void CCorridorsFinder::cutCorridors(const CSRect& rect)
{
    constexpr int minGapsOfColumns = 2;
    bool runsAcross = false;
    for (int i = corridors.Size() - 1; i >= 0; --i) {
        const CCorridor corridor = corridors[i];
        const CSRect& free = corridor.Rect;
        if (rect.left >= free.right || rect.right <= free.left)
            continue;
        runsAcross = runsAcross || (rect.left < free.left && free.right < rect.right && rect.Height() > minWidth &&
                                       corridor.GapCount >= minGapsOfColumns);
        const bool isLeftWider = rect.left - free.left >= free.right - rect.right;
        const CSInterval left(free.left, rect.left), right(rect.right, free.right);
        const CSInterval wider = isLeftWider ? left : right, other = isLeftWider ? right : left;
        narrow(corridors[i], wider.start, wider.end);
        if (other.end - other.start >= minWidth)
            corridors.push_back({CSRect(other.start, free.top, other.end, free.bottom), corridor.GapCount, true});
    }
    std::erase_if(corridors, [](const CCorridor& corridor) { return corridor.GapCount == 0; });
    for (CCorridor& corridor : corridors)
        if (runsAcross && corridor.Rect.bottom <= rect.top)
            corridor.EndOfTextBelow = std::min<int>(corridor.EndOfTextBelow, rect.bottom);
}

// Before a number without the "$" of the row above, a gap covers the corridors on both sides of that sign. It belongs
// to the first one, unless it shares far more with the other: else the gap between the names of rows and their numbers
// would be lost.
void CCorridorsFinder::extendCorridor(const CSRect& gap)
{
    constexpr int farMore = 4; // times
    const auto getCommonWidth = [&](const CCorridor& corridor) {
        return std::min(corridor.Rect.right, gap.right) - std::max(corridor.Rect.left, gap.left);
    };
    const CCorridor* own = nullptr;
    for (const CCorridor& corridor : corridors) {
        const int width = getCommonWidth(corridor);
        if (!corridor.IsNarrowerSide && width >= minWidth && (!own || width > farMore * getCommonWidth(*own)))
            own = &corridor;
    }
    for (CCorridor& corridor : corridors) {
        if (&corridor != own && (!corridor.IsNarrowerSide || getCommonWidth(corridor) < minWidth))
            continue;
        // By chance a word space of the text below a table lies in the white between its columns.
        const bool isWordSpace = gap.Width() < sureWidth && farMore * getCommonWidth(corridor) < corridor.Rect.Width();
        // A short text between two tables leaves the white between their last columns free.
        const bool isInNextTable = corridor.EndOfTextBelow <= gap.top && gap.top - corridor.Rect.bottom > maxReach;
        if (&corridor == own && (isWordSpace || isInNextTable)) {
            close(corridor);
            corridor = {gap};
            continue;
        }
        narrow(corridor, std::max(corridor.Rect.left, gap.left), std::min(corridor.Rect.right, gap.right));
        corridor.Rect.bottom = std::max(corridor.Rect.bottom, gap.bottom);
        ++corridor.GapCount;
        corridor.EndOfTextBelow = INT16_MAX;
    }
    if (!own)
        corridors.push_back({gap});
}

// A corridor that loses more than half of its width was one by itself so far. One that gets too narrow has no gaps
// left.
void CCorridorsFinder::narrow(CCorridor& corridor, int left, int right)
{
    const bool isTooNarrow = right - left < minWidth;
    if (isTooNarrow || 2 * (right - left) < corridor.Rect.Width())
        close(corridor);
    if (isTooNarrow)
        corridor.GapCount = 0;
    corridor.Rect = CSRect(left, corridor.Rect.top, right, corridor.Rect.bottom);
}

void CCorridorsFinder::close(const CCorridor& corridor)
{
    const double narrowness = std::max((sureWidth - corridor.Rect.Width()) / (sureWidth - minWidth), 0.);
    const int neededGaps = minWideGaps + static_cast<int>(std::ceil(narrowness * (minGaps - minWideGaps)));
    if (corridor.GapCount >= neededGaps && corridor.Rect.Height() >= minHeight && !corridor.IsNarrowerSide)
        found.push_back(corridor);
    else
        tooShort.push_back(corridor);
}

// A rule below each row or two of a table ends every gap. Pieces in one place, at most a text's height apart, count
// together. Where rules part the columns, too, nothing is missing.
void CCorridorsFinder::joinAcrossRules()
{
    const double maxDistance = maxReach / maxReachInHeights;
    const auto canJoin = [&](const CCorridor& corridor) {
        return corridor.GapCount > 0 && !corridor.IsNarrowerSide &&
               std::ranges::none_of(dividers, [&](const CSRect& rule) { return Intersects(rule, corridor.Rect); });
    };
    std::ranges::stable_sort(tooShort, {}, [](const CCorridor& corridor) { return corridor.Rect.top; });
    for (int i = 0; i < tooShort.Size(); ++i) {
        if (!canJoin(tooShort[i]))
            continue;
        CSRect rect = tooShort[i].Rect;
        int gapCount = tooShort[i].GapCount;
        std::vector<int> parts = {i};
        for (int j = i + 1; j < tooShort.Size(); ++j) {
            const CCorridor& next = tooShort[j];
            const int left = std::max(rect.left, next.Rect.left), right = std::min(rect.right, next.Rect.right);
            const int distance = next.Rect.top - rect.bottom;
            if (distance > maxDistance)
                break; // so are all that follow
            if (right - left < minWidth || distance < 0 || !canJoin(next))
                continue;
            rect = CSRect(left, rect.top, right, next.Rect.bottom);
            gapCount += next.GapCount;
            parts.push_back(j);
        }
        if (parts.size() < 2 || gapCount < minGapsAcrossRules)
            continue;
        for (const int part : parts) {
            found.push_back(tooShort[part]);
            tooShort[part].GapCount = 0;
        }
    }
}

// Where the names in a table take several lines, or blank ones part its entries, a few rows make a high table. Two gaps
// tell nothing alone, but wide ones of one height side by side lie between columns. A table that has other corridors
// needs none of these.
void CCorridorsFinder::addSparseColumns()
{
    const auto isSparse = [this, known = found](const CCorridor& corridor) {
        const CSRect& free = corridor.Rect;
        return corridor.GapCount == gapsInSparseColumn && !corridor.IsNarrowerSide && free.Width() >= minSparseWidth &&
               free.Height() >= minHeight && std::ranges::none_of(known, [&](const CCorridor& other) {
                   return other.Rect.top < free.bottom && free.top < other.Rect.bottom;
               });
    };
    Vtl::CArray<CCorridor> sparse;
    std::ranges::copy_if(tooShort, std::back_inserter(sparse), isSparse);
    for (CCorridor& corridor : tooShort) {
        const CSRect& free = corridor.Rect;
        const auto isBeside = [&](const CCorridor& other) {
            return !shareColumns(other.Rect, free) && std::abs(other.Rect.top - free.top) <= maxSparseShift &&
                   std::abs(other.Rect.bottom - free.bottom) <= maxSparseShift;
        };
        if (isSparse(corridor) && std::ranges::any_of(sparse, isBeside)) {
            found.push_back(corridor);
            corridor.GapCount = 0;
        }
    }
}

// Where a gutter bends, its last lines are a corridor of their own. Below what spans the columns it goes on in its
// place.
void CCorridorsFinder::addContinuations()
{
    const auto continues = [&](const CCorridor& corridor, const CCorridor& other) {
        const int common =
            std::min(corridor.Rect.right, other.Rect.right) - std::max(corridor.Rect.left, other.Rect.left);
        const int distance =
            std::max(corridor.Rect.top, other.Rect.top) - std::min(corridor.Rect.bottom, other.Rect.bottom);
        const bool isInPlace = 5 * common >= 4 * std::max(corridor.Rect.Width(), other.Rect.Width());
        return corridor.IsNarrowerSide ? isInPlace && distance > 0
                                       : isInPlace || (2 * common >= minWidth && distance <= minWidth);
    };
    std::erase_if(tooShort, [&](const CCorridor& corridor) {
        return corridor.GapCount < minGapsInBend ||
               std::ranges::none_of(found, [&](const CCorridor& other) { return continues(corridor, other); });
    });
    found.AppendArray(tooShort);
}

// By chance a gutter lies in the place of a gap between the columns of a table above or below it. The table's gaps on
// both sides begin or end together there, and the lines of the text run across their places.
bool CCorridorsFinder::cutAtTable(int index)
{
    const CSRect free = found[index].Rect;
    for (const auto edge : {&CSRect::top, &CSRect::bottom})
        for (const CCorridor& left : found) {
            const int level = left.Rect.*edge;
            if (left.Rect.right > free.left || level - free.top < minHeight || free.bottom - level < minHeight)
                continue;
            const auto right = std::ranges::find_if(found, [&](const CCorridor& other) {
                return other.Rect.left >= free.right && std::abs(other.Rect.*edge - level) <= minWidth;
            });
            if (right != found.end() && cutAtLevel(index, level, edge == &CSRect::top, left.Rect, right->Rect))
                return true;
        }
    return false;
}

// Unless too few lines of text run across the places of the gaps on the left and on the right.
bool CCorridorsFinder::cutAtLevel(int index, int level, bool isTableBelow, const CSRect& left, const CSRect& right)
{
    constexpr int minLinesAcross = 3; // the names above groups of columns take less
    const CSRect free = found[index].Rect;
    CCorridor above{CSRect(), 0}, below = above;
    int linesAcross = 0;
    for (const CItem& item : items) {
        if (item.Neighbour < 0)
            continue;
        const CSRect &line = item.Rect, &next = items[item.Neighbour].Rect;
        const int top = std::min(line.top, next.top), bottom = std::max(line.bottom, next.bottom);
        if (line.right > free.left || next.left < free.right || top < free.top || bottom > free.bottom)
            continue;
        const bool isAbove = top + bottom < 2 * level;
        CCorridor& part = isAbove ? above : below;
        part.Rect |= CSRect(free.left, top, free.right, bottom);
        ++part.GapCount;
        linesAcross += isAbove == isTableBelow && line.left <= left.left && right.right <= next.right;
    }
    const bool isCut = above.GapCount > 0 && below.GapCount > 0 && above.Rect != free && below.Rect != free;
    if (!isCut || linesAcross < minLinesAcross)
        return false;
    found[index] = above;
    found.push_back(below);
    return true;
}

// A small table has gaps in a few rows only, but it goes from rule to rule, and so do the gaps between its columns.
void CCorridorsFinder::extendToRules()
{
    const Vtl::CArray<CCorridor> inText = found;
    for (CCorridor& corridor : found) {
        if (corridor.GapCount >= manyGaps)
            continue;
        const CSRect free = corridor.Rect;
        CSRect above(0, INT16_MIN, 0, INT16_MIN), below(0, INT16_MAX, 0, INT16_MAX); // what it would run into
        for (const CItem& item : items) {
            if (!shareColumns(item.Rect, free))
                continue;
            if (item.Rect.bottom <= free.top && item.Rect.bottom > above.bottom)
                above = item.Rect;
            if (item.Rect.top >= free.bottom && item.Rect.top < below.top)
                below = item.Rect;
        }
        const auto isRule = [&](const CSRect& rect) {
            return rect.left < free.left && free.right < rect.right && 2 * rect.Height() < minWidth;
        };
        if (isRule(above) && isRule(below) && free.top - above.bottom <= maxReach &&
            below.top - free.bottom <= maxReach && !goesOn(inText, free, above.top, below.bottom))
            corridor.Rect = CSRect(free.left, above.bottom, free.right, below.top);
    }
}

// Then these are rules between the rows of a larger table. Above the first one there may still be the head's single
// row.
bool CCorridorsFinder::goesOn(const Vtl::CArray<CCorridor>& others, const CSRect& free, int top, int bottom) const
{
    const auto isAbove = [&](const CCorridor& other) {
        return shareColumns(other.Rect, free) && other.Rect.bottom <= top && top - other.Rect.bottom <= maxReach;
    };
    const auto isBeforeGapBelow = [&](const CItem& item) {
        return item.Neighbour >= 0 && item.Rect.top >= bottom && item.Rect.top - bottom <= maxReach &&
               std::min(items[item.Neighbour].Rect.left, free.right) - std::max(item.Rect.right, free.left) >= minWidth;
    };
    return std::ranges::any_of(others, isAbove) || std::ranges::any_of(items, isBeforeGapBelow);
}

Vtl::CPtr<CWhiteSeparators> FindWhiteSeparators(const CLines& lines, const CObstacles& blockers, int textHeight,
    const Vtl::rational& minHeight, bool isVertical, const CObstacles& rulesBetweenColumns)
{
    const Vtl::CPtr<CWhiteSeparators> separators(new CWhiteSeparators);
    if (textHeight <= 0)
        return separators;
    Vtl::CArray<Vtl::CPtr<CWhiteSeparator>> found;
    const double leastHeight = textHeight * minHeight.ToDouble();
    for (const CCorridor& corridor :
        CCorridorsFinder(lines, blockers, rulesBetweenColumns, textHeight, leastHeight, isVertical).Find()) {
        const CSRect& rect = corridor.Rect;
        const CQuality byWidth(std::min(1024, 1024 * rect.Width() / textHeight));
        const CQuality byLength(std::min(1024, 1024 * corridor.GapCount / sureGaps));
        found.push_back(new CWhiteSeparator(isVertical ? Transpose(rect) : rect, !isVertical, byWidth | byLength));
    }
    AddSorted(*separators, found);
    return separators;
}

// What a drawing covers, slice by slice: a frame is no obstacle for the gaps inside it.
static void addSlices(const Image::IRegion& region, int height, std::vector<CRectangularArea>& slices)
{
    const Vtl::CRect bounds = region.GetBoundingRect();
    std::vector<CSInterval> runs;
    for (int top = bounds.top; top < bounds.bottom; top += height) {
        const int bottom = std::min(top + height, bounds.bottom);
        runs.clear();
        for (int y = top; y < bottom; ++y)
            runs.insert(runs.end(), region.GetRow(y), Image::FindEndOfRuns(region.GetRow(y)));
        std::ranges::sort(runs, {}, &CSInterval::start);
        for (size_t i = 0; i < runs.size();) {
            int end = runs[i].end;
            const int start = runs[i].start;
            for (++i; i < runs.size() && runs[i].start < end + height; ++i)
                end = std::max<int>(end, runs[i].end);
            slices.emplace_back(CSRect(start, top, end, bottom));
        }
    }
}

void AddWhiteSeparators(bool isVerticalText, const Vtl::CArray<CSRect>& tableHeads, CPageContent& content)
{
    CWords words, others;
    for (const CWordFragments* const fragments : {&*content.WordFragments, &*content.VertWordFragments})
        for (const auto& fragment : *fragments) {
            // Less than half a point: a speck, or a bit of a faint rule between columns.
            const bool isTooThin = 144 * ReadingRect(*fragment).Width() <= content.GetResolution();
            const bool isWord = IsText(*fragment) && fragment->IsVertical == isVerticalText && !isTooThin;
            (isWord ? words : others).push_back(fragment);
        }
    const CBlackSeparators& rulesAcross = *content.BlackSeparators[!isVerticalText];
    const CBlackSeparators& rulesAlong = *content.BlackSeparators[isVerticalText];

    const IObjectsExtraction extraction;
    const Vtl::CPtr<CLineFragments> fragments =
        extraction.BuildLines(words, CObstacles(rulesAcross.begin(), rulesAcross.end()));
    const CLines lines(fragments->begin(), fragments->end());
    const int textHeight = extraction.EstimateTextHeight(lines);
    if (textHeight <= 0)
        return;

    CObstacles blockers(rulesAlong.begin(), rulesAlong.end());
    // A dark page has its columns on the zone.
    const auto isPageItself = [&](const CInvertedZone& zone) {
        const auto getArea = [](const CSRect& rect) { return static_cast<long long>(rect.Width()) * rect.Height(); };
        return 2 * getArea(zone.GetRect()) >= getArea(content.GetPageRect());
    };
    // So has the head of a table: its texts stand side by side.
    const auto hasColumns = [&](const CInvertedZone& zone) {
        CLines texts;
        std::ranges::copy_if(lines, std::back_inserter(texts),
            [&](const CLineFragment* line) { return line->IsInverted && Intersects(line->GetRect(), zone.GetRect()); });
        return std::ranges::any_of(texts, [&](const CLineFragment* text) {
            return std::ranges::any_of(texts, [left = ReadingRect(*text)](const CLineFragment* other) {
                const CSRect right = ReadingRect(*other);
                return left.right <= right.left && left.top < right.bottom && right.top < left.bottom;
            });
        });
    };
    for (const auto& zone : *content.InvertedZones)
        if (!isPageItself(*zone) && !hasColumns(*zone))
            blockers.push_back(zone);
    std::vector<CRectangularArea> slices;
    for (const CWordFragment* const other : others) {
        const CSRect rect = isVerticalText ? Transpose(other->GetRect()) : other->GetRect();
        const bool isBitOfRule = 4 * rect.Width() < textHeight && rect.Height() > 2 * rect.Width(); // between columns
        if (other->HasShape())
            addSlices(*other->OwnRegion, (textHeight + 1) / 2, slices);
        else if (std::max(rect.Width(), rect.Height()) >= textHeight && !isBitOfRule)
            blockers.push_back(other);
    }
    for (const CSRect& head : tableHeads) { // the table's columns begin here
        const CSRect rect = isVerticalText ? Transpose(head) : head;
        slices.emplace_back(CSRect(rect.left, rect.top, rect.right, rect.top + 1));
    }
    for (const CRectangularArea& slice : slices)
        blockers.push_back(&slice);
    constexpr int minHeight = 3; // text heights
    AddSorted(*content.WhiteSeparators[!isVerticalText],
        *FindWhiteSeparators(lines, blockers, textHeight, minHeight, isVerticalText,
            CObstacles(rulesAcross.begin(), rulesAcross.end())));
}

}
