/*
 * Keeps the region and rectangle of a block in step, and builds trees of blocks. A region is
 * replaced and not changed in place, because copies of a block share it. A container takes a
 * child's rectangle at the moment it is added and isn't told if the child grows later, so a
 * container must be filled before it goes into another one.
 */
#include "FoundLayout/FoundBlock.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

int CFoundBlock::GetTextMargin(int resolution)
{
    // At 288 dots per inch a point is 4 pixels, so the margin is 6.
    return PointsToPixelsRational(Vtl::rational(3, 2), resolution);
}

void CFoundBlock::setRegion(const Vtl::CPtr<const Image::IRegion>& newRegion)
{
    rect = GetRegionRect(*newRegion);
    region = newRegion;
}

CFoundContainerBlock::CFoundContainerBlock() : CFoundBlock(CreateEmptyRegion()) {}

Vtl::CPtr<CFoundBlock> CFoundContainerBlock::Copy() const
{
    const Vtl::CPtr<CFoundContainerBlock> copy = new CFoundContainerBlock(*this);
    // The copy constructor has only shared the children; each is now replaced by its own copy, and
    // nested containers do the same in turn.
    for (auto& child : copy->children)
        child = child->Copy();
    return copy;
}

void CFoundContainerBlock::AddBlock(const Vtl::CPtr<CFoundBlock>& block)
{
    const CSRect united = GetRect() | block->GetRect();
    Vtl::CheckInternal(!united.IsEmpty());
    children.Add(block);
    // A block that lies within the present rectangle leaves the region as it is.
    if (united != GetRect())
        setRegion(Image::CreateRegion(united));
}

void CFoundContainerBlock::Hoist(const Vtl::CPtr<CFoundContainerBlock>& other)
{
    if (other->children.Size() > 1)
        AddBlock(other);
    else if (!other->children.empty())
        AddBlock(other->children[0]);
}

Vtl::CPtr<Corvaine::ITextOrientation> CreateTextOrientation(bool isVertical)
{
    const Vtl::CPtr<Corvaine::ITextOrientation> orientation = new Corvaine::ITextOrientation;
    orientation->Rotation = isVertical ? Corvaine::RT_Unknown : Corvaine::RT_None;
    return orientation;
}

CFoundTextBlock::CFoundTextBlock(const Vtl::CPtr<const Image::IRegion>& region, const CFoundTextProperties& properties)
    : CFoundBlock(region), CFoundTextProperties(properties)
{
    Vtl::CheckInternal(region->IsConnected() && Orientation != nullptr);
}

CFoundPictureBlock::CFoundPictureBlock(
    const Vtl::CPtr<const Image::IRegion>& region, const CFoundPictureProperties& properties)
    : CFoundBlock(region), CFoundPictureProperties(properties)
{
    Vtl::CheckInternal(region->IsConnected());
}

CFoundChartBlock::CFoundChartBlock(
    const Vtl::CPtr<const Image::IRegion>& region, const CFoundChartProperties& properties)
    : CFoundBlock(region), CFoundChartProperties(properties)
{
    Vtl::CheckInternal(region->IsConnected());
}

}
