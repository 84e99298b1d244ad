#pragma once

#include "Platform/Vantle/Module.h"

#include <map>
#include <utility>

// Static objects that enter themselves into a list or a map of the whole process while their module is loaded.

namespace Quillon {

// A counter of ids. All counters of the process can be walked, so that ids may start at 0 again:
//     for (auto* counter = CSelfRegisterListNode::First(); counter != nullptr; counter = counter->Next)
//         counter->Value = 0;
class CSelfRegisterListNode {
public:
    CSelfRegisterListNode();
    ~CSelfRegisterListNode();
    CSelfRegisterListNode(const CSelfRegisterListNode&) = delete;
    CSelfRegisterListNode& operator=(const CSelfRegisterListNode&) = delete;

    // The one made last; null: there is none.
    static CSelfRegisterListNode* First();
    // Counts 0, 1, 2 ...; after the greatest int comes 0 again, for a host may run for years.
    int GenerateId();

    int Value = 0; // the next id
    CSelfRegisterListNode* Next = nullptr;
};

// A value that can be found by its key while this object lives. The first value of a key stays; another one is an error
// that refuses its module.
//
// Who owns V declares the specialisation of GetMap in V's header and defines it in a source file, with the map as a
// static variable inside: so it is there before the first entry, and all modules share it.
template<class K, class V>
class CSelfRegisterMapItem {
public:
    CSelfRegisterMapItem(const K& key, V value) : key(key), value(std::move(value))
    {
        if (!GetMap().emplace(this->key, &this->value).second)
            Vtl::KeepStaticPartError(u"A key was registered twice");
    }
    ~CSelfRegisterMapItem()
    {
        const auto found = GetMap().find(key);
        if (found != GetMap().end() && found->second == &value)
            GetMap().erase(found);
    }
    CSelfRegisterMapItem(const CSelfRegisterMapItem&) = delete;
    CSelfRegisterMapItem& operator=(const CSelfRegisterMapItem&) = delete;

    static std::map<K, const V*>& GetMap();

private:
    const K key;
    const V value;
};

}
