#pragma once

#include "CompoundPage/SplitJudges/JudgedArea.h"

namespace Velmora {

class CPageSplit;

// Two splits of one area, for the features of the group "CompoundPageSplitComparatorFeatures". Trained models know them
// by their names. What is positive speaks for the first split.
struct CSplitComparatorFeaturesCalculator {
    const CJudgedArea& Area;
    const CPageSplit &First, &Second;
};

}
