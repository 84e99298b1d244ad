/*
 * Builds pairs of tables without text and compares the quality of the twins with values worked out
 * from the ramps. The cases move, widen or divide the second table against a first one of 200 x
 * 200 pixels with two columns. No captions are added, so the rectangle is just that of both
 * tables.
 */
#include "Tables/TwinTablesDocumentModelObject.h"

#include "Toolset/Test/PlacedPage.h"

namespace Velmora {

static Vtl::CPtr<CTableStructure> createTable(const CSRect& rect, int columnsCount, int textHeight = 20)
{
    const Vtl::CPtr<CTableStructure> table = new CTableStructure(rect, TM_General, textHeight, 100, new CLineFragments);
    CTableSplitPoints grid;
    // Between n columns lie n - 1 gaps, each 2 pixels wide; rows get no split points.
    for (int i = 1; i < columnsCount; ++i) {
        const int x = rect.left + 20 * i;
        grid.Vertical.Add(new CSplitPoint(/*isVertical*/ true, {x - 1, rect.top, x + 1, rect.bottom}, SPT_WhiteGap));
    }
    table->SetGrid(grid);
    table->SetQuality(CQuality::BestQuality);
    return table;
}

TEST(TwinTablesDocumentModelObject, QualityTellsHowAlikeTheTablesAre)
{
    const CSRect left(100, 100, 300, 300);
    // With text 20 high, an end may be off by 5 and scores 0 from 21 on. A width may differ by 20
    // and scores 0 from 61 on, so 40 gives (61 - 40) / (61 - 20).
    const struct {
        const char* what;
        Vtl::CPtr<CTableStructure> second;
        int quality;
    } cases[] = {
        {"alike", createTable({320, 100, 520, 300}, 2), 1024},
        {"another column", createTable({320, 100, 520, 300}, 3), 512},
        {"a quarter of a line lower", createTable({320, 105, 520, 305}, 2), 1024},
        {"half a line higher at the top", createTable({320, 87, 520, 300}, 2), 512}, // (21 - 13) / (21 - 5)
        {"lower by more than a line", createTable({320, 121, 520, 321}, 2), 0},
        {"two lines wider", createTable({320, 100, 560, 300}, 2), 524}, // 21 / 41
        {"the same with text of unknown height", createTable({320, 100, 560, 300}, 2, -1), 524},
    };
    for (const auto& [what, second, quality] : cases) {
        SCOPED_TRACE(what);
        const CTwinTablesDocumentModelObject twins(createTable(left, 2), second, ::Test::CPlacedPage().Create());
        EXPECT_EQ(twins.GetQuality(), CQuality(quality));
        EXPECT_EQ(twins.GetRect(), left | second->GetRect());
    }
}

}
