#include "Platform/Document/Src/PageView.h"

#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

namespace Corvaine {

static Vtl::CPtr<Image::ICompoundCoordinatesConverter> createConverter()
{
    return Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
}

static Vtl::CPtr<Image::ICoordinatesConvertersCreator> createStepsCreator()
{
    return Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
}

static Vtl::CPtr<Image::IImageTransformationServices> createTransformations()
{
    return Vtl::CreateObject<Image::IImageTransformationServices>(u"Image.ImageTransformationServices");
}

CPageView::CPageView(const Vtl::CPtr<Image::IImage>& blackWhite, const Vtl::CPtr<Image::IImage>& gray)
    : blackWhite(blackWhite),
      gray(gray),
      area(Image::CreateRegion(Image::GetImageRect(*blackWhite))),
      converter(createConverter())
{
}

CPageView::CPageView(const CPageView& other)
    : blackWhite(other.blackWhite),
      gray(other.gray),
      area(other.area->Clone()),
      converter(createConverter()),
      skewAngle(other.skewAngle)
{
    converter->Add(other.converter);
}

void CPageView::Cut(const Image::IRegion& region)
{
    cut(region, /*white*/ {});
}

void CPageView::CutAndInvert(const Image::IRegion& region)
{
    cut(region, /*black*/ {0, 0, 0, 0xFF, 0, 0});
    const auto transformations = createTransformations();
    changeImages([&](const auto& image) { return transformations->Invert(image); });
    // Pictures and tinted grounds turn black or white by what is printed on them, not by the colour that they had.
    if (gray)
        blackWhite = Velmora::CPageObjectsBuilder::CreateBlackWhiteImage(gray);
}

void CPageView::CutOutSheet(const Image::IRegion& sheet)
{
    const auto place = sheet.Clone();
    converter->ConvertForward(*place);
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    cut(sheet, services->GetRegionStatistics(gray ? gray : blackWhite, *place));
    if (gray)
        blackWhite = Velmora::CPageObjectsBuilder::CreateBlackWhiteImage(gray);
}

void CPageView::Turn(int rotation, bool isMirrored)
{
    if (rotation != RT_None || isMirrored)
        move(createStepsCreator()->CreateTurn(rotation, isMirrored, Image::GetImageSize(*blackWhite)));
}

void CPageView::Deskew(double degrees)
{
    skewAngle = Vtl::rational(degrees, /*tolerance*/ 1e-6);
    if (degrees == 0)
        return;
    const auto createStep = [&] {
        return createStepsCreator()->CreateDeskew(degrees, Image::GetImageSize(*blackWhite));
    };
    auto step = createStep();
    // A page that would become longer than images can be loses its end.
    static constexpr int maxSide = 32767;
    for (;;) {
        const Vtl::CSize size = step->GetTargetSize();
        const int tooWide = std::max(size.width - maxSide, 0), tooHigh = std::max(size.height - maxSide, 0);
        if (tooWide == 0 && tooHigh == 0)
            break;
        const auto rest =
            Image::CreateRegion({0, 0, blackWhite->GetWidth() - tooWide, blackWhite->GetHeight() - tooHigh});
        converter->ConvertBackward(*rest);
        Cut(*rest);
        step = createStep();
    }
    move(step);
}

void CPageView::cut(const Image::IRegion& region, const Image::CImagePaintColor& outside)
{
    area->IntersectWith(region);
    Vtl::CheckInternal(!area->IsEmpty());
    const auto params = Vtl::CreateObject<Image::ICutParams>(u"Image.CutParams");
    params->Region = area->Clone();
    params->Fill = outside;
    converter->ConvertForward(*params->Region);

    const Vtl::CRect rect = params->Region->GetBoundingRect();
    converter->Add(createStepsCreator()->CreateShift(
        rect.left, rect.top, {rect.Width(), rect.Height()}, Image::GetImageSize(*blackWhite)));
    const auto transformer = Vtl::CreateObject<Image::IImageTransformer>(u"Image.CutTransformer");
    changeImages([&](const auto& image) {
        Vtl::CPtr<Image::IImage> result;
        transformer->Transform(result, image, params, nullptr);
        return result;
    });
}

void CPageView::move(const Vtl::CPtr<Image::ICoordinatesConverter>& step)
{
    const auto transformations = createTransformations();
    changeImages([&](const auto& image) { return transformations->Convert(image, *step); });
    converter->Add(step);
}

template<class TChange>
void CPageView::changeImages(const TChange& change)
{
    blackWhite = change(blackWhite);
    if (gray)
        gray = change(gray);
}

}
