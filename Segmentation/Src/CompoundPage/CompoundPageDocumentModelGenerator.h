#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads a page of several areas that are laid out differently: cuts it into a tree of areas, and has each leaf analysed
// by itself.
class CCompoundPageDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return CQuality::BestQuality; }
};

}
