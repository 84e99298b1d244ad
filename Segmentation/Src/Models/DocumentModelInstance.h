#pragma once

#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundLayout.h"
#include "TextColumns/DocumentModelObjects.h"

namespace Velmora {

class CDocumentModelGenerator;
class CDocumentModelInstance;

using CDocumentModelInstances = Vtl::CArray<Vtl::CPtr<CDocumentModelInstance>>;

// One complete reading of a page, or of a region of it, by one model. Nothing changes once it is made, except that
// ranking may lower its coefficient.
class CDocumentModelInstance : public Vtl::CFastObject {
public:
    virtual TDocumentModelKind GetKind() const = 0;
    int GetId() const { return id; }
    int GetGeneratorId() const { return generatorId; }

    const Vtl::CPtr<const Image::IRegion>& GetRegion() const { return region; } // that was analysed
    // Those of its generator's context.
    const Vtl::CPtr<const Corvaine::IPageObjects>& GetEnvironment() const { return page; }
    const Vtl::CPtr<const ITableAnalysisParams>& GetTableAnalysisParams() const { return tableParams; }

    CQuality GetQuality() const { return quality; }                       // as its model rates it
    CQuality GetCombinedQuality() const { return quality * coefficient; } // after ranking
    void ScaleQualityCoefficient(CQuality factor) { coefficient = coefficient * factor; }
    // What other generators must be able to reach to be asked at all.
    CQuality GetCompetitionQuality() const { return GetCompetitionQualityFactor() * quality; }

    // Both are built when first asked for, and kept.
    const Vtl::CPtr<CFoundLayout>& GetFoundLayout() const;
    const Vtl::CPtr<const Image::IRegion>& GetCoveredRegion() const; // the region that its objects cover

    // The reading of the same page inside a model that only deskews or mirrors it, or takes its shadows, running titles
    // or preprinted margins off. Null for all other models. It answers for the whole what the model doesn't answer
    // itself.
    virtual const CDocumentModelInstance* GetWrappedInstance() const { return nullptr; }

    // Both append. The objects include those of the instances that this one is made of.
    virtual void CollectObjects(CDocumentModelObjects& objects) const = 0;
    virtual void CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const;

    // Means over its text columns, in pixels; -1: it has none.
    virtual int GetMeanLineHeight() const;
    virtual int GetMeanLineGap() const;
    virtual Vtl::CPtr<const Corvaine::ITextOrientation> GetTextOrientation() const;

protected:
    // A reading of the region of the generator's context, or of the given part of it.
    CDocumentModelInstance(
        const CDocumentModelGenerator& generator, CQuality quality, Vtl::CPtr<const Image::IRegion> part = nullptr);

    virtual Vtl::CPtr<CFoundLayout> BuildFoundLayout() const = 0;
    virtual Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const = 0;
    virtual CQuality GetCompetitionQualityFactor() const { return CQuality(896); }

private:
    const int id, generatorId;
    const Vtl::CPtr<const Image::IRegion> region;
    const Vtl::CPtr<const Corvaine::IPageObjects> page;
    const Vtl::CPtr<const ITableAnalysisParams> tableParams;
    const CQuality quality;
    CQuality coefficient = CQuality::BestQuality;
    mutable Vtl::CPtr<CFoundLayout> foundLayout;
    mutable Vtl::CPtr<const Image::IRegion> coveredRegion;
};

// In the order in which the instance lists them, members of its text columns included.
CDocumentModelObjects CollectInstanceObjectsOfType(
    const CDocumentModelInstance& instance, TDocumentModelObjectType type);

}
