#include "Platform/Vantle/Memory.h"

#include "Platform/Vantle/Errors.h"

#include <new>
#include <utility>

namespace Vtl {

namespace {

thread_local IMemoryManager* current = nullptr; // null: the default manager

// Stands before each block.
struct alignas(16) CBlockHead {
    IMemoryManager* manager;
    std::size_t size; // with the head
};
static_assert(sizeof(CBlockHead) == 16);

}

CMemoryManagerSwitcher::CMemoryManagerSwitcher(IMemoryManager* manager) : previous(std::exchange(current, manager)) {}

CMemoryManagerSwitcher::~CMemoryManagerSwitcher()
{
    current = previous;
}

IMemoryManager* CMemoryManagerSwitcher::CurrentManager()
{
    return current ? current : DefaultManager();
}

IMemoryManager* CMemoryManagerSwitcher::DefaultManager()
{
    return std::pmr::new_delete_resource();
}

void* doAlloc(std::size_t size)
{
    IMemoryManager* manager = CMemoryManagerSwitcher::CurrentManager();
    IMemoryManager* const defaultManager = CMemoryManagerSwitcher::DefaultManager();
    if (manager->is_equal(*defaultManager))
        manager = defaultManager; // the block may outlive the other one
    size += sizeof(CBlockHead);
    try {
        return new (manager->allocate(size, alignof(CBlockHead))) CBlockHead{manager, size} + 1;
    } catch (const std::bad_alloc&) {
        ThrowMemoryException();
    }
}

void doFree(void* block) noexcept
{
    if (!block)
        return;
    CBlockHead* const head = static_cast<CBlockHead*>(block) - 1;
    head->manager->deallocate(head, head->size, alignof(CBlockHead));
}

void* CHeapManager::do_allocate(std::size_t size, std::size_t alignment)
{
    return CMemoryManagerSwitcher::DefaultManager()->allocate(size, alignment);
}

void CHeapManager::do_deallocate(void* block, std::size_t size, std::size_t alignment)
{
    CMemoryManagerSwitcher::DefaultManager()->deallocate(block, size, alignment);
}

bool CHeapManager::do_is_equal(const IMemoryManager& other) const noexcept
{
    return this == &other || &other == CMemoryManagerSwitcher::DefaultManager();
}

}
