#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Parts the titles that run along the sides of the pages of a document, and has the rest analysed without them.
class CRunningTitlesDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;
};

}
