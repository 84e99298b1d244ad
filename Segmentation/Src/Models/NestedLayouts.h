#pragma once

#include "Models/OrDocumentModelGenerator.h"
#include "Rxyc/RxycPage.h"

namespace Velmora {

// How a page model has a part or a changed copy of the page analysed: by the contest that it takes part in itself.
// The one object of this class stands in Layout, which knows all models.
class INestedLayouts {
public:
    static INestedLayouts& Get();

    // Not yet initialised: the caller gives it the context. The cut page may be null.
    virtual Vtl::CPtr<COrDocumentModelGenerator> CreateGenerator(Vtl::CPtr<CRxycPage> page) = 0;
    // Ranks two readings of the context's region as the contest does: by scores or by votes, as the setting says.
    // False on a tie.
    virtual bool IsBetter(const CDocumentModelContext& context, Vtl::CPtr<CDocumentModelInstance> first,
        Vtl::CPtr<CDocumentModelInstance> second) = 0;

protected:
    INestedLayouts(); // makes it the one that Get returns
    ~INestedLayouts();
};

// Has the region of the context analysed, with the cut of the page that the context has.
Vtl::CPtr<COrDocumentModelGenerator> StartNestedContest(const CDocumentModelContext& context);

}
