#include "ComplexPictures/Regions/PictureRegions.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CFormedPictures FormPictureRegions(const CPicturesPage& /*page*/)
{
    NotBuiltYet("picture regions");
    return {};
}

bool HasTextInside(const Image::IRegion& /*region*/, const CPicturesPage& /*page*/)
{
    return false;
}

void ReformPictureRegions(
    CComplexPictureRegions& /*regions*/, const CPicturesPage& /*page*/, const CNestedAnalyses& /*analyses*/)
{
}

void UnifyPictureRegions(
    CComplexPictureRegions& /*regions*/, const CPicturesPage& /*page*/, const CNestedAnalyses& /*analyses*/)
{
}

}
