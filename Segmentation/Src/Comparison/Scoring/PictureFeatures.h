#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Models/DocumentModelInstance.h"

namespace Velmora {

// The features of an instance that its pictures, screenshots and charts tell: how many there are of each kind, their
// mean quality, and which share of them has what.
void AddPictureFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features);

}
