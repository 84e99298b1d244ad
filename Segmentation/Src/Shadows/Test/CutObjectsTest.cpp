/*
 * Checks the votes that comparators cast when a hypothesis cuts off boxes, pictures or tables.
 * Each case places objects on a compared page, adds the hypothesis about them to the context by
 * hand, and lets two kept rectangles compete. A negative vote goes against the first rectangle, a
 * positive one against the second. The helper also swaps the two and expects the opposite vote.
 */
#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

static const CSRect wholePage(0, 0, 1000, 600);

TEST(CutObjects, Frames)
{
    const struct {
        const char* what;
        double vote;
        int sidesCount = 4, linesCount = 3, lineLeft = 200;
    } cases[] = {
        // The right side, 400 pixels, and 100 of the top and of the bottom: (97 - 600 / 20) / (97 - 6) are forgiven.
        {"a frame", -26},
        {"open to the left", -10, 3}, // counts half
        {"two rules", 0, 2},
        {"no text", 0, 4, 0},
        {"little text", -10, 4, 2}, // as long as 20 squares: halfway from 13 to 27
        {"text runs through it", 0, 4, 3, 50},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        const CSRect rect(100, 100, 700, 500);
        page.AddFrame(rect);
        // Each line of 200 x 20 pixels is as large as 10 squares of the text height, so three make
        // 30, above the upper limit of 27.
        for (int i = 0; i < test.linesCount; ++i)
            page.AddWord({test.lineLeft, 200 + 50 * i, 400, 220 + 50 * i});
        CSeparatorsBox box{rect, {}};
        const auto& rules = page.Content->BlackSeparators;
        // In the order of TSide: left, top, right, bottom. The vertical rules are those at index
        // 1.
        const CBlackSeparator* const sides[] = {(*rules[1])[0], (*rules[0])[0], (*rules[1])[1], (*rules[0])[1]};
        // The left side comes last, so it is the first to be missing: three sides leave the box
        // open there, two leave only the top and the right.
        for (const TSide side : {S_Top, S_Right, S_Bottom, S_Left}) {
            if (box.GetSidesCount() < test.sidesCount)
                box.Sides[side].Separators.Add(sides[side]);
        }
        page.Objects.SeparatorsBoxes.Add(box);
        EXPECT_EQ(page.Compare("ScoreByTextBoxes", {0, 0, 600, 600}, wholePage), test.vote);
    }
}

TEST(CutObjects, Pictures)
{
    ::Test::CComparedPage page;
    // 200 x 100 pixels at half quality count as 10,000, and (10,000 - 8,000) / (14,400 - 8,000) is
    // 0.3125, hence the 31.
    page.Objects.PictureLikeObjects.Add({{800, 0, 1000, 100}, CQuality(512)});
    // 20,000 square pixels at half the quality; 20 squares of the text height are 8,000, 36 are 14,400.
    EXPECT_EQ(page.Compare("ScoreByPictureObjects", wholePage, {0, 0, 800, 600}), 31);
    // 160 of the 200 columns are lost: 16,000 square pixels, halved by the quality, just reach the
    // lower limit.
    EXPECT_EQ(page.Compare("ScoreByPictureObjects", wholePage, {0, 0, 840, 600}), 0); // only 8,000 are cut off
    // One loses the columns from 800 on, the other the rows above 100. Either way the whole
    // picture goes, so the votes cancel out.
    EXPECT_EQ(page.Compare("ScoreByPictureObjects", {0, 0, 800, 600}, {0, 100, 1000, 600}), 0); // by both
}

TEST(CutObjects, Tables)
{
    const CSRect rect(100, 100, 700, 500);
    const struct {
        const char* what;
        double vote;
        int quality = 1024; // of the table's structure
        CSRect drawing = {}, zone = {}, line = {};
        CSRect kept = {0, 0, 500, 600};
    } cases[] = {
        {"a table", 100},
        {"no structure", 0, 0},
        {"rules that don't cross", 0, CQuality::UndefinedQuality.Value()},
        {"a drawing on a fifth of it", 0, 1024, {100, 100, 700, 180}},
        {"half in a dark area", 0, 1024, {}, {400, 0, 1000, 600}},
        {"text runs through it", 0, 1024, {}, {}, {20, 300, 400, 320}},
        {"both keep its rules", 0, 1024, {}, {}, {}, {50, 50, 900, 600}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.what);
        ::Test::CComparedPage page;
        for (int i = 0; i <= 4; ++i)
            page.AddRule({100, 100 + 99 * i, 700, 102 + 99 * i});
        for (int i = 0; i <= 6; ++i)
            page.AddRule({100 + 99 * i, 100, 102 + 99 * i, 500});
        // The words end at 495, before the cut at column 500, so that no text is divided and only
        // the table decides.
        for (int i = 0; i < 4; ++i)
            page.AddWord({205, 130 + 99 * i, 495, 150 + 99 * i});
        if (!test.drawing.IsEmpty()) {
            const CRegionPtr outline = Image::CreateRegion(test.drawing);
            // Leaves a ring 2 pixels wide: the drawing's rectangle takes 80 of the table's 400
            // rows, but its ink hides hardly anything.
            outline->SubtractRect(Inflated(test.drawing, -2, -2));
            page.Add(test.drawing, 0)->OwnRegion = outline;
        }
        if (!test.line.IsEmpty())
            page.AddWord(test.line);
        if (!test.zone.IsEmpty())
            page.AddInvertedZone(test.zone);
        page.Objects.TableHypotheses.Add({{rect}, CQuality(test.quality)});
        EXPECT_EQ(page.Compare("ScoreByTables", wholePage, test.kept), test.vote);
    }
}

}
