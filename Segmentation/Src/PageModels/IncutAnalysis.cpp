/*
 * Runs the analysis of a whole region on a part of it: a copy of the context, narrowed to the area
 * and the given models, goes to a contest of its own or, for inverted areas, straight to their
 * generator.
 */
#include "PageModels/IncutAnalysis.h"

#include "Models/NestedLayouts.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> AnalyzeIncut(const CDocumentModelContext& context,
    const Vtl::CPtr<const Image::IRegion>& area, CDocumentModelKinds models, bool isInverted, CQuality minQuality)
{
    if (area->IsEmpty())
        return nullptr;
    Vtl::CheckInternal(!area->IsEqualTo(*context.GetRegion())); // it would be analysed for ever

    CDocumentModelContext nested = context;
    nested.SetRegion(area);
    nested.EnabledModels = models;
    // Tested on the outer context: an incut of the page may still hold incuts, one inside it may
    // not.
    if (context.Has(AF_IsIncut))
        nested.AnalysisFlags |= AF_ProhibitIncuts;
    nested.AnalysisFlags |= AF_IsIncut;
    if (!isInverted)
        return StartNestedContest(nested)->GetFirstInstanceAtLeast(minQuality);
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CInvertedLayoutDocumentModelGenerator;
    generator->Initialize(nested);
    return generator->GetFirstInstanceAtLeast(minQuality);
}

}
