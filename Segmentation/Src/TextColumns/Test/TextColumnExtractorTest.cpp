/*
 * Checks the extraction of a whole column from a drawn scan, and how incuts are taken out of its
 * region. The canvas becomes page objects and a context, and the extractor turns these into a
 * column whose members and lines are counted. The last test needs no scan: it places words by hand
 * and compares regions exactly.
 */
#include "TextColumns/TextColumnExtractor.h"

#include "TextColumns/TextColumnRegions.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

namespace {

constexpr int resolution = 144; // 2 pixels a point

// The region of the context is taken from the page objects, so these must be set first.
CDocumentModelContext scan(const CCanvas& canvas)
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    context.Recognizer = new Corvaine::IRecognizer;
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    return context;
}

// Text, a ruled table of 6 rows and 3 columns, and text again.
CCanvas drawTextWithTable()
{
    CCanvas canvas(420, 500, resolution);
    canvas.DrawColumn(50, 370, 50, 10, 12);
    // Seven rules enclose six rows, from 190 to 310. Those across end at 371 and those down at
    // 311, one pixel past the last rule, so that the corners close.
    for (int row = 0; row <= 6; ++row)
        canvas.Fill(50, 190 + 20 * row, 371, 191 + 20 * row);
    for (const int x : {50, 150, 260, 370})
        canvas.Fill(x, 190, x + 1, 311);
    for (int row = 0; row < 6; ++row) {
        for (const int x : {56, 156, 266})
            canvas.DrawText(x, 204 + 20 * row, x == 56 ? "Item no" : std::to_string(1234 + 17 * row * x));
    }
    canvas.DrawColumn(50, 370, 340, 10, 12);
    return canvas;
}

Vtl::CArray<TDocumentModelObjectType> getTypes(const CTextColumnDocumentModelObject& column)
{
    Vtl::CArray<TDocumentModelObjectType> types;
    for (const auto& object : column.GetObjects())
        types.Add(object->GetType());
    return types;
}

}

TEST(TextColumnExtractor, MembersFromTopToBottom)
{
    const CDocumentModelContext context = scan(drawTextWithTable());
    CTextColumnExtractor extractor(context, context.GetRegion(), CTextColumnExtractorOptions::FromContext(context));
    const auto column = extractor.Extract();
    ASSERT_NE(column, nullptr);
    const Vtl::CArray<TDocumentModelObjectType> expected{DMOT_Paragraph, DMOT_Table, DMOT_Paragraph};
    EXPECT_EQ(getTypes(*column), expected);
    // These are the ten lines above the table and the ten below; the text in its cells does not
    // count.
    EXPECT_EQ(column->CollectLines().Lines.Size(), 20);
    EXPECT_EQ(column->GetRegion(), context.GetRegion());

    // The same table is no member because it was found, but because it is known.
    const auto& table = *Vtl::CheckedCast<CTableDocumentModelObject>(&*column->GetObjects()[1]);
    // Without the options from the context, the table can only come from the given ones.
    CTextColumnExtractor textExtractor(context, context.GetRegion());
    textExtractor.SetGivenTables({table.GetTable()});
    EXPECT_EQ(getTypes(*textExtractor.Extract()), expected);
}

TEST(TextColumnExtractor, IncutsAreNoPartOfTheColumn)
{
    CCanvas canvas(420, 400, resolution);
    // Lines are 12 apart, so six from 50 lead to 122 and eight more to 218. The bold block stands
    // beside the middle part, whose lines are shortened to make room for it.
    canvas.DrawColumn(50, 370, 50, 6, 12);
    canvas.DrawColumn(170, 370, 122, 8, 12);
    canvas.DrawColumn(50, 150, 122, 8, 12, {.IsBold = true});
    canvas.DrawColumn(50, 370, 218, 10, 12);
    const CDocumentModelContext context = scan(canvas);
    const CTextColumnExtractor extractor(context, context.GetRegion());

    // Rectangles are in the scale of the page, which is larger than that of the canvas: the block
    // at 50 to 150 lies within 90 to 320 here.
    const CTextColumnIncut incut{.Rect = {90, 227, 320, 418}, .Side = TIncutSide::Left};
    const CTextColumnIncut below{.Rect = {90, 700, 320, 750}};
    CTextColumnIncuts incuts{below, incut};
    const auto column = extractor.Extract(incuts);
    ASSERT_NE(column, nullptr);
    // Six, eight and ten lines of the column, without the eight of the incut.
    EXPECT_EQ(column->CollectLines().Lines.Size(), 24);
    // Both intervals are kept, in order, although the incut below the text is struck from the
    // list.
    EXPECT_EQ(column->GetLeftIncutIntervals(), (CIntervals{{227, 418}, {700, 750}}));
    ASSERT_EQ(incuts.Size(), 1) << "below the column there is none";
    EXPECT_EQ(incuts[0].Rect, incut.Rect);
    // The area left of the incut is gone too, down from column 0, because it stands at the left
    // side.
    EXPECT_FALSE(column->GetRegion()->IntersectsRect({0, 240, 300, 400}));

    CTextColumnIncuts whole{{.Rect = GetRegionRect(*context.GetRegion())}};
    // An incut that covers the whole region leaves no column, and the list stays as it was.
    EXPECT_EQ(extractor.Extract(whole), nullptr);
    EXPECT_EQ(whole.Size(), 1);
}

TEST(TextColumnRegions, IncutsAreDrawnInToTheirContents)
{
    ::Test::CPlacedPage page;
    page.AddWord({120, 210, 200, 230});
    page.AddWord({150, 350, 281, 381});
    // If this word counted, the incut would have to reach left beyond 100 and below 400.
    page.AddWord({90, 390, 200, 410}); // reaches out
    const Vtl::CPtr<const Image::IRegion> region = Image::CreateRegion({50, 50, 600, 500});
    // The two words inside span 120 to 281 and 210 to 381. A margin of 10 at the sides and below
    // and of 5 above gives 110, 205, 291 and 391. At the left or right the cut goes on to the edge
    // of the region, 50 or 600, so that no narrow strip of the column stays beside the incut.
    const struct {
        const char* what;
        TIncutSide side;
        CSRect taken;
    } cases[] = {
        {"between lines", TIncutSide::None, {110, 205, 291, 391}},
        {"at the left", TIncutSide::Left, {50, 205, 291, 391}},
        {"at the right", TIncutSide::Right, {110, 205, 600, 391}},
    };
    for (const auto& [what, side, taken] : cases) {
        SCOPED_TRACE(what);
        const CTextColumnIncuts incuts{{.Rect = {100, 200, 300, 400}, .Side = side}};
        const CRegionPtr expected = region->Clone();
        expected->SubtractRect(taken);
        EXPECT_TRUE(GetColumnRegion(region, incuts, *page.Content)->IsEqualTo(*expected));
    }
}
