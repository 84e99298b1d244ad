/*
 * Votes between two structures by how text lies in their cells; a positive vote favours the first.
 * One group of comparators gives each cell penalty points through a virtual call, averages them
 * per structure and subtracts the first average from the second. The other group looks only at
 * cells that one structure cuts into rows and the other keeps whole, and credits the cutting side
 * when such a cell seems to hold stacked numbers. Both groups express partial evidence as
 * qualities and then turn these into points.
 */
#include "TableStructures/Scoring/ComparatorsByText.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/LettersSets.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

int CComparatorByCellTexts::Compare(const CTableStructuresPair& pair) const
{
    // A height of -1 marks a structure without a text height. The penalties scale their limits by
    // it, so the vote is a tie as soon as one side lacks it.
    if (pair.GetFirst().GetTextHeight() == -1 || pair.GetSecond().GetTextHeight() == -1)
        return 0;
    return penalizeCells(pair.GetSecond()) - penalizeCells(pair.GetFirst());
}

// The mean penalty of a cell in eighths, rounded up.
int CComparatorByCellTexts::penalizeCells(const CTableStructure& structure) const
{
    int sum = 0;
    for (const CTableCell& cell : structure.GetCells())
        sum += penalize(cell, structure);
    const int count = structure.GetCells().GetCellsCount();
    // Multiplying by 8 before the division keeps small averages visible: 3 points over 5 cells
    // give (24 + 4) / 5 = 5, and a single point among very many cells still gives 1. The structure
    // needs at least one cell, as the count is the divisor.
    return (8 * sum + count - 1) / count;
}

// How surely a text has no usual shape: it is very long, or, if it is higher than a line, narrow.
static CQuality calculateShapeDoubt(const CSRect& text, int lineHeight)
{
    const Vtl::rational aspect(text.Width(), text.Height());
    CQuality quality = CalculateDescendingQuality(aspect, Vtl::rational(16), Vtl::rational(32));
    // A single line may be narrow, for instance when it is one digit. With a line height of 20,
    // this lower limit on the ratio applies only to texts higher than 30.
    if (text.Height() > 3 * lineHeight / 2)
        quality = CalculateAscendingQuality(aspect, Vtl::rational(1, 4), Vtl::rational(1)) * quality;
    return !quality;
}

// The widest gap between the lines of a cell, on one axis; 0: there is none.
static int getWidestGap(const CTableCell& cell, bool isVertical)
{
    CIntervals extents;
    for (const CLineFragment* line : cell.GetLineFragments())
        extents.Add(GetExtentAlong(line->GetRect(), isVertical));
    // Uniting extents that overlap leaves only the white that no line crosses: 0-10, 8-20 and
    // 50-60 become 0-20 and 50-60, with a gap of 30.
    IntervalsSortAndUniteClose(extents, 0);
    int widest = 0;
    for (const CSInterval gap : GetIntervalsGaps(extents))
        widest = std::max(widest, gap.Length());
    return widest;
}

int CTableStructuresComparatorByLostWhiteSplitPoint::penalize(
    const CTableCell& cell, const CTableStructure& structure) const
{
    if (cell.GetContentsRect().IsEmpty())
        return 0;
    const int lineHeight = structure.GetTextHeight();
    const CQuality doubt = calculateShapeDoubt(cell.GetContentsRect(), lineHeight);
    if (doubt == CQuality::WorstQuality)
        return 0;
    const auto rateGap = [&](bool isVertical, int maxGap) {
        // Gaps of up to two line heights cost nothing. At a line height of 20, the full cost is
        // reached at 80 between lines one above the other and at 160 between lines side by side.
        return CalculateAscendingQuality(getWidestGap(cell, isVertical), 2 * lineHeight, maxGap) * doubt;
    };
    const int penalty = InterpolateByQuality(0, 8, rateGap(/*isVertical*/ true, 4 * lineHeight));
    // Ideographs may stand apart.
    return Glossaro::IsHieroglyphicLanguageGroup(params.Table.GetLanguageGroup())
               ? penalty
               : penalty + InterpolateByQuality(0, 16, rateGap(/*isVertical*/ false, 8 * lineHeight));
}

int CTableStructuresComparatorByStrangeTextFormatting::penalize(
    const CTableCell& cell, const CTableStructure& structure) const
{
    CSRect text;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (line->GetTextQuality() >= 614)
            text |= line->GetRect();
    }
    const int linesCount = cell.GetContentsProfile(/*useKernels*/ false).LinesCount;
    if (text.IsEmpty() || linesCount < 2 || !Contains(structure.GetBodyRect(), cell.GetRect()))
        return 0;
    const int margins = std::max(text.left - cell.GetRect().left, 0) + std::max(cell.GetRect().right - text.right, 0);
    // In a cell 100 wide, text 40 wide leaves margins of 60 and is accepted (120 >= 120), while
    // text 39 wide leaves 61 and goes on to be rated (117 < 122).
    if (3 * text.Width() >= 2 * margins)
        return 0;
    const int lineHeight = structure.GetTextHeight();
    const CQuality isNarrow =
        CalculateDescendingQuality(text.Width() - lineHeight / 2, 1, std::max(margins - 2 * lineHeight, 2));
    return 2 * linesCount + InterpolateByQuality(0, 16 * (linesCount - 1), isNarrow);
}

static bool isRuledAround(const CTableCell& cell)
{
    return std::ranges::all_of(
        AllSides, [&](TSide side) { return cell.IsSideOnExplicitSplitPoint(side, Vtl::rational(2, 3)); });
}

int CTableStructuresComparatorByTextGeometry::penalize(const CTableCell& cell, const CTableStructure& structure) const
{
    const CSRect& text = cell.GetContentsRect();
    if (text.IsEmpty() || isRuledAround(cell))
        return 0;
    const int lineHeight = structure.GetTextHeight();
    const CQuality doubt = calculateShapeDoubt(text, lineHeight);
    const CQuality isTall = CalculateAscendingQuality(text.Height(), 2 * lineHeight, 8 * lineHeight);
    const CQuality isHuge = CalculateAscendingQuality(text.Height(), 32 * lineHeight, 64 * lineHeight);
    const CQuality isNarrow = CalculateDescendingQuality(text.Width(), 0, 2 * lineHeight);
    const int points = InterpolateByQuality(0, 32, isTall * doubt) + InterpolateByQuality(0, 32, isHuge) +
                       InterpolateByQuality(0, 24, isNarrow * doubt);
    // With a line height of 10, text 20 wide and 80 high has full doubt and full tallness but
    // isn't narrow: 32 points in the body, 16 elsewhere.
    return Contains(structure.GetBodyRect(), text) ? points : points / 2;
}

// What speaks for the rows into which the first structure cuts the second one's cells, in the first one's body.
template<class TComparator>
static int rateSplitNumbers(const CTableStructuresPair& pair, const TComparator& comparator, bool isInBothBodies)
{
    int points = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfSecond()) {
        const CSRect& cell = different.Cell->GetRect();
        if (!different.HorzSplitPoints.empty() && Contains(pair.GetFirst().GetBodyRect(), cell) &&
            (!isInBothBodies || Contains(pair.GetSecond().GetBodyRect(), cell))) {
            const CQuality quality = comparator.GetCellQuality(*different.Cell);
            // The quality tells how surely the cell holds no numbers, so it is inverted. A cell
            // adds at most 10 points, however many rows it is cut into.
            points += InterpolateByQuality(0, 10, !quality);
        }
    }
    return points;
}

int CTableStructuresComparatorByUnsplittedDigitColumns::Compare(const CTableStructuresPair& pair) const
{
    const int vote = rateSplitNumbers(pair, *this, true) - rateSplitNumbers(pair.GetSwapped(), *this, true);
    return pair.GetFirst().IsFullyRuled() || pair.GetSecond().IsFullyRuled() ? vote / 2 : vote;
}

CQuality CTableStructuresComparatorByUnsplittedDigitColumns::GetCellQuality(const CTableCell& cell) const
{
    const bool isSourceText = params.Table.IsSourceText();
    const CCellContentsProfile& profile = cell.GetContentsProfile(isSourceText);
    if (profile.LinesCount < 2)
        return CQuality::BestQuality;
    const CSRect& text = cell.GetContentsRect();
    const int height = profile.MedianLineHeight;
    const CQuality isWide =
        CalculateAscendingQuality(text.Width(), (isSourceText ? 7 : 4) * height, (isSourceText ? 19 : 10) * height);
    const CQuality isFlat = CalculateAscendingQuality(Vtl::rational(text.Width(), text.Height()),
        isSourceText ? Vtl::rational(2, 5) : Vtl::rational(1, 2), Vtl::rational(1));
    const CQuality isDense =
        CalculateDescendingQuality(profile.MedianGap, 0, isSourceText ? 18 * height / 10 : height / 2);
    // Deviation starts to count at 1/32 of the line height and counts fully from 1/16: at a height
    // of 32, a deviation of 1.5 gives 0.5, and so 512 of 1024.
    const double unevenness = (profile.LineHeightDeviation - height * 0.03125) / (height * 0.03125);
    const CQuality isUneven(static_cast<int>(std::clamp(unevenness, 0., 1.) * 1024));
    const CQuality quality = isWide | isFlat | isDense | isUneven;
    // Two lines are weak evidence of stacked numbers, so the quality is held at 921 or more, and
    // such a cell adds about one point at most.
    return profile.LinesCount == 2 ? std::max(quality, CQuality(921)) : quality;
}

int CTableStructuresComparatorByUnsplittedDigitPDFColumns::Compare(const CTableStructuresPair& pair) const
{
    return rateSplitNumbers(pair, *this, false) - rateSplitNumbers(pair.GetSwapped(), *this, false);
}

namespace {

struct CCharacterCounts {
    int Digits = 0, Others = 0;
};

// The source document's characters in a word of the cell.
void countCharacters(const CWordFragment& word, const Corvaine::IPageObjects& page, CCharacterCounts& counts)
{
    for (const char16_t character : GetSourceText(word, page)) {
        if (IsNumeral(character))
            ++counts.Digits;
        else if (!Glossaro::LettersSets::SpaceSeparators.Has(character))
            ++counts.Others;
    }
}

}

CQuality CTableStructuresComparatorByUnsplittedDigitPDFColumns::GetCellQuality(const CTableCell& cell) const
{
    const int linesCount = cell.GetContentsProfile(/*useKernels*/ true).LinesCount;
    if (linesCount < 2 || !params.Table.Page->HasSourceObjects())
        return CQuality::BestQuality;
    CCharacterCounts counts;
    for (const CWordFragment* word : CollectObjectsInRect(*params.Table.GetContent().WordFragments, cell.GetRect())) {
        if (Contains(cell.GetRect(), word->CalculateRoughKernelRect()))
            countCharacters(*word, *params.Table.Page, counts);
    }
    if (counts.Digits == 0)
        return CQuality::BestQuality;
    // The added 1 keeps the range from collapsing when there are no other characters; one digit is
    // then enough. With 5 others, digits begin to speak for numbers above 5 and do so fully from
    // 11.
    return CalculateDescendingQuality(linesCount, 1, 4) |
           CalculateDescendingQuality(counts.Digits, counts.Others, 2 * counts.Others + 1);
}

}
