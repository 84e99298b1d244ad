#include "TableStructures/Generators/VendrixHeaderTableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

using CPicture = std::vector<std::string>;

// The boxes of the first structure's grid; those of one cell have the same letter.
CPicture findCells(const CPicture& drawing, bool hasLeftHeader, bool hasTopHeader, bool isSingleTable = true)
{
    auto params = MakeGeneratorsParams(drawing);
    params.IsSingleTableMode = isSingleTable;
    const auto found = CVendrixHeaderTableStructuresGenerator(params, hasLeftHeader, hasTopHeader).Generate();
    if (found.empty())
        return {};
    EXPECT_EQ(found[0]->GetModel(), hasLeftHeader ? TM_VendrixTopAndLeftHeader : TM_VendrixHeader);
    EXPECT_EQ(found[0]->GetHeaderModel(), THM_Vendrix);
    EXPECT_EQ(found[0]->GetHeaderExtents(), (CTableHeaderExtents{2 * hasLeftHeader, 2 * hasTopHeader}));
    CPicture picture(found[0]->GetRowsCount(), std::string(found[0]->GetColumnsCount(), '?'));
    char letter = 'a';
    for (const CTableCell& cell : found[0]->GetCells()) {
        const auto [firstRow, lastRow, firstColumn, lastColumn] = found[0]->GetCellRange(cell);
        for (int row = firstRow; row <= lastRow; ++row)
            for (int column = firstColumn; column <= lastColumn; ++column)
                picture[row][column] = letter;
        ++letter;
    }
    return picture;
}

}

TEST(VendrixHeaderTableStructuresGenerator, TopHeader)
{
    const CPicture table = {"+-----+-----------+", //
        "| XXX |   BBBBB   |", "+-----|           |", "| AAA | CCC | DDD |", "+-----+-----+-----+",
        "| EEE | FFF | GGG |", "+-----+-----+-----+", "| HHH | III | KKK |", "+-----+-----+-----+"};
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
    EXPECT_EQ(findCells(table, true, false), (CPicture{"aabc", "defg", "dhij", "kklm"}));
}

TEST(VendrixHeaderTableStructuresGenerator, BothHeaders)
{
    const CPicture table = {"+-----------+-----+-----------+", //
        "|           | XXX |   BBBBB   |", "|           |-----|           |", "|           | YYY | CCC | DDD |",
        "+-----------+-----+-----+-----+", "| XXX  YYYY | ZZZ | ZZZ | ZZZ |", "+-----------+-----+-----+-----+",
        "|      BBBB | EEE | EEE | EEE |", "| AAA   ----+-----+-----+-----+", "|      CCCC | FFF | FFF | FFF |",
        "+-----------+-----+-----+-----+", "| GGG  HHHH | III | III | III |", "+-----------+-----+-----+-----+"};
    EXPECT_EQ(findCells(table, true, true), (CPicture{"aabcc", "aadef", "gghij", "klmno", "kpqrs", "ttuvw"}));
}
