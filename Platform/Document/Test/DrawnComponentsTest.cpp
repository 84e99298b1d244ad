#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"

#include <cmath>
#include <gtest/gtest.h>

using namespace Velmora;
using Corvaine::IPageObjects;
using ::Test::CCanvas;

using CRects = std::vector<CSRect>;

// In points, on pages with 4 pixels a point.
static CRects findDrawn(const CPageContent& page)
{
    CRects rects;
    for (const auto& component : *page.DrawnComponents) {
        const CSRect& rect = component->GetRect();
        rects.emplace_back((rect.left + 2) / 4, (rect.top + 2) / 4, (rect.right + 2) / 4, (rect.bottom + 2) / 4);
    }
    return rects;
}

static void drawText(CCanvas& page)
{
    page.DrawColumn(20, 280, 30, 5, 12);
}

TEST(DrawnComponents, Find)
{
    const auto drawCurve = [](CCanvas& page) {
        for (int x = 0; x < 100; ++x)
            page.Fill(60 + x, 190 - x, 62 + x, 192 - x);
    };
    const auto drawBox = [](CCanvas& page, int darkness) { page.Fill(60, 120, 160, 180, darkness); };
    const struct {
        const char* what;
        Image::TImageType type;
        std::function<void(CCanvas&)> draw;
        CRects found;
    } cases[] = {
        {"text alone", Image::IT_BlackWhite, [](CCanvas&) {}, {}},
        {"text has outlines, but they don't count", Image::IT_Gray, [](CCanvas& page) { page.Blur(); }, {}},
        {"a curve with its axes", Image::IT_BlackWhite,
            [&](CCanvas& page) {
                drawCurve(page);
                page.Fill(60, 90, 61, 200);
                page.Fill(50, 191, 200, 192);
            },
            {{50, 90, 200, 200}}},
        {"a grid, and the figures that touch it", Image::IT_BlackWhite,
            [](CCanvas& page) {
                for (int i = 0; i < 4; ++i) {
                    page.Fill(50, 110 + 20 * i, 201, 111 + 20 * i);
                    page.Fill(50 + 50 * i, 110, 51 + 50 * i, 171);
                }
                page.DrawText(60, 130, "1234");
                page.DrawText(110, 150, "5678");
            },
            {{50, 110, 201, 171}}},
        {"an underline without its word", Image::IT_BlackWhite,
            [](CCanvas& page) {
                page.DrawText(60, 130, "Happy pygmies play a trumpet");
                page.Fill(60, 132, 220, 133);
            },
            {{60, 131, 220, 133}}}, // with stubs of the letters that cross it
        {"the edges of the sheet all around it", Image::IT_BlackWhite,
            [](CCanvas& page) { page.DrawFrame(2, 2, 298, 218); }, {}},
        {"specks", Image::IT_BlackWhite, [](CCanvas& page) { page.Fill(60, 120, 61, 121); }, {}},
        {"a dark box", Image::IT_Gray, [&](CCanvas& page) { drawBox(page, 255); }, {{60, 120, 160, 180}}},
        {"a pale box", Image::IT_Gray, [&](CCanvas& page) { drawBox(page, 60); }, {{60, 120, 160, 180}}},
        {"a pale box that text stands on", Image::IT_Gray,
            [&](CCanvas& page) {
                drawBox(page, 60);
                page.DrawText(70, 150, "Bread and butter");
            },
            {{60, 120, 160, 180}}},
        {"grainy paper", Image::IT_Gray, [&](CCanvas& page) { drawBox(page, 255), page.AddNoise(42); },
            {{60, 120, 160, 180}}},
        {"paper that is hardly shaded", Image::IT_Gray, [&](CCanvas& page) { drawBox(page, 20); }, {}},
    };
    for (const auto& [what, type, draw, found] : cases) {
        SCOPED_TRACE(what);
        CCanvas page(300, 220, 288);
        drawText(page);
        draw(page);
        EXPECT_EQ(findDrawn(*IPageObjects::Create(page.GetImage(type))->GetContent()), found);
    }
}

// No ink, but grain or shapes.
TEST(DrawnComponents, PalePictures)
{
    const struct {
        const char* what;
        std::function<double(double wave)> getDarkness;
    } cases[] = {
        {"a photograph", [](double wave) { return 50 + 45 * wave; }},
        {"a map, hardly darker than the paper", [](double wave) { return wave > 0 ? 17 : 0; }},
    };
    for (const auto& [what, getDarkness] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(300, 220, 288);
        drawText(canvas);
        canvas.Paint(60, 100, 260, 200, [&](double x, double y) {
            return static_cast<int>(getDarkness(std::sin(90 * x + 8 * y) * std::cos(50 * y)));
        });
        const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
        CSRect around;
        for (const CSRect& rect : findDrawn(*page->GetContent()))
            around |= rect;
        EXPECT_GE(around.Width() * around.Height(), 0.9 * 200 * 100);
    }
}

// Whatever a page is made from, its drawing is found in its own coordinates.
TEST(DrawnComponents, OnDerivedPages)
{
    CCanvas canvas(300, 220, 288);
    canvas.Fill(60, 120, 160, 121);
    canvas.Fill(60, 120, 61, 180);
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto lowerHalf = Image::CreateRegion({0, 440, 1200, 880}); // from 110 points on
    const auto turned = page->Derive(*lowerHalf, Corvaine::RT_Clockwise, false, false, false);
    EXPECT_EQ(findDrawn(*turned->GetContent()), CRects({{40, 60, 100, 160}}));
}
