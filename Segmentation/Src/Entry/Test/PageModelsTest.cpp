// A small page for each page model, with a layout that no other model gives it.

#include "Entry/Test/HostSide.h"
#include "Entry/Test/PrintedCharacters.h"
#include "Pictures/Test/DrawnInk.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/RuledTable.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

// Dots per inch. With 72 points to the inch a point is 2 dots, so a page of 400 points is 800 dots
// wide.
constexpr int resolution = 144;

// A page of 400 x 330 points, a larger one, or two of them side by side, and what the host says of it.
struct CPageCase {
    const char* Model;
    void (*Draw)(CCanvas&);
    const char* Layout; // as describe gives it
    const char* Language = "en";
    int Mode = AM_Default;
    bool IsSpread = false;
    int Scale = 1;
    bool HasSeals = false; // they are looked for
};

// Tells columns of line numbers from other text, which DescribeBlocks calls by the same word. The
// cast gives null for a block that is no text, and that block keeps its usual name.
std::string nameOf(Corvaine::IBlock& block)
{
    const auto* text = dynamic_cast<const Corvaine::ITextBlock*>(&block);
    return text && text->TextKind == Corvaine::TK_Region ? "numbers"
                                                         : ::Test::DescribeBlocks(block, /*withRects*/ false);
}

// The blocks in reading order, each with the half of the page that it keeps to: "text, left table, right table".
std::string describe(Corvaine::IBlock& block, int middle)
{
    // A container gives only what its children give, so a page on which nothing is found gives an
    // empty string.
    if (const auto children = block.GetBlocks()) {
        std::string text;
        for (Corvaine::IBlock* child : *children)
            text.append(text.empty() ? "" : ", ").append(describe(*child, middle));
        return text;
    }
    constexpr int margin = resolution / 36; // 2 points
    const Vtl::CRect rect = block.Region->GetBoundingRect();
    // A block that crosses the middle by more than the margin on both sides has no prefix. On a
    // page of 400 points the middle is dot 400 and the margin 4: a block from 60 to 404 is still
    // left, one from 60 to 405 is neither, and one from 396 on is right.
    return (rect.right <= middle + margin ? "left " : rect.left >= middle - margin ? "right " : "") + nameOf(block);
}

std::string analyze(const CPageCase& page)
{
    const int width = (page.IsSpread ? 800 : 400) * page.Scale;
    CCanvas canvas(width, 330 * page.Scale, resolution);
    page.Draw(canvas);
    // Recognizer and parameters keep the defaults of CArguments. The options below must be set
    // before CreateSession, because the session works with clones and would not see a later
    // change.
    const ::Test::CArguments arguments{.Page = Corvaine::IPageObjects::Create(
                                           canvas.GetImage(Image::IT_BlackWhite), ::Test::InLanguage(page.Language))};
    IPageAnalysisParams& params = *arguments.PageParams;
    params.SetAnalysisMode(page.Mode);
    // Only a spread may be split into two pages; elsewhere columns side by side must stay columns.
    params.Set(TPageOption::ProhibitTwoPagesModel, !page.IsSpread);
    params.Set(TPageOption::CanUseLocatingClassifier, page.HasSeals);
    // They don't depend on the model.
    params.Set(TPageOption::ProhibitSeparatorDetection, true);
    params.Set(TPageOption::ProhibitSolidLayerDetection, true);
    // The middle is passed in dots: for a spread 800 / 2 * 144 / 72 = 800, which is the fold. The
    // multiplication comes before the division, so the integers lose nothing. The session and the
    // layout are temporaries that live until describe returns, which is needed as it takes the
    // root by reference.
    return describe(*::Test::Analyze(*arguments.CreateSession())->GetRoot(), width / 2 * resolution / 72);
}

// Two columns with a rule around each cell, 171 points wide and 127 high.
void drawTable(CCanvas& page, double left, double top, double rowHeight, int darkness = 255)
{
    // A multiple of both row heights in use, 7 x 18 and 6 x 21, so that the last rule falls on the
    // lower edge and the tables are equally high. The loop for the rules includes that edge and
    // the loop for the text doesn't: 7 rows need 8 rules.
    constexpr double height = 126;
    for (const double x : {0, 85, 170})
        page.Fill(left + x, top, left + x + 1, top + height + 1, darkness);
    for (double y = 0; y <= height; y += rowHeight)
        page.Fill(left, top + y, left + 171, top + y + 1, darkness);
    for (double y = 0; y < height; y += rowHeight) {
        page.DrawText(left + 10, top + y + 13, "Aberdeen", {.Darkness = darkness});
        page.DrawText(left + 100, top + y + 13, "1742", {.Darkness = darkness});
    }
}

void drawLineNumbers(CCanvas& page, double left)
{
    for (int line = 0; line < 20; line++)
        page.DrawText(left, 40 + 13 * line, std::to_string(line + 10));
}

// The numbers start at 195 and reach past the middle of a single page, so they have no prefix
// there; as the left half of a spread they are "left numbers".
void drawColumnsWithNumbersBetween(CCanvas& page)
{
    page.DrawColumn(30, 180, 40, 20, 13);
    drawLineNumbers(page, 195);
    page.DrawColumn(220, 370, 40, 20, 13);
}

// Squares all over the page, up to 3 points larger than the smallest ones.
void drawSpots(CCanvas& page, int count, double minSize)
{
    // Scattered, yet the same in each run. 151 shares no factor with 360, nor 71 with 260, so
    // neither coordinate repeats within the first 260 squares. Square 0 is at 20, 20 and square 1
    // at 171, 91, one point larger. The corners stay below 380 and 280, which keeps the squares on
    // the page.
    for (int i = 0; i < count; i++) {
        const double x = 20 + i * 151 % 360, y = 20 + i * 71 % 260, size = minSize + i % 4;
        page.Fill(x, y, x + size, y + size);
    }
}

}

TEST(PageModels, EachGivesTheLayoutOfItsPage)
{
    // Entries that set a late field such as IsSpread or Scale name their fields, so the ones
    // between keep their defaults. The others go by position.
    const CPageCase cases[] = {
        {.Model = "two pages: only the left one has line numbers",
            .Draw =
                [](CCanvas& page) {
                    // Fills the left page, which ends at 400. Its numbers come after its own two
                    // columns but before the text of the right page, as the pages are read one
                    // after the other.
                    drawColumnsWithNumbersBetween(page);
                    page.DrawColumn(430, 770, 40, 20, 13);
                },
            .Layout = "left text, left text, left numbers, right text",
            .IsSpread = true},
        {.Model = "skewed: one page of the two",
            .Draw =
                [](CCanvas& page) {
                    page.DrawColumn(450, 750, 60, 18, 13);
                    // Stands between the two columns so that only the one already drawn is skewed.
                    page.Turn(2);
                    page.DrawColumn(50, 350, 40, 20, 13);
                },
            .Layout = "left text, right text",
            .IsSpread = true},
        {"inverted: a table with light rules",
            [](CCanvas& page) {
                // Makes the whole page dark; what follows is drawn with darkness 0 and so appears
                // light on it.
                page.Fill(0, 0, 400, 330);
                page.DrawColumn(30, 370, 40, 6, 13, {.Darkness = 0});
                drawTable(page, 100, 130, /*rowHeight*/ 18, /*darkness*/ 0);
            },
            "text, table"},
        {"right to left: the right column comes first",
            [](CCanvas& page) {
                // Both columns have the same width and lines, and the left one is drawn first, so
                // only the language can bring the right one to the front.
                page.DrawColumn(30, 190, 40, 20, 13);
                page.DrawColumn(210, 370, 40, 20, 13);
            },
            "right text, left text", "he"},
        {"running titles: header and page number keep apart from the text",
            [](CCanvas& page) {
                page.DrawText(30, 30, "Orchards and chapels");
                // The lines run from 62 to 270. That leaves 32 points to the header and 38 to the
                // page number, against 13 between lines.
                page.DrawColumn(30, 370, 62, 17, 13);
                page.DrawText(195, 308, "17");
            },
            "left text, text, text"},
        {"CJK: columns of characters are one text",
            [](CCanvas& page) {
                ::Test::DrawCharacters(page, {30, 30, 370, 300}, 20, 12);
            },
            "text", "ja"},
        {.Model = "compound page: articles in three columns and in two, with a table between them",
            .Draw =
                [](CCanvas& page) {
                    page.DrawText(30, 50, "The river that kept moving", {.Size = 24});
                    // The page is 800 points wide here, with the middle at 400. The columns cover
                    // 30 to 260, 285 to 515 and 540 to 770, so the second one crosses the middle
                    // and is plain "text".
                    for (const double left : {30, 285, 540})
                        page.DrawColumn(left, left + 230, 80, 14, 13);
                    DrawRuledTable(page, {200, 275, 600, 365, 5, 4});
                    page.DrawText(30, 410, "Orchards and chapels", {.Size = 24});
                    for (const double left : {30, 410})
                        page.DrawColumn(left, left + 360, 440, 15, 13);
                },
            .Layout = "left text, left text, text, right text, table, left text, left text, right text",
            .Scale = 2},
        {"single column: the text around a note is one",
            [](CCanvas& page) {
                // The base lines keep their step of 13 where the width changes: 6 lines end at
                // 105, the narrow ones go from 118 to 222, and the full width resumes at 235. With
                // no gap between the pieces they can be one text around the framed note.
                page.DrawColumn(30, 370, 40, 6, 13);
                page.DrawColumn(30, 230, 118, 9, 13);
                page.DrawFrame(250, 111, 370, 224);
                page.DrawColumn(260, 360, 128, 7, 13);
                page.DrawColumn(30, 370, 235, 6, 13);
            },
            "text, right text"},
        {"exhaustive single column: the title under a picture is its caption, which comes first",
            [](CCanvas& page) {
                page.Paint(60, 30, 340, 120,
                    [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 0; });
                page.DrawText(120, 150, "Orchards and chapels", {.Size = 16});
            },
            "text, picture"},
        {"several columns: one of them has a table",
            [](CCanvas& page) {
                page.DrawColumn(30, 190, 40, 20, 13);
                // The right column is 171 points wide, just as the table is, so the table fills it
                // from side to side. Its last line falls on 287, like that of the left column.
                page.DrawColumn(205, 376, 40, 5, 13);
                drawTable(page, 205, 110, /*rowHeight*/ 18);
                page.DrawColumn(205, 376, 261, 3, 13);
            },
            "left text, right text, right table, right text"},
        {"two columns with line numbers between: the numbers come last", drawColumnsWithNumbersBetween,
            "left text, right text, numbers"},
        {"shadow: a ragged dark border is no picture",
            [](CCanvas& page) {
                page.DrawColumn(40, 320, 40, 18, 13);
                page.Fill(360, 0, 400, 330);
                // Teeth along the solid strip: they begin 1 to 8 points to its left and are 5
                // high. As 37 shares no factor with 330, the 90 teeth start at 90 different
                // heights and the edge has no regular pattern.
                for (int i = 0; i < 90; i++)
                    page.Fill(352 + i % 8, i * 37 % 330, 360, i * 37 % 330 + 5);
            },
            "text"},
        {"legal paper: the numbers of the lines keep apart from them",
            [](CCanvas& page) {
                drawLineNumbers(page, 30);
                // The rule runs over the full height between the numbers at 30 and the text from
                // 60, while both keep the same base lines.
                page.Fill(50, 0, 51, 330);
                page.DrawColumn(60, 370, 40, 20, 13);
            },
            "left numbers, text"},
        {.Model = "requisites: those of two parties, with a seal on them",
            .Draw =
                [](CCanvas& page) {
                    page.DrawColumn(30, 370, 40, 8, 13);
                    for (int line = 0; line < 10; line++) {
                        const char* const rows[] = {"Harbour Trading Company", "14 Quay Street", "Port Anders"};
                        if (line < 3)
                            page.DrawText(30, 170 + 14 * line, rows[line]);
                        page.DrawText(220, 170 + 14 * line, rows[line % 3]);
                    }
                    ::Test::DrawSeal(page, 100, 255, 38);
                },
            .Layout = "text, table, left picture",
            .HasSeals = true},
        {"business letter: the parties' addresses are texts of their own",
            [](CCanvas& page) {
                const char* const lines[] = {"Harbour Trading Company", "12 Quay Street", "Port Albert",
                    "Mrs Ellen Marsh", "Old Mill House", "Lower Barton"};
                for (int i = 0; i < 6; i++)
                    page.DrawText(i < 3 ? 30 : 240, 40 + 12 * (i % 3), lines[i]);
                page.DrawText(30, 100, "Your order of last week");
                page.DrawText(240, 100, "3 March 1998");
                page.DrawColumn(30, 370, 135, 12, 13);
            },
            "left text, right text, left text, right text, text"},
        {.Model = "Vendrix page: a frame with tables in its corners",
            .Draw =
                [](CCanvas& page) {
                    // The tables reach within a point of the frame, 21 against 20 and 639 against
                    // 640. The layout names only the tables. The right one begins higher, at 340
                    // against 457, and comes first.
                    page.DrawFrame(20, 20, 780, 640);
                    DrawRuledTable(page, {21, 457, 290, 639, 14, 5});
                    DrawRuledTable(page, {448, 340, 779, 639, 23, 8});
                },
            .Layout = "right table, left table",
            .Scale = 2},
        {"key-value page: values beside bars instead of keys are headings",
            [](CCanvas& page) {
                const char* const keys[] = {"", "Born", "Nationality", "Trade", "", "Teacher", "Clerk in", "Master"};
                for (int i = 0; i < 8; ++i) {
                    const double baseLine = 40 + 34 * i;
                    // An empty key marks a heading: a bar takes the place of the key and a single
                    // word that of the two-line value. This happens in rows 0 and 4, so a heading
                    // and its table come twice. The bars get no block of their own in the layout.
                    if (*keys[i] == 0) {
                        page.Fill(30, baseLine - 6, 110, baseLine - 2);
                        page.DrawText(130, baseLine, i == 0 ? "Schools" : "Work");
                    } else {
                        page.DrawText(30, baseLine, keys[i]);
                        page.DrawColumn(130, 370, baseLine, 2, 13);
                    }
                }
            },
            "left text, table, left text, table"},
        {"table of contents: its heading belongs to it",
            [](CCanvas& page) {
                page.DrawText(160, 40, "Contents", {.Size = 14});
                int line = 0;
                for (const char* title : {"The river that kept moving", "Orchards and chapels",
                         "A street with two lanterns", "Maps of the mill", "Whose garden went first"}) {
                    page.DrawText(30, 65 + 16 * line, title);
                    page.DrawText(340, 65 + 16 * line, std::to_string(3 + 16 * line));
                    line++;
                }
            },
            "text"},
        {"margin text: notes beside the lines are a text of their own",
            [](CCanvas& page) {
                page.DrawColumn(30, 280, 40, 20, 13);
                // Smaller letters with a step of 10 against 13: the notes begin level with the
                // fourth line of the text, at 79, and then fall out of step with it.
                page.DrawColumn(300, 370, 79, 5, 10, {.Size = 8});
            },
            "text, right text"},
        {"twin tables: their rows differ",
            [](CCanvas& page) {
                // The right rule of this table, from 200 to 201, is also the left rule of the
                // other. Rows of 18 and of 21 points have only the upper and lower edges in
                // common, so the two can't pass for one table. The shared rule lies within the
                // margin around the middle, so one table still counts as left and the other as
                // right.
                drawTable(page, 30, 30, /*rowHeight*/ 18);
                drawTable(page, 200, 30, /*rowHeight*/ 21);
            },
            "left table, right table"},
        {"complex pictures: one that is no rectangle",
            [](CCanvas& page) {
                const auto leaves = [](double x, double y) {
                    return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 0;
                };
                // The two areas overlap from 170 to 180 across and meet at 150 down, which joins
                // them into one stepped picture. The texts fill the two corners that it leaves
                // free.
                page.Paint(20, 20, 180, 150, leaves);
                page.Paint(170, 150, 380, 310, leaves);
                page.DrawColumn(200, 370, 40, 8, 13);
                page.DrawColumn(30, 155, 180, 10, 13);
            },
            "picture, right text, left text"},
        {"one picture: scattered stars", [](CCanvas& page) { drawSpots(page, 60, 3); }, "picture"},
        {"empty page: specks of dirt", [](CCanvas& page) { drawSpots(page, 30, 1); }, ""},
        {"text only: the columns of a table are texts",
            [](CCanvas& page) {
                // Three rows of two columns without rules. The mode AM_TextExtraction is given by
                // position, so the language before it has to be written out although it is the
                // default.
                for (const double baseLine : {40, 53, 66}) {
                    page.DrawText(60, baseLine, "Aberdeen");
                    page.DrawText(260, baseLine, "1742");
                }
            },
            "left text, right text", "en", AM_TextExtraction},
        {"emergency: texts that no straight line parts",
            [](CCanvas& page) {
                page.DrawColumn(30, 230, 40, 7, 13);
                page.DrawColumn(250, 370, 40, 13, 13);
                page.DrawColumn(30, 150, 150, 10, 13);
                page.DrawColumn(170, 370, 228, 4, 13);
            },
            "text, right text, left text, text"},
    };
    for (const CPageCase& page : cases) {
        // Names the page in a failure message; a wrong layout doesn't stop the loop, so the
        // remaining pages are still tried.
        SCOPED_TRACE(page.Model);
        EXPECT_EQ(analyze(page), page.Layout);
    }
}
