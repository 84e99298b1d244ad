#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// The features of the key-value pages that an instance consists of: what their keys, values and gaps look like.
void AddKeyValueFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features);

}
