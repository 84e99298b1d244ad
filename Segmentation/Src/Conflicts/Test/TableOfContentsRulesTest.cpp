/*
 * Checks who prevails when a table of contents competes for a place with a table, or with a
 * picture, chart or window. Both tests run through a list of cases and compare the answer of Wins
 * with the expected one. Wins tells whether the first rival prevails, which is the table in one
 * test and the contents in the other. The contents come from makeContents, with entries at the
 * same places in both.
 */
#include "Conflicts/Test/Rivals.h"
#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// Four entries of 25 pixels fill contentsRect from 100 to 200. makeContents counts entries while
// the first test steps through the rectangle to draw words, so the two constants have to change
// together.
constexpr int entriesCount = 4;
constexpr CSRect contentsRect(0, 100, 400, 200); // entries every 25 pixels

// Reads the same text everywhere.
class CReader : public Corvaine::IRecognizer {
public:
    explicit CReader(const Vtl::CUnicodeString& text) : text(text) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        result->Lines.emplace_back().Words.emplace_back().Variants.emplace_back().Text = text;
        return result;
    }

private:
    const Vtl::CUnicodeString text;
};

// The first entries have a leader.
Vtl::CPtr<CTableOfContentsDocumentModelObject> makeContents(
    const CPagePtr& page, const CDottedSeparator& leader, int leadersCount, int quality)
{
    const auto contents = CTableOfContentsDocumentModelObject::Create(page);
    for (int i = 0; i < entriesCount; ++i) {
        // Entry 2 runs from 150 to 175. The address of the leader is handed over below, so callers
        // keep it in a variable that outlives the contents.
        const int top = contentsRect.top + 25 * i, bottom = top + 25;
        contents->AddEntry(
            {MakeLineOfWords(*page, {{0, top, 200, bottom}}), MakeLineOfWords(*page, {{380, top, 400, bottom}}),
                i < leadersCount ? CSeparatorVariant(&leader) : CSeparatorVariant()});
    }
    contents->Update(*Image::CreateRegion({0, 0, 1000, 600}));
    // Set after Update, so that the quality of the case stands whatever Update does.
    contents->SetQuality(CQuality(quality));
    return contents;
}

}

TEST(ConflictRules, TableVsTableOfContents)
{
    // These are the gaps between columns, so one gap gives two columns. That gap is just the space
    // between titles and page numbers, while the first gap of three cuts through the titles.
    const CIntervals two{{200, 380}}, three{{100, 120}, {200, 220}};
    // Seven eighths of 1000 is 875, so 875 and 874 lie on either side of that limit. A leader in
    // one of four entries doesn't save contents of 874, but two do even at quality 1, unless the
    // table has three columns.
    const struct {
        const char* what;
        bool isTable;
        int tableQuality, contentsQuality;
        int leadersCount = 0;
        CIntervals columns = {};
        Vtl::CUnicodeString lastColumn = u"12"; // empty: nobody reads it
        CSRect tableRect = contentsRect;
    } cases[] = {
        {"titles and page numbers", false, 1000, 900, 0, two},
        {"the last column isn't read", false, 1000, 900, 0, two, u""},
        {"words in the last column", true, 1000, 900, 0, two, u"many"},
        {"as good as the table", false, 1000, 1000, 0, two, u"many"},
        {"much worse contents", true, 1000, 874, 0, two},
        {"a leader in a quarter of the entries", true, 1000, 874, 1, two},
        {"leaders", false, 1000, 1, 2, two},
        {"leaders in a table of three columns", true, 1000, 1, 2, three},
        {"three columns, nearly as good as the contents", true, 875, 1000, 0, three},
        {"three columns, worse", false, 874, 1000, 0, three},
        {"much larger", true, 1, 1000, 4, two, u"12", {0, 0, 500, 300}},
        {"much smaller", false, 1000, 1, 0, three, u"many", {0, 100, 400, 139}},
    };
    for (const auto& [what, isTable, tableQuality, contentsQuality, leadersCount, columns, lastColumn, rect] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage drawn;
        for (int y = contentsRect.top; y < contentsRect.bottom; y += 25) {
            drawn.AddWord({0, y, 200, y + 20});
            drawn.AddWord({380, y, 400, y + 20});
        }
        const CPagePtr page = drawn.Create();
        const CDottedSeparator leader({200, 115, 380, 118}, false, CQuality::BestQuality);
        const auto table = MakeTable(page, PlaceTable(drawn, rect, {{120, 125}}, columns), tableQuality);
        const Vtl::CPtr<CReader> reader = lastColumn.empty() ? nullptr : new CReader(lastColumn);
        EXPECT_EQ(Wins(page, *table, *makeContents(page, leader, leadersCount, contentsQuality), reader), isTable);
    }
}

TEST(ConflictRules, TableOfContentsVsPictures)
{
    const CPagePtr page = CPlacedPage().Create();
    const CSRect &same = contentsRect, around(0, 0, 500, 250), inside(100, 110, 200, 150);
    const CWindowTraits window{.HeaderHeight = 20, .IsStrip = true, .IsApproved = true};
    const struct {
        const char* what;
        CObjectPtr other;
        bool areContents;
    } cases[] = {
        {"a picture as good", MakePicture(page, {1, 100, 401, 200}, 600), false},
        {"a worse picture", MakePicture(page, {1, 100, 401, 200}, 599), true},
        {"a much larger picture", MakePicture(page, around, 1), false},
        {"a picture in the contents", MakePicture(page, same), true},
        {"a chart as good", MakeChart(page, same, 600), false},
        {"a much larger chart", MakeChart(page, around, 1), false},
        {"a small chart", MakeChart(page, inside), true},
        {"a window without a title bar", MakeScreenshot(page, inside), true},
        {"a window with one", MakeScreenshot(page, inside, window), false},
        {"a much larger window", MakeScreenshot(page, around), false},
    };
    const CDottedSeparator leader;
    // A tie at 600 goes to the picture, and 599 loses. Those two pictures are shifted by one
    // pixel, so they don't lie wholly in the contents, which is a case of its own.
    const auto contents = makeContents(page, leader, 0, 600);
    for (const auto& [what, other, areContents] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(Wins(page, *contents, *other), areContents);
    }
}
