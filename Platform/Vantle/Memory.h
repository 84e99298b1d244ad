#pragma once

#include <cstddef>
#include <memory_resource>

namespace Vtl {

using IMemoryManager = std::pmr::memory_resource;

// Makes a memory manager current on this thread until the switcher's own end. Objects of CManagedObject classes come
// from the current manager, so that a host gets its results from the manager it chose. All else (containers, texts,
// plain records) lies on the C++ heap.
class CMemoryManagerSwitcher {
public:
    explicit CMemoryManagerSwitcher(IMemoryManager* manager); // null: the default manager
    ~CMemoryManagerSwitcher();                                // restores the previous one
    CMemoryManagerSwitcher(const CMemoryManagerSwitcher&) = delete;
    CMemoryManagerSwitcher& operator=(const CMemoryManagerSwitcher&) = delete;

    static IMemoryManager* CurrentManager(); // never null
    static IMemoryManager* DefaultManager(); // the C++ heap

private:
    IMemoryManager* const previous;
};

// A block from the current manager, aligned to 16 bytes. It knows its manager: doFree gives it back there, whatever
// manager is current by then, and does nothing for null.
void* doAlloc(std::size_t size);
void doFree(void* block) noexcept;

// The C++ heap under an identity of its own: current while the library works, it tells a host's call from a nested one.
// Blocks may outlive it, and ending the heap frees nothing that is in use: owners alone release.
class CHeapManager : public IMemoryManager {
private:
    void* do_allocate(std::size_t size, std::size_t alignment) override;
    void do_deallocate(void* block, std::size_t size, std::size_t alignment) override;
    bool do_is_equal(const IMemoryManager& other) const noexcept override;
};

// For many small objects that go together: frees nothing before its own end, and then everything. The objects must be
// destroyed by then. Keep it current only around the `new` of such an object.
class CStackManager : public std::pmr::monotonic_buffer_resource {
public:
    // The size of the first block that it takes from the heap, in bytes; the next ones are larger.
    explicit CStackManager(std::size_t blockSize)
        : monotonic_buffer_resource(blockSize, CMemoryManagerSwitcher::DefaultManager())
    {
    }
};

// Base of the classes whose objects lie in the manager that is current at their `new`.
class CManagedObject {
public:
    static void* operator new(std::size_t size) { return doAlloc(size); }
    static void* operator new(std::size_t, void* place) noexcept { return place; }
    static void operator delete(void* block) noexcept { doFree(block); }
};

}
