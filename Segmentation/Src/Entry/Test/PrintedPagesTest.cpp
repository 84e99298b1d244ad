// From the pixels of printed pages to their layouts.

#include "Entry/Test/HostSide.h"
#include "Entry/Test/PrintedCharacters.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/SamplePage.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>
#include <sstream>

using namespace Velmora;
using namespace Corvaine;
using ::Test::CCanvas;

namespace {

// 216 / 72 = 3, so a position in points times 3 is one in pixels. The checks below write such
// products out, as 3 * 50, and have to change together with this number.
constexpr int resolution = 216; // three pixels a point

// Runs a session on found objects and returns the layout it filled. The mode and the directions
// reach the session through its page parameters, so they are set before CreateSession.
Vtl::CPtr<ILayout> analyze(
    const Vtl::CPtr<IPageObjects>& page, int mode, const CRegionPtr& region = nullptr, int directions = MDTM_General)
{
    const ::Test::CArguments arguments{.Page = page};
    arguments.PageParams->SetAnalysisMode(mode);
    arguments.PageParams->SetMixedDirectionTextMode(directions);
    const auto layout = ::Test::CreateLayout();
    // The layout is made here and handed over to be filled. What the tests check is what the call
    // left in it.
    arguments.CreateSession()->AnalyzeRegion(region, nullptr, layout, nullptr);
    return layout;
}

// Walks the tree of blocks depth first and gathers those of one kind, in the order of their
// parents' lists; checks such as texts[0] and texts[1] count on that order. The pointers are
// borrowed, so the layout must outlive them.
template<class TBlock>
std::vector<const TBlock*> collect(IBlock& block)
{
    // A match ends the walk on its branch: a block of the same kind inside it isn't counted.
    if (const auto match = dynamic_cast<const TBlock*>(&block))
        return {match};
    std::vector<const TBlock*> blocks;
    // The list of children may be null, as on a block that holds no others.
    if (block.GetBlocks()) {
        for (IBlock* child : *block.GetBlocks())
            std::ranges::copy(collect<TBlock>(*child), std::back_inserter(blocks));
    }
    return blocks;
}

// Reads what was written on a canvas.
class CCanvasReader : public IRecognizer {
public:
    // Only a reference is kept, so the canvas has to be declared before the reader and outlive it.
    explicit CCanvasReader(const CCanvas& canvas) : canvas(canvas) {} // lent

    bool IsAvailable() const override { return true; }
    // Answers from the canvas instead of from pixels. A whole line becomes one word with a single
    // variant, spaces included, and no character rectangles are filled in.
    Vtl::CPtr<CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        const Vtl::CPtr<CRecognizedText> text = new CRecognizedText;
        for (const std::string& line : canvas.Read(rect)) {
            text->Lines.emplace_back().Words.emplace_back().Variants.emplace_back().Text =
                Vtl::CUnicodeString(line.begin(), line.end());
        }
        return text;
    }

private:
    const CCanvas& canvas;
};

// Prints texts where they stand in a drawing, with two spaces or more between columns. Empty rows are half as high,
// figures end below each other, and dashes alone are a rule.
CCanvas printPage(const std::string& drawing)
{
    // In points. A character of the drawing takes 5 across, so 80 of them fit between the margins
    // of the 480 wide canvas: (480 - 2 * 40) / 5.
    constexpr double lineSpacing = 12, letterWidth = 5, margin = 40;
    CCanvas canvas(480, 400, resolution);
    std::istringstream rows(drawing);
    double baseLine = margin;
    // The step runs before the next row is read, so it goes by the row just printed. A drawing
    // that opens with a line break has an empty first row, which puts the next base line at 40 + 6
    // = 46.
    for (std::string row; std::getline(rows, row); baseLine += row.empty() ? lineSpacing / 2 : lineSpacing) {
        // Goes from cell to cell: start is the first character that isn't a space, and end is set
        // in the body before the step uses it.
        for (size_t start = row.find_first_not_of(' '), end; start != row.npos;
             start = row.find_first_not_of(' ', end)) {
            // A cell ends at two spaces, so single ones stay inside it. In "Oats  40" the first
            // cell is 0 to 4 and the second 6 to 8; there the search finds nothing, and min turns
            // npos into the length of the row.
            end = std::min(row.find("  ", start), row.size());
            const std::string text = row.substr(start, end - start);
            // A cell of dashes is drawn as a line half a point thick, a little above the base
            // line, and not as text, so the reader has no dashes to return.
            if (text.find_first_not_of('-') == text.npos) {
                canvas.Fill(margin + letterWidth * start, baseLine - 4, margin + letterWidth * end, baseLine - 3.5);
                continue;
            }
            // Digits, commas and points alone make a figure, so "1." before a clause is one too,
            // while "Number: 2217" is a single cell with letters and starts at its left.
            const bool isFigure = text.find_first_not_of("0123456789,.") == text.npos;
            // Letters differ in width, so a figure is placed by its right end: one that ends at
            // column 8 ends 8 * 5 = 40 points from the margin, however many digits it has.
            const double left = isFigure ? letterWidth * end - canvas.MeasureText(text) : letterWidth * start;
            canvas.DrawText(margin + left, baseLine, text);
        }
    }
    return canvas;
}

// The good words of which something lies in no text block.
int countLostWords(const IPageObjects& page, const ILayout& layout)
{
    // The regions are united first, so a word that lies partly in one text block and partly in the
    // next isn't lost. One that only a picture or a separator covers is.
    const CRegionPtr covered = CreateEmptyRegion();
    for (const ITextBlock* block : collect<ITextBlock>(*layout.GetRoot()))
        covered->UniteWith(*block->Region);
    int count = 0;
    // Words of horizontal and of vertical lines are kept apart, and both count.
    for (const auto& words : {page.GetContent()->WordFragments, page.GetContent()->VertWordFragments}) {
        for (const CWordFragment* word : *words) {
            const CRegionPtr place = Image::CreateRegion(word->GetRect());
            // Blocks are in the coordinates of the source image, words in those of the page, which
            // differ once the page is deskewed. Without this, words of a skewed page would be
            // compared with the wrong place.
            page.ConvertToSource(*place);
            // Words of lesser quality may be noise or scraps of pictures, so they don't count. A
            // good word is lost as soon as any part of it is uncovered.
            count += word->TextQuality == CQuality::BestQuality && !covered->Contains(*place);
        }
    }
    return count;
}

}

TEST(PrintedPages, ColumnsAreWholeAndApart)
{
    const struct {
        const char* What;
        int Mode;
        const char* Language = "";
        double Degrees = 0;
    } cases[] = {
        {"straight", AM_Default},
        {"skewed", AM_Default, "", 1.3},
        {"text extraction", AM_TextExtraction},
        {"a language from right to left", AM_Default, "he"},
        {"both", AM_Default, "he", -1.3},
    };
    for (const auto& [what, mode, language, degrees] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(500, 400, resolution);
        canvas.DrawText(30, 40, "A headline that runs over both of the columns", {.Size = 20, .IsBold = true});
        canvas.Fill(30, 58, 470, 59);
        // The columns leave a gutter from 240 to 260 and differ in length, with last base lines at
        // 85 + 23 * 12 = 361 and 85 + 18 * 12 = 301.
        canvas.DrawColumn(30, 240, 85, 24, 12);
        canvas.DrawColumn(260, 470, 85, 19, 12);
        // Turns what is drawn so far, so it comes after the last column. At 1.3 degrees an upright
        // edge drifts about 2.3 points for 100 of height.
        canvas.Turn(degrees);
        CPageSettings settings = ::Test::InLanguage(language);
        settings.ShouldDeskew = true;
        const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), settings);
        const auto layout = analyze(page, mode);

        EXPECT_EQ(countLostWords(*page, *layout), 0);
        const auto texts = collect<ITextBlock>(*layout->GetRoot());
        // A strip two points wide in the middle of the gutter, 747 to 753 in pixels, over the full
        // height of the page.
        const auto spansTheGutter = [](const ITextBlock* text) {
            return text->Region->IntersectsRect({3 * 249, 0, 3 * 251, 3 * 400});
        };
        // Only the headline may cross the strip. Together with the total of three this tells that
        // neither column was split or joined to the other.
        EXPECT_EQ(std::ranges::count_if(texts, spansTheGutter), 1);
        EXPECT_EQ(texts.size(), 3u);
        EXPECT_EQ(collect<ISeparatorBlock>(*layout->GetRoot()).size(), 1u);
    }
}

TEST(PrintedPages, LightTextIsABlockOfItsOwn)
{
    CCanvas canvas(300, 200, resolution);
    canvas.Fill(20, 20, 280, 50);
    // Drawn after the band, which would otherwise cover it.
    canvas.DrawText(30, 40, "Light words on a dark band above the text", {.Size = 12, .Darkness = 0});
    canvas.DrawColumn(30, 270, 66, 8, 12);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto layout = analyze(page, AM_Default);

    const auto texts = collect<ITextBlock>(*layout->GetRoot());
    ASSERT_EQ(texts.size(), 2u);
    // Checks both ways at once: the text that ends within the band, at 150 pixels or above, must
    // be inverted, and the column under it must not.
    for (const ITextBlock* text : texts)
        EXPECT_EQ(text->Inverted, text->Region->GetBoundingRect().bottom <= 3 * 50);
    EXPECT_EQ(countLostWords(*page, *layout), 0);
}

TEST(PrintedPages, TextsAboveEachOtherButShiftedAreApart)
{
    CCanvas canvas(500, 300, resolution);
    canvas.DrawText(200, 40, "A title in the middle");
    canvas.DrawText(30, 58, "Its date at the left");
    canvas.DrawColumn(30, 470, 76, 12, 12);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto layout = analyze(page, AM_Default);

    const auto texts = collect<ITextBlock>(*layout->GetRoot());
    // The title is one text; the date and the column, which start at the same left edge, are the
    // other.
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_LE(texts[0]->Region->GetBoundingRect().bottom, texts[1]->Region->GetBoundingRect().top);
    // The title starts at 200 points and the date at 30, so a block that took in both would begin
    // far left of 190.
    EXPECT_GT(texts[0]->Region->GetBoundingRect().left, 3 * 190);
    EXPECT_EQ(countLostWords(*page, *layout), 0);
}

TEST(PrintedPages, PhotographsSideBySideAreApart)
{
    const struct {
        const char* what;
        int middle, contrast; // of its tones
    } cases[] = {{"strong", 110, 105}, {"soft, with little ink", 80, 65}};
    for (const auto& [what, middle, contrast] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(500, 500, resolution);
        canvas.DrawColumn(40, 460, 50, 5, 12);
        for (const int left : {40, 255}) {
            // The photographs are 40 to 245 and 255 to 460, only 10 points apart. Sine times
            // cosine stays within -1 and 1, so the tones keep to 5 to 215 and to 15 to 145.
            canvas.Paint(left, 120, left + 205, 240, [=](double x, double y) {
                return middle + static_cast<int>(contrast * std::sin(40 * x) * std::cos(30 * y));
            });
            canvas.DrawText(left + 70, 254, "a caption");
        }
        canvas.DrawColumn(40, 460, 290, 12, 12);
        const auto layout = analyze(IPageObjects::Create(canvas.GetImage(Image::IT_Gray)), AM_Default);

        const auto pictures = collect<IRasterPictureBlock>(*layout->GetRoot());
        // Stops the test on any other count, as the next line reads both elements.
        ASSERT_EQ(pictures.size(), 2u);
        EXPECT_FALSE(pictures[0]->Region->IntersectsRect(pictures[1]->Region->GetBoundingRect()));
    }
}

// Pages that everyone knows, each of which was easily taken for something else.
TEST(PrintedPages, OrdinaryPagesKeepTheirBlocks)
{
    const struct {
        const char* what;
        const char* page;
        const char* blocks; // any number of texts in a row count as one
    } cases[] = {
        {"a list with points below its points", R"(
What the miller keeps

  1.      The maps of the river, one for each year since the first great flood, and
          the sheets that the surveyors left behind.

  2.      The keys of the sluice.

          a)      The iron one opens the gate on the side of the town.

  3.      The book of the mill. Who brings grain writes down his name and the
          number of his sacks.

          a)      A sack that is not full counts as half a sack.

  4.      The lanterns of the bridge.

  5.      A list of the gardens that the water took, with the names of those who
          owned them.
)",
            "text"},
        {"numbered clauses", R"(
1. The mill

1.1      The miller grinds the grain of the town before all other grain.

1.2      Whoever brings more than ten sacks tells the miller a day before, so that
         the water can be held back.

2. The water

2.1      The sluice is closed at night.

2.2      In a dry summer the gardens come first. The miller waits until the water
         has risen to the lower mark.

2.3      Nobody moves the marks.

3. The maps

3.1      The maps stay in the mill. Those who want to see them come on a clear
         evening, and wash their hands.

3.2      A new map is drawn every spring.
)",
            "text"},
        {"addresses above the goods of a delivery", R"(
Harbour Mill          Anna Weller           Date: 4 May
4 Quay Road           17 Orchard Lane       Number: 2217
Northwick             Eastbridge            Order: 81



Article                                       Count       Price
Flour of rye                                     25       30.20
Flour of wheat, fine                            100      140.00
Oats                                             40       38.10
Lamp oil                                          5        4.70
Sacks of linen                                   12        9.60
Rope                                             30       15.30


Please count the sacks while the carter is still there, and
tell us within a week if one is missing.
)",
            "text table text"},
        {"addresses above a table that begins with a rule", R"(
The harbour           The upper mill        Date: 9 June
1 Old Quay            3 Sluice Lane         Number: 35
Northwick             Eastbridge            Page: 1



---------------------------------------------------------------
Boat                                          Sacks        Paid
---------------------------------------------------------------
Anna                                             40       12.00
Swallow                                         112       33.60
---------------------------------------------------------------


Nobody leaves before the tide turns.
)",
            "text table text rule rule rule"},
        {"names and figures", R"(
The town has spent more on the river than on its streets. These are the sums
since the first flood, by the books of the mill:


Old harbour                                                       11,204,310

Mill bridge                                                        4,870,200

Orchard Lane                                                      22,615,780

Upper quay                                                           796,430

Mill Street                                                        3,340,150

Chapel Hill                                                          418,900

Northwick                                                          1,512,600

Sum                                                               44,758,370


The sum of the last year is not yet known. The miller will write it down when
the carters have been paid.
)",
            "text table text"},
    };
    for (const auto& [what, page, blocks] : cases) {
        SCOPED_TRACE(what);
        // Lives as long as the reader below, which refers to it.
        const CCanvas canvas = printPage(page);
        const ::Test::CArguments arguments{.Page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)),
            .Recognizer = new CCanvasReader(canvas)};
        std::string found = ::Test::KindsOf(*::Test::Analyze(*arguments.CreateSession()));
        // Drops one "text " at a time until no two stand together: "text text text table" becomes
        // "text text table", then "text table". So the test holds the order of the kinds, not how
        // many texts there are.
        for (size_t place; (place = found.find("text text")) != found.npos;)
            found.erase(place, std::strlen("text "));
        EXPECT_EQ(found, blocks);
    }
}

TEST(PrintedPages, CharactersInColumnsAreOneBlock)
{
    // The first area holds one row of 21 characters, a point apart. In the second they are 8
    // points apart across but 1 down, which makes 13 columns of 20 to be read downwards.
    CCanvas canvas(300, 300, resolution);
    ::Test::DrawCharacters(canvas, {30, 20, 270, 30}, 11, 11);
    ::Test::DrawCharacters(canvas, {30, 60, 270, 280}, 18, 11);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite), ::Test::InLanguage("zh"));

    const std::pair<int, int> modes[] = {{AM_Default, MDTM_General}, {AM_TextExtraction, MDTM_General},
        {AM_Greedy, MDTM_General}, {AM_Default, MDTM_CJKUniform}};
    for (const auto& [mode, directions] : modes) {
        SCOPED_TRACE(testing::Message() << "mode " << mode << ", directions " << directions);
        const auto layout = analyze(page, mode, nullptr, directions);
        EXPECT_EQ(countLostWords(*page, *layout), 0);
        const auto texts = collect<ITextBlock>(*layout->GetRoot());
        EXPECT_EQ(texts.size(), 2u);
        for (const ITextBlock* text : texts) {
            EXPECT_EQ(text->TextOrientation->Rotation, RT_None);
            // The row ends at 30 points and the columns far below 60, so the comparison gives 0
            // for the row and 1 for the columns, the value expected of text that runs down.
            EXPECT_EQ(text->TextOrientation->Direction, text->Region->GetBoundingRect().bottom > 3 * 60);
        }
    }
}

TEST(PrintedPages, ATurnedSideNoteTellsItsRotation)
{
    for (const auto& [degrees, rotation] : {std::pair(90, RT_Clockwise), {-90, RT_CounterClockwise}}) {
        CCanvas canvas(400, 400, resolution);
        canvas.DrawColumn(60, 340, 25, 3, 12);
        // Only the three lines drawn so far are turned; the column that follows stays upright. The
        // canvas is square, and the lines lie within 50 points of its edge while the column keeps
        // 80 from either side, so they don't meet whichever way the turn goes.
        canvas.Turn(degrees);
        canvas.DrawColumn(80, 320, 50, 25, 12);
        const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));

        for (const int mode : {AM_Default, AM_TextExtraction}) {
            SCOPED_TRACE(testing::Message() << degrees << " degrees, mode " << mode);
            const auto layout = analyze(page, mode, nullptr, MDTM_EuropeanBroadcastVerticalTexts);
            EXPECT_EQ(countLostWords(*page, *layout), 0);
            const auto texts = collect<ITextBlock>(*layout->GetRoot());
            ASSERT_EQ(texts.size(), 2u);
            // The upright column comes first and the note second, on whichever side the note
            // stands.
            EXPECT_EQ(texts[0]->TextOrientation->Rotation, RT_None);
            EXPECT_EQ(texts[1]->TextOrientation->Rotation, rotation);
            // The lines of the note are turned rows, not columns of characters, so the rotation
            // alone tells how they run.
            EXPECT_EQ(texts[1]->TextOrientation->Direction, 0);
        }
    }
}

// Whatever a page looks like, it gets a layout, and its blocks keep to the region that was asked for.
TEST(PrintedPages, AnyViewOfThemHasALayout)
{
    CCanvas canvas = ::Test::DrawSamplePage(150);
    canvas.Turn(2);
    const auto source = IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
    // A fixed seed gives the same views on every run. One more or one fewer call changes the views
    // that come after it.
    std::mt19937 random(5);
    const auto pickRegion = [&](const Vtl::CRect& within) {
        // From is included, to is not, and to must be the greater: an empty range would divide by
        // zero.
        const auto pick = [&](int from, int to) { return from + static_cast<int>(random() % (to - from)); };
        const int left = pick(within.left, within.right), top = pick(within.top, within.bottom);
        // The right and bottom edges are picked from the left and top ones on, plus one, so the
        // rectangle has at least one pixel and stays within the bounds. With 0 to 100 and a left
        // of 99, the right is 100.
        return Image::CreateRegion({left, top, pick(left, within.right) + 1, pick(top, within.bottom) + 1});
    };
    for (int view = 0; view < 32; ++view) {
        SCOPED_TRACE(view);
        const CRegionPtr whole = source->GetAreaRegion();
        const CRegionPtr crop = view % 3 == 0 ? whole : pickRegion(whole->GetBoundingRect());
        // The low two bits give four values and the other three a flag each, so 32 views try each
        // combination once.
        const auto derived = source->Derive(*crop, view & 3, view & 4, view & 8, view & 16);
        // A multiple of 6 is one of 3 as well, so TT_Source is tried on uncropped views only.
        CPageSettings settings = ::Test::InLanguage("", view % 6 == 0 ? TT_Source : TT_Image);
        settings.ShouldDeskew = true;
        const auto page = IPageObjects::Create(derived->GetContent()->ExtendedImage->GetImage(), settings);
        const CRegionPtr region = page->GetAreaRegion();
        // Takes a random rectangle out of the area, which can leave a corner, a hole or nothing at
        // all. A layout is expected even then.
        region->Subtract(*pickRegion(region->GetBoundingRect()));

        const auto layout = analyze(page, view % 5 == 0 ? AM_TextExtraction : AM_Default, region);
        for (const ITextBlock* text : collect<ITextBlock>(*layout->GetRoot()))
            EXPECT_TRUE(region->Contains(*text->Region));
    }
}
