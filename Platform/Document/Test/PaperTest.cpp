#include "Platform/Document/Src/PageObjects/Paper.h"
#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CCanvas;

template<class TChange>
static void changeTones(const Vtl::CPtr<Image::IImage>& gray, const TChange& change)
{
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(gray->GetWriter());
    for (int y = 0; y < gray->GetHeight(); ++y) {
        unsigned char* const row = writer->GetWritableRow(y);
        std::transform(row, row + gray->GetWidth(), row, change);
    }
}

static void drawTintedRows(CCanvas& canvas)
{
    for (int y = 30; y < 150; y += 60)
        canvas.Fill(20, y, 380, y + 30, 12);
    for (int y = 20; y < 180; y += 15)
        canvas.DrawText(30, y, "Receivables, net");
}

TEST(Paper, TintsOnGrayPaper)
{
    CCanvas canvas(400, 200, 300);
    drawTintedRows(canvas);
    const auto countEdges = [](const Vtl::CPtr<Image::IImage>& image) {
        const auto page = Corvaine::IPageObjects::Create(image);
        return page->GetContent()->GradientSeparators[1]->Size();
    };
    const auto page = canvas.GetImage(Image::IT_Gray);
    EXPECT_EQ(countEdges(page), 4);
    changeTones(page, [](int tone) { return static_cast<unsigned char>(60 + tone * 145 / 255); });
    EXPECT_EQ(countEdges(page), 4);
}

// A pale tint gets the tone that it has on white paper, from the lightest corner to the darkest.
TEST(Paper, UnevenLight)
{
    constexpr int fill = 34, tolerance = 3;
    const Vtl::CRect box(40, 60, 360, 120);
    CCanvas canvas(400, 200, 72);
    canvas.Fill(40, 138, 360, 142);
    canvas.Fill(box.left, box.top, box.right, box.bottom, fill);
    const auto page = canvas.GetImage(Image::IT_Gray);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(page->GetWriter());
    for (int y = 0; y < page->GetHeight(); ++y) {
        unsigned char* const row = writer->GetWritableRow(y);
        for (int x = 0; x < page->GetWidth(); ++x) {
            const int paper = 45 + x / 20 + y / 20;
            row[x] = static_cast<unsigned char>(paper + row[x] * (205 - paper) / 255);
        }
    }

    const auto white = PageObjects::WhitenPaper(page, *page);
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(white->GetReader());
    for (const int x : {box.left + 1, box.right - 2}) {
        SCOPED_TRACE(x);
        for (const int y : {box.top, box.bottom - 1}) {
            EXPECT_NEAR(reader->GetRow(y)[x], fill, tolerance);
            EXPECT_NEAR(reader->GetRow(y == box.top ? y - 1 : y + 1)[x], 0, tolerance);
        }
    }
}

TEST(Paper, PagesThatStay)
{
    CCanvas canvas(400, 200, 100);
    drawTintedRows(canvas);
    const struct {
        const char* Name;
        unsigned char (*Change)(int tone);
    } cases[] = {{"white paper", [](int tone) { return static_cast<unsigned char>(tone); }},
        {"light on dark", [](int tone) { return static_cast<unsigned char>(255 - tone); }},
        {"few grays", [](int tone) { return static_cast<unsigned char>(60 + tone / 32 * 20); }}};
    for (const auto& [name, change] : cases) {
        SCOPED_TRACE(name);
        const auto page = canvas.GetImage(Image::IT_Gray);
        changeTones(page, change);
        EXPECT_EQ(PageObjects::WhitenPaper(page, *page), page);
    }
}
