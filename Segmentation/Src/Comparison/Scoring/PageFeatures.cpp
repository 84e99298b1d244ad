#include "Comparison/Scoring/PageFeatures.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

static double calculateShareOfSourceImage(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const auto image = page.GetBestAvailableImage();
    return static_cast<double>(GetRegionInSource(region, page)->GetArea()) / image->GetWidth() / image->GetHeight();
}

CPageFeatures::CPageFeatures(const CDocumentModelContext& context)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    const int group = page.GetLanguageInfo()->GetLanguageGroup();
    values = {
        {"IsHieroglyphic", Glossaro::IsHieroglyphicLanguageGroup(group)},
        {"IsRtl", Glossaro::IsRtlScript(group)},
        {"IsRichDiacritics", Glossaro::IsRichDiacriticsLanguageGroup(group)},
        {"IsRectangularContextRegion", context.GetRegion()->IsRectangle()},
        {"ContextRegionAreaRatio", calculateShareOfSourceImage(*context.GetRegion(), page)},
        {"IsSourceImagePhoto", page.IsSourceImagePhoto()},
        {"IsSourceImageSynthetic", page.IsSourceImageSynthetic()},
        {"IsBWImage", page.GetBestAvailableImage()->GetType() == Image::IT_BlackWhite},
    };
}

void CPageFeatures::AddTo(CScoringFeatures& features) const
{
    for (const auto& [name, value] : values)
        features.Add(name, value);
}

}
