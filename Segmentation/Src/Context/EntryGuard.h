#pragma once

#include "Platform/Document/Services.h"

namespace Velmora {

// Every operation that a host calls begins with one: working objects then come from the library's own heap, and what is
// made for the host from the host's manager. Calls may nest, but not overlap in time.
class LibraryEntryGuard {
public:
    LibraryEntryGuard();
    ~LibraryEntryGuard();
    LibraryEntryGuard(const LibraryEntryGuard&) = delete;
    LibraryEntryGuard& operator=(const LibraryEntryGuard&) = delete;

private:
    Vtl::IMemoryManager* const outerBefore;
    const Vtl::CMemoryManagerSwitcher switcher;
};

// The manager that was current when the host called. Switch to it around making what the host keeps.
Vtl::IMemoryManager* GetOuterMemoryManager();

// Tells the host something, if it has given a callback, under its own manager.
void NotifyHost(Corvaine::IProgressCallback* callback, int code, const Vtl::CPtr<Vtl::IObject>& subject = nullptr);

}
