#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundBlock.h"

namespace Velmora {

// Where a column of a table is taken for a text beside it, or all columns for texts, each row falls into pieces that
// stand on one level. How many rows do ("TornRows"), and how many would if the tables of two columns were texts
// ("KeptRows").
void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features);

}
