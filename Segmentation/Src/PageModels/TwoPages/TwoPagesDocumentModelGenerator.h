#pragma once

#include "Models/DocumentModelGenerator.h"
#include "Platform/Document/Services.h"

namespace Velmora {

// Reads the scan of an open book or magazine: two pages, each analysed for itself. Where it is sure of that, it leaves
// no place for other models; else it gives nothing.
class CTwoPagesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
    bool IsExclusive() const override { return split != nullptr; }

    Vtl::CPtr<CDocumentModelInstance> readPage(const Vtl::CRect& rect) const;

    Vtl::CPtr<const CDoublePageSplit> split; // null: one page, or perhaps one
};

}
