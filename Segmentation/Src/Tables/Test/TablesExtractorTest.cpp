/*
 * Draws tables on a canvas, makes a black-and-white page of it and runs the extractor over a
 * region of that page. One test expects a single table with the right grid and place between
 * columns of text, the other that whatever is found in odd input lies within the region searched.
 * Drawing is done in points, while regions and results are in pixels, so expected positions are
 * doubled.
 */
#include "Tables/TablesExtractor.h"

#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::RectsOfAll;

namespace {

constexpr int resolution = 144; // 2 pixels a point

struct CDrawnTable {
    int Rows, Columns;
    bool IsRuled = true, HasText = true;
    double Left = 50, Top = 60;

    static constexpr double columnWidth = 80, rowHeight = 20;
    double GetRight() const { return Left + Columns * columnWidth; }
    double GetBottom() const { return Top + Rows * rowHeight; }
};

void draw(CCanvas& canvas, const CDrawnTable& table)
{
    // There is one rule more than there are rows, so even 0 rows would leave a line; the case
    // without a table has to turn the rules off.
    for (int row = 0; row <= table.Rows && table.IsRuled; ++row) {
        const double y = table.Top + row * table.rowHeight;
        // The extra point lets the last rules meet in the lower right corner.
        canvas.Fill(table.Left, y, table.GetRight() + 1, y + 1);
    }
    for (int column = 0; column <= table.Columns && table.IsRuled; ++column) {
        const double x = table.Left + column * table.columnWidth;
        canvas.Fill(x, table.Top, x + 1, table.GetBottom() + 1);
    }
    for (int cell = 0; cell < table.Rows * table.Columns && table.HasText; ++cell) {
        // Without columns the loop has no rounds, so this doesn't divide by 0.
        const int row = cell / table.Columns, column = cell % table.Columns;
        canvas.DrawText(table.Left + column * table.columnWidth + 6, table.Top + row * table.rowHeight + 14,
            column == 0 ? "Item no" + std::to_string(row) : std::to_string(1234 + 1717 * cell));
    }
}

Vtl::CPtr<Corvaine::IPageObjects> scan(const CCanvas& canvas)
{
    return Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
}

CTables extract(const Vtl::CPtr<Corvaine::IPageObjects>& page, const Vtl::CPtr<Image::IRegion>& region,
    const CTablesExtractorOptions& options = {})
{
    return CTablesExtractor(region, page, new Corvaine::IRecognizer, options).Extract();
}

}

TEST(TablesExtractor, TablesAmongText)
{
    for (const bool isRuled : {true, false}) {
        SCOPED_TRACE(isRuled);
        const CDrawnTable drawn{.Rows = 8, .Columns = 4, .IsRuled = isRuled, .Top = 150};
        CCanvas canvas(420, 500, resolution);
        // The text reaches as far as the table with its last rule: 50 + 4 * 80 + 1 = 371.
        canvas.DrawColumn(50, 371, 40, 7, 12);
        draw(canvas, drawn);
        canvas.DrawColumn(50, 371, 345, 10, 12);
        const auto page = scan(canvas);

        for (const bool isInTextColumn : {false, true}) {
            SCOPED_TRACE(isInTextColumn);
            const CTables tables = extract(page, page->GetIntermediateRegion(), {.IsInTextColumn = isInTextColumn});
            // Ends the test on any other count, as the lines below need a first table.
            ASSERT_EQ(tables.Size(), 1);
            const CTableStructure& structure = *tables[0]->GetTable().Structure;
            EXPECT_EQ(structure.GetRowsCount(), 8);
            EXPECT_EQ(structure.GetColumnsCount(), 4);
            // The top at 150 becomes pixel 300, the bottom at 150 + 8 * 20 = 310 becomes 620; each
            // may be off by 8 points.
            EXPECT_NEAR(structure.GetRect().top, 2 * drawn.Top, 2 * 8);
            EXPECT_NEAR(structure.GetRect().bottom, 2 * drawn.GetBottom(), 2 * 8);
        }
    }
}

TEST(TablesExtractor, GetsThroughOddAreas)
{
    // Regions are in pixels; the default one is the whole page. The table cut by the region covers
    // 100 to 740 by 120 to 440, so the region lies inside it and holds none of its outer rules. At
    // the edge of the page, 25 * 20 = 500 points fill the height and the bottom rule falls off.
    const struct {
        const char* What;
        CDrawnTable Table;
        Vtl::CRect Region = {0, 0, 840, 1000};
    } cases[] = {
        {"nothing at all", {.Rows = 0, .Columns = 0, .IsRuled = false}},
        {"blank form", {.Rows = 8, .Columns = 4, .HasText = false}},
        {"frame", {.Rows = 1, .Columns = 1}},
        {"blank frame", {.Rows = 1, .Columns = 1, .HasText = false}},
        {"at the edge of the page", {.Rows = 25, .Columns = 5, .Left = 0, .Top = 0}},
        {"cut by the region", {.Rows = 8, .Columns = 4}, {150, 150, 400, 300}},
        {"region without pixels", {.Rows = 8, .Columns = 4}, {}},
    };
    for (const auto& [what, table, rect] : cases) {
        CCanvas canvas(420, 500, resolution);
        draw(canvas, table);
        const auto page = scan(canvas);
        Vtl::CPtr<Image::IRegion> slanting = Image::CreateRegion(rect);
        // Without this corner a table's rectangle can lie within the bounds of the region and
        // still not in the region itself.
        slanting->SubtractRect({0, 0, 160, 160});
        for (const auto& region : {Image::CreateRegion(rect), slanting}) {
            for (const bool isInTextColumn : {false, true}) {
                SCOPED_TRACE(what);
                // Finding nothing passes, too: no case asks for a number of tables.
                for (const auto& found : extract(page, region, {.IsInTextColumn = isInTextColumn}))
                    EXPECT_TRUE(region->ContainsRect(found->GetRect()));
            }
        }
    }
}
