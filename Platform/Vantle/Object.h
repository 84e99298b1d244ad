#pragma once

#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/Memory.h"

#include <atomic>
#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

namespace Vtl {

class CArchive;

// Counts the references to an object: a new one has none, the first CPtr makes it one, and the last one deletes it.
template<class TCount>
class CCountedObject : public CManagedObject {
public:
    CCountedObject() = default;
    CCountedObject(const CCountedObject&) {} // the references to the original aren't the copy's
    CCountedObject& operator=(const CCountedObject&) { return *this; }
    virtual ~CCountedObject() = default;

    void AddRef() const { ++refCount; }
    void Release() const
    {
        if (--refCount == 0)
            delete this;
    }
    int RefCount() const { return refCount; }

protected:
    mutable TCount refCount = 0;
};

// Virtual base of every interface that passes between a host and the library. Any thread may hold references.
class IObject : public CCountedObject<std::atomic<int>> {
public:
    // Reads or writes the object, as the archive says. A class without an own version can't: internal error.
    virtual void Serialize(CArchive& archive);
    // Takes over the contents of an object of the same class. A class without an own version can't: internal error.
    virtual void CopyFrom(const IObject& other);

private:
    friend bool CallInterlockedWeakIncrement(const IObject&);
};

// Adds a reference and answers true, unless there is none left: then the object is already being deleted.
bool CallInterlockedWeakIncrement(const IObject& object);

// Base of objects that stay within the analysis of one thread. A class has one of the two bases, never both.
class CFastObject : public CCountedObject<int> {};

// Holds one reference to a counted object, or none. Converts to a plain pointer: for tests, comparison by address and
// functions that only borrow the object. To use a null pointer is an internal error.
template<class T>
class CPtr {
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

    operator T*() const { return object; }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        CheckInternal(object != nullptr);
        return *object;
    }

private:
    T* object;
};

// A std::unique_ptr that converts to a plain pointer and checks its use in the same way.
template<class T>
class CPtrOwner : public std::unique_ptr<T> {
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

// The object as a T, or as a const T if it is const. Null or an object of another class is an internal error; where
// that may happen, use dynamic_cast.
template<class T, class S>
auto CheckedCast(S* object)
{
    const auto result = dynamic_cast<std::conditional_t<std::is_const_v<S>, const T, T>*>(object);
    CheckInternal(result != nullptr);
    return result;
}
template<class T, class S>
auto CheckedCast(const CPtr<S>& object)
{
    return CheckedCast<T>(static_cast<S*>(object));
}

// Objects of different classes: internal error.
void CopyObject(const IObject& from, IObject& to);

// True if both write the same bytes into an archive.
bool IsEqualBySerialization(const IObject& a, const IObject& b);

}

template<class T>
struct std::hash<Vtl::CPtr<T>> {
    std::size_t operator()(const Vtl::CPtr<T>& object) const noexcept { return std::hash<T*>()(object); }
};
