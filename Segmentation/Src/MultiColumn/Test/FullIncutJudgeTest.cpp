#include "MultiColumn/DivisionGraph/FullIncutJudge.h"
#include "Platform/Language/LanguageGroup.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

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
    const auto none = std::optional<CFullIncutVerdict>();
    const auto verdict = [](int gap, bool isCertain) { return std::optional(CFullIncutVerdict{gap, isCertain}); };
    const CSRect line(0, 100, 80, 110);
    const struct {
        const char* what;
        CSRect outer, inner;
        bool isOuterText, isInnerText;
        std::optional<CFullIncutVerdict> result;
    } cases[] = {
        {"the next line", {0, 80, 80, 90}, line, true, true, none},
        {"a little further away", {0, 78, 80, 88}, line, true, true, verdict(12, false)},
        {"half as far again", {0, 75, 80, 85}, line, true, true, verdict(15, true)},
        {"a headline", {0, 70, 80, 90}, line, true, true, verdict(10, true)},
        {"a picture", {0, 20, 80, 95}, line, false, true, verdict(5, true)},
        {"small print below a headline", {0, 70, 80, 90}, {0, 100, 80, 108}, true, true, verdict(10, false)},
        {"nothing to read inside", {0, 20, 80, 90}, line, true, false, none},
        {"words side by side", {90, 95, 180, 105}, line, true, true, none},
    };
    for (const auto& [what, outer, inner, isOuterText, isInnerText, result] : cases) {
        for (const bool isFromBottom : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isFromBottom ? ", from the bottom" : ""));
            const auto place = [&](const CSRect& rect) {
                return isFromBottom ? CSRect(rect.left, 200 - rect.bottom, rect.right, 200 - rect.top) : rect;
            };
            const auto outerWord = createWord(place(outer), isOuterText);
            const auto innerWord = createWord(place(inner), isInnerText);
            CDivisionGraph graph;
            const CDivisionGraphEdge& edge =
                graph.AddEdge(graph.AddNode(CSPoint(0, 95)), graph.AddNode(CSPoint(80, 95)), *outerWord, *innerWord);
            const auto found = JudgeFullIncutPath({&edge},
                {.LineHeight = 10,
                    .LineGap = 10,
                    .LanguageGroup = Glossaro::LG_Latin,
                    .Resolution = 72,
                    .IsFromBottom = isFromBottom});
            EXPECT_EQ(found, result);
        }
    }
}
