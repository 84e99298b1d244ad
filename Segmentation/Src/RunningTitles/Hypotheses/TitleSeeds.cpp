/*
 * Picks lines near the upper or lower end of an area that have no other line between them and the
 * border, and makes a title of each. Lines from a band at that end are sorted from the border
 * inwards and cut off by depth before these seeds are chosen. Growth starts once all seeds are
 * known. The caller's set of used lines is updated throughout, so that no line joins two titles.
 */
#include "RunningTitles/Hypotheses/TitleSeeds.h"

#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/TitleGrower.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CQuality minSureTextQuality(512);

// How far the line is from the side. Only differences count.
int getDepth(const CLineFragment& line, TSide side)
{
    // Bottoms are negated so that smaller means nearer on both sides: of bottoms 900 and 950, the
    // latter gives -950 and sorts first.
    return side == S_Top ? line.GetRect().top : -line.GetRect().bottom;
}

void sortByDepth(CLines& lines, TSide side)
{
    Vtl::QuickSort(lines,
        [side](const CLineFragment* a, const CLineFragment* b) { return getDepth(*a, side) < getDepth(*b, side); });
}

// The row behind the lowest ink in the lower half of the page. A large margin must not hide the footer.
int findContentBottom(const CRunningTitlesArea& area)
{
    const auto components =
        CollectObjectsInHorzStrip(*area.GetContent().RasterComponents, area.Rect.Height() / 2, area.Rect.bottom);
    if (components.empty())
        return area.Rect.bottom;
    int bottom = 0;
    for (const CRasterComponent* component : components) {
        const CSRect& rect = component->GetRect();
        // Ink that sticks out of the region, even by a little, can't set the bottom.
        if (rect.bottom > bottom && Contains(area.Rect, rect) && area.Region->ContainsRect(rect))
            bottom = rect.bottom;
    }
    return bottom + 1;
}

CLines collectBorderLines(TSide side, const CRunningTitlesArea& area)
{
    if (area.Lines->IsEmpty())
        return {};
    if (side == S_Top)
        return CollectObjectsInHorzStrip(*area.Lines, area.Rect.top, area.Rect.top + area.Rect.Height() / 4);
    const int bottom = findContentBottom(area);
    // If there is ink but none wholly in the region, the bottom is 1 and may lie above the region.
    // The clamp then leaves an empty strip, not one turned upside down.
    return CollectObjectsInHorzStrip(*area.Lines, bottom - std::max(bottom - area.Rect.top, 0) / 4, bottom);
}

// Leaves those that aren't much further from the side than the first line of sure text.
void removeDeepLines(CLines& sortedLines, TSide side)
{
    const int maxDistanceInTextHeights = side == S_Top ? 3 : 4;
    const int textHeight =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->EstimateTextHeight(sortedLines);
    auto first = std::ranges::find_if(
        sortedLines, [](const CLineFragment* line) { return line->GetTextQuality() > minSureTextQuality; });
    if (first == sortedLines.end())
        first = sortedLines.begin();
    // With a text height of 20 and the first sure line at row 100, header lines that start below
    // row 160 go. Without sure text the outermost line is the measure, so the list must not be
    // empty.
    const int maxDepth = getDepth(**first, side) + maxDistanceInTextHeights * textHeight;
    sortedLines.erase(std::find_if(first + 1, sortedLines.end(),
                          [&](const CLineFragment* line) { return getDepth(*line, side) > maxDepth; }),
        sortedLines.end());
}

// Drawings, say; specks don't count.
bool hasLargeNonTextWords(const CRunningTitlesArea& area, const CSRect& rect)
{
    return std::ranges::any_of(
        CollectObjectsInRect(*area.GetContent().WordFragments, rect), [&](const CWordFragment* word) {
            return word->TextQuality == CQuality::WorstQuality && word->PunctuationQuality == CQuality::WorstQuality &&
                   std::max(word->GetRect().Width(), word->GetRect().Height()) > area.ToPixels(4);
        });
}

bool isNextToBorder(const CLineFragment& line, TSide side, const CRunningTitlesArea& area)
{
    const CSRect beyond = GetStripBeside(line.GetRect(), side, GetSideCoordinate(area.Rect, side));
    return !HasObjectsInRect(*area.Lines, beyond) && !(area.IsSourceText && hasLargeNonTextWords(area, beyond));
}

void grow(CRunningTitleHypothesis& title, const CRunningTitlesArea& area, CUsedLines& usedLines)
{
    CTitleGrower grower(area, title);
    CLines lines = CollectObjectsInRect(*area.Lines, grower.GetSearchRect());
    sortByDepth(lines, title.Side);
    for (int i = 0; i < lines.Size(); ++i) {
        // The seed itself is skipped here too, as it was marked before growth.
        if (usedLines.Has(lines[i]))
            continue;
        // A refusal ends the growth, since a title can't go on behind a line that isn't part of
        // it.
        if (!grower.TryAddLine(*lines[i], i + 1 < lines.Size() ? lines[i + 1] : nullptr))
            break;
        usedLines.Add(lines[i]);
    }
}

}

CRunningTitleHypotheses FindTitlesAtBorder(TSide side, const CRunningTitlesArea& area, CUsedLines& usedLines)
{
    CLines lines = collectBorderLines(side, area);
    if (lines.empty())
        return {};
    sortByDepth(lines, side);
    removeDeepLines(lines, side);

    CRunningTitleHypotheses titles;
    for (int i = lines.Size() - 1; i >= 0; --i) {
        const CLineFragment& line = *lines[i];
        if (usedLines.Has(&line) || !isNextToBorder(line, side, area))
            continue;
        const Vtl::CPtr<CRunningTitleHypothesis> title =
            new CRunningTitleHypothesis(side, line.GetRect(), /*isVertical*/ false, line.IsInverted);
        title->Lines.Add(&line);
        titles.Add(title);
        usedLines.Add(&line);
    }
    // Seeds are marked as used in the loop above, so growing one title can't swallow the seed of
    // another. The deepest seed grows first.
    for (const auto& title : titles)
        grow(*title, area, usedLines);
    return titles;
}

}
