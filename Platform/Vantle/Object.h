#pragma once

#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/Memory.h"

#include <atomic>
#include <memory>
#include <type_traits>
#include <utility>

namespace Vtl {

class CArchive;

class IObject : public CManagedObject { // virtual base of every interface; atomic count
public:
    IObject() = default;
    IObject(const IObject&) {}                           // a copy starts with count 0
    IObject& operator=(const IObject&) { return *this; } // the count stays
    virtual ~IObject();
    virtual void Serialize(CArchive& archive);   // both ways; default: internal error
    virtual void CopyFrom(const IObject& other); // for CopyObject; default: internal error
    void AddRef() const { ++refCount; }
    void Release() const
    {
        if (--refCount == 0)
            delete this;
    }
    int RefCount() const { return refCount; }

private:
    friend bool CallInterlockedWeakIncrement(const IObject&);
    mutable std::atomic<int> refCount = 0;
};
bool CallInterlockedWeakIncrement(const IObject& object); // adds 1 and answers true unless the count is 0

class CFastObject : public CManagedObject { // plain count; also used as a virtual base
public:
    CFastObject() = default;
    CFastObject(const CFastObject&) {}
    CFastObject& operator=(const CFastObject&) { return *this; }
    virtual ~CFastObject() = default;
    void AddRef() const { ++refCount; }
    void Release() const
    {
        if (--refCount == 0)
            delete this;
    }
    int RefCount() const { return refCount; }

private:
    mutable int refCount = 0;
};

template<class T>
class CPtr { // holds one reference; may be null
public:
    CPtr(T* object = nullptr) : object(object)
    {
        if (object)
            object->AddRef();
    }
    CPtr(const CPtr& other) : CPtr(other.object) {}
    CPtr(CPtr&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template<class U>
    requires std::is_convertible_v<U*, T*> CPtr(const CPtr<U>& other) : CPtr(static_cast<U*>(other)) {}
    ~CPtr()
    {
        if (object)
            object->Release();
    }
    CPtr& operator=(CPtr other) noexcept
    {
        std::swap(object, other.object);
        return *this;
    }
    operator T*() const { return object; } // gives tests and comparison by address, too
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        CheckInternal(object != nullptr);
        return *object;
    }

private:
    T* object;
}; // std::hash<CPtr<T>> hashes the address

template<class T>
class CPtrOwner : public std::unique_ptr<T> { // unique_ptr with checked access
public:
    using std::unique_ptr<T>::unique_ptr;
    CPtrOwner(std::unique_ptr<T>&& other) noexcept : std::unique_ptr<T>(std::move(other)) {}
    operator T*() const { return this->get(); }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        CheckInternal(this->get() != nullptr);
        return *this->get();
    }
};

template<class T, class S>
auto CheckedCast(S* object) // T*, const T* from a const object
{
    const auto result = dynamic_cast<std::conditional_t<std::is_const_v<S>, const T, T>*>(object);
    CheckInternal(result != nullptr); // null, or an object of another class
    return result;
}
template<class T, class S>
auto CheckedCast(const CPtr<S>& object)
{
    return CheckedCast<T>(static_cast<S*>(object));
}

void CopyObject(const IObject& from, IObject& to); // calls to.CopyFrom(from); another class: internal error
bool IsEqualBySerialization(const IObject& a, const IObject& b); // both write the same bytes

}
