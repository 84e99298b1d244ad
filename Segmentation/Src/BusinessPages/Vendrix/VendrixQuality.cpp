/*
 * Multiplies factors that each judge one trait of the page: its shape, the size, number and place
 * of the ruled tables in the frame, and what later steps learned of cells and surroundings. A
 * trait not yet known counts as best, so the same function serves from the first step to the last.
 */
#include "BusinessPages/Vendrix/VendrixQuality.h"

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Pages of this kind are wide rather than high.
CQuality rateShape(const CSRect& content)
{
    // Both sides are scaled by 10 to stay in integers: at a height of 1000 the ramp runs from a
    // width of 600 to 1000.
    return CalculateAscendingQuality(10 * content.Width(), 6 * content.Height(), 10 * content.Height());
}

// A table leaves something free at its side.
CQuality rateSideMargin(const CRuledTables& tables, const CSRect& frame, int resolution)
{
    // Only the widest table counts. Without tables the whole frame is free.
    int width = 0;
    for (const CSeparatorsConglomerate& table : tables)
        width = std::max(width, table.GetRect().Width());
    return CalculateAscendingQuality(
        frame.Width() - width, PointsToPixels(20, resolution), PointsToPixels(60, resolution));
}

CQuality rateRules(const CRuledTables& tables)
{
    int count = 0;
    for (const CSeparatorsConglomerate& table : tables)
        count = std::max(count, table.GetPiecesCount());
    return CalculateAscendingQuality(count, 0, 30);
}

// The table in the lower right corner. Null: there is none.
const CSeparatorsConglomerate* findTitleBlock(const CRuledTables& tables, const CSRect& frame, int resolution)
{
    // Both edges must lie closer than this to the frame's; the first such table wins. The result
    // points into the tables and lives no longer than they do.
    const int tolerance = PointsToPixels(5, resolution);
    const auto found = std::ranges::find_if(tables, [&](const CSeparatorsConglomerate& table) {
        return std::abs(table.GetRect().bottom - frame.bottom) < tolerance &&
               std::abs(table.GetRect().right - frame.right) < tolerance;
    });
    return found != tables.end() ? &*found : nullptr;
}

bool hasTableAtLeft(const CRuledTables& tables, const CSRect& frame)
{
    // Reaches a tenth of the height below the frame: for one of 1000 by 700 at the origin, 0 to
    // 100 across and 0 to 770 down.
    const CSRect place(frame.left, frame.top, frame.left + frame.Width() / 10, frame.bottom + frame.Height() / 10);
    return std::ranges::any_of(tables, [&](const auto& table) { return Intersects(table.GetRect(), place); });
}

CQuality rateCells(const CTables& tables)
{
    // The largest table decides, not the sum.
    int count = 0;
    for (const auto& table : tables)
        count = std::max(count, table->GetTable().Structure->GetCells().GetCellsCount());
    return CalculateAscendingQuality(count, 50, 200);
}

}

CQuality RateVendrixPage(const CVendrixFindings& found)
{
    constexpr CQuality missingQuality(512);
    if (!found.Frame)
        return rateShape(found.Content);
    const CRuledTables& tables = found.Frame->Tables;
    const CSRect& frame = found.Frame->Box.Rect;
    const CSeparatorsConglomerate* titleBlock = findTitleBlock(tables, frame, found.Resolution);
    // Four tables cost nothing, the fifth is where the ramp ends.
    const CQuality quality = CalculateDescendingQuality(tables.Size(), 4, 5) * rateShape(found.Content) *
                             rateSideMargin(tables, frame, found.Resolution) * rateRules(tables) *
                             (titleBlock != nullptr ? CQuality::BestQuality : missingQuality) *
                             (hasTableAtLeft(tables, frame) ? CQuality::BestQuality : missingQuality) *
                             (found.Tables ? rateCells(*found.Tables) : CQuality::BestQuality) * found.PartsQuality;
    // In a frame 1000 high, a title block loses quality from a height of 700 on.
    return titleBlock == nullptr ? quality
                                 : quality * CalculateDescendingQuality(titleBlock->GetRect().Height(),
                                                 frame.Height() * 7 / 10, frame.Height());
}

}
