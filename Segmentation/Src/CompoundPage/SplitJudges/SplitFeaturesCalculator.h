#pragma once

#include "CompoundPage/SplitJudges/JudgedArea.h"

namespace Velmora {

class CPageSplit;

// One split of an area, for the features of the group "CompoundPageSplitFeatures". Trained models know them by their
// names.
struct CSplitFeaturesCalculator {
    const CJudgedArea& Area;
    const CPageSplit& Split;
};

}
