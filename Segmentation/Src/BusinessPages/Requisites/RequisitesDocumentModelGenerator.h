#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads pages with the requisites of two parties, such as the end of a contract.
class CRequisitesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
