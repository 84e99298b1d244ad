#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

class CPageArea;

// Has a part of the page analysed as if it were a page of its own: by a contest of exactly the given models, whatever
// the context enables. With DMK_InvertedModel among them it is read light on dark.
class CPageAreaAnalyzer {
public:
    explicit CPageAreaAnalyzer(const CDocumentModelContext& context) : context(context) {} // lent

    // The best reading; null: no model has one.
    Vtl::CPtr<CDocumentModelInstance> Analyze(
        const Vtl::CPtr<const Image::IRegion>& region, CDocumentModelKinds models) const;
    // Gives the area the new instance if that is better than the one it has. False: it stays as it is.
    bool AnalyzeArea(CPageArea& area, CDocumentModelKinds models) const;
    // False on a tie.
    bool IsBetterInstance(const Vtl::CPtr<const Image::IRegion>& region, const Vtl::CPtr<CDocumentModelInstance>& first,
        const Vtl::CPtr<CDocumentModelInstance>& second) const;

private:
    const CDocumentModelContext& context;
};

}
