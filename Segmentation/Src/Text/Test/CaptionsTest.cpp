/*
 * Checks captions from three sides: the measures of a caption and its link to an object, the
 * search for one above or below a picture, and its rating. The search tests place text by its
 * distance from a fixed picture, so the same case can be run on both sides. They go through the
 * finder's two steps, first the selection of candidates that keep clear of the objects, then the
 * search on one side. The rating test builds lines from word rectangles and puts a black rule on
 * the page where a case needs one.
 */
#include "Text/Captions/CaptionQualityCalculator.h"
#include "Text/Captions/CaptionsFinder.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

using ::Test::CreateBlankPage, ::Test::MakeLineOfWords, ::Test::MakeLines, ::Test::MakeParagraph;

class CCaptioned : public ICaptionedDocumentModelObject {
public:
    int Changes = 0;

private:
    void OnCaptionChanged() override { Changes++; }
};

constexpr CSRect picture(200, 400, 600, 600);
constexpr int lineHeight = 20;

// Lines that touch each other, so far out from one side of the picture.
struct CPlacedText {
    // Counts from the picture's edge to the nearest edge of the text; a negative value moves the
    // text into the picture.
    int Distance;
    int Lines = 1, LineHeight = lineHeight;
    CSInterval Columns = {200, 600};
    TParagraphOrigin Origin = TParagraphOrigin::Leftover;
    ::Test::CLineFlags Flags = {};
};

Vtl::CPtr<CParagraphDocumentModelObject> place(const CPlacedText& text, TCaptionSide side)
{
    const int height = text.Lines * text.LineHeight;
    // With a distance of 10 a single line lies at 370 to 390 above the picture and at 610 to 630
    // below it. Further lines extend the text away from the picture, not towards it.
    const int top = side == CS_Above ? picture.top - text.Distance - height : picture.bottom + text.Distance;
    Vtl::CArray<CSRect> rects;
    for (int y = top; y < top + height; y += text.LineHeight)
        rects.Add({text.Columns.start, y, text.Columns.end, y + text.LineHeight});
    const auto paragraph = MakeParagraph(MakeLines(*CreateBlankPage(), rects, text.Flags));
    paragraph->SetOrigin(text.Origin);
    return paragraph;
}

CParagraphs findCaption(const CParagraphs& paragraphs, TCaptionSide side)
{
    return CCaptionsFinder(picture, paragraphs, lineHeight)
        .Find(CCaptionsFinder::SelectCandidateParagraphs({picture}, paragraphs), side);
}

}

TEST(Caption, MeasuresTheLinesOfAllParagraphsInTheirOrder)
{
    const auto page = CreateBlankPage();
    // The heights are 10, 12, 14 and 40, the gaps 3, 5 and 9. The expected 14 and 5 are middle
    // values, so the one tall line hardly counts; the mean height would be 19. The paragraphs are
    // passed in reverse, yet the lines must come back from top to bottom.
    const CLineObjects lines = MakeLines(*page, {{10, 0, 90, 10}, {0, 13, 80, 25}, {0, 30, 70, 44}, {0, 53, 60, 93}});
    const CCaption caption(CParagraphs{MakeParagraph({lines[2], lines[3]}), MakeParagraph({lines[0], lines[1]})});
    EXPECT_EQ(caption.GetRect(), CSRect(0, 0, 90, 93));
    EXPECT_EQ(caption.GetLines(), lines);
    EXPECT_EQ(caption.GetLineHeight(), 14);
    EXPECT_EQ(caption.GetInterlineDistance(), 5);
    EXPECT_EQ(ThrownError([] { CCaption(CParagraphs{}); }), "InternalError");
}

TEST(Caption, AnObjectHearsOfEachChange)
{
    CCaptioned object;
    object.SetCaption(CCaption(place({50}, CS_Below)), CS_Below);
    object.SetCaption(CCaption(place({10}, CS_Below)), CS_Below);
    object.SetCaption(CCaption(place({10}, CS_Above)), CS_Above);
    // The second caption below has replaced the first, which reached down to 670; the rectangle
    // joins 370 to 390 above with 610 to 630 below.
    EXPECT_EQ(object.GetCaptionsRect(), CSRect(200, 370, 600, 630));

    object.SetCaption(std::nullopt, CS_Above);
    EXPECT_EQ(object.GetCaptionsRect(), CSRect(200, 610, 600, 630));
    EXPECT_EQ(ThrownError([&] { object.GetCaption(CS_Above); }), "InternalError");
    // Three captions set and one removed; the failed request for the missing caption is no change.
    EXPECT_EQ(object.Changes, 4);
}

TEST(CaptionsFinder, Find)
{
    using enum TParagraphOrigin;
    // Many cases differ by one pixel from their neighbour. After a line at distance 10, which ends
    // at 30, a text at 40 leaves a gap of 10, half a line height, and joins; its three lines make
    // four in all, and nothing is taken. At 41 the gap is 11, the text stays out and the first
    // line alone is the caption. Above the picture the finder accepts greater distances than
    // below: 61 is taken only there.
    const struct {
        const char* what;
        Vtl::CArray<CPlacedText> texts;
        int takenAbove, takenBelow; // from the first text on
    } cases[] = {
        {"no text", {}, 0, 0},
        {"three line heights away", {{60}}, 1, 1},
        {"farther", {{61}}, 1, 0},
        {"more than four", {{81}}, 0, 0},
        {"body text must be closer", {{.Distance = 41, .Origin = Body}}, 1, 0},
        {"a block needn't", {{.Distance = 81, .Origin = Block}}, 1, 0},
        {"reaches in a little", {{-9}}, 1, 1},
        {"reaches in by half", {{-10}}, 0, 0},
        {"tiny", {{.Distance = 10, .LineHeight = 9}}, 0, 0},
        {"overhangs a little", {{.Distance = 10, .Columns = {160, 640}}}, 1, 1},
        {"overhangs too much", {{.Distance = 10, .Columns = {159, 600}}}, 0, 0},
        {"text of the next column", {{10}, {.Distance = 5, .Columns = {600, 900}}}, 1, 1},
        {"two paragraphs", {{10}, {40, 2}}, 2, 2},
        {"four lines are no caption, nor is their first", {{10}, {40, 3}}, 0, 0},
        {"a wider gap ends it", {{10}, {41, 3}}, 1, 1},
        {"inversion ends it", {{10}, {.Distance = 40, .Flags = {.IsInverted = true}}}, 1, 1},
        {"a paragraph runs over the edge", {{30}, {.Distance = -20, .Lines = 2, .Columns = {200, 300}}}, 0, 0},
        {"a paragraph runs over the other edge", {{30}, {.Distance = -220, .Lines = 2}}, 1, 1},
        {"vertical text",
            {{10}, {.Distance = 200, .LineHeight = 90, .Columns = {200, 220}, .Flags = {.IsVertical = true}}}, 0, 0},
    };
    for (const auto& [what, texts, takenAbove, takenBelow] : cases) {
        for (const TCaptionSide side : {CS_Above, CS_Below}) {
            SCOPED_TRACE(std::string(what) + (side == CS_Above ? ", above" : ", below"));
            CParagraphs paragraphs;
            for (const CPlacedText& text : texts)
                paragraphs.Add(place(text, side));
            CParagraphs caption(paragraphs.begin(), paragraphs.begin() + (side == CS_Above ? takenAbove : takenBelow));
            // The texts are listed from the picture outwards, so above it they run upwards, while
            // the finder returns paragraphs from top to bottom.
            if (side == CS_Above)
                std::ranges::reverse(caption);
            EXPECT_EQ(findCaption(paragraphs, side), caption);
        }
    }
}

TEST(CaptionsFinder, CandidatesReachIntoNoObject)
{
    const CSRect table(200, 700, 600, 900);
    // The second paragraph, at 750 to 770, lies in the table, and the third ends at the column
    // where the picture begins. The last is 300 pixels away and still a candidate: distance is
    // judged by the search, not by the selection.
    const CParagraphs paragraphs = {place({10}, CS_Below), place({150}, CS_Below),
        place({.Distance = 10, .Columns = {0, 200}}, CS_Above), place({300}, CS_Above)};
    EXPECT_EQ(CCaptionsFinder::SelectCandidateParagraphs({picture, table}, paragraphs),
        (CParagraphs{paragraphs[0], paragraphs[3]}));
}

TEST(CaptionQualityCalculator, CalculateQuality)
{
    using CWordRects = Vtl::CArray<CSRect>;
    const Vtl::CArray<CWordRects> twoLines = {{{100, 100, 300, 120}}, {{100, 160, 300, 180}}};
    // The two lines leave a gap from 120 to 160, and the rule at 139 to 141 runs through its
    // middle. It ruins the caption when it crosses the full width, but costs nothing when it
    // starts at 200, half way along the lines.
    const struct {
        const char* what;
        Vtl::CArray<CWordRects> lines;
        CSRect rule;
        int quality;
    } cases[] = {
        {"plain", twoLines, {}, 1024},
        {"narrow", {{{100, 100, 150, 120}}}, {}, 512},
        {"a gap of five line heights", {twoLines[0], {{100, 160, 150, 180}, {250, 160, 300, 180}}}, {}, 256},
        {"a rule between the lines", twoLines, {0, 139, 900, 141}, 0},
        {"a rule near the top", twoLines, {0, 114, 900, 116}, 512},
        {"a rule that reaches in half way", twoLines, {200, 139, 900, 141}, 1024},
        {"one line, struck through", {twoLines[0]}, {0, 109, 900, 111}, 1024},
    };
    for (const auto& [what, words, rule, quality] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, 1000, 1000}, 100);
        if (!rule.IsEmpty())
            content->BlackSeparators[0]->Add(new CBlackSeparator(rule, false, CQuality::BestQuality));
        const auto page = Corvaine::IPageObjects::Create(content);
        CLineObjects lines;
        for (const CWordRects& line : words)
            lines.Add(MakeLineOfWords(*page, line));
        EXPECT_EQ(
            CCaptionQualityCalculator(*content, lineHeight).CalculateQuality(CCaption(MakeParagraph(lines))), quality);
    }
}

}
