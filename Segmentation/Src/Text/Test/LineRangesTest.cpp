/*
 * Checks where a column of text lines is cut into ranges. Lines are made from bare rectangles on a
 * blank or ruled page, split wraps them as extracted lines, and the sizes of the resulting ranges
 * are compared in order. Many cases differ from a neighbour by one pixel or one property, to hold
 * a threshold from both sides. Drop caps use the other overload of split, since splitting also
 * hands them to a range or sets them aside.
 */
#include "Text/Paragraphs/LineRanges.h"

#include "Text/Test/TextLines.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

namespace Velmora::Paragraphs {

namespace {

using CRects = Vtl::CArray<CSRect>;
using CSizes = std::vector<int>; // lines in each range

constexpr CLinesStatistics usual{.LineHeight = 10, .LineGap = 10, .Left = 0, .Right = 200}; // gaps of up to 16 join

// Needs at least one line, as the page and its rules are found through the first. Both extracted
// and setAside may be changed: a drop cap that is set aside moves from one to the other.
CLineRanges split(CExtractedLines& extracted, const CLinesStatistics& statistics, CDropCaps& setAside)
{
    const Corvaine::IPageObjects& page = *extracted.Lines[0]->GetSource();
    return SplitIntoLineRanges(
        extracted, statistics, ClassifyRules(extracted.Lines, *page.GetContent()), page, setAside);
}

CSizes sizesOf(const CLineRanges& ranges)
{
    CSizes sizes;
    for (const CLineRange& range : ranges)
        sizes.push_back(static_cast<int>(range.Lines.size()));
    return sizes;
}

CSizes split(const CLineObjects& lines, const CLinesStatistics& statistics = usual, const CIntervals& strips = {})
{
    CExtractedLines extracted;
    extracted.Lines = lines;
    extracted.RejectedStrips = strips;
    CDropCaps setAside;
    return sizesOf(split(extracted, statistics, setAside));
}

Vtl::CPtr<Corvaine::IPageObjects> createRuledPage(const CRects& rules)
{
    const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, 1000, 1000}, 100);
    for (const CSRect& rect : rules) {
        const bool isVertical = rect.Height() > rect.Width();
        content->BlackSeparators[isVertical]->Add(
            Vtl::CPtr<const CBlackSeparator>(new CBlackSeparator(rect, isVertical, CQuality::BestQuality)));
    }
    return Corvaine::IPageObjects::Create(content);
}

TEST(LineRanges, Neighbours)
{
    // The widest gap that joins grows with the type: 16 at the usual height of 10, 32 at a height
    // of 20. Without a usual height nothing is scaled, so 17 parts even lines of 20. Heights are
    // compared as a ratio, in either order: 15 to 12 joins, 16 to 12 doesn't. The corners meet at
    // column 100 without sharing it, whereas the last pair shares that one column and joins.
    const struct {
        const char* what;
        CRects lines;
        bool areApart;
        CLinesStatistics statistics = usual;
        Corvaine::CPageSettings settings = {};
    } cases[] = {
        {"the widest gap", {{0, 0, 200, 10}, {0, 26, 200, 36}}, false},
        {"a wider one", {{0, 0, 200, 10}, {0, 27, 200, 37}}, true},
        {"large type, the widest gap", {{0, 0, 200, 20}, {0, 52, 200, 72}}, false},
        {"large type, a wider one", {{0, 0, 200, 20}, {0, 53, 200, 73}}, true},
        {"no usual height to scale by", {{0, 0, 200, 20}, {0, 37, 200, 57}}, true, {0, 10, 0, 200}},
        {"more than five heights, however usual", {{0, 0, 200, 10}, {0, 61, 200, 71}}, true, {10, 100, 0, 200}},
        {"a quarter higher", {{0, 0, 200, 12}, {0, 20, 200, 35}}, false},
        {"a third higher", {{0, 0, 200, 12}, {0, 20, 200, 36}}, true},
        {"the same, upside down", {{0, 0, 200, 16}, {0, 20, 200, 32}}, true},
        {"the same in a source document", {{0, 0, 200, 12}, {0, 20, 200, 36}}, false, usual,
            ::Test::InLanguage("en", Corvaine::TT_Source)},
        {"twice as high with many accents", {{0, 0, 200, 12}, {0, 20, 200, 44}}, false, usual,
            ::Test::InLanguage("vi")},
        {"corner to corner", {{0, 0, 100, 10}, {100, 20, 200, 30}}, true},
        {"equal bottoms", {{0, 0, 101, 10}, {100, 1, 200, 10}}, false},
    };
    for (const auto& [what, rects, areApart, statistics, settings] : cases) {
        const CLineObjects lines = ::Test::MakeLines(*::Test::CreateBlankPage(settings), rects);
        EXPECT_EQ(split(lines, statistics), areApart ? (CSizes{1, 1}) : CSizes{2}) << what;
    }
}

TEST(LineRanges, InversionParts)
{
    const auto page = ::Test::CreateBlankPage();
    CLineObjects lines = ::Test::MakeLines(*page, {{0, 0, 200, 10}});
    lines.AppendArray(::Test::MakeLines(*page, {{0, 20, 200, 30}, {0, 40, 200, 50}}, {.IsInverted = true}));
    EXPECT_EQ(split(lines), (CSizes{1, 2}));
}

TEST(LineRanges, RangesAndRectanglesAreJudgedApart)
{
    const auto splitWithRanges = [](const char* language, CSInterval first, CSInterval second) {
        const CLineObjects lines = ::Test::MakeLines(
            *::Test::CreateBlankPage(::Test::InLanguage(language)), {{0, 0, 200, 20}, {0, 24, 200, 44}});
        // The rectangles stay 20 high and 4 apart. Ranges of 20 and 10 rows don't part lines whose
        // rectangles are equally high. Ranges that lie 24 apart do, being over the 16 allowed at a
        // height of 10, unless the language has many accents.
        lines[0]->SetVertRange(first.start, first.end);
        lines[1]->SetVertRange(second.start, second.end);
        return split(lines);
    };
    EXPECT_EQ(splitWithRanges("en", {0, 20}, {30, 40}), CSizes{2}) << "capitals aren't a larger type";
    EXPECT_EQ(splitWithRanges("en", {0, 10}, {34, 44}), (CSizes{1, 1}));
    EXPECT_EQ(splitWithRanges("vi", {0, 10}, {34, 44}), CSizes{2}) << "accents bridge the gap";
}

TEST(LineRanges, RejectedStrips)
{
    const CLineObjects lines =
        ::Test::MakeLines(*::Test::CreateBlankPage(), {{0, 10, 200, 20}, {0, 30, 200, 40}, {0, 50, 200, 60}});
    EXPECT_EQ(split(lines, usual, {{0, 5}, {65, 70}}), CSizes{3});
    // Both strips lie between the same two lines, so they make one cut. The wider laps over 2 of
    // the 10 rows of either line, which is tolerated; {37, 45} takes 3 of the second line's and is
    // ignored.
    EXPECT_EQ(split(lines, usual, {{18, 32}, {22, 28}}), (CSizes{1, 2}));
    EXPECT_EQ(split(lines, usual, {{37, 45}}), CSizes{3}) << "it covers more than a quarter of a line";
}

TEST(LineRanges, Rules)
{
    const CRects even = {{0, 0, 200, 10}, {0, 30, 200, 40}, {0, 60, 200, 70}};
    const CRects lastFarOff = {{0, 0, 200, 10}, {0, 20, 200, 30}, {0, 40, 200, 50}, {0, 100, 200, 110}};
    const CRects captioned = {{0, 0, 200, 10}, {110, 12, 180, 22}, {0, 50, 200, 60}};
    // A rule near a line belongs to it: 1 below it is an underline, 2 above its caption is a
    // blank, unless a vertical rule makes a grid. A blank begun within a line may go on below it:
    // 100 wide is enough for lines of 200, 99 isn't.
    const struct {
        const char* what;
        CRects lines, rules;
        CSizes sizes;
    } cases[] = {
        {"midway", even, {{0, 19, 200, 21}}, {1, 2}},
        {"beside the text", even, {{200, 19, 500, 21}}, {3}},
        {"an underline", even, {{0, 11, 200, 13}}, {3}},
        {"through a line", even, {{0, 33, 300, 37}}, {3}},
        {"a blank in a line", even, {{100, 38, 190, 40}}, {3}},
        {"above its caption", even, {{0, 26, 200, 28}}, {3}},
        {"the same in a grid", even, {{199, 0, 201, 70}, {0, 26, 200, 28}}, {1, 2}},
        {"a blank that goes on", even, {{100, 7, 190, 9}, {100, 19, 200, 21}}, {3}},
        {"too short for that", even, {{100, 7, 190, 9}, {101, 19, 200, 21}}, {1, 2}},
        {"a blank that goes on below its caption", captioned, {{100, 8, 190, 10}, {0, 34, 200, 36}}, {3}},
        {"a short line that is no caption", captioned, {{10, 8, 100, 10}, {0, 34, 200, 36}}, {2, 1}},
        {"a wide gap", lastFarOff, {}, {3, 1}},
        {"a blank bridges it", lastFarOff, {{0, 96, 200, 98}}, {4}},
    };
    for (const auto& [what, rects, rules, sizes] : cases) {
        const CLineObjects lines = ::Test::MakeLines(*createRuledPage(rules), rects);
        // The usual statistics would part all the lines of even, whose gaps are 20; its own make
        // that gap normal.
        EXPECT_EQ(split(lines, CalculateLinesStatistics(lines)), sizes) << what;
    }
}

TEST(LineRanges, DropCaps)
{
    const auto page = ::Test::CreateBlankPage();
    const struct {
        const char* what;
        CSInterval rows;
        CSizes sizes;
        int holder; // -1: set aside
    } cases[] = {
        {"at the start of the text", {0, 30}, {3, 2}, 0},
        {"at the start of a range", {70, 100}, {3, 2}, 1},
        {"within a range", {20, 50}, {3, 2}, -1},
        {"beside two ranges", {40, 80}, {3, 2}, -1},
        {"down to the accents of the next range", {20, 68}, {1, 2, 2}, 1},
    };
    for (const auto& [what, rows, sizes, holder] : cases) {
        SCOPED_TRACE(what);
        CExtractedLines extracted;
        extracted.Lines = ::Test::MakeLines(
            *page, {{40, 0, 200, 10}, {40, 20, 200, 30}, {40, 40, 200, 50}, {40, 66, 200, 80}, {40, 90, 200, 100}});
        // By rectangles the gap above this line is 16 and would join; by ranges it is 20 and
        // parts, hence {3, 2}. Rows 66 to 70 hold accents only, and the cap that reaches down to
        // 68 starts a range at its own top instead of being set aside.
        extracted.Lines[3]->SetVertRange(70, 80);
        const CDropCaps one = {::Test::MakeDropCap(*page, {0, rows.start, 30, rows.end})}, none;
        extracted.DropCaps = one;
        CDropCaps setAside;
        const CLineRanges ranges = split(extracted, usual, setAside);
        EXPECT_EQ(sizesOf(ranges), sizes);
        // With a holder of -1 no range may have the cap and setAside must; otherwise extracted
        // keeps it, along with the one range that holds it.
        EXPECT_EQ(setAside, holder < 0 ? one : none);
        EXPECT_EQ(extracted.DropCaps, holder < 0 ? none : one);
        for (int i = 0; i < ranges.Size(); ++i)
            EXPECT_EQ(ranges[i].DropCaps, i == holder ? one : none);
    }
}

}

}
