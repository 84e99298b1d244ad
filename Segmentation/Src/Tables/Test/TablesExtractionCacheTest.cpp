/*
 * Checks, by the number of tables returned, what the cache answers for one area from what was
 * stored for another. The tests add records under a key of region, page and text column flag, then
 * ask with the same or a changed key. An answer may hold no tables, which is not the same as
 * having no answer.
 */
#include "Tables/Extraction/TablesExtractionCache.h"

#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

CTableRecords makeTables(std::initializer_list<CSRect> rects)
{
    CTableRecords tables;
    for (const CSRect& rect : rects)
        tables.Add({CTableStructure::CreateOneCellTableStructure(rect, TM_General, 20, 100, new CLineFragments),
            CQuality::BestQuality, true});
    return tables;
}

class TablesExtractionCache : public testing::Test {
protected:
    TablesExtractionCache() { cache.Create(); }

    CTablesExtractionKey key(const CSRect& rect, bool isInTextColumn = false) const
    {
        return {Image::CreateRegion(rect), page, isInTextColumn};
    }
    // -1: nothing is known.
    int countTables(const CTablesExtractionKey& key) const
    {
        // Null means that the cache can't tell, an empty list that the area is known to have no
        // tables.
        const auto tables = cache.Find(key);
        return tables ? tables->Size() : -1;
    }

    const CPagePtr page = ::Test::CPlacedPage().Create();
    CTablesExtractionCache cache;
};

}

TEST_F(TablesExtractionCache, AnswersForPartsThatCutNoTable)
{
    cache.Add(key({0, 0, 500, 500}), makeTables({{10, 10, 100, 100}, {200, 200, 400, 400}}));
    EXPECT_EQ(countTables(key({0, 0, 500, 500})), 2);
    // The second table starts at x = 200, where this area ends, so it is left out but not cut.
    EXPECT_EQ(countTables(key({0, 0, 200, 500})), 1);
    EXPECT_EQ(countTables(key({100, 100, 200, 200})), 0);
    // Ends at 300, inside the table that goes from 200 to 400.
    EXPECT_EQ(countTables(key({0, 0, 300, 500})), -1);
    EXPECT_EQ(countTables(key({0, 0, 501, 500})), -1);
    EXPECT_EQ(countTables({Image::CreateRegion({0, 0, 500, 500}), ::Test::CPlacedPage().Create()}), -1);
}

TEST_F(TablesExtractionCache, TextColumnsNeedAnAreaOfTheirWidth)
{
    cache.Add(key({100, 0, 500, 500}, true), {});
    // Both areas are 398 wide, but a side may be off by 1 pixel, not by 2 as at 102 below.
    EXPECT_EQ(countTables(key({101, 100, 499, 200}, true)), 0);
    EXPECT_EQ(countTables(key({102, 100, 500, 200}, true)), -1);
}

TEST_F(TablesExtractionCache, VariantsShareOnPagesWithManyTables)
{
    CTableRecords tables = makeTables({{0, 0, 10, 10}});
    tables.resize(32, tables[0]);
    cache.Add(key({0, 0, 500, 500}), tables);
    // After 32 tables the other value of the flag still has no answer; 33 more in another area of
    // the page change that.
    EXPECT_EQ(countTables(key({0, 0, 500, 500}, true)), -1);
    tables.Add(tables[0]);
    cache.Add(key({600, 0, 700, 500}), tables);
    EXPECT_EQ(countTables(key({0, 0, 500, 500}, true)), 32);
}
