/*
 * Checks how a table of contents rates and measures itself from its entries, plain lines and
 * separators. A small writer lays out rows from top to bottom and adds them to the table, which
 * then needs an Update with the analysed region before its measures can be read. Update sorts the
 * contents and derives the quality, rectangle, alignment, line height, gap and region. Adding
 * something or setting a caption makes them stale until the next Update. The expected qualities
 * are out of 1024, and the names of the cases give the factors they come from.
 */
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

#include "Text/Test/TextLines.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <functional>

using namespace Velmora;
using namespace Test;
using Vtl::CArray;

namespace {

using CEntry = CTableOfContentsDocumentModelObject::CEntry;

// Fills a table row by row: lines of the best quality, 10 pixels high and 10 apart.
class CTableWriter {
public:
    const Vtl::CPtr<Corvaine::IPageObjects> Page = CreateBlankPage();
    const Vtl::CPtr<CTableOfContentsDocumentModelObject> Table = CTableOfContentsDocumentModelObject::Create(Page);

    // Words of the title and the number are given by their columns.
    CTableWriter& Entries(int count, TSeparatorVariantKind leader, const CArray<CSInterval>& title = {{0, 200}},
        CSInterval number = {380, 400})
    {
        // The leader fills the space between the last word of the title and the number, so moving
        // the number changes its length too.
        for (int i = 0; i < count; ++i, top += 20)
            Table->AddEntry({makeLine(title), makeLine({number}), makeRule(leader, {title.back().end, number.start})});
        return *this;
    }
    CTableWriter& Lines(int count, CSInterval columns = {0, 200})
    {
        for (int i = 0; i < count; ++i, top += 20)
            Table->AddLine(makeLine({columns}));
        return *this;
    }
    // Unlike the rows, separators don't move the writer down: two of them in a row get the same
    // rectangle.
    CTableWriter& Separators(int count)
    {
        for (int i = 0; i < count; ++i)
            Table->AddSeparator(makeRule(SVK_Dotted, {50, 100}));
        return *this;
    }
    void Update() { Table->Update(*Image::CreateRegion({0, 0, 1000, 1000})); }

private:
    Vtl::CPtr<CLineDocumentModelObject> makeLine(const CArray<CSInterval>& words) const
    {
        CArray<CSRect> rects;
        for (const CSInterval word : words)
            rects.Add({word.start, top, word.end, top + 10});
        const auto line = MakeLineOfWords(*Page, rects);
        // Lines of the best quality cost the table nothing, so the expected numbers depend on the
        // layout alone.
        line->SetQuality(CQuality::BestQuality);
        return line;
    }
    // The rule takes the lowest 2 of the 10 pixels of a row. A kind other than dotted or black
    // gives an empty variant, which is an entry without a leader.
    CSeparatorVariant makeRule(TSeparatorVariantKind kind, CSInterval columns)
    {
        const CSRect rect(columns.start, top + 8, columns.end, top + 10);
        return kind == SVK_Dotted  ? keep(new CDottedSeparator(rect, false, CQuality::BestQuality))
               : kind == SVK_Black ? keep(new CBlackSeparator(rect, false, CQuality::BestQuality))
                                   : CSeparatorVariant();
    }
    // The table gets a plain pointer, so the writer holds on to the rule for as long as it lives.
    CSeparatorVariant keep(const auto* rule)
    {
        rules.Add(rule);
        return rule;
    }

    CArray<Vtl::CPtr<const CSeparator>> rules;
    int top = 100;
};

}

// The ninth is added after the other factors. One leader in nine gives 2/3 of 1024, about 683, and
// a ninth of the missing 341 makes it 720. Lines between the entries give 1024 * 15/16 * 3/4 =
// 720, and 304/9 more makes 753. Entries without leaders get no such addition: four of them have
// 768 * 5/6, which rounding down on the way turns into 639.
TEST(TableOfContents, Quality)
{
    using W = CTableWriter;
    // With leaders, perfect alignment adds a ninth of what is missing.
    const struct {
        const char* what;
        std::function<void(W&)> write;
        int quality;
    } cases[] = {
        {"no entries", [](W& w) { w.Lines(3); }, 0},
        {"leaders in four of nine", [](W& w) { w.Entries(4, SVK_Dotted).Entries(5, SVK_None); }, 1024},
        {"in one of nine: 2/3", [](W& w) { w.Entries(1, SVK_Dotted).Entries(8, SVK_None); }, 720},
        {"no leaders: 3/4", [](W& w) { w.Entries(5, SVK_None); }, 768},
        {"four such entries: 5/6 of it", [](W& w) { w.Entries(4, SVK_None); }, 639},
        {"three are too few", [](W& w) { w.Entries(3, SVK_None); }, 0},
        {"one with a leader just does", [](W& w) { w.Entries(1, SVK_Dotted); }, 512},
        {"columns of one width",
            [](W& w) {
                w.Entries(6, SVK_Dotted, {{0, 20}});
            },
            0},
        {"numbers on the left of dots",
            [](W& w) {
                // The second column is 200 pixels wide and the first only 20. Dotted leaders make
                // up for that, while the black rules of the next case don't.
                w.Entries(6, SVK_Dotted, {{0, 20}}, {200, 400});
            },
            1024},
        {"on the left of a rule",
            [](W& w) {
                w.Entries(6, SVK_Black, {{0, 20}}, {200, 400});
            },
            0},
        {"a stray number doesn't widen its column",
            [](W& w) {
                w.Entries(8, SVK_Dotted).Entries(1, SVK_Dotted, {{0, 200}}, {220, 240});
            },
            1024},
        {"dots inside one line of eight", [](W& w) { w.Entries(8, SVK_Dotted).Separators(1); }, 1024},
        {"inside two", [](W& w) { w.Entries(8, SVK_Dotted).Separators(2); }, 0},
        {"six lines before the entries: 15/16", [](W& w) { w.Lines(6).Entries(12, SVK_Dotted); }, 967},
        {"between two of them: 3/4 of that", [](W& w) { w.Entries(6, SVK_Dotted).Lines(6).Entries(6, SVK_Dotted); },
            753},
        {"a line beside the entries: 47/48 and 15/16",
            [](W& w) {
                w.Entries(6, SVK_Dotted).Lines(1, {400, 450});
            },
            948},
        {"a line that sticks out by 500 of 399 pixels: 47/48 and 845",
            [](W& w) {
                w.Entries(6, SVK_Dotted, {{500, 700}}, {880, 900}).Lines(1, {0, 700});
            },
            848},
        {"indented titles cost nothing",
            [](W& w) {
                w.Entries(3, SVK_Dotted).Entries(3, SVK_Dotted, {{100, 200}});
            },
            1024},
        {"three staggered lines: 15/16, and they are a fifth of the alignment with 832",
            [](W& w) {
                w.Entries(6, SVK_Dotted).Lines(1, {0, 100}).Lines(1, {150, 200}).Lines(1, {50, 200});
            },
            962},
        {"a long number: 942 for its column, 1004 for the lines, 3/4, 1006 for itself",
            [](W& w) {
                w.Entries(5, SVK_None).Entries(1, SVK_None, {{0, 200}}, {340, 400});
            },
            679},
        {"one wide gap in each title: 997 for the lines, 3/4",
            [](W& w) {
                w.Entries(6, SVK_None, {{0, 50}, {80, 200}});
            },
            747},
        {"two: 967 more for each title",
            [](W& w) {
                w.Entries(6, SVK_None, {{0, 50}, {80, 130}, {160, 200}});
            },
            528},
        {"hardly wider than a line is high",
            [](W& w) {
                w.Entries(6, SVK_None, {{0, 7}}, {8, 11});
            },
            768},
    };
    for (const auto& [what, write, quality] : cases) {
        SCOPED_TRACE(what);
        // Each case needs a new writer, since the quality depends on everything added to a table.
        CTableWriter writer;
        write(writer);
        writer.Update();
        EXPECT_EQ(writer.Table->GetQuality(), quality);
    }
}

// Even a table without rows can be updated; it then reports an undefined alignment and -1 for both
// measures.
TEST(TableOfContents, OrdersAndMeasuresItsRows)
{
    CTableWriter writer;
    auto& table = *writer.Table;
    writer.Update();
    EXPECT_EQ(table.GetAlignment(), TA_Undefined);
    EXPECT_EQ(table.GetLineHeight(), -1);
    EXPECT_EQ(table.GetInterlineGap(), -1);

    // Rows 0..8, 15..29, 27..39 and 42..62: the second and the third overlap, which is no gap.
    const CLineObjects lines = MakeLines(*writer.Page, {{10, 15, 200, 27}, {380, 17, 400, 29}, {10, 42, 200, 60},
                                                           {380, 44, 400, 62}, {0, 0, 90, 8}, {10, 27, 90, 39}});
    const CDottedSeparator leader({200, 62, 380, 65}, false, CQuality::BestQuality);
    // Entries and lines are added from the bottom up to show that Update sorts them. The expected
    // order has the entries first, each title before its number, and the plain lines after them,
    // although one of those lies at the very top.
    table.AddEntry({lines[2], lines[3], &leader});
    table.AddEntry({lines[0], lines[1]});
    table.AddLine(lines[5]);
    table.AddLine(lines[4]);
    writer.Update();

    EXPECT_EQ(table.GetContents().CollectLines(), lines);
    // The leader belongs to the rectangle: the last line ends at 62, the dots at 65.
    EXPECT_EQ(table.GetRect(), CSRect(0, 0, 400, 65));
    EXPECT_EQ(table.GetAlignment(), TA_LeftAndRight);
    // The rows are 8, 14, 12 and 20 high and the gaps are 7 and 3. The results, 14 and 7, are the
    // upper of the two middle values in both cases.
    EXPECT_EQ(table.GetLineHeight(), 14);
    EXPECT_EQ(table.GetInterlineGap(), 7);
}

// The entries take the rows from 100 to 130 and the plain lines those from 140 to 170. With
// everything analysed, the region is the full rectangle, including the space to the right of the
// shorter lines.
TEST(TableOfContents, RegionGoesAroundWhatIsNotAnalyzed)
{
    CTableWriter writer;
    writer.Entries(2, SVK_None).Lines(2);
    writer.Update();
    EXPECT_EQ(GetRegionSRects(*writer.Table->GetContents().Region), (CArray<CSRect>{{0, 100, 400, 170}}));

    const auto analyzed = Image::CreateRegion({0, 0, 1000, 1000});
    // The cut touches only the rows of the plain lines. From row 140 on the region falls back to
    // their width of 200, while the entries above keep the full 400.
    analyzed->SubtractRect({300, 140, 400, 200});
    writer.Table->Update(*analyzed);
    EXPECT_EQ(
        GetRegionSRects(*writer.Table->GetContents().Region), (CArray<CSRect>{{0, 100, 400, 140}, {0, 140, 200, 170}}));

    // No band joins lines that share their rows.
    analyzed->SubtractRect({250, 100, 300, 110});
    writer.Table->Update(*analyzed);
    EXPECT_FALSE(writer.Table->GetContents().Region->ContainsRect({250, 100, 300, 110}));
}

// The caption reaches up to row 50 and right to 450, which the table takes over and its contents
// don't. Without it the rectangle has to shrink again, so Update must compute it afresh instead of
// growing the old one.
TEST(TableOfContents, CaptionsWidenItsRectangleButNotItsContents)
{
    CTableWriter writer;
    auto& table = *writer.Table;
    writer.Entries(2, SVK_Dotted);
    table.SetCaption(CCaption(MakeParagraph(MakeLines(*writer.Page, {{100, 50, 450, 70}}))), CS_Above);
    writer.Update();
    EXPECT_EQ(table.GetRect(), CSRect(0, 50, 450, 130));
    EXPECT_EQ(table.GetContents().Rect, CSRect(0, 100, 400, 130));

    table.SetCaption(std::nullopt, CS_Above);
    writer.Update();
    EXPECT_EQ(table.GetRect(), table.GetContents().Rect);
}

// The changes pile up on one table, and each follows an Update, so the error can only come from
// the latest change. Setting no caption where there was none counts as a change as well. Setting
// the quality doesn't: the line height can still be read afterwards.
TEST(TableOfContents, EachChangeMakesItsMeasuresStale)
{
    CTableWriter writer;
    const std::function<void()> changes[] = {[&] { writer.Entries(1, SVK_None); }, [&] { writer.Lines(1); },
        [&] { writer.Separators(1); }, [&] { writer.Table->SetCaption(std::nullopt, CS_Below); }};
    for (const auto& change : changes) {
        change();
        EXPECT_EQ(ThrownError([&] { writer.Table->GetLineHeight(); }), "InternalError");
        writer.Update();
        writer.Table->SetQuality(CQuality(600));
        EXPECT_EQ(writer.Table->GetLineHeight(), 10);
    }
}

// The title is horizontal and upright, and the number differs from it in one flag at a time. A
// vertical number is refused when the entry is built; with an inverted one the check also asks the
// entry for its direction, so the error may come from either step.
TEST(TableOfContents, EntriesRefuseLinesThatDoNotGoTogether)
{
    const auto page = CreateBlankPage();
    const auto title = MakeLineOfWords(*page, {{0, 0, 200, 10}});
    const auto number = [&](CLineFlags flags) { return MakeLineOfWords(*page, {{380, 0, 400, 10}}, flags); };
    EXPECT_EQ(ThrownError([&] { CEntry(title, number({.IsVertical = true})); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { CEntry(title, number({.IsInverted = true})).IsInverted(); }), "InternalError");
}
