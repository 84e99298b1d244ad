/*
 * Checks the reading order of rectangles on small drawings made of letters. A helper turns each
 * drawing into rectangles, has them ordered and gives the order back as a string of letters, so
 * that a case can be read and changed without coordinates.
 */
#include "PageModels/ReadingOrder.h"

#include <gtest/gtest.h>

#include <map>
#include <string>

using namespace Velmora;

namespace {

// Each letter of the drawing stands for the rectangle around its cells. Gives the letters in reading order.
std::string read(const std::vector<std::string>& rows)
{
    // The map sorts by letter, so the rectangles go in alphabetically wherever they lie. An index
    // into them is also an index into the letters.
    std::map<char, CSRect> places;
    for (int y = 0; y < static_cast<int>(rows.size()); y++) {
        for (int x = 0; x < static_cast<int>(rows[y].size()); x++) {
            if (rows[y][x] != ' ')
                places[rows[y][x]] |= CSRect(10 * x, 10 * y, 10 * x + 10, 10 * y + 10);
        }
    }
    std::string letters;
    Vtl::CArray<CSRect> rects;
    for (const auto& [letter, rect] : places) {
        letters += letter;
        rects.Add(rect);
    }
    std::string result;
    for (const int index : GetReadingOrder(rects))
        result += letters[index];
    return result;
}

}

TEST(ReadingOrder, FollowsTheColumns)
{
    // Rectangles may overlap although cells can't: in the last case b spans 0 to 20 and a 10 to 30
    // both ways, so they share a square of 10 pixels. In the title case the title parts the rows,
    // and a is read before d although d lies below b.
    const struct {
        const char* What;
        std::vector<std::string> Rows;
        std::string Order;
    } cases[] = {
        {"nothing", {}, ""},
        {"columns below a headline, above a foot",
            {" hhhhh ", "       ", "bbb ccc", "    ccc", "aaa ccc", "       ", "fffffff"}, "hbacf"},
        {"paragraphs that end in the same row", {"bbb ddd", "       ", "aaa ccc", "       ", "aaa ccc"}, "badc"},
        {"a title between the ends of the lines around it", {"b     a", "       ", "  ttt  ", "       ", "d     c"},
            "batdc"},
        {"a heading below a split line", {"b     a", "       ", "      h", "       ", "ttttttt"}, "baht"},
        {"a longer column", {"b d", "   ", "a c", "   ", "e  "}, "baedc"},
        {"overlapping ones from above", {"bb ", "bba", " aa", "c  "}, "bac"},
    };
    for (const auto& [what, rows, order] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(read(rows), order);
    }
}
