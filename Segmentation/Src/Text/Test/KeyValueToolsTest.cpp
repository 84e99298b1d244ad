/*
 * Checks the tools that recognize a line as the key of a key and value pair by the colon at its
 * end. Most cases build a line from rectangles, so that the colon has to be found by the position
 * and shape of its dots; the last test draws real text and takes the line through word and line
 * extraction. Vertical overlap of two lines and the search for the rightmost word are checked
 * separately.
 */
#include "Text/Lists/KeyValueTools.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedWords.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace Velmora::KeyValueTools {

namespace {

// The low quality matters: the last case of FindsColons puts the same lower rectangle in place
// with PlaceWord instead, and no colon comes of it.
Vtl::CPtr<CWordFragment> placeMark(const Vtl::CArray<CSRect>& dots)
{
    const auto mark = ::Test::PlaceLetters(dots);
    mark->TextQuality = CQuality(64);
    return mark;
}

Vtl::CPtr<CLineFragment> createLine(CSInterval kernel, const Vtl::CArray<Vtl::CPtr<CWordFragment>>& words = {})
{
    const Vtl::CPtr<CLineFragment> line = new CLineFragment(false, false);
    for (const auto& word : words)
        line->AddWordFragment(word);
    // Set after the words are added, so that the line keeps the given range whatever words it
    // holds.
    line->KernelStart = kernel.start;
    line->KernelEnd = kernel.end;
    return line;
}

}

TEST(KeyValueTools, HaveMajorVertOverlap)
{
    // An overlap of 4 out of 10 and 4 is enough, one of 3 out of 10 and 4 is not. A kernel of -1
    // to -1 overlaps nothing, not even its equal. Each pair is tried both ways round, as the order
    // must not matter.
    const struct {
        CSInterval a, b;
        bool result;
    } cases[] = {{{10, 20}, {10, 20}, true}, {{10, 20}, {16, 20}, true}, {{10, 20}, {17, 21}, false},
        {{10, 20}, {30, 40}, false}, {{-1, -1}, {-1, -1}, false}};
    for (const auto& [a, b, result] : cases) {
        EXPECT_EQ(HaveMajorVertOverlap(*createLine(a), *createLine(b)), result) << a << b;
        EXPECT_EQ(HaveMajorVertOverlap(*createLine(b), *createLine(a)), result) << a << b;
    }
}

TEST(KeyValueTools, FindRightmostObject)
{
    Vtl::CArray<Vtl::CPtr<CWordFragment>> words;
    for (const int right : {90, 20, 50, 50, 90})
        words.Add(::Test::PlaceWord({0, 0, right, 10}));
    // Both words that reach to 90 lie outside the range asked for. Of the two that reach to 50 the
    // first is returned. An empty range and one that runs past the array throw.
    EXPECT_EQ(FindRightmostObject(words, 1, 3), words[2]);
    EXPECT_EQ(ThrownError([&] { FindRightmostObject(words, 1, 0); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { FindRightmostObject(words, 1, 5); }), "InternalError");
}

TEST(KeyValueTools, FindsColons)
{
    const auto word = [](int right) { return ::Test::PlaceWord({0, 100, right, 132}); };
    // The line is 32 high, and the dots are squares of 6 that share the columns 110 to 116, one
    // near the top and one on the base line. They fit the range 110 to 120 asked for below. Moving
    // both by 5 ends them at 121, out of the range; moving the lower one by 3 leaves a colon at
    // the end of the line but none in the range.
    const CSRect letter(85, 100, 105, 132), upper(110, 102, 116, 108), lower(110, 126, 116, 132);
    const auto colon = placeMark({upper, lower});
    const struct {
        const char* what;
        Vtl::CArray<Vtl::CPtr<CWordFragment>> words;
        bool isAtEnd, isInRange;
    } cases[] = {
        {"no words", {}, false, false},
        {"a colon", {word(100), colon}, true, true},
        {"a value behind it", {word(100), colon, ::Test::PlaceWord({130, 100, 200, 132})}, false, true},
        {"a speck just behind it", {word(100), colon, placeMark({{118, 90, 120, 91}})}, true, true},
        {"letters end later", {word(117), colon}, false, true},
        {"out of the range", {word(100), placeMark({{115, 102, 121, 108}, {115, 126, 121, 132}})}, true, false},
        {"two dots", {word(100), placeMark({upper}), placeMark({lower})}, true, true},
        {"two dots, askew", {word(100), placeMark({upper}), placeMark({{113, 126, 119, 132}})}, true, false},
        {"a colon that closes a word", {::Test::PlaceLetters({lower, letter, upper})}, true, true},
        {"a colon inside a word", {::Test::PlaceLetters({letter, upper, lower, {118, 100, 138, 132}})}, false, false},
        {"an exclamation mark", {::Test::PlaceLetters({letter, {110, 90, 116, 120}, lower})}, false, false},
        {"an i and a full stop", {::Test::PlaceLetters({{101, 100, 105, 132}, {100, 88, 106, 94}, lower})}, false,
            false},
        {"a full stop", {word(100), placeMark({lower})}, false, false},
        {"a dot above a letter", {word(100), placeMark({upper}), ::Test::PlaceWord(lower)}, false, false},
    };
    for (const auto& [what, words, isAtEnd, isInRange] : cases) {
        SCOPED_TRACE(what);
        const auto line = createLine({100, 132}, words);
        EXPECT_EQ(IsKeyValueLikeLine(*line), isAtEnd);
        EXPECT_EQ(HasColonInRange(*line, 110, 120), isInRange);
    }
}

TEST(KeyValueTools, FindsPrintedColons)
{
    const struct {
        const char* text;
        bool isKey;
    } cases[] = {{"Date of birth:", true}, {"Home address :", true}, {"Born in: Rome", false},
        {"They took a taxi.", false}, {"One thing is sure;", false}, {"Who is there?", false}};
    for (const auto& [text, isKey] : cases) {
        SCOPED_TRACE(text);
        ::Test::CCanvas canvas(150, 40, 300);
        canvas.DrawText(20, 24, text);
        const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
        CWords words;
        for (const auto& word : *page->GetContent()->WordFragments)
            words.Add(word);
        const auto lines = IObjectsExtraction().BuildLines(words, {});
        // Stops here unless there is exactly one line, since the next check dereferences the
        // first.
        ASSERT_EQ(lines->Size(), 1);
        EXPECT_EQ(IsKeyValueLikeLine(**lines->begin()), isKey);
    }
}

}
