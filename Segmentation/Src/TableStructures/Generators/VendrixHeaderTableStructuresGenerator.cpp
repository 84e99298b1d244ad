/*
 * Turns one area into candidate table structures: its heads are cut off, another generator parts
 * the body, and every body found is grown back into a whole table. Generate() drives this and
 * hands each body to addHeaders(), which describes the heads in CHeader records and passes these
 * through findBoundaries() and then findStructure(). Failure travels as an empty list or a null
 * pointer: a head whose end isn't found gives up the whole area, one that fails later gives up
 * just the body at hand. Nothing is stored between the steps, and the lent parameters are copied
 * wherever a step has to change them.
 */
#include "TableStructures/Generators/VendrixHeaderTableStructuresGenerator.h"

#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableHeaders/TableHeaderStructuresGenerator.h"
#include "TableHeaders/Vendrix/VendrixHeaderWhiteSplitPoints.h"
#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// The drawn boundary at which a head ends is found first. The body beyond it becomes a table of its own, whose borders
// are the exact ends of the heads. Each head then gets boundaries between its levels, the body's go on through it, and
// its cells are merged as its short lines show.

namespace Velmora {

CVendrixHeaderTableStructuresGenerator::CVendrixHeaderTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params, bool hasLeftHeader, bool hasTopHeader)
    : params(params), hasLeftHeader(hasLeftHeader), hasTopHeader(hasTopHeader)
{
}

CTableStructures CVendrixHeaderTableStructuresGenerator::Generate() const
{
    if (!params.IsSingleTableMode || params.AverageLineHeight < 1 || (!hasLeftHeader && !hasTopHeader))
        return {};
    // The search below returns an index into these filtered lists, so the lookup of the position
    // has to use them too, not the lists in params.
    const CTableSplitPoints candidates =
        CTableSplitPointsFilter(params).Filter(params.HorzSplitPoints, params.VertSplitPoints);
    // Each head found moves one edge inwards. If the top head ends at 120 and the left one at 80,
    // a table from (0, 0) to (600, 400) leaves a body from (80, 120) to (600, 400).
    CSRect bodyRect = params.TableRect;
    for (const TSide side : {S_Top, S_Left}) {
        if (!(side == S_Top ? hasTopHeader : hasLeftHeader))
            continue;
        // The whole table is searched even when bodyRect has already shrunk, so the end of the
        // left head doesn't depend on that of the top one.
        const int end = FindVendrixHeaderEnd({side, params.TableRect, params.AverageLineHeight, *params.Lines,
            candidates.Horizontal, candidates.Vertical});
        if (end == -1)
            return {};
        const int position = candidates.Get(IsVerticalSide(side))[end]->GetPosition();
        (side == S_Top ? bodyRect.top : bodyRect.left) = static_cast<int16_t>(position);
    }

    CTableStructures structures;
    for (const auto& body : generateBodies(bodyRect)) {
        if (const auto structure = addHeaders(*body, candidates.Borders))
            structures.Add(structure);
    }
    return structures;
}

CTableStructures CVendrixHeaderTableStructuresGenerator::generateBodies(const CSRect& bodyRect) const
{
    CTableStructuresGeneratorsCommonParams bodyParams = params;
    bodyParams.TableRect = bodyRect;
    bodyParams.HasTextureArea = false;
    // A boundary that reaches the edge of the body stays. The drawn end of a head must remain
    // among the candidates, since addHeaders() demands it as an explicit border of the body.
    std::erase_if(bodyParams.HorzSplitPoints, [&](const auto& row) { return row->GetRect().bottom < bodyRect.top; });
    std::erase_if(bodyParams.VertSplitPoints, [&](const auto& column) {
        return column->GetRect().right < bodyRect.left || column->GetQuality() < 307 || crossesObjects(*column);
    });
    // bodyParams is captured by reference, so the second call sees the rows that are put back
    // below.
    const auto generate = [&] {
        return CExplicitSeparatorsTableStructuresGenerator(bodyParams, /*isOnlyModel*/ false).Generate();
    };

    // Rows that cut text are tried last.
    const CSplitPoints rows = bodyParams.HorzSplitPoints;
    std::erase_if(bodyParams.HorzSplitPoints,
        [&](const auto& row) { return DoesRuledSplitPointCrossText(*params.Lines, params.GetContent(), *row); });
    CTableStructures bodies = generate();
    // If no row was taken out, a second run would merely repeat the first.
    if (bodyParams.HorzSplitPoints.Size() < rows.Size()) {
        bodyParams.HorzSplitPoints = rows;
        bodies.AppendArray(generate());
    }
    return bodies;
}

// Whether an edge between two tones runs through several things: it is none of a table.
bool CVendrixHeaderTableStructuresGenerator::crossesObjects(const CSplitPoint& vertSplitPoint) const
{
    // The test strip is one unit wide and lies in the middle of the piece. One word fragment in it
    // is tolerated, two are not.
    return std::ranges::any_of(vertSplitPoint.GetPieces(), [&](const CSplitPointPiece& piece) {
        const int x = GetCenterX(piece.Rect);
        return piece.Type == SPT_GradientSeparator &&
               CollectObjectsInRect(*params.GetContent().WordFragments, {x, piece.Rect.top, x + 1, piece.Rect.bottom})
                       .Size() > 1;
    });
}

// Null: one of the heads isn't there after all.
Vtl::CPtr<CTableStructure> CVendrixHeaderTableStructuresGenerator::addHeaders(
    const CTableStructure& body, const std::array<Vtl::CPtr<CSplitPoint>, 4>& tableBorders) const
{
    const CTableSplitPoints bodySplitPoints = body.GetGrid().GetSplitPoints();
    CTableSplitPoints splitPoints = bodySplitPoints; // of the whole table
    Vtl::CArray<CHeader> headers;                    // that at the top comes first
    for (const TSide side : {S_Top, S_Left}) {
        if (!(side == S_Top ? hasTopHeader : hasLeftHeader))
            continue;
        // The generator of the bodies chose this border by itself. If it isn't a drawn one, the
        // end of the head is not confirmed.
        const auto end = bodySplitPoints.Borders[side];
        if (end == nullptr || !end->IsExplicit())
            return nullptr;
        CHeader header{side, params.TableRect, tableBorders[side], end};
        // The corner belongs to the head at the top, so the left one begins below it. headers[0]
        // is the top head because the loop visits S_Top first.
        if (side == S_Left && hasTopHeader)
            header.Rect.top = headers[0].Rect.bottom;
        (side == S_Top ? header.Rect.bottom : header.Rect.right) = static_cast<int16_t>(end->GetPosition());
        headers.Add(header);
        // The border of the body turns into an inner boundary of the table, which findBoundaries()
        // adds again as header.End.
        splitPoints.Borders[side] = tableBorders[side];
    }

    // The columns come first, for the lines of a head at the top run between them.
    const CTableSplitPointsFilter filter(params);
    // What runs across the levels of a head: the rows of the body alone for the left one, and all
    // columns, those of the left head included, for the top one.
    const auto getCrossing = [&](TSide side) -> const CSplitPoints& {
        return side == S_Left ? bodySplitPoints.Horizontal : splitPoints.Vertical;
    };
    for (const TSide side : {S_Left, S_Top}) {
        CSplitPoints& boundaries = splitPoints.Get(IsVerticalSide(side));
        if (const auto header = std::ranges::find(headers, side, &CHeader::Side); header != headers.end()) {
            CSplitPoints ownOnes = findBoundaries(*header, getCrossing(side));
            if (ownOnes.empty())
                return nullptr;
            ownOnes.AppendArray(boundaries);
            boundaries = std::move(ownOnes);
        }
        // Filtering takes place in both directions, with or without a head there. The rows are
        // filtered against the columns, which must be final by then.
        boundaries =
            side == S_Left ? filter.FilterVert(boundaries) : filter.FilterHorz(boundaries, splitPoints.Vertical);
    }

    CTableHeaderStructures headerStructures;
    CTableHeaderExtents extents;
    for (const CHeader& header : headers) {
        const auto found =
            findStructure(header, splitPoints.Get(IsVerticalSide(header.Side)), getCrossing(header.Side));
        if (found == nullptr)
            return nullptr;
        (header.Side == S_Top ? extents.TopRows : extents.LeftColumns) = found->GetLevelsCount();
        headerStructures.Add(found);
    }
    // A head at the left alone also gets the model for both sides.
    const Vtl::CPtr<CTableStructure> structure =
        CreateTableStructure(params, hasLeftHeader ? TM_VendrixTopAndLeftHeader : TM_VendrixHeader, splitPoints);
    structure->SetHeader(THM_Vendrix, extents);
    // The new grid is made from split points alone, so merged cells have to be carried over, first
    // those of the heads and then those of the body.
    for (const auto& header : headerStructures)
        CTableCellsMergerByExistingStructure(*structure, *header).MergeCells();
    CTableCellsMergerByExistingStructure(*structure, body.GetCells()).MergeCells();
    return structure;
}

// Drawn lines, and the white where the short lines start or end. None: no short line does, so this is no such head.
CSplitPoints CVendrixHeaderTableStructuresGenerator::findBoundaries(
    const CHeader& header, const CSplitPoints& crossing) const
{
    const bool isVertical = IsVerticalSide(header.Side);
    CSplitPoints boundaries = params.GetSplitPoints(isVertical);
    std::erase_if(boundaries, [&](const auto& splitPoint) { return !canPartLevels(header, *splitPoint); });
    // canPartLevels() admits just what ends before the end of the head begins. That end is put
    // back here, as it closes the last level.
    boundaries.Add(header.End);
    Vtl::QuickSort(boundaries, ByPosition);
    const CSplitPoints whiteOnes =
        CreateVendrixHeaderWhiteSplitPoints({header.Side, header.Rect, params.AverageLineHeight, *params.Lines,
                                                isVertical ? crossing : boundaries, isVertical ? boundaries : crossing},
            params.GetContent());
    if (whiteOnes.empty())
        return {};
    // The result is no longer in order of position, and addHeaders() filters it together with the
    // boundaries of the body.
    boundaries.AppendArray(whiteOnes);
    return boundaries;
}

// Edges and rows of dots are often something else.
bool CVendrixHeaderTableStructuresGenerator::canPartLevels(const CHeader& header, const CSplitPoint& splitPoint) const
{
    const CSplitPointTypes types = splitPoint.GetTypeMask();
    const CSInterval thickness = splitPoint.GetExtentAcross();
    // The types are compared as whole masks, so a split point of mixed types escapes the limits on
    // quality. A purely dotted one of quality 700 is refused, a pure gradient of 720 is admitted.
    return types != SPT_WhiteGap && thickness.end <= header.End->GetExtentAcross().start &&
           (header.Start == nullptr || header.Start->GetExtentAcross().end <= thickness.start) &&
           (types != SPT_DottedSeparator || splitPoint.GetQuality() >= 768) &&
           (types != SPT_GradientSeparator || splitPoint.GetQuality() >= 716) &&
           (splitPoint.IsVertical() || !DoesRuledSplitPointCrossText(*params.Lines, params.GetContent(), splitPoint));
}

Vtl::CPtr<const CTableHeaderStructure> CVendrixHeaderTableStructuresGenerator::findStructure(
    const CHeader& header, const CSplitPoints& boundaries, const CSplitPoints& crossing) const
{
    // The list covers the whole table. Boundaries that reach beyond the end of the head belong to
    // the body and go, while the end itself stays.
    CSplitPoints levels = boundaries;
    std::erase_if(levels,
        [&](const auto& splitPoint) { return splitPoint->GetExtentAcross().end > header.End->GetExtentAcross().end; });
    const bool isVertical = IsVerticalSide(header.Side);
    CTableStructuresComparatorCommonParams table = params;
    table.TableRect = header.Rect;
    const CTableHeaderAnalysisCommonParams headerParams(
        table, isVertical ? crossing : levels, isVertical ? levels : crossing);
    const CTableHeaderStructuresGenerator generator(headerParams, THM_Vendrix);
    const CTableHeaderStructures found =
        header.Side == S_Top ? generator.GenerateStructures() : generator.GenerateLeftStructures();
    return found.empty() ? nullptr : found[0];
}

}
