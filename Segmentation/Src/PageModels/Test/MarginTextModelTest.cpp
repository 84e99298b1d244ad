/*
 * Tests the model of a text with notes in its margins, and the rating of a cut between the two.
 * Each case adds something to the same page of text, and the best instance is reduced to a word
 * that says on which side it has notes. One further test rates a cut on a blank page of extreme
 * width.
 */
#include "PageModels/MarginText/MarginTextDocumentModelGenerator.h"

#include "PageModels/MarginText/MarginGaps.h"
#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

namespace {

// A text from 150 to 400 points.
CCanvas drawText()
{
    CCanvas canvas(550, 500, 150);
    canvas.DrawColumn(150, 400, 60, 30, 13);
    return canvas;
}

// The margins that have a column of notes in the best instance: "left", "both" ...
std::string findNotes(const CCanvas& canvas)
{
    const auto instances = ::Test::Read<CMarginTextDocumentModelGenerator>(::Test::MakeContext(canvas));
    if (instances.empty())
        return "none";
    const auto best = std::ranges::max_element(instances, {}, &CDocumentModelInstance::GetQuality);
    bool hasLeft = false, hasRight = false;
    for (const auto& column : CollectInstanceObjectsOfType(**best, DMOT_TextColumn)) {
        // Points become pixels at 150 dpi, so the text runs from 312 to 833. A column counts as
        // notes if it lies wholly to one side of that, which leaves out the text itself.
        hasLeft |= column->GetRect().right < 150 * 150 / 72;
        hasRight |= column->GetRect().left > 400 * 150 / 72;
    }
    // Here "neither" means an instance without a column in a margin, unlike "none", which means no
    // instance at all.
    return hasLeft && hasRight ? "both" : hasLeft ? "left" : hasRight ? "right" : "neither";
}

}

TEST(MarginTextModel, FindsNotesBesideTheText)
{
    const struct {
        const char* What;
        std::function<void(CCanvas&)> Draw;
        // The notes that are found are set in size 8 with a step of 10 points, against 13 in the
        // text. A column with the same step and number of lines as the text isn't taken for notes.
        const char* Notes;
    } cases[] = {
        {"text alone", [](CCanvas&) {}, "none"},
        {"notes on the right", [](CCanvas& page) { page.DrawColumn(420, 520, 99, 5, 10, {.Size = 8}); }, "right"},
        {"notes on both sides",
            [](CCanvas& page) {
                page.DrawColumn(30, 130, 99, 5, 10, {.Size = 8});
                page.DrawColumn(420, 520, 203, 4, 10, {.Size = 8});
            },
            "both"},
        {"a second column", [](CCanvas& page) { page.DrawColumn(420, 520, 60, 30, 13); }, "none"},
        {"a headline above both",
            [](CCanvas& page) {
                page.DrawColumn(420, 520, 99, 5, 10, {.Size = 8});
                page.DrawText(250, 30, "Headline of the text and of its notes", {.Size = 14});
            },
            "none"},
        {"a number for each line",
            [](CCanvas& page) {
                for (int line = 0; line < 30; line++)
                    page.DrawText(125, 60 + 13 * line, std::to_string(line + 10), {.Size = 8});
            },
            "none"},
    };
    for (const auto& [what, draw, notes] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawText();
        draw(canvas);
        EXPECT_EQ(findNotes(canvas), notes);
    }
}

TEST(MarginTextModel, CutsAtTheEndOfTheWidestPage)
{
    // The width is the largest signed 16-bit value, and the cut is 7 pixels short of it. Looking
    // further than that to the right of the cut would leave the 16-bit range.
    const ::Test::CPlacedPage page({0, 0, 32767, 500});
    EXPECT_EQ(RateMarginCut(::Test::MakeContext(page.Create()), 32760), CQuality::BestQuality);
}
