/*
 * Puts vertical words near the sides of a page and compares the rectangles of the titles found at
 * the left and at the right. The first test uses words found in the image and varies what
 * surrounds them: rules, lines of text and the language. The second uses words from a source
 * document, which take the place of those from the image. The page builds new objects for each
 * search, so words may be added between two searches.
 */
#include "RunningTitles/Hypotheses/VerticalRunningTitleHypothesesFinder.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;
using CRects = std::vector<CSRect>;

namespace {

class CSidePage : public CPlacedPage {
public:
    // Goes straight into the list of vertical fragments, while AddWord is used for the horizontal
    // words.
    void AddVertical(const CSRect& rect) const { Content->VertWordFragments->Add(makeVertical(rect)); }
    void AddSourceText(const CSRect& rect) const
    {
        const CWord word = makeVertical(rect);
        const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
        // The text run in the item list is what marks the word as one from a source document; it
        // needs no contents for that.
        info->Items.Add(new CXTextRunObjectInfo);
        word->XInfo = info;
        Content->TextLayerFragments[true]->Add(word);
    }

    CDocumentModelContext MakeContext() const
    {
        CDocumentModelContext context;
        context.PageObjects = Create();
        context.SetRegion(Region);
        return context;
    }

private:
    static CWord makeVertical(const CSRect& rect)
    {
        const CWord word = new CWordFragment(rect);
        word->IsVertical = true;
        // The word is to count as text and surely not as punctuation, so that its place and shape
        // decide the case.
        word->TextQuality = CQuality::BestQuality;
        word->PunctuationQuality = CQuality::WorstQuality;
        word->KernelStart = rect.left;
        word->KernelEnd = rect.right;
        return word;
    }
};

CSideTitles find(const CSidePage& page, const CLineFragments& lines = {})
{
    const CDocumentModelContext context = page.MakeContext();
    return CVerticalRunningTitleHypothesesFinder(context).FindHypotheses(lines);
}

}

TEST(SideTitles, FindByVerticalWords)
{
    // Words 10 pixels apart in one column, or columns 5 pixels apart, are joined. A word of 20 by
    // 30 pixels is too short, and one of 280 pixels wins over one of 80. The same title from 100
    // to 300 is lost between rules from 10 to 400, as in a table, but stays between rules from 0
    // to 1000. It is also lost when the language is Japanese.
    const struct {
        const char* What;
        CRects Words; // of vertical text
        CRects Left, Right = {};
        CRects Rules = {};
        CRects Lines = {}; // horizontal ones
        const char* Language = "en";
    } cases[] = {
        {"one title on each side, that on the right in two lines",
            {{20, 100, 35, 200}, {20, 210, 35, 330}, {940, 100, 955, 300}, {960, 150, 975, 300}}, {{20, 100, 35, 330}},
            {{940, 100, 975, 300}}},
        {"too far from the side", {{260, 100, 275, 300}}, {}},
        {"the longer one leads, and the one far beside it goes", {{20, 100, 35, 180}, {120, 100, 135, 400}},
            {{120, 100, 135, 400}}},
        {"too short for a vertical line", {{20, 100, 40, 130}}, {}},
        {"in a table", {{20, 100, 35, 300}}, {}, {}, {{10, 50, 400, 52}, {10, 350, 400, 352}}},
        {"between rules across the page", {{20, 100, 35, 300}}, {{20, 100, 35, 300}}, {},
            {{0, 50, 1000, 52}, {0, 350, 1000, 352}}},
        {"a stroke in a line of text", {{20, 100, 30, 122}}, {}, {}, {}, {{20, 99, 400, 123}}},
        {"columns of a text that may be written so", {{20, 100, 35, 300}}, {}, {}, {}, {}, "ja"},
    };
    for (const auto& [what, words, left, right, rules, lineRects, language] : cases) {
        SCOPED_TRACE(what);
        CSidePage page;
        page.Language->Languages = {language};
        for (const CSRect& word : words)
            page.AddVertical(word);
        for (const CSRect& rule : rules)
            page.AddRule(rule);
        CLineFragments lines;
        // The word is added to the page and also put into a line, so the finder meets the stroke
        // both as a vertical word and within the line that covers it.
        for (const CSRect& line : lineRects)
            lines.Add(new CLineFragment(page.AddWord(line)));
        const CSideTitles found = find(page, lines);
        EXPECT_EQ(RectsOfAll(found.Left), left);
        EXPECT_EQ(RectsOfAll(found.Right), right);
    }
}

// A source document knows its vertical text. What stands in one row above or below it belongs to it.
TEST(SideTitles, FindBySourceText)
{
    CSidePage page;
    page.AddSourceText({20, 100, 35, 180});
    // It begins 5 pixels below the word before, and the two become one title from 100 to 300.
    page.AddSourceText({20, 185, 35, 300});
    page.AddSourceText({90, 100, 105, 200});
    // This word from the image reaches down to 500. The title still ends at 300, which shows that
    // the source text has been used instead.
    page.AddVertical({21, 101, 34, 500});
    // A horizontal row 20 pixels below the title and about as wide. It is kept as a hypothesis of
    // its own, after the vertical one.
    page.AddWord({18, 320, 38, 335});
    CRunningTitleHypotheses titles = find(page).Left;
    EXPECT_EQ(RectsOfAll(titles), (CRects{{20, 100, 35, 300}, {18, 320, 38, 335}}));
    EXPECT_TRUE(titles[0]->IsVertical);
    EXPECT_FALSE(titles[1]->IsVertical);

    page.AddWord({18, 340, 38, 355}); // two rows are rather a column of the text
    // With the second row both are dropped, not just the new one, and the vertical title stays as
    // it was.
    EXPECT_EQ(RectsOfAll(find(page).Left), (CRects{{20, 100, 35, 300}}));
}
