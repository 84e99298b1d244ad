/*
 * Draws small pages in memory, has them read and compares the text, the ratings and the places of
 * the characters with what was drawn. A page goes from draw or write into makeRecognizer, which
 * joins its image with a loader, and join turns the result into a single string. The loader is
 * made first in each test and serves all its recognizers. Where CEmptyFolder stands before it, no
 * data can be found, which shows what is recognized without the engine and what is reported as
 * missing.
 */
#include "Host/TextRecognizer.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

#include <cmath>
#include <sstream>

using Test::CCanvas;
using Vtl::CPtr;
using Vtl::CRect;

namespace {

constexpr int resolution = 200;
// In pixels: 200 points at 200 dpi are 555, rounded down.
constexpr CRect page{0, 0, 200 * resolution / 72, 200 * resolution / 72};

// Words are separated by spaces, lines by |.
std::string join(const Corvaine::CRecognizedText& text)
{
    // Takes the first variant of each word, so every word must have one. The first word of a line
    // is known by its address, which is why the loop goes by reference.
    std::string result;
    for (const auto& line : text.Lines) {
        result.append(result.empty() ? "" : "|");
        for (const auto& word : line.Words)
            result.append(&word == &line.Words[0] ? "" : " ").append(Vtl::ToUtf8(word.Variants[0].Text));
    }
    return result;
}

// All pages are 200 points wide and high.
CCanvas draw(const std::function<void(CCanvas&)>& action)
{
    CCanvas canvas(200, 200, resolution);
    action(canvas);
    return canvas;
}
// The place is in points, the size too: at 10 points a letter's em is about 28 pixels.
CCanvas write(const std::string& text, double size = 10)
{
    return draw([&](CCanvas& canvas) { canvas.DrawText(40, 100, text, {.Size = size}); });
}

// Each call makes a new recognizer for one page, while the loader is passed by reference and has
// to live as long as it is used.
CPtr<Corvaine::IRecognizer> makeRecognizer(const CCanvas& canvas, Host::CReaderLoader& loader,
    Image::TImageType type = Image::IT_Gray, Corvaine::TRotationType pageRotation = Corvaine::RT_None)
{
    return new Host::CTextRecognizer(*Corvaine::IPageObjects::Create(canvas.GetImage(type)), loader, pageRotation);
}

// A loader that finds no data.
struct CEmptyFolder {
    CEmptyFolder() { setenv("TESSDATA_PREFIX", "/nowhere", true); }
    // Runs even when an ASSERT leaves the test early, so the tests after it find their data again.
    ~CEmptyFolder() { unsetenv("TESSDATA_PREFIX"); }
};

}

TEST(TextRecognizer, RecognizeRect)
{
    const auto drawNumbers = [](CCanvas& canvas) {
        // The single digits begin 5.56 points further right, to stand below the last digits of 10,
        // 11 and 12. The last line is at 180, still on the page.
        for (int i = 1; i <= 12; ++i)
            canvas.DrawText(i < 10 ? 45.56 : 40, 15 * i, std::to_string(i));
    };
    const auto drawRows = [](CCanvas& canvas) {
        canvas.DrawText(40, 100, "Total");
        canvas.DrawText(40, 112, "7");
    };
    // Higher numbers are darker: here the ground has 200 and the text 40, so it has to be read as
    // inverted. In drawPale the ground has 50 and the text 170, and it counts as normal text.
    const auto drawLight = [](CCanvas& canvas) {
        canvas.Fill(0, 0, 200, 200, 200);
        canvas.DrawText(40, 100, "Chapter 17", {.Darkness = 40});
    };
    const auto drawPale = [](CCanvas& canvas) {
        canvas.Fill(0, 0, 200, 200, 50);
        canvas.DrawText(40, 100, "Chapter 17", {.Darkness = 170});
    };
    // The last two members have defaults, so most cases only give a name, a page and its text. A
    // rectangle that reaches beyond the page is cut to it, and one without any of the page gives
    // no text, but no error either. The speck is 0.4 points wide, about one pixel.
    const struct {
        const char* What;
        CCanvas Canvas;
        const char* Text;
        bool IsInverted = false;
        CRect Rect = page;
    } cases[] = {
        {"a word", write("Total:"), "Total:"},
        {"several", write("the quick brown fox"), "the quick brown fox"},
        {"a marker", write("(a)"), "(a)"},
        {"an amount", write("3,254.00"), "3,254.00"},
        {"one digit", write("7"), "7"},
        {"two rows", draw(drawRows), "Total|7"},
        {"a column of numbers", draw(drawNumbers), "1|2|3|4|5|6|7|8|9|10|11|12"},
        {"light on dark", draw(drawLight), "Chapter 17", true},
        {"on tinted ground", draw(drawPale), "Chapter 17"},
        {"beyond the edge", write("Total"), "Total", false, {-50, -50, 5000, 5000}},
        {"outside of the page", write("Total"), "", false, {5000, 0, 5100, 100}},
        {"an empty rectangle", write("Total"), "", false, {}},
        {"an empty page", write(""), ""},
        {"a speck", draw([](CCanvas& canvas) { canvas.Fill(40, 90, 40.4, 90.4); }), ""},
    };
    // No language is named, which means English, as TellsWhatIsMissing shows.
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    for (const auto& [what, canvas, text, isInverted, rect] : cases) {
        // Gray and black-and-white images of the same page have to give the same text, tinted
        // grounds included.
        for (const auto type : {Image::IT_BlackWhite, Image::IT_Gray}) {
            SCOPED_TRACE(testing::Message() << what << ", image type " << type);
            const auto recognizer = makeRecognizer(canvas, loader, type);
            EXPECT_EQ(join(*recognizer->RecognizeRect(rect, isInverted, false, 0)), text);
        }
    }
}

TEST(TextRecognizer, ReadsTurnedText)
{
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    for (const auto orientation : {Corvaine::RT_Clockwise, Corvaine::RT_CounterClockwise}) {
        SCOPED_TRACE(orientation);
        const bool isClockwise = orientation == Corvaine::RT_Clockwise;
        CCanvas canvas = write("Appendix");
        canvas.Turn(isClockwise ? 90 : -90);
        // First the page counts as upright and the text is said to be turned. Below, the
        // recognizer is told that the page is turned, and the text counts as upright on it.
        const auto text = makeRecognizer(canvas, loader)->RecognizeRect(page, false, false, orientation);
        ASSERT_EQ(join(*text), "Appendix");
        const auto onSidewaysPage = makeRecognizer(canvas, loader, Image::IT_Gray, orientation);
        EXPECT_EQ(join(*onSidewaysPage->RecognizeRect(page, false, false, Corvaine::RT_None)), "Appendix");

        // Characters are where the page shows them: one above the other.
        const auto& rects = text->Lines[0].Words[0].CharacterRects;
        ASSERT_EQ(rects.Size(), 8);
        // Text turned clockwise runs down the page, so its first letter is on top. Turned the
        // other way it runs up, and the last one is.
        const auto& [top, bottom] = isClockwise ? std::pair(rects[0], rects[7]) : std::pair(rects[7], rects[0]);
        EXPECT_LT(top.bottom, bottom.top);
        // Turned counterclockwise, the left edges are the tops of the letters, and a capital is
        // taller than an x. The 10 pixels, or 3.6 points, leave room for that.
        EXPECT_NEAR(top.left, bottom.left, 10);
        EXPECT_TRUE(page.Contains(top) && page.Contains(bottom));
    }
}

TEST(TextRecognizer, RatesReadings)
{
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    // Takes the first word for granted, so the dash has to come back as a word as well, though not
    // as text.
    const auto readWord = [&](const CCanvas& canvas) {
        return makeRecognizer(canvas, loader)->RecognizeRect(page, false, false, 0)->Lines[0].Words[0].Variants[0];
    };
    const auto word = readWord(write("Total")), dash = readWord(write("-"));
    EXPECT_GT(word.Confidence, Vtl::rational(3, 4));
    // Only the sum is tested, so points may move from one score to another.
    EXPECT_GE(word.Scores[0] + word.Scores[1] + word.Scores[2], 10);
    EXPECT_EQ(word.Flags, Corvaine::VF_Text);
    EXPECT_EQ(dash.Flags, 0);
    EXPECT_EQ(dash.Kind, Corvaine::VK_NoText);
    EXPECT_LE(dash.Scores[0] + dash.Scores[1] + dash.Scores[2], -40);
}

TEST(TextRecognizer, RecognizeCharacter)
{
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    const struct {
        const char* Text;
        double Size;
        const char16_t* Best; // null: that's no single character
    } cases[] = {{"D", 40, u"D"}, {"W", 80, u"W"}, {"$", 10, u"$"}, {"word", 10, nullptr}, {"", 10, nullptr}};
    for (const auto& [text, size, best] : cases) {
        SCOPED_TRACE(text);
        // Starts with one entry, so that an empty array afterwards shows that the call removed it
        // and didn't just add nothing.
        Vtl::CArray<Corvaine::CCharacterVariant> variants(1);
        makeRecognizer(write(text, size), loader)->RecognizeCharacter(variants, false, false, page);
        // An ASSERT, because the checks below read the first variant.
        ASSERT_EQ(variants.empty(), best == nullptr);
        if (best) {
            EXPECT_EQ(variants[0].Strings[0], best);
            EXPECT_GE(variants[0].Confidence, 45);
        }
    }
}

TEST(TextRecognizer, TakesNoPieChartForALetter)
{
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    // At 190 points the letter is about 530 pixels high on a page of 555: as a shape it is a ring
    // that fills the page, and no variant may come of it.
    const CCanvas canvas = draw([](CCanvas& canvas) { canvas.DrawText(20, 180, "O", {.Size = 190}); });
    Vtl::CArray<Corvaine::CCharacterVariant> variants;
    makeRecognizer(canvas, loader)->RecognizeCharacter(variants, false, false, page);
    EXPECT_TRUE(variants.empty());
}

// At a letter's height nothing would be left of its width.
TEST(TextRecognizer, LooksAtHairlinesLikeAtLetters)
{
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), std::cerr);
    // 0.3 points wide and 100 high, or less than one pixel by 278. Brought down to a height of 30
    // pixels, it would be less than a tenth of a pixel wide. Whether it is read as a character is
    // left open: it only mustn't throw.
    const CCanvas canvas = draw([](CCanvas& canvas) { canvas.Fill(40, 10, 40.3, 110); });
    Vtl::CArray<Corvaine::CCharacterVariant> variants;
    EXPECT_NO_THROW(makeRecognizer(canvas, loader)->RecognizeCharacter(variants, false, false, page));
}

// The engine reads none of them, and isn't asked.
TEST(TextRecognizer, KnowsMarksByTheirShape)
{
    // Without data the engine can't read anything, so the right answers below can only come from
    // the shapes.
    const CEmptyFolder folder;
    std::ostringstream messages;
    Host::CReaderLoader loader(Corvaine::ILanguageInfo(), messages);
    const auto drawDisc = [](CCanvas& canvas) {
        // The function is given places from 0 to 1 within the rectangle, so this is a disc 4
        // points wide.
        canvas.Paint(40, 90, 44, 94, [](double x, double y) { return std::hypot(x - 0.5, y - 0.5) < 0.5 ? 255 : 0; });
    };
    // Round or square, a small block is a bullet, and a hyphen becomes the same dash as a long
    // line.
    const struct {
        const char* What;
        CCanvas Canvas;
        const char* Text;
    } cases[] = {
        {"a disc", draw(drawDisc), "\u2022"},
        {"a square", draw([](CCanvas& canvas) { canvas.Fill(40, 90, 45, 95); }), "\u2022"},
        {"a hyphen", write("-"), "\u2013"},
        {"a long dash", draw([](CCanvas& canvas) { canvas.Fill(40, 90, 50, 90.7); }), "\u2013"},
    };
    for (const auto& [what, canvas, text] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(join(*makeRecognizer(canvas, loader)->RecognizeRect(page, false, false, 0)), text);
    }
    // Neither is a row of characters taken for a single one.
    Vtl::CArray<Corvaine::CCharacterVariant> variants;
    makeRecognizer(write("12"), loader)->RecognizeCharacter(variants, false, false, page);
    EXPECT_TRUE(variants.empty());
    // Still silent, so no reader was asked for up to here, not even for "12". This has to come
    // before the letters below, which may need the missing data.
    EXPECT_EQ(messages.str(), "");
    // Each resembles a mark: an upright line, a ring, two dashes, two dots. None may be taken for
    // one, and without the engine they stay unread.
    for (const std::string letter : {"l", "o", "=", ":"})
        EXPECT_EQ(join(*makeRecognizer(write(letter), loader)->RecognizeRect(page, false, false, 0)), "") << letter;
}

// One line, however often the analysis asks.
TEST(TextRecognizer, TellsWhatIsMissing)
{
    const CEmptyFolder folder;
    // The languages asked for and how the message has to end. Several packages share one line,
    // script and region choose between packages, and a language without a known package is named
    // by its own code.
    const std::pair<std::vector<std::string>, const char*> cases[] = {{{}, ": tesseract-ocr-eng\n"},
        {{"de", "ru"}, ": tesseract-ocr-deu tesseract-ocr-rus\n"}, {{"zh"}, ": tesseract-ocr-chi-sim\n"},
        {{"zh-Hant"}, ": tesseract-ocr-chi-tra\n"}, {{"sr-Latn"}, ": tesseract-ocr-srp-latn\n"},
        {{"nb"}, ": tesseract-ocr-nor\n"}, {{"en", "zu"}, " zu\n"}};
    for (const auto& [languages, end] : cases) {
        SCOPED_TRACE(end);
        Corvaine::ILanguageInfo info;
        info.Languages = languages;
        std::ostringstream messages;
        Host::CReaderLoader loader(info, messages);
        // Making the loader reports nothing yet: the message comes with the first use.
        EXPECT_EQ(messages.str(), "");
        const auto recognizer = makeRecognizer(write("Total"), loader);
        // The second round asks again for what is known to be missing, and must not add another
        // line.
        for (int i = 0; i < 2; ++i) {
            EXPECT_FALSE(recognizer->IsAvailable());
            EXPECT_TRUE(recognizer->RecognizeRect(page, false, false, 0)->Lines.empty());
        }
        EXPECT_TRUE(messages.str().ends_with(end)) << messages.str();
        EXPECT_EQ(std::ranges::count(messages.str(), '\n'), 1);
    }
}
