#include "Platform/Classification/Src/ImageModels.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"

#include <optional>

namespace Velmora {

namespace {

Vtl::CArray<Vtl::CPtr<Image::IRegion>> findConnectedInk(Vtl::CPtr<Image::IImage> image, const Vtl::CRect& rect)
{
    if (image->GetType() != Image::IT_BlackWhite) {
        image = Vtl::CreateObject<Image::IImageTransformationServices>(u"Image.ImageTransformationServices")
                    ->ConvertToBlackWhite(image);
    }
    const auto ink = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")->CreateInkRegion(image);
    ink->IntersectWithRect(rect);
    Vtl::CArray<Vtl::CPtr<Image::IRegion>> parts;
    ink->SplitIntoParts(parts);
    return parts;
}

// Seals are round; signatures are wide and their strokes thinner still. Print is too small for either. The confidence
// is just enough for the places where they are expected: above a letter's body the same ink is a logo.
std::optional<CLocatedObject> recognize(const Image::IRegion& ink, const Image::CImageInfo& info)
{
    const Vtl::CRect rect = ink.GetBoundingRect();
    const double width = static_cast<double>(rect.Width()) / info.HorizontalResolution; // inches, as below
    const double height = static_cast<double>(rect.Height()) / info.VerticalResolution;
    const auto [shorter, longer] = std::minmax(width, height);
    const double density = static_cast<double>(ink.GetArea()) / rect.Width() / rect.Height();
    if (density < 0.03)
        return {};
    if (shorter >= 0.8 && longer <= 2 && longer <= 1.25 * shorter && density <= 0.35)
        return CLocatedObject{rect, CClassificationTarget(Vtl::UnicodeStr(PO_Seal)), CQuality(400)};
    if (height >= 0.3 && height <= 1 && width >= height && width <= 3.5 && density <= 0.15)
        return CLocatedObject{rect, CClassificationTarget(Vtl::UnicodeStr(PO_Signature)), CQuality(256)};
    return {};
}

// Frames and tables have ink in the corners, round and written things don't.
bool hasCorners(const Image::IRegion& ink)
{
    const auto [left, top, right, bottom] = ink.GetBoundingRect();
    const int side = std::min(right - left, bottom - top) / 8;
    int count = 0;
    for (const int x : {left, right - side}) {
        for (const int y : {top, bottom - side})
            count += ink.IntersectsRect({x, y, x + side, y + side});
    }
    return count >= 2;
}

class CBusinessObjectsLocator final : public CObjectsOnImageLocator {
public:
    void LocateOnRect(const Vtl::CPtr<Image::IImage>& image, const Vtl::CRect& rect,
        Vtl::CArray<CLocatedObject>& result) const override
    {
        result.clear();
        for (const auto& ink : findConnectedInk(image, rect)) {
            const auto object = recognize(*ink, image->GetInfo());
            if (object && !hasCorners(*ink))
                result.Add(*object);
        }
    }
};

}

Vtl::CPtr<const IModel> CreateBusinessObjectsLocator()
{
    return new CBusinessObjectsLocator;
}

}
