#pragma once

#include "Platform/Classification/ObjectFeatures.h"

namespace Velmora {

// Collects the features of one instance. All instances have the same names in the same order, so only the first one
// makes a set of them, and the others share it.
//
// Flags are 1 or 0, qualities run from 0 to 1.
class CScoringFeatures {
public:
    // Lent. If it is empty, Finish fills it.
    explicit CScoringFeatures(CFeaturesSet& sharedNames) : sharedNames(sharedNames) {}

    void Add(std::string_view name, double value);
    CObjectFeatures Finish();

private:
    CFeaturesSet& sharedNames;
    CFeaturesSet newNames; // apart, lest an error on the way leave half a set for good
    Vtl::CArray<double> values;
};

}
