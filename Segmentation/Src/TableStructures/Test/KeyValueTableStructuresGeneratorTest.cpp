/*
 * Tests how key-value tables are cut into rows: by wide white, by drawn lines and by a colon that
 * closes a key. The first test draws its tables and passes the lines, rectangle and split points
 * of the drawing to the generator. The second places letters and split points by hand, because the
 * shape of a colon needs exact pixels.
 */
#include "TableStructures/Generators/KeyValueTableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

TEST(KeyValueTableStructuresGenerator, KeysMakeTheRows)
{
    // Lines without white between them share a row, so CCC joins AAA and three lines make two
    // rows. When the first value has no key, it either gets a row of its own, which makes three,
    // or the two keys alone decide and there are two.
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        std::vector<std::string> structures;
    } cases[] = {
        {"white between the keys", {"AAA:BBB", "...:...", "...:...", "CCC:DDD"}, {"2x2:4"}},
        {"little white", {"AAA:BBB", "CCC:DDD", "...:...", "...:...", "EEE:FFF"}, {"2x2:4"}},
        {"drawn lines", {"AAA:BBB", "-------", "CCC:DDD", "-------", "EEE:FFF"}, {"3x2:6"}},
        {"no keys", {"   :BBB", "...:...", "   :DDD"}, {"1x2:2"}},
        {"the first key is missing", {"   :BBB", "...:...", "...:...", "CCC:DDD", "...:...", "...:...", "EEE:FFF"},
            {"3x2:6", "2x2:4"}},
    };
    for (const auto& [what, drawing, expected] : cases) {
        const CDrawnTable table = DrawTable(drawing);
        const CTableStructure& drawn = *table.Structure;
        const CKeyValueTableStructuresGenerator generator(Corvaine::IPageObjects::Create(table.Content),
            drawn.GetLines(), drawn.GetRect(), 10, drawn.GetGrid().GetSplitPoints());
        EXPECT_EQ(Describe(generator.Generate(true)), expected) << what;
        // With false there is one structure, even in the last case, where true gives two.
        EXPECT_EQ(generator.Generate(false).Size(), 1) << what;
    }
}

TEST(KeyValueTableStructuresGenerator, AColonEndsARow)
{
    for (const bool hasColon : {false, true}) {
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        const auto addLine = [&](const Vtl::CPtr<CWordFragment>& word) {
            const Vtl::CPtr<CLineFragment> line = new CLineFragment(Vtl::CPtr<const CWordFragment>(word));
            // The kernel is set by hand to the full height of the letters.
            line->KernelStart = word->GetRect().top;
            line->KernelEnd = word->GetRect().bottom;
            lines->Add(line);
        };
        // The dots stand one above the other, level with the top and the bottom of the letter, and
        // so form a colon.
        const CSRect letter(0, 0, 30, 32), upperDot(40, 2, 46, 8), lowerDot(40, 26, 46, 32);
        addLine(hasColon ? PlaceLetters({letter, upperDot, lowerDot}) : PlaceLetters({letter}));
        addLine(PlaceLetters({{0, 40, 30, 72}}));
        CTableSplitPoints splitPoints;
        // This white is 8 pixels high next to letters of 32, too little to end a row by itself.
        // The two lines stay one row without the colon and become two with it.
        splitPoints.Horizontal.Add(new CSplitPoint(false, {0, 32, 200, 40}, SPT_WhiteGap));
        splitPoints.Vertical.Add(new CSplitPoint(true, {90, 0, 110, 72}, SPT_WhiteGap));
        const CKeyValueTableStructuresGenerator generator(CreateBlankPage(), lines, {0, 0, 200, 72}, 32, splitPoints);
        EXPECT_EQ(Describe(generator.Generate(false)), std::vector<std::string>{hasColon ? "2x2:4" : "1x2:2"});
    }
}
