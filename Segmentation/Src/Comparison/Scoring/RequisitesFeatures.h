#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// What speaks for the requisites that the instance has found: their seals and signatures, frame and lines. All 0: none.
void AddRequisitesFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features);

}
