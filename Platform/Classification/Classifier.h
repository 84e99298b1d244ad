#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "Platform/Objects/Quality.h"

namespace Velmora {

enum TPairClassificationTarget : int { PCT_FirstIsBetter = 0, PCT_SecondIsBetter = 1 };         // enumerators ours
enum TPageObject : int { PO_Picture = 2, PO_Signature = 5, PO_BusinessBlock = 6, PO_Seal = 7 }; // enumerators ours

struct IModel : virtual Vtl::IObject {}; // whatever the manager can hold

struct IClassifier : IModel {
    virtual const CFeaturesSet& GetFeaturesSet() const = 0;
    virtual int GetTargetIndexAssociatedWith(const Vtl::CUnicodeString& target) const = 0;   // -1: none
    virtual CQuality EstimateProbability(const CObjectFeatures&, int targetIndex) const = 0; // 0..1024, never undefined
    virtual int Classify(const CObjectFeatures&) const = 0; // index of the likeliest target
};

struct IRegressor : IModel {
    virtual const CFeaturesSet& GetFeaturesSet() const = 0;
    virtual double Predict(const CObjectFeatures&) const = 0;
};

}
