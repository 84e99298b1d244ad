#pragma once

#include "Platform/Classification/FeatureInfo.h"
#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Object.h"

namespace Velmora {

class CFeaturesSet { // a value: ordered list of feature names
public:
    void Add(const Vtl::CUnicodeString& name);
    int Size() const;
    const Vtl::CUnicodeString& GetName(int i) const;
    const CFeatureInfo& GetFeatureInfo(int i) const; // not registered: internal error
};

struct IFeaturesValues : virtual Vtl::IObject {
    virtual int GetSize() const = 0;
    virtual double GetAsDouble(int i) const = 0;
};
template<class T> // char or double
struct ISimpleFeaturesValues : IFeaturesValues {
    virtual void SetSize(int size) = 0; // new values are 0
    virtual T GetValue(int i) const = 0;
    virtual void SetValue(int i, T value) = 0;
};

class CObjectFeatures { // a value; shares the values object
public:
    CObjectFeatures(); // no features
    CObjectFeatures(const Vtl::CPtr<IFeaturesValues>& values, const CFeaturesSet& set);
    const Vtl::CPtr<IFeaturesValues>& GetValues() const;
    const CFeaturesSet& GetFeaturesSet() const;
    CObjectFeatures GetSubset(const CFeaturesSet& set) const;
};

class CTempObjectFeatures {
public:
    void AddFeatureValue(const Vtl::CUnicodeString& name, double value);
    CObjectFeatures ToObjectFeatures() const;
};

// the one loop behind every `CalculateFeatures` of the Parts.
template<class T, class TCalculator>
CObjectFeatures CalculateFeaturesOfSet(const TCalculator& calculator, const CFeaturesSet& set);

}
