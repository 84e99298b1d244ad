/*
 * Reads one region of the page by giving a copy of the context that region and the wanted models,
 * then taking the first instance that a contest or the inverted generator offers at the lowest
 * quality bound. AnalyzeArea ranks such an instance against the one the area holds before
 * replacing it. The ranking works on a copy too, so the lent context stays unchanged.
 */
#include "CompoundPage/PageAreaAnalyzer.h"

#include "CompoundPage/Areas/PageArea.h"
#include "Models/NestedLayouts.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CPageAreaAnalyzer::Analyze(
    const Vtl::CPtr<const Image::IRegion>& region, CDocumentModelKinds models) const
{
    CDocumentModelContext nested = context;
    nested.SetRegion(region);
    nested.EnabledModels = models;
    if (!models.Has(DMK_InvertedModel))
        return StartNestedContest(nested)->GetNextInstanceAtLeast(CQuality::WorstQuality);

    nested.SetRxycPage(nullptr); // the cut shows dark text
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CInvertedLayoutDocumentModelGenerator;
    generator->Initialize(nested);
    return generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
}

bool CPageAreaAnalyzer::AnalyzeArea(CPageArea& area, CDocumentModelKinds models) const
{
    const auto instance = Analyze(area.GetRegion(), models);
    // The first instance found for an area is taken without any ranking.
    if (!instance || (area.Instance && !IsBetterInstance(area.GetRegion(), instance, area.Instance)))
        return false;
    area.Instance = instance;
    return true;
}

bool CPageAreaAnalyzer::IsBetterInstance(const Vtl::CPtr<const Image::IRegion>& region,
    const Vtl::CPtr<CDocumentModelInstance>& first, const Vtl::CPtr<CDocumentModelInstance>& second) const
{
    CDocumentModelContext ranked = context;
    ranked.SetRegion(region);
    return INestedLayouts::Get().IsBetter(ranked, first, second);
}

}
