#include "Context/EntryGuard.h"

namespace Velmora {

static Vtl::CHeapManager libraryHeap;
static int nestingCount = 0;
static Vtl::IMemoryManager* outerManager = nullptr;

// Notes the host's manager, and returns the one noted before. A call from inside the library leaves it as it was.
static Vtl::IMemoryManager* enter()
{
    if (nestingCount++ == 0)
        libraryHeap.Create(1);
    Vtl::IMemoryManager* const current = Vtl::CMemoryManagerSwitcher::CurrentManager();
    return std::exchange(outerManager, current != &libraryHeap ? current : outerManager);
}

LibraryEntryGuard::LibraryEntryGuard() : outerBefore(enter()), switcher(&libraryHeap) {}

LibraryEntryGuard::~LibraryEntryGuard()
{
    outerManager = outerBefore;
    if (--nestingCount == 0)
        libraryHeap.Destroy(true);
}

Vtl::IMemoryManager* GetOuterMemoryManager()
{
    return outerManager;
}

}
