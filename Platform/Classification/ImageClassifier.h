#pragma once

#include "Platform/Classification/Classifier.h"
#include "Platform/Image/Image.h"

#include <set>

namespace Velmora {

// What a model of images takes something for. It may go by several names, one for each class that it belongs to.
class CClassificationTarget {
public:
    CClassificationTarget() = default;
    explicit CClassificationTarget(const Vtl::CUnicodeString& name) : names{name} {}

    bool IsAssociatedWith(const Vtl::CUnicodeString& name) const { return names.contains(name); }
    bool operator==(const CClassificationTarget&) const = default; // the same names

    void AddName(const Vtl::CUnicodeString& name) { names.insert(name); }

private:
    std::set<Vtl::CUnicodeString> names;
};

// Judges images instead of features.
class CImageClassifier : public IModel {
public:
    using CSample = Vtl::CArray<Vtl::CPtr<Image::IImage>>; // one or more views of one thing, in the model's order

    virtual CClassificationTarget GetTargetAssociatedWith(
        const Vtl::CUnicodeString& name) const = 0; // none: internal error
    // Empties the result; then one quality a sample.
    virtual void EstimateProbability(const Vtl::CArray<CSample>& samples, const CClassificationTarget& target,
        Vtl::CArray<CQuality>& result) const = 0;
};

}
