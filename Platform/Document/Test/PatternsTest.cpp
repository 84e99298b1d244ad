#include "Platform/Document/Src/PageObjects/Leaders.h"
#include "Platform/Document/Src/PageObjects/Textures.h"
#include "Platform/Document/Test/DrawnInk.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace PageObjects;
using Test::CInkPage;

using CRects = std::vector<CSRect>;

// Copies of the rectangles, each one moved on.
static CRects repeat(const CRects& rects, int count, int dx, int dy)
{
    CRects result;
    for (int i = 0; i < count; ++i)
        for (const CSRect& rect : rects)
            result.emplace_back(rect.left + i * dx, rect.top + i * dy, rect.right + i * dx, rect.bottom + i * dy);
    return result;
}

// All sizes are points.
TEST(DottedRows, Find)
{
    const CSRect dot(10, 20, 12, 22);
    const CRects bits = {{10, 20, 22, 21}, {25, 20, 28, 21}, {35, 20, 44, 21}, {50, 20, 58, 21}};
    CRects bitsBelowLetters = repeat({{10, 14, 15, 19}}, 8, 6, 0);
    bitsBelowLetters.insert(bitsBelowLetters.end(), bits.begin(), bits.end());
    const struct {
        const char* what;
        CRects ink;
        int dotted, dashed;
    } cases[] = {
        {"8 dots", repeat({dot}, 8, 4, 0), 1, 0},
        {"7 dots", repeat({dot}, 7, 4, 0), 0, 0},
        {"rough edges", repeat({{10, 19, 13, 22}, {17, 20, 18, 21}}, 5, 12, 0), 1, 0},
        {"single dots half as wide as the next",
            repeat({{10, 20, 15, 23}, {19, 20, 22, 23}, {26, 20, 32, 23}, {35, 20, 39, 23}}, 3, 32, 0), 1, 0},
        {"a wide gap after each narrow one", repeat({dot, {15, 20, 17, 22}}, 5, 13, 0), 1, 0},
        {"5 dots over 48 points", repeat({dot}, 5, 12, 0), 1, 0},
        {"too far apart", repeat({dot}, 8, 15, 0), 0, 0},
        {"dashes", repeat({{10, 20, 16, 21}}, 8, 9, 0), 0, 1},
        {"a steep row", repeat({dot}, 12, 4, 1), 0, 0},
        {"dots and dashes", repeat({dot, {14, 20, 20, 22}}, 8, 12, 0), 0, 0},
        {"full stops behind numbers in neighbouring lines", repeat({{4, 13, 9, 22}, dot}, 8, 0, 12), 0, 0},
        {"a broken hairline", bits, 0, 1},
        {"too short", {bits.begin(), bits.end() - 1}, 0, 0},
        {"only short bits", {{10, 20, 18, 21}, bits[1], bits[2], bits[3]}, 0, 0},
        {"many short bits", repeat({{2, 20, 6, 21}, {12, 20, 14, 21}}, 9, 14, 0), 0, 1},
        {"strokes of letters", bitsBelowLetters, 0, 0},
        {"a pattern", repeat(repeat({dot}, 12, 4, 0), 12, 0, 4), 0, 0},
    };
    for (const auto& [what, ink, dotted, dashed] : cases) {
        SCOPED_TRACE(what);
        CInkPage page(130, 130, ink);
        const int before = page.Ink.Letters.Size();
        const CDottedRows found = FindDottedRows(page.Page, page.Ink);
        EXPECT_EQ(found.Dotted.Size(), dotted);
        EXPECT_EQ(found.Dashed.Size(), dashed);
        EXPECT_EQ(page.Ink.Letters.Size(), dotted + dashed > 0 ? 0 : before);
    }
}

TEST(DottedRows, QualityAndDirection)
{
    // Gaps of 2, but for two of 3.
    CRects ink = repeat({{20, 10, 22, 12}}, 9, 0, 4);
    for (int i : {4, 5, 6, 7, 8})
        ink[i] = CSRect(20, ink[i].top + 1 + (i > 6), 22, ink[i].bottom + 1 + (i > 6));
    CInkPage page(60, 60, ink);
    const CDottedRows found = FindDottedRows(page.Page, page.Ink);
    ASSERT_EQ(found.Dotted.Size(), 1);
    EXPECT_TRUE(found.Dotted[0]->IsVertical);
    EXPECT_EQ(found.Dotted[0]->GetRect(), CSRect(20, 10, 22, 46));
    EXPECT_EQ(found.Dotted[0]->Dots->Size(), 9);
    EXPECT_EQ(found.Dotted[0]->Quality, 768); // 6 gaps of 8

    // Dashes of 6 with gaps of 3: 48 of 69 points are inked.
    CInkPage dashes(100, 60, repeat({{10, 20, 16, 21}}, 8, 9, 0));
    const auto rule = FindDottedRows(dashes.Page, dashes.Ink).Dashed.at(0);
    EXPECT_EQ(rule->GetRect(), CSRect(10, 20, 79, 21));
    EXPECT_EQ(rule->Quality, 712);
    EXPECT_EQ(rule->RasterInfo->BlackPixels, 48);
}

// Dots of half a point may be a single pixel wide.
TEST(DottedRows, SmallDots)
{
    CInkPage page(300, 60, repeat({{10, 20, 12, 22}, {19, 20, 20, 22}}, 14, 18, 0), 0, 300);
    const CDottedRows found = FindDottedRows(page.Page, page.Ink);
    ASSERT_EQ(found.Dotted.Size(), 1);
    EXPECT_EQ(found.Dotted[0]->Dots->Size(), 28);
}

// Two dots may seem to go on from the same one.
TEST(DottedRows, Fork)
{
    CRects ink = repeat({{10, 20, 11, 21}}, 12, 4, 0);
    ink.insert(ink.end(), {{58, 19, 59, 20}, {58, 21, 59, 22}});
    CInkPage page(80, 60, ink);
    const CDottedRows found = FindDottedRows(page.Page, page.Ink);
    ASSERT_EQ(found.Dotted.Size(), 1);
    EXPECT_EQ(found.Dotted[0]->Dots->Size(), 13);
    EXPECT_EQ(page.Ink.Letters.Size(), 1);
}

// Each row of a drawing is a line of text: letters are words, full stops are leaders. Lines stand for words over dots.
TEST(DottedRows, LeadersOfTables)
{
    const struct {
        const char* what;
        std::vector<std::string> lines;
        int left;
    } cases[] = {
        {"a table of contents", {"aaa .... b", "aa  .... b"}, 2},
        {"a table", {"aaa .... b  c", "aa  .... b  c"}, 0},
        {"empty cells", {"aaa .... b  c", "aa  .... b", "aa  ....    c"}, 0},
        {"few rows have a second text", {"aaa .... b  c", "aa  .... b", "aa  .... b", "aa  .... b"}, 4},
        {"contents beside running text", {"aaa .... b  cccccccccccc", "aa  .... b  cccccccccccc"}, 2},
        {"one column of text", {"aaa .... bbbbbb", "aa  .... bbbbbb"}, 0},
        {"dots below numbers", {"aaa ____ b  c"}, 1},
        {"contents in two columns", {"aaa .... b  cc .... d", "aa  .... b  cc .... d"}, 4},
        {"no text", {"    ....", "    ...."}, 2},
    };
    for (const auto& [what, lines, left] : cases) {
        SCOPED_TRACE(what);
        CFoundWords words;
        CDottedRows rows;
        for (int y = 0; y < static_cast<int>(lines.size()); ++y) {
            const std::string& line = lines[y];
            for (size_t start = line.find_first_not_of(' '); start != std::string::npos;) {
                const size_t end = std::min(line.find(' ', start), line.size());
                const int x = 10 * static_cast<int>(start), right = 10 * static_cast<int>(end);
                const bool isUnderlined = line[start] == '_';
                if (line[start] == '.' || isUnderlined) {
                    const int top = 20 * y + (isUnderlined ? 12 : 8);
                    rows.Dotted.push_back(
                        new CDottedSeparator(CSRect(x, top, right, top + 2), false, CQuality::BestQuality));
                }
                if (line[start] != '.') {
                    words.Horizontal.push_back(new CWordFragment(CSRect(x, 20 * y, right, 20 * y + 10)));
                    words.Horizontal.back()->TextQuality = CQuality::BestQuality;
                    words.Horizontal.back()->PunctuationQuality = CQuality::WorstQuality;
                }
                start = line.find_first_not_of(' ', end);
            }
        }
        DropTableLeaders({}, words, rows);
        EXPECT_EQ(rows.Dotted.Size(), left);
    }
}

// Specks 3 points apart: 9 in each square of 9 points.
TEST(Textures, Find)
{
    const auto find = [](const CRects& specks) {
        const CInkPage page(130, 130, specks);
        return FindTextures(page.Page, page.Ink.Letters);
    };
    const CRects row = repeat({{10, 19, 11, 20}}, 24, 3, 0);
    const auto textures = find(repeat(row, 24, 0, 3));
    ASSERT_EQ(textures.Size(), 1);
    EXPECT_EQ(textures[0]->GetRect(), CSRect(9, 18, 81, 90));
    EXPECT_EQ(textures[0]->Kind, 2);
    EXPECT_TRUE(find(repeat(row, 21, 0, 3)).empty()); // only 56 squares
}
