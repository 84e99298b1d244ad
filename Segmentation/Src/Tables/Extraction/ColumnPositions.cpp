#include "Tables/Extraction/ExtensionPositions.h"
#include "Tables/Extraction/TableSides.h"
#include "Tables/Extraction/ZoneEstimate.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

namespace {

struct CPosition {
    int Place;
    CZoneEstimate Estimate; // of the zone that ends there
};

// From the table to the region's side, or to a strong edge that runs past the whole table.
CSRect getBandBeside(const CTablesExtraction& extraction, const CSRect& tableRect, TSide side)
{
    constexpr CQuality sure(896);
    constexpr int minStrength = 50;
    CSRect band = GetStripBeside(tableRect, side, GetSideCoordinate(extraction.RegionRect, side));
    if (band.IsEmpty())
        return band;
    for (const CSeparatorVariant& separator :
        CollectSeparatorVariantsInRect(extraction.GetContent(), band, /*isVertical*/ true, SK_Black | SK_Gradient)) {
        const CSRect& rect = separator.GetRect();
        const bool isStrong = separator.GetQuality() >= sure &&
                              (separator.IsBlack() || separator.GetGradientSeparator().Strength >= minStrength);
        if (isStrong && Contains(GetRows(rect), GetRows(band)) && Contains(GetColumns(band), GetColumns(rect)))
            band = MoveSide(band, side, GetSideCoordinate(rect, side));
    }
    return band;
}

// A quarter of the way into the emptiest part of a gap, seen from the table, but not far.
int findPlaceInGap(const Vtl::CArray<int>& profile, CSInterval gap, TSide side, int lineHeight)
{
    const int first = HistogramFindMinimum(profile, gap.start, gap.end);
    const int last = HistogramFindLastMinimum(profile, gap.start, gap.end);
    const int maxDistance = lineHeight / 8 + 1;
    if (first == last)
        return first;
    return side == S_Right ? std::min((3 * first + last) / 4, first + maxDistance)
                           : std::max((first + 3 * last) / 4, last - maxDistance);
}

// The gaps between columns of text in the band, from the table outwards.
Vtl::CArray<int> findGapPositions(const CTablesExtraction& extraction, const CSRect& band, TSide side, int lineHeight)
{
    const Vtl::CArray<int> profile = BuildCoverageProfile(extraction, band, /*isVertical*/ false);
    const int size = profile.Size(), maxInk = lineHeight / 4;
    const bool isInTextColumn = extraction.Options.IsInTextColumn;
    const int minWidth = isInTextColumn ? lineHeight : lineHeight / 2 + 1;

    Vtl::CArray<int> positions;
    bool isFirst = true;
    for (int end = 0;;) {
        const int start = HistogramFindFirstNotGreater(profile, end, size, maxInk);
        if (start == size)
            break;
        end = HistogramFindFirstNotLess(profile, start, size, maxInk + 2);
        if (side == S_Left && end == size) // it touches the table
            break;
        if (isFirst) {
            // On the right this one may still belong to the table.
            if (side == S_Left || start > minWidth)
                positions.Add(band.left + HistogramFindLastMinimum(profile, start, end));
        } else {
            const bool isWide = end - start > minWidth || (isInTextColumn && end == size);
            if (isWide)
                positions.Add(band.left + findPlaceInGap(profile, {start, end}, side, lineHeight));
        }
        isFirst = false;
    }
    if (side == S_Left)
        std::ranges::reverse(positions);
    return positions;
}

CWords collectWords(const CTablesExtraction& extraction, const CSRect& zone)
{
    CWords words = CollectObjectsInRect(*extraction.GetContent().WordFragments, zone);
    if (extraction.Page->HasSourceObjects() && extraction.Page->GetLanguageInfo()->TextType == Corvaine::TT_Image)
        std::erase_if(words, [](const CWordFragment* word) { return word->IsXPicture() && !word->RasterInfo; });
    return words;
}

// Those where a run of zones ends that look like parts of the table, the nearest first.
Vtl::CArray<CPosition> findSupportedPositions(const CTablesExtraction& extraction, const CTableStructure& table,
    const CSRect& band, TSide side, int halfCellWidth, const Vtl::CArray<int>& places)
{
    const int tableSide = GetSideCoordinate(table.GetRect(), side);
    Vtl::CArray<CPosition> positions;
    std::optional<CPosition> pending;
    bool hasCutInk = false; // the last zone that was supported
    int previous = tableSide;
    for (const int place : places) {
        const CSRect zone = MoveSide(MoveSide(band, side, place), GetOppositeSide(side), previous);
        const CZoneEstimate estimate = EstimateZone(
            extraction, table, zone, collectWords(extraction, zone), /*isRowZone*/ false, /*isStrict*/ false);
        previous = place;
        if (estimate.Score >= 1) {
            pending = {place, estimate};
            hasCutInk = estimate.CutsInk;
            continue;
        }
        if (pending)
            positions.Add(*pending);
        pending.reset();
        if (hasCutInk && std::abs(place - tableSide) > halfCellWidth)
            break;
    }
    if (pending)
        positions.Add(*pending);
    return positions;
}

}

Vtl::CArray<int> FindColumnPositions(const CTablesExtraction& extraction, const CTableStructure& table, TSide side)
{
    const int lineHeight = extraction.GetLineHeight(table);
    const CSRect band = getBandBeside(extraction, table.GetRect(), side);
    const auto cellWidth = GetMedianCellSize(table, /*isWidth*/ true);
    if (!cellWidth || band.IsEmpty() || band.Width() < lineHeight)
        return {};
    const auto positions = findSupportedPositions(
        extraction, table, band, side, *cellWidth / 2, findGapPositions(extraction, band, side, lineHeight));

    // A nearer one is worth a try only if the zone up to there is better than the farther ones.
    Vtl::CArray<int> places;
    const CZoneEstimate* last = nullptr;
    for (int i = positions.Size() - 1; i >= 0; --i) {
        const CZoneEstimate& estimate = positions[i].Estimate;
        if (last == nullptr || (!extraction.Options.IsInTextColumn &&
                                   (estimate.Score > last->Score || (!estimate.CutsInk && last->CutsInk)))) {
            places.Add(positions[i].Place);
            last = &estimate;
        }
    }
    return places;
}

}
