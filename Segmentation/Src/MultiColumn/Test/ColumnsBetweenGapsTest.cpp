/*
 * Checks that two finders of columns read the same drawn page alike, a title over two columns of
 * print. Both get the region measured from the page and a scripted generator, and their results go
 * through one shared check of the borders and of the parts around the columns. A last test rates
 * the gap between two made columns without drawing anything.
 */
#include "Models/Test/ScriptedGenerator.h"
#include "MultiColumn/IntercolumnBounds/ColumnsByBounds.h"
#include "MultiColumn/StructureFinder/ColumnsByStructure.h"
#include "PageModels/Test/PrintedPage.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

// Two columns under a title, at 150 dpi.
CCanvas drawPage()
{
    CCanvas canvas(500, 600, 150);
    canvas.DrawText(90, 60, "The river that kept moving", {.Size = 24});
    canvas.DrawColumn(50, 240, 110, 36, 13);
    canvas.DrawColumn(260, 450, 110, 36, 13);
    return canvas;
}

class ColumnsBetweenGaps : public ::testing::Test {
protected:
    void expectColumns(const Vtl::CPtr<CMultyColumnDocumentModelInstance>& instance) const
    {
        // The page is drawn in points and checked in pixels: at 150 dpi the gutter from 240 to 260
        // runs from pixel 500 to about 542.
        constexpr double pixels = 150. / 72;
        ASSERT_TRUE(instance);
        ASSERT_EQ(instance->GetColumns().Size(), 2);
        EXPECT_NEAR(instance->GetColumns()[0]->GetRect().right, 240 * pixels, 3);
        EXPECT_NEAR(instance->GetColumns()[1]->GetRect().left, 260 * pixels, 3);
        for (const auto& column : instance->GetColumns())
            EXPECT_NEAR(column->GetRect().top, 102 * pixels, 6);
        // The title has to end up in the part above the columns, not inside one of them.
        ASSERT_NE(instance->GetUpperInstance(), nullptr);
        EXPECT_EQ(instance->GetLowerInstance(), nullptr);
        EXPECT_TRUE(instance->GetIncuts().empty());
    }

    const Vtl::CPtr<CScriptedGenerator> generator = StartScript({{1024, 512}});
};

}

TEST_F(ColumnsBetweenGaps, ByBounds)
{
    const CDocumentModelContext context = ::Test::MakeContext(drawPage());
    const auto region = MeasureColumnedRegion(context);
    CColumnsByBounds columns(*region);
    expectColumns(columns.Generate(*generator, 2));
    // Asking for a third column must fail and still leave the object usable, so two are asked for
    // again afterwards.
    EXPECT_FALSE(columns.Generate(*generator, 3));
    expectColumns(columns.Generate(*generator, 2));
}

TEST_F(ColumnsBetweenGaps, ByStructure)
{
    const CDocumentModelContext context = ::Test::MakeContext(drawPage());
    const auto region = MeasureColumnedRegion(context);
    const auto instance = GenerateByStructureFinder(*generator, *region, {});
    expectColumns(instance);

    // What was read already isn't read again.
    CRegions known;
    for (const auto& column : instance->GetColumns())
        known.Add(column->GetRegion()->Clone());
    EXPECT_FALSE(GenerateByStructureFinder(*generator, *region, {known}));
}

TEST(RateGapBetweenColumns, ComparesNeighbouringObjects)
{
    const auto page = ::Test::CreateBlankPage();
    const auto makeColumn = [&](int left, int linesCount) {
        Vtl::CArray<CSRect> lines;
        for (int i = 0; i < linesCount; ++i)
            lines.Add({left, 40 * i, left + 200, 40 * i + 20});
        return ::Test::MakeColumn(page, lines, TA_LeftAndRight);
    };
    // Lines are 20 high, and the second column starts at 200 plus the gap. A gap of 20 rates 1024
    // and one of 5 half of that; an overlap of 10 rates 0 with 5 lines but 1024 with 16.
    const struct {
        int gap, linesCount, quality;
    } cases[] = {{20, 5, 1024}, {5, 5, 512}, {-10, 5, 0}, {-10, 16, 1024}};
    for (const auto& [gap, linesCount, quality] : cases) {
        EXPECT_EQ(RateGapBetweenColumns(*makeColumn(0, linesCount), *makeColumn(200 + gap, linesCount)), quality)
            << gap << ", " << linesCount;
    }
}
