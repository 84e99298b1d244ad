#pragma once

#include "Platform/Vantle/Object.h"

#include <mutex>
#include <typeinfo>

namespace Vtl {

using TCreateObjectFunction = CPtr<IObject> (*)();

void RegisterCreateObjectFunction(TCreateObjectFunction create, const std::type_info& type, const CUnicodeString& name);
void UnregisterCreateObjectFunction(const std::type_info& type); // unknown: nothing
bool IsRegisteredClassName(const CUnicodeString& name);
CPtr<IObject> DoCreateObject(const CUnicodeString& name); // unknown: GenerateCheck(ERR_UNKNOWN_CLASS, name)

template<class I>
CPtr<I> CreateObject(const CUnicodeString& name)
{
    return CheckedCast<I>(DoCreateObject(name));
}

template<class T>
class CClassRegistrar { // T can be created by name while this object lives
public:
    explicit CClassRegistrar(
        const CUnicodeString& name, TCreateObjectFunction create = [] { return CPtr<IObject>(new T); })
    {
        RegisterCreateObjectFunction(create, typeid(T), name);
    }
    ~CClassRegistrar() { UnregisterCreateObjectFunction(typeid(T)); }
};

template<class T>
class CSharedInstanceClassRegistrar { // the same for a class with one shared instance
public:
    class CInstanceControl; // derives from T
    explicit CSharedInstanceClassRegistrar(const CUnicodeString& name) : registrar(name, Create) {}
    static CPtr<IObject> Create();

private:
    static inline std::recursive_mutex lock;            // the registrar lock
    static inline CInstanceControl* instance = nullptr; // no reference
    CClassRegistrar<CInstanceControl> registrar;
};

}
