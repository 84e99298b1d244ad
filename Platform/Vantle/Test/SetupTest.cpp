/*
 * Checks the settings read from a file of sections and keys, and the lookup of enumeration values
 * by name. The Setup suite writes one file, points VANTLE_SETUP to it and forces the reading
 * before its first test; from then on the file is gone and the tests share what the process keeps.
 * SetString changes that shared state, so the test of changes uses a section of its own.
 */
#include "Platform/Vantle/Setup.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

using namespace Vtl;

namespace {

// The null name ends the list. Red and red differ only in case, which shows which of two matches
// wins: the first, 3.
const CEnumItem colors[] = {{0, u"Default"}, {3, u"Red"}, {4, u"Blue"}, {5, u"red"}, {0, nullptr}};

// The settings are read at the process's first question, which is one of these tests.
class Setup : public testing::Test {
protected:
    static void SetUpTestSuite()
    {
        const std::string path = testing::TempDir() + "SetupTest.ini";
        // The temporary stream is closed at the end of this statement, so the whole text is
        // written before it is read.
        std::ofstream(path) << "No.section=0\n"
                               "[Test\\Page]\n"
                               "; a line without any meaning\n"
                               "\n"
                               "Color=blue\n"
                               "Formula=a=b\n"
                               "Name=\xC3\xA9\n"
                               "Width=12\n"
                               "Height=12px\n"
                               "IsBig=True\n"
                               "[Test\\Table]\r\n"
                               "Height=14\r\n"
                               "Width=13";
        setenv("VANTLE_SETUP", path.c_str(), 1);
        // Forces the reading: the variable must be set before it, and the file may go only after
        // it.
        CSetup::GetString({}, {});
        std::filesystem::remove(path);
    }
};

}

TEST(EnumItem, NamesAndValues)
{
    EXPECT_EQ(GetEnumItemName(4, colors), u"Blue");
    EXPECT_EQ(ThrownError([] { GetEnumItemName(6, colors); }), "InternalError");

    int value = 9;
    EXPECT_FALSE(FindEnumItem(u"Green", colors, value));
    EXPECT_FALSE(FindEnumItem(u"", colors, value));
    EXPECT_EQ(value, 9);
    EXPECT_TRUE(FindEnumItem(u"RED", colors, value));
    EXPECT_EQ(value, 3);
}

TEST_F(Setup, TheFileIsRead)
{
    EXPECT_EQ(CSetup::GetString(u"Test\\Page", u"Formula"), u"a=b");
    EXPECT_EQ(CSetup::GetString(u"Test\\Page", u"Name"), u"\u00E9");
    EXPECT_EQ(CSetup::GetString(u"Test\\Page", u"Width"), u"12");
    EXPECT_EQ(CSetup::GetString(u"Test\\Table", u"Width"), u"13");
    EXPECT_EQ(CSetup::GetString(u"Test\\Table", u"Height"), u"14");
    // A missing key gives an empty text, even though Test\Page has a Name.
    EXPECT_EQ(CSetup::GetString(u"Test\\Table", u"Name"), u"");
}

TEST_F(Setup, UnreadableSettingsGiveTheDefault)
{
    EXPECT_EQ(CCacheSetup<int>(u"Test\\Page", u"Width", 5).GetValue(), 12);
    EXPECT_EQ(CCacheSetup<int>(u"Test\\Page", u"Height", 5).GetValue(), 5);
    EXPECT_EQ(CCacheSetup<int>(u"Test\\Page", u"Depth", 5).GetValue(), 5);
    EXPECT_TRUE(CCacheSetup<bool>(u"Test\\Page", u"IsBig", false).GetValue());
    // 12 is no boolean, and for the last check it is neither a name nor a value in colors, so both
    // give their default.
    EXPECT_TRUE(CCacheSetup<bool>(u"Test\\Page", u"Width", true).GetValue());
    EXPECT_EQ(CCacheSetupEnum(u"Test\\Page", u"Color", colors, 3).GetValue(), 4);
    EXPECT_EQ(CCacheSetupEnum(u"Test\\Page", u"Width", colors, 3).GetValue(), 3);
}

TEST_F(Setup, AChangeCountsAtOnceOnlyForEnumerations)
{
    CSetup::SetString(u"Test", u"Changed", u"1");
    CCacheSetup<int> number(u"Test", u"Changed", 0);
    const CCacheSetupEnum color(u"Test", u"Changed", colors, 0);
    EXPECT_EQ(number.GetValue(), 1);
    EXPECT_EQ(color.GetValue(), 0);

    // Blue is no number: reading again would give the default 0, so the 1 below shows that the
    // first value was kept.
    CSetup::SetString(u"Test", u"Changed", u"Blue");
    EXPECT_EQ(number.GetValue(), 1);
    EXPECT_EQ(color.GetValue(), 4);
}
