#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads text on legal paper, whose lines are numbered along the side.
class CLegalPreprintedDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
