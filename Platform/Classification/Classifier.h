#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "Platform/Objects/Quality.h"

// Models judge objects by their features. They are constant, keep nothing from one call to the next and give equal
// answers to equal features. CClassifiersManager has them.
//
//     const auto classifier = CClassifiersManager::GetObject()->GetClassifier(u"EmptyPage", u"EmptyPage");
//     const CObjectFeatures features = CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet());
//     const CQuality quality =
//         classifier->EstimateProbability(features, classifier->GetTargetIndexAssociatedWith(u"Empty"));
//
// Targets go by name: that of an enumeration value is its Vtl::UnicodeStr.

namespace Velmora {

// What a classifier of pairs decides.
enum TPairClassificationTarget : int { PCT_FirstIsBetter = 0, PCT_SecondIsBetter = 1 };

// Kinds of things on a page that models tell apart.
enum TPageObject : int { PO_Picture = 2, PO_Signature = 5, PO_BusinessBlock = 6, PO_Seal = 7 };

struct IModel : virtual Vtl::IObject {};

// Tells which of a few targets an object belongs to.
struct IClassifier : IModel {
    virtual const CFeaturesSet& GetFeaturesSet() const = 0;                                           // what it reads
    virtual int GetTargetIndexAssociatedWith(const Vtl::CUnicodeString& target) const = 0;            // -1: none
    virtual CQuality EstimateProbability(const CObjectFeatures& features, int targetIndex) const = 0; // never undefined
    virtual int Classify(const CObjectFeatures& features) const = 0; // index of the likeliest target
};

// Gives an object a number, by which objects can be ranked.
struct IRegressor : IModel {
    virtual const CFeaturesSet& GetFeaturesSet() const = 0; // what it reads; empty: whatever there is
    virtual double Predict(const CObjectFeatures& features) const = 0;
};

}
