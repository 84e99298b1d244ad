#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "TextColumnAnalysis/Comparators/ColumnsComparisonContext.h"

namespace Velmora {

// Takes the features of the group "TextColumnsPair": the comparators' votes on one pair, from -100 to 100.
//     CalculateFeaturesOfSet<char>(CColumnsPairFeaturesCalculator{context, pair}, classifier->GetFeaturesSet())
struct CColumnsPairFeaturesCalculator {
    const CColumnsComparisonContext& Context;
    const CColumnsPair& Pair;
};

}
