/*
 * Checks which horizontal boundaries are extracted from a page area with hand-placed texts, rules,
 * dots and zones. Each test fills an area, extracts, and compares the rectangles and types found.
 * Several go on to change the same area and extract again, so their steps depend on the order. The
 * table spans 100 to 500 across, and its top is at 100.
 */
#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"

#include "TableGrid/Test/TableArea.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

// A new extractor is made for each call, so changes to the area between two calls take effect. By
// default only explicit boundaries are asked for, which keeps white gaps out of the results.
static CSplitPointPieces extract(
    const CTableArea& area, const CHorzTableSplitPointsOptions& options = {.IsExplicitOnly = true})
{
    return Outline(
        CHorzTableSplitPointsExtractor(area.Rect, *area.Content, *area.Lines, area.Separators, 20, options).Extract());
}

TEST(HorzTableSplitPointsExtractor, RulesPartRowsOrBelongToText)
{
    // A rule of 59 pixels is too short on its own. It survives only as part of a longer one that
    // it touches: at 202 it joins the rule above, and the result reaches down to 205. Where it
    // touches two long ones, joining both would make one boundary of two, so it is dropped and
    // they stay apart. Rules that lie along the bottom of a word, beneath it or next to it, belong
    // to the text.
    const struct {
        const char* what;
        Vtl::CArray<CSRect> texts, rules;
        CSplitPointPieces found;
    } cases[] = {
        {"clipped to the table", {}, {{50, 200, 600, 202}}, {{{100, 200, 500, 202}, SPT_BlackSeparator}}},
        {"short", {}, {{150, 200, 209, 202}}, {}},
        {"a word beside it", {{100, 200, 160, 220}}, {{170, 218, 400, 220}}, {}},
        {"a word above both ends", {{200, 200, 300, 220}}, {{200, 219, 300, 221}}, {}},
        {"pieces that touch", {}, {{300, 202, 500, 204}, {100, 200, 300, 202}},
            {{{100, 200, 500, 204}, SPT_BlackSeparator}}},
        {"short, but along a long one", {}, {{150, 202, 209, 205}, {100, 200, 500, 202}},
            {{{100, 200, 500, 205}, SPT_BlackSeparator}}},
        {"short, and beside a long one", {}, {{150, 202, 209, 205}, {250, 200, 500, 202}},
            {{{250, 200, 500, 202}, SPT_BlackSeparator}}},
        {"short, and touching two long ones", {}, {{150, 202, 209, 205}, {100, 200, 500, 202}, {100, 205, 500, 207}},
            {{{100, 200, 500, 202}, SPT_BlackSeparator}, {{100, 205, 500, 207}, SPT_BlackSeparator}}},
    };
    for (const auto& [what, texts, rules, found] : cases) {
        SCOPED_TRACE(what);
        // The area is new for each case, so that no rule or text is left over from the one before.
        CTableArea area;
        for (const CSRect& text : texts)
            area.AddText(text);
        for (const CSRect& rule : rules)
            area.AddSeparator<CBlackSeparator>(rule);
        EXPECT_EQ(extract(area), found);
    }
}

TEST(HorzTableSplitPointsExtractor, DarkAreasPartRowsByTheirEdges)
{
    CTableArea area;
    const CSRect band(100, 200, 500, 240);
    area.AddSeparator<CBlackSeparator>(band)->RasterInfo = CPlacedPage::SolidInk(band);
    // Without text inside, the solid band of 40 pixels is a single thick boundary.
    EXPECT_EQ(extract(area), (CSplitPointPieces{{band, SPT_BlackSeparator}}));
    // Text inside turns the band into a ground behind a row. Its two edges, at 200 and 240, now
    // part the rows instead of the band itself.
    area.AddText({150, 210, 200, 230});
    area.AddZone({{100, 100, 500, 140}});                       // begins at the top of the table
    // The edge at 320 counts although the tail goes on below it for a quarter of the width. The
    // end of the tail at 330 gives no boundary.
    area.AddZone({{100, 300, 500, 320}, {100, 320, 200, 330}}); // with a small tail
    EXPECT_EQ(
        extract(area), (CSplitPointPieces{{{100, 139, 500, 141}, SPT_ObjectLine},
                           {{100, 199, 500, 201}, SPT_GradientSeparator}, {{100, 239, 500, 241}, SPT_GradientSeparator},
                           {{100, 299, 500, 301}, SPT_ObjectLine}, {{100, 319, 500, 321}, SPT_ObjectLine}}));
}

TEST(HorzTableSplitPointsExtractor, DotsMustLookLikeARule)
{
    CTableArea area;
    const CSRect rect(100, 200, 500, 202);
    // The pointer is kept because the dots are exchanged several times below.
    CDottedSeparator* const dots = area.AddSeparator<CDottedSeparator>(rect);
    const CSplitPointPieces rule = {{rect, SPT_DottedSeparator}};
    // Without known dots the separator is believed only in source text.
    EXPECT_EQ(extract(area), CSplitPointPieces());
    EXPECT_EQ(extract(area, {.IsExplicitOnly = true, .IsSourceText = true}), rule);

    // The small dots of 2 pixels come first, then the large ones of 11. The period is the distance
    // between their left edges.
    const auto createDots = [](int period, int smallCount, int largeCount) {
        const Vtl::CPtr<CRasterComponents> components = new CRasterComponents;
        for (int i = 0; i < smallCount + largeCount; ++i) {
            const int x = 100 + i * period, size = i < smallCount ? 2 : 11;
            components->Add(new CRasterComponent(CSRect(x, 200, x + size, 200 + size)));
        }
        return components;
    };
    // Nine dots at a distance of 20, two thirds of them small, are still a rule. The next two sets
    // each miss this: one has a distance of 21, the other only five small dots among eight.
    dots->Dots = createDots(20, 6, 3);
    EXPECT_EQ(extract(area), rule);
    dots->Dots = createDots(21, 9, 0);
    EXPECT_EQ(extract(area), CSplitPointPieces());
    dots->Dots = createDots(20, 5, 3);
    EXPECT_EQ(extract(area), CSplitPointPieces());
    // The dots are still those just refused, but the black rule touches them. Both are reported as
    // one boundary that has both types.
    area.AddSeparator<CBlackSeparator>({100, 202, 500, 204});
    EXPECT_EQ(extract(area), (CSplitPointPieces{{{100, 200, 500, 204}, {SPT_DottedSeparator, SPT_BlackSeparator}}}));
}

TEST(HorzTableSplitPointsExtractor, WhiteGapsFollowTheRules)
{
    CTableArea area;
    // Between the texts at 160 and 240 the empty band is wider than elsewhere, which leaves room
    // for the small word.
    for (const int top : {120, 160, 240, 280, 320, 360})
        area.AddText({105, top, 495, top + 20});
    area.AddText({200, 200, 208, 220}); // so little that it doesn't close the gap
    // Gaps run across the whole table, though the texts end 5 pixels before its sides. They also
    // reach a pixel into the text above and below: 139 to 161 between texts that end at 140 and
    // begin at 160.
    const auto gap = [](int top, int bottom) { return CSplitPointPiece{{100, top, 500, bottom}, SPT_WhiteGap}; };
    CSplitPointPieces found = {gap(139, 161), gap(179, 241), gap(259, 281), gap(299, 321), gap(339, 361)};
    EXPECT_EQ(extract(area, {}), found);

    const CSplitPointPiece rule = {{100, 430, 500, 432}, SPT_BlackSeparator};
    area.AddSeparator<CBlackSeparator>(rule.Rect);
    // The rule comes first although it is the lowest, as explicit boundaries precede white gaps in
    // the result.
    found.insert(found.begin(), rule);
    EXPECT_EQ(extract(area, {}), found);
    // In a thorough analysis the few words are a row.
    found[2] = gap(181, 200);
    // The rule in front has moved the gap from 179 to 241 to index 2. It is replaced by two, above
    // and below the word at 200 to 220.
    found.insert(found.begin() + 3, gap(220, 238));
    EXPECT_EQ(extract(area, {.IsSingleTableMode = true}), found);
}
