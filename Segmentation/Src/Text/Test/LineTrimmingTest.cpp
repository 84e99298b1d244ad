/*
 * Checks how a line is fitted to the left and right edges of a column, by cutting small specks off
 * its ends if they spoil the fit. Each case builds a line from words and specks, then compares the
 * fragments cut, in the order of cutting, and the line that is left.
 */
#include "Text/Paragraphs/LineTrimming.h"

#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

namespace Velmora::Paragraphs {

namespace {

using CRects = Vtl::CArray<CSRect>;

CSRect word(int left, int right)
{
    return {left, 10, right, 20};
}

// As large as one can be at 100 dpi.
CSRect speck(int left)
{
    return {left, 18, left + 2, 20};
}

CRects rectsOf(const CLineDocumentModelObject::CFragments& fragments)
{
    CRects rects;
    for (const auto& fragment : fragments)
        rects.Add(fragment->GetRect());
    return rects;
}

TEST(LineTrimming, CutsOnlySpecksThatSpoilAnEdge)
{
    // The edges are at 100 and 300, the tolerance is 10.
    const struct {
        const char* what;
        CRects words;
        std::optional<CRects> cut; // none: no fit
    } cases[] = {
        {"within the tolerance", {word(109, 200), word(210, 309)}, CRects{}},
        {"off the left edge", {word(110, 300)}, std::nullopt},
        {"off the right edge", {word(100, 310)}, std::nullopt},
        {"specks go from the outside", {speck(70), speck(85), word(100, 300)}, CRects{speck(70), speck(85)}},
        {"on the right, too", {word(100, 300), speck(310), speck(320)}, CRects{speck(320), speck(310)}},
        {"both ends", {speck(80), word(100, 300), speck(320)}, CRects{speck(80), speck(320)}},
        {"less than half the tolerance out", {speck(96), word(100, 300)}, CRects{}},
        {"half the tolerance out", {speck(95), word(100, 300)}, CRects{speck(95)}},
        {"the next word is no closer", {speck(92), word(108, 300)}, CRects{}},
        {"too wide for a speck", {{80, 18, 83, 20}, word(100, 300)}, std::nullopt},
        {"too high for a speck", {{80, 17, 82, 20}, word(100, 300)}, std::nullopt},
        {"the rest misses the edge", {speck(70), word(115, 300)}, std::nullopt},
        {"the last fragment isn't the outermost", {word(100, 330), speck(320)}, std::nullopt},
    };
    const auto page = ::Test::CreateBlankPage();
    // A distance of 9 fits, 10 doesn't. A speck is cut from 5 outwards, but only if the next
    // fragment is closer to the edge: at 92 and 108 both are 8 off, so the speck stays. The
    // outermost speck goes first, and the left end before the right.
    for (const auto& [what, words, cut] : cases) {
        SCOPED_TRACE(what);
        const auto line = ::Test::MakeLineOfWords(*page, words);
        const CLineFit fit = FitLineToEdges(*line, 100, 300, 10);
        ASSERT_EQ(fit.has_value(), cut.has_value());
        if (!fit)
            continue;
        EXPECT_EQ(rectsOf(fit->CutFragments), *cut);
        // A new line is made only if something was cut; null means that the line fits as it is.
        ASSERT_EQ(fit->Line == nullptr, cut->empty());
        if (fit->Line != nullptr) {
            EXPECT_EQ(rectsOf(fit->Line->GetFragments()), CRects{word(100, 300)});
        }
        // Fitting must leave the line it was given as it was.
        EXPECT_EQ(rectsOf(line->GetFragments()), words);
    }
}

TEST(LineTrimming, PhotosAreNotTrimmed)
{
    const auto line = ::Test::MakeLineOfWords(*::Test::CreateBlankPage({.IsPhoto = true}), {speck(80), word(100, 300)});
    EXPECT_FALSE(FitLineToEdge(*line, S_Left, 100, 10));
    EXPECT_TRUE(FitLineToEdge(*line, S_Right, 300, 10));
}

TEST(LineTrimming, LeavesSomethingOfTheLine)
{
    // Either speck alone fits the edge that the other one sticks out of.
    const auto line = ::Test::MakeLineOfWords(*::Test::CreateBlankPage(), {speck(95), speck(104)});
    // On the left 95 is 5 off and 104 only 4, so the first speck would go; on the right 106 is 5
    // off and 97 only 4, so the second would. Doing both would leave no fragment, so there is no
    // fit.
    EXPECT_TRUE(FitLineToEdge(*line, S_Left, 100, 10));
    EXPECT_TRUE(FitLineToEdge(*line, S_Right, 101, 10));
    EXPECT_FALSE(FitLineToEdges(*line, 100, 101, 10));
}

}

}
