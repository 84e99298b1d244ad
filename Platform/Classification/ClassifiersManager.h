#pragma once

#include "Platform/Classification/Classifier.h"
#include "Platform/Classification/ImageClassifier.h"
#include "Platform/Classification/ObjectsLocator.h"

#include <map>
#include <utility>

namespace Velmora {

// Has the models of the whole process, by family and name. There is a default for each that the analysis asks for: a
// rule in code. A host may put a trained model in its place, before it has a page analysed.
class CClassifiersManager {
public:
    static CClassifiersManager* GetObject(); // the one manager

    // Null: there is no such classifier or regressor.
    Vtl::CPtr<const IClassifier> GetClassifier(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    Vtl::CPtr<const IRegressor> GetRegressor(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    // Never null: it is an internal error if there is none. The manager keeps them for good.
    const CImageClassifier* GetRleImageClassifier(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);
    const CObjectsOnImageLocator* GetObjectsOnImageLocator(
        const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);

    void Register(
        const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name, const Vtl::CPtr<const IModel>& model);

private:
    CClassifiersManager() = default;
    const IModel* findModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);

    // The last one counts. Those that it replaced stay, for others may hold plain pointers to them.
    std::map<std::pair<Vtl::CUnicodeString, Vtl::CUnicodeString>, Vtl::CArray<Vtl::CPtr<const IModel>>> models;
};

}
