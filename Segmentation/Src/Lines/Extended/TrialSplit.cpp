/*
 * Cuts a band of lines in two along a corridor, has the lines of both halves extracted as if each
 * stood alone, and accepts the cut only if at least one half makes good lines and EvaluateSplit
 * finds lines that are really two. If those aren't all lines of the chain, the halves are
 * extracted once more for their rows alone. Until replaceBand runs, the old lines are only read:
 * the range holds indices into them, and a refused split must leave them as they are.
 */
#include "Lines/Extended/TrialSplit.h"

#include "Lines/Extended/SplitEvaluation.h"
#include "Lines/LineMeasures.h"
#include "Platform/Vantle/HashTable.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"

#include <span>

namespace Velmora {

namespace {

constexpr CQuality minLineQuality(512), minMeanLineQuality(682);

// A line is given up as a whole, wherever in these rows it stands.
bool isInRowsOf(const CSRect& area, const CLineDocumentModelObject& line)
{
    return Contains(GetRows(area), GetRows(line.GetRect()));
}

// An underline, a blank or a dot that a line has absorbed: the page has it as a separator, not among its words.
bool isMadeOfSeparator(const CWordFragment& word, const CPageContent& content)
{
    // A word of the page might have these two qualities as well. So the fragment is also looked up
    // by address among the page's words, where one that was made for a line isn't found.
    return word.TextQuality == CQuality::WorstQuality && word.PunctuationQuality == CQuality::BestQuality &&
           std::ranges::count(CollectObjectsInRect(*content.WordFragments, word.GetRect()), &word) == 0;
}

bool hasFragmentAt(CLineSpan lines, const CSRect& rect)
{
    // Compared by rectangle, since a separator that is absorbed anew becomes another object than
    // before.
    return std::ranges::any_of(lines, [&](const auto& line) {
        return Contains(line->GetRect(), rect) &&
               std::ranges::any_of(line->GetFragments(), [&](const auto& word) { return word->GetRect() == rect; });
    });
}

// The side has good lines, and has lost less than half a small letter's square of what was in lines before.
bool isSideAcceptable(const CExtractedLines& side, const CExtractedLines& old)
{
    if (side.Lines.empty() || !side.RejectedStrips.empty())
        return false;

    long long minHeight = INT_MAX;
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const auto& line : side.Lines) {
        if (line->GetQuality() < minLineQuality)
            return false;
        qualities.Add({line->GetQuality(), 1});
        minHeight = std::min<long long>(minHeight, line->GetHeight());
    }

    // Words that were left over before the trial are no loss; they are told by address.
    Vtl::CHashTable<const CWordFragment*> oldLeftovers;
    for (const auto& word : old.LeftoverFragments)
        oldLeftovers.Add(&*word);
    long long lostArea = 0;
    for (const auto& word : side.LeftoverFragments) {
        if (!oldLeftovers.Has(&*word))
            lostArea += GetArea(word->GetRect());
    }
    // If the lowest line is 20 pixels high, up to 200 square pixels may be lost.
    return lostArea <= minHeight * minHeight / 2 && CQuality::CombineQualities(qualities) >= minMeanLineQuality;
}

// To the nearest of the others that has columns in common with the line.
std::optional<int> getDistance(const CLineDocumentModelObject& line, CLineSpan others)
{
    std::optional<int> distance;
    for (const auto& other : others) {
        if (GetHorzOverlap(line.GetRect(), other->GetRect()) > 0)
            distance = std::min(distance.value_or(INT_MAX), GetVertGap(line.GetRect(), other->GetRect()));
    }
    return distance;
}

// The side stays that continues the lines above and below more closely, or else the wider one.
bool preferLeftSide(CLineSpan left, CLineSpan right, CLineSpan old, CLinesRange range)
{
    // The halves may have been extracted again for fewer rows since they were judged, so one may
    // have no lines now; front() and back() below need one.
    if (left.empty() || right.empty())
        return !left.empty();
    // A missing neighbour counts 0 if there is one on the other end: 30 above and none below makes
    // 30, which beats 20 and 25. With neither, the side gets INT_MAX and loses to one that has a
    // neighbour.
    const auto distanceToRest = [&](CLineSpan side) {
        const auto above = getDistance(*side.front(), old.first(range.First));
        const auto below = getDistance(*side.back(), old.subspan(range.Last + 1));
        return above || below ? above.value_or(0) + below.value_or(0) : INT_MAX;
    };
    const int leftDistance = distanceToRest(left), rightDistance = distanceToRest(right);
    if (leftDistance != rightDistance)
        return leftDistance < rightDistance;
    return GetBoundingRect(left).Width() > GetBoundingRect(right).Width();
}

// The side that goes has its lines and drop caps taken apart, so that their words stay available
// as leftovers. Appending breaks the order of the lists, hence the sorting.
void addSide(const CExtractedLines& side, bool keepsLines, CExtractedLines& extracted)
{
    if (keepsLines) {
        extracted.Lines.AppendArray(side.Lines);
        extracted.DropCaps.AppendArray(side.DropCaps);
    } else {
        for (const auto& line : side.Lines)
            extracted.LeftoverFragments.AppendArray(line->GetFragments());
        for (const auto& dropCap : side.DropCaps)
            extracted.LeftoverFragments.AppendArray(dropCap->GetComponents());
    }
    extracted.LeftoverFragments.AppendArray(side.LeftoverFragments);

    SortLinesByBottom(extracted.Lines);
    Vtl::QuickSort(extracted.DropCaps, ByTopThenLeft);
    Vtl::QuickSort(extracted.LeftoverFragments, ByTopThenLeft);
}

}

bool CTrialSplit::TrySplitAlongChain(const CCorridorChain& chain, CExtractedLines& extracted) const
{
    const CSRect band = GetBandOfChain(chain, extracted);
    CSides sides = extractSides(band, GetColumns(chain.Rect), extracted);
    const bool isLeftAcceptable = isSideAcceptable(sides.Left.Extracted, extracted);
    const bool isRightAcceptable = isSideAcceptable(sides.Right.Extracted, extracted);
    // One good side is enough, as only one keeps its lines.
    if (!isLeftAcceptable && !isRightAcceptable)
        return false;
    const std::optional<CLinesRange> range =
        EvaluateSplit(chain, sides.Left.Extracted, sides.Right.Extracted, page.GetContent()->GetResolution());
    if (!range)
        return false;

    if (*range != CLinesRange{chain.Gaps.front().LineIndex, chain.Gaps.back().LineIndex}) {
        const CSRect lines = GetRectOfLines(extracted, range->First, range->Last);
        sides = extractSides({band.left, lines.top, band.right, lines.bottom}, GetColumns(chain.Rect), extracted);
    }
    const bool keepLeft =
        isLeftAcceptable && isRightAcceptable
            ? preferLeftSide(sides.Left.Extracted.Lines, sides.Right.Extracted.Lines, extracted.Lines, *range)
            : isLeftAcceptable;
    replaceBand(sides, keepLeft, extracted);
    return true;
}

// The corridor belongs to neither side, so a word that reaches into it is in none of the results;
// replaceBand looks after those.
CTrialSplit::CSides CTrialSplit::extractSides(const CSRect& band, CSInterval corridor, const CExtractedLines& old) const
{
    return {extractSide({band.left, band.top, corridor.start, band.bottom}, old),
        extractSide({corridor.end, band.top, band.right, band.bottom}, old)};
}

// Pools the words that lie wholly in the area, from lines, drop caps and leftovers alike, and runs
// the plain extractor on them. Leftovers take part so that words set free by an earlier split can
// form lines again.
CTrialSplit::CSide CTrialSplit::extractSide(const CSRect& area, const CExtractedLines& old) const
{
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> words;
    const auto isInside = [&](const auto& object) { return Contains(area, object->GetRect()); };
    for (const auto& line : old.Lines) {
        if (isInRowsOf(area, *line))
            std::ranges::copy_if(line->GetFragments(), std::back_inserter(words), isInside);
    }
    for (const auto& dropCap : old.DropCaps) {
        if (isInside(dropCap))
            words.AppendArray(dropCap->GetComponents());
    }
    std::ranges::copy_if(old.LeftoverFragments, std::back_inserter(words), isInside);

    // The new lines absorb separators by themselves, and would have them twice. Those that they don't are left over.
    const auto absorbed = std::ranges::stable_partition(
        words, [&](const auto& word) { return !isMadeOfSeparator(*word, *page.GetContent()); });
    const CRegionPtr sideRegion = GetIntersection(region, area);
    // Only the words before the partition point go in; the separators behind it are then matched
    // against the result.
    CExtractedLines side = CLinesExtractor(*sideRegion, page, options, {words.begin(), absorbed.begin()}).Extract();
    for (const auto& word : absorbed) {
        if (!hasFragmentAt(side.Lines, word->GetRect()))
            side.LeftoverFragments.Add(word);
    }
    return {area, std::move(side)};
}

void CTrialSplit::replaceBand(const CSides& sides, bool keepLeft, CExtractedLines& extracted)
{
    const CSRect band = sides.Left.Area | sides.Right.Area;
    const auto isOnASide = [&](const auto& object) {
        return Contains(sides.Left.Area, object->GetRect()) || Contains(sides.Right.Area, object->GetRect());
    };
    const auto isInBand = [&](const auto& line) { return isInRowsOf(band, *line); };

    // What lies on a side comes back with that side's result, and would be there twice if it
    // stayed.
    std::erase_if(extracted.DropCaps, isOnASide);
    std::erase_if(extracted.LeftoverFragments, isOnASide);
    std::erase_if(extracted.RejectedStrips, [&](CSInterval strip) { return Contains(GetRows(band), strip); });
    // A line that the chain passes by may have words in the corridor, or beyond the band's ends.
    for (const auto& line : extracted.Lines) {
        // Must come before the lines are erased: these words went to neither side and would be
        // lost with their line.
        if (isInBand(line))
            std::ranges::remove_copy_if(
                line->GetFragments(), std::back_inserter(extracted.LeftoverFragments), isOnASide);
    }
    std::erase_if(extracted.Lines, isInBand);

    addSide(sides.Left.Extracted, keepLeft, extracted);
    addSide(sides.Right.Extracted, !keepLeft, extracted);
}

}
