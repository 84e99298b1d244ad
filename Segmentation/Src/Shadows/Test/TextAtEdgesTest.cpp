/*
 * Checks the votes and scores that text near the edge of the page gives when two kept rectangles
 * are compared. A test puts a word or a line on a page, sets a reader, a picture or a border where
 * it matters, and asks Compare for one named feature. Votes for kept lines are positive if the
 * first rectangle has the text, and votes for lost text are negative if only the second one has it
 * all. Doubtful text depends on the reader, which gives a fixed answer.
 */
#include "Shadows/Test/ComparedPage.h"

// Lines of text at the edge of the page, which one hypothesis keeps and another one cuts off.

namespace Velmora {

namespace {

const CSRect wholePage(0, 0, 1000, 600);

class CFixedReader final : public Corvaine::IRecognizer {
public:
    explicit CFixedReader(const Vtl::CUnicodeString& text) : text(text) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
    {
        // The place asked for is ignored: the answer is one line with one word, or no lines at all
        // if the text is empty.
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        if (!text.empty()) {
            result->Lines.emplace_back().Words.emplace_back().Variants.Add(
                {.Text = text, .Flags = Corvaine::VF_Text, .Confidence = 1});
        }
        return result;
    }

private:
    const Vtl::CUnicodeString text;
};

// A null text and an empty one differ: the first makes no reader, the second makes a reader that
// finds nothing.
struct CReader {
    const char16_t* Text = nullptr; // null: there is none
    Vtl::CPtr<Corvaine::IRecognizer> Create() const { return Text ? new CFixedReader(Text) : nullptr; }
};

}

TEST(TextAtEdges, VerticalLines)
{
    // In English the vote is 100 * (length - 2) / (26 - 2), rounded: 25 for 8 heights, 38 for 11
    // characters that were read, 17 for a length of 6. In the other script, 8 of 12 give 67.
    const struct {
        const char* what;
        double vote;
        int textQuality = 1024;
        CReader reader = {};
        const char* language = "en";
        CSRect picture = {};
        CSRect line = {20, 100, 45, 300}; // 8 times as high as wide
    } cases[] = {
        {"a spine title", 25},                             // a quarter of the way from 2 to 26
        {"in another script", 67, 1024, {}, "ka"},         // two thirds of 12
        {"doubtful, and read", 38, 700, {u"Spine title"}}, // 11 characters
        {"doubtful, and no text", 0, 700, {u""}},
        {"doubtful, and read as a scratch", 0, 700, {u"IIIIIIIIII"}},
        {"doubtful, without a reader", 17, 700}, // 6 of the 8 count
        {"doubtful, in a picture", 0, 700, {u"Spine title"}, "en", {0, 0, 200, 400}},
        {"a word of a line in rows", 0, 1024, {}, "en", {}, {20, 100, 100, 125}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page(test.language);
        page.Recognizer = test.reader.Create();
        page.AddVerticalWord(test.line, test.textQuality);
        if (!test.picture.IsEmpty())
            page.Objects.PictureLikeObjects.Add({test.picture, CQuality::BestQuality});
        EXPECT_EQ(page.Compare("ScoreByVertLines", wholePage, {100, 0, 1000, 600}), test.vote);
    }
}

TEST(TextAtEdges, LostText)
{
    // The line is 200 by 20, so 10 heights long. Cut off at 700 it is lost as a whole, 100 * 10 /
    // 13 = 77; cut off at 800 only half of it is, 100 * 5 / 13 = 38.
    const struct {
        const char* what;
        double vote;
        const char* feature = "ScoreByLostRecognizedText";
        const char* language = "en";
        int keptRight = 800;
        int textQuality = 1024;
        CReader reader = {};
        CSRect picture = {};
        int sheetEnd = 1000;
    } cases[] = {
        {"half of a line", -38}, // 5 of 13 times its height
        {"a whole line", -77, "ScoreByLostRecognizedText", "en", 700},
        {"in Chinese", -7, "ScoreByLostCJKText", "zh"},    // 5 of 68
        {"in Georgian", -5, "ScoreByLostOtherText", "ka"}, // 5 of 96
        {"another kind of language", 0, "ScoreByLostOtherText"},
        {"doubtful, and read", -69, "ScoreByLostRecognizedText", "en", 700, 700, {u"Some text"}}, // 9 characters
        {"doubtful, and no text", 0, "ScoreByLostRecognizedText", "en", 700, 700, {u""}},
        {"doubtful, without a reader", -46, "ScoreByLostRecognizedText", "en", 700, 700}, // 6 of 13
        {"in a picture", 0, "ScoreByLostRecognizedText", "en", 700, 1024, {}, {600, 0, 1000, 300}},
        {"beyond the edge of the sheet", -69, "ScoreByLostRecognizedText", "en", 700, 1024, {}, {}, 650}, // 9 of 13
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page(test.language);
        page.Recognizer = test.reader.Create();
        const CSRect rect(700, 100, 900, 120);
        std::unique_ptr<CAdditionalTextBlock> block(new CAdditionalTextBlock(rect, false, false));
        block->AddLine(new CLineFragment(page.AddSolid(rect, test.textQuality, 0)));
        page.Objects.TextBlocks.emplace_back(std::move(block));
        if (!test.picture.IsEmpty())
            page.Objects.PictureLikeObjects.Add({test.picture, CQuality::BestQuality});
        // The kernel ends at column 600, before the line starts at 700, so the line lies outside
        // of the certain text.
        page.Objects.TextKernel.Rect = {100, 100, 600, 500};
        // At the default of 1000 the border is the edge of the page and nothing lies beyond it. At
        // 650 the whole line does, and 9 of its 10 heights count.
        page.Objects.BorderHypotheses[S_Right].emplace(
            test.sheetEnd, wholePage, Vtl::CArray<CSInterval>{{0, 600}}, /*isVertical*/ true);
        EXPECT_EQ(page.Compare(test.feature, {0, 0, test.keptRight, 600}, wholePage), test.vote);
    }
}

TEST(TextAtEdges, LightTitleOnADarkBand)
{
    ::Test::CComparedPage page;
    const CSRect rect(400, 20, 600, 40);
    const Vtl::CPtr<CWordFragment> title = page.AddSolid(rect, 1024, 0);
    title->IsInverted = true;
    std::unique_ptr<CAdditionalTextBlock> block(new CAdditionalTextBlock(rect, /*isInverted*/ true, false));
    block->AddLine(new CLineFragment(title));
    page.Objects.TextBlocks.emplace_back(std::move(block));
    const auto paintBand = [](Vtl::CPtr<Image::IImage>& image, const CSRect& band) {
        image = ImageWrapper::PaintRegions(*image, *Image::CreateRegion(band), {.Light = 0});
    };
    paintBand(page.Objects.NonTextImage, {0, 0, 1000, 60});
    // Rows and columns change places in the transposed image, so the band of 60 rows has to be
    // painted there as one of 60 columns for the two to agree.
    paintBand(page.Objects.TransposedNonTextImage, {0, 0, 60, 1000});
    EXPECT_EQ(page.Compare("ScoreByLostRecognizedText", {0, 60, 1000, 600}, wholePage), -77);
}

TEST(TextAtEdges, PageNumbers)
{
    // The usual word is 40 by 20, so 2 heights long, and lies below row 500, where only the first
    // rectangle keeps it. The one that is too long has 82 / 20 = 4.1 heights.
    const struct {
        const char* what;
        const char* feature;
        double score;
        // A case that gives {} gets a null text and thus no reader, not this default.
        CReader reader = {u"12"};
        CSRect word = {480, 560, 520, 580};
    } cases[] = {
        {"its shape, by its length in heights", "ScoreByNumericalRTByGeometry", 2},
        {"two digits", "ScoreByNumericalRTBySureNumbers", 2},
        {"an O for a 0", "ScoreByNumericalRTByPossibleNumbers", 1, {u"1O"}},
        {"more than a 1", "ScoreByNumericalRTBySingleOne", 0},
        {"a lone 1", "ScoreByNumericalRTBySingleOne", 1, {u"l"}},
        {"how well it was read", "ScoreByNumericalRTByRecognitionQuality", 1},
        {"a word", "ScoreByNumericalRTByRecognitionQuality", 0, {u"and"}},
        {"nothing to be read", "ScoreByNumericalRTByFailedToRecognize", -1, {u""}},
        {"no reader", "ScoreByNumericalRTByFailedToRecognize", 0, {}},
        {"too long", "ScoreByNumericalRTBySureNumbers", 0, {u"12"}, {480, 560, 562, 580}},
        {"kept by both", "ScoreByNumericalRTBySureNumbers", 0, {u"12"}, {480, 400, 520, 420}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        page.Recognizer = test.reader.Create();
        page.AddSolid(test.word, 1024, 0);
        EXPECT_EQ(page.Compare(test.feature, wholePage, {0, 0, 1000, 500}), test.score);
    }
}

}
