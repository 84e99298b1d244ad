#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundBlock.h"

namespace Velmora {

// How many rows fall into pieces because a column of a table was taken for a text beside it ("TornRows").
void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features);

}
