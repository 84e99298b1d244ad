#pragma once

#include "Comparison/Scoring/ScoringFeatures.h"
#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundBlock.h"

// The features of an instance that its found blocks tell. Handwritten marks count for nothing.

namespace Velmora {

// Which kinds of blocks there are.
void AddContentFlags(const CFoundBlocks& blocks, CScoringFeatures& features);

// A table reaches to the rules of its width above and below it. How much text was cut off there, as its head or its
// last rows, in lines of 12 points.
void AddLinesCutOffTables(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features);

// How well the blocks, and the rest of the context's region, agree with the page's probability images.
void AddProbabilityFeatures(
    const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features);

}
