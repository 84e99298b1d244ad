#include "Platform/Vantle/EnumItem.h"

#include "Platform/Vantle/Errors.h"

namespace Vtl {

CUnicodeString GetEnumItemName(int value, const CEnumItem* items)
{
    while (items->Name && items->Value != value)
        ++items;
    CheckInternal(items->Name != nullptr);
    return items->Name;
}

bool FindEnumItem(const CUnicodeString& name, const CEnumItem* items, int& value)
{
    while (items->Name && !IsEqualNoCase(items->Name, name))
        ++items;
    if (!items->Name)
        return false;
    value = items->Value;
    return true;
}

}
