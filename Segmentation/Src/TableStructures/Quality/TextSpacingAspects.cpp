/*
 * Rates a table's structure by its white: between words, between neighbouring cells, and between
 * lines inside cells and across row boundaries. Each rating starts from the best quality and
 * multiplies in a factor per cell, pair of cells or boundary. Most factors are softened by an
 * amount that depends on the size of the table, so that the many factors of a large one don't pile
 * up. Pairs of cells and row boundaries that a drawn line parts are left out, as they need no
 * white. No state is kept between calls, so the ratings don't depend on their order.
 */
#include "TableStructures/Quality/StructureAspects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <climits>

namespace Velmora::StructureAspects {

namespace {

// For these models judgeGapsBelowCells halves the weight of a narrow gap, and getUsualInterline
// takes the least gap instead of a quantile.
constexpr CTableModels modelsOfLines{TM_SingleLine, TM_DigitBody, TM_FilledLines, TM_KeyValue};

// How a ratio becomes a quality: the best from the high bound on.
struct CRatioRamp {
    // Low is a whole ratio and may be negative. With Low = -20 and a high bound of 1, a ratio of 0
    // already lies 20 of the 21 steps up the ramp, so it costs little.
    int Low, HighNumerator, HighDenominator;

    CQuality Calculate(long long numerator, long long denominator) const
    {
        // All three arguments are multiplied by denominator * HighDenominator, which avoids
        // fractions and needs a positive denominator. For 10 against 12 with Low = -20 and a high
        // bound of 3/2 they are 20, -480 and 36.
        return CalculateAscendingQuality(
            numerator * HighDenominator, Low * denominator * HighDenominator, denominator * HighNumerator);
    }
};

// Between neighbours in a row, where no drawn line parts them

bool isDividedByRule(const CTableCell& left, const CTableCell& right)
{
    // Only the height that both cells share counts. Cells at 100 to 160 and 120 to 200 share 120
    // to 160, and a line drawn along three quarters of that parts them.
    const int top = std::max(left.GetRect().top, right.GetRect().top);
    const int bottom = std::min(left.GetRect().bottom, right.GetRect().bottom);
    return left.GetSplitPoint(S_Right)->SplitPoint->CoversInterval(top, bottom, {3, 4}, SPT_Explicit);
}

// Around the lines that the other cell doesn't share.
CSRect getOwnLinesRect(const CTableCell& cell, const CTableCell& other)
{
    // Stays empty if the other cell has all the lines too; getGapsBetweenCells checks for that.
    CSRect bounds;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (!other.HasLineFragment(*line))
            bounds |= line->GetRect();
    }
    return bounds;
}

Vtl::CArray<int> getGapsBetweenCells(const CTableCellsStructure& cells)
{
    Vtl::CArray<int> gaps;
    for (const CTableCell& cell : cells) {
        if (cell.IsEmpty())
            continue;
        // Looking to the left only takes each pair of neighbours once.
        for (const CTableCell* neighbour : cell.GetNeighbours(S_Left)) {
            if (neighbour->IsEmpty() || isDividedByRule(*neighbour, cell))
                continue;
            // A line that runs through both cells makes their contents overlap and would hide the
            // white between the remaining lines, so shared lines are dropped in that case.
            const bool doOverlap = Intersects(cell.GetContentsRect(), neighbour->GetContentsRect());
            const CSRect right = doOverlap ? getOwnLinesRect(cell, *neighbour) : cell.GetContentsRect();
            const CSRect left = doOverlap ? getOwnLinesRect(*neighbour, cell) : neighbour->GetContentsRect();
            // Where one of them has no line of its own, a shared one fills the gap.
            gaps.Add(left.IsEmpty() ? 0 : std::max(right.left - left.right, 0));
        }
    }
    // CellsWordSpace reads quantiles and the median straight from this array and relies on the
    // order.
    Vtl::QuickSort(gaps);
    return gaps;
}

// The mean white on that side of the cell's text which has less of it. A count of 0: no side has a neighbour with text.
struct CMeanGap {
    // Sum and Count stay apart so that means can be compared by multiplication, without rounding.
    int Sum = 0, Count = 0;
};
CMeanGap getGapToNeighbours(const CTableCell& cell, const CJudgedTable& table)
{
    const CSRect text = table.GetTextRect(cell);
    if (text.IsEmpty())
        return {};
    const auto measure = [&](TSide side) {
        CMeanGap gap;
        for (const CTableCell* neighbour : cell.GetNeighbours(side)) {
            // isDividedByRule looks at the right side of its first argument, so the cell on the
            // left must come first.
            if (side == S_Left ? isDividedByRule(*neighbour, cell) : isDividedByRule(cell, *neighbour))
                continue;
            const CSRect other = table.GetTextRect(*neighbour);
            if (!other.IsEmpty()) {
                // Overlapping texts add 0 but still count, which pulls the mean down.
                gap.Sum += std::max(side == S_Left ? text.left - other.right : other.left - text.right, 0);
                ++gap.Count;
            }
        }
        return gap;
    };
    const CMeanGap left = measure(S_Left), right = measure(S_Right);
    if (left.Count == 0 || right.Count == 0)
        return left.Count > 0 ? left : right;
    // Compares the means crosswise. With 30 over 2 on the left and 40 over 4 on the right, 120 is
    // more than 80, so the right side with its mean of 10 is returned. Equal means give the left
    // side.
    return 1LL * left.Sum * right.Count <= 1LL * right.Sum * left.Count ? left : right;
}

// Between words in a cell

// The nearest word to the right in the same rows. In documents with their own text a word that already begins beside
// this one ends the search: words come in the order of the text there.
const CWordFragment* findNextWord(const CWordFragment& word, const CRectangularAreasMapBody& words, bool isSourceText)
{
    const CSRect& rect = word.GetRect();
    const CWordFragment* next = nullptr;
    // The search starts at the middle of the word, so it finds the word itself as well, which has
    // to be skipped.
    for (const int index : words.FindOverlapping({GetCenterX(rect), rect.top, INT_MAX, rect.bottom})) {
        const auto* const candidate = static_cast<const CWordFragment*>(words.GetObjects()[index]);
        if (candidate == &word || GetCenterX(candidate->GetRect()) < GetCenterX(rect))
            continue;
        if (candidate->GetRect().left >= rect.right) {
            if (next == nullptr || candidate->GetRect().left < next->GetRect().left)
                next = candidate;
        } else if (isSourceText) {
            break;
        }
    }
    return next;
}

int getMaxWordGap(const CTableCell& cell, const CJudgedTable& table)
{
    // Holds pointers to words that belong to the cell's lines. Only word fragments are added,
    // which the casts here and in findNextWord depend on.
    CRectangularAreasMapBody words; // those that lie in the cell, but for half a text height
    for (const CLineFragment* line : cell.GetLineFragments()) {
        for (const auto& word : line->GetWordFragments()) {
            // With a text height of 20, a word 40 wide must have more than 30 of its width in the
            // cell. This drops words of a shared line that lie in the neighbouring cell.
            if (GetHorzOverlap(word->GetRect(), cell.GetRect()) > word->GetRect().Width() - table.TextHeight / 2)
                words.AddObject(&*word);
        }
    }
    // 0 stands for no gap to judge, and CellsWordSpace then passes over the cell.
    if (words.GetObjectsCount() < 2)
        return 0;
    const CQuality minQuality(table.IsSpecialLanguage ? 307 : 661);
    int maxGap = 0;
    for (const CRectangularArea* area : words.GetObjects()) {
        const auto& word = static_cast<const CWordFragment&>(*area);
        // A gap isn't measured from a word that is both poorly read and lower than the text;
        // either one alone doesn't exclude it.
        if (word.TextQuality < minQuality && word.GetRect().Height() < table.TextHeight)
            continue;
        const CWordFragment* const next = findNextWord(word, words, table.IsSourceText);
        if (next != nullptr && IsTextWord(*next, /*isOnlyWord*/ true, table.TextHeight, table.WordLimits))
            maxGap = std::max(maxGap, next->GetRect().left - word.GetRect().right);
    }
    return maxGap;
}

// How small the gaps between cells may be, against those between words.
CRatioRamp getGapRatioRamp(const CJudgedTable& table)
{
    // Counts the directions, none to two, in which at least half of the inner boundaries are
    // drawn.
    const auto isMostlyDrawn = [&](bool isVertical) { return table.AreInnerOfTypes(isVertical, SPT_Explicit, {1, 2}); };
    const int count = table.CellsCount;
    switch (isMostlyDrawn(false) + isMostlyDrawn(true)) {
    case 2:
        // The low bound falls with the number of cells because CellsWordSpace multiplies the
        // results over them. It is lowest where both directions are drawn, since white matters
        // least there: 20 cells give -80, against -20 with one direction drawn.
        return table.IsSourceText ? CRatioRamp{-4 * count, 7, 10} : CRatioRamp{-4 * count, 1, 1};
    case 1:
        return table.IsSourceText ? CRatioRamp{-count, 1, 1} : CRatioRamp{-count, 3, 2};
    default:
        return table.GetModel() == TM_KeyValue ? CRatioRamp{-(count / 2), 3, 2}
               : table.IsSourceText            ? CRatioRamp{-count, 1, 1}
                                               : CRatioRamp{-count, 2, 1};
    }
}

// Between lines

int getMaxInterlineGap(const CTableCell& cell, const CJudgedTable& table)
{
    const CLines& lines = cell.GetLineFragments();
    // -1 means that there are fewer than two lines, which differs from a measured gap of 0.
    return lines.Size() < 2 ? -1 : GetMaxInterlineGap(lines, table.TextHeight);
}

// The only cell below, if it holds something; else null.
const CTableCell* getFilledCellBelow(const CTableCell& cell)
{
    if (cell.GetNeighboursCount(S_Bottom) != 1)
        return nullptr;
    const CTableCell& below = cell.GetSingleNeighbour(S_Bottom);
    return below.GetOccupiedRect().IsEmpty() ? nullptr : &below;
}

// -1: one of them has no text.
int getTextGap(const CTableCell& cell, const CTableCell& below, int textHeight)
{
    const CSRect text = GetTextLinesRect(cell.GetLineFragments(), textHeight);
    const CSRect textBelow = GetTextLinesRect(below.GetLineFragments(), textHeight);
    return text.IsEmpty() || textBelow.IsEmpty() ? -1 : textBelow.top - text.bottom;
}

CQuality judgeGapsBelowCells(const CJudgedTable& table, int minLineGap)
{
    const int softness = modelsOfLines.Has(table.GetModel()) ? 1 : 2;
    // With 8 cells this is 896 for the models of lines and 768 for the others. Counting at least 4
    // cells keeps it from falling below 512.
    const CQuality softening(1024 - softness * 1024 / std::max(table.CellsCount, 4));
    const int sufficientRatio = table.Params.AllowAnyCellShape ? 3 : 2;
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        // Several cells below give no single gap to compare, and a boundary drawn along a quarter
        // of the side already parts the texts.
        if (cell.GetNeighboursCount(S_Bottom) != 1 || cell.IsSideOnExplicitSplitPoint(S_Bottom, {1, 4}))
            continue;
        const CTableCell& below = cell.GetSingleNeighbour(S_Bottom);
        // The looser of the two cells sets the measure. If neither has two lines this is -1, which
        // is below either limit passed in, so the pair is skipped.
        const int lineGap = std::max(getMaxInterlineGap(cell, table), getMaxInterlineGap(below, table));
        if (lineGap < minLineGap)
            continue;
        // With a line gap of 10, the texts of the two cells must be 20 apart for full quality, or
        // 30 if any cell shape is allowed.
        if (const int gap = getTextGap(cell, below, table.TextHeight); gap != -1)
            quality = quality * (CalculateAscendingQuality(gap, 0, sufficientRatio * lineGap) | softening);
    }
    return quality;
}

// The white that usually parts two lines in a cell, and if that is unknown, the least between two cells.
int getUsualInterline(const CJudgedTable& table)
{
    const int tableHeight = table.Rect.Height();
    Vtl::CArray<int> gaps;
    for (const CTableCell& cell : table.GetCells()) {
        if (const int gap = getMaxInterlineGap(cell, table); gap != -1)
            gaps.Add(gap);
    }
    // The lower quartile keeps a few loose cells from setting the measure, and the quarter added
    // on top leaves some tolerance: a quartile of 8 gives 11.
    if (!modelsOfLines.Has(table.GetModel()) && !gaps.empty())
        return 5 * GetQuantile(gaps, {1, 4}) / 4 + 1;

    // The table's height doubles as the mark for nothing found, and is tested as such below.
    int least = gaps.empty() ? tableHeight : std::min(tableHeight, std::ranges::min(gaps));
    for (const CTableCell& cell : table.GetCells()) {
        const CTableCell* const below = getFilledCellBelow(cell);
        // At least 1, so that touching or overlapping contents don't make the measure zero or
        // negative.
        if (below != nullptr && !cell.GetOccupiedRect().IsEmpty())
            least = std::min(least, std::max(below->GetOccupiedRect().top - cell.GetOccupiedRect().bottom, 1));
    }
    if (least < tableHeight)
        return least;
    return table.HasText() ? table.TextHeight / 4 + 1 : 0;
}

}

CQuality CellsWordSpace(const CJudgedTable& table)
{
    if (table.Structure.IsFullyRuled())
        return CQuality::BestQuality;

    const int count = table.CellsCount, textHeight = table.TextHeight;
    const bool isKeyValue = table.GetModel() == TM_KeyValue;
    const bool hasDigitRows = table.GetModel() == TM_DigitBody && table.RowsCount > 4;
    const CRatioRamp ratioRamp = getGapRatioRamp(table);
    const Vtl::CArray<int> gaps = getGapsBetweenCells(table.GetCells());
    // A low quantile, so that the tighter boundaries decide. It is -1 with fewer than two gaps,
    // while 0 is a measured value and is still judged below.
    const int smallGap = gaps.Size() < 2 ? -1 : GetQuantileOfSorted(gaps, {isKeyValue ? 2 : 1, isKeyValue ? 5 : 4});

    // With a text height of 20, word gaps are judged from 60 to 161, from 100 to 201 in documents
    // with their own text, and from 30 to 81 in key-value tables.
    const int minWordGap = isKeyValue ? 3 * textHeight / 2 : (table.IsSourceText ? 5 : 3) * textHeight;
    const int maxWordGap = (isKeyValue ? 4 : table.IsSourceText ? 10 : 8) * textHeight + 1;
    // The share grows with the table, 16 to 21 for 20 cells and 46 to 51 for 50, and 896 is its
    // floor.
    const CQuality softening = std::max(CQuality(896), QualityOfRatio(std::max(count - 4, 1), count + 1));
    CQuality wordGapsQuality = CQuality::BestQuality, ratioQuality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        const int wordGap = getMaxWordGap(cell, table);
        if (wordGap == 0)
            continue;
        wordGapsQuality = wordGapsQuality * (CalculateDescendingQuality(wordGap, minWordGap, maxWordGap) | softening);
        const CMeanGap gap = getGapToNeighbours(cell, table);
        // The word gap of such a cell has already been judged above; only the ratios are left out.
        if (gap.Sum == 0 && !isKeyValue)
            continue;
        if (smallGap > 0)
            ratioQuality = ratioQuality * ratioRamp.Calculate(wordGap, smallGap);
        // This is the mean gap over the word gap, undivided: a sum of 30 over 2 neighbours and a
        // word gap of 10 give 30 to 20. Key-value tables can get here with a sum of 0, which is
        // not judged.
        if (gap.Sum != 0)
            ratioQuality = ratioQuality * ratioRamp.Calculate(gap.Sum, 1LL * gap.Count * wordGap);
    }

    CQuality gapsQuality = CQuality::BestQuality;
    // Where the column boundaries are mostly black lines, they part the columns and the white
    // needn't.
    if (smallGap != -1 && !table.IsMostlyBlack(/*isVertical*/ true)) {
        if (hasDigitRows) {
            gapsQuality = CalculateAscendingQuality(smallGap, -count, textHeight / 2 + 1);
        } else {
            const int sufficientGap = table.IsSourceText ? 2 * textHeight / 3 : textHeight;
            // With a text height of 20 the low quantile should reach 20 and the median 33, or 13
            // and 26 in documents with their own text. The negative low bounds let touching cells
            // keep some quality, more so in larger tables.
            const int sufficientMedian = (isKeyValue || table.IsSourceText ? 4 : 5) * textHeight / 3;
            gapsQuality = CalculateAscendingQuality(smallGap, -(count / 2), sufficientGap) *
                          CalculateAscendingQuality(GetMedianOfSorted(gaps), -(count / 2), sufficientMedian);
        }
    }
    return wordGapsQuality * (ratioQuality | CQuality(558)) * gapsQuality;
}

CQuality InCellsInterline(const CJudgedTable& table)
{
    const bool useKernel = table.IsSourceText && table.KernelHeight != -1;
    // A kernel height of -1 means that it is unknown, and the text height replaces it. A text
    // height of 20 gives a ramp from 21 to 81, a kernel height of 12 one from 12 to 49.
    const int minGap = useKernel ? table.KernelHeight : table.TextHeight + 1;
    const int maxGap = 4 * (useKernel ? table.KernelHeight : table.TextHeight) + 1;
    const CQuality softening(1024 - 1024 / std::max(table.CellsCount, 4));
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        if (const int gap = getMaxInterlineGap(cell, table); gap != -1)
            quality = quality * (CalculateDescendingQuality(gap, minGap, maxGap) | softening);
    }
    return quality;
}

CQuality InterCellsInterline(const CJudgedTable& table)
{
    // The limit of 0 leaves out just the pairs in which neither cell has two lines.
    return judgeGapsBelowCells(table, 0);
}

CQuality InterCellsLargeInterlines(const CJudgedTable& table)
{
    // Judges only cells with loosely set lines: with a text height of 20, those whose line gap is
    // at least 12.
    return judgeGapsBelowCells(table, table.TextHeight / 2 + 2);
}

CQuality SplitBySplitInterline(const CJudgedTable& table)
{
    // Less white than this is too little to measure by: 6 for a text height of 20.
    const int minInterline = table.HasText() ? std::max(table.TextHeight / 4, 1) + 1 : 0;
    const int usualInterline = getUsualInterline(table);
    if (usualInterline < minInterline)
        return CQuality::BestQuality;

    // 512 for two rows and 896 for eight. A single row would give 0, but it has no inner boundary
    // to judge.
    const CQuality softening(1024 - 1024 / table.RowsCount);
    const int firstCell = table.GetModel() == TM_KeyValue ? 1 : 0; // the keys stand alone
    CQuality quality = CQuality::BestQuality;
    for (const CTableSplitPoint* record : table.GetGrid().GetHorizontal()) {
        if (record->SplitPoint->IsExplicit())
            continue;
        // Between top and bottom lies the band that stays white across the whole row, while
        // interline is the least gap within one column. If contents end at 100 and 104 and those
        // below begin at 110 and 118, the band is 104 to 110, only 6 high, though the gaps are 10
        // and 14.
        int interline = usualInterline, top = table.Rect.top, bottom = table.Rect.bottom;
        for (int i = firstCell; i < record->CellsBefore.Size(); ++i) {
            const CSRect& contents = record->CellsBefore[i]->GetOccupiedRect();
            const CTableCell* const below = getFilledCellBelow(*record->CellsBefore[i]);
            if (!contents.IsEmpty())
                top = std::max<int>(top, contents.bottom);
            if (below != nullptr)
                bottom = std::min<int>(bottom, below->GetOccupiedRect().top);
            if (!contents.IsEmpty() && below != nullptr)
                interline = std::min(interline, below->GetOccupiedRect().top - contents.bottom);
        }
        // Full quality needs a band almost as high as the least gap: with an interline of 10 the
        // ramp ends at 9. Where contents of different columns interlock, the band is negative and
        // lies below the ramp.
        if (interline >= minInterline)
            quality = quality * (CalculateAscendingQuality(bottom - top, 0, interline - 1) | softening);
    }
    return quality;
}

}
