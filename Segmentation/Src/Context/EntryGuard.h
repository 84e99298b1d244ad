#pragma once

#include "Platform/Document/Services.h"

#include <mutex>

namespace Velmora {

// Every operation that a host calls begins with one: working objects then come from the library's own heap, and what is
// made for the host from the host's manager. Calls may nest; a call from another thread waits for the end of the first.
class LibraryEntryGuard {
public:
    LibraryEntryGuard();
    ~LibraryEntryGuard();
    LibraryEntryGuard(const LibraryEntryGuard&) = delete;
    LibraryEntryGuard& operator=(const LibraryEntryGuard&) = delete;

private:
    const std::lock_guard<std::recursive_mutex> lock; // what all analyses of the process share is used by one at a time
    Vtl::IMemoryManager* const outerBefore;
    const Vtl::CMemoryManagerSwitcher switcher;
};

// The manager that was current when the host called. Switch to it around making what the host keeps.
Vtl::IMemoryManager* GetOuterMemoryManager();

// Tells the host something, if it has given a callback, under its own manager.
void NotifyHost(Corvaine::IProgressCallback* callback, int code, const Vtl::CPtr<Vtl::IObject>& subject = nullptr);

}
