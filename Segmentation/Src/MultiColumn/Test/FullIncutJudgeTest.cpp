/*
 * Checks how a path between an outer and an inner word is judged, by the white between them and by
 * what they are. Each case is a graph of one edge, judged once from above and once turned upside
 * down, with the same verdict expected.
 */
#include "MultiColumn/DivisionGraph/FullIncutJudge.h"
#include "Platform/Language/LanguageGroup.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Both kinds are DWK_TextWord; here the quality alone tells a picture from text.
Vtl::CPtr<CDivisionWord> createWord(const CSRect& rect, bool isText)
{
    const Vtl::CPtr<CDivisionWord> word = new CDivisionWord(rect, DWK_TextWord);
    word->Quality = isText ? CQuality::BestQuality : CQuality::WorstQuality;
    return word;
}

}

// Lines are 10 pixels high and 10 pixels apart, and heights may differ by a pixel. The path runs between two words.
TEST(FullIncutJudge, WantsMoreThanTheNextLine)
{
    const CSRect line(0, 100, 80, 110);
    // The gap is the white between the two words: 100 - 90 = 10 is that of the next line, 12 may
    // be more, 15 is enough. Below a headline 20 pixels high, 10 is enough too, and below a
    // picture 5.
    const struct {
        const char* what;
        CSRect outer, inner;
        bool isOuterText, isInnerText;
        std::string verdict; // with the gap
    } cases[] = {
        {"the next line", {0, 80, 80, 90}, line, true, true, "no"},
        {"a little further away", {0, 78, 80, 88}, line, true, true, "maybe 12"},
        {"half as far again", {0, 75, 80, 85}, line, true, true, "sure 15"},
        {"a headline", {0, 70, 80, 90}, line, true, true, "sure 10"},
        {"a picture", {0, 20, 80, 95}, line, false, true, "sure 5"},
        {"small print below a headline", {0, 70, 80, 90}, {0, 100, 80, 108}, true, true, "maybe 10"},
        {"nothing to read inside", {0, 20, 80, 90}, line, true, false, "no"},
        {"words side by side", {90, 95, 180, 105}, line, true, true, "no"},
    };
    for (const auto& [what, outer, inner, isOuterText, isInnerText, verdict] : cases) {
        for (const bool isFromBottom : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isFromBottom ? ", from the bottom" : ""));
            // Each y becomes 200 - y, and top and bottom change places: 80 to 90 becomes 110 to
            // 120. The nodes stay at y = 95, so the verdict rests on the words and not on the
            // points.
            const auto place = [&](const CSRect& rect) {
                return isFromBottom ? CSRect(rect.left, 200 - rect.bottom, rect.right, 200 - rect.top) : rect;
            };
            const auto outerWord = createWord(place(outer), isOuterText);
            const auto innerWord = createWord(place(inner), isInnerText);
            CDivisionGraph graph;
            const CDivisionGraphEdge& edge =
                graph.AddEdge(graph.AddNode(CSPoint(0, 95)), graph.AddNode(CSPoint(80, 95)), *outerWord, *innerWord);
            const auto found = JudgeFullIncutPath({&edge}, {.LineHeight = 10,
                                                               .LineGap = 10,
                                                               .LanguageGroup = Glossaro::LG_Latin,
                                                               .Resolution = 72,
                                                               .IsFromBottom = isFromBottom});
            EXPECT_EQ(found ? (found->IsCertain ? "sure " : "maybe ") + std::to_string(found->Gap) : "no", verdict);
        }
    }
}
