#pragma once

#include "Platform/Classification/ObjectFeatures.h"

namespace Velmora {

inline CFeaturesSet MakeSet(std::initializer_list<Vtl::CUnicodeString> names)
{
    CFeaturesSet set;
    for (const auto& name : names)
        set.Add(name);
    return set;
}

inline CObjectFeatures MakeFeatures(const std::vector<std::pair<Vtl::CUnicodeString, double>>& values)
{
    CTempObjectFeatures features;
    for (const auto& [name, value] : values)
        features.AddFeatureValue(name, value);
    return features.ToObjectFeatures();
}

inline Vtl::CArray<double> ValuesOf(const CObjectFeatures& features)
{
    Vtl::CArray<double> values;
    for (int i = 0; i < features.GetValues()->GetSize(); ++i)
        values.Add(features.GetValues()->GetAsDouble(i));
    return values;
}

}
