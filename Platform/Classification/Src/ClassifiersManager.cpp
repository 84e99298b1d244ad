#include "Platform/Classification/ClassifiersManager.h"

#include "Platform/Classification/Src/DefaultModels.h"

namespace Velmora {

CClassifiersManager* CClassifiersManager::GetObject()
{
    // Never deleted: a trained model may come from a module that is gone when the process ends.
    static CClassifiersManager* const manager = new CClassifiersManager;
    return manager;
}

Vtl::CPtr<const IClassifier> CClassifiersManager::GetClassifier(
    const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    return dynamic_cast<const IClassifier*>(findModel(family, name));
}

Vtl::CPtr<const IRegressor> CClassifiersManager::GetRegressor(
    const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    return dynamic_cast<const IRegressor*>(findModel(family, name));
}

const CImageClassifier* CClassifiersManager::GetRleImageClassifier(
    const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    return Vtl::CheckedCast<CImageClassifier>(findModel(family, name));
}

const CObjectsOnImageLocator* CClassifiersManager::GetObjectsOnImageLocator(
    const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    return Vtl::CheckedCast<CObjectsOnImageLocator>(findModel(family, name));
}

void CClassifiersManager::Register(
    const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name, const Vtl::CPtr<const IModel>& model)
{
    Vtl::CheckInternal(model != nullptr);
    models[{family, name}].Add(model);
}

const IModel* CClassifiersManager::findModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name)
{
    const auto found = models.find({family, name});
    if (found != models.end())
        return found->second.back();

    // Defaults are made when first asked for, since they need their features registered, and to stay: the memory
    // manager that is current now may end.
    const Vtl::CMemoryManagerSwitcher switcher(nullptr);
    const Vtl::CPtr<const IModel> model = CreateDefaultModel(family, name);
    if (model)
        Register(family, name, model);
    return model;
}

}
