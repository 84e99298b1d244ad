/*
 * Checks, on tables drawn as text, how FindOccupiedRects works out from the page objects what
 * fills a cell, and whether IsStructureAcceptable holds a structure to its model. Both tests run a
 * list of cases through DrawTable. A drawn character stands for 10 x 10 pixels and a boundary runs
 * through the middle of its character, so four blanks and half a bar make a cell 45 wide.
 */
#include "TableStructures/TableStructureAcceptance.h"

#include "TableGrid/Test/DrawnTable.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

// What is added to a table of four empty cells. The first one has 45 x 35 pixels.
TEST(TableStructureAcceptance, FindsWhatOccupiesCells)
{
    enum TAdded { Word, Rule, DottedRule };
    const struct {
        const char* what;
        TAdded added;
        // An empty occupied rectangle means that the object must not count for the first cell. Of
        // the word from 15 to 55, 30 of 40 pixels lie left of the boundary at 45; of the one from
        // 25 to 65, just half.
        CSRect rect, occupied;
    } cases[] = {
        {"a word", Word, {10, 10, 30, 20}, {10, 10, 30, 20}},
        {"a word that reaches out a little", Word, {15, 10, 55, 20}, {15, 10, 55, 20}},
        {"a word that belongs to both cells alike", Word, {25, 10, 65, 20}, {}},
        {"a speck", Word, {10, 10, 12, 14}, {}},
        {"a rule in the cell", Rule, {0, 30, 45, 32}, {0, 30, 45, 32}},
        {"a rule along the grid", Rule, {0, 33, 90, 35}, {}},
        {"dots, the last of which lies on the boundary", DottedRule, {10, 10, 46, 13}, {10, 10, 46, 13}},
        {"dots outside", DottedRule, {42, 10, 86, 13}, {}},
    };
    for (const auto& [what, added, rect, occupied] : cases) {
        const CDrawnTable table =
            DrawTable({"    |    ", "    |    ", "    |    ", "----+----", "    |    ", "    |    ", "    |    "});
        if (added == Word) {
            table.Content->WordFragments->Add(new CWordFragment(rect));
        } else if (added == Rule) {
            table.Content->BlackSeparators[false]->Add(new CBlackSeparator(rect, false, CQuality::BestQuality));
        } else {
            const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
            // From 10 to 46 the dots start at 10, 18, 26, 34 and 42, so the last one crosses x =
            // 45.
            for (int x = rect.left; x < rect.right; x += 8)
                dots->Add(new CRasterComponent({x, rect.top, x + 4, rect.bottom}));
            const Vtl::CPtr<CDottedSeparator> separator = new CDottedSeparator(rect, false, CQuality::BestQuality);
            separator->Dots = dots;
            table.Content->DottedSeparators[false]->Add(separator);
        }
        // The object must be in Content by now, as the page objects are created from it.
        FindOccupiedRects(*table.Structure, *Corvaine::IPageObjects::Create(table.Content));
        EXPECT_EQ(table.Structure->GetCells().begin()->GetOccupiedRect(), occupied) << what;
    }
}

TEST(TableStructureAcceptance, KeepsThePromiseOfTheModel)
{
    // In the last case no boundary parts CC from EE, so one cell holds two lines, which breaks the
    // single-line model.
    const struct {
        std::vector<std::string> drawing;
        TTableModel model;
        bool isAcceptable;
    } cases[] = {
        {{"AA|BB", "--+--", "CC|DD"}, TM_ExplicitSeparators, true},
        {{"AA:BB", "--:--", "CC:DD"}, TM_ExplicitSeparators, false},
        {{"AA:BB", "--:--", "CC:DD"}, TM_General, true},
        {{"AA:BB", "--:--", "CC:DD"}, TM_SingleLine, true},
        {{"AA:BB", "--:--", "CC:DD", "EE:  "}, TM_SingleLine, false},
    };
    for (const auto& [drawing, model, isAcceptable] : cases) {
        EXPECT_EQ(IsStructureAcceptable(*DrawTable(drawing, model).Structure), isAcceptable)
            << drawing[0] << " " << GetTableModelName(model);
    }
}
