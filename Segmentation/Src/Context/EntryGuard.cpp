#include "Context/EntryGuard.h"

namespace Velmora {

static std::recursive_mutex entryLock;
static Vtl::CHeapManager libraryHeap;
static Vtl::IMemoryManager* outerManager = nullptr;

// Notes the host's manager, and returns the one noted before. A call from inside the library leaves it as it was.
static Vtl::IMemoryManager* noteOuterManager()
{
    Vtl::IMemoryManager* const current = Vtl::CMemoryManagerSwitcher::CurrentManager();
    return std::exchange(outerManager, current != &libraryHeap ? current : outerManager);
}

LibraryEntryGuard::LibraryEntryGuard() : lock(entryLock), outerBefore(noteOuterManager()), switcher(&libraryHeap) {}

LibraryEntryGuard::~LibraryEntryGuard()
{
    outerManager = outerBefore;
}

Vtl::IMemoryManager* GetOuterMemoryManager()
{
    return outerManager;
}

void NotifyHost(Corvaine::IProgressCallback* callback, int code, const Vtl::CPtr<Vtl::IObject>& subject)
{
    const Vtl::CMemoryManagerSwitcher hostManager(GetOuterMemoryManager());
    if (callback != nullptr)
        callback->Notify(code, {}, subject);
}

}
