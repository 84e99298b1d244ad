/*
 * Draws forms of keys and values and checks into how many tables, and of how many rows, the
 * key-value model divides them. The cases are compared by row counts alone, gathered over all
 * instances, so an empty list means that no table was read. The last test also looks at the
 * picture, which has to be an incut and not part of a table.
 */
#include "BusinessPages/KeyValue/KeyValuePageGenerator.h"
#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::MakeContext;
using ::Test::Read;

namespace {

constexpr double lineSpacing = 20, valuesLeft = 160; // points

// Pairs of a key and a value, one below the other.
void drawPairs(CCanvas& page, double baseLine, int count, const char* mark = "")
{
    const char* const keys[] = {"Surname", "Born", "School", "Trade", "Parish"};
    for (int i = 0; i < count; ++i) {
        page.DrawText(40, baseLine + i * lineSpacing, std::string(keys[i % 5]) + mark);
        page.DrawText(valuesLeft, baseLine + i * lineSpacing, "The clerk had written it down with care");
    }
}

// The rows of each table; none: the page isn't read so.
std::vector<int> getRows(const CDocumentModelInstances& instances)
{
    std::vector<int> rows;
    for (const auto& instance : instances) {
        // The cast to a reference throws if the instance is of another class, which fails the
        // test.
        for (const CTableStructure* table : dynamic_cast<const CKeyValuePageInstance&>(*instance).GetTableStructures())
            rows.push_back(table->GetRowsCount());
    }
    return rows;
}

}

TEST(KeyValueModel, ReadsTablesBetweenOtherTexts)
{
    // The long key ends 4 points before the values, which leaves almost no gap in its row. That
    // row stands at 180, just between pairs that end at 160 and go on at 200. Without colons it
    // belongs to neither table, which gives 6 and 6; with colons all rows stay together, 6 + 1 + 6
    // = 13.
    const std::string longKey = "Name of the mother or guardian";
    const struct {
        const char* What;
        std::function<void(CCanvas&)> Draw;
        std::vector<int> Rows;
    } cases[] = {
        {"a form", [](CCanvas& page) { drawPairs(page, 60, 12); }, {12}},
        {"text between two forms",
            [](CCanvas& page) {
                drawPairs(page, 60, 6);
                page.DrawColumn(40, 400, 200, 4, 13);
                drawPairs(page, 280, 6);
            },
            {6, 6}},
        {"text", [](CCanvas& page) { page.DrawColumn(40, 400, 60, 24, 13); }, {}},
        {"a long key runs into its value",
            [&](CCanvas& page) {
                drawPairs(page, 60, 6);
                page.DrawText(valuesLeft - 4 - page.MeasureText(longKey), 180, longKey);
                page.DrawText(valuesLeft, 180, "The clerk had written it down with care");
                drawPairs(page, 200, 6);
            },
            {6, 6}},
        {"keys with colons may do so",
            [&](CCanvas& page) {
                drawPairs(page, 60, 6, ":");
                page.DrawText(valuesLeft - 4 - page.MeasureText(longKey + ":"), 180, longKey + ":");
                page.DrawText(valuesLeft, 180, "The clerk had written it down with care");
                drawPairs(page, 200, 6, ":");
            },
            {13}},
    };
    for (const auto& [what, draw, rows] : cases) {
        CCanvas canvas(440, 460, 150);
        draw(canvas);
        EXPECT_EQ(getRows(Read<CKeyValuePageGenerator>(MakeContext(canvas))), rows) << what;
    }
}

TEST(KeyValueModel, ReadsAPictureBesideTheTextOnItsOwn)
{
    CCanvas canvas(550, 460, 150);
    // Sixteen rows stand at 60 to 360. The frame reaches down to 170, so the six rows up to 160
    // are beside it and the ten from 180 on are below.
    drawPairs(canvas, 60, 16);
    canvas.DrawFrame(420, 50, 510, 170);
    canvas.Paint(425, 55, 505, 165, [](double x, double y) { return std::hypot(x - 0.5, y - 0.5) < 0.5 ? 255 : 0; });
    const auto instances = Read<CKeyValuePageGenerator>(MakeContext(canvas));
    EXPECT_EQ(getRows(instances), std::vector({6, 10})); // beside the picture, and below it
    // Checked before the first instance is used, as is the number of incuts below.
    ASSERT_EQ(instances.Size(), 1);
    const auto& incuts = dynamic_cast<const CKeyValuePageInstance&>(*instances[0]).GetIncuts();
    ASSERT_EQ(incuts.Size(), 1);
    EXPECT_TRUE(incuts[0].Incut.IsRight());
    EXPECT_EQ(CollectInstanceObjectsOfType(*instances[0], DMOT_Picture).Size(), 1);
}
