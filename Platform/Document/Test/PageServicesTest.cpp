/*
 * Checks the decisions that page services make about finished pages: whether text is light on
 * dark, which way it runs, and whether a scan shows two facing pages, where to cut it and which
 * half is read first. Inversion is tested on words made by hand, so that ink and quality can be
 * set exactly; orientation and splitting use drawn pages. Some methods return their answer, others
 * write it into the block, table or rectangles passed in, so those must be set up with regions and
 * cells before the call.
 */
#include "Platform/Document/Services.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Corvaine;
using namespace Velmora;
using Image::CreateRegion;
using Test::CCanvas, Test::DrawPage;
using Vtl::CPtr;

namespace {

const IPageServices services;

// The ink is simply what the caller states and needn't fit the rectangle. The default text quality
// of 1024 is well above the 512 from which a word counts as text in the inversion test.
CPtr<CWordFragment> makeWord(const CSRect& rect, int ink, int textQuality = 1024)
{
    const CPtr<CRasterObjectInfo> info = new CRasterObjectInfo;
    info->BlackPixels = ink;
    const CPtr<CWordFragment> word = new CWordFragment(rect);
    word->TextQuality = CQuality(textQuality);
    word->PunctuationQuality = CQuality(0);
    word->RasterInfo = info;
    return word;
}

CPtr<CWordFragment> makeLightWord(const CSRect& rect, int ink, int textQuality = 1024)
{
    const auto word = makeWord(rect, ink, textQuality);
    word->IsInverted = true;
    return word;
}

}

TEST(PageServices, IsInverted)
{
    // Inverted means that light words hold more than half of the ink. One light word of 21
    // outweighs two dark ones of 10 each, but 20 against 20 is not enough. A dark word of quality
    // 511 is left out, while a light one of 512 counts. The region ends at 50: a word starting
    // there is outside, one starting at 49 still counts.
    const struct {
        const char* what;
        std::vector<CPtr<CWordFragment>> words;
        bool isInverted;
    } cases[] = {
        {"no words", {}, false},
        {"ink counts, not words",
            {makeWord({0, 0, 9, 9}, 10), makeWord({10, 0, 19, 9}, 10), makeLightWord({20, 0, 29, 9}, 21)}, true},
        {"half of the ink isn't most", {makeWord({0, 0, 9, 9}, 20), makeLightWord({20, 0, 29, 9}, 20)}, false},
        {"drawings don't count", {makeWord({0, 0, 9, 9}, 50, 511), makeLightWord({20, 0, 29, 9}, 20, 512)}, true},
        {"what lies outside doesn't count", {makeWord({0, 50, 9, 59}, 50), makeLightWord({20, 49, 29, 59}, 20)}, true},
    };
    for (const auto& [what, words, isInverted] : cases) {
        const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, 100, 100), 100);
        for (const auto& word : words)
            content->WordFragments->Add(word);
        EXPECT_EQ(services.IsInverted(*CreateRegion({0, 0, 100, 50}), *content), isInverted) << what;
    }
}

// Two columns and two rows; the lower row is one cell.
TEST(PageServices, DetectCellsInversion)
{
    const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, 100, 100), 100);
    content->WordFragments->Add(makeLightWord({62, 12, 88, 20}, 30));
    content->WordFragments->Add(makeWord({12, 52, 38, 60}, 20));
    content->WordFragments->Add(makeLightWord({62, 52, 88, 60}, 30));
    ITableBlock table;
    table.Region = CreateRegion({10, 10, 90, 90});
    table.AddHorizontalSeparator(50);
    table.AddVerticalSeparator(40);
    // The arguments are first column, number of columns, first row, number of rows, and the order
    // of the calls gives the index in Cells. Cell 0 has no words and stays 0; cell 2 spans both
    // columns, so its light ink of 30 beats the dark 20.
    table.AddCellSpan(0, 1, 0, 1);
    table.AddCellSpan(1, 1, 0, 1);
    table.AddCellSpan(0, 2, 1, 1);
    services.DetectCellsInversion(*IPageObjects::Create(content), table);
    EXPECT_EQ(table.Cells[0].Inverted, 0);
    EXPECT_EQ(table.Cells[1].Inverted, 1);
    EXPECT_EQ(table.Cells[2].Inverted, 1);
}

// Half a page of text read downwards or upwards beside half a page of text in rows: two text blocks, or a table of two
// cells. What lies on a part of the page is found there, too: blocks and tables stay in source coordinates.
TEST(PageServices, DetectOrientation)
{
    constexpr Vtl::CRect halves[] = {{0, 0, 400, 800}, {400, 0, 800, 800}};
    for (const int turned : {0, 1}) { // the half with turned text
        SCOPED_TRACE(turned);
        // At 144 dpi a point is 2 pixels: the canvas is 800 pixels wide, and its halves meet at
        // 400.
        CCanvas canvas(400, 400, 144);
        canvas.DrawColumn(40, 360, 40, 12, 12);
        // Only what is drawn already gets turned, so the second column must come after this call
        // to stay in rows. It goes to the half that the turned text leaves free.
        canvas.Turn(turned == 1 ? 90 : -90);
        canvas.DrawColumn(turned == 1 ? 30 : 230, turned == 1 ? 170 : 370, 60, 20, 12);
        const TRotationType rotation = turned == 1 ? RT_Clockwise : RT_CounterClockwise;
        const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        const auto part = page->Derive(*CreateRegion({20, 30, 800, 780}), RT_None, false, false, false);

        for (const auto& each : {page, part}) {
            ITextBlock block;
            block.Region = CreateRegion(halves[turned]);
            // Starting from unknown makes sure that the rotation checked below was set by the
            // call.
            block.TextOrientation->Rotation = RT_Unknown;
            services.DetectTextBlockOrientation(*each, block);
            EXPECT_EQ(block.TextOrientation->Rotation, rotation);
            EXPECT_EQ(block.TextOrientation->Direction, 0);

            ITableBlock table;
            table.Region = CreateRegion({0, 0, 800, 800});
            table.AddVerticalSeparator(400);
            // One cell for each half, in the same order as the halves, so that the number of the
            // turned half is also the index of its cell.
            table.AddCellSpan(0, 1, 0, 1);
            table.AddCellSpan(1, 1, 0, 1);
            services.DetectCellsOrientation(*each, table);
            EXPECT_EQ(table.Cells[turned].Rotation, rotation);
            EXPECT_EQ(table.Cells[1 - turned].Rotation, RT_None);
        }
    }
}

// Chinese, Japanese and Korean letters stand upright in columns.
TEST(PageServices, DetectOrientationOfHieroglyphicText)
{
    const CPtr<ILanguageInfo> languages = new ILanguageInfo;
    languages->Languages = {"ja"};
    ITextBlock block;
    block.Region = CreateRegion({0, 0, 10, 10});
    block.TextOrientation->Rotation = RT_Unknown;
    // Text in columns is told by the direction, 1, and not by a rotation; the turned text above
    // has it the other way round.
    services.DetectTextBlockOrientation(*IPageObjects::Create(DrawPage({"A"}), {.LanguageInfo = languages}), block);
    EXPECT_EQ(block.TextOrientation->Rotation, RT_None);
    EXPECT_EQ(block.TextOrientation->Direction, 1);
}

// A cell of the drawings is 7.2 points wide.
TEST(PageServices, DetectDoublePageSplit)
{
    // A quality of -1 stands for no split. A cell is 10 pixels, so five blank cells are 36 points
    // and four only 28.8. Where lines differ, the gutter is what they share: blanks from 60 to 130
    // and from 40 to 110 leave 60 to 110. The gap from 30 to 80 misses the middle of its page, at
    // 125. Fifteen rows are 150 pixels high, more than five sixths of 170, about 142.
    const struct {
        const char* what;
        std::vector<std::string> rows;
        int quality, gutterLeft, gutterRight;
    } cases[] = {
        {"36 points are just sure", {"AAAAAA     BBBBBB"}, 768, 60, 110},
        {"less is a gap between columns", {"AAAAAA    BBBBBBB"}, -1, 0, 0},
        {"wide margins", {"AAAAA       BBBBB"}, 1024, 50, 120},
        {"the lines differ in length", {"AAAAAA       BBBB", "CCCC       DDDDDD"}, 768, 60, 110},
        {"a headline across both halves", {"AAAAAA     BBBBBB", "CCCCCCCCCCCCCCCCC"}, -1, 0, 0},
        {"marks in the gutter", {"AAAAAA   . BBBBBB"}, 768, 60, 110},
        {"a gap beside the middle", {"AAA     BBBBBBBBBBBBBBBBB"}, -1, 0, 0},
        {"text on one half only", {"AAAAAA           "}, -1, 0, 0},
        {"no text", {"                 "}, -1, 0, 0},
        {"a page higher than five sixths of its width",
            {"AAAAAA     BBBBBB", "", "", "", "", "", "", "", "", "", "", "", "", "", ""}, -1, 0, 0},
    };
    for (const auto& [what, rows, quality, gutterLeft, gutterRight] : cases) {
        SCOPED_TRACE(what);
        const auto split = services.DetectDoublePageSplit(*IPageObjects::Create(DrawPage(rows)));
        ASSERT_EQ(split != nullptr, quality != -1);
        if (split) {
            EXPECT_EQ(split->Quality.Value(), quality);
            EXPECT_EQ(split->GutterLeft, gutterLeft);
            EXPECT_EQ(split->GutterRight, gutterRight);
        }
    }
}

TEST(PageServices, GetPageRects)
{
    CDoublePageSplit split;
    split.GutterLeft = 60;
    split.GutterRight = 110;
    Vtl::CRect left, right;
    // The cut is the middle of the gutter, (60 + 110) / 2 = 85. A rectangle that ends before it,
    // at 80, goes to the left page whole, and the right one must be emptied of its earlier value.
    services.GetPageRects(split, {10, 5, 170, 90}, left, right);
    EXPECT_EQ(left, (Vtl::CRect{10, 5, 85, 90}));
    EXPECT_EQ(right, (Vtl::CRect{85, 5, 170, 90}));
    services.GetPageRects(split, {10, 5, 80, 90}, left, right);
    EXPECT_EQ(left, (Vtl::CRect{10, 5, 80, 90}));
    EXPECT_TRUE(right.IsEmpty());
}

TEST(PageServices, IsLeftPageFirst)
{
    // Hebrew puts the right page first whatever the directions. Japanese does so when both pages
    // are written in columns; with the right page in rows, the left one stays first.
    const struct {
        const char* language;
        int leftDirection, rightDirection;
        bool isLeftFirst;
    } cases[] = {{"en", 0, 0, true}, {"he", 0, 0, false}, {"ja", 0, 0, true}, {"ja", 1, 0, true}, {"ja", 1, 1, false}};
    for (const auto& [language, leftDirection, rightDirection, isLeftFirst] : cases) {
        ILanguageInfo languages;
        languages.Languages = {language};
        ITextOrientation left, right;
        left.Direction = leftDirection;
        right.Direction = rightDirection;
        EXPECT_EQ(services.IsLeftPageFirst(left, right, languages), isLeftFirst)
            << language << leftDirection << rightDirection;
    }
}
