/*
 * Turns each corridor into at most one candidate and ranks the results. One builder serves one
 * corridor: a cheap test of shape sets the two sides, the line height and the crossing lines,
 * which the later steps rely on. Then the sides and the crossing lines are read, side lines in the
 * rows of whole lines are dropped, and the rest is rated. Words that no line took are gathered
 * along the way and rated at the end. A step that fails ends the work on that corridor.
 */
#include "TextColumns/TablesOfContents/ContentsCandidate.h"

#include "Lines/LinesExtractor.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "Text/Paragraphs/AlignmentCalculator.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <optional>

// The lines given were read as one column: each may hold a title and its number. So the areas left and right of the
// corridor are read again, each by itself, and without the rows of the lines that really run across.

namespace Velmora::Contents {

namespace {

using CWords = Vtl::CArray<Vtl::CPtr<const CWordFragment>>;

class CCandidateBuilder {
public:
    CCandidateBuilder(const CSearch& search, const CCorridor& corridor)
        : search(search), corridor(corridor.Columns), lines(corridor.Lines)
    {
    }

    std::optional<CCandidate> Build();

private:
    bool hasPlausibleShape();
    bool hasLeader(const CLineDocumentModelObject& line) const;
    CLineObjects readSide(const CSRect& side);
    bool readWholeLines(CLineObjects& wholeLines);

    CQuality rateLayout(const CCandidate& candidate) const;
    CQuality rateSeparators(const CCandidate& candidate) const;
    CQuality rateCorridor(const CCandidate& candidate) const;

    // Lent, like the lines below: both must outlive the builder, which lives for one turn of the
    // loop in BuildCandidates.
    const CSearch& search;
    const CSInterval corridor;
    const CGappedLines lines;
    int lineHeight = 0;
    CSRect left, right; // the sides of the corridor, over all rows of the lines
    // From the first reading: lines that reach into the corridor and have no gap of two word
    // spaces there. hasPlausibleShape fills it, and Build takes out those with a leader.
    Vtl::CArray<const CLineDocumentModelObject*> crossingLines;
    CWords leftovers;
};

// The lines of the other polarity than the other side's go to the whole lines.
bool settlePolarity(CCandidate& candidate)
{
    const auto isMixed = [](const CLineObjects& side) {
        return std::ranges::any_of(
            side, [&](const auto& line) { return line->IsInverted() != side.front()->IsInverted(); });
    };
    const bool areNumbersMixed = isMixed(candidate.Numbers);
    // With both sides mixed, neither can tell which polarity is the right one.
    if (areNumbersMixed && isMixed(candidate.Titles))
        return false;
    // If neither side is mixed, the titles are held against the numbers, so all stay or all go,
    // and if all go the candidate fails. With dark numbers, 5 dark titles and a light one, only
    // the light one becomes a whole line.
    CLineObjects& settled = areNumbersMixed ? candidate.Numbers : candidate.Titles;
    const bool isInverted = (areNumbersMixed ? candidate.Titles : candidate.Numbers).front()->IsInverted();
    // Stable, so that the lines that stay keep their order. The others must be copied before the
    // erase, since their range points into the side itself.
    const auto others =
        std::ranges::stable_partition(settled, [=](const auto& line) { return line->IsInverted() == isInverted; });
    candidate.WholeLines.insert(candidate.WholeLines.end(), others.begin(), others.end());
    settled.erase(others.begin(), others.end());
    return !settled.empty();
}

std::optional<CCandidate> CCandidateBuilder::Build()
{
    if (!hasPlausibleShape())
        return std::nullopt;
    CCandidate candidate;
    // The narrow side first: it is read sooner, and mostly no lines if this is ordinary text.
    candidate.Numbers = readSide(right);
    if (candidate.Numbers.empty())
        return std::nullopt;
    candidate.Titles = readSide(left);
    if (candidate.Titles.empty())
        return std::nullopt;

    // Dots explain why such a line has no gap: it is a title with its number. Read as a whole
    // line, it would make the loop below drop both halves from the sides.
    std::erase_if(crossingLines, [&](const auto* line) { return hasLeader(*line); });
    if (!readWholeLines(candidate.WholeLines))
        return std::nullopt;
    // The sides were read over all rows, so they may also hold pieces of the whole lines. These
    // go, or the same text would count twice.
    for (CLineObjects* side : {&candidate.Titles, &candidate.Numbers}) {
        std::erase_if(*side, [&](const auto& line) {
            return std::ranges::any_of(
                candidate.WholeLines, [&](const auto& wholeLine) { return AreSideBySide(*line, *wholeLine); });
        });
        if (side->empty())
            return std::nullopt;
    }
    // Needs both sides filled, since it looks at their first lines. It may append to the whole
    // lines, so they are sorted after it.
    if (!settlePolarity(candidate))
        return std::nullopt;
    Vtl::QuickSort(candidate.WholeLines, ByTopThenLeft);

    candidate.Rect =
        GetBoundingRect(candidate.Titles) | GetBoundingRect(candidate.Numbers) | GetBoundingRect(candidate.WholeLines);
    candidate.LayoutQuality = rateLayout(candidate);
    candidate.SeparatorsQuality = rateSeparators(candidate);
    candidate.CorridorQuality = rateCorridor(candidate);
    // The leftovers are complete only after readWholeLines, which drops those that lie in whole
    // lines and adds its own.
    candidate.ColumnQuality = CTextColumnQualityCalculator(search.Page, search.IsRotatedImage)
                                  .RateLostWords(*Image::CreateRegion(left | right), leftovers, lineHeight);
    return candidate;
}

// All that is cheap to tell. It also finds the sides and the lines that cross the corridor.
bool CCandidateBuilder::hasPlausibleShape()
{
    constexpr int maxWidthInLineHeights = 20; // of the narrower side
    const int count = static_cast<int>(lines.size());
    if (count < 2)
        return false;

    CSRect bounds;
    int leftCount = 0, rightCount = 0;
    for (const CGappedLine& line : lines) {
        const CSRect& rect = line.Line->GetRect();
        if (!search.Region.ContainsRect(rect))
            return false;
        bounds |= rect;
        // Lines that end before the corridor or begin after it count for their side. Those with a
        // wide gap there count for neither and are not crossing.
        if (rect.right <= corridor.start)
            ++leftCount;
        else if (rect.left >= corridor.end)
            ++rightCount;
        else if (!line.HasWideGap(corridor, 2))
            crossingLines.Add(line.Line);
    }
    // Of 12 lines, up to 8 may cross, and up to 9 may lie on the left alone or on the right alone.
    if (3 * crossingLines.Size() > 2 * count || 4 * leftCount > 3 * count || 4 * rightCount > 3 * count)
        return false;

    lineHeight = GetLineHeight(lines);
    const auto [narrower, wider] = std::minmax({corridor.start - bounds.left, bounds.right - corridor.end});
    // At a line height of 30 the narrower side may be 600 wide at most. If it is 200 wide, the
    // wider one needs at least 300.
    if (narrower > maxWidthInLineHeights * lineHeight || 2 * wider < 3 * narrower)
        return false;

    // The sides reach out to the edges of the region, not just of the lines, so that words the
    // first reading left outside are seen too.
    const CSRect region = GetRegionRect(search.Region);
    left = CSRect(region.left, bounds.top, corridor.start, bounds.bottom);
    right = CSRect(corridor.end, bounds.top, region.right, bounds.bottom);
    return !left.IsEmpty() && !right.IsEmpty() && search.Region.IntersectsRect(left) &&
           search.Region.IntersectsRect(right);
}

// Dots in the corridor, at the base line.
bool CCandidateBuilder::hasLeader(const CLineDocumentModelObject& line) const
{
    const int tolerance = line.GetHeight() / 8;
    return std::ranges::any_of(CollectObjectsInRect(*search.GetContent().DottedSeparators[false], line.GetRect()),
        [&](const CDottedSeparator* leader) {
            const CSRect& rect = leader->GetRect();
            return Contains(line.GetRect(), rect) && Intersects(GetColumns(rect), corridor) &&
                   std::abs(rect.bottom - line.GetBottom()) <= tolerance;
        });
}

// Empty if not all of the side reads as lines.
CLineObjects CCandidateBuilder::readSide(const CSRect& side)
{
    const CRegionPtr region = GetIntersection(search.Region, side);
    CExtractedLines read = CMixedInversionLinesExtractor(*region, *search.Page, search.Cut,
        {.IsRotatedImage = search.IsRotatedImage,
            .SkipDropCaps = true,
            .SkipUnderlines = true,
            .AddUncoveredStrips = false})
                               .Extract();
    // One rejected strip spoils the whole side: Build takes the empty result as no candidate.
    if (!read.RejectedStrips.empty())
        return {};
    leftovers.AppendArray(read.LeftoverFragments);
    return std::move(read.Lines);
}

// What was left over on the sides may be part of a whole line.
bool CCandidateBuilder::readWholeLines(CLineObjects& wholeLines)
{
    // Kept apart until the loop is done. Otherwise the erase for a later line that overlaps this
    // one could drop words that this reading has just left over.
    CWords newLeftovers;
    for (const CLineDocumentModelObject* line : crossingLines) {
        const CSRect rect = line->GetRect();
        // These words are read again with the line, which reports anew those it can't use.
        std::erase_if(leftovers, [&](const auto& word) { return Contains(rect, word->GetRect()); });
        const CExtractedLines read = CLinesExtractor(*Image::CreateRegion(rect), *search.Page,
            {.IsInverted = line->IsInverted(), .IsRotatedImage = search.IsRotatedImage, .SkipDropCaps = true})
                                         .ExtractSingleLine();
        if (read.Lines.empty())
            return false;
        wholeLines.Add(read.Lines[0]);
        newLeftovers.AppendArray(read.LeftoverFragments);
    }
    leftovers.AppendArray(newLeftovers);
    return true;
}

CQuality rateAlignment(const CLineObjects& lines, std::initializer_list<TTextAlignment> alignments)
{
    // One line has nothing to be aligned with, and there may be no whole lines at all; neither is
    // held against the candidate.
    if (lines.Size() < 2)
        return CQuality::BestQuality;
    const CAlignmentCalculator calculator(/*isVertical*/ false, lines);
    CQuality best;
    for (const TTextAlignment alignment : alignments)
        best = std::max(best, calculator.GetAlignmentQuality(alignment));
    // The best of the alignments weighs 1 against 16, so ragged lines cost little.
    return CQuality::CombineQualities(CQuality::BestQuality, 16, best, 1);
}

CQuality CCandidateBuilder::rateLayout(const CCandidate& candidate) const
{
    const int titles = candidate.Titles.Size(), numbers = candidate.Numbers.Size(),
              wholeLines = candidate.WholeLines.Size();
    CQuality quality = CQuality::BestQuality;
    // Without whole lines the two rising ranges would shrink to nothing. With 8 whole lines, 10
    // titles and 8 numbers, the falling range is 0 to 40 and the rising ones are 2 to 8, so both
    // counts reach the top.
    if (wholeLines > 0) {
        quality = CalculateDescendingQuality(wholeLines, 0, 4 * std::max(titles, numbers)) *
                  CalculateAscendingQuality(titles, wholeLines / 4, wholeLines) *
                  CalculateAscendingQuality(numbers, wholeLines / 4, wholeLines);
    }
    return quality * rateAlignment(candidate.Titles, {TA_Left}) * rateAlignment(candidate.Numbers, {TA_Right}) *
           rateAlignment(candidate.WholeLines, {TA_Left, TA_Right, TA_Center});
}

CQuality CCandidateBuilder::rateSeparators(const CCandidate& candidate) const
{
    constexpr CQuality minQuality(768);
    // For 10 titles and 10 numbers this is 41, so a separator that cuts all 10 titles is rated at
    // 10 in the range from 1 to 41. A single cut line costs nothing.
    const int maxCut = 2 * (candidate.Titles.Size() + candidate.Numbers.Size()) + 1;
    CQuality quality = CQuality::BestQuality;
    for (const CWhiteSeparator* separator :
        CollectObjectsInRect(*search.GetContent().WhiteSeparators[true], candidate.Rect)) {
        const CSRect& rect = separator->GetRect();
        if (separator->Quality < minQuality || !Contains(GetColumns(candidate.Rect), GetColumns(rect)))
            continue;
        for (const CLineObjects* side : {&candidate.Numbers, &candidate.Titles}) {
            // A line is cut if the separator spans its full height and lies within its width; one
            // that passes beside it doesn't count.
            const auto cut = std::ranges::count_if(*side, [&](const auto& line) {
                return Contains(GetRows(rect), GetRows(line->GetRect())) &&
                       Contains(GetColumns(line->GetRect()), GetColumns(rect));
            });
            quality = quality * CalculateDescendingQuality(static_cast<int>(cut), 1, maxCut);
        }
    }
    return quality;
}

// By the height of the words that reach in; what looks like no text weighs less.
CQuality CCandidateBuilder::rateCorridor(const CCandidate& candidate) const
{
    // Only the rows that both sides share, from the rightmost title to the leftmost number. It is
    // empty if the sides share no rows or overlap in width.
    const CSRect titles = GetBoundingRect(candidate.Titles), numbers = GetBoundingRect(candidate.Numbers);
    const CSRect between(
        titles.right, std::max(titles.top, numbers.top), numbers.left, std::min(titles.bottom, numbers.bottom));
    if (between.IsEmpty())
        return CQuality::WorstQuality;

    int filled = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*search.GetContent().WordFragments, between)) {
        const CSRect inside =
            word->HasShape() ? GetRegionRect(*GetIntersection(*word->OwnRegion, between)) : word->GetRect() & between;
        if (inside.IsEmpty())
            continue;
        const CQuality text = word->TextQuality | !word->PunctuationQuality;
        // A word 40 high adds from 5, if it looks like a mere mark, up to 41, if it is surely
        // text. Words in the same row each add their own height.
        filled += InterpolateByQuality(inside.Height() / 8, inside.Height() + 1, text);
    }
    return CalculateDescendingQuality(filled, 0, between.Height());
}

}

CCandidates BuildCandidates(const CSearch& search, const CCorridors& corridors)
{
    constexpr CQuality minQuality(341);
    CCandidates candidates;
    for (const CCorridor& corridor : corridors) {
        std::optional<CCandidate> candidate = CCandidateBuilder(search, corridor).Build();
        if (candidate && candidate->GetQuality() >= minQuality)
            candidates.Add(std::move(*candidate));
    }
    Vtl::QuickSort(
        candidates, [](const CCandidate& a, const CCandidate& b) { return a.GetQuality() > b.GetQuality(); });

    for (int i = 0; i < candidates.Size(); ++i) {
        // A candidate of 800 removes those below 400 that overlap it. Closer rivals stay, so
        // overlaps remain.
        const int muchWorse = candidates[i].GetQuality().Value() / 2;
        // Backwards, so that a deletion doesn't shift candidates still to be compared.
        for (int j = candidates.Size() - 1; j > i; --j) {
            if (candidates[j].GetQuality() < muchWorse && Intersects(candidates[i].Rect, candidates[j].Rect))
                candidates.DeleteAt(j);
        }
    }
    return candidates;
}

}
