/*
 * Runs the resolver over whole lists of objects and paragraphs and checks what is left of them.
 * The helper resolve hands its own copies of the lists to Resolve, which changes them in place,
 * and returns them together with the drop cap fragments that Resolve gives back. The tests then
 * compare rectangles, sizes or paragraphs with what is expected. Where a test has a table of
 * cases, SCOPED_TRACE puts the name of the case into a failure message.
 */
#include "Conflicts/Test/Rivals.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CObjects = CDocumentObjectsConflictsResolver::CObjects;

// Objects and Paragraphs are the lists as Resolve leaves them; Fragments is its return value, the
// components of drop caps whose paragraphs were split.
struct CResolved {
    CObjects Objects;
    CParagraphs Paragraphs;
    CDropCapDocumentModelObject::CComponents Fragments;
};

// The lists are taken by value because Resolve edits its arguments. That lets SpuriousObjects send
// the same object and paragraphs through twice and start from the full lists both times.
CResolved resolve(const CPagePtr& page, CObjects objects, CParagraphs paragraphs = {}, bool removesSpurious = false)
{
    CDocumentObjectsConflictsResolver resolver(*page, nullptr, RivalsTextHeight);
    // Off unless a test asks for it, so that the other tests see the rules between objects and
    // paragraphs without this extra step.
    resolver.ShouldRemoveSpuriousObjects = removesSpurious;
    const auto fragments = resolver.Resolve(paragraphs, objects);
    return {objects, paragraphs, fragments};
}

}

// HasRule must give the same answer for both orders of a pair. Two objects of one type have no
// rule, and neither do a paragraph and a table.
TEST(DocumentObjectsConflictsResolver, RulesAreForTwoDifferentTypes)
{
    using CResolver = CDocumentObjectsConflictsResolver;
    EXPECT_TRUE(CResolver::HasRule(DMOT_Chart, DMOT_Table) && CResolver::HasRule(DMOT_Table, DMOT_Chart));
    EXPECT_FALSE(CResolver::HasRule(DMOT_Table, DMOT_Table) || CResolver::HasRule(DMOT_Paragraph, DMOT_Table));
    const CPagePtr page = CPlacedPage().Create();
    const auto table = MakeTable(page, {100, 100, 200, 200});
    EXPECT_EQ(ThrownError([&] { Wins(page, *table, *table); }), "InternalError");
}

TEST(DocumentObjectsConflictsResolver, ObjectsThatStay)
{
    const CPagePtr page = CPlacedPage().Create();
    // The middle place shares 20 pixels with each of the others (180 to 200 and 300 to 320), while
    // upper and lower are 100 pixels apart. So only an object in the middle can be a rival of
    // both.
    const CSRect upper(100, 100, 300, 200), middle(100, 180, 300, 320), lower(100, 300, 300, 400);
    // Makes a table whose top border is a black separator 10 pixels high. For the lower place it
    // takes up y = 300 to 310: a picture that ends at 310 touches nothing but the rule, one that
    // ends at 330 reaches 20 pixels into the cells.
    const auto ruledTable = [&](const CSRect& rect) {
        const Vtl::CPtr<CTableStructure> structure = PlaceTable(CPlacedPage(), rect);
        CTableSplitPoints splitPoints;
        splitPoints.Borders[S_Top] =
            new CSplitPoint(false, {rect.left, rect.top, rect.right, rect.top + 10}, SPT_BlackSeparator);
        structure->SetGrid(splitPoints);
        return MakeTable(page, structure);
    };
    // The expected rectangles run from top to bottom, whatever the order of the input. In the
    // chain of three, the weak mark would lose to the picture, but the picture loses to the table;
    // the mark has no other rival and must stay.
    const struct {
        const char* what;
        CObjects objects;
        std::vector<CSRect> rects;
    } cases[] = {
        {"none", {}, {}},
        {"in any order", {MakeTable(page, lower), MakeMark(page, upper)}, {upper, lower}},
        {"of one type", {MakePicture(page, upper), MakePicture(page, middle)}, {upper, middle}},
        {"a mark in a table", {MakeMark(page, upper), MakeTable(page, middle)}, {middle}},
        {"beaten by one that is beaten itself",
            {MakeMark(page, upper, 100), MakePicture(page, middle), MakeTable(page, lower)}, {upper, lower}},
        {"beaten by one that also beats another",
            {MakeTable(page, {100, 100, 300, 400}), MakeMark(page, upper), MakeMark(page, lower)},
            {{100, 100, 300, 400}}},
        {"a picture on the rule of a table", {MakePicture(page, {100, 200, 300, 310}), ruledTable(lower)},
            {{100, 200, 300, 310}, lower}},
        {"one that reaches below the rule", {MakePicture(page, {100, 200, 300, 330}), ruledTable(lower)}, {lower}},
    };
    for (const auto& [what, objects, rects] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(RectsOfAll(resolve(page, objects).Objects), rects);
    }
}

TEST(DocumentObjectsConflictsResolver, SpuriousObjects)
{
    // The page is wide enough to hold a paragraph 1300 pixels wide and a chart beside it.
    const CPlacedPage drawn({0, 0, 2000, 1000});
    // A gap that a wide paragraph runs over.
    drawn.Content->WhiteSeparators[true]->Add(new CWhiteSeparator({900, 100, 920, 600}, true, CQuality::BestQuality));
    const CPagePtr page = drawn.Create();
    // Sixteen lines, 20 pixels high and 30 apart, from y = 110 to 580. They run from x = 200 to
    // 1500 and so cross the white gap at 900 to 920.
    const auto makeParagraph = [&](TTextAlignment alignment) {
        Vtl::CArray<CSRect> lines;
        for (int y = 110; y < 590; y += 30)
            lines.Add({200, y, 1500, y + 20});
        return MakeParagraph(MakeLines(*page, lines), alignment);
    };
    // Keeps the separators that the sides of the boxes refer to. It is declared before the cases,
    // so it is destroyed after the charts in them.
    Vtl::CPointerArray<const CBlackSeparator> rules;
    const auto makeFlowChart = [&](const CSRect& box) {
        const CBlackSeparator* const rule = rules.emplace_back(new CBlackSeparator(box, false, CQuality::BestQuality));
        const Vtl::CPtr<CFlowChart> chart = new CFlowChart;
        chart->AddElement(CSeparatorsBox{box, {CSeparatorsBoxSide{{}, {rule}}}});
        return MakeChart(page, Vtl::CPtr<CChart>(chart));
    };
    const CSRect inside(300, 200, 600, 300);
    // Qualities 613 and 614 lie on either side of the limit for a weak table. The table that
    // reaches below ends at 600, past the last line at 580. The first flow chart surrounds the
    // paragraph; the second starts at x = 1550, to the right of it.
    const struct {
        const char* what;
        CObjectPtr object;
        TTextAlignment alignment;
        bool stays;
    } cases[] = {
        {"a weak table in a justified paragraph", MakeTable(page, inside, 613), TA_LeftAndRight, false},
        {"in a ragged one", MakeTable(page, inside, 613), TA_Left, true},
        {"a good table", MakeTable(page, inside, 614), TA_LeftAndRight, true},
        {"a table that reaches below the paragraph", MakeTable(page, {300, 200, 600, 600}, 613), TA_LeftAndRight, true},
        {"a flow chart that is a frame around text", makeFlowChart({100, 50, 1600, 700}), TA_Left, false},
        {"one beside the text", makeFlowChart({1550, 50, 1900, 700}), TA_Left, true},
    };
    for (const auto& [what, object, alignment, stays] : cases) {
        SCOPED_TRACE(what);
        const CParagraphs paragraphs{makeParagraph(alignment)};
        // The flag converts to the expected count, 1 or 0. With the removal switched off, the same
        // object must stay in each case.
        EXPECT_EQ(resolve(page, {object}, paragraphs, true).Objects.Size(), stays);
        EXPECT_EQ(resolve(page, {object}, paragraphs, false).Objects.Size(), 1);
    }
}

TEST(DocumentObjectsConflictsResolver, CaptionsBelongToOneObject)
{
    // The line at 310 to 330 is 10 pixels from the picture above it and 10 from the table below,
    // so both could claim it as a caption.
    const CPagePtr page = CPlacedPage().Create();
    const auto makeLine = [&](int top) { return MakeParagraph(MakeLines(*page, {{200, top, 500, top + 20}})); };
    const CParagraphs paragraphs{makeLine(70), makeLine(310)};
    const CObjectPtr upper = MakePicture(page, {200, 100, 500, 300}), lower = MakeTable(page, {200, 340, 500, 500});
    const CResolved resolved = resolve(page, {lower, upper}, paragraphs);
    // The picture grows from 100 to 300 into 70 to 330, taking both lines, and the table keeps its
    // place. Captions leave the list of paragraphs, so no line is counted twice.
    EXPECT_EQ(RectsOfAll(resolved.Objects), (std::vector<CSRect>{{200, 70, 500, 330}, {200, 340, 500, 500}}));
    EXPECT_TRUE(resolved.Paragraphs.empty());
}

TEST(DocumentObjectsConflictsResolver, ParagraphsMakeWay)
{
    const CPagePtr page = CPlacedPage().Create();
    const CSRect first(100, 100, 800, 120), second(100, 130, 800, 150), third(100, 160, 800, 180);
    const struct {
        const char* what;
        CObjectPtr object;
        bool isSplit;
        std::vector<CSRect> lines = {}; // that are left of it
    } cases[] = {
        {"a quarter of a line", MakeAgglomerate(page, {100, 175, 800, 400}), false},
        {"more", MakeAgglomerate(page, {100, 174, 800, 400}), true, {first, second}},
        {"something low in the middle", MakeAgglomerate(page, {100, 134, 800, 146}), true, {first, third}},
        {"all of it", MakeAgglomerate(page, {100, 90, 800, 190}), true},
        {"written over it", MakeMark(page, {100, 90, 800, 190}), false},
    };
    for (const auto& [what, object, isSplit, lines] : cases) {
        SCOPED_TRACE(what);
        // Built anew in each round, so that a split in one case can't affect the next.
        const auto paragraph = MakeParagraph(MakeLines(*page, {first, second, third}));
        const auto dropCap = MakeDropCap(*page, {60, 100, 90, 150});
        paragraph->SetDropCap(dropCap);
        paragraph->Calculate();
        const CResolved resolved = resolve(page, {object}, {paragraph});
        // A split paragraph gives up its drop cap, even when the first line beside it is left; the
        // components come back as fragments so that they aren't lost. Otherwise the paragraph
        // stays in the list and nothing is returned.
        if (isSplit) {
            EXPECT_EQ(RectsOfAll(resolved.Paragraphs), lines);
            EXPECT_EQ(resolved.Fragments, dropCap->GetComponents());
        } else {
            EXPECT_EQ(resolved.Paragraphs, CParagraphs{paragraph});
            EXPECT_TRUE(resolved.Fragments.empty());
        }
    }
}
