/*
 * Holds one module-wide list of slots and finds a generator's slot by a linear search with
 * IsEqualTo. The list exists only between CreateModuleCache and DestroyModuleCache; outside that
 * span the caller gets an empty weak pointer.
 */
#include "Models/DocumentModelGeneratorCache.h"

#include <optional>
#include <typeinfo>

namespace Velmora {

static std::optional<Vtl::CArray<std::shared_ptr<CGeneratorCacheSlot>>> slots;

void CDocumentModelGeneratorCache::CreateModuleCache()
{
    Vtl::CheckInternal(!slots);
    slots.emplace();
}

void CDocumentModelGeneratorCache::DestroyModuleCache()
{
    Vtl::CheckInternal(slots.has_value());
    slots.reset();
}

std::weak_ptr<CGeneratorCacheSlot> CDocumentModelGeneratorCache::FindOrAddSlot(CDocumentModelGenerator& generator)
{
    if (!slots)
        return {};
    for (const auto& slot : *slots) {
        const CDocumentModelGenerator& owner = *slot->Owner;
        if (generator.IsEqualTo(owner)) {
            // IsEqualTo is virtual: an override that matched another class would have the wrong
            // model's instances replayed.
            Vtl::CheckInternal(typeid(generator) == typeid(owner));
            return slot;
        }
    }
    Vtl::CheckInternal(generator.RefCount() > 0); // else the end of the cache would delete it
    slots->Add(std::make_shared<CGeneratorCacheSlot>(CGeneratorCacheSlot{.Owner = &generator}));
    return slots->back();
}

}
