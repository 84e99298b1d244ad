/*
 * Checks two settings helpers: the lookup of attributes that can be forced on or off by stored
 * settings, and a table of named values whose end is marked by an entry without a name.
 */
#include "Toolset/Src/Settings/AttributesRegistryData.h"
#include "Toolset/Src/Settings/EnumItemsTable.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(AttributesRegistryData, DecidesOnlyWhatIsSet)
{
    static const char16_t section[] = u"Tests\\Attributes";
    const CAttributesRegistryData empty(section);
    CAttributesRegistryData registry(section);
    registry.Add(40, u"Other");
    registry.Add(7, u"Attribute");
    // A setting under another number, which must not leak into the answers for unknown numbers or
    // for number 7.
    Vtl::CSetup::SetString(section, u"Other", u"True");

    // Just True and False decide. For an unknown number, an empty text or Default, the answer is
    // what the caller passed in, hence two expectations per row.
    const struct {
        const char* What;
        const CAttributesRegistryData& Registry;
        int Number;
        const char16_t* Text;
        bool IfNotWanted, IfWanted;
    } cases[] = {
        {"empty registry", empty, 7, u"True", false, true},
        {"unknown number", registry, 1, u"True", false, true},
        {"unset", registry, 7, u"", false, true},
        {"left to the caller", registry, 7, u"Default", false, true},
        {"set to true", registry, 7, u"True", true, true},
        {"set to false", registry, 7, u"False", false, false},
    };
    for (const auto& [what, asked, number, text, ifNotWanted, ifWanted] : cases) {
        SCOPED_TRACE(what);
        Vtl::CSetup::SetString(section, u"Attribute", text);
        EXPECT_EQ(asked.GetAttribute(number, false), ifNotWanted);
        EXPECT_EQ(asked.GetAttribute(number, true), ifWanted);
    }
}

TEST(EnumItemsTable, KeepsItsNamesAndStaysTerminated)
{
    CEnumItemsTable table;
    // Even an empty table has its end mark, so a reader needs no count.
    EXPECT_EQ(table.GetItems()->Name, nullptr);

    const Vtl::CEnumItem expected[] = {{0, u"Default"}, {1, u"True"}, {2, u"False"}, {9, u"A name of many letters"}};
    // The string is a temporary that is gone after this statement, so the table has to keep the
    // characters itself.
    for (const auto& [value, name] : expected)
        table.Add(value, Vtl::CUnicodeString(name));
    const CEnumItemsTable moved = std::move(table);
    CEnumItemsTable other; // takes the memory that the first one gave back
    for (const auto& [value, name] : expected)
        other.Add(value, u"Other");
    const Vtl::CEnumItem* item = moved.GetItems();
    for (const auto& [value, name] : expected) {
        // Stops at an early end mark, since walking on would read past the table.
        ASSERT_NE(item->Name, nullptr);
        EXPECT_EQ(item->Value, value);
        EXPECT_EQ(Vtl::CUnicodeString(item->Name), name);
        ++item;
    }
    EXPECT_EQ(item->Name, nullptr);
}
