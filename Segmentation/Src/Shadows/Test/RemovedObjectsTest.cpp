/*
 * Checks what single aspects of two comparators say about a rule or a word in the strip of 100
 * pixels that the first hypothesis cuts off, and what they say combined. The aspect is appended to
 * the comparator's name, so each row can ask for a different one. A row without a description uses
 * the page of the row before it.
 */
#include "Shadows/Comparators/RemovedObjects.h"

#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

using ::Test::CComparedPage;
static const CSRect wholePage(0, 0, 1000, 600), rightPart(100, 0, 1000, 600);

// A rule of 4 inches, 9 pixels from the edge. From 36 on it is too far.
TEST(RemovedObjects, Rules)
{
    const struct {
        const char* what;
        const char* aspect;
        // The rule's 4 inches are the full score. At 9 of 36 pixels from the edge, 1 - 9/36 of it
        // is left, which is 3.
        double score;
        std::function<void(CComparedPage&)> add = [](CComparedPage&) {};
    } cases[] = {
        {"an edge of the sheet", "ByDistanceFromBorder", 3},
        {"", "ByTablePart", 4},
        {"", "Combined", 3},
        {"half in a doubtful table", "ByTablePart", 3,
            [](auto& page) {
                // The table covers half of the rule and is half sure, so a quarter of the 4 is
                // lost.
                page.Objects.TableHypotheses.Add({{{0, 100, 200, 300}}, CQuality(512)});
            }},
        {"in a table that wasn't analysed", "Combined", 0,
            [](auto& page) {
                // A table without a quality still protects the rule completely.
                page.Objects.TableHypotheses.Add({{wholePage}, CQuality()});
            }},
        {"10 pixels beside a large picture", "ByPicturePart", 2,
            [](auto& page) {
                // The rule ends at column 11, so the gap is 10 pixels. Here the 4 drops to 2,
                // while a picture 100 pixels wide takes nothing away even where it touches the
                // rule.
                page.Objects.Pictures.Add(Image::CreateRegion({21, 0, 621, 600}));
            }},
        {"beside a small one", "ByPicturePart", 4,
            [](auto& page) {
                page.Objects.Pictures.Add(Image::CreateRegion({11, 0, 111, 600}));
            }},
        {"in a doubtful dark area", "ByInvertedZonePart", 2, [](auto& page) { page.AddInvertedZone(wholePage, 512); }},
        {"in a frame with little text", "BySeparatorsBoxesPart", 2,
            [](auto& page) {
                // The frame counts although there is little text in it: this word is 100 x 20
                // pixels.
                page.AddWord({200, 200, 300, 220});
                page.Objects.SeparatorsBoxes.Add({wholePage, {}});
            }},
    };
    for (const auto& [what, aspect, score, add] : cases) {
        SCOPED_TRACE(std::string(what) + aspect);
        CComparedPage page;
        page.AddRule({9, 100, 11, 500});
        add(page);
        EXPECT_EQ(page.Compare(std::string("ScoreByNoiseSeparators") + aspect, rightPart, wholePage), score);
    }
}

TEST(RemovedObjects, Words)
{
    const struct {
        const char* what;
        const char* aspect;
        // A score can be negative: a frame gives -1 by itself, but the combined score of the same
        // word is 0.
        double score;
        CSRect word = {0, 0, 20, 200}, text = {}, box = {};
    } cases[] = {
        {"half sure that it is no text", "TextQuality", 0.5},
        {"", "Combined", 0.5},
        {"from the bottom to the top", "DistanceFromHorzBorder", 1, {0, 0, 20, 600}},
        {"in the middle", "DistanceFromHorzBorder", 0, {0, 200, 20, 400}},
        {"three times as long as wide", "Elongation", 0, {0, 0, 60, 180}},
        {"as large as letters", "TextQuality", 0, {0, 0, 20, 39}},
        {"in the text", "TextKernelIntersection", 0, {0, 0, 20, 200}, wholePage},
        {"in a frame", "BoxesIntersection", -1, {0, 0, 20, 200}, {}, wholePage},
        {"", "Combined", 0, {0, 0, 20, 200}, {}, wholePage},
    };
    for (const auto& [what, aspect, score, word, text, box] : cases) {
        SCOPED_TRACE(std::string(what) + aspect);
        CComparedPage page;
        // This quality is what makes the word half sure to be no text, hence the 0.5 in the first
        // two rows.
        page.Add(word, 281);
        page.Objects.TextKernel.Rect = text;
        if (!box.IsEmpty())
            page.Objects.SeparatorsBoxes.Add({box, {}});
        EXPECT_EQ(page.Compare(std::string("ScoreByRemovedWordNoise") + aspect, rightPart, wholePage), score);
    }
}

}
