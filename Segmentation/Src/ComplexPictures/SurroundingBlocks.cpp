/*
 * Sorts the blocks that other page models found around pictures into those worth keeping and those
 * refused, then lets pictures grow over refused places. ChooseBlocks rates each block by its type,
 * fills the Blocks of the analyses and returns the refused rectangles. GivePlacesToPictures takes
 * these, and must run after it, because the kept blocks are what stops a picture from growing. It
 * changes the pictures as it goes, so the order of the places affects the result.
 */
#include "ComplexPictures/SurroundingBlocks.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Models/DocumentModelInstance.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Choice

// The line height of the analysis may be unknown: -1.
CQuality rateText(const CFoundTextBlock& text, const CPicturesPage& page, int lineHeight)
{
    constexpr int maxWeight = 32;
    Vtl::CArray<CQualityPerPiece> pieces;
    // The colour of the text decides which lines are asked for. They are collected by the bounding
    // rectangle, so those that miss the region itself are dropped next.
    for (const CLineFragment* line :
        CollectObjectsInRect(text.IsInverted ? *page.LightLines : *page.DarkLines, text.GetRect())) {
        const CSRect& rect = line->GetRect();
        if (!text.GetRegion().IntersectsRect(rect))
            continue;
        const int length = GetExtentAlong(rect, line->IsVertical).Length();
        const int height = GetExtentAcross(rect, line->IsVertical).Length();
        const CQuality isLong = CalculateAscendingQuality(length, 1, 3 * height);
        const CQuality isText = line->GetTextQuality();
        // Length can support a doubtful text quality, but isText is also a factor of its own, so a
        // long line that doesn't look like text still rates low. With a line height of 20, a line
        // of 100 pixels weighs 4 * 100 / 20 = 20, and from 160 on the weight stays at 32. Without
        // a known line height all lines weigh the same.
        pieces.Add({(isLong | isText) * (isText * line->GetWordFragmentsPositionQuality()),
            lineHeight == -1 ? 1 : std::clamp(4 * length / std::max(lineHeight, 1), 1, maxWeight)});
    }
    return pieces.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(pieces);
}

CQuality rateBlock(const CFoundBlock& block, const CPicturesPage& page, int lineHeight)
{
    constexpr int usualCellsCount = 6;
    switch (block.GetType()) {
    case FBT_Text:
        return rateText(static_cast<const CFoundTextBlock&>(block), page, lineHeight);
    case FBT_Table:
        return CalculateAscendingQuality(
            static_cast<const CFoundTableBlock&>(block).GetCells().Size(), 0, usualCellsCount);
    // A chart has a fixed rating above the minimum of ChooseBlocks, so it is kept whatever it
    // holds.
    case FBT_Chart:
        return CQuality(512);
    default:
        return CQuality::WorstQuality;
    }
}

// Whether a picture has much of the block's place.
bool liesOnPicture(const CFoundBlock& block, const CComplexPictureRegions& pictures, long long lineHeight)
{
    const Image::IRegion& region = block.GetRegion();
    // A quarter of the block is enough, and for big blocks a fixed area. With a line height of 20
    // that is 400 * 128 = 51200 pixels, which takes over from the quarter once the block exceeds
    // 204800.
    const long long minArea = std::min(region.GetArea() / 4, lineHeight * lineHeight * 128);
    return std::ranges::any_of(pictures, [&](const CComplexPictureRegion& picture) {
        if (!Intersects(picture.Rect, block.GetRect()) || picture.Region->GetAreaInRect(block.GetRect()) < minArea)
            return false;
        // A block that isn't a rectangle may have few pixels of its own where the picture is, so
        // its region is measured too, first against the picture's rectangle and, if the picture
        // has another shape, against its exact region.
        return region.IsRectangle() ||
               (region.GetAreaInRect(picture.Rect) >= minArea &&
                   (picture.IsRectangular || region.GetAreaInRegion(*picture.Region) > minArea));
    });
}

// Refused places

constexpr int infinity = INT_MAX / 2;

int getDistanceInRow(const CSRect& place, const Image::IRegion& region, int y)
{
    const CSInterval hull = GetRowHull(region.GetRow(y));
    return hull.IsEmpty() ? infinity : GetGap(hull, GetColumns(place));
}

// Measured along rows. A place wholly within the picture's rows is judged by its middle row, one
// that sticks out by the worse of the first and last common rows. With no common row the vertical
// gap is added: 10 rows above and 15 columns aside makes 25. Half of INT_MAX for a row without
// pixels leaves room for that sum.
int getDistance(const CSRect& place, const CComplexPictureRegion& picture)
{
    const Image::IRegion& region = *picture.Region;
    const CSInterval commonRows = GetIntersection(GetRows(place), GetRows(picture.Rect));
    if (commonRows == GetRows(place))
        return getDistanceInRow(place, region, GetCenter(commonRows));
    if (!commonRows.IsEmpty()) {
        return std::max(
            getDistanceInRow(place, region, commonRows.start), getDistanceInRow(place, region, commonRows.end - 1));
    }
    const int nearestRow = place.top <= picture.Rect.bottom ? picture.Rect.top : picture.Rect.bottom - 1;
    return GetVertGap(place, picture.Rect) + getDistanceInRow(place, region, nearestRow);
}

// From the place to the nearest pixels of the picture; empty if it has none in the rows that count.
CSRect getBridge(const CSRect& place, const CComplexPictureRegion& picture)
{
    const CSInterval commonRows = GetIntersection(GetRows(place), GetRows(picture.Rect));
    if (!commonRows.IsEmpty()) {
        CSInterval columns = GetColumns(place);
        bool hasPixels = false;
        for (int y = commonRows.start; y < commonRows.end; ++y) {
            const CSInterval hull = GetRowHull(picture.Region->GetRow(y));
            if (hull.IsEmpty())
                continue;
            // Stretches the place towards the picture on whichever side it lies. For columns 100
            // to 200 and a hull of 20 to 60, the start moves to 60 and the end stays at 200.
            columns = {std::min(columns.start, hull.end), std::max(columns.end, hull.start)};
            hasPixels = true;
        }
        return hasPixels ? CSRect(columns.start, commonRows.start, columns.end, commonRows.end) : CSRect();
    }
    const bool isAbove = place.top < picture.Rect.bottom;
    const int row = isAbove ? picture.Rect.top + 1 : picture.Rect.bottom - 1;
    const CSInterval hull = GetRowHull(picture.Region->GetRow(row));
    if (hull.IsEmpty())
        return {};
    const CSInterval columns = GetHull(hull, GetColumns(place));
    return isAbove ? CSRect(columns.start, place.top, columns.end, row)
                   : CSRect(columns.start, row, columns.end, place.bottom);
}

bool isBlocked(const CSRect& bridge, const CComplexPictureRegion& picture, const CComplexPictureRegions& pictures,
    const CNestedAnalyses& analyses)
{
    // The picture itself is told apart by its address, so it must be an element of the array, not
    // a copy. Other pictures block with their pixels, kept blocks with their whole rectangle.
    return std::ranges::any_of(pictures, [&](const CComplexPictureRegion& other) {
        return &other != &picture && Intersects(other.Rect, bridge) && other.Region->IntersectsRect(bridge);
    }) || std::ranges::any_of(analyses, [&](const CNestedAnalysis& analysis) {
        return std::ranges::any_of(
            analysis.Blocks, [&](const CNestedBlock& block) { return Intersects(block.Block->GetRect(), bridge); });
    });
}

}

Vtl::CArray<CSRect> ChooseBlocks(
    CNestedAnalyses& analyses, const CPicturesPage& page, const CComplexPictureRegions& pictures)
{
    constexpr CQuality minQuality(341);
    Vtl::CArray<CSRect> refusedPlaces;
    for (CNestedAnalysis& analysis : analyses) {
        if (!analysis.Instance)
            continue;
        const int lineHeight = analysis.Instance->GetMeanLineHeight();
        // Stands in for an unknown line height in the overlap test, about 16 pixels at 150 dpi.
        // The rating still gets the -1, which it handles itself.
        const int size = lineHeight != -1 ? lineHeight : PointsToPixels(8, page.Content.GetResolution());
        for (const auto& block : analysis.Instance->GetFoundLayout()->GetBlocks()) {
            if (rateBlock(*block, page, lineHeight) >= minQuality)
                analysis.Blocks.Add({block, liesOnPicture(*block, pictures, size)});
            else
                refusedPlaces.Add(block->GetRect());
        }
    }
    // Refused places were collected before this, so those of a dropped analysis are returned too.
    std::erase_if(analyses, [](const CNestedAnalysis& analysis) { return analysis.Blocks.empty(); });
    std::ranges::reverse(refusedPlaces); // the last ones have the first choice of a picture
    return refusedPlaces;
}

void GivePlacesToPictures(const Vtl::CArray<CSRect>& places, const CPicturesPage& page, const CNestedAnalyses& analyses,
    CComplexPictureRegions& pictures)
{
    const int maxDistance = PointsToPixels(32, page.Content.GetResolution());
    for (const CSRect& place : places) {
        struct CNeighbour {
            CComplexPictureRegion* Picture;
            int Distance;
        };
        Vtl::CArray<CNeighbour> neighbours;
        for (CComplexPictureRegion& picture : pictures) {
            // Rectangular pictures get a distance beyond the limit and so never grow.
            const int distance = picture.IsRectangular ? infinity : getDistance(place, picture);
            if (distance < maxDistance)
                neighbours.Add({&picture, distance});
        }
        // Pictures equally far away keep their order in the array. If the nearest is blocked, the
        // next one gets its try; a place for which none is free is left alone.
        std::ranges::stable_sort(neighbours, {}, &CNeighbour::Distance);
        for (const CNeighbour& neighbour : neighbours) {
            CComplexPictureRegion& picture = *neighbour.Picture;
            const CSRect bridge = getBridge(place, picture);
            if (bridge.IsEmpty() || isBlocked(bridge, picture, pictures, analyses))
                continue;
            picture.Region->UniteWithRect(bridge);
            // Region and rectangle must grow together, since the rectangle is what distances and
            // quick overlap tests start from. Later places see the grown picture.
            picture.Rect |= bridge;
            break;
        }
    }
}

}
