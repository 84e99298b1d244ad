#pragma once

#include <cstddef>
#include <memory_resource>

namespace Vtl {

using IMemoryManager = std::pmr::memory_resource;

class CMemoryManagerSwitcher { // current on this thread until its own end
public:
    explicit CMemoryManagerSwitcher(IMemoryManager* manager); // null: the default manager
    ~CMemoryManagerSwitcher();                                // restores the previous one
    CMemoryManagerSwitcher(const CMemoryManagerSwitcher&) = delete;
    CMemoryManagerSwitcher& operator=(const CMemoryManagerSwitcher&) = delete;
    static IMemoryManager* CurrentManager(); // never null
    static IMemoryManager* DefaultManager(); // std::pmr::new_delete_resource()
private:
    IMemoryManager* previous;
};

void* doAlloc(std::size_t size);   // from the current manager, aligned to 16 bytes
void doFree(void* block) noexcept; // to the manager that made it; null: nothing

class CHeapManager : public IMemoryManager { // the C++ heap under an identity of its own
public:
    void Create(int) {}
    void Destroy(bool) {} // what is still in use stays valid
private:
    void* do_allocate(std::size_t size, std::size_t alignment) override;
    void do_deallocate(void* block, std::size_t size, std::size_t alignment) override;
    bool do_is_equal(const IMemoryManager& other) const noexcept override; // itself and the default manager
};

class CStackManager : public std::pmr::monotonic_buffer_resource { // frees everything, but only at its own end
public:
    explicit CStackManager(std::size_t blockSize)
        : monotonic_buffer_resource(blockSize, CMemoryManagerSwitcher::DefaultManager())
    {
    }
};

class CManagedObject { // objects of derived classes lie in the current manager
public:
    static void* operator new(std::size_t size) { return doAlloc(size); }
    static void* operator new(std::size_t, void* place) noexcept { return place; }
    static void operator delete(void* block) noexcept { doFree(block); }
};

}
