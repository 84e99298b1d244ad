/*
 * Rates how well proposed columns fit the content of their region, as a product of partial
 * qualities. The lines of each column are collected once and shared by the steps that follow: cuts
 * through objects, gaps within columns, the fit of the incuts, and finally the content that
 * nothing covers. Incuts excuse gaps in the columns they touch and reduce the area that columns
 * must cover, but in return they are rated themselves. Between the steps, the worst quality ends
 * the rating early.
 */
#include "MultiColumn/Quality/ColumnsContentQuality.h"

#include "MultiColumn/Quality/SplitTables.h"
#include "MultiColumn/Quality/TableContinuation.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

namespace Velmora {

namespace {

struct CColumnWithLines {
    // Only a reference: the structure must outlive this list.
    const CTextColumnDocumentModelObject& Column;
    CLineObjects Lines;
};
using CColumnsWithLines = Vtl::CArray<CColumnWithLines>;

CQuality rateObjects(const CTextColumnQualityCalculator& calculator, const CColumnsWithLines& columns)
{
    // The minimum and not the product, so that slight cuts in many columns don't add up: three
    // columns at nine tenths stay at nine tenths instead of falling to about seven.
    CQuality quality = CQuality::BestQuality;
    for (const CColumnWithLines& column : columns)
        quality = std::min(quality, calculator.RateCuts(column.Lines, column.Column));
    return quality;
}

// Incuts may well tear a column apart.
CQuality rateColumns(
    const CTextColumnQualityCalculator& calculator, const CColumnsWithLines& columns, const CAnalyzedIncuts& incuts)
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& [column, lines] : columns) {
        const bool hasIncut = std::ranges::any_of(
            incuts, [&](const CAnalyzedIncut& incut) { return Intersects(incut.Incut.Rect, column.GetRect()); });
        // Each column has the same weight of 1, whatever its size. One with an incut enters with
        // the best quality, so its gaps can't lower the result.
        pieces.Add({hasIncut ? CQuality::BestQuality
                             : calculator.RateGapsBetweenMembers(column) * calculator.RateGapsInLines(lines, column),
            1});
    }
    return CQuality::CombineGeometricQualities(pieces);
}

// Where a column lies in the area of an incut, it must fill it; the incuts inside the column do their part.
CQuality rateIncutsInColumn(const CTextColumnQualityCalculator& calculator,
    const CTextColumnDocumentModelObject& column, const CAnalyzedIncuts& incuts)
{
    const CSRect columnRect = GetRegionRect(*column.GetRegion());
    const auto getRect = [](const CAnalyzedIncut& incut) { return GetRegionRect(*incut.Instance->GetRegion()); };
    Vtl::CArray<CSRect> innerAreas;
    // Gathered before anything is rated, because an incut that reaches beyond the column needs all
    // the inner areas, including those of incuts later in the list.
    for (const CAnalyzedIncut& incut : incuts) {
        if (Contains(columnRect, getRect(incut)))
            innerAreas.Add(getRect(incut));
    }
    CQuality quality = CQuality::BestQuality;
    for (const CAnalyzedIncut& incut : incuts) {
        const bool isInner = Contains(columnRect, getRect(incut));
        // An inner incut gets no areas to help it: its own is among them and would count as
        // filling it.
        quality = quality * calculator.RateIncutFilling(column, incut.Incut, *incut.Instance->GetRegion(),
                                isInner ? Vtl::CArray<CSRect>() : innerAreas);
    }
    return quality;
}

CQuality rateIncuts(
    const CTextColumnQualityCalculator& calculator, const CColumnedRegion& region, const CColumnsStructure& structure)
{
    CQuality quality = CQuality::BestQuality;
    Vtl::CArray<const CTableStructure*> tables;
    for (const auto& column : structure.Columns) {
        quality = quality * rateIncutsInColumn(calculator, *column, structure.Incuts);
        tables.AppendArray(CollectTables(*column));
    }
    // Needs the tables of all columns, since an incut may stand next to a table in any of them.
    const CTableContinuationJudge judge(tables, region.TextHeight, region.GetContent().GetResolution());
    for (const CAnalyzedIncut& incut : structure.Incuts) {
        // The more the layout of the incut looks like the continuation of a table beside it, the
        // lower the quality: it is then probably a piece of that table.
        if (judge.IsNextToTable(incut.Incut.Rect))
            quality = quality * !judge.CalculateContinuationQuality(*incut.Instance->GetFoundLayout());
    }
    return quality;
}

// Lowers the quality if any text or boxes beside the incuts and the parts above and below are lost.
CQuality weighByCoverage(CQuality quality, const CTextColumnQualityCalculator& calculator,
    const CColumnedRegion& region, const CColumnsStructure& structure, const CLineObjects& lines)
{
    const CRegionPtr covered =
        calculator.CreateCoveredRegion(lines, {structure.Columns.begin(), structure.Columns.end()});
    // A copy, since the region belongs to the context and the subtractions below must not change
    // it.
    const CRegionPtr area = region.Context.GetRegion()->Clone();
    for (const CAnalyzedIncut& incut : structure.Incuts)
        area->SubtractRect(incut.Incut.Rect);
    // Either part may be missing. What they and the incuts take up isn't demanded of the columns.
    for (const auto& side : {structure.UpperInstance, structure.LowerInstance}) {
        if (side)
            area->Subtract(*side->GetRegion());
    }
    // Boxes are looked up in the remaining area, so those lying in the subtracted parts aren't
    // held against the columns.
    const CSeparatorsBoxes boxes = region.Context.GetRxycPage()->GetSeparatorsBoxes(*area, TRxycBoxesSet::Loose);
    return quality * calculator.RateCoverage(*area, *covered, region.TextHeight, /*acceptPictures*/ true) *
           calculator.RateEmptyBoxes(*area, *covered, region.TextHeight, boxes);
}

}

CQuality CalculateContentQuality(const CColumnedRegion& region, const CColumnsStructure& structure)
{
    const CDocumentModelContext& context = region.Context;
    const CTextColumnQualityCalculator calculator(context.PageObjects, context.Has(AF_RotatedImage));
    CColumnsWithLines columns;
    CLineObjects allLines;
    CQuality quality = CQuality::BestQuality;
    for (const auto& column : structure.Columns) {
        // Cuts through blocks need no lines, so they are rated straight from the column.
        quality = quality * calculator.RateBlockCuts(region.Coverage, *column);
        const CLineObjects lines = column->CollectLines().Lines;
        columns.Add({*column, lines});
        // Coverage is judged for all columns together, hence one common list besides those of the
        // single columns.
        allLines.AppendArray(lines);
    }
    // The dearest question comes last.
    if (quality == CQuality::WorstQuality)
        return quality;
    quality = quality * rateObjects(calculator, columns) * rateColumns(calculator, columns, structure.Incuts);
    // A product with the worst quality can't recover, so the remaining steps would be wasted.
    if (quality == CQuality::WorstQuality)
        return quality;
    quality = quality * rateIncuts(calculator, region, structure);
    if (quality == CQuality::WorstQuality)
        return quality;
    return weighByCoverage(quality, calculator, region, structure, allLines);
}

}
