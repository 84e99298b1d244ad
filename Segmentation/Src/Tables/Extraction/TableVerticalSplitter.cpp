/*
 * Cuts a table into tables that lie one above the other. Split cuts at every band of text rows,
 * while SplitInTwo looks for a single band, trying the permitted signs in a fixed order, and fits
 * each half to the width of its own rows with getPart. In both cases the band itself belongs to
 * none of the parts.
 */
#include "Tables/Extraction/TableVerticalSplitter.h"

#include "Tables/Extraction/RowBandMeasures.h"
#include "Tables/Extraction/SplitBands.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CTableVerticalSplitter::CTableVerticalSplitter(
    const Image::IRegion& region, const CPagePtr& page, const CTableStructure& table)
    : region(region), page(page), table(table)
{
}

Vtl::CArray<CSRect> CTableVerticalSplitter::Split(bool isMultiPartMode) const
{
    Vtl::CArray<CSRect> parts;
    CSRect rest = table.GetRect();
    // The bands must come from top to bottom. A table from 0 to 500 with bands at 100 to 130 and
    // 300 to 320 gives 0 to 100, 130 to 300 and 320 to 500. Without a band the result is empty,
    // not the whole table.
    for (const CSInterval band : FindTextRowsBands(table, isMultiPartMode)) {
        parts.Add({rest.left, rest.top, rest.right, band.start});
        rest.top = band.end;
    }
    if (!parts.empty())
        parts.Add(rest);
    return parts;
}

auto CTableVerticalSplitter::SplitInTwo(const CTableSplitSigns& signs) const -> std::optional<CHalves>
{
    const CSInterval band = findBand(signs);
    if (band.IsEmpty())
        return {};
    const CSRect regionRect(region.GetBoundingRect());
    const CHalves halves{
        regionRect & getPart(band.start, /*isUpper*/ true), regionRect & getPart(band.end, /*isUpper*/ false)};
    if (!region.ContainsRect(halves.Upper) || !region.ContainsRect(halves.Lower))
        return {};
    return halves;
}

CSInterval CTableVerticalSplitter::findBand(const CTableSplitSigns& signs) const
{
    CSInterval band;
    // Each sign is tried only if those before it found no band, so the order ranks them.
    if (signs.WidthChange)
        band = FindWidthChangeBand(table, *page);
    if (band.IsEmpty() && signs.UnsplitRows)
        band = FindUnsplitRowsBand(table);
    if (band.IsEmpty() && signs.WidestGap)
        band = FindWidestGapBand(table, *page);
    if (band.IsEmpty() && signs.TextRows) {
        const CIntervals bands = FindTextRowsBands(table, /*isMultiPartMode*/ false);
        if (!bands.empty())
            band = bands[0];
    }
    return band;
}

// What lies above or below the y, as wide as its own rows. It keeps the table's outer side if it is about as wide as
// the table, or as the border there.
CSRect CTableVerticalSplitter::getPart(int y, bool isUpper) const
{
    const auto getRulesExtent = [&](const CTableSplitPoint* splitPoint) {
        return GetRulesExtent(splitPoint, *page->GetContent());
    };
    const auto& splitPoints = table.GetGrid().GetHorizontal();
    CSInterval extent;
    for (int i = 0; i < splitPoints.Size(); ++i) {
        // Runs from the table's outer end towards the y: downwards for the upper part, upwards for
        // the lower one.
        const CTableSplitPoint& splitPoint = *splitPoints[isUpper ? i : splitPoints.Size() - 1 - i];
        const bool isInPart = (splitPoint.GetPosition() < y) == isUpper;
        if (isInPart)
            extent = GetHull(extent, getRulesExtent(&splitPoint));
        extent = GetHull(extent, GetCellsExtent(isUpper ? splitPoint.CellsBefore : splitPoint.CellsAfter));
        extent = GetHull(extent, GetCellsExtent(splitPoint.CrossingCells));
        // The first boundary beyond the y still adds the cells of the row that reaches it, but not
        // its rules. For an upper part down to 120 and boundaries at 50, 100 and 150, the one at
        // 150 is the last visited.
        if (!isInPart)
            break;
    }
    if (extent.IsEmpty())
        return {};

    const CSRect& rect = table.GetRect();
    // At 144 dpi and a text height of 20 this is the larger of 64 and 60, but in a table 400 wide
    // it is limited to 50.
    const int tolerance =
        std::min(std::max(PointsToPixels(32, table.GetResolution()), 3 * table.GetTextHeight()), rect.Width() / 8);
    const TSide side = isUpper ? S_Top : S_Bottom;
    const CSInterval border = getRulesExtent(table.GetGrid().GetBorder(side));
    const bool isTableWide = extent.start < rect.left + tolerance && extent.end > rect.right - tolerance;
    const bool isBorderInside =
        !border.IsEmpty() && border.start > extent.start - tolerance && border.end < extent.end + tolerance;
    const int end = GetSideCoordinate(isTableWide || isBorderInside ? rect : table.GetOccupiedRect(), side);
    return isUpper ? CSRect(extent.start, end, extent.end, y) : CSRect(extent.start, y, extent.end, end);
}

}
