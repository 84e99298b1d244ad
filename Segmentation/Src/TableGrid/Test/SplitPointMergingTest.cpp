/*
 * Checks how split points near each other are merged into one per boundary, and what may keep them
 * apart: distance, type, or text between them. The first test runs a table of cases, each for
 * columns and, transposed, for rows. The second looks at what becomes of the objects themselves,
 * at quality and position, and at split points of both directions in one list.
 */
#include "TableGrid/SplitPoints/SplitPointMerging.h"

#include "TableGrid/Test/TableArea.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// The text in the way of some of the columns: it fills x = 104 to 126.
Vtl::CPtr<const CLineFragments> createLine(bool isVertical)
{
    // The expected results are written for columns. For rows the word is transposed along with the
    // split points, so that it stays in the same place relative to them.
    const CSRect rect(104, 10, 126, 30);
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    lines->Add(
        new CLineFragment(Vtl::CPtr<const CWordFragment>(new CWordFragment(isVertical ? rect : Transposed(rect)))));
    return lines;
}

}

TEST(SplitPointMerging, OneForEachBoundary)
{
    constexpr auto always = TSplitPointsAlike::Always;
    const CSplitPointTypes black = SPT_BlackSeparator, dotted = SPT_DottedSeparator, white = SPT_WhiteGap;
    // With a distance of 8, a wide white gap merges with a rule 4 pixels from its edge, but not
    // with one 5 away. Two thin rules whose edges are also 5 apart do merge, as their positions 11
    // and 18 are compared. White that lies 7 from the rules on both sides vanishes, while white 9
    // from one and 2 from the other joins the nearer. Text from 10 to 30 parts columns that cover
    // its whole height, but not those that begin at 20.
    const struct {
        const char* what;
        int distance;
        TSplitPointsAlike alike;
        CSplitPointPieces columns, merged;
    } cases[] = {
        {"nothing", 8, always, {}, {}},
        {"touching rules", 0, always, {{{12, 60, 14, 99}, black}, {{10, 0, 12, 50}, dotted}},
            {{{10, 0, 14, 99}, black | dotted}}},
        {"near enough", 8, always, {{{30, 0, 32, 99}, black}, {{10, 0, 26, 99}, white}},
            {{{10, 0, 32, 99}, black | white}}},
        {"too far", 8, always, {{{31, 0, 33, 99}, black}, {{10, 0, 26, 99}, white}},
            {{{10, 0, 26, 99}, white}, {{31, 0, 33, 99}, black}}},
        {"thin ones are measured by their positions", 8, always, {{{17, 0, 19, 99}, black}, {{10, 0, 12, 99}, black}},
            {{{10, 0, 19, 99}, black}}},
        {"white between rules goes", 8, always,
            {{{10, 0, 12, 99}, black}, {{19, 0, 61, 99}, white}, {{68, 0, 70, 99}, black}},
            {{{10, 0, 12, 99}, black}, {{68, 0, 70, 99}, black}}},
        {"white that is nearer to one of them joins it", 8, always,
            {{{10, 0, 12, 99}, black}, {{21, 0, 60, 99}, white}, {{62, 0, 64, 99}, black}},
            {{{10, 0, 12, 99}, black}, {{21, 0, 64, 99}, white | black}}},
        {"text between", 60, always, {{{100, 0, 102, 40}, white}, {{128, 0, 130, 40}, white}},
            {{{100, 0, 102, 40}, white}, {{128, 0, 130, 40}, white}}},
        {"text beside only half of them", 60, always, {{{100, 20, 102, 90}, white}, {{128, 20, 130, 90}, white}},
            {{{100, 20, 130, 90}, white}}},
        {"text that reaches into one of them", 60, always, {{{100, 0, 105, 40}, white}, {{128, 0, 130, 40}, white}},
            {{{100, 0, 130, 40}, white}}},
        {"other types stay apart", 8, TSplitPointsAlike::ByEqualTypes,
            {{{10, 0, 12, 99}, black}, {{13, 0, 15, 99}, dotted}, {{16, 0, 18, 99}, black}},
            {{{10, 0, 18, 99}, black}, {{13, 0, 15, 99}, dotted}}},
        {"a merged one has more types in common", 8, TSplitPointsAlike::ByCommonType,
            {{{10, 0, 12, 99}, black}, {{10, 0, 12, 99}, black | dotted}, {{12, 0, 14, 99}, dotted}},
            {{{10, 0, 14, 99}, black | dotted}}},
    };
    for (const auto& [what, distance, alike, columns, merged] : cases) {
        SCOPED_TRACE(what);
        // Both directions must give the same result, so the rectangles are transposed on the way
        // in and again on the way out.
        for (const bool isVertical : {false, true}) {
            CSplitPoints splitPoints;
            for (const auto& [rect, types] : columns)
                splitPoints.Add(new CSplitPoint(isVertical, isVertical ? rect : Transposed(rect), types));
            MergeSplitPoints(splitPoints, distance, &*createLine(isVertical), alike);
            CSplitPointPieces found;
            for (const auto& splitPoint : splitPoints) {
                const CSRect& rect = splitPoint->GetRect();
                found.Add({isVertical ? rect : Transposed(rect), splitPoint->GetTypeMask()});
            }
            // The order counts too: the results are expected sorted by position, although many
            // cases give the split points unsorted.
            EXPECT_EQ(found, merged);
        }
    }
}

TEST(SplitPointMerging, LeavesTheGivenOnesAlone)
{
    // The rule and the gap touch at 12, so a distance of 0 is enough to merge them. The row has
    // the other direction and must be left as it is.
    const Vtl::CPtr<CSplitPoint> rule = new CSplitPoint(true, {10, 0, 12, 300}, SPT_BlackSeparator),
                                 gap = new CSplitPoint(true, {12, 0, 30, 100}, SPT_WhiteGap),
                                 row = new CSplitPoint(false, {0, 50, 90, 52}, SPT_BlackSeparator);
    gap->SetQuality(CQuality::WorstQuality);
    CSplitPoints splitPoints = {gap, rule, row};
    MergeSplitPoints(splitPoints, 0);
    ASSERT_EQ(splitPoints.Size(), 2);
    // The row is still the same object, and it comes before the column though its position is
    // greater.
    EXPECT_EQ(splitPoints[0], row);
    // The rule is 300 long with full quality, the gap 100 long with none: 300 * 1024 / 400 = 768.
    EXPECT_EQ(splitPoints[1]->GetQuality(), 768); // by length
    // The middle of the merged rectangle, from 10 to 30, would be 20. A drawn line tells the
    // boundary more exactly than the white beside it.
    EXPECT_EQ(splitPoints[1]->GetPosition(), 11); // that of the rule
    // Merging must make a new split point, since others may still hold the given ones.
    EXPECT_EQ(rule->GetRect(), CSRect(10, 0, 12, 300));
    EXPECT_EQ(gap->GetRect(), CSRect(12, 0, 30, 100));
}
