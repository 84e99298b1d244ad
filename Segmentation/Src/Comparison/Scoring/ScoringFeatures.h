#pragma once

#include "Platform/Classification/ObjectFeatures.h"

#include <functional>

namespace Velmora {

// Collects the features of one instance. All instances have the same names in the same order, so only the first one
// makes a set of them, and the others share it.
//
// Flags are 1 or 0, qualities run from 0 to 1.
class CScoringFeatures {
public:
    using CValue = std::function<double()>;

    // Lent. If it is empty, Finish fills it.
    explicit CScoringFeatures(CFeaturesSet& sharedNames) : sharedNames(sharedNames) {}

    void Add(std::string_view name, double value);
    // For a costly feature, since a regressor may read few of those that it is offered: it is calculated whenever it is
    // read. That is after Finish, so the function must own what it needs.
    void AddOnDemand(std::string_view name, CValue calculate);
    CObjectFeatures Finish();

private:
    CFeaturesSet& sharedNames;
    CFeaturesSet newNames; // apart, lest an error on the way leave half a set for good
    Vtl::CArray<CValue> values;
};

}
