#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// The features of an instance that its columns of text tell, where it has several of them side by side or in the
// margins.
void AddColumnFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features);

}
