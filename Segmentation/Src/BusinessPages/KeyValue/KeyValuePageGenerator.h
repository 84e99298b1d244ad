#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads forms, CVs and the like: names on the left, what belongs to them on the right.
class CKeyValuePageGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
