#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundBlock.h"

namespace Velmora {

// How many rows fall into pieces because columns of a table were taken for texts ("TornRows"), and how many would if the
// tables of two columns were texts ("KeptRows").
void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features);

}
