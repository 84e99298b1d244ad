#pragma once

#include "Platform/Classification/Classifier.h"

namespace Velmora {

// What a classifier of pairs makes of the comparators' votes on one pair: from -100 to 100, above 0: the first is
// better. It is asked in both orders, for it may favour one place. So the swapped pair, on which all vote the other
// way, gets the opposite answer.
int WeighPairVotes(const IClassifier& classifier, const CObjectFeatures& votes);

}
