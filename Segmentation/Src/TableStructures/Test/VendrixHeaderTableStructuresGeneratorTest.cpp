/*
 * Checks the structures found for tables whose headers take two rows at the top, two columns at
 * the left, or both. The tests draw a table and compare its cells as a picture, in which a letter
 * stands for one cell, given out in reading order and repeated where the cell spans several rows
 * or columns. The helper also checks the model and the header of what was found.
 */
#include "TableStructures/Generators/VendrixHeaderTableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CPicture = std::vector<std::string>;

// Those of the first structure.
CPicture findCells(const CPicture& drawing, bool hasLeftHeader, bool hasTopHeader, bool isSingleTable = true)
{
    auto params = MakeGeneratorsParams(drawing);
    params.IsSingleTableMode = isSingleTable;
    const auto found = CVendrixHeaderTableStructuresGenerator(params, hasLeftHeader, hasTopHeader).Generate();
    // An empty picture thus means that no structure was found. The checks below are EXPECT because
    // ASSERT can't be used in a function that returns a value.
    if (found.empty())
        return {};
    // A left header alone also gives the model with both in its name; the extents tell them apart,
    // {2, 0} against {2, 2}.
    EXPECT_EQ(found[0]->GetModel(), hasLeftHeader ? TM_VendrixTopAndLeftHeader : TM_VendrixHeader);
    EXPECT_EQ(found[0]->GetHeaderModel(), THM_Vendrix);
    EXPECT_EQ(found[0]->GetHeaderExtents(), (CTableHeaderExtents{2 * hasLeftHeader, 2 * hasTopHeader}));
    return GetCellsPicture(*found[0]);
}

}

TEST(VendrixHeaderTableStructuresGenerator, TopHeader)
{
    const CPicture table = {"+-----+-----------+", //
        "| XXX |   BBBBB   |", "+-----|           |", "| AAA | CCC | DDD |", "+-----+-----+-----+",
        "| EEE | FFF | GGG |", "+-----+-----+-----+", "| HHH | III | KKK |", "+-----+-----+-----+"};
    // BBBBB becomes b over two columns, and CCC and DDD become d and e, though no rule is drawn
    // between them and BBBBB.
    EXPECT_EQ(findCells(table, false, true), (CPicture{"abb", "cde", "fgh", "ijk"}));
    EXPECT_EQ(findCells(table, false, true, /*isSingleTable*/ false), CPicture());
    EXPECT_EQ(findCells(table, true, true), CPicture()) << "no head at the left";
}

TEST(VendrixHeaderTableStructuresGenerator, LeftHeader)
{
    const CPicture table = {"+-----------+-----+-----+", //
        "| XXX  YYYY | ZZZ | ZZZ |", "+-----------+-----+-----+", "|      BBBB | EEE | EEE |",
        "| AAA   ----+-----+-----+", "|      CCCC | FFF | FFF |", "+-----------+-----+-----+",
        "| GGG  HHHH | III | III |", "+-----------+-----+-----+"};
    // AAA is d in two rows, beside BBBB and CCCC, which the short rule parts. XXX and YYYY stay
    // one cell, a, in spite of the gap.
    EXPECT_EQ(findCells(table, true, false), (CPicture{"aabc", "defg", "dhij", "kklm"}));
}

TEST(VendrixHeaderTableStructuresGenerator, BothHeaders)
{
    const CPicture table = {"+-----------+-----+-----------+", //
        "|           | XXX |   BBBBB   |", "|           |-----|           |", "|           | YYY | CCC | DDD |",
        "+-----------+-----+-----+-----+", "| XXX  YYYY | ZZZ | ZZZ | ZZZ |", "+-----------+-----+-----+-----+",
        "|      BBBB | EEE | EEE | EEE |", "| AAA   ----+-----+-----+-----+", "|      CCCC | FFF | FFF | FFF |",
        "+-----------+-----+-----+-----+", "| GGG  HHHH | III | III | III |", "+-----------+-----+-----+-----+"};
    // The empty corner is one cell, a, of two rows and two columns.
    EXPECT_EQ(findCells(table, true, true), (CPicture{"aabcc", "aadef", "gghij", "klmno", "kpqrs", "ttuvw"}));
}
