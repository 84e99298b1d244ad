/*
 * Checks what a paragraph derives from its lines: their order, its rectangle, edges and spacings,
 * and its quality. Lines are placed by rectangles, given as left, top, right and bottom, or found
 * on a drawn page, and are then joined by MakeParagraph. A test that changes the paragraph
 * afterwards calls Calculate before it reads the results again. The larger tests run through
 * tables in which one property at a time is varied.
 */
#include "Text/Test/TextLines.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

// A measure that has no lines to come from is -1, while the quality is the best one, as nothing
// speaks against the paragraph.
TEST(Paragraph, WithoutLines)
{
    const auto paragraph = CParagraphDocumentModelObject::Create(CreateBlankPage());
    paragraph->Calculate();
    EXPECT_EQ(paragraph->GetRect(), CSRect());
    EXPECT_EQ(paragraph->GetLineHeight(), -1);
    EXPECT_EQ(paragraph->GetInterlineGap(), -1);
    EXPECT_EQ(paragraph->GetWordSpacing(), -1);
    EXPECT_EQ(paragraph->GetLeftEdge(), -1);
    EXPECT_EQ(paragraph->GetQuality(), CQuality::BestQuality);
}

TEST(Paragraph, OrdersAndMeasuresItsLines)
{
    const auto page = Corvaine::IPageObjects::Create(DrawPage({
        "   AAA BBB",
        "   CC  DDD",
        "          ",
        "   EEE  F ",
    }));
    const CLineObjects lines = LinesOfDrawnPage(*page);
    // The lines are handed over out of order, and Calculate has to sort them.
    const auto paragraph = MakeParagraph({lines[2], lines[0], lines[1]});
    const auto dropCap = CDropCapDocumentModelObject::Create(page);
    dropCap->AddComponent(PlaceWord({0, 0, 20, 20}));
    paragraph->SetDropCap(dropCap);
    // Setting the drop cap has made the earlier results stale, and even the lines cannot be read
    // until Calculate has run.
    EXPECT_EQ(ThrownError([&] { paragraph->GetLines(); }), "InternalError");

    paragraph->Calculate();
    EXPECT_EQ(paragraph->GetLines(), lines);
    EXPECT_EQ(paragraph->GetRect(), CSRect(0, 0, 100, 40));
    // The drop cap widens the rectangle to 0 but does not move the left edge, which stays with the
    // lines.
    EXPECT_EQ(paragraph->GetLeftEdge(), 30);
    EXPECT_EQ(paragraph->GetLineHeight(), 7);
    EXPECT_EQ(paragraph->GetInterlineGap(), 13);
    // The gaps between words are one, two and two cells of 10 pixels, with a mean of 16.7.
    EXPECT_EQ(paragraph->GetWordSpacing(), 17);
}

TEST(Paragraph, Edges)
{
    // The indent is the first line's left less the left edge: 32 - 20 = 12, or 8 - 20 = -12 when
    // hanging. It must exceed the greater line height, so 12 counts beside heights of 10 but gives
    // 0 once a line is 12 high. It is also 0 in the last case, where the centre of 110 lies
    // outside the first line, which spans 40 to 60.
    const struct {
        const char* what;
        Vtl::CArray<CSRect> lines;
        TTextAlignment alignment;
        std::array<int, 4> leftCenterRightIndent;
    } cases[] = {
        {"one line", {{10, 0, 51, 10}}, TA_Left, {10, 30, 51, 0}},
        {"indented", {{32, 0, 200, 10}, {20, 20, 150, 30}}, TA_LeftAndRight, {20, 116, 200, 12}},
        {"hanging", {{8, 0, 200, 10}, {20, 20, 150, 30}}, TA_Left, {20, 104, 200, -12}},
        {"by no more than the greater height", {{32, 0, 200, 10}, {20, 20, 150, 32}}, TA_Left, {20, 116, 200, 0}},
        {"no indent without a left edge", {{32, 0, 200, 10}, {20, 20, 200, 30}}, TA_Right, {20, 116, 200, 0}},
        {"the centre is outside the edges", {{40, 0, 60, 10}, {20, 20, 200, 30}}, TA_Left, {20, 110, 200, 0}},
    };
    const auto page = CreateBlankPage();
    for (const auto& [what, lines, alignment, expected] : cases) {
        SCOPED_TRACE(what);
        const auto found = MakeParagraph(MakeLines(*page, lines), alignment);
        EXPECT_EQ(
            (std::array{found->GetLeftEdge(), found->GetCenter(), found->GetRightEdge(), found->GetFirstLineIndent()}),
            expected);
    }
}

TEST(Paragraph, Quality)
{
    // The first line is 10 high and the others 20. With the best quality at 1024, this leaves two
    // thirds of it in a body paragraph and half in a block.
    const Vtl::CArray<CSRect> uneven{{0, 0, 300, 10}, {0, 20, 300, 40}, {0, 50, 300, 70}};
    const struct {
        const char* what;
        Vtl::CArray<CSRect> lines;
        TTextAlignment alignment;
        int quality;
        TParagraphOrigin origin = TParagraphOrigin::Body;
        const char* language = "";
    } cases[] = {
        {"even", {{0, 0, 300, 10}, {0, 20, 100, 30}}, TA_Left, 1024},
        {"the same is not set to the right", {{0, 0, 300, 10}, {0, 20, 100, 30}}, TA_Right, 853},
        {"a line of half the height", uneven, TA_Left, 682},
        {"costs a block more", uneven, TA_Left, 512, TParagraphOrigin::Block},
        {"and nothing in Arabic", uneven, TA_Left, 1024, TParagraphOrigin::Body, "ar"},
        {"lines miss each other by half the limit", {{0, 0, 100, 10}, {185, 20, 300, 30}}, TA_Undefined, 597},
        {"centred, a short line first", {{125, 0, 175, 10}, {0, 20, 300, 30}}, TA_Center, 854},
        {"centred, a short line last", {{0, 0, 300, 10}, {125, 20, 175, 30}}, TA_Center, 1024},
    };
    for (const auto& [what, rects, alignment, quality, origin, language] : cases) {
        // Swapping the axes of both the lines and the writing must not change the quality.
        for (const bool isVertical : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", vertical" : ""));
            const auto page = CreateBlankPage(InLanguage(language));
            CLineObjects lines;
            for (const CSRect& rect : rects) {
                lines.Add(MakeLineOfWords(*page, {isVertical ? Transposed(rect) : rect}, {.IsVertical = isVertical}));
                // With perfect lines, whatever is missing from 1024 comes from the way they are
                // laid out.
                lines.back()->SetQuality(CQuality::BestQuality);
            }
            const auto paragraph = MakeParagraph(lines, alignment);
            paragraph->SetOrigin(origin);
            paragraph->Calculate();
            EXPECT_EQ(paragraph->GetQuality(), quality);
        }
    }
}

TEST(Paragraph, OnlyTheLinesBesideItsDropCapMayLeaveTheLeftEdge)
{
    const auto page = CreateBlankPage();
    const CLineObjects lines = MakeLines(*page, {{90, 0, 300, 10}, {90, 20, 300, 30}, {0, 40, 300, 50}});
    for (const auto& line : lines)
        line->SetQuality(CQuality::BestQuality);
    // A drop cap down to 30 stands beside both indented lines. One that ends at 20 only touches
    // the top of the second line, which then starts at 90 without a reason and lowers the quality.
    for (const auto& [bottom, quality] : {std::pair{30, 1024}, {20, 853}}) {
        const auto dropCap = CDropCapDocumentModelObject::Create(page);
        dropCap->AddComponent(PlaceWord({0, 0, 80, bottom}));
        const auto paragraph = MakeParagraph(lines);
        paragraph->SetDropCap(dropCap);
        paragraph->Calculate();
        EXPECT_EQ(paragraph->GetQuality(), quality);
    }
}

TEST(Paragraph, ALineCountsByItsLength)
{
    // The perfect line is three times as long as the worst one and pulls the result towards its
    // own quality.
    const CLineObjects lines = MakeLines(*CreateBlankPage(), {{0, 0, 300, 10}, {0, 20, 100, 30}});
    lines[0]->SetQuality(CQuality::BestQuality);
    lines[1]->SetQuality(CQuality::WorstQuality);
    EXPECT_EQ(MakeParagraph(lines)->GetQuality(), 811);
}

TEST(Paragraph, RefusesWhatDoesNotFit)
{
    const auto page = CreateBlankPage();
    const auto paragraph = MakeParagraph(MakeLines(*page, {{0, 0, 100, 10}}));
    // A paragraph holds lines of one kind, so an inverted or a vertical line is refused by one
    // that began with neither.
    for (const CLineFlags flags : {CLineFlags{.IsInverted = true}, CLineFlags{.IsVertical = true}})
        EXPECT_EQ(ThrownError([&] {
            paragraph->AddLine(MakeLineOfWords(*page, {{0, 20, 100, 30}}, flags));
        }),
            "InternalError");
    // Refused although the values agree with the line, which runs from 0 to 100 and has its centre
    // at 50.
    EXPECT_EQ(ThrownError([&] { paragraph->SetEdges(0, 50, 100); }), "InternalError");
}
