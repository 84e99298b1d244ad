#pragma once

#include "Platform/Vantle/Object.h"

#include <mutex>
#include <thread>
#include <typeinfo>

// The classes of the process whose objects can be created by name. That is how a host reaches a module: it knows only
// the name and the interface.
//
// A module enters its classes with static objects in their source files, so they come and go with the module:
//     const Vtl::CClassRegistrar<CPageParams> registrar(u"Velmora.PageParams");

namespace Vtl {

using TCreateObjectFunction = CPtr<IObject> (*)();

// A name that is taken keeps its class; the newcomer is a static-part error (Module.h).
void RegisterCreateObjectFunction(TCreateObjectFunction create, const std::type_info& type, const CUnicodeString& name);
void UnregisterCreateObjectFunction(const std::type_info& type); // unknown: nothing

// True for a class of a delay-loaded module, too. Creating an object loads the module.
bool IsRegisteredClassName(const CUnicodeString& name);
CPtr<IObject> DoCreateObject(const CUnicodeString& name); // unknown: ERR_UNKNOWN_CLASS

// Never null: an object without the interface I is an internal error.
template<class I>
CPtr<I> CreateObject(const CUnicodeString& name)
{
    return CheckedCast<I>(DoCreateObject(name));
}

// A reference to an object that is known by its address alone. Null if its last one was released: then the object waits
// to be taken off the list on which it was found.
template<class T>
CPtr<T> ShareIfAlive(T* object)
{
    if (!CallInterlockedWeakIncrement(*object))
        return nullptr;
    const CPtr<T> result = object;
    object->Release();
    return result;
}

// While it lives, objects of T can be created by name.
template<class T>
class CClassRegistrar {
public:
    explicit CClassRegistrar(const CUnicodeString& name, TCreateObjectFunction create = createNew)
    {
        RegisterCreateObjectFunction(create, typeid(T), name);
    }
    ~CClassRegistrar() { UnregisterCreateObjectFunction(typeid(T)); }
    CClassRegistrar(const CClassRegistrar&) = delete;
    CClassRegistrar& operator=(const CClassRegistrar&) = delete;

private:
    static CPtr<IObject> createNew() { return new T; }
};

// The same for a class with one instance, shared by all who ask for it while anyone holds it. There are never two, not
// even while one is being destroyed.
template<class T>
class CSharedInstanceClassRegistrar {
public:
    class CInstanceControl;
    explicit CSharedInstanceClassRegistrar(const CUnicodeString& name) : registrar(name, Create) {}
    static CPtr<IObject> Create();

private:
    struct CLastLock;
    static inline std::recursive_mutex lock;            // guards the instance, from before T is made until it is gone
    static inline CInstanceControl* instance = nullptr; // no reference
    const CClassRegistrar<CInstanceControl> registrar;
};

// A base ends after T does, and so does what it holds: the lock that the end of the instance takes.
template<class T>
struct CSharedInstanceClassRegistrar<T>::CLastLock {
    std::unique_lock<std::recursive_mutex> held{lock, std::defer_lock};
};

template<class T>
class CSharedInstanceClassRegistrar<T>::CInstanceControl final : private CLastLock, public T {
public:
    ~CInstanceControl() override
    {
        CLastLock::held.lock();
        instance = nullptr;
    }
};

template<class T>
CPtr<IObject> CSharedInstanceClassRegistrar<T>::Create()
{
    for (;; std::this_thread::yield()) {
        const std::lock_guard guard(lock);
        if (!instance) {
            const CMemoryManagerSwitcher switcher(nullptr); // it may outlive the manager of who asked first
            return instance = new CInstanceControl;
        }
        if (const auto live = ShareIfAlive(instance))
            return live;
        // Another thread has released the last reference and waits for the lock to destroy the instance.
    }
}

}
