/*
 * Reads an arc as a table, putting off the search for its structure until cheaper signs have been
 * weighed. The constructor takes a few ratings at first sight; three steps then each add a doubt
 * and give no reading, and the next one searches, rates and builds the object. As the bound can
 * fall after each step, another kind may go ahead before the search is reached. In aggressive
 * mode, signs of columns or of a head can hold the bound up against the doubts.
 */
#include "TextColumnAnalysis/Arcs/TableArcAnalyzer.h"

#include "Tables/TableAnalyzer.h"
#include "Tables/TableDocumentModelObject.h"
#include "TextColumnAnalysis/Arcs/TableArcEvidence.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <numeric>

namespace Velmora {

namespace {

bool isAggressive(const CColumnContext& column)
{
    return column.Has(AF_AggressiveTableExtraction);
}

// How many of the rows' boundaries are drawn from side to side. Lines at the left or right make it another kind of
// table.
CQuality rateRuledRows(const CTableStructure& table, const CPageContent& content)
{
    const CTableGridStructure& grid = table.GetGrid();
    for (const TSide side : {S_Left, S_Right}) {
        // The worst quality means no bonus here, not a bad table, because rateTable joins this
        // value to another with an or.
        if (grid.GetBorder(side) != nullptr && grid.GetBorder(side)->SplitPoint->IsExplicit())
            return CQuality::WorstQuality;
    }
    // In a table 1000 pixels wide, a rule must be longer than 900 to count.
    const int minLength = 9 * table.GetRect().Width() / 10;
    const auto isRuled = [&](const CTableSplitPoint* boundary) {
        const CSRect& rect = boundary->SplitPoint->GetRect();
        return std::ranges::any_of(CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ false, SK_Ruled),
            [&](CSeparatorVariant rule) { return rule.GetWidth() > minLength; });
    };
    const auto count = std::ranges::count_if(grid.GetWithBorders(/*isVertical*/ false), isRuled);
    // The outer boundaries are counted too. Up to two ruled ones give nothing, five lie halfway up
    // the ramp, and eight give the full bonus.
    return CalculateAscendingQuality(static_cast<int>(count), 2, 8);
}

// The lenient judge overlooks odd cells and empty rows at the borders, and takes ruled rows for granted.
CQuality rateTable(const CTableStructure& table, const CColumnContext& column, bool isLenient)
{
    CTableQualityOptions options{TQO_Grid, TQO_WordsCutByBorder, TQO_GarbageInBody, TQO_TextOutsideBorderCells,
        TQO_OversizedCellLines, TQO_ColumnsThroughCells, TQO_RowsThroughCells, TQO_InvertedZonesCrossingCells,
        TQO_UnsplitBottomRow, TQO_UnsplitTopRow, TQO_LoneCellFirstRow};
    // These further checks are left out in aggressive mode, whichever judge is asked.
    if (!isAggressive(column)) {
        options |= {TQO_SeparatorsOffGrid, TQO_SeparatorsLeavingTable, TQO_FillInRules, TQO_FullWidthLastRow,
            TQO_RuledTableWithWhiteMargins, TQO_MergedFirstRow, TQO_UnsplitLeftColumn, TQO_UnsplitRightColumn,
            TQO_EmptyRuledColumn};
    }
    CTableStructureQualityTypes types = UsualTableStructureQualityTypes;
    if (isLenient) {
        options -= TQO_Grid;
        types -= TSQ_EmptyBounds;
    }
    CTableQualityCalculatorParams params = column.GetTableQualityParams();
    // The parameters come from the column, but the lines must be those of the structure being
    // rated.
    params.Lines = table.GetLines();
    const CTableQualityCalculator calculator(table, params);
    const CQuality quality = calculator.CalculateQuality(options) * calculator.CalculateStructureQuality(types);
    // Ruled rows can only lift the quality; a table without them keeps what it had.
    return isLenient ? quality | rateRuledRows(table, column.GetContent()) : quality;
}

// The first table that is good enough will do.
class CStopper final : public ITableAnalysisStopper {
public:
    explicit CStopper(const CColumnContext& column) : column(column) {}

    void OnStructureGenerated(const Vtl::CPtr<CTableStructure>& structure) override
    {
        // The strict judge is used even in aggressive mode, where analyzeTable is lenient, so a
        // structure may have one quality here and another in the reading.
        const CQuality enough(isAggressive(column) ? 563 : 512);
        // Once set, the flag stays: later structures are not rated any more and cannot take it
        // back.
        isFound = isFound || rateTable(*structure, column, /*isLenient*/ false) > enough;
    }
    bool NeedStop() const override { return isFound; }

private:
    const CColumnContext& column;
    bool isFound = false;
};

}

CTableArcAnalyzer::CTableArcAnalyzer(const CArcArea& arc)
    : CArcAnalyzer(AK_Table, arc),
      contents(arc.Context.GetAprioriQualities().GetObjectsRegion(arc.Region)),
      contentsRect(GetRegionRect(*contents))
{
    // Contents that reach out of the arc cannot be a table of this arc alone, so the analyzer is
    // finished before its first step.
    if (!arc.Contains(contentsRect)) {
        finish();
        return;
    }
    // These factors apply to every later bound, on top of doubts and signs, so no sign can make up
    // for a poor one.
    firstSight = {RateWideParagraphs(arc, contentsRect.Width()), RateStackedBoxes(arc),
        arc.GetAprioriQuality({AK_KnownChart}), RateDropCaps(arc)};
    // The best quality adds no doubt; the call is there to set the first bound from the ratings
    // above.
    addDoubt(CQuality::BestQuality);
}

CArcAnalysisResultPtr CTableArcAnalyzer::analyzeNext(CCutOffIntervals& cutOffs)
{
    // A null result only ends the step. The counter moves on before the work is done, so the next
    // call takes the next case.
    switch (step++) {
    case 0:
        if (isAggressive(arc.Context)) {
            // The signs must be set before the doubt below is added, because addDoubt reads them.
            // Set afterwards, they could raise a bound that is meant only to fall.
            columnsSign = RateColumnGaps(arc) * (RateAlignedRules(arc) | RateInvertedHead(arc));
            headSign = RateHeadOverRule(arc);
        }
        addDoubt(arc.Context.GetAprioriQualities().Calculate(AK_Picture, contents));
        return nullptr;
    case 1:
        addDoubt(RateHypotheses(arc));
        return nullptr;
    case 2:
        addDoubt(RateProbableRows(arc, GetRows(contentsRect)));
        return nullptr;
    default:
        return analyzeTable(cutOffs);
    }
}

void CTableArcAnalyzer::addDoubt(CQuality quality)
{
    confidence = confidence * quality;
    // A sign of columns makes up for doubt, while a head over a rule takes the place of the
    // confidence if it is higher. With confidence 0, columns 700 and head 600, the product starts
    // at 700, and a first-sight factor of 512 brings it to 350.
    setQualityBound(std::accumulate(
        firstSight.begin(), firstSight.end(), std::max(confidence | columnsSign, headSign), std::multiplies<>()));
}

CArcAnalysisResultPtr CTableArcAnalyzer::analyzeTable(CCutOffIntervals& cutOffs)
{
    constexpr CQuality minQuality(512);
    const CQuality maxQuality = finish();
    // The result cannot exceed the bound, so below the minimum the search would be wasted.
    if (maxQuality < minQuality)
        return nullptr;
    const Vtl::CPtr<const CTableStructure> structure = findStructure();
    if (structure == nullptr || !arc.Contains(structure->GetRect()))
        return nullptr;
    if (structure->IsUnruled() && !arc.Context.IsFullTableDetectionAllowed())
        return nullptr;
    const CQuality tableQuality = rateTable(*structure, arc.Context, /*isLenient*/ isAggressive(arc.Context));
    const CQuality quality = std::min(maxQuality, tableQuality);
    if (quality < minQuality)
        return nullptr;

    // Only a table that has passed the checks above gets here, so a rejected one does not stop
    // captioned readings of these rows.
    if (structure->GetGrid().HasRuledBorders()) // what is outside them is no caption
        cutOffs.Add(arc.Rows, TCutOff::Same, AK_CaptionedObject);
    // The record keeps the table's own quality, while the reading carries the one capped by the
    // bound.
    const CTableRecord table{structure, tableQuality, /*NeedsTableAnalysis*/ true};
    return new CArcAnalysisResult(kind, quality, {new CTableDocumentModelObject(table, arc.Context.PageObjects)});
}

Vtl::CPtr<const CTableStructure> CTableArcAnalyzer::findStructure() const
{
    const CColumnContext& column = arc.Context;
    CStopper stopper(column);
    // All models are tried until the stopper has seen a structure that is good enough; it lives on
    // the stack and is needed only during this call.
    return CTableAnalyzer({.Rect = contentsRect,
                              .Page = column.PageObjects,
                              .Recognizer = column.Recognizer,
                              .Lines = column.GetLinesForTableAnalysis(),
                              .IsAggressive = isAggressive(column),
                              .WhiteSeparators = column.GetWhiteSeparators()})
        .Analyze(AllTableModels, &stopper);
}

}
