/*
 * Finds the places to which a table could be extended by whole rows above or below it. The finder
 * walks outwards with FindRowBoundary, rates each new row with EstimateZone and holds the last
 * supported place back until what follows shows whether it should stand by itself. GetBestPlaces
 * then goes through the kept places from the farthest to the nearest and drops those that are no
 * improvement. The row height, a median of the table's cells, is the measure for both reach and
 * distance.
 */
#include "Tables/Extraction/ExtensionPositions.h"
#include "Tables/Extraction/RowBoundaries.h"
#include "Tables/Extraction/TableSides.h"
#include "Tables/Extraction/ZoneEstimate.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CSplitPointTypes strongTypes{SPT_BlackSeparator, SPT_ObjectLine};

// The table could end at this boundary.
struct CPosition {
    // The y that the table's moved side would have.
    int Place;
    CSplitPointTypes Types; // of the boundary
    int Thickness;
    CZoneEstimate Estimate; // of the zone up to it
};

// Goes from boundary to boundary, away from the table, as long as the rows between them look like the table's.
class CRowPositionsFinder {
public:
    CRowPositionsFinder(CTablesExtraction& extraction, const CTableStructure& table, TSide side, int rowHeight)
        : extraction(extraction),
          table(table),
          side(side),
          rowHeight(rowHeight),
          isBelowFilledLines(side == S_Bottom && table.GetModel() == TM_FilledLines)
    {
    }

    Vtl::CArray<CPosition> Find() const; // the nearest first
    // A nearer one is worth a try only if it is better than the farther ones. The farthest comes first.
    Vtl::CArray<int> GetBestPlaces(const Vtl::CArray<CPosition>& positions) const;

private:
    int getLimit(int place) const;
    CSRect getZone(int from, int to) const;
    CWords collectWords(const CSRect& zone) const;
    bool isCloseToFilledLines(const CSplitPoint& boundary) const;

    CTablesExtraction& extraction;
    const CTableStructure& table;
    const TSide side;
    const int rowHeight;
    const bool isBelowFilledLines; // there a row without support may follow
};

// Each supported boundary replaces the pending one, so of a run of similar rows only the last
// becomes a position, unless something between them is a reason to keep an earlier one.
Vtl::CArray<CPosition> CRowPositionsFinder::Find() const
{
    Vtl::CArray<CPosition> positions;
    std::optional<CPosition> pending;
    const auto emitPending = [&] {
        if (pending)
            positions.Add(*pending);
        pending.reset();
    };

    int place = GetSideCoordinate(table.GetRect(), side), limit = getLimit(place);
    bool isStrict = false;
    for (;;) {
        const auto boundary = FindRowBoundary(extraction, table, getZone(place, limit), rowHeight, side);
        if (!boundary) {
            emitPending();
            break;
        }
        const int nearEdge = GetSideCoordinate(boundary->GetRect(), GetOppositeSide(side));
        // The row to judge lies between the last place and the side of the boundary that faces the
        // table.
        const CSRect zone = getZone(place, nearEdge);
        if (zone.IsEmpty())
            break;
        const CZoneEstimate estimate =
            EstimateZone(extraction, table, zone, collectWords(zone), /*isRowZone*/ true, isStrict);
        const bool isSupported = estimate.Score >= 1;

        // The first unsupported row that cuts ink makes the estimates strict, and a second one
        // ends the search unless a supported row came between.
        if (!isSupported && estimate.CutsInk) {
            emitPending();
            if (isStrict)
                break;
            isStrict = true;
        }
        // With a row height of 40, a boundary more than 60 pixels on is far. A pending place at a
        // strong line is then kept, since the table may well end at that line.
        const bool isFar = std::abs(nearEdge - place) > 3 * rowHeight / 2;
        if (pending && ((isFar && pending->Types.HasAny(strongTypes)) || (!isSupported && !estimate.CutsInk)))
            emitPending();

        // A drawn boundary goes into the table with its full thickness, while a white one is cut
        // at its position.
        place = boundary->IsExplicit() ? GetSideCoordinate(boundary->GetRect(), side) : boundary->GetPosition();
        if (isSupported || isCloseToFilledLines(*boundary)) {
            pending = {place, boundary->GetTypeMask(), boundary->GetRect().Height(), estimate};
            isStrict = false;
            // Only an accepted row renews the reach. Unsupported ones use it up, until the band
            // left is too low for another boundary.
            limit = getLimit(place);
        }
    }
    return positions;
}

// With a text height of 20 and rows of 40 the search reaches 180 pixels from the place, but not
// out of the region.
int CRowPositionsFinder::getLimit(int place) const
{
    const int reach = 3 * (table.GetTextHeight() + rowHeight);
    return side == S_Bottom ? std::min(place + reach, +extraction.RegionRect.bottom)
                            : std::max(place - reach, +extraction.RegionRect.top);
}

CSRect CRowPositionsFinder::getZone(int from, int to) const
{
    return GetStripBeside(MoveSide(table.GetRect(), side, from), side, to);
}

CWords CRowPositionsFinder::collectWords(const CSRect& zone) const
{
    // Words may stick out by a pixel above or below. Those that stick out further are cut by the
    // boundary and left out, though their line was found in the zone.
    const CSRect area = Inflated(zone, 0, 1);
    CWords words;
    for (const CLineFragment* line : CollectObjectsInRect(*extraction.GetLines(), zone)) {
        for (const auto& word : line->GetWordFragments()) {
            if (Contains(area, word->GetRect()))
                words.Add(word);
        }
    }
    return words;
}

bool CRowPositionsFinder::isCloseToFilledLines(const CSplitPoint& boundary) const
{
    // Measured from the table's own bottom and not from the last place, so rows can't follow
    // without support one after another for long.
    return isBelowFilledLines && boundary.GetRect().top - table.GetRect().bottom < 2 * table.GetTextHeight();
}

// Compares the estimates first; only if they don't decide, the kind of boundary does.
bool isBetter(const CPosition& position, const CPosition& farther)
{
    const CZoneEstimate &estimate = position.Estimate, &other = farther.Estimate;
    // Twice the score wins even if ink is cut: 6 against 3. A smaller lead, or a farther place
    // that cuts ink, counts only for a position that cuts none.
    if (estimate.Score >= 2 * other.Score || (!estimate.CutsInk && (estimate.Score > other.Score || other.CutsInk)))
        return true;
    const bool isDrawn = position.Types.HasAny(SPT_Explicit);
    if (isDrawn != farther.Types.HasAny(SPT_Explicit))
        return isDrawn;
    // Between white gaps the thickness decides, and clearly: against 4 pixels it takes 10, since 9
    // is not more than 2 * 4 + 1.
    return isDrawn ? position.Types.HasAny(strongTypes) && !farther.Types.HasAny(strongTypes)
                   : position.Thickness > 2 * farther.Thickness + 1;
}

Vtl::CArray<int> CRowPositionsFinder::GetBestPlaces(const Vtl::CArray<CPosition>& positions) const
{
    Vtl::CArray<int> places;
    const CPosition* last = nullptr;
    for (int i = positions.Size() - 1; i >= 0; --i) {
        const bool canStay = positions[i].Estimate.Score > 0 || isBelowFilledLines;
        // Each position is compared with the last one taken, not with the farthest, so the demands
        // rise on the way to the table.
        if (canStay && (last == nullptr || isBetter(positions[i], *last))) {
            places.Add(positions[i].Place);
            last = &positions[i];
        }
    }
    return places;
}

}

Vtl::CArray<int> FindRowPositions(CTablesExtraction& extraction, const CTableStructure& table, TSide side)
{
    const auto rowHeight = GetMedianCellSize(table, /*isWidth*/ false);
    // Without a row height or a text height there is no measure for distances, so nothing is
    // tried.
    if (!rowHeight || table.GetTextHeight() <= 0)
        return {};
    const CRowPositionsFinder finder(extraction, table, side, *rowHeight);
    return finder.GetBestPlaces(finder.Find());
}

}
