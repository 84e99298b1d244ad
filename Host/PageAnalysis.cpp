#include "Host/PageAnalysis.h"

#include "Host/TextRecognizer.h"
#include "Platform/Vantle/Registry.h"

namespace Host {

Vtl::CPtr<Corvaine::IPageObjects> FindObjects(const Vtl::CPtr<Image::IImage>& page, const COptions& options)
{
    // Most pages have a number, and loading the reader just for that would take longer than all the rest.
    return Corvaine::IPageObjects::Create(
        page, {.LanguageInfo = options.Languages, .ShouldDeskew = true, .IsRecognitionDisabled = true});
}

Vtl::CPtr<Corvaine::ILayout> FindLayout(Velmora::ISegmentation& segmentation,
    const Vtl::CPtr<Corvaine::IPageObjects>& objects, const COptions& options, CReaderLoader& reader)
{
    const auto pageParams = segmentation.CreatePageAnalysisParams();
    const auto tableParams = segmentation.CreateTableAnalysisParams();
    SetParameters(options, *pageParams, *tableParams);
    const auto session = segmentation.CreateSegmentationSession(objects, new CTextRecognizer(*objects, reader),
        segmentation.ApplySettingsToPageAnalysisParams(pageParams),
        segmentation.ApplySettingsToTableAnalysisParams(tableParams));
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    return layout;
}

}
