#include "Platform/Vantle/Registry.h"

#include "Platform/Vantle/Module.h"

#include <map>

namespace Vtl {

namespace {

struct CRegisteredClass {
    TCreateObjectFunction create;
    const std::type_info* type;
};

// The lock is never held while a creator runs or a module is loaded: both may come back here from other threads.
struct CRegistry {
    std::recursive_mutex lock;
    std::map<CUnicodeString, CRegisteredClass> classes;
    std::map<CUnicodeString, std::filesystem::path> delayLoadedModules; // by class name
};

// Made by the first static object that registers a class, so it outlives them all.
CRegistry& registry()
{
    static CRegistry result;
    return result;
}

TCreateObjectFunction findCreator(const CUnicodeString& name)
{
    const std::lock_guard guard(registry().lock);
    const auto found = registry().classes.find(name);
    return found == registry().classes.end() ? nullptr : found->second.create;
}

std::filesystem::path findDelayLoadedModule(const CUnicodeString& className)
{
    const std::lock_guard guard(registry().lock);
    const auto found = registry().delayLoadedModules.find(className);
    return found == registry().delayLoadedModules.end() ? std::filesystem::path() : found->second;
}

}

void RegisterCreateObjectFunction(TCreateObjectFunction create, const std::type_info& type, const CUnicodeString& name)
{
    const std::lock_guard guard(registry().lock);
    if (!registry().classes.try_emplace(name, create, &type).second)
        KeepStaticPartError(u"Class registered twice: " + name);
}

void UnregisterCreateObjectFunction(const std::type_info& type)
{
    // Addresses, since equal types aren't enough: a second copy of a module, refused, must not take out the first
    // one's.
    const std::lock_guard guard(registry().lock);
    std::erase_if(registry().classes, [&type](const auto& entry) { return entry.second.type == &type; });
}

void RegisterDelayLoadedObjectModule(const CUnicodeString& className, const std::filesystem::path& path)
{
    const std::lock_guard guard(registry().lock);
    registry().delayLoadedModules[className] = path;
}

bool IsRegisteredClassName(const CUnicodeString& name)
{
    return findCreator(name) || !findDelayLoadedModule(name).empty();
}

CPtr<IObject> DoCreateObject(const CUnicodeString& name)
{
    TCreateObjectFunction create = findCreator(name);
    if (!create) {
        const std::filesystem::path module = findDelayLoadedModule(name);
        if (!module.empty()) {
            LoadModule(module);
            create = findCreator(name);
        }
    }
    if (!create)
        GenerateCheck(ERR_UNKNOWN_CLASS, name);
    return create();
}

}
