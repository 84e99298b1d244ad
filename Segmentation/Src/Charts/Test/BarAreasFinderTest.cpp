/*
 * FindBarAreas gathers rules that end on a common line into areas, and the test feeds it rules
 * alone, with no bars filled between them. Each case is written once for bars that stand on y =
 * 300 and is then mirrored, turned or both, so one table covers four directions. The areas found
 * for the direction at hand are compared with the expected ones in the order of the table.
 */
#include "Charts/Bars/BarAreasFinder.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

// At 100 dpi a gap of 75 pixels parts two areas; with text 10 pixels high an area is more than 40 pixels long.
TEST(BarAreasFinder, GathersWhatStandsOnOneLine)
{
    const CSRect base(50, 300, 500, 302);
    // The least number counts for the whole line and not for each part: three ends give nothing,
    // yet four that the gap from 132 to 207 parts into two and two give two areas. The short rules
    // are exactly 40 pixels long, which is not enough.
    const struct {
        const char* what;
        std::vector<CSRect> rules;
        std::vector<CSRect> areas;
    } cases[] = {
        {"the sides of two bars on their line",
            {base, {100, 200, 102, 300}, {130, 200, 132, 300}, {160, 150, 162, 300}, {190, 150, 192, 300}},
            {{50, 150, 500, 302}}},
        {"without a line", {{100, 200, 102, 300}, {130, 200, 132, 300}, {160, 150, 162, 301}, {190, 150, 192, 299}},
            {{100, 150, 192, 301}}},
        {"three are too few", {base, {100, 200, 102, 300}, {130, 200, 132, 300}, {160, 150, 162, 300}}, {}},
        {"a wide gap parts them",
            {{100, 200, 102, 300}, {130, 210, 132, 300}, {207, 150, 209, 300}, {230, 160, 232, 300}},
            {{100, 200, 132, 300}, {207, 150, 232, 300}}},
        {"a single one beyond the gap is none",
            {{100, 200, 102, 300}, {130, 210, 132, 300}, {160, 150, 162, 300}, {237, 160, 239, 300}},
            {{100, 150, 162, 300}}},
        {"all too short", {{100, 260, 102, 300}, {130, 260, 132, 300}, {160, 260, 162, 300}, {190, 260, 192, 300}}, {}},
        {"they end on different lines",
            {{100, 200, 102, 300}, {130, 210, 132, 310}, {160, 150, 162, 320}, {190, 160, 192, 330}}, {}},
    };
    for (const auto& [what, rules, areas] : cases) {
        for (const bool isVertical : {true, false}) {
            for (const bool growsForward : {false, true}) {
                SCOPED_TRACE(std::string(what) + (isVertical ? ", standing" : ", lying") +
                             (growsForward ? ", growing forward" : ""));
                // The same page turned and mirrored: bars hang from their line, or lie.
                const auto place = [&](CSRect rect) {
                    // The mirror axis is y = 300, so the base line stays at 300 and one expected
                    // value serves all four directions. The rule from 300 to 302 comes out at 298
                    // to 300.
                    if (growsForward)
                        rect = {rect.left, 600 - rect.bottom, rect.right, 600 - rect.top};
                    return isVertical ? rect : Transposed(rect);
                };
                ::Test::CPlacedPage page({0, 0, 600, 600});
                std::vector<CSRect> placedRules, found, expected;
                std::ranges::transform(rules, std::back_inserter(placedRules), place);
                std::ranges::transform(areas, std::back_inserter(expected), place);
                for (const CSRect& rule : placedRules)
                    page.AddRule(rule);
                for (const CBarArea& area : FindBarAreas({page.Region, page.Create(), nullptr, 10})) {
                    if (area.GrowsForward != growsForward)
                        continue; // their free ends may lie on a line as well
                    EXPECT_EQ(area.IsVertical, isVertical);
                    // Ends may scatter by a pixel around the line, as 299, 300 and 301 do in the
                    // case without a rule.
                    EXPECT_NEAR(area.BaseLine, 300, 1);
                    found.push_back(area.Rect);
                }
                EXPECT_EQ(found, expected);
            }
        }
    }
}
