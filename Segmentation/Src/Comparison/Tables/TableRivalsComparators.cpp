/*
 * Compares by area how tables of one reading and other objects of the other one share the same
 * places. For boxes of independent cells it takes the part that the judged tables leave uncovered.
 * For pictures it takes the part of the other reading's tables that falls into the region of the
 * pictures' reading without a table of its own. Compound pages are judged area by area.
 */
#include "Comparison/Tables/TableRivalsComparators.h"

#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

namespace {

Vtl::CArray<CSRect> getTableRects(const CFoundBlocks& blocks)
{
    Vtl::CArray<CSRect> rects;
    for (const CFoundBlock* block : blocks) {
        if (block->GetType() == FBT_Table)
            rects.Add(block->GetRect());
    }
    return rects;
}

// The pictures may have been found on a page that was turned, the tables are in coordinates of the whole one.
int penalizeTablesAmong(const CComplexPicturesDocumentModelInstance& pictures, const CDocumentModelInstance& other,
    const Corvaine::IPageObjects& page)
{
    constexpr int tablePenalty = 32;
    constexpr long long minSquaresOfTable = 128;
    const auto convert = [&](const CSRect& rect) { return ConvertRectBetween(rect, page, *pictures.GetEnvironment()); };
    const int margin = other.GetMeanLineHeight(); // -1: text without a height, a pixel more is looked at
    const Image::IRegion& region = *pictures.GetRegion();
    const Vtl::CArray<CSRect> ownTables = getTableRects(pictures.GetBlocks());
    int penalty = 0;
    for (const CSRect& table : getTableRects(other.GetFoundLayout()->GetBlocks())) {
        const CSRect place = convert(table), inside = Inflated(place, -margin, -margin);
        // Only a picture that gets further into the table than a line height rules it out; one
        // that touches its edge doesn't. A table too small to have anything left inside the margin
        // is never ruled out this way.
        const auto reachesInside = [&](const auto& picture) {
            return !inside.IsEmpty() && picture->GetRegion().Region->IntersectsRect(inside);
        };
        if (!region.IntersectsRect(place) || std::ranges::any_of(pictures.GetPictures(), reachesInside))
            continue;
        // Area of the region within the table, less what its own tables have there. These are cut
        // against the table first, while both are still in coordinates of the page.
        long long lost = region.GetAreaInRect(place);
        for (const CSRect& ownTable : ownTables)
            lost -= GetArea(convert(ownTable & table));
        // Small tables are measured against a minimum area. With lines of 20 pixels it is 128 *
        // 400 = 51200, so a table of 25600 that is lost entirely gives 16 instead of 32.
        const long long scale = std::max(GetArea(place), minSquaresOfTable * margin * margin);
        // Even a table that is lost by nothing costs 1, once it has passed the tests above.
        penalty += std::max(static_cast<int>(Vtl::RoundDiv(tablePenalty * lost, scale)), 1);
    }
    return penalty;
}

}

// Needs a single column in the other reading, as the boxes are taken from its text column.
int PenalizeLostAgglomerates(
    const CDocumentModelContext& /*context*/, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxPenalty = 25;
    const auto* column = FindModelInstance<CSingleColumnDocumentModelInstance>(other);
    if (column == nullptr)
        return 0;
    int penalty = 0;
    CRegionPtr tables;
    for (const auto* agglomerate : CollectObjects<CIndependentCellsAgglomerate>(column->GetTextColumn())) {
        // Made for the first box and kept for the rest, so without boxes no region is built.
        if (!tables)
            tables = CreateRegionFromSRects(getTableRects(judged.GetFoundLayout()->GetBlocks()));
        const long long area = GetArea(agglomerate->GetRect());
        // As a region, tables that overlap count once. If they cover 400 of 1000, 600 are lost,
        // and a box of the best quality gives 15 of 25.
        const CQuality lost = QualityOfRatio(area - tables->GetAreaInRect(agglomerate->GetRect()), area);
        penalty += InterpolateByQuality(0, maxPenalty, agglomerate->GetQuality() * lost);
    }
    return penalty;
}

int PenalizeTablesAmongPictures(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    if (const auto* pictures = FindModelInstance<CComplexPicturesDocumentModelInstance>(judged))
        return penalizeTablesAmong(*pictures, other, *context.PageObjects);
    int penalty = 0;
    if (const auto* compoundPage = FindModelInstance<CCompoundPageDocumentModelInstance>(judged)) {
        // Each area is set against the whole other reading; tables that don't meet the region of
        // its pictures are dropped in penalizeTablesAmong.
        for (const CDocumentModelInstance* area : compoundPage->GetAreaInstances())
            penalty += PenalizeTablesAmongPictures(context, *area, other);
    }
    return penalty;
}

}
