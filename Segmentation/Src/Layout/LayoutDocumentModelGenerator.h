#pragma once

#include "Layout/PageModels.h"
#include "Models/OrDocumentModelGenerator.h"
#include "Rxyc/RxycPage.h"

#include <optional>

namespace Velmora {

class ICompoundPageSearch;

// The contest of the enabled page models for the context's region. Its first instance is the layout of the page:
//
//     const Vtl::CPtr<CDocumentModelGenerator> generator = new CLayoutDocumentModelGenerator(nullptr, pageSize);
//     generator->Initialize(context);
//     const auto best = generator->GetNextInstanceAtLeast(CQuality::WorstQuality); // null: no model has a proposal
//
// A model's kind is taken out of the context that it and all later models get, so nested analyses come to an end.
class CLayoutDocumentModelGenerator : public COrDocumentModelGenerator {
public:
    // Without a cut page it makes its own. The page size is in points, 0 by 0 if unknown. The models are lent.
    CLayoutDocumentModelGenerator(
        Vtl::CPtr<CRxycPage> page, Vtl::CSize pageSize, std::span<const CPageModel> models = GetPageModels());

protected:
    void Prepare() override;
    CDocumentModelInstances OrderInstances(const CDocumentModelInstances& instances) const override;
    bool HasPrecedence(const CDocumentModelGenerator& first, const CDocumentModelGenerator& second) const override;
    void OnInstance(CDocumentModelGenerator& child, const CDocumentModelInstance* instance) override;

private:
    bool createGroup(TPageModelGroup group);
    void holdBackRivalsOfCompoundPage(const CDocumentModelGenerator& compoundPage, const ICompoundPageSearch& search);
    std::optional<TDocumentModelKind> getKind(const CDocumentModelGenerator& child) const;

    Vtl::CPtr<CRxycPage> page;
    const Vtl::CSize pageSize;
    const std::span<const CPageModel> models;
    Vtl::CArray<std::pair<const CDocumentModelGenerator*, TDocumentModelKind>> kinds; // of all but the nested contest
};

}
