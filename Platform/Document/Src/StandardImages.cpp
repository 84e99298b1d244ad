#include "Platform/Document/Src/StandardImages.h"

#include "Platform/Document/Src/PageObjects/DrawnComponents.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora::PageObjects {

static Vtl::CPtr<const CExtendedRleImage> createWhitePage(const CPageContent& content)
{
    const CSRect& page = content.GetPageRect();
    const Vtl::CPtr<CExtendedRleImageData> owners(new CExtendedRleImageData);
    for (int y = 0; y < page.Height(); ++y)
        owners->AddLine({});
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    return new CExtendedRleImage(services->CreateBWImage(page.Width(), page.Height(), content.GetResolution()), owners);
}

static Vtl::CPtr<Image::IImage> transpose(const Vtl::CPtr<Image::IImage>& image)
{
    Vtl::CPtr<Image::IImage> result;
    Vtl::CreateObject<Image::IImageTransformer>(u"Image.BWImageTransposingTransformer")
        ->Transform(result, image, nullptr, nullptr);
    return result;
}

// Each place is as surely text as the surest fragment there.
static Vtl::CPtr<const CProbabilityImage> createTextProbability(const CPageContent& content)
{
    const Vtl::CPtr<CProbabilityImage> image(new CProbabilityImage(content.GetPageRect(), 0));
    for (const CWordFragments* fragments : {&*content.WordFragments, &*content.VertWordFragments})
        for (const auto& fragment : *fragments)
            image->SetValue(fragment->GetRect(), std::clamp(fragment->TextQuality.Value() / 4, 0, 255));
    return image;
}

// A picture is whatever ink is no text and larger than letters mostly are.
static Vtl::CPtr<const CProbabilityImage> createPicturesProbability(const CPageContent& content)
{
    static constexpr int minPictureSize = 16; // points
    const Vtl::CPtr<CProbabilityImage> image(new CProbabilityImage(content.GetPageRect(), 0));
    for (const auto& component : *content.NonTextComponents) {
        const CSRect& rect = component->GetRect();
        if (std::min(rect.Width(), rect.Height()) * 72 >= minPictureSize * content.GetResolution())
            image->SetValue(rect, 255);
    }
    return image;
}

void AddStandardImages(CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage)
{
    if (!content.ExtendedImage)
        content.ExtendedImage = createWhitePage(content);
    if (!content.TransposedImage)
        content.TransposedImage = transpose(content.ExtendedImage->GetImage());

    if (!content.DrawnExtendedImage)
        AddDrawnComponents(content, grayImage);

    auto& [text, pictures, tables] = content.ProbabilityImages;
    if (!text)
        text = createTextProbability(content);
    if (!pictures)
        pictures = createPicturesProbability(content);
    if (!tables) // ink alone doesn't tell where tables are: they may be anywhere
        tables = new CProbabilityImage(content.GetPageRect(), 255);
}

}
