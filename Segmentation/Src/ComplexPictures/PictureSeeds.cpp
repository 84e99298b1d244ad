#include "ComplexPictures/PictureSeeds.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CRegionPtr> FindPictureSeeds(const CDocumentModelContext&)
{
    NotBuiltYet("PictureSeeds");
    return {};
}

bool IsTextPlace(const CDocumentModelContext&, const CSRect&)
{
    return false;
}

bool IsTextPlace(const CDocumentModelContext&, const Image::IRegion&)
{
    return false;
}

}
