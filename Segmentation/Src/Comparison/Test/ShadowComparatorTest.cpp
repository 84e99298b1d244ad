/*
 * Checks how the comparator by shadow votes between a reading that has lost the left strip of a
 * page and one that covers the whole page. CCutPage holds the drawn page with its settings and
 * sheet size; a test fills these in and calls Compare, which builds both readings afresh from
 * them. The shadow is passed first, so a positive vote favours the cut and a negative one the
 * whole page. The helpers block and text make the found blocks of the reading of the whole page.
 */
#include "Comparison/Shadows/ShadowComparator.h"
#include "Comparison/Test/MadeInstances.h"
#include "FoundLayout/FoundTableBlock.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CPlacedPage;
using Test::GetVote;
using Test::MakeInstance;

namespace {

// A page of 1000 x 600 pixels, on which text is 13 pixels high. One reading has cut off 200 columns at the left; what
// it has found in the rest begins at 300.
class CCutPage : public CPlacedPage {
public:
    Corvaine::CPageSettings Settings;
    // In points, unlike the pixel coordinates of the blocks: 576 stands for 800 pixels, so 72
    // points make 100.
    Vtl::CSize PageSize;

    // The vote for that reading, against one which has found these blocks.
    int Compare(const CFoundBlocks& blocks) const
    {
        const auto context = Test::ContextOf(Corvaine::IPageObjects::Create(Content, Settings));
        auto rest = context;
        // Just this copy is narrowed to the columns from 200 on; context has to keep the whole
        // page for the other reading and for the comparator.
        rest.SetRegion(Image::CreateRegion({200, 0, 1000, 600}));
        const auto body =
            MakeInstance(rest, 500, {.Blocks = {new CFoundTextBlock(Image::CreateRegion({300, 100, 900, 500}))}});
        const Vtl::CPtr<CDocumentModelInstance> shadow =
            new CShadowDocumentModelInstance(*Test::CreateIdleGenerator(context), CQuality(500), body);
        const auto whole = MakeInstance(context, 500, {.Blocks = blocks});

        return GetVote(CDocumentModelInstancesComparatorByShadow(context, PageSize), *shadow, *whole);
    }
};

template<class TBlock>
Vtl::CPtr<CFoundBlock> block(const CSRect& rect, const auto&... properties)
{
    return new TBlock(Image::CreateRegion(rect), properties...);
}

Vtl::CPtr<CFoundBlock> text(const CSRect& rect, const CFoundTextProperties& properties = {})
{
    return block<CFoundTextBlock>(rect, properties);
}

}

TEST(ShadowComparator, JudgesWhatWasCutOffByItsLooks)
{
    // Both lie wholly in the lost columns 0 to 200 and are equally large. But place keeps 50
    // pixels from the edge of the scan while atEdge touches it, which alone takes blank text from
    // 0 to 31.
    const CSRect place(50, 100, 150, 200), atEdge(0, 100, 100, 200);
    const struct {
        const char* what;
        Vtl::CPtr<CFoundBlock> block;
        int vote;
        Vtl::CArray<CSRect> words = {}, rules = {};
    } cases[] = {
        {"text that both have", text({300, 100, 900, 500}), 0},
        {"at the edge of the scan", text(atEdge), 31},
        {"a strip that no line fits in", text({50, 100, 80, 400}), 31},
        {"blank text", text(place), 0},
        {"lines", text(place), -93, {{50, 100, 150, 110}, {50, 120, 150, 130}, {50, 140, 150, 150}}},
        {"between it and the page is more, in no block", text({50, 100, 120, 200}), 31, {{150, 100, 180, 130}}},
        {"the same in a low place", text({50, 100, 120, 200}), 0, {{150, 100, 180, 125}}},
        {"text on a rule", text(place), 6, {}, {{50, 150, 150, 160}}}, // a tenth of 62
        {"text that was read", text(atEdge, {.Quality = CQuality::BestQuality}), -8},
        {"a region that was taken for text", text(place, {.Kind = FTK_Region}), -33},
        {"a title in the margin", text({50, 100, 63, 300}, {.Kind = FTK_RunningTitle, .IsVertical = true}), -25},
        {"a table", new CFoundTableBlock(place, {}, {}), -2},
        {"a table at the edge", new CFoundTableBlock(atEdge, {}, {}), 31},
        {"a chart at the edge", block<CFoundChartBlock>(atEdge), 31},
        // Three for its axes; 28 clear pixels around it, twice the 14 that are wanted, count 138.
        {"a chart", block<CFoundChartBlock>(place), -141, {}, {{60, 110, 62, 190}, {60, 188, 140, 190}}},
        {"handwriting", block<CFoundHandwrittenMarkBlock>(place), 0},
    };
    for (const auto& [what, block, vote, words, rules] : cases) {
        // A new page for each case, since added words and rules stay on it. The binding block
        // hides the helper of that name inside the loop.
        CCutPage page;
        for (const CSRect& word : words)
            page.AddWord(word);
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        EXPECT_EQ(page.Compare({block}), vote) << what;
    }
}

TEST(ShadowComparator, KnowsPicturesFromDarkBorders)
{
    // A 48th of what is left of the page: it counts 9 at most, and the free space around it 2.
    const CSRect place(50, 100, 150, 200);
    CCutPage page;
    EXPECT_EQ(page.Compare({block<CFoundPictureBlock>(place)}), -9 - 2) << "standing free";
    EXPECT_EQ(page.Compare({block<CFoundPictureBlock>(place, CFoundPictureProperties{.IsFramed = true})}), -9 - 2 - 36)
        << "framed";
    // Stays set for both checks that follow. The last picture runs from 150 to 350, across the cut
    // at 200, so just 50 of its 200 columns were lost.
    page.Settings.IsPhoto = true;
    EXPECT_EQ(page.Compare({block<CFoundPictureBlock>(place)}), 31 - 2) << "beside a photographed page";
    EXPECT_EQ(page.Compare({block<CFoundPictureBlock>(CSRect(150, 100, 350, 130))}), 15) << "its part";
}

TEST(ShadowComparator, LooksForTheWordsThatACutTookOffTheirLines)
{
    const struct {
        const char* what;
        CSRect word;
        int punctuationQuality, vote;
    } cases[] = {
        {"a word", {150, 100, 190, 110}, 0, -32},
        {"a dash", {180, 104, 190, 106}, 1024, -32},
        {"a speck that is in no line", {180, 105, 185, 110}, 1024, 1},
        {"far from the line", {60, 100, 90, 110}, 0, 3},
    };
    for (const auto& [what, word, punctuationQuality, vote] : cases) {
        CCutPage page;
        // The line begins at 210, right of the cut, so both readings keep it. The first word ends
        // at 190, 20 pixels before it; the far one ends at 90, which leaves 120.
        page.AddWord({210, 100, 500, 110});
        if (punctuationQuality == 0)
            page.AddWord(word);
        else
            page.Add(word, 64, punctuationQuality);
        EXPECT_EQ(page.Compare({text({50, 95, 900, 115})}), vote) << what;
    }
}

// Its frame may as well be the edge of the shadow.
TEST(ShadowComparator, KnowsATableByTheRulesBetweenItsRows)
{
    const auto drawLine = [](int y) -> Vtl::CPtr<CSplitPoint> {
        return new CSplitPoint(/*isVertical*/ false, {100, y, 900, y + 2}, SPT_BlackSeparator);
    };
    CFoundTableGrid grid{.Horizontal = {drawLine(200)}};
    grid.Borders[S_Top] = drawLine(100);
    const CFoundBlocks table(1, new CFoundTableBlock({100, 100, 900, 300}, grid, {}));
    CCutPage page;
    page.AddRule({100, 100, 900, 102});
    EXPECT_EQ(page.Compare(table), 0);
    // Joins the rule at 100 on the same page. It matches the line between the rows and brings the
    // vote to -31, while the one on the top border counted nothing by itself.
    page.AddRule({100, 200, 900, 202});
    EXPECT_EQ(page.Compare(table), -31);
}

TEST(ShadowComparator, PrefersTheSizeOfTheSheet)
{
    CCutPage page;
    page.PageSize = {576, 432}; // 800 x 600 pixels
    // A match with the sheet counts 375. Here the 800 columns that are left match and the full
    // 1000 get 321; below, the full page matches and the rest gets 337, so the sign turns.
    EXPECT_EQ(page.Compare({}), 375 - 321);
    page.PageSize = {720, 432};
    EXPECT_EQ(page.Compare({}), 337 - 375); // 800 pixels of 1000
}
