#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Context/DocumentModelContext.h"

namespace Velmora {

// What all instances of a context have in common: the language, the analysed region and the source image.
class CPageFeatures {
public:
    explicit CPageFeatures(const CDocumentModelContext& context);

    void AddTo(CScoringFeatures& features) const;

private:
    Vtl::CArray<std::pair<const char*, double>> values; // with their names
};

}
