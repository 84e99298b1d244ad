#pragma once

#include "Models/DocumentModelGenerator.h"

#include <memory>

namespace Velmora {

// What generators that are equal to each other have in common: the first of them computes, and all read its instances,
// each at its own pace.
struct CGeneratorCacheSlot {
    // An instance, and what its generator answered just before it.
    struct CEntry {
        Vtl::CPtr<CDocumentModelInstance> Instance;
        CQuality Bound;
        bool IsExclusive = false;
    };

    Vtl::CPtr<CDocumentModelGenerator> Owner;
    Vtl::CArray<CEntry> Entries = {};
};

// Nested analyses often ask the same model about the same region. While the cache exists, that is computed only once.
// It keeps generators, their instances and so the page alive until it is destroyed. One analysis runs at a time.
class CDocumentModelGeneratorCache {
public:
    // In pairs, around an analysis.
    static void CreateModuleCache();
    static void DestroyModuleCache();

    // The slot of the first generator that this one is equal to, else a new one that it owns. The slot ends with the
    // cache; without a cache there is none.
    static std::weak_ptr<CGeneratorCacheSlot> FindOrAddSlot(CDocumentModelGenerator& generator);
};

}
