#pragma once

#include "Platform/Classification/FeatureInfo.h"
#include "Platform/Vantle/Array.h"

// The features of one object: a list of names, and as many values. A calculator takes those that a model asks for:
//     const CObjectFeatures features = CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet());
// Features that are never registered are added one by one, see CTempObjectFeatures.

namespace Velmora {

// Names of features, in order: full names of registered features, plain names of others. It keeps no more than names,
// for the module with the functions may be unloaded and loaded anew. A copy costs nothing.
class CFeaturesSet {
public:
    // What is registered of a group, in the order of the names.
    static CFeaturesSet GetGroup(const Vtl::CUnicodeString& group);

    int Size() const;
    const Vtl::CUnicodeString& GetName(int i) const;
    const CFeatureInfo& GetFeatureInfo(int i) const;  // not registered: internal error
    int Find(const Vtl::CUnicodeString& name) const;  // -1: not in the set
    bool operator==(const CFeaturesSet& other) const; // the same names in the same order

    void Add(const Vtl::CUnicodeString& name);

private:
    struct CContent;
    std::shared_ptr<CContent> content; // shared by copies; null: empty
};

struct IFeaturesValues : virtual Vtl::IObject {
    virtual int GetSize() const = 0;
    virtual double GetAsDouble(int i) const = 0;
};

// T is char or double. Also created by name: "Velmora.CharSimpleFeaturesValues", "Velmora.DoubleSimpleFeaturesValues".
template<class T>
struct ISimpleFeaturesValues : IFeaturesValues {
    virtual void SetSize(int size) = 0; // new values are 0
    virtual T GetValue(int i) const = 0;
    virtual void SetValue(int i, T value) = 0;
};
template<class T>
Vtl::CPtr<ISimpleFeaturesValues<T>> CreateSimpleFeaturesValues(int size);

// A value; copies share the values object.
class CObjectFeatures {
public:
    CObjectFeatures() = default; // no features
    // As many values as names, else internal error.
    CObjectFeatures(const Vtl::CPtr<IFeaturesValues>& values, const CFeaturesSet& set);

    const Vtl::CPtr<IFeaturesValues>& GetValues() const { return values; } // null: no features
    const CFeaturesSet& GetFeaturesSet() const { return set; }

    // The features with these names, in their order, as doubles. A name that the object lacks is an internal error: it
    // is misspelt. An empty set stands for whatever there is.
    CObjectFeatures GetSubset(const CFeaturesSet& subset) const;

private:
    Vtl::CPtr<IFeaturesValues> values;
    CFeaturesSet set;
};

// Collects the features of an object one by one.
class CTempObjectFeatures {
public:
    void AddFeatureValue(const Vtl::CUnicodeString& name, double value);
    CObjectFeatures ToObjectFeatures() const;

private:
    CFeaturesSet set;
    Vtl::CArray<double> values;
};

// Takes the measures of a set that were registered for the calculator's class with the value kind T; any other feature
// in the set is an internal error.
template<class T, class TCalculator>
CObjectFeatures CalculateFeaturesOfSet(const TCalculator& calculator, const CFeaturesSet& set)
{
    const auto values = CreateSimpleFeaturesValues<T>(set.Size());
    for (int i = 0; i < set.Size(); ++i) {
        const auto& function = set.GetFeatureInfo(i).GetCalculateFunction();
        values->SetValue(
            i, Vtl::CheckedCast<CFeatureInfo::CCalculateFunction<T, TCalculator>>(&function)->Calculate(calculator));
    }
    return {values, set};
}

}
