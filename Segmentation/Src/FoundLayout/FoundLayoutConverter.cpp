/*
 * Carries found blocks to another page in two passes. The first converts the place of each block
 * by way of the source image that both pages come from. The second cuts each place to the analysed
 * area, or forms a plain shape from it, and adds new blocks of the same type to a flat root. The
 * passes are separate because forming one block needs the converted places of the others,
 * including later ones. Where the callback refuses, the result is null.
 */
#include "FoundLayout/FoundLayoutConverter.h"

#include "FoundLayout/FoundTableConverter.h"
#include "Text/Regions/RegionFormer.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <optional>

namespace Velmora {

using namespace Corvaine;

namespace {

CRegionPtr getRowHull(const Image::IRegion& region)
{
    const CRegionPtr hull = region.Clone();
    FillRowGaps(*hull);
    return hull;
}

CRegionPtr getColumnHull(const Image::IRegion& region)
{
    // Transposing swaps rows and columns, so that the filling of rows works on columns; the second
    // transposition restores the axes.
    const CRegionPtr hull = region.Clone();
    hull->Transpose();
    FillRowGaps(*hull);
    hull->Transpose();
    return hull;
}

// The hull that is made of fewer rectangles; ties go to the rows.
CRegionPtr simplifyRegion(const Image::IRegion& region)
{
    // A shape like a C with equal arms has no gaps in its rows and stays three rectangles, but its
    // columns fill up to one, so the columns win. A U is the opposite case.
    const CRegionPtr byRows = getRowHull(region), byColumns = getColumnHull(region);
    return GetRegionSRects(*byColumns).Size() < GetRegionSRects(*byRows).Size() ? byColumns : byRows;
}

// Whether the lines of the text run along x once the page is turned. Text of unknown rotation is vertical.
bool hasHorizontalLines(const ITextOrientation& orientation, TRotationType pageRotation)
{
    Vtl::CheckInternal(orientation.Direction == 0 || orientation.Direction == 1);
    const bool isWrittenInColumns = orientation.Direction == 1;
    const TRotationType rotation =
        CombineRotations(pageRotation, orientation.Rotation == RT_Unknown ? RT_Clockwise : orientation.Rotation);
    const bool liesOnItsSide = rotation == RT_Clockwise || rotation == RT_CounterClockwise;
    // Vertical text counts as turned clockwise. With Direction 0 on an unturned page it lies on
    // its side, so its lines run along y and the answer is false. If the page is turned
    // counter-clockwise, the two turns cancel out and the answer is true. Direction 1 reverses
    // both answers.
    return liesOnItsSide == isWrittenInColumns;
}

void addTextBlocks(CFoundContainerBlock& root, CFoundTextProperties properties, const Image::IRegion& region,
    const CFoundLayoutConverterOptions& options)
{
    // No line of the text may be interrupted.
    const CRegionPtr hull =
        hasHorizontalLines(*properties.Orientation, options.Rotation) ? getRowHull(region) : getColumnHull(region);

    const int rotation = properties.Orientation->Rotation;
    if (options.IsMirrored && !properties.IsVertical && MirrorRotation(rotation) != rotation) {
        // Other blocks may share the orientation, so a clone is changed. Vertical text is left
        // out, since its rotation stays unknown until the host gets it. The hull above needs no
        // second look: mirroring left to right doesn't change the axis along which lines run.
        const Vtl::CPtr<ITextOrientation> mirrored = properties.Orientation->Clone();
        mirrored->Rotation = MirrorRotation(rotation);
        properties.Orientation = mirrored;
    }
    AddBlocksOfParts<CFoundTextBlock>(root, *hull, properties);
}

// A formed region stays within its block's rectangle, so only what reaches into that is in its way.
CRegionPtr formRegion(
    const CRegionFormer& former, const Vtl::CArray<CRegionPtr>& regions, const Vtl::CArray<CSRect>& rects, int index)
{
    Vtl::CArray<CRegionPtr> obstacles;
    for (int i = 0; i < rects.Size(); i++) {
        // The block itself must be skipped, or it would be in its own way.
        if (i != index && Intersects(rects[i], rects[index]))
            obstacles.Add(regions[i]);
    }
    return former.FormRegion(Vtl::CArray<CRegionPtr>(1, regions[index]), obstacles);
}

}

CFoundLayoutConverter::CFoundLayoutConverter(
    const IPageObjects& source, const IPageObjects& target, const CFoundLayoutConverterOptions& options)
    : source(source), target(target), options(options)
{
    // An unknown page rotation couldn't be combined with that of a text. For two pages that may be
    // the same there is ConvertRegionBetween.
    Vtl::CheckInternal(&source != &target && options.Rotation != RT_Unknown);
}

Vtl::CPtr<CFoundLayout> CFoundLayoutConverter::Convert(
    const Image::IRegion& region, const CFoundLayout& layout, CFoundLayoutConverterCallback& callback) const
{
    const CRegionPtr area = ConvertRegion(region);
    const CFoundBlocks blocks = layout.GetBlocks();
    Vtl::CArray<CRegionPtr> regions;
    Vtl::CArray<CSRect> rects;
    // Empty places are stored too, so that one index serves for blocks, regions and rectangles.
    for (const CFoundBlock* block : blocks) {
        regions.Add(convertBlockRegion(*block));
        rects.Add(GetRegionRect(*regions.back()));
    }

    // If the area misses the target page there is no former; the places are then cut to nothing,
    // and the callback decides about each block.
    std::optional<CRegionFormer> former;
    if (options.ShouldFormRegions && !area->IsEmpty())
        former.emplace(*area, source.GetContent()->GetResolution());

    const Vtl::CPtr<CFoundLayout> result = new CFoundLayout;
    for (int i = 0; i < blocks.Size(); i++) {
        // This comes before the test for sticking out, and the callback isn't asked: a block that
        // misses the target page can't fail the conversion.
        if (rects[i].IsEmpty())
            continue; // in the blank corner of a deskewed page
        // Both regions are still in coordinates of the source page here.
        if (options.ShouldFormRegions && !region.Contains(blocks[i]->GetRegion()))
            return nullptr;
        const CRegionPtr place = former ? formRegion(*former, regions, rects, i) : GetIntersection(*regions[i], *area);
        if (!convertBlock(*result->Root, *blocks[i], *place, callback))
            return nullptr;
    }
    return result;
}

CRegionPtr CFoundLayoutConverter::ConvertRegion(const Image::IRegion& region) const
{
    const CRegionPtr converted = region.Clone();
    if (converted->IsEmpty())
        return converted;

    // Each cut is made in the coordinates of its own page, so the first must come before the
    // conversion and the last after it.
    converted->IntersectWithRect(source.GetContent()->GetPageRect());
    source.ConvertToSource(*converted);
    target.ConvertToPage(*converted);
    converted->IntersectWithRect(target.GetContent()->GetPageRect());
    return converted;
}

CSRect CFoundLayoutConverter::ConvertRect(const CSRect& rect) const
{
    const CSRect visible = rect & source.GetContent()->GetPageRect();
    return ConvertRectBetween(visible, source, target) & target.GetContent()->GetPageRect();
}

CRegionPtr CFoundLayoutConverter::ConvertRegionBetween(
    const Image::IRegion& region, const IPageObjects& source, const IPageObjects& target)
{
    return &source == &target ? region.Clone() : CFoundLayoutConverter(source, target).ConvertRegion(region);
}

// A table stays an upright rectangle.
CRegionPtr CFoundLayoutConverter::convertBlockRegion(const CFoundBlock& block) const
{
    return block.GetType() == FBT_Table ? Image::CreateRegion(ConvertRect(block.GetRect()))
                                        : ConvertRegion(block.GetRegion());
}

bool CFoundLayoutConverter::convertBlock(CFoundContainerBlock& root, const CFoundBlock& block,
    const Image::IRegion& place, CFoundLayoutConverterCallback& callback) const
{
    // If the callback agrees, nothing is added and the conversion goes on with the next block.
    if (place.IsEmpty())
        return callback.CanDropBlock(block);

    switch (block.GetType()) {
    case FBT_Text:
        addTextBlocks(root, static_cast<const CFoundTextBlock&>(block), place, options);
        break;
    case FBT_Table:
        // The area may have cut the table to another shape; it gets the rectangle around what is
        // left.
        return convertTable(root, static_cast<const CFoundTableBlock&>(block), GetRegionRect(place), callback);
    case FBT_Picture: {
        const CFoundPictureProperties& picture = static_cast<const CFoundPictureBlock&>(block);
        AddBlocksOfParts<CFoundPictureBlock>(
            root, *(picture.IsBackground ? simplifyRegion(place) : place.Clone()), picture);
        break;
    }
    case FBT_Chart: {
        const CFoundChartProperties& chart = static_cast<const CFoundChartBlock&>(block);
        AddBlocksOfParts<CFoundChartBlock>(root, *simplifyRegion(place), chart);
        break;
    }
    default:
        // Containers don't get this far, because GetBlocks returns leaves only.
        Vtl::CheckInternal(block.GetType() == FBT_HandwrittenMark);
        AddBlocksOfParts<CFoundHandwrittenMarkBlock>(root, *simplifyRegion(place));
    }
    return true;
}

bool CFoundLayoutConverter::convertTable(CFoundContainerBlock& root, const CFoundTableBlock& table, const CSRect& rect,
    CFoundLayoutConverterCallback& callback) const
{
    if (!callback.CanConvertTable(table))
        return false;
    const Vtl::CPtr<CFoundTableBlock> converted =
        CFoundTableConverter(*this, options, source.GetContent()->GetResolution()).Convert(table, rect);
    if (converted == nullptr)
        return callback.CanDropBlock(table);
    root.AddBlock(converted);
    return true;
}

}
