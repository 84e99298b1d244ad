/*
 * Sets a deskewed reading of a region against a plain one. The deskewed side derives a
 * straightened copy and gives up if there is none or its skew was too slight. Its layout is
 * carried back through a callback that notifies the host about converted tables and blocks that
 * might be dropped.
 */
#include "PageModels/Turned/SkewedLayoutDocumentModelGenerator.h"

#include "Context/EntryGuard.h"
#include "Platform/Language/LanguageGroup.h"

#include <cmath>

namespace Velmora {

namespace {

// Square characters stand close together: their lines bear half the skew.
bool isWorthDeskewing(const Corvaine::IPageObjects& deskewed)
{
    // The sign of the angle doesn't matter. A skew of 0.4 degrees has a slope of about 0.007:
    // enough for hieroglyphic scripts, too little for others.
    const double slope = std::tan(deskewed.GetSkewAngle().ToDouble() * M_PI / 180);
    const int languageGroup = deskewed.GetLanguageInfo()->GetLanguageGroup();
    return std::abs(slope) >= (Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? 0.005 : 0.01);
}

// The host learns what a deskew may have done harm to.
class CNotifyingCallback final : public CFoundLayoutConverterCallback {
public:
    explicit CNotifyingCallback(Corvaine::IProgressCallback* host) : host(host) {}

    bool CanConvertTable(const CFoundTableBlock&) override
    {
        notify();
        return true;
    }
    bool CanDropBlock(const CFoundBlock&) override
    {
        notify();
        return false;
    }

private:
    void notify() const { NotifyHost(host, Corvaine::N_SkewedPage); }

    Corvaine::IProgressCallback* const host;
};

class CSkewedDocumentModelGenerator final : public CTransformedPageGenerator {
public:
    CSkewedDocumentModelGenerator() : CTransformedPageGenerator(DMK_SkewedModel) {}

private:
    void Prepare() override
    {
        const CPagePtr deskewed = DeriveRegion(context, /*isDeskewed*/ true, /*isInverted*/ false);
        if (deskewed && isWorthDeskewing(*deskewed))
            StartContest(deskewed, deskewed->GetIntermediateRegion());
        else
            SetExhausted();
    }
    Vtl::CPtr<CFoundLayout> CarryBack(const CDocumentModelInstance& reading) const override
    {
        CNotifyingCallback callback(context.ProgressCallback);
        return Convert(reading, {.ShouldFormRegions = true}, callback);
    }
};

}

void CSkewedLayoutDocumentModelGenerator::Prepare()
{
    if (context.IsEnabled(DMK_SkewedModel))
        AddTransformedSide(new CSkewedDocumentModelGenerator, DMK_SkewedModel);
    // Added in either case: with the skewed model disabled this is the only reading.
    AddPlainSide(DMK_SkewedModel);
}

}
