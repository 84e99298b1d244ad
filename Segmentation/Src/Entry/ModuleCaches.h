#pragma once

#include <span>

namespace Velmora {

// What one engine remembers while analyses run, and forgets afterwards.
struct CModuleCache {
    void (*Create)();
    void (*Destroy)();
    int DestructionRank; // lower ones go first: a cache goes before those that its contents still need
};

// Those of the library, in the order of their creation.
std::span<const CModuleCache> GetModuleCaches();

// Every running analysis has one. The first holder creates the caches and destroys them at its end; an analysis that
// the host starts from within a callback shares them. When a creation fails, no cache is left.
class CModuleCachesHolder {
public:
    explicit CModuleCachesHolder(std::span<const CModuleCache> caches = GetModuleCaches());
    ~CModuleCachesHolder();
    CModuleCachesHolder(const CModuleCachesHolder&) = delete;
    CModuleCachesHolder& operator=(const CModuleCachesHolder&) = delete;

private:
    const std::span<const CModuleCache> caches;
};

}
