/*
 * Runs the whole table analysis on pages drawn as text, where a character stands for 10 by 10
 * pixels. One test counts rows, columns and cells. The others compare the returned pointers to
 * learn whether a table came from the cache of analyses or was built again. That cache is shared
 * by all analyzers and lives from CreateAnalysesCache to DestroyAnalysesCache, so a test that
 * creates it has to destroy it.
 */
#include "Tables/TableAnalyzer.h"

#include "Tables/LinesForTableAnalysis.h"
#include "Toolset/Test/DrawnPage.h"

namespace Velmora {

// The rules take up characters 1 to 18 across and 1 to 5 down, so the table covers 10 to 190 by 10
// to 60 pixels with white paper around it.
static const std::vector<std::string> ruledTable{
    "                    ",
    " +-----+-----+----+ ",
    " | AAA | BB  | CC | ",
    " +-----+-----+----+ ",
    " | DDD | EE  | FF | ",
    " +-----+-----+----+ ",
    "                    ",
};

static CPagePtr drawPage(const std::vector<std::string>& rows)
{
    return Corvaine::IPageObjects::Create(::Test::DrawPage(rows));
}

// The lines are built from the whole page even if the area is smaller. A new analyzer is made for
// each call, so what two calls share can only come from the cache.
static Vtl::CPtr<CTableStructure> analyze(const CPagePtr& page, const CSRect& rect,
    CTableModels enabledModels = AllTableModels, ITableAnalysisStopper* stopper = nullptr)
{
    const auto lines = BuildLinesForTableAnalysis(*Image::CreateRegion(page->GetContent()->GetPageRect()), page);
    const CTableAnalyzer analyzer(
        {.Rect = rect, .Page = page, .Recognizer = new Corvaine::IRecognizer, .Lines = lines});
    return analyzer.Analyze(enabledModels, stopper);
}

TEST(TableAnalyzer, Analyze)
{
    // The head over two columns takes one cell away from the full grid: 2 * 3 - 1 = 5. The blank
    // form has neither words nor a margin, so its rules must do, even at the very edge of the
    // page.
    const struct {
        const char* what;
        std::vector<std::string> page;
        int rowsCount, columnsCount, cellsCount; // 0: there is no table
    } cases[] = {
        {"a ruled table", ruledTable, 2, 3, 6},
        {"a head over two columns",
            {
                "                    ",
                " +-----+----------+ ",
                " | AAA | BB CC    | ",
                " +-----+----------+ ",
                " | DDD | EE  | FF | ",
                " +-----+-----+----+ ",
                "                    ",
            },
            2, 3, 5},
        {"a blank form that ends with the page",
            {
                "+-----+-----+------+",
                "|     |     |      |",
                "|     |     |      |",
                "+-----+-----+------+",
                "|     |     |      |",
                "|     |     |      |",
                "+-----+-----+------+",
            },
            2, 3, 6},
        {"columns without rules",
            {
                " AAA     BBB     CC ",
                "                    ",
                " DDD     EEE     FF ",
                "                    ",
                " GGG     HHH     II ",
                "                    ",
                " KKK     LLL     MM ",
            },
            4, 3, 12},
        {"white paper", std::vector<std::string>(7, std::string(20, ' ')), 0, 0, 0},
    };
    for (const auto& [what, rows, rowsCount, columnsCount, cellsCount] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CTableStructure> table = analyze(drawPage(rows), {0, 0, 200, 70});
        // Fails both when a table is missed and when one is found on white paper. The check below
        // is still needed, as null is the right answer there.
        ASSERT_EQ(table != nullptr, cellsCount > 0);
        if (table != nullptr) {
            EXPECT_EQ(table->GetRowsCount(), rowsCount);
            EXPECT_EQ(table->GetColumnsCount(), columnsCount);
            EXPECT_EQ(table->GetCells().GetCellsCount(), cellsCount);
        }
    }
}

TEST(TableAnalyzer, ATableIsFoundOnceInAllAreasThatHoldIt)
{
    const CPagePtr page = drawPage(ruledTable);
    // The smaller area, 5 to 195 by 5 to 65, still holds the table with its outer rules. The part
    // ends at 130, where the third vertical rule begins, and so loses the last column.
    const CSRect area(0, 0, 200, 70), smallerArea(5, 5, 195, 65), part(0, 0, 130, 70);
    CTableAnalyzer::CreateAnalysesCache();
    const Vtl::CPtr<CTableStructure> table = analyze(page, area);
    EXPECT_EQ(analyze(page, smallerArea), table);
    EXPECT_NE(analyze(page, part), table);
    // Same area, but fewer models: a table found with all of them is no answer to this question.
    EXPECT_NE(analyze(page, area, TM_ExplicitSeparators), table);
    CTableAnalyzer::DestroyAnalysesCache();
    // The first table is still held here, so a table built later can't have its address by chance.
    EXPECT_NE(analyze(page, area), table);
}

TEST(TableAnalyzer, WhatWasGoodEnoughForOneMayNotBeForAnother)
{
    // Asks for a stop once it has seen a table, if it is easily satisfied. It remembers that from
    // one analysis to the next, so the easy one is content from the start in its second run.
    class CStopper final : public ITableAnalysisStopper {
    public:
        explicit CStopper(bool isSatisfied) : isSatisfied(isSatisfied) {}
        void OnStructureGenerated(const Vtl::CPtr<CTableStructure>&) override { hasSeenTable = true; }
        bool NeedStop() const override { return hasSeenTable && isSatisfied; }

    private:
        const bool isSatisfied;
        bool hasSeenTable = false;
    };
    CStopper easy(true), hard(false);
    const CPagePtr page = drawPage(ruledTable);
    const CSRect area(0, 0, 200, 70);
    CTableAnalyzer::CreateAnalysesCache();
    const Vtl::CPtr<CTableStructure> firstTable = analyze(page, area, AllTableModels, &easy);
    EXPECT_EQ(analyze(page, area, AllTableModels, &easy), firstTable);
    // The stored table came from an analysis that was cut short. A stopper that isn't satisfied
    // needs the search to go on, so it must not simply get that table back.
    const Vtl::CPtr<CTableStructure> bestTable = analyze(page, area, AllTableModels, &hard);
    EXPECT_NE(bestTable, firstTable);
    // Without a stopper the full search is wanted, and its result is now in the cache.
    EXPECT_EQ(analyze(page, area), bestTable);
    CTableAnalyzer::DestroyAnalysesCache();
}

}
