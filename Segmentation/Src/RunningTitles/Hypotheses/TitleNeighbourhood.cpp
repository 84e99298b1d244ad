/*
 * Lowers the quality of titles that have other text too close to them or between them and the
 * border of the page. One pass looks around each title, within a distance derived from the line
 * heights of all titles in the list, and can reject a title outright. The other looks at the whole
 * band from the border to the title's inner edge and multiplies in a factor for each stray line or
 * word. Both need the set of lines already used by titles to tell those from body text.
 */
#include "RunningTitles/Hypotheses/TitleNeighbourhood.h"

#include "Platform/Language/LanguageGroup.h"
#include "RunningTitles/Hypotheses/TitleMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

bool isTouching(const CSRect& a, const CSRect& b)
{
    // Gaps of 0 or 1 in both directions still count as touching.
    return GetHorzGap(a, b) < 2 && GetVertGap(a, b) < 2;
}

// Neighbourhood

struct CNeighbourhood {
    CSRect Rect;
    int TouchedSidesCount = 0; // with a rule at the title
};

// The distance reaches around the kernels of the title's lines, but only half of it beyond rules.
CNeighbourhood findNeighbourhood(const CRunningTitleHypothesis& title, int distance, const CPageContent& content)
{
    const CSRect kernel = title.GetLinesKernelRect(), grown = Inflated(kernel, distance, distance);
    int reach[4];
    CNeighbourhood found;
    for (const TSide side : AllSides) {
        const bool isVertical = IsVerticalSide(side);
        const CSRect probe =
            GetStripBeside(InflatedAlong(kernel, isVertical, 1, 0), side, GetSideCoordinate(grown, side));
        const auto rules = CollectObjectsInRect(*content.BlackSeparators[isVertical], probe);
        // A distance of 30 shrinks to 15 on a side with a rule, since text beyond a rule disturbs
        // less. All four entries must be set before the rectangle is built below.
        reach[side] = rules.empty() ? distance : distance / 2;
        // Adds one per side at most, however many rules touch the title there.
        found.TouchedSidesCount += std::ranges::any_of(
            rules, [&](const CBlackSeparator* rule) { return isTouching(title.GetRect(), rule->GetRect()); });
    }
    found.Rect = CSRect(kernel.left - reach[S_Left], kernel.top - reach[S_Top], kernel.right + reach[S_Right],
        kernel.bottom + reach[S_Bottom]);
    return found;
}

void penalizeByNeighbourLines(
    CRunningTitleHypothesis& title, int distance, const CRunningTitlesArea& area, const CUsedLines& usedLines)
{
    constexpr CQuality qualityBesideRule(853);
    constexpr int maxRules = 2;
    const auto [rect, touchedSidesCount] = findNeighbourhood(title, distance, area.GetContent());
    // A title framed on three or four sides loses no more than one with rules on two.
    for (int i = 0; i < std::min(touchedSidesCount, maxRules); ++i)
        title.Quality = title.Quality * qualityBesideRule;

    const CSRect kernel = title.GetLinesKernelRect();
    for (const CLineFragment* line : CollectObjectsInRect(*area.Lines, rect)) {
        const CSRect other = line->CalculateRoughKernelRect();
        if (line->IsInverted != title.IsInverted || std::ranges::find(title.Lines, line) != title.Lines.end() ||
            (area.IsSourceText && AreHeightsTooDifferent(title.GetMeanLineHeight(), other.Height())))
            continue;
        const bool isNearerToBorder = title.Side == S_Top ? other.top < kernel.top : other.bottom > kernel.bottom;
        // Text wholly within the neighbourhood's columns, or over or under the title, rejects it
        // even if the line is used by another title. For lines further to the side, being used
        // matters: an unused one in the same rows or nearer to the border still rejects the title,
        // while others only cost quality below.
        if (Contains(GetColumns(rect), GetColumns(other)) || Intersects(GetColumns(other), GetColumns(kernel)) ||
            (!usedLines.Has(line) && (isNearerToBorder || Intersects(GetRows(other), GetRows(kernel))))) {
            title.Quality = CQuality::WorstQuality;
            return;
        }
        const long long textArea =
            Vtl::RoundDiv(GetArea(other & rect) * line->GetTextQuality().Value(), CQuality::BestQuality.Value());
        // The ramp ends at a twentieth of the neighbourhood. With 400 by 50 that is 1000, so a
        // line of best text quality that covers 500 of it is halfway along.
        title.Quality = title.Quality * CalculateDescendingQuality(textArea, 0LL, GetArea(rect) / 20);
    }
}

// Border band

bool isInUsedLine(const CSRect& rect, const CRunningTitlesArea& area, const CUsedLines& usedLines)
{
    // One used line must hold the whole rectangle; being covered by two lines together is not
    // enough.
    return std::ranges::any_of(CollectObjectsInRect(*area.Lines, rect),
        [&](const CLineFragment* line) { return usedLines.Has(line) && Contains(line->GetRect(), rect); });
}

// Text of poor quality may be dirt. In some languages even good text often looks so.
CQuality calculateBodyLineQuality(const CLineFragment& line, bool isSpecialLanguage)
{
    static const Vtl::rational lowest(0.13223346, 1e-6), middle(0.51523425, 1e-6);
    const Vtl::rational quality(line.GetTextQuality().Value(), CQuality::BestQuality.Value());
    // For special languages even the best text, with quality 1, is only halfway from 1/2 to 3/2,
    // so one line cannot ruin a title. Otherwise the upper end mirrors the lowest value around the
    // middle, which puts a quality of about 0.515 halfway.
    return isSpecialLanguage ? CalculateDescendingQuality(quality, {1, 2}, {3, 2})
                             : CalculateDescendingQuality(quality, lowest, 2 * middle - lowest);
}

void penalizeByBorderBand(CRunningTitleHypothesis& title, const CRunningTitlesArea& area, const CUsedLines& usedLines)
{
    const CPageContent& content = area.GetContent();
    const CSRect& rect = title.GetRect();
    // The band spans the full width of the area and includes the title's own rows, so text beside
    // the title counts as well.
    const CSRect band = title.Side == S_Top ? CSRect(area.Rect.left, area.Rect.top, area.Rect.right, rect.bottom)
                                            : CSRect(area.Rect.left, rect.top, area.Rect.right, area.Rect.bottom);
    const bool isSpecialLanguage = Glossaro::IsSpecialLanguageGroup(area.Page->GetLanguageInfo()->GetLanguageGroup());
    for (const CLineFragment* line : CollectObjectsInRect(*area.Lines, band)) {
        // The title's own lines must be among the used ones too, because nothing else exempts them
        // here.
        if (!usedLines.Has(line))
            title.Quality = title.Quality * calculateBodyLineQuality(*line, isSpecialLanguage);
    }

    // Text that may have become no line.
    const int lineHeight = title.GetMeanLineHeight();
    const auto countWords = [&](const CWordFragments& words, const auto& getSureHeight) {
        for (const CWordFragment* word : CollectObjectsInRect(words, band)) {
            if (Contains(rect, word->GetRect()) || isInUsedLine(word->GetRect(), area, usedLines))
                continue;
            // At a line height of 20 the ramp runs from 9 to 21: small marks cost nothing, and a
            // word as high as the title costs nearly everything.
            title.Quality =
                title.Quality * CalculateDescendingQuality(getSureHeight(*word), lineHeight / 2 - 1, lineHeight + 1);
        }
    };
    const auto getHeightInBand = [&](const CWordFragment& word) { return GetVertOverlap(word.GetRect(), band); };
    if (area.HasSourceObjects)
        countWords(*content.TextLayerFragments[false], getHeightInBand);
    if (area.IsHieroglyphic) {
        countWords(*content.VertWordFragments, [&](const CWordFragment& word) {
            const int height = getHeightInBand(word);
            // This is height * (2 * quality - 1), so doubtful words count as lower than they are:
            // a height of 20 gives 20 at best quality, 10 at three quarters and 0 at half.
            return static_cast<int>(
                       Vtl::RoundDiv(2 * height * word.TextQuality.Value(), CQuality::BestQuality.Value())) -
                   height;
        });
    }
}

}

void PenalizeByNeighbourhood(
    const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, const CUsedLines& usedLines)
{
    // Without titles there would be no value to take the median of.
    if (titles.empty())
        return;
    Vtl::CArray<CWeightedValue> heights;
    for (const auto& title : titles)
        heights.Add({title->GetMeanLineHeight(), title->CountRows()});
    const int distance = GetWeightedMedian(heights);
    for (const auto& title : titles)
        penalizeByNeighbourLines(*title, distance, area, usedLines);
}

void PenalizeByBorderBands(
    const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, const CUsedLines& usedLines)
{
    for (const auto& title : titles)
        penalizeByBorderBand(*title, area, usedLines);
}

}
