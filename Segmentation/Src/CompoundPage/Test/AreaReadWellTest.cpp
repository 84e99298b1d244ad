/*
 * Checks the verdict of IsAreaReadWell on small pages drawn from strings. CReadPage turns the
 * drawn content into a context and one area that covers the page, wraps the given objects or table
 * into a model instance, stores it in the area and asks for the verdict. Each question replaces
 * the instance of the one before, while objects added to the area stay, so the order of the
 * questions within a test can matter.
 */
#include "CompoundPage/Misreadings/AreaReadWell.h"

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "CompoundPage/Areas/PageArea.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "PageModels/TextOnly/TextOnlyDocumentModelGenerator.h"
#include "TableGrid/Test/DrawnTable.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CPicture = std::vector<std::string>;

namespace {

// The whole page as one area, whose usual text is 10 pixels high.
class CReadPage {
public:
    explicit CReadPage(const Vtl::CPtr<CPageContent>& content) : content(content)
    {
        // The order counts: the region is taken from the page objects, and the area from the
        // region of the context. That is why Area is optional and filled only here.
        context.PageObjects = Corvaine::IPageObjects::Create(content);
        context.SetRegion(context.PageObjects->GetIntermediateRegion());
        Area.emplace(context.GetRegion());
        Area->SetTextMeasures(10, 15);
    }

    const CPagePtr& GetPage() const { return context.PageObjects; }
    Vtl::CPtr<CTableDocumentModelObject> MakeTable(const CTableStructure& structure, int quality = 1024) const
    {
        return new CTableDocumentModelObject({&structure, CQuality(quality)}, GetPage());
    }

    bool IsReadWellAsColumn(const CDocumentModelObjects& objects, int quality = 900, const CAnalyzedIncuts& incuts = {})
    {
        const auto column = CTextColumnDocumentModelObject::Create(GetPage());
        for (const auto& object : objects)
            column->AddObject(object);
        column->Fill();
        // The column gets the region of the whole page, even where its objects cover less.
        column->SetRegion(context.GetRegion());
        Area->Instance = new CSingleColumnDocumentModelInstance(*getGenerator(), CQuality(quality), column, incuts);
        return IsAreaReadWell(context, *Area);
    }
    bool IsReadWellAsKeyValuePage(const Vtl::CPtr<CTableStructure>& table, int quality = 900)
    {
        // The quality is written into the caller's table as well as into the instance, so a
        // structure used for several questions keeps the last value.
        table->SetQuality(CQuality(quality));
        Area->Instance = new CKeyValuePageInstance(*getGenerator(), CQuality(quality), {table}, {}, {});
        return IsAreaReadWell(context, *Area);
    }

    // Open to the tests, which add objects to it that the instance then has to account for.
    std::optional<CPageArea> Area;

private:
    // Every instance gets a generator of its own, initialized with the finished context, so this
    // can be called only after the constructor has set the context up.
    Vtl::CPtr<CDocumentModelGenerator> getGenerator() const
    {
        const Vtl::CPtr<CDocumentModelGenerator> generator = new CTextOnlyDocumentModelGenerator(false);
        generator->Initialize(context);
        return generator;
    }

    const Vtl::CPtr<CPageContent> content;
    CDocumentModelContext context;
};

}

// A column that holds nothing but one table, so the verdict hangs on the structure of that table.
// Some descriptions continue the row before them: two columns of three rows fail without rules,
// and two columns pass once they are ruled all round.
TEST(AreaVerifier, TablesOfAColumn)
{
    const struct {
        const char* What;
        CPicture Table;
        bool IsReadWell;
        int Quality = 900;
    } cases[] = {
        {"three columns", {"AAA:BBB:CCC", "...:...:...", "DDD:EEE:FFF", "...:...:...", "GGG:HHH:III"}, true},
        {"two could be columns of text", {"AAA:BBB", "...:...", "DDD:EEE", "...:...", "GGG:HHH"}, false},
        {"unless they are ruled", {"+---+---+", "|AAA|BBB|", "+---+---+", "|DDD|EEE|", "+---+---+"}, true},
        {"rules inside, but none around",
            {"AAA|BBB|CCC|DDD", "---+---+---+---", "EEE|FFF|GGG|HHH", "---+---+---+---", "III|JJJ|KKK|LLL"}, false},
        {"an empty column", {"AAA:   :CCC", "...:...:...", "DDD:   :FFF", "...:...:...", "GGG:   :III"}, false},
        {"an empty last column", {"AAA:BBB:   ", "...:...:...", "DDD:EEE:   ", "...:...:...", "GGG:HHH:   "}, false},
        {"a nearly empty first row",
            {"AAA:   :   :   ", "...:...:...:...", "DDD:EEE:FFF:GGG", "...:...:...:...", "HHH:III:JJJ:KKK"}, false},
        {"a boundary through a word", {"AAA:BBB:CCC", "...:...:...", "DDDDDDD:FFF", "...:...:...", "GGG:HHH:III"},
            false, 700},
        {"through a picture",
            {"AAA:BBB:CCC", "...:...:...", " ##### :FFF", " ##### :   ", " ##### :GGG", "...:...:...", "HHH:III:JJJ"},
            false},
    };
    for (const auto& [what, picture, isReadWell, quality] : cases) {
        const CDrawnTable drawn = DrawTable(picture);
        CReadPage page(drawn.Content);
        EXPECT_EQ(page.IsReadWellAsColumn({page.MakeTable(*drawn.Structure)}, quality), isReadWell) << what;
    }
}

// The same text is judged twice. It passes while the area knows of no table and fails once the
// table is a part of the area; only an instance that holds the table passes then. The first
// question must therefore come before AddPartOf.
TEST(AreaVerifier, WhatWasFoundInTheAreaMustComeBack)
{
    const CDrawnTable drawn = DrawTable({"AAA:BBB:CCC", "...:...:...", "DDD:EEE:FFF", "...:...:...", "GGG:HHH:III"});
    CReadPage page(drawn.Content);
    const auto table = page.MakeTable(*drawn.Structure);
    // The lines lie on the three rows of letters: a character takes 10 pixels, so 11 of them make
    // a width of 110, and the rows of dots between leave 10 pixels of white.
    const auto text = MakeParagraph(MakeLines(*page.GetPage(), {{0, 0, 110, 10}, {0, 20, 110, 30}, {0, 40, 110, 50}}));
    EXPECT_TRUE(page.IsReadWellAsColumn({text}));
    page.Area->AddPartOf(*table);
    EXPECT_FALSE(page.IsReadWellAsColumn({text}));
    EXPECT_TRUE(page.IsReadWellAsColumn({table}));
}

// Pins both limits from either side: 512 for a column and 614 for a key-value page. The unruled
// table of two columns, refused within a column above, is accepted as a key-value page.
TEST(AreaVerifier, QualityDecidesFirst)
{
    const CDrawnTable drawn = DrawTable({"AAA:BBB", "...:...", "DDD:EEE", "...:...", "GGG:HHH"}, TM_KeyValue);
    CReadPage page(drawn.Content);
    const auto text = MakeParagraph(MakeLines(*page.GetPage(), {{0, 0, 70, 10}}));
    EXPECT_TRUE(page.IsReadWellAsColumn({text}, 512));
    EXPECT_FALSE(page.IsReadWellAsColumn({text}, 511));
    EXPECT_TRUE(page.IsReadWellAsKeyValuePage(drawn.Structure, 614));
    EXPECT_FALSE(page.IsReadWellAsKeyValuePage(drawn.Structure, 613));
}

// Six lines of 400 pixels stand at the tops 0 to 100, so the block ends at 110. A white gap down
// to 60 passes three of them and is tolerated; one down to 115 passes all six and makes the
// reading fail.
TEST(AreaVerifier, AWhiteGapDownATextBlockPartsTwoTexts)
{
    const auto content = DrawPage(CPicture(12, std::string(40, ' ')));
    for (const auto& [gap, isReadWell] :
        {std::pair(CSRect(190, 0, 200, 60), true), {CSRect(190, 0, 200, 115), false}}) {
        // Both rounds share the content, so the set is replaced, or the first gap would still be
        // there in the second round. It has to be in place before CReadPage creates the page
        // objects from the content.
        content->WhiteSeparators[true] = new CWhiteSeparators;
        content->WhiteSeparators[true]->Add(new CWhiteSeparator(gap, /*isVertical*/ true, CQuality::BestQuality));
        CReadPage page(content);
        Vtl::CArray<CSRect> lines;
        for (int top = 0; top < 120; top += 20)
            lines.Add({0, top, 400, top + 10});
        EXPECT_EQ(page.IsReadWellAsColumn({MakeParagraph(MakeLines(*page.GetPage(), lines))}), isReadWell);
    }
}
