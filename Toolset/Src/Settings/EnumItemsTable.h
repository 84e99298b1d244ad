#pragma once

#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/EnumItem.h"

#include <deque>

namespace Velmora {

// A table of named values that owns its names and always ends as such tables do.
class CEnumItemsTable {
public:
    CEnumItemsTable() = default;
    CEnumItemsTable(CEnumItemsTable&&) = default; // a copy's items would point to the names of this one

    void Add(int value, const Vtl::CUnicodeString& name)
    {
        names.push_back(name);
        items.insert(items.end() - 1, {value, names.back().c_str()});
    }
    // In the order of adding. Adding another one moves them.
    const Vtl::CEnumItem* GetItems() const { return items.data(); }

private:
    std::deque<Vtl::CUnicodeString> names; // the items point to their characters
    Vtl::CArray<Vtl::CEnumItem> items{{0, nullptr}};
};

}
