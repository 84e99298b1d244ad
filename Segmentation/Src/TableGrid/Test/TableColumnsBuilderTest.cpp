/*
 * Checks how lines of text are gathered into columns by a common left edge, right edge or middle,
 * how many lines that takes, and what parts a column from the next one below. A helper places the
 * words, makes a line of each and passes page and lines to BuildColumns, so that a test states
 * nothing but rectangles. The typical line height is checked separately, on lines of different
 * width and quality.
 */
#include "TableGrid/TableColumnsBuilder.h"

#include "Platform/Language/LanguageGroup.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;

static std::vector<CTableColumn> buildColumns(const std::vector<CSRect>& rects, bool allowDifferentWidths = false)
{
    CPlacedPage page;
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const CSRect& rect : rects)
        lines->Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(page.AddWord(rect))));
    // The words were put on the page before Create is called, and the result is copied into a
    // plain vector for comparison.
    const CTableColumns columns = BuildColumns(*page.Create(), *lines, allowDifferentWidths);
    return {columns.begin(), columns.end()};
}

// All text is 20 pixels high.
TEST(TableColumnsBuilder, BuildColumns)
{
    using CColumns = std::vector<CTableColumn>;
    EXPECT_EQ(buildColumns({{100, 0, 180, 20}, {100, 30, 260, 50}, {100, 60, 200, 80}}),
        (CColumns{{{100, 0, 260, 80}, CA_Left, 100}}));
    EXPECT_EQ(buildColumns({{120, 0, 200, 20}, {40, 30, 200, 50}, {100, 60, 200, 80}}),
        (CColumns{{{40, 0, 200, 80}, CA_Right, 200}}));
    // The edges differ, but the middles agree: (140 + 220) / 2, (100 + 260) / 2 and (130 + 230) /
    // 2 are all 180. The column's rectangle encloses its lines.
    EXPECT_EQ(buildColumns({{140, 0, 220, 20}, {100, 30, 260, 50}, {130, 60, 230, 80}}),
        (CColumns{{{100, 0, 260, 80}, CA_Centre, 180}}));

    // Two lines are enough only if they are narrow and reach far.
    EXPECT_EQ(buildColumns({{100, 0, 180, 20}, {100, 30, 180, 50}}).size(), 0u);
    // From 0 to 60 is three text heights, where 50 wasn't enough. The width of 80 is four text
    // heights; at 81 the pair is refused unless different widths are allowed.
    EXPECT_EQ(buildColumns({{100, 0, 180, 20}, {100, 40, 180, 60}}).size(), 1u);
    EXPECT_EQ(buildColumns({{100, 0, 181, 20}, {100, 40, 181, 60}}).size(), 0u);
    EXPECT_EQ(buildColumns({{100, 0, 181, 20}, {100, 40, 181, 60}}, true).size(), 1u);

    // Neighbouring columns, the right one first.
    EXPECT_EQ(buildColumns({{300, 0, 380, 20}, {300, 30, 380, 50}, {300, 60, 380, 80}, //
                  {100, 0, 180, 20}, {100, 30, 180, 50}, {100, 60, 180, 80}}),
        (CColumns{{{100, 0, 180, 80}, CA_Left, 100}, {{300, 0, 380, 80}, CA_Left, 300}}));
}

TEST(TableColumnsBuilder, WhatPartsColumns)
{
    const std::vector<CSRect> upper = {{100, 0, 300, 20}, {100, 30, 300, 50}, {100, 60, 300, 80}};
    const auto countWith = [&](const std::vector<CSRect>& more) {
        std::vector<CSRect> rects = upper;
        rects.insert(rects.end(), more.begin(), more.end());
        return buildColumns(rects).size();
    };
    // The next text 50 pixels below still belongs to it; 100 pixels are too far.
    EXPECT_EQ(countWith({{100, 130, 300, 150}, {100, 160, 300, 180}, {100, 190, 300, 210}}), 1u);
    EXPECT_EQ(countWith({{100, 180, 300, 200}, {100, 210, 300, 230}, {100, 240, 300, 260}}), 2u);
    // A line between them, a little longer on both sides and too thin to be text.
    EXPECT_EQ(countWith({{90, 100, 310, 104}, {100, 130, 300, 150}, {100, 160, 300, 180}, {100, 190, 300, 210}}), 2u);
}

TEST(TableColumnsBuilder, TypicalLineHeight)
{
    CPlacedPage page;
    CLineFragments lines;
    EXPECT_EQ(CalculateTypicalLineHeight(lines, 0), -1);
    lines.Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(page.Add({0, 0, 100, 10}, 47))));
    lines.Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(page.Add({0, 0, 300, 20}, 1024))));
    lines.Add(new CLineFragment(Vtl::CPtr<const CWordFragment>(page.Add({0, 0, 300, 90}, 46))));
    // Heights are weighted by width: (100 * 10 + 300 * 20) / 400 = 17.5. The third line, with
    // quality 46, is left out, or its height of 90 would raise the result far above that.
    EXPECT_EQ(CalculateTypicalLineHeight(lines, 0), 18); // 17.5
    EXPECT_EQ(CalculateTypicalLineHeight(lines, Glossaro::LG_Chinese), 20);
}
