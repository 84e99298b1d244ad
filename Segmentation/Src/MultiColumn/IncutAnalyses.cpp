/*
 * Turns incuts into analyzed models of their own. Every incut takes the same path: its area is
 * clipped to the region of the context, loses what the upper and lower instances cover, and is
 * then analyzed with the kinds of models that suit it. Incuts of columns are bounded by their
 * column first, while regions outside the columns are wrapped as incuts on the way. What yields no
 * instance is left out of the result.
 */
#include "MultiColumn/IncutAnalyses.h"

#include "PageModels/IncutAnalysis.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"

namespace Velmora {

namespace {

// What lies outside all columns may be larger.
constexpr CDocumentModelKinds outsideModels =
    IncutModels | CDocumentModelKinds{DMK_CompoundPageModel, DMK_ComplexPicturesModel};

CDocumentModelKinds getIncutModels(const CDocumentModelContext& context, const CTextColumnIncut& incut)
{
    if (incut.IsSingleObject)
        return DMK_OnePictureModel;
    // In a context that is flagged as an incut itself, even an outside region gets just the
    // smaller set.
    return incut.IsFromColumnStructure && !context.Has(AF_IsIncut) ? outsideModels : IncutModels;
}

CTextColumnIncut createOutsideIncut(const CDocumentModelContext& context, const CRegionPtr& region)
{
    CTextColumnIncut incut{.Rect = GetRegionRect(*region)};
    // The region is kept only where the rectangle alone would not tell the shape.
    if (!region->IsRectangle())
        incut.Region = region;
    incut.IsFromColumnStructure = true;
    incut.IsInverted = CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*context.PageObjects, *region);
    return incut;
}

}

Vtl::CPtr<const Image::IRegion> GetIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut)
{
    if (!incut.Region && incut.Object && context.IsSourceText()) {
        Vtl::CheckInternal(incut.IsSingleObject);
        return Image::CreateRegion(incut.Object->GetRect());
    }
    return incut.GetRegion();
}

Vtl::CPtr<CDocumentModelInstance> AnalyzeIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut,
    const Image::IRegion& region, const CDocumentModelInstance* upper, const CDocumentModelInstance* lower)
{
    const CRegionPtr area = GetIntersection(*context.GetRegion(), region);
    // Without this, what the sides have already read would be read again as part of the incut.
    for (const CDocumentModelInstance* side : {upper, lower}) {
        if (side != nullptr)
            area->Subtract(*side->GetRegion());
    }
    return AnalyzeIncut(
        context, area, getIncutModels(context, incut), incut.IsInverted, /*minQuality*/ CQuality::WorstQuality);
}

CAnalyzedIncuts CreateIncutEntries(const CDocumentModelContext& context, const CColumnIncuts& incuts,
    const CDocumentModelInstance* upper, const CDocumentModelInstance* lower, const CRegions& outsideRegions)
{
    CAnalyzedIncuts analyzed;
    const auto analyze = [&](CTextColumnIncut incut, const Image::IRegion& region) {
        if (const auto instance = AnalyzeIncutArea(context, incut, region, upper, lower)) {
            // The lambda has its own copy of the incut, so the rectangle can shrink to what the
            // instance really covers.
            incut.Rect = incut.Rect & GetRegionRect(*instance->GetRegion());
            analyzed.Add({std::move(incut), instance});
        }
    };
    for (const auto& [incut, column] : incuts)
        analyze(incut, *GetIntersection(*GetIncutArea(context, incut), *column));
    for (const CRegionPtr& region : outsideRegions)
        analyze(createOutsideIncut(context, region), *region);
    return analyzed;
}

}
