/*
 * Keeps numbered settings with three states and turns each into a yes or no when asked. Numbers
 * and settings are parallel arrays, so Add must extend both together, and the position of a number
 * finds its setting.
 */
#include "Toolset/Src/Settings/AttributesRegistryData.h"

#include "Toolset/Src/Settings/EnumItemsTable.h"

namespace Velmora {

enum TAttributeState { AS_Default = -1, AS_False, AS_True };

// Made when first needed, as registries are static objects of other files.
static const Vtl::CEnumItem* getStateNames()
{
    // Filled completely before its items are handed out, because adding would move them; later
    // calls return the same table.
    static const CEnumItemsTable names = [] {
        CEnumItemsTable result;
        result.Add(AS_Default, u"Default");
        result.Add(AS_True, u"True");
        result.Add(AS_False, u"False");
        return result;
    }();
    return names.GetItems();
}

CAttributesRegistryData::CAttributesRegistryData(const Vtl::CUnicodeString& name) : name(name) {}

void CAttributesRegistryData::Add(int number, const Vtl::CUnicodeString& attribute)
{
    numbers.Add(number);
    settings.emplace_back(name, attribute, getStateNames(), AS_Default);
}

bool CAttributesRegistryData::GetAttribute(int number, bool defaultValue) const
{
    // If a number was added twice, the first setting counts.
    const auto found = std::ranges::find(numbers, number);
    const int state = found == numbers.end() ? AS_Default : settings[found - numbers.begin()].GetValue();
    return state == AS_Default ? defaultValue : state == AS_True;
}

}
