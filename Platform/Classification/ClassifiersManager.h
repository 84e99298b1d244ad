#pragma once

#include "Platform/Classification/Classifier.h"
#include "Platform/Classification/ImageClassifier.h"
#include "Platform/Classification/ObjectsLocator.h"

namespace Velmora {

class CClassifiersManager {
public:
    static CClassifiersManager* GetObject(); // the one manager, never null. Also called GetObjectW
    Vtl::CPtr<const IClassifier> GetClassifier(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    Vtl::CPtr<const IRegressor> GetRegressor(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    const CImageClassifier* GetRleImageClassifier(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    const CObjectsOnImageLocator* GetObjectsOnImageLocator(
        const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);

    // a trained model takes the place of the default with this family and name.
    void Register(
        const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name, const Vtl::CPtr<const IModel>& model);
};

}
