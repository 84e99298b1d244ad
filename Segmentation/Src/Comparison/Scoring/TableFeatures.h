#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// The features of an instance that its tables tell: whether one reads like a list, and how much of them is framed.
void AddTableFeatures(
    const CDocumentModelContext& context, const CDocumentModelInstance& instance, CScoringFeatures& features);

}
