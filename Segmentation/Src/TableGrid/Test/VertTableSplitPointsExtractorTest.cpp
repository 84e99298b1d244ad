/*
 * Checks how vertical split points between table columns are found from black and dotted rules,
 * from white gaps in the text and from white rectangles in neighbouring rows. Each test fills a
 * CTableArea with text and separators, then runs the whole extractor through extract, or a single
 * search step on what createSearch returns. Both read the area as it is at that moment, so a test
 * can add objects between calls and compare the results.
 */
#include "TableGrid/SplitPoints/VertTableSplitPointsExtractor.h"

#include "TableGrid/SplitPoints/ColumnsSearch.h"
#include "TableGrid/Test/TableArea.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

constexpr int lineHeight = 20;

CSplitPoints extract(const CTableArea& area, const CTableColumns& columns = {})
{
    // A new page is made from the area on each call, so text added since the last call is seen.
    const auto page = area.Create();
    return CVertTableSplitPointsExtractor(
        area.Rect, *page, *area.Lines, area.Separators, lineHeight, lineHeight, columns, false)
        .Extract();
}

CColumnsSearch createSearch(const CTableArea& area)
{
    // Static, so that it outlives this call in case the search keeps a reference to it.
    static const CTableColumns noColumns;
    return {.TableRect = area.Rect,
        .Content = *area.Content,
        .Lines = *area.Lines,
        .TableColumns = noColumns,
        .WhiteSeparators = {},
        .LineHeight = lineHeight,
        .KernelHeight = lineHeight,
        .IsSourceText = false,
        .IsHieroglyphic = false,
        .IsWordProfileMode = false};
}

// Two columns with 45 pixels between them.
void addColumns(CTableArea& area)
{
    // Makes ten rows, with tops from 110 to 470.
    for (int top = 110; top < 500; top += 40) {
        area.AddText({105, top, 195, top + 20});
        area.AddText({240, top, 495, top + 20});
    }
}

}

TEST(VertTableSplitPointsExtractor, RulesOfABlankForm)
{
    struct CRule {
        CSRect rect;
        int quality;
        bool operator==(const CRule&) const = default;
    };
    // Rules are clipped to the table's height, 100 to 500. One of 40 pixels, twice the line
    // height, is dropped at quality 512 and comes back with half its quality at 1000. The pieces
    // of the broken rule are 10 pixels apart and become one, whatever their order. Two rules 13
    // pixels apart stay two at quality 1024 but merge at 900, unless they share no height.
    const struct {
        const char* what;
        std::vector<CRule> rules, found;
    } cases[] = {
        {"clipped to the table", {{{200, 50, 202, 600}, 1024}}, {{{200, 100, 202, 500}, 1024}}},
        {"as short as a letter", {{{200, 200, 202, 240}, 512}, {{300, 200, 302, 240}, 1000}},
            {{{300, 200, 302, 240}, 500}}},
        {"broken", {{{201, 300, 203, 500}, 1024}, {{200, 100, 202, 290}, 1024}}, {{{200, 100, 203, 500}, 1024}}},
        {"double", {{{200, 100, 202, 500}, 1024}, {{215, 100, 217, 500}, 1024}},
            {{{200, 100, 202, 500}, 1024}, {{215, 100, 217, 500}, 1024}}},
        {"doubtful and double", {{{200, 100, 202, 500}, 900}, {{215, 100, 217, 500}, 900}},
            {{{200, 100, 217, 500}, 900}}},
        {"doubtful, one below the other", {{{200, 100, 202, 300}, 900}, {{215, 300, 217, 500}, 900}},
            {{{200, 100, 202, 300}, 900}, {{215, 300, 217, 500}, 900}}},
    };
    for (const auto& [what, rules, found] : cases) {
        SCOPED_TRACE(what);
        CTableArea area;
        for (const auto& [rect, quality] : rules)
            area.AddSeparator<CBlackSeparator>(rect, quality);
        std::vector<CRule> extracted;
        for (const auto& splitPoint : extract(area))
            extracted.push_back({splitPoint->GetRect(), splitPoint->GetQuality().Value()});
        EXPECT_TRUE(extracted == found);
    }
}

TEST(VertTableSplitPointsExtractor, LettersBelowEachOtherAreNoDots)
{
    CTableArea area;
    const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
    // Ten dots, 40 pixels from one to the next, which is the pitch of text rows with a line height
    // of 20. The last one ends at 462, like the separator.
    for (int y = 100; y < 500; y += 40)
        dots->Add(new CRasterComponent(CSRect(200, y, 201, y + 2)));
    CDottedSeparator* const separator = area.AddSeparator<CDottedSeparator>({200, 100, 201, 462}, 1000);
    separator->Dots = dots;
    EXPECT_EQ(Outline(extract(area)), CSplitPointPieces());
    // The dots stay the same; only the quality rises from 1000 to the best, and that is enough for
    // the separator to be accepted.
    separator->Quality = CQuality::BestQuality; // and thin
    EXPECT_EQ(Outline(extract(area)), (CSplitPointPieces{{separator->GetRect(), SPT_DottedSeparator}}));
}

TEST(VertTableSplitPointsExtractor, WhiteBetweenColumns)
{
    // Text fades out over some pixels, so a gap is a little narrower than the white.
    const CSplitPointPieces gap = {{{197, 100, 238, 500}, SPT_WhiteGap}};
    // The same area is used to the end, so each step builds on the text and separators added
    // before it.
    CTableArea area;
    addColumns(area);
    const CSplitPoints plain = extract(area);
    ASSERT_EQ(Outline(plain), gap);
    // The middle of 197 and 238, rounded down.
    EXPECT_EQ(plain[0]->GetPosition(), 217);

    // Known columns set the edges themselves: the gap runs from the right edge of one, 200, to the
    // left edge of the next, 230, wherever the text ends.
    const CTableColumns columns = {{.Rect = {100, 100, 200, 500}}, {.Rect = {230, 100, 345, 500}}};
    EXPECT_EQ(Outline(extract(area, columns)), (CSplitPointPieces{{{200, 100, 230, 500}, SPT_WhiteGap}}));

    area.AddText({213, 150, 222, 170}); // something small in the gap neither closes nor parts it
    const CSplitPoints disturbed = extract(area);
    ASSERT_EQ(Outline(disturbed), gap);
    EXPECT_LT(disturbed[0]->GetQuality(), plain[0]->GetQuality());

    // The separator is one pixel wider than the gap on each side and the gap takes over its edges.
    // The middle stays at 217, so only the quality may change.
    area.AddSeparator<CWhiteSeparator>({196, 100, 239, 500});
    const CSplitPoints confirmed = extract(area);
    ASSERT_EQ(Outline(confirmed), (CSplitPointPieces{{{196, 100, 239, 500}, SPT_WhiteGap}}));
    EXPECT_GT(confirmed[0]->GetQuality(), disturbed[0]->GetQuality());
    EXPECT_EQ(confirmed[0]->GetPosition(), disturbed[0]->GetPosition());
}

// How much text may run through a gap depends on how high the profile usually is, before its small peaks are smoothed
// away.
TEST(VertTableSplitPointsExtractor, StrayWordsBesideAHalfCrossedGap)
{
    CTableArea area;
    // Five rows run across 190 to 220 and five leave it free, so the gap is crossed in half of the
    // ten rows. Its middle is 205, the position looked for below.
    for (int top = 110; top < 500; top += 80) {
        area.AddText({110, top, 290, top + 20});
        area.AddText({110, top + 40, 190, top + 60});
        area.AddText({220, top + 40, 290, top + 60});
    }
    const auto isGapFound = [&] {
        return std::ranges::any_of(extract(area), [](const auto& gap) { return gap->GetPosition() == 205; });
    };
    EXPECT_TRUE(isGapFound());
    // These five words stand far from the gap, in one row only. They add 100 pixels of width where
    // the profile is a single row high, so its average over the covered width falls from about 9
    // rows to 6, and five crossing rows become too many.
    for (int left = 340; left < 490; left += 30)
        area.AddText({left, 110, left + 20, 130});
    EXPECT_FALSE(isGapFound());
}

TEST(VertTableSplitPointsExtractor, WhiteRectanglesAboveEachOther)
{
    CTableArea area;
    const auto addRow = [&](int top, int left, int right) {
        area.AddText({105, top, left, top + 20});
        area.AddText({right, top, 495, top + 20});
    };
    addRow(110, 190, 230);
    addRow(150, 192, 232);
    // Two rows one above the other aren't enough for a gap.
    EXPECT_TRUE(FindGapsByWhiteRects(createSearch(area)).empty());
    addRow(190, 194, 234);
    // Its white has its middle at 233, outside the 194 to 230 that the other three rows have in
    // common.
    addRow(230, 196, 270); // its middle lies beside the others
    const CSplitPoints gaps = FindGapsByWhiteRects(createSearch(area));
    // The gap is what the three rows share: the largest left edge, 194, and the smallest right
    // edge, 230. It ends at 210, the bottom of the third row.
    ASSERT_EQ(Outline(gaps), (CSplitPointPieces{{{194, 110, 230, 210}, SPT_WhiteRectsGap}}));
    EXPECT_EQ(gaps[0]->GetPieces().Size(), 3);
}

TEST(VertTableSplitPointsExtractor, MarksSpoilNarrowGaps)
{
    CTableArea area;
    for (int top = 110; top < 430; top += 40) {
        area.AddText({120, top, 195, top + 20});
        area.AddText({225, top, 300, top + 20});
    }
    // The first gap is as wide as the line height, 20. The second is 30 wide, and marks don't
    // lower its rating.
    const CSplitPoint gap(true, {200, 100, 220, 500}, SPT_WhiteGap), wideGap(true, {195, 100, 225, 500}, SPT_WhiteGap);
    // In none to five of eight rows.
    for (const int quality : {1024, 1024, 780, 585, 439, 341}) {
        EXPECT_EQ(RateMarksInGap(createSearch(area), gap), quality);
        EXPECT_EQ(RateMarksInGap(createSearch(area), wideGap), CQuality::BestQuality);
        // The area starts with 16 words, two in each of eight rows, so the words beyond 16 are the
        // marks added so far. Each new mark thus goes one row further down, near the foot of the
        // text: 125 to 129 in the row from 110 to 130. It is added after the ratings, so the first
        // round sees none.
        const int top = 125 + 40 * (area.Content->WordFragments->Size() - 16);
        area.Add({208, top, 212, top + 4}, 64, 1024);
    }
}
