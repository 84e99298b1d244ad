/*
 * Supplies an object's own region if it has one, else a region made from its rectangle.
 */
#include "Platform/Objects/RectangularArea.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

bool CShapedObject::HasShape() const
{
    return OwnRegion && !OwnRegion->IsRectangle();
}

Vtl::CPtr<const Image::IRegion> CShapedObject::GetRegion() const
{
    return OwnRegion ? OwnRegion : Image::CreateRegion(GetRect());
}

}
