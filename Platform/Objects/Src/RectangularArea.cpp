#include "Platform/Objects/RectangularArea.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

bool CShapedObject::HasShape() const
{
    return OwnRegion && !OwnRegion->IsRectangle();
}

Vtl::CPtr<const Image::IRegion> CShapedObject::GetRegion() const
{
    if (OwnRegion)
        return OwnRegion;
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRect(GetRect());
    return region;
}

}
