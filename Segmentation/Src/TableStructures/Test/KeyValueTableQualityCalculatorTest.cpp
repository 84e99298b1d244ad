/*
 * Tests how the quality of key-value tables falls when keys lack values, when keys are badly
 * aligned and when separators of the page disagree with the rows. A drawing supplies the page
 * content, the lines and the structure; the judge helpers wrap them in an area with a fixed gap
 * between keys and values and ask the calculator. Qualities are on a scale where 1024 means that
 * nothing was found wrong.
 */
#include "TableStructures/Quality/KeyValueTableQualityCalculator.h"

#include "TableGrid/Test/DrawnTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// The keys end at x = 40, the values begin at 60.
constexpr CSRect gap(40, 0, 60, 200);

CQuality judge(const CDrawnTable& table, const CTableStructures& tables)
{
    const auto page = Corvaine::IPageObjects::Create(table.Content);
    const auto region = Image::CreateRegion(CSRect(0, 0, 200, 200));
    const CKeyValueArea area{.Page = *page,
        .Region = *region,
        .Lines = *table.Structure->GetLines(),
        .Paragraphs = {},
        .Gap = gap,
        .LineHeight = 10};
    return CKeyValueTableQualityCalculator(area).CalculateQuality(tables);
}
CQuality judge(const CDrawnTable& table)
{
    // The structure starts with the best quality, so that the number tells what the calculator
    // objects to and not what the drawing was rated before. This changes the structure that the
    // table shares.
    table.Structure->SetQuality(CQuality::BestQuality);
    return judge(table, {table.Structure});
}

}

TEST(KeyValueTableQualityCalculator, KeysNeedValues)
{
    // The losses are easier to read as shares of 1024: 614 is six tenths, 819 eight tenths and 921
    // nine tenths.
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        int quality;
    } cases[] = {
        {"keys with values", {"AAAA : BBBB", ".....:.....", "CCCC : DDDD"}, 1024},
        {"two without", {"AAAA :     ", ".....:.....", "CCCC :     "}, 614},
        {"two values without a key", {"AAAA : BBBB", ".....:.....", "     : CCCC", ".....:.....", "     : DDDD"}, 921},
        {"a key that begins four lines below its value",
            {"     : BBBB", "     :     ", "     :     ", "     :     ", "AAAA :     ", ".....:.....", "CCCC : DDDD"},
            819},
        {"a row of three lines with one value",
            {"AAAA : BBBB", "     :     ", "CCCC :     ", "     :     ", "DDDD :     "}, 921},
    };
    for (const auto& [what, drawing, quality] : cases)
        EXPECT_EQ(judge(DrawTable(drawing, TM_KeyValue)), quality) << what;
    // The empty list picks the overload that takes structures. Without a table the quality is 0,
    // however good the page is.
    EXPECT_EQ(judge(DrawTable({"A:B"}), {}), 0) << "no tables";
}

TEST(KeyValueTableQualityCalculator, KeysAlignment)
{
    const auto judgeAlignment = [](const std::vector<std::string>& drawing) {
        return CKeyValueTableQualityCalculator::CalculateKeysAlignmentQuality(*DrawTable(drawing).Structure);
    };
    // The three numbers fit the smaller of the two distances, between left edges or between right
    // edges: 0 pixels cost nothing, 10 cost a sixth of 1024 and 30 cost half.
    EXPECT_EQ(judgeAlignment({"AAAA    :BB", "        :  ", "CCCCCC  :  "}), 1024); // flush left
    EXPECT_EQ(judgeAlignment({"AAAAAA  :BB", "        :  ", "   CCCC :  "}), 853);  // 30 and 10 pixels apart
    EXPECT_EQ(judgeAlignment({"AA      :BB", "        :  ", "   CC   :  "}), 512);  // 30 on both sides
}

TEST(KeyValueTableQualityCalculator, SeparatorsOfThePage)
{
    const auto judgeWith = [](const CSRect& rule) {
        // The table is drawn anew for each rule, so rules don't add up. The separator must be in
        // the content before judge makes the page from it.
        const CDrawnTable table = DrawTable({"AAAA : BBBB", "     :     ", ".....:.....", "CCCC : DDDD"}, TM_KeyValue);
        const bool isVertical = rule.Height() > rule.Width();
        table.Content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rule, isVertical, CQuality::BestQuality));
        return judge(table);
    };
    EXPECT_EQ(judgeWith({80, 0, 82, 20}), 682);  // through a value
    EXPECT_EQ(judgeWith({80, 0, 82, 10}), 1024); // less than half of it
    // The first row reaches down to 25, the middle of the dotted gap. So this rule runs inside the
    // row, below its text, while the next one at 22 to 24 lies in the white between the rows and
    // costs nothing.
    EXPECT_EQ(judgeWith({20, 12, 90, 14}), 512); // across the gap, between rows
    EXPECT_EQ(judgeWith({20, 22, 90, 24}), 1024);
    EXPECT_EQ(judgeWith({42, 9, 64, 11}), 409); // goes on where a key ends
}
