/*
 * Checks the steps that find two columns of requisites low on a page: splitting the lines by a
 * white band, settling which first lines belong to the text above, counting rows, weighing seals
 * and rating the looks of the columns. The fixture turns plain rectangles in pixels into lines and
 * marks, so the cases can stand just on either side of a limit. Centred captions are checked
 * without the fixture, as they need only two rectangles.
 */
#include "BusinessPages/Requisites/RequisitesColumns.h"

#include "BusinessPages/Requisites/RequisitesCaptions.h"
#include "BusinessPages/Requisites/RequisitesColumnsQuality.h"
#include "PageModels/Test/PrintedPage.h"
#include "Text/Test/LooseLines.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

namespace {

constexpr int textHeight = 20;

// A page of 1000 by 600 pixels at 100 dpi whose lines are placed one by one.
class CRequisitesColumnsTest : public testing::Test {
protected:
    const CDocumentModelContext context = ::Test::MakeContext(::Test::CPlacedPage().Create());
    const CRequisitesPage page{context, nullptr, {}, textHeight};

    CLines MakeLines(const std::vector<CSRect>& rects)
    {
        CLines lines;
        for (const CSRect& rect : rects) {
            // The member collects the lines of all calls in a test, so they last as long as the
            // fixture; the returned list has only those of this call.
            made.Add({rect});
            lines.Add(made.Get().back());
        }
        return lines;
    }
    Vtl::CPtr<CSealSignatureDocumentModelObject> MakeMark(const CSRect& rect, TPageObject kind = PO_Seal) const
    {
        return CSealSignatureDocumentModelObject::Create(
            {rect, CClassificationTarget(Vtl::UnicodeStr(kind)), CQuality::BestQuality}, context.PageObjects);
    }

private:
    ::Test::CLooseLines made;
};

// Lines of these widths, 30 pixels apart.
std::vector<CSRect> makeColumn(int left, int top, const std::vector<int>& widths)
{
    std::vector<CSRect> rects;
    for (const int width : widths) {
        rects.emplace_back(left, top, left + width, top + textHeight);
        top += 30;
    }
    return rects;
}

}

TEST_F(CRequisitesColumnsTest, StandBesideAWhiteBandFromTheBottom)
{
    // The band spans the gap between the columns, from the right edge of the left one, 320, to the
    // left edge of the right one, 600, and goes down to the foot of the page. Two points are 2.8
    // pixels at 100 dpi, cut to 2, so below the text it begins at 70 + 2 + 1 = 73.
    const CSRect text(100, 50, 900, 70), left(100, 200, 320, 220), right(600, 205, 800, 225);
    const struct {
        const char* what;
        std::vector<CSRect> lines;
        CSRect band; // empty: there is none
    } cases[] = {
        // It begins 2 points and a pixel below the text.
        {"below text", {text, left, right}, {320, 73, 600, 600}},
        {"alone", {left, right}, {320, 0, 600, 600}},
        {"only text", {text}, {}},
        {"nothing", {}, {}},
    };
    for (const auto& [what, lines, band] : cases) {
        SCOPED_TRACE(what);
        const auto columns = FindRequisitesColumns(page, {MakeLines(lines), {}}, 600);
        ASSERT_EQ(columns.has_value(), !band.IsEmpty());
        if (!columns)
            continue;
        EXPECT_EQ(columns->Band, band);
        EXPECT_EQ(::Test::RectsOfAll(columns->Sides[0].Lines), (std::vector{left}));
        EXPECT_EQ(::Test::RectsOfAll(columns->Sides[1].Lines), (std::vector{right}));
        // What is in neither column must be above. Only cases with a band come here, and they have
        // at least the two column lines.
        EXPECT_EQ(columns->Above.Lines.Size(), lines.size() - 2);
    }
}

TEST_F(CRequisitesColumnsTest, GiveFirstLinesBackToTheTextCloseAbove)
{
    // A first line goes to the text above when it is much closer to it than to its own second
    // line, as with 10 against 60. At two heights, the right line goes for its gap of 4, and the
    // left one, at 130, goes along. The band then begins at the highest line left in the columns:
    // min(100 + 30 + 80, 100 + 4 + 80) = 184. Far away, the left line stays, so it is min(140,
    // 190) = 140.
    const struct {
        const char* what;
        // Below the text above, which ends at 100. 60 pixels lie between the two lines of a column.
        int leftGap, rightGap;
        int leftCount, rightCount, bandTop;
    } cases[] = {
        {"both close", 10, 10, 1, 1, 190},
        {"both apart, at one height", 30, 34, 2, 2, 130},
        {"at two heights", 30, 4, 1, 1, 184},
        {"far away", 40, 10, 2, 1, 140},
    };
    for (const auto& [what, leftGap, rightGap, leftCount, rightCount, bandTop] : cases) {
        SCOPED_TRACE(what);
        const auto makeLines = [&](int left, int top) {
            return MakeLines({{left, top, left + 200, top + 20}, {left, top + 80, left + 200, top + 100}});
        };
        CRequisitesColumns columns{{350, 103, 600, 600},
            {CRequisitesPrint{makeLines(100, 100 + leftGap), {}}, {makeLines(650, 100 + rightGap), {}}},
            {MakeLines({{100, 80, 900, 100}}), {}}};
        SettleFirstLines(columns, page, {});
        EXPECT_EQ(columns.Sides[0].Lines.Size(), leftCount);
        EXPECT_EQ(columns.Sides[1].Lines.Size(), rightCount);
        // Five lines in all, two in each column and one above: what leaves a column must turn up
        // here.
        EXPECT_EQ(columns.Above.Lines.Size(), 5 - leftCount - rightCount);
        EXPECT_TRUE(std::ranges::is_sorted(columns.Above.Lines, ByBottom));
        EXPECT_EQ(columns.Band, CSRect(350, bandTop, 600, 600));
    }
}

TEST_F(CRequisitesColumnsTest, CountRowsOutsideSeals)
{
    // The rule counts as a row too: 1 + 2 + 1 rows of text and the rule make 5. The seal covers
    // the last line and the rule, which leaves 3. A signature over the same place takes nothing
    // away.
    const CBlackSeparator rule({100, 300, 250, 302}, false, CQuality::BestQuality);
    const CRequisitesPrint column{MakeLines({{100, 100, 180, 120}, {190, 109, 250, 129}, // overlap by 11: one row
                                      {100, 140, 180, 160}, {190, 150, 250, 170},        // by 10: two rows
                                      {100, 200, 180, 220}}),
        {&rule}};
    EXPECT_EQ(CountColumnRows(column, {}, textHeight), 5);
    const CSRect lowerPart(90, 190, 300, 310);
    EXPECT_EQ(CountColumnRows(column, {MakeMark(lowerPart)}, textHeight), 3);
    EXPECT_EQ(CountColumnRows(column, {MakeMark(lowerPart, PO_Signature)}, textHeight), 5);
}

TEST_F(CRequisitesColumnsTest, AreSealedBesideTheBand)
{
    // A seal counts when at least half its height lies in the rows of the band. From 250 to 350
    // that is 50 of 100, from 248 to 348 only 48. At least one must count, and each side needs a
    // seal or rows of its own.
    const CSRect band(400, 300, 500, 600);
    const struct {
        const char* what;
        std::vector<CSRect> seals;
        std::array<int, 2> rowsCounts;
        bool areSealed;
    } cases[] = {
        {"half in its rows", {{100, 250, 200, 350}}, {0, 3}, true},
        {"less than half", {{100, 248, 200, 348}}, {2, 3}, false},
        {"nothing on the right", {{100, 300, 200, 400}}, {3, 0}, false},
        {"seals on both sides", {{100, 300, 200, 400}, {600, 300, 700, 400}}, {0, 0}, true},
        {"no seals", {}, {3, 3}, false},
    };
    for (const auto& [what, rects, rowsCounts, areSealed] : cases) {
        SCOPED_TRACE(what);
        CSealsAndSignatures seals;
        for (const CSRect& rect : rects)
            seals.Add(MakeMark(rect));
        EXPECT_EQ(HasSealsBesideBand(band, seals, rowsCounts), areSealed);
    }
}

TEST_F(CRequisitesColumnsTest, AreKnownByTheirLooks)
{
    // The quality must reach 512 without help from seals. Lines of equal width look like a
    // paragraph, and columns that begin 21 pixels apart, more than the text height of 20, don't
    // look like a pair.
    const std::vector<int> uneven{200, 120, 160, 90}, even{200, 200, 200, 200};
    const struct {
        const char* what;
        std::vector<CSRect> left, right;
        bool areRequisites;
    } cases[] = {
        {"uneven lines", makeColumn(100, 300, uneven), makeColumn(600, 300, uneven), true},
        {"printed paragraphs", makeColumn(100, 300, even), makeColumn(600, 300, even), false},
        {"at two heights", makeColumn(100, 300, uneven), makeColumn(600, 321, uneven), false},
        {"a single line", makeColumn(100, 300, uneven), makeColumn(600, 300, {200}), false},
    };
    for (const auto& [what, left, right, areRequisites] : cases) {
        SCOPED_TRACE(what);
        const std::array columns{CRequisitesPrint{MakeLines(left), {}}, CRequisitesPrint{MakeLines(right), {}}};
        EXPECT_EQ(RateRequisitesColumns(page, columns, /*hasSeals*/ false) >= 512, areRequisites);
    }
}

TEST(RequisitesCaptions, StandInTheMiddle)
{
    // The centre of the text is at 500. A row from 439 to 639 has its own at 539, which is still
    // near enough, while 540 isn't. The last two cases differ by one pixel at the left: set in by
    // 62 passes, by 61 doesn't.
    const CSRect text(0, 0, 1000, 100);
    const struct {
        const char* what;
        CSRect row;
        bool isHeading;
    } cases[] = {
        {"centred", {400, 110, 600, 130}, true},
        {"39 pixels off the centre", {439, 110, 639, 130}, true},
        {"40 pixels off", {440, 110, 640, 130}, false},
        {"just set in", {62, 110, 938, 130}, true},
        {"too wide", {61, 110, 938, 130}, false},
    };
    for (const auto& [what, row, isHeading] : cases)
        EXPECT_EQ(IsCentredHeading(row, text), isHeading) << what;
}

}
