/*
 * Builds lines from words given as gaps and widths, splits them and compares the columns of the
 * parts with the expected ones. A table of cases passes through makeLine and check, which also
 * sees that no word gets lost and that the parts keep the inversion of the line. The last test
 * calls the splitter directly, with lines that it must hand back as they are.
 */
#include "Lines/LineFragmentsSplitter.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Test;
using namespace Velmora;
using Vtl::CArray;
using Vtl::CPtr;

namespace {

// A word that is 10 pixels high, and so is the kernel of its line.
struct CWord {
    int Gap; // before it
    int Width;
    int Shift = 0; // downwards
    bool IsMark = false;
};

// Gaps and widths add up from the left edge: {{0, 50}, {16, 50}} gives words in the columns 0 to
// 50 and 66 to 116.
CPtr<CLineFragment> makeLine(const CArray<CWord>& words, int quality = 1024, bool isVertical = false)
{
    const CPtr<CLineFragment> line = new CLineFragment(/*isInverted*/ true, isVertical);
    int x = 0;
    for (const auto& [gap, width, shift, isMark] : words) {
        const auto word = PlaceWord({x + gap, 50 + shift, x + gap + width, 60 + shift});
        word->TextQuality = CQuality(isMark ? 64 : quality);
        word->PunctuationQuality = CQuality(isMark ? 1024 : 0);
        line->AddWordFragment(word);
        x += gap + width;
    }
    return line;
}

struct CCase {
    const char* What;
    CArray<CWord> Words;
    CIntervals Parts; // their columns; none: the line stays whole
    int Resolution = 100;
};

void check(const CArray<CCase>& cases)
{
    for (const auto& [what, words, expected, resolution] : cases) {
        SCOPED_TRACE(what);
        const CPtr<const CLineFragment> line = makeLine(words);
        CIntervals columns;
        int wordsCount = 0;
        for (const auto& part : CLineFragmentsSplitter(resolution).Split({line})) {
            // An unsplit line is expected back as the same object. It adds no columns, which
            // matches a case without Parts.
            if (part != line)
                columns.Add(GetColumns(part->GetRect()));
            wordsCount += part->GetWordFragments().Size();
            EXPECT_TRUE(part->IsInverted);
        }
        EXPECT_EQ(columns, expected);
        EXPECT_EQ(wordsCount, words.Size());
    }
}

}

// At a height of 10 pixels a lone gap of 15 stays and one of 16 parts. Where two gaps are alike,
// 30 beside 28 stays, but 31 twice parts.
TEST(LineFragmentsSplitter, AtTheWidestGap)
{
    check({
        {"one word", {{0, 50}}, {}},
        {"a space", {{0, 50}, {15, 50}}, {}},
        {"the only gap is wide", {{0, 50}, {16, 50}}, {{0, 50}, {66, 116}}},
        {"justified text", {{0, 50}, {30, 50}, {28, 50}}, {}},
        {"three columns", {{0, 50}, {31, 50}, {31, 50}}, {{0, 50}, {81, 131}, {162, 212}}},
        {"clearly the widest", {{0, 50}, {14, 50}, {17, 50}, {14, 50}}, {{0, 114}, {131, 245}}},
        {"two among narrow ones", {{0, 50}, {5, 50}, {20, 50}, {5, 50}, {20, 50}, {5, 50}},
            {{0, 105}, {125, 230}, {250, 355}}},
    });
}

TEST(LineFragmentsSplitter, BeforeAnEndThatDiffers)
{
    check({
        {"a mark stands off", {{0, 4, 0, true}, {9, 50}, {5, 50}, {5, 50}}, {{0, 4}, {13, 173}}},
        {"on the right", {{0, 50}, {5, 50}, {5, 50}, {9, 4, 0, true}}, {{0, 160}, {169, 173}}},
        {"a letter may", {{0, 4}, {9, 50}, {5, 50}, {5, 50}}, {}},
        {"a quote clings to its word", {{0, 4, -2, true}, {3, 60}, {5, 60}}, {}},
        {"a raised mark", {{0, 4, -2, true}, {4, 60}, {5, 60}}, {{0, 4}, {8, 133}}},
        {"a slightly raised word", {{0, 20, -2}, {5, 60}, {5, 60}}, {}},
        {"the same in a very long line", {{0, 20, -2}, {5, 90}, {5, 90}}, {{0, 20}, {25, 210}}},
        {"a clearly raised word", {{0, 20, -3}, {5, 60}, {5, 60}}, {{0, 20}, {25, 150}}},
        {"the same in a short line", {{0, 20, -3}, {5, 35}, {5, 35}}, {}},
        {"too long for an end", {{0, 40, -3}, {5, 90}, {5, 90}}, {}},
    });
}

// When the step comes last, the right part is expected first because it stands higher. In the last
// case the negative gap puts the third word at 305 - 98 = 207, over the second, so no column
// separates the levels.
TEST(LineFragmentsSplitter, AtAStepToAnotherLevel)
{
    check({
        {"down on the right", {{0, 80}, {5, 80}, {5, 40, 4}, {5, 40, 4}}, {{0, 165}, {170, 255}}},
        {"the step comes last", {{0, 40, 4}, {5, 40, 4}, {5, 80}, {5, 80}}, {{90, 255}, {0, 85}}},
        {"three pixels at 100 dpi", {{0, 80}, {5, 80}, {5, 80, 3}}, {{0, 165}, {170, 250}}},
        {"three pixels at 400 dpi", {{0, 80}, {5, 80}, {5, 80, 3}}, {}, 400},
        {"too short to tell", {{0, 80}, {5, 80}, {5, 50, 4}}, {}},
        {"the other level lies over the last word", {{0, 200}, {5, 100}, {-98, 95, -6}}, {}},
    });
}

// The gap of 100 would part other lines, so just the low quality and the direction keep these
// whole.
TEST(LineFragmentsSplitter, LeavesAloneWhatIsNoHorizontalText)
{
    const CArray<CWord> words = {{0, 50}, {100, 50}};
    const CLineFragmentsSplitter::CFragments lines = {makeLine(words, 255), makeLine(words, 1024, /*isVertical*/ true)};
    EXPECT_EQ(CLineFragmentsSplitter(100).Split(lines), lines);
}
