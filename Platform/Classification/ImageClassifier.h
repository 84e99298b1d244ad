#pragma once

#include "Platform/Classification/Classifier.h"
#include "Platform/Image/Image.h"

namespace Velmora {

class CClassificationTarget { // a value
public:
    CClassificationTarget();
    explicit CClassificationTarget(const Vtl::CUnicodeString& name);
    void AddName(const Vtl::CUnicodeString& name); // a target may have several
    bool IsAssociatedWith(const Vtl::CUnicodeString& name) const;
    bool operator==(const CClassificationTarget&) const; // same names
};

class CImageClassifier : public IModel {
public:
    typedef Vtl::CArray<Vtl::CPtr<Image::IImage>> CSample; // the images of one sample, in order
    virtual CClassificationTarget GetTargetAssociatedWith(
        const Vtl::CUnicodeString& name) const = 0; // none: internal error
    virtual void EstimateProbability(const Vtl::CArray<CSample>& samples, const CClassificationTarget&,
        Vtl::CArray<CQuality>& result) const = 0; // one quality a sample
};

}
