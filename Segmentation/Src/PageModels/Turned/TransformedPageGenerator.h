#pragma once

#include "FoundLayout/FoundLayoutConverter.h"
#include "Models/OrDocumentModelGenerator.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Has the other models read a copy of the page that suits them better: mirrored, deskewed or inverted. Each of their
// readings is carried back to the page itself, and keeps its quality.
class CTransformedPageGenerator : public CDocumentModelGenerator {
public:
    // What the copy is read with; null if this model can't help.
    const CDocumentModelContext* GetCopyContext() const { return contest ? &contest->GetContext() : nullptr; }

protected:
    explicit CTransformedPageGenerator(TDocumentModelKind kind) : kind(kind) {}

    // For Prepare, once: it either starts the contest on the copy, or exhausts the generator.
    void StartContest(const CPagePtr& copy, const CRegionPtr& regionOfCopy, CAnalysisFlags additionalFlags = {});

    // New blocks on the page; null if one of them can't be carried over.
    virtual Vtl::CPtr<CFoundLayout> CarryBack(const CDocumentModelInstance& reading) const = 0;
    Vtl::CPtr<CFoundLayout> Convert(const CDocumentModelInstance& reading, CFoundLayoutConverterOptions options,
        CFoundLayoutConverterCallback& callback) const;

private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() final;
    CQuality CalculateQualityUpperBound() const final;

    const TDocumentModelKind kind;
    Vtl::CPtr<COrDocumentModelGenerator> contest;
};

// What the context's page shows in the region, deskewed or inverted, with its objects found anew. Null: nothing, as in
// the blank corners of a deskewed page, or between the parts of which a derived one is made.
CPagePtr DeriveRegion(const CDocumentModelContext& context, bool isDeskewed, bool isInverted);

}
