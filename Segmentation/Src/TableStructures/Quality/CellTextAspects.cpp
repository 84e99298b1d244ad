/*
 * Rates how well the text of a table agrees with its cells: whether it stays inside them, whether
 * a cell seems to hold several columns, whether contents are too wide, and whether bullets line up
 * as if they were a column. Each public function takes the judged table and returns a CQuality on
 * its own, without shared state. They start from the best quality, multiply in a factor per
 * offending cell, and then let drawn boundaries make up for the loss by means of the | operator.
 * The helpers above them measure single cells or the ruling.
 */
#include "TableStructures/Quality/StructureAspects.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::StructureAspects {

namespace {

// Bounds of a ramp.
struct CRamp {
    int Low, High;
};

// How much of the inner boundaries is drawn. It excuses text that doesn't keep to its cells.
CQuality getRulingOfRows(const CJudgedTable& table)
{
    // Without inner rows the ramp runs from -1 to 0 and the length 0 lies at its top, so such a
    // table counts as fully ruled.
    const int fullLength = table.GetGrid().GetHorizontal().Size() * table.Rect.Width();
    const int length = table.GetInnerLengths(/*isVertical*/ false, SPT_Explicit).Typed;
    return CalculateAscendingQuality(length, fullLength / 2 - 1, fullLength);
}
CQuality getRulingOfColumns(const CJudgedTable& table)
{
    // The upper bound is twice the total, so columns excuse less than rows do. With a total of 600
    // the ramp runs from 299 to 1200, and columns drawn throughout reach about a third of it.
    const CSplitPointsLengths lengths = table.GetInnerLengths(/*isVertical*/ true, SPT_Explicit);
    return CalculateAscendingQuality(lengths.Typed, lengths.Total / 2 - 1, 2 * lengths.Total);
}

// The white columns through the text of a cell that part it into dense ones, as another column boundary would.
int countGapsInText(const CTableCell& cell, const CJudgedTable& table)
{
    // Fewer lines never rise above the threshold.
    if (cell.GetLineFragments().Size() < 4 || cell.GetRect().IsEmpty())
        return 0;
    // For each x of the cell, the number of text lines that cover it.
    CProfileBuilder builder(GetColumns(cell.GetRect()));
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (table.IsTextLine(*line))
            builder.Add(GetColumns(line->GetRect()));
    }
    const Vtl::CArray<int> profile = builder.Build();
    const auto getMaximum = [&](CSInterval run) { return profile[HistogramFindMaximum(profile, run.start, run.end)]; };
    // Nine lines at the densest x give a threshold of 7, so a dense run needs 8 or 9 lines over
    // each other.
    const int threshold = 2 * getMaximum({0, profile.Size()}) / 3 + 1;
    const CIntervals runs = HistogramFindRunsAbove(profile, 0, profile.Size(), threshold);

    const int textHeight = table.TextHeight;
    const int minRunLength = table.IsSpecialLanguage ? 0 : 2 * textHeight;
    int count = 0;
    for (int i = runs.Size() - 1; i > 0; --i) {
        const CSInterval run = runs[i], previous = runs[i - 1];
        // One narrow run discards the gaps counted so far as well. The rightmost run is not held
        // to this length.
        if (previous.Length() < minRunLength)
            return 0;
        // This matters for special languages alone. Otherwise the run is at least two text heights
        // long and can't end within the first.
        if (previous.end <= textHeight)
            break;
        if (run.start - previous.end > textHeight / 2) {
            // The gap must be nearly empty compared with both neighbours. With a threshold of 7
            // and maxima of 9, one line may cross it, two may not.
            const int minimum = profile[HistogramFindMinimum(profile, previous.end, run.start)];
            count += threshold + 2 * minimum <= std::min(getMaximum(run), getMaximum(previous));
        }
    }
    return count;
}

// How little the text sticks out of the cell over its inner sides.
CQuality getOverhangQuality(const CTableCell& cell, const CSRect& text, const CJudgedTable& table)
{
    const int kernelHeight = table.KernelHeight;
    const int textHeight = std::max(table.TextHeight, 1);
    const bool useKernel = table.IsSourceText && kernelHeight != -1;
    // With a kernel height of 20 the ramp across is 4 to 41; without one, a text height of 24
    // gives 0 to 4, which is far stricter.
    const CRamp horizontal = useKernel ? CRamp{kernelHeight / 5, 2 * kernelHeight + 1} : CRamp{0, textHeight / 8 + 1};
    const CRamp vertical = useKernel ? CRamp{kernelHeight / 16 + 1, kernelHeight + 1} : CRamp{1, textHeight / 3 + 1};

    const CSRect bounds = GetRectWithSeparators(cell, /*withDashes*/ true);
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : {S_Left, S_Right, S_Top, S_Bottom}) {
        if (cell.IsAtBorder(side))
            continue;
        // Positive at an end side and negative at a start side when the text sticks out, hence the
        // change of sign below.
        const int distance = GetSideCoordinate(text, side) - GetSideCoordinate(bounds, side);
        const CRamp& ramp = IsVerticalSide(side) ? horizontal : vertical;
        quality = quality * CalculateDescendingQuality(IsStartSide(side) ? -distance : distance, ramp.Low, ramp.High);
    }
    return quality;
}

bool isMostlyInverted(const CLineFragments& lines)
{
    // Each line weighs its area, reduced by its text quality, so large doubtful lines count
    // little.
    long long weights[2] = {}; // by IsInverted
    for (const auto& line : lines)
        weights[line->IsInverted] +=
            InterpolateByQuality(0, static_cast<int>(GetArea(line->GetRect())), line->GetTextQuality());
    return weights[true] > 10 * weights[false];
}

}

CQuality CellsText(const CJudgedTable& table)
{
    const CQuality filling = table.GetFilledCellsQuality();
    CQuality unity = CQuality::BestQuality, fit = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        if (!table.MayHoldText(cell.GetOccupiedRect()))
            continue;
        if (const int gapsCount = countGapsInText(cell, table); gapsCount > 0) {
            const bool isWholeEndRow = table.IsFromSideToSide(cell, /*isVertical*/ false) &&
                                       (cell.IsAtBorder(S_Top) || cell.IsAtBorder(S_Bottom));
            // One gap leaves 896 of 1024. A second gap, or a cell that fills the first or last
            // row, lowers this to 784 between rules on all sides and to 672 otherwise.
            unity = unity * CQuality(896);
            if (gapsCount > 1 || isWholeEndRow)
                unity = unity * CQuality(IsBetweenRules(cell, false) && IsBetweenRules(cell, true) ? 896 : 768);
        }
        const CSRect text = table.GetTextRect(cell);
        // The more filled cells the table has, the less a single overhang counts.
        if (table.MayHoldText(text) && !Contains(cell.GetRect(), text))
            fit = fit * (getOverhangQuality(cell, text, table) | filling);
    }
    if (table.Params.IsAggressive)
        return unity;

    const CQuality rowsRuling = getRulingOfRows(table);
    // In mostly inverted text, row lines excuse little if rows are few: nothing for one row,
    // everything from six on.
    const CQuality inversion = isMostlyInverted(*table.Structure.GetLines())
                                   ? CalculateAscendingQuality(table.RowsCount - 1, 0, 5)
                                   : CQuality::BestQuality;
    // Ruling makes up for overhang but not for gaps, as unity is applied last.
    return (fit | inversion * (rowsRuling * rowsRuling) | getRulingOfColumns(table)) * unity;
}

CQuality TooWideText(const CJudgedTable& table)
{
    if (table.GetModel() == TM_KeyValue)
        return CQuality::BestQuality;
    const int count = table.CellsCount;
    // The loss for one wide cell shrinks with their number: 4 cells leave 768, 16 leave 960. There
    // must be at least one cell.
    const CQuality softening(1024 - 1024 / count);
    const bool hasDrawnColumns = table.Structure.IsFullyRuled() || table.GetGrid().HasRuledBorders();
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        const CSRect& contents = cell.GetOccupiedRect();
        if (!table.MayHoldText(contents))
            continue;
        const bool hasRulesAtSides = IsBetweenRules(cell, true), hasRulesAboveAndBelow = IsBetweenRules(cell, false);
        const CRamp ratio = hasDrawnColumns || hasRulesAtSides ? CRamp{24, 32 * count}
                            : hasRulesAboveAndBelow            ? CRamp{16, 20 * count}
                            : table.Params.IsInTextColumn      ? CRamp{10, 16 * count}
                                                               : CRamp{8, 16 * count};
        const auto getQuality = [&](const CRamp& ramp) {
            // The ramp is scaled by the height to compare width to height without a division.
            // Contents 20 high in an unruled table of 4 cells are rated between widths of 160 and
            // 1280.
            const long long height = contents.Height(); // times the number of cells
            return CalculateDescendingQuality(contents.Width(), ramp.Low * height, ramp.High * height);
        };
        quality = quality * getQuality(ratio);
        // Without rules in either direction, contents over 16 times as wide as high lose a second
        // time, though no further than to the softening.
        if (!hasRulesAtSides && !hasRulesAboveAndBelow)
            quality = quality * (softening | getQuality({16, 20}));
    }
    return quality | getRulingOfRows(table) | getRulingOfColumns(table);
}

CQuality ColumnsOfBullets(const CJudgedTable& table)
{
    const CLineFragments& lines = *table.Structure.GetLines();
    if (CTableModels{TM_ExplicitSeparators, TM_KeyValue}.Has(table.GetModel()) || lines.IsEmpty())
        return CQuality::BestQuality;
    CProfileBuilder builder(GetColumns(lines.GetMapBody().GetObjectsRect()));
    for (const auto& line : lines) {
        for (const auto& word : line->GetWordFragments()) {
            if (IsFilledSquareMark(*word, table.TextHeight))
                builder.Add(GetColumns(word->GetRect()));
        }
    }
    // As many marks above each other as there are rows suggest a bulleted list. Two columns then
    // leave a ratio of 2 to 3, five columns 5 to 6.
    return std::ranges::max(builder.Build()) < table.RowsCount
               ? CQuality::BestQuality
               : QualityOfRatio(table.ColumnsCount, table.ColumnsCount + 1);
}

}
