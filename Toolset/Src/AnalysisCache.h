#pragma once

#include "Platform/Vantle/Errors.h"

#include <algorithm>
#include <deque>
#include <optional>

namespace Velmora {

// What an engine remembers while analyses run: entries in the order of adding. Before Create and after Destroy nothing
// is found, and nothing is kept. It is a static object; one analysis runs at a time.
template<class TEntry>
class CAnalysisCache {
public:
    // In turns, else it is an internal error.
    void Create()
    {
        Vtl::CheckInternal(!entries);
        entries.emplace();
    }
    void Destroy()
    {
        Vtl::CheckInternal(entries.has_value());
        // Emptied first: the end of an entry may ask the cache.
        const auto old = std::move(*entries);
        entries.reset();
    }

    // The first entry that the predicate accepts, or null. It stays where it is until the cache goes.
    template<class TPredicate>
    const TEntry* Find(const TPredicate& accepts) const
    {
        if (!entries)
            return nullptr;
        const auto found = std::find_if(entries->begin(), entries->end(), accepts);
        return found != entries->end() ? &*found : nullptr;
    }
    void Add(TEntry entry)
    {
        if (entries)
            entries->push_back(std::move(entry));
    }

private:
    std::optional<std::deque<TEntry>> entries;
};

}
