/*
 * Tests how an area is divided: the white part of a gap, straight cuts and their worth, cuts along
 * boxes and corners of separators, and the taking out of pictures. CMadeArea holds a page and an
 * area side by side and puts the lines into both, because the splits look at the objects of the
 * area as well as at the content of the page. The context is created from the page when the splits
 * are asked for, so whatever a test needs must have been added by then.
 */
#include "CompoundPage/Areas/PageAreaObjectsBuilder.h"
#include "CompoundPage/Splits/PageAreaSplitterByComplexPicture.h"
#include "CompoundPage/Splits/PageSimpleSplit.h"
#include "CompoundPage/Splits/PageSplitsGenerator.h"
#include "CompoundPage/Splits/WhiteGap.h"
#include "PageModels/Test/PrintedPage.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/SourcePicture.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using Test::CCanvas;
using Test::CPlacedPage;
using Test::MakeContext;
using Test::RectsOfAll;

namespace {

using CRects = std::vector<CSRect>;

// Text of 10 pixels, with 20 from line to line.
struct CMadeArea {
    explicit CMadeArea(const CSRect& rect = {0, 0, 400, 300}) : Area(Image::CreateRegion(rect))
    {
        // Limits that depend on the size of text follow from these two numbers, such as the least
        // width of 80 pixels for a vertical cut.
        Area.SetTextMeasures(10, 20);
    }

    void AddLine(const CSRect& rect, int textQuality = 1024)
    {
        const Vtl::CPtr<const CLineFragment> line = new CLineFragment(Page.Add(rect, textQuality));
        Area.AddPartOf(*line);
    }
    template<class TSeparator>
    void AddSeparator(const CSRect& rect)
    {
        // The direction follows from the shape: a rectangle higher than wide makes a vertical
        // separator.
        const Vtl::CPtr<const TSeparator> separator =
            new TSeparator(rect, rect.Height() > rect.Width(), CQuality::BestQuality);
        // The area is handed a plain pointer, so this array keeps the separator alive for as long
        // as the area is in use.
        separators.Add(separator);
        Area.AddPartOf(CSeparatorVariant(&*separator));
    }

    CPlacedPage Page;
    CPageArea Area;

private:
    Vtl::CArray<Vtl::CPtr<const CSeparator>> separators;
};

CRects getRects(const CRegions& regions)
{
    CRects rects;
    // Only bounding rectangles are compared. A part that surrounds another one, or has a corner
    // cut out, therefore shows the full extent.
    for (const CRegionPtr& region : regions)
        rects.push_back(GetRegionRect(*region));
    return rects;
}

// Around the parts that the first split of one of these kinds makes; empty: there is none.
CRects findParts(const CMadeArea& made, Vtl::CEnumSet<TPageSplitKind> kinds)
{
    // No obstacle types are passed, since the straight cuts are not wanted here. The first split
    // of a wanted kind decides, and later ones are not looked at.
    for (const auto& split : GeneratePageSplits(MakeContext(made.Page.Create()), made.Area, /*obstacleTypes*/ {})) {
        if (kinds.Has(split->GetKind()))
            return getRects(split->GetSubAreaRegions());
    }
    return {};
}

}

// The intruder at 90-95 leaves stretches of 90 and 5. With spacing 20, edges of up to 10 pixels
// are tried at once, and 90 is more than twice 5, so the right edge moves to 90. With 10-20 and
// 35-40 the stretches are 10, 15 and 60. Only 60 exceeds twice 10, so the left edge gives up two
// stretches and moves to 40.
TEST(PageSplits, WhiteGap)
{
    const struct {
        const char* what;
        CIntervals intruders;
        int lineSpacing;
        CSInterval white;
    } cases[] = {
        {"nothing in it", {}, 20, {0, 100}},
        {"covered by two together", {{-10, 60}, {60, 110}}, 20, {}},
        {"covered at both edges", {{-10, 10}, {80, 110}}, 20, {10, 80}},
        {"a thing near an edge", {{90, 95}}, 20, {0, 90}},
        {"not near enough for small text", {{90, 91}}, 4, {0, 100}},
        {"in the middle", {{35, 40}}, 40, {0, 100}},
        {"little white behind it", {{10, 20}, {35, 40}}, 20, {40, 100}},
        {"as much white on one side as on the other", {{10, 90}}, 30, {0, 100}},
    };
    // With spacing 4 the limit is 8, so a stretch of 9 behind 90-91 is never tried and the gap
    // stays whole. Two stretches of 10 stay as well, as neither has a wide one behind it.
    for (const auto& [what, intruders, lineSpacing, white] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(FindWhiteGap({0, 100}, intruders, lineSpacing), white);
    }
}

TEST(PageSplits, StraightCutsRunBetweenObjects)
{
    struct CCut {
        bool IsVertical;
        CSInterval Gap;
        // Lets whole lists be compared, so the order of the cuts is tested too.
        bool operator==(const CCut&) const = default;
    };
    const struct {
        const char* what;
        CSRect area;
        std::vector<std::pair<CSRect, int>> lines; // with their text qualities
        std::vector<CCut> cuts;
    } cases[] = {
        {"a headline over two columns", {0, 0, 400, 300},
            {{{10, 10, 390, 30}, 1024}, {{10, 50, 190, 290}, 1024}, {{210, 50, 390, 290}, 1024}}, {{false, {30, 50}}}},
        {"two columns", {0, 0, 400, 300}, {{{10, 10, 190, 290}, 1024}, {{210, 10, 390, 290}, 1024}},
            {{true, {190, 210}}}},
        {"too narrow", {0, 0, 80, 300}, {{{5, 10, 30, 290}, 1024}, {{50, 10, 75, 290}, 1024}}, {}},
        {"doubtful text in a gap", {0, 0, 400, 300},
            {{{10, 10, 390, 100}, 1024}, {{100, 106, 120, 110}, 716}, {{10, 116, 390, 290}, 1024}},
            {{false, {100, 116}}}},
        {"sure text in a gap", {0, 0, 400, 300},
            {{{10, 10, 390, 100}, 1024}, {{100, 106, 120, 110}, 717}, {{10, 116, 390, 290}, 1024}},
            {{false, {100, 106}}, {false, {110, 116}}}},
    };
    // The area of 80 pixels has an open gap from 30 to 50, but its width must exceed 8 text
    // heights of 10. In the last two cases a text 4 pixels high and 20 long leaves gaps of 6 on
    // both sides. Its length is just the two text heights allowed, so quality alone decides: at
    // 716 the gaps become 100-116, at 717 both remain.
    for (const auto& [what, rect, lines, cuts] : cases) {
        SCOPED_TRACE(what);
        CMadeArea made(rect);
        for (const auto& [line, quality] : lines)
            made.AddLine(line, quality);
        const CPageSplits splits = GeneratePageSplits(MakeContext(made.Page.Create()), made.Area, PAT_Line);
        std::vector<CCut> found;
        for (const auto& split : splits) {
            // The cast to a reference throws for any other kind of split, so the test also shows
            // that nothing but straight cuts came.
            const auto& cut = dynamic_cast<const CPageSimpleSplit&>(*split);
            found.push_back({cut.IsVertical(), cut.GetGap()});
        }
        EXPECT_EQ(found, cuts);
    }
}

// A gap of 20 pixels, as wide as the line spacing.
TEST(PageSplits, WhatLiesInAGapTellsItsWorth)
{
    const struct {
        const char* what;
        // A plain function pointer is enough, as none of the lambdas captures anything.
        void (*add)(CMadeArea& area);
        int width;
    } cases[] = {
        {"nothing", [](CMadeArea&) {}, 20},
        {"a line across",
            [](CMadeArea& area) {
                area.AddLine({100, 100, 300, 110});
            },
            2},
        {"a rule along",
            [](CMadeArea& area) {
                area.AddSeparator<CBlackSeparator>({199, 0, 201, 300});
            },
            60},
        {"a rule along half of it",
            [](CMadeArea& area) {
                area.AddSeparator<CBlackSeparator>({199, 0, 201, 150});
            },
            20},
        {"white along",
            [](CMadeArea& area) {
                area.AddSeparator<CWhiteSeparator>({185, 0, 205, 300});
            },
            27},
        {"a rule across",
            [](CMadeArea& area) {
                area.AddSeparator<CBlackSeparator>({100, 100, 300, 102});
            },
            10},
        {"a rule across its end",
            [](CMadeArea& area) {
                area.AddSeparator<CBlackSeparator>({100, 0, 300, 2});
            },
            16},
    };
    for (const auto& [what, add, width] : cases) {
        SCOPED_TRACE(what);
        CMadeArea made;
        add(made);
        const CPageSimpleSplit split(made.Area, *made.Page.Content, {190, 210}, true);
        EXPECT_EQ(split.GetEffectiveGapWidth(/*shouldIgnoreObjectsAcross*/ false), width);
    }
}

// On the left only the first line counts. The second shares its rows and stands behind it, the
// third ends 70 pixels before the gap, and the speck is passed over. On the right a line that
// starts 20 pixels after the gap still faces it.
TEST(PageSplits, LinesFaceAGapUnlessOthersStandBefore)
{
    CMadeArea made;
    made.AddLine({20, 10, 185, 20});
    made.AddLine({100, 12, 150, 22}); // behind it
    made.AddLine({20, 50, 120, 60});  // far from the gap
    made.AddLine({188, 80, 190, 82}); // a speck
    made.AddLine({212, 40, 300, 50});
    made.AddLine({215, 10, 380, 20});
    made.AddLine({230, 200, 240, 210});
    const CPageSimpleSplit split(made.Area, *made.Page.Content, {190, 210}, true);
    EXPECT_EQ(RectsOfAll(split.GetLinesBeforeCut()), (CRects{{20, 10, 185, 20}}));
    EXPECT_EQ(
        RectsOfAll(split.GetLinesAfterCut()), (CRects{{212, 40, 300, 50}, {215, 10, 380, 20}, {230, 200, 240, 210}}));
}

// Text has a margin of 3/2 points, here 2 pixels.
TEST(PageSplits, PartsReachIntoTheGap)
{
    const struct {
        CSInterval gap;
        CRects parts;
    } cases[] = {
        {{190, 210}, {{0, 0, 192, 300}, {208, 0, 400, 300}}},
        {{190, 191}, {{0, 0, 191, 300}, {190, 0, 400, 300}}},
    };
    for (const auto& [gap, parts] : cases) {
        const CMadeArea made;
        EXPECT_EQ(getRects(CPageSimpleSplit(made.Area, *made.Page.Content, gap, true).GetSubAreaRegions()), parts);
    }
}

// The first part is the inside of the box without its border of 2 pixels, the second is what
// stands beside it. With text on the left alone that is the strip up to the box; with text above
// as well it goes round the corner, and its bounding rectangle is the whole area. Text on two
// opposite sides prevents the split. Two lines that run into the box are tolerated, three are not.
TEST(PageSplits, BoxesPartWhatStandsBesideThem)
{
    const struct {
        const char* what;
        CRects lines;
        CRects parts;
    } cases[] = {
        {"nothing", {}, {{102, 102, 298, 198}}},
        {"text on the left", {{20, 140, 80, 150}}, {{102, 102, 298, 198}, {0, 0, 100, 300}}},
        {"text on the left and above", {{20, 140, 80, 150}, {150, 20, 250, 30}},
            {{102, 102, 298, 198}, {0, 0, 400, 300}}},
        {"text on both sides", {{20, 140, 80, 150}, {320, 140, 380, 150}}, {}},
        {"two lines that run into it", {{20, 120, 180, 130}, {20, 140, 180, 150}},
            {{102, 102, 298, 198}, {0, 0, 100, 300}}},
        {"three such lines", {{20, 120, 180, 130}, {20, 140, 180, 150}, {20, 160, 180, 170}}, {}},
    };
    for (const auto& [what, lines, parts] : cases) {
        SCOPED_TRACE(what);
        CMadeArea made;
        made.Page.AddFrame({100, 100, 300, 200});
        // The boxes are built from the frame in the page content and then handed to the area,
        // which doesn't get them from the page by itself.
        CSeparatorsBoxesBuilder builder(*made.Area.GetRegion(), made.Page.Content->GetResolution());
        builder.CollectSeparatorsInArea(*made.Page.Content, SK_Black, TAreaFit::Inside);
        for (const CSeparatorsBox& box : builder.BuildBoxes())
            made.Area.AddPartOf(box);
        // In each case the box has this line of its own, whatever stands beside it.
        made.AddLine({150, 140, 250, 150});
        for (const CSRect& line : lines)
            made.AddLine(line);
        EXPECT_EQ(findParts(made, {PSK_BoxInternal, PSK_BoxCutting}), parts);
    }
}

// The rules close off the upper left corner up to column 200 and row 150. The other part has the
// shape of an angle and so shows the rectangle of the whole area. The second line spans the
// columns 150 to 350 and would be cut by the upright rule, so there is no split.
TEST(PageSplits, SeparatorsCutOffACorner)
{
    const struct {
        const char* what;
        CSRect line;
        CRects parts;
    } cases[] = {
        {"text on all sides", {250, 20, 350, 30}, {{0, 0, 200, 150}, {0, 0, 400, 300}}},
        {"a line through the corner's side", {150, 20, 350, 30}, {}},
    };
    for (const auto& [what, line, parts] : cases) {
        SCOPED_TRACE(what);
        CMadeArea made;
        made.Page.AddRule({200, 0, 202, 150});
        made.Page.AddRule({0, 150, 202, 152});
        // One line stands in the corner and two below it; the line of the case adds the fourth, on
        // the right of the upright rule.
        for (const CSRect& other :
            {CSRect(20, 20, 100, 30), CSRect(20, 200, 100, 210), CSRect(250, 200, 350, 210), line})
            made.AddLine(other);
        EXPECT_EQ(findParts(made, PSK_SeparatorsCorner), parts);
    }
}

TEST(PageAreaSplitterByComplexPicture, PartsAPhotographFromText)
{
    CCanvas canvas(400, 500, 150);
    // The product of the two sines changes its sign from field to field, which paints a light and
    // dark pattern over the upper half of the page. The text starts 50 points below it.
    canvas.Paint(0, 0, 400, 250, [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 60; });
    canvas.DrawColumn(50, 350, 300, 8, 13);
    CDocumentModelContext context = MakeContext(canvas);
    context.EnabledModels = AllDocumentModelKinds;
    CPageArea area(context.GetRegion());
    // The splitter works on the objects of the area, so they must be built before it is called.
    BuildPageAreaObjects(context, area);
    const CRxycCoverage coverage = context.GetRxycPage()->CreateCoverage(CQuality(768));

    ASSERT_TRUE(CPageAreaSplitterByComplexPicture(context, coverage).Split(area));
    ASSERT_EQ(area.GetParts().Size(), 2);
    const CPageArea &photograph = *area.GetParts()[0], &text = *area.GetParts()[1];
    EXPECT_LT(photograph.GetRect().bottom, text.GetRect().top);
    // The photograph comes back finished, with an instance of its own, while the text is left for
    // others to read.
    EXPECT_EQ(photograph.State, TPageAreaState::Examined);
    EXPECT_NE(photograph.Instance, nullptr);
    EXPECT_EQ(text.Instance, nullptr);
}

// Of a source document.
TEST(PageAreaSplitterByComplexPicture, TakesOutPicturesThatCutNoText)
{
    CMadeArea made({0, 0, 1000, 600});
    made.Page.Language->TextType = Corvaine::TT_Source;
    for (int top = 100; top < 500; top += 12)
        made.AddLine({50, top, 450, top + 10});
    // Each picture goes into the page as well as into the area, since the area here is filled by
    // hand.
    for (const CSRect& picture : {CSRect(600, 100, 950, 500), CSRect(100, 205, 500, 595)})
        made.Area.AddPartOf(*made.Page.Add(picture, 0));
    // Created only now, after the text type, the lines and the pictures are all on the page.
    const CDocumentModelContext context = MakeContext(made.Page.Create());
    const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*context.GetRegion(), context.PageObjects);
    const CRxycCoverage coverage = cut->CreateCoverage(CQuality(768));

    ASSERT_TRUE(CPageAreaSplitterByComplexPicture(context, coverage).Split(made.Area));
    CRects parts;
    for (const auto& part : made.Area.GetParts())
        parts.push_back(part->GetRect());
    EXPECT_EQ(parts, (CRects{{600, 100, 950, 500}, {0, 0, 1000, 600}}));
}
