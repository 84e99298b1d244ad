/*
 * Checks the qualities that an alignment calculator gives to stacks of synthetic items, and when
 * it may be asked for them. The table test feeds each list of intervals through one helper, which
 * stacks them at a fixed pitch, calculates and reads back four numbers, once per text direction.
 * The other test walks through the order of calls: add, calculate, ask.
 */
#include "Text/Paragraphs/AlignmentCalculator.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Left, right, both, centre.
using CQualities = std::array<int, 4>;

// The items are 10 pixels thick: 5 pixels are free, the worst is at 40 outside and 80 inside a margin.
CQualities rate(const std::vector<CSInterval>& items, int pitch, bool isVertical)
{
    CAlignmentCalculator calculator(isVertical);
    int position = 0;
    for (const CSInterval item : items) {
        calculator.AddRect(MakeRect(item, {position, position + 10}, isVertical));
        position += pitch;
    }
    calculator.Calculate();
    const auto of = [&](TTextAlignment alignment) { return calculator.GetAlignmentQuality(alignment).Value(); };
    return {of(TA_Left), of(TA_Right), of(TA_LeftAndRight), of(TA_Center)};
}

}

TEST(AlignmentCalculator, Qualities)
{
    const CSInterval full(100, 500);
    // An edge 20 pixels inside loses (20 - 5) / (80 - 5) of 1024, which leaves 819; for both edges
    // the expected 655 is 0.8 * 0.8 * 1024. {120, 480} still has its middle at 300, so centring
    // keeps 1024.
    const struct {
        const char* what;
        std::vector<CSInterval> items;
        CQualities qualities;
        int pitch = 20;
    } cases[] = {
        {"no items", {}, {-1024, -1024, -1024, -1024}},
        {"one item", {full}, {1024, 1024, 1024, 1024}},
        {"half a thickness is free", {full, {105, 495}, full}, {1024, 1024, 1024, 1024}},
        {"an indented first line and a short last one", {{200, 500}, full, {100, 200}}, {1024, 512, 1024, 256}},
        {"centred, 20 pixels inside", {full, {120, 480}, full}, {819, 819, 655, 1024}},
        {"among few, one that sticks out is the margin", {full, full, {80, 520}, full}, {655, 523, 418, 1024}},
        {"among eight it is an outlier", {full, full, {80, 520}, full, full, full, full, full}, {585, 585, 334, 1024}},
        {"an item far from the middle one may drift", {full, {107, 500}, full}, {1024, 1024, 1024, 965}, 1024},
    };
    for (const auto& [what, items, qualities, pitch] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(rate(items, pitch, false), qualities);
        EXPECT_EQ(rate(items, pitch, true), qualities);
    }
}

TEST(AlignmentCalculator, AnswersOnlyWhileCalculated)
{
    CAlignmentCalculator calculator(false);
    calculator.Calculate();
    calculator.AddRect({0, 0, 100, 10});
    EXPECT_EQ(ThrownError([&] { calculator.GetAlignmentQuality(TA_Left); }), "InternalError");
    // Calculates again after the added rectangle, so that the next error can only come from the
    // alignment asked for.
    calculator.Calculate();
    EXPECT_EQ(ThrownError([&] { calculator.GetAlignmentQuality(TA_Undefined); }), "InternalError");
}
