/*
 * Checks how rules are merged into pieces, linked where horizontal and vertical ones meet, thinned
 * out and split into connected groups. Separators are added first, each with a margin along its
 * line and one across it, and then prepared; pieces and links are read after that. A link is an
 * index into the list of the other direction.
 */
#include "Separators/SeparatorsConglomerate.h"

#include "Separators/Test/RuledPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CLinks = Vtl::CArray<int>;

CSeparatorsConglomerate prepareAll(const CRuledPage& page)
{
    CSeparatorsConglomerate conglomerate;
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant separator : page.Get(isVertical))
            conglomerate.AddSeparator(separator, 5, 1);
    conglomerate.PrepareSeparators();
    return conglomerate;
}

}

TEST(SeparatorsConglomerate, MergesByTheLargerMargins)
{
    CRuledPage page;
    CSeparatorsConglomerate conglomerate;
    // Two pieces merge if the gap is below the larger of their margins. The second lies 9 rows
    // further and 1 column aside, within its own 10 and 2. The third is again 9 rows on, the
    // fourth 10, which is no longer below the margin.
    conglomerate.AddSeparator(page.AddBlack({10, 0, 12, 50}), 1, 0);
    conglomerate.AddSeparator(page.AddDotted({13, 59, 15, 100}), 10, 2);
    conglomerate.AddSeparator(page.AddBlack({11, 109, 13, 150}), 1, 0); // by the margin that the first has gained
    conglomerate.AddSeparator(page.AddBlack({12, 160, 14, 200}), 1, 0);
    conglomerate.AddSeparator(page.AddBlack({90, 0, 92, 50}), 30, 30); // its margins are its own
    EXPECT_FALSE(conglomerate.WasWhiteSeparatorAdded());
    // A white separator adds to the common rectangle too, which therefore reaches to 400 and 310.
    conglomerate.AddSeparator(page.AddWhite({200, 300, 400, 310}), 0, 0);
    conglomerate.PrepareSeparators();

    ASSERT_EQ(RectsOf(conglomerate.GetVertical()), (CRects{{10, 0, 15, 150}, {12, 160, 14, 200}, {90, 0, 92, 50}}));
    EXPECT_EQ(conglomerate.GetVertical()[0].Separators.Size(), 3);
    EXPECT_EQ(conglomerate.GetRect(), CSRect(10, 0, 400, 310));
    EXPECT_TRUE(conglomerate.WasWhiteSeparatorAdded());
}

TEST(SeparatorsConglomerate, LinksWhatMeetsWithinTheMargins)
{
    // With a margin of 5, offsets of 4 link and offsets of 5 don't: the first vertical rule is 4
    // columns and 4 rows off the upper horizontal one, the second starts 5 rows below it, and the
    // last stands 5 columns beyond both.
    const CRuledPage page({{100, 100, 200, 102}, {100, 150, 200, 152}, // then vertical ones, from left to right:
        {94, 106, 96, 146}, {120, 107, 122, 160}, {150, 90, 152, 160}, {205, 90, 207, 160}});
    const CSeparatorsConglomerate conglomerate = prepareAll(page);
    EXPECT_EQ(conglomerate.GetHorizontal()[0].Links, (CLinks{0, 2}));
    EXPECT_EQ(conglomerate.GetHorizontal()[1].Links, (CLinks{0, 1, 2}));
    EXPECT_EQ(conglomerate.GetVertical()[3].Links, CLinks());
    const Vtl::CDynamicBitSet common = conglomerate.GetCommonLinks(true, 0, 1);
    EXPECT_TRUE(common.Count() == 1 && common.Has(1));
}

TEST(SeparatorsConglomerate, PrunesUntilAllHold)
{
    // A hook of three rules hangs on the frame; they come off one by one.
    const CRects frame = Frame({100, 100, 200, 200});
    const CRuledPage page(Together(frame, {{50, 150, 102, 152}, {50, 50, 52, 152}, {20, 50, 52, 52}}));
    CSeparatorsConglomerate conglomerate = prepareAll(page);
    // The end of the hook has one link and goes first, which leaves the next rule with one, and so
    // on up to the frame.
    conglomerate.PruneSeparators(2);
    EXPECT_EQ(RectsOf(conglomerate.GetHorizontal()), (CRects{frame[S_Top], frame[S_Bottom]}));
    EXPECT_EQ(RectsOf(conglomerate.GetVertical()), (CRects{frame[S_Left], frame[S_Right]}));
    // Links are renumbered after the removal, so they fit the shorter lists.
    for (const bool isVertical : {false, true})
        for (const CConglomeratePiece& piece : conglomerate.GetPieces(isVertical))
            EXPECT_EQ(piece.Links, (CLinks{0, 1}));
    // Each side of the frame has only two links, so nothing holds.
    conglomerate.PruneSeparators(3);
    EXPECT_EQ(conglomerate.GetPiecesCount(), 0);
}

TEST(SeparatorsConglomerate, SplitsIntoLinkedGroups)
{
    // The underline lies at a height between the grid's lines, yet the links in the grid's group
    // must count its own lines alone, from 0 to 3.
    const CSRect underline(500, 30, 600, 32), bar(300, 0, 302, 90);
    const CRuledPage page(Together({bar, underline}, Grid(4, true)));
    CSeparatorsConglomerate all = prepareAll(page);
    const auto groups = all.BuildConglomerates();
    ASSERT_EQ(RectsOf(groups), (CRects{{0, 0, 62, 62}, underline, bar}));
    EXPECT_EQ(groups[0].GetPiecesCount(), 8);
    EXPECT_EQ(groups[0].GetVertical()[3].Links, (CLinks{0, 1, 2, 3}));
    // The pieces are moved into the groups, which leaves the source empty.
    EXPECT_EQ(all.GetPiecesCount(), 0);
}
