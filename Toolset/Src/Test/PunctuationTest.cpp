/*
 * Checks how punctuation is told from ink: first by the shape of a fragment alone, then by its
 * place relative to a text line, to the kernel of a word or to the gap between words. The
 * fragments are built from solid blocks and have no recognized text. Several tests run each case
 * again with the blocks transposed, so vertical text must give the same answers as horizontal
 * text. The last tests cover character classes, alphabets and recognized text.
 */
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Punctuation/Characters.h"
#include "Toolset/Src/Punctuation/PunctuationLinePositioner.h"
#include "Toolset/Src/Punctuation/PunctuationShapes.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

using CRects = Vtl::CArray<CSRect>;

// Of solid blocks, given as they lie in horizontal text.
Vtl::CPtr<CWordFragment> makeFragment(const CRects& blocks, bool isVertical = false, int textQuality = 0)
{
    const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    for (const CSRect& block : blocks)
        ink->Add(*::Test::CPlacedPage::SolidInk(isVertical ? Transposed(block) : block));
    // The rectangle comes from the ink, which is already transposed for vertical text, so the
    // blocks have to be added first.
    const Vtl::CPtr<CWordFragment> fragment = new CWordFragment(GetBoundingRect(ink->Components));
    fragment->IsVertical = isVertical;
    fragment->TextQuality = CQuality(textQuality);
    fragment->RasterInfo = ink;
    return fragment;
}

// Gathers the matching shapes in a fixed order, so that one comparison checks both the shapes
// expected and the absence of the others.
std::string shapesOf(const CWordFragment& fragment)
{
    std::string shapes;
    shapes += IsDotShapedFragment(fragment) ? "." : "";
    shapes += IsCommaShaped(fragment, fragment.IsVertical) ? "," : "";
    shapes += IsQuoteShaped(fragment, fragment.IsVertical) ? "\"" : "";
    shapes += IsDashShaped(fragment, fragment.IsVertical) ? "-" : "";
    shapes += IsColonShaped(fragment) ? ":" : "";
    return shapes;
}

}

TEST(PunctuationShapes, AreToldByProportionsAndRuns)
{
    // Shapes may overlap: a square passes as dot, comma and quote at once, and its place has to
    // decide. Proportions have limits: a stroke of 3 by 12 is a comma, while 3 by 19 is too
    // slender for any mark.
    const struct {
        const char* What;
        CRects Blocks;
        std::string Shapes;
    } cases[] = {
        {"a square", {{0, 0, 6, 6}}, ".,\""},
        {"a short bar", {{0, 0, 9, 6}}, "-"},
        {"a long bar", {{0, 0, 30, 3}}, "-"},
        {"a stroke", {{0, 0, 3, 12}}, ","},
        {"a stem", {{0, 0, 3, 19}}, ""},
        {"two strokes", {{0, 0, 5, 12}, {7, 0, 12, 12}}, "\""},
        {"three strokes", {{0, 0, 5, 12}, {6, 0, 11, 12}, {12, 0, 17, 12}}, ""},
        {"two bars", {{0, 0, 20, 3}, {0, 6, 20, 9}}, ""},
        {"two dots", {{0, 0, 5, 5}, {0, 15, 5, 20}}, ":"},
        {"a dot above a stem", {{0, 0, 5, 5}, {0, 15, 5, 35}}, ""},
        {"three dots", {{0, 0, 5, 5}, {0, 15, 5, 20}, {0, 30, 5, 35}}, ""},
    };
    for (const auto& [what, blocks, shapes] : cases) {
        const auto fragment = makeFragment(blocks);
        EXPECT_EQ(shapesOf(*fragment), shapes) << what;
        // Without raster data no shape can be told, and the checks must answer false instead of
        // failing.
        fragment->RasterInfo = nullptr;
        EXPECT_EQ(shapesOf(*fragment), "") << what;
    }
}

TEST(PunctuationLinePositioner, FindsKindAndZoneInBothDirections)
{
    using enum TMarkKind;
    using enum TMarkZone;
    // The line has the rows 100 to 139.
    const struct {
        // The comma and the apostrophe are the same block of 5 by 15, and the rows alone make the
        // difference. An apostrophe starting at row 95 instead of 88 drops to 768. A rejected
        // block can still report a zone, as the one taller than the line does.
        const char* What;
        CRects Blocks;
        TMarkKind Kind;
        TMarkZone Zone;
        int Quality;
    } cases[] = {
        {"a full stop", {{0, 132, 8, 140}}, Dot, Lower, 1024},
        {"a comma", {{0, 134, 5, 149}}, Comma, Lower, 1024},
        {"an apostrophe", {{0, 88, 5, 103}}, Apostrophe, Upper, 1024},
        {"an apostrophe that hangs low", {{0, 95, 5, 110}}, Apostrophe, Upper, 768},
        {"quotes", {{0, 88, 6, 103}, {8, 88, 14, 103}}, Quote, Upper, 1024},
        {"a dot at the top", {{0, 100, 8, 108}}, Dot, Upper, 1024},
        {"a dash", {{0, 118, 16, 122}}, Dash, Middle, 1024},
        {"a short dash", {{0, 118, 11, 122}}, Dash, Middle, 768},
        {"a bullet", {{0, 108, 24, 132}}, Dot, Middle, 1024},
        {"a piece of text", {{0, 104, 3, 136}}, None, Middle, 400},
        {"taller than the line", {{0, 99, 3, 140}}, None, Upper, 0},
        {"far above", {{0, 39, 5, 54}}, None, OffLine, 0},
        {"far below", {{0, 151, 5, 166}}, None, OffLine, 0},
    };
    for (const auto& [what, blocks, kind, zone, quality] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            // The text quality of 800 shows in one row of the table: the piece of text gets half
            // of it, 400.
            const auto found =
                EstimatePunctuationLinePosition(100, 140, *makeFragment(blocks, isVertical, 800), isVertical, false);
            EXPECT_EQ(found.Kind, kind);
            EXPECT_EQ(found.Zone, zone);
            EXPECT_EQ(found.Quality, quality);
        }
    }
    const auto colon = makeFragment({{0, 110, 6, 116}, {0, 134, 6, 140}});
    EXPECT_EQ(EstimatePunctuationLinePosition(100, 140, *colon, false, false).Kind, Colon);
    // With the last argument set, this block is off the line, though one starting a row lower is
    // an apostrophe when it isn't set.
    EXPECT_EQ(EstimatePunctuationLinePosition(100, 140, *makeFragment({{0, 94, 5, 109}}), false, true).Zone, OffLine);
}

TEST(PunctuationLinePositioner, AKernelCountsByTheShorterOfBoth)
{
    const auto word = makeFragment({{0, 0, 50, 50}}, false, 512);
    // No kernel has been set yet, so there is no answer, which is different from an overlap of 0.
    EXPECT_EQ(EstimateKernelOverlapQuality(10, 30, *word), std::nullopt);
    word->KernelStart = 10;
    word->KernelEnd = 30;
    // The spans share 10 of the 20 that the shorter one has, so half of the text quality 512
    // remains.
    EXPECT_EQ(EstimateKernelOverlapQuality(20, 60, *word), CQuality(256));
    // The asked span is the shorter one here and lies wholly in the kernel, which keeps the full
    // 512.
    EXPECT_EQ(EstimateKernelOverlapQuality(12, 17, *word), CQuality(512));
    // Spans that merely touch give 0, while the empty span below gives no answer.
    EXPECT_EQ(EstimateKernelOverlapQuality(30, 60, *word), CQuality(0));
    EXPECT_EQ(EstimateKernelOverlapQuality(20, 20, *word), std::nullopt);
}

TEST(PunctuationLinePositioner, AnUnderscoreLiesBelowTheLineBetweenWords)
{
    // The words take the columns 0 to 50 and 80 to 130 in the rows 0 to 20, so the ideal stroke
    // fills 50 to 80 just below. The thick one is 30 wide and 10 high and keeps a third, 341.
    // Strokes without height or width must give 0 rather than divide by zero.
    const struct {
        const char* What;
        CSRect Stroke;
        int Quality;
    } cases[] = {
        {"fills the gap", {50, 22, 80, 24}, 1024},
        {"lower", {50, 32, 80, 34}, 512},
        {"inside the line", {50, 19, 80, 21}, 0},
        {"thick", {50, 22, 80, 32}, 341},
        {"away from one word", {55, 22, 80, 24}, 768},
        {"half under a word", {50, 22, 125, 24}, 512},
        {"under the last word", {115, 22, 130, 24}, 0},
        {"without height", {50, 22, 80, 22}, 0},
        {"without any size", {50, 22, 50, 22}, 0},
    };
    for (const auto& [what, stroke, quality] : cases) {
        for (const bool isVertical : {false, true}) {
            const auto fragment = makeFragment({stroke}, isVertical);
            // Sets the rectangle from the stroke itself, so that strokes without area keep their
            // place whatever box their ink yields.
            fragment->SetRect(isVertical ? Transposed(stroke) : stroke);
            const std::vector words{
                makeFragment({{0, 0, 50, 20}}, isVertical), makeFragment({{80, 0, 130, 20}}, isVertical)};
            EXPECT_EQ(EstimateUnderlineQuality(*fragment, words, GetBoundingRect(words)), quality) << what;
            // The least text quality is enough to rule out an underscore.
            fragment->TextQuality = CQuality(1);
            EXPECT_EQ(EstimateUnderlineQuality(*fragment, words, GetBoundingRect(words)), 0) << what;
        }
    }
}

TEST(Characters, PunctuationMarks)
{
    for (const char16_t mark : std::u16string(u"!\"_²—„…。"))
        EXPECT_TRUE(IsPunctuationMark(mark)) << static_cast<int>(mark);
    // The zero character is appended separately because the string built from the literal ends at
    // its first zero.
    for (const char16_t other : std::u16string(u"#:(a2 ‣") + u'\0')
        EXPECT_FALSE(IsPunctuationMark(other)) << static_cast<int>(other);
}

TEST(Characters, TheAlphabetIsThatOfAllLanguages)
{
    Corvaine::ILanguageInfo info;
    EXPECT_TRUE(GetLanguagesAlphabet(info).IsEmpty());
    info.Languages = {"en", "ru"};
    // Both languages contribute, in lower and upper case, but digits, full stops and letters of
    // other alphabets stay out.
    EXPECT_TRUE(GetLanguagesAlphabet(info).HasAll(u"aZЖя"));
    EXPECT_FALSE(GetLanguagesAlphabet(info).HasAny(u"1.λ"));
}

TEST(Characters, OnlyTheRunsOwnCharactersCount)
{
    const Vtl::CPtr<CXTextSource> source = new CXTextSource;
    for (const char16_t character : std::u16string(u"ж.-7"))
        source->Characters.Add({character, {}});
    const auto hasLetterOrDigit = [&](int from, int to) {
        CXTextRunObjectInfo run;
        run.Source = source;
        run.From = from;
        run.To = to;
        return HasLetterOrDigit(run);
    };
    // The end of a run is exclusive: 0 to 2 covers the letter and the full stop, 1 to 3 just the
    // two marks between letter and digit.
    EXPECT_TRUE(hasLetterOrDigit(0, 2));
    EXPECT_FALSE(hasLetterOrDigit(1, 3));
    EXPECT_TRUE(hasLetterOrDigit(1, 4));
}

TEST(Characters, AnEmptyRectangleIsNoPlace)
{
    Corvaine::CRecognizedText text;
    // The first line has no words and the first word no rectangles, so the search must go on past
    // empty ones.
    text.Lines.SetSize(2);
    text.Lines[1].Words.SetSize(2);
    // This rectangle has height but no width and doesn't count as a place. The one added later is
    // one pixel wide and does.
    text.Lines[1].Words[1].CharacterRects = {{5, 0, 5, 9}};
    EXPECT_FALSE(HasCharacterWithRect(text));
    text.Lines[1].Words[1].CharacterRects.Add({5, 0, 6, 9});
    EXPECT_TRUE(HasCharacterWithRect(text));
}
