/*
 * Checks which part of a page is taken away together with its titles, since more than their own
 * rectangles has to go. Each test places words, rules and dark bars on a page of 1000 by 600
 * pixels, hands over titles as already read, and compares the rectangles missing from the
 * resulting region with the expected ones.
 */
#include "RunningTitles/RegionWithoutTitles.h"
#include "RunningTitles/Test/ReadTitles.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using CRects = Vtl::CArray<CSRect>;

// What goes with the two titles {100, 20, 300, 40} and {700, 20, 900, 40}; as headers, and upside down as footers.
TEST(RegionWithoutTitles, WhatIsRemoved)
{
    // Without obstacles the strip runs over the full width, from the edge of the page to the
    // titles' bottom at 40. Text between them keeps the columns 300 to 700 in the body. A rule 900
    // wide goes along, down to 62, but one of 550 doesn't. The bar ends at 48, yet the strip still
    // ends at 40.
    const CRects titleRects = {{100, 20, 300, 40}, {700, 20, 900, 40}};
    const struct {
        const char* What;
        CRects Removed;
        CRects Words = {}, Specks = {}, Rules = {}, Boxes = {}, Drawings = {};
    } cases[] = {
        {"the whole strip", {{0, 0, 1000, 40}}},
        {"all but the text between them", {{0, 0, 300, 40}, {700, 0, 1000, 40}}, {{450, 20, 550, 40}}},
        {"small specks, too", {{0, 0, 1000, 40}}, {}, {{450, 20, 460, 30}}},
        {"up to the rule below them", {{0, 0, 1000, 62}}, {}, {}, {{50, 60, 950, 62}}},
        {"not up to a short rule", {{0, 0, 1000, 40}}, {}, {}, {{50, 60, 600, 62}}},
        {"not up to the side of a box", {{0, 0, 1000, 40}}, {}, {}, {{50, 60, 950, 62}}, {{50, 60, 950, 300}}},
        {"not up to a rule below text", {{0, 0, 1000, 40}}, {{450, 45, 550, 65}}, {}, {{50, 70, 950, 72}}},
        {"all but a drawing that reaches into the body", {{0, 0, 300, 40}, {700, 0, 1000, 40}}, {}, {}, {}, {},
            {{450, 25, 600, 200}}},
        {"a small drawing, too", {{0, 0, 1000, 40}}, {}, {}, {}, {}, {{450, 5, 500, 35}}},
        {"a bar that they are printed on, too", {{0, 0, 1000, 40}}, {}, {}, {}, {}, {{80, 20, 920, 48}}},
    };
    for (const TSide side : {S_Top, S_Bottom}) {
        const auto place = [side](const CSRect& rect) {
            // Mirrors the rows of the page: {100, 20, 300, 40} becomes {100, 560, 300, 580}. Top
            // and bottom swap, or the rectangle would be upside down.
            return side == S_Top ? rect : CSRect(rect.left, 600 - rect.bottom, rect.right, 600 - rect.top);
        };
        for (const auto& [what, removed, words, specks, rules, boxes, drawings] : cases) {
            SCOPED_TRACE(std::string(side == S_Top ? "header: " : "footer: ") + what);
            CPlacedPage page;
            const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
            // The titles' lines must be added before the others, as each title later takes its
            // fragment by its own index.
            for (const CSRect& rect : titleRects)
                lines->Add(new CLineFragment(page.AddWord(place(rect))));
            for (const CSRect& rect : words)
                lines->Add(new CLineFragment(page.AddWord(place(rect))));
            for (const CSRect& rect : specks)
                lines->Add(new CLineFragment(page.Add(place(rect), 512)));
            for (const CSRect& rect : rules)
                page.AddRule(place(rect));
            for (const CSRect& rect : drawings)
                page.Content->DrawnComponents->Add(new CRasterComponent(place(rect)));
            CSeparatorsBoxes separatorsBoxes;
            for (const CSRect& rect : boxes)
                separatorsBoxes.Add({place(rect), {}});

            CDocumentModelContext context;
            context.PageObjects = page.Create();
            context.SetRegion(page.Region);
            CReadTitles titles;
            for (int i = 0; i < titleRects.Size(); ++i)
                titles.Add(::Test::MakeReadTitle(context.PageObjects, side, {place(titleRects[i])}, {(*lines)[i]}));
            const CRunningTitlesArea area(context, lines, separatorsBoxes);
            const CRegionPtr rest = side == S_Top ? BuildRegionWithoutHeadersAndFooters(area, titles, {})
                                                  : BuildRegionWithoutHeadersAndFooters(area, {}, titles);
            CRects expected;
            for (const CSRect& rect : removed)
                expected.Add(place(rect));
            // The comparison depends on the order, so the expected rectangles are listed from left
            // to right, which mirroring doesn't change.
            EXPECT_EQ(GetRectsOutsideRegion({0, 0, 1000, 600}, *rest), expected);
        }
    }
}

TEST(RegionWithoutTitles, SideTitlesGoWithTheirDarkGround)
{
    CPlacedPage page;
    // A bar at the right side, and one on the left that is wider than a title could fill.
    page.Content->InvertedZones->Add(new CInvertedZone({950, 100, 1000, 400}));
    page.Content->InvertedZones->Add(new CInvertedZone({0, 80, 300, 400}));
    CDocumentModelContext context;
    context.PageObjects = page.Create();
    context.SetRegion(page.Region);
    // There are no text lines at all, so the result depends only on the titles and the bars.
    const CRunningTitlesArea area(context, new CLineFragments, {});
    const CRegionPtr rest =
        BuildRegionWithoutSideTitles(area, {::Test::MakeReadTitle(context.PageObjects, S_Left, {{20, 100, 35, 300}})},
            {::Test::MakeReadTitle(context.PageObjects, S_Right, {{960, 150, 985, 300}})});
    // The left title goes with one pixel around it and the columns up to the edge of the page; its
    // bar, 300 wide, stays. The right one takes its whole bar along, again with one pixel around
    // it: columns from 949, rows 99 to 401. That piece is listed in two parts, cut at row 301
    // where the one on the left ends.
    EXPECT_EQ(GetRectsOutsideRegion({0, 0, 1000, 600}, *rest),
        (CRects{{0, 99, 36, 301}, {949, 99, 1000, 301}, {949, 301, 1000, 401}}));
}
