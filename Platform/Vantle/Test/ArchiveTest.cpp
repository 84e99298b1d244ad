/*
 * Checks that what a CArchive writes into a stream is read back unchanged, and that cut, damaged
 * or misdirected data ends in ERR_BAD_ARCHIVE. The helpers store and load must name the same
 * fields in the same order, because the data is read in the order it was written.
 */
#include "Platform/Vantle/Archive.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Vtl;

namespace {

// One of everything that an archive can hold, at its limits.
struct CRecord {
    int version = 3;
    int number = INT_MIN;
    unsigned bits = 0x89ABCDEF;
    // Values around the limits of a signed byte and of int.
    std::vector<int> smallValues = {0, -1, 127, -127, 128, -128, INT_MAX, INT_MIN};
    // Four UTF-16 units, as the last character takes a surrogate pair.
    CUnicodeString shortText = u"\u00E9\uFFFF\U0001F600";
    CUnicodeString longText = CUnicodeString(200, u'x');
    bool operator==(const CRecord&) const = default;
};

std::string store(const CRecord& record)
{
    std::ostringstream stream;
    CArchive archive(stream, u"test");
    EXPECT_EQ(archive.SerializeVersion(record.version), record.version);
    archive << record.number << record.bits;
    for (const int value : record.smallValues)
        archive.WriteSmallValue(value);
    archive << record.shortText << record.longText;
    return stream.str();
}

CRecord load(const std::string& data)
{
    std::istringstream stream(data);
    CArchive archive(stream, u"test");
    // When loading, the version has to come from the data. 99 differs from the stored 3, so
    // handing back the argument would fail the comparison.
    CRecord record{.version = archive.SerializeVersion(99)};
    archive >> record.number >> record.bits;
    // The number of values isn't stored. The loop relies on the defaults of a new record having as
    // many as the stored one.
    for (int& value : record.smallValues)
        value = archive.ReadSmallValue();
    archive >> record.shortText >> record.longText;
    return record;
}

}

TEST(Archive, WhatIsStoredIsLoaded)
{
    const CRecord record;
    EXPECT_EQ(load(store(record)), record);
}

TEST(Archive, NumbersAreLittleEndian)
{
    std::ostringstream stream;
    CArchive(stream, u"test") << 0x01020304;
    EXPECT_EQ(stream.str(), "\4\3\2\1");
}

TEST(Archive, DataCutOffAnywhereIsBad)
{
    const std::string data = store(CRecord());
    // Tries every shorter beginning, the empty one included; only the complete data is left out.
    for (std::size_t size = 0; size < data.size(); ++size)
        EXPECT_EQ(ThrownError([&] { load(data.substr(0, size)); }), "ERR_BAD_ARCHIVE") << size;
}

TEST(Archive, DamagedTextLengthsAreBad)
{
    for (const int length : {-1, INT_MIN, INT_MAX}) {
        std::stringstream stream;
        // A stringstream is both an input and an output stream, so a reference to one of its bases
        // settles which constructor is meant.
        std::ostream& output = stream;
        CArchive(output, u"test").WriteSmallValue(length);
        stream << "some text";
        std::istream& input = stream;
        CUnicodeString text;
        EXPECT_EQ(ThrownError([&] { CArchive(input, u"test") >> text; }), "ERR_BAD_ARCHIVE") << length;
    }
}

TEST(Archive, TheWrongDirectionIsBad)
{
    std::istringstream input("1234");
    EXPECT_EQ(ThrownError([&] { CArchive(input, u"test") << 1; }), "ERR_BAD_ARCHIVE");
    std::ostringstream output;
    int value = 0;
    EXPECT_EQ(ThrownError([&] { CArchive(output, u"test") >> value; }), "ERR_BAD_ARCHIVE");
}
