// From the source image to ink and its skew.

#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Document/Src/PageObjects/SkewSearch.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Pix.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

using PageObjects::CSkew, PageObjects::SearchSkew;

// Leptonica's functions take any image but an empty one.
static bool isEmpty(const Vtl::CPtr<Image::IImage>& image)
{
    return image->GetWidth() == 0 || image->GetHeight() == 0;
}

Vtl::CPtr<Image::IImage> CPageObjectsBuilder::CreateBlackWhiteImage(const Vtl::CPtr<Image::IImage>& image)
{
    return Vtl::CreateObject<Image::IImageTransformationServices>(u"Image.ImageTransformationServices")
        ->SeparateInk(image);
}

double CPageObjectsBuilder::FindSkew(const Vtl::CPtr<Image::IImage>& blackWhite)
{
    constexpr float minConfidence = 3, clearConfidence = 4;
    if (isEmpty(blackWhite))
        return 0;
    const Image::CPix ink = Image::CreatePix(blackWhite);
    CSkew skew = SearchSkew(ink);

    // A border or a photograph makes a page dark too, so its light ink has the say only if it is far more convincing.
    float blackShare = 0;
    pixForegroundFraction(ink.get(), &blackShare);
    if (blackShare > 0.5f) {
        pixInvert(ink.get(), ink.get());
        if (const CSkew ofLightInk = SearchSkew(ink); ofLightInk.Confidence > 2 * skew.Confidence)
            skew = ofLightInk;
    }

    // Where hardly anything stands in rows, it may stand in columns.
    if (skew.Confidence < clearConfidence)
        if (const CSkew ofColumns = SearchSkew(Image::CPix(pixRotate90(ink.get(), 1)));
            ofColumns.Confidence > skew.Confidence)
            skew = ofColumns;
    return skew.Confidence >= minConfidence ? skew.Angle : 0;
}

}
