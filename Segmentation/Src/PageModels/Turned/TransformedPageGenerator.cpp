/*
 * Lets a nested contest read a transformed copy of the page and presents its readings as readings
 * of the page itself. A derived class makes the copy and calls StartContest, which adapts the
 * context to it; later requests draw a reading from that contest, have CarryBack convert its
 * layout, and wrap both in one instance. The wrapper answers questions about objects and line
 * measures from the reading, but gives layout and covered region in terms of the page.
 */
#include "PageModels/Turned/TransformedPageGenerator.h"

#include "Models/NestedLayouts.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

namespace {

// A reading of the copy as one of the page. Its objects still lie on the copy.
class CTransformedPageInstance final : public CDocumentModelInstance {
public:
    CTransformedPageInstance(const CDocumentModelGenerator& generator, TDocumentModelKind kind,
        const Vtl::CPtr<CDocumentModelInstance>& reading, const Vtl::CPtr<CFoundLayout>& layout)
        : CDocumentModelInstance(generator, reading->GetQuality()), kind(kind), reading(reading), layout(layout)
    {
    }

    TDocumentModelKind GetKind() const override { return kind; }
    void CollectObjects(CDocumentModelObjects& objects) const override { reading->CollectObjects(objects); }
    void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const override
    {
        instances.Add(reading);
    }
    // Null for the inverted model, so callers can reach the reading behind the wrapper just for
    // the other kinds.
    const CDocumentModelInstance* GetWrappedInstance() const override
    {
        return kind == DMK_InvertedModel ? nullptr : &*reading;
    }
    int GetMeanLineHeight() const override { return reading->GetMeanLineHeight(); }
    int GetMeanLineGap() const override { return reading->GetMeanLineGap(); }
    Vtl::CPtr<const Corvaine::ITextOrientation> GetTextOrientation() const override
    {
        return reading->GetTextOrientation();
    }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override { return layout; }
    // The layout was converted before this instance was made; the covered region is converted
    // here, from the reading's page to the instance's own.
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override
    {
        return CFoundLayoutConverter::ConvertRegionBetween(
            *reading->GetCoveredRegion(), *reading->GetEnvironment(), *GetEnvironment());
    }

    const TDocumentModelKind kind;
    const Vtl::CPtr<CDocumentModelInstance> reading;
    const Vtl::CPtr<CFoundLayout> layout;
};

}

void CTransformedPageGenerator::StartContest(
    const CPagePtr& copy, const CRegionPtr& regionOfCopy, CAnalysisFlags additionalFlags)
{
    CDocumentModelContext copyContext = context;
    copyContext.PageObjects = copy;
    copyContext.Recognizer = copy->CreateRecognizer(context.Recognizer);
    copyContext.SetRegion(regionOfCopy);
    copyContext.SetRxycPage(nullptr);
    // Keeps the contest from transforming the copy in the same way once more, and so on without
    // end.
    copyContext.EnabledModels -= kind;
    copyContext.AnalysisFlags |= additionalFlags;
    contest = StartNestedContest(copyContext);
}

Vtl::CPtr<CFoundLayout> CTransformedPageGenerator::Convert(const CDocumentModelInstance& reading,
    CFoundLayoutConverterOptions options, CFoundLayoutConverterCallback& callback) const
{
    return CFoundLayoutConverter(*reading.GetEnvironment(), *context.PageObjects, options)
        .Convert(*reading.GetRegion(), *reading.GetFoundLayout(), callback);
}

// A reading that can't be carried back is passed over: the next request takes the next one.
Vtl::CPtr<CDocumentModelInstance> CTransformedPageGenerator::GenerateNextInstance()
{
    // The worst quality as limit lets the contest offer whatever it has. Needs the contest that
    // Prepare started.
    const auto reading = contest->GetNextInstance(CQuality::WorstQuality);
    const auto layout = reading ? CarryBack(*reading) : nullptr;
    return layout ? new CTransformedPageInstance(*this, kind, reading, layout) : nullptr;
}

CQuality CTransformedPageGenerator::CalculateQualityUpperBound() const
{
    // Holds for the carried-back readings too, as they keep the quality they had in the contest.
    return contest->GetQualityUpperBound();
}

CPagePtr DeriveRegion(const CDocumentModelContext& context, bool isDeskewed, bool isInverted)
{
    // The region is first brought into the coordinates of the source, which Derive works in.
    const CRegionPtr area = GetRegionInSource(*context.GetRegion(), *context.PageObjects);
    if (!area->Intersects(*context.PageObjects->GetAreaRegion()))
        return nullptr;
    return context.PageObjects->Derive(*area, Corvaine::RT_None, /*isMirrored*/ false, isDeskewed, isInverted);
}

}
