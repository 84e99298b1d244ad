/*
 * Draws pages with a column of text and dark bands along their edges, and checks which rectangle
 * is taken for the sheet of paper. Drawing is done in points while the search works on the pixels
 * of the scan, so its result is converted back before the two are compared. Each case gets a new
 * canvas: text first, then the bands, then noise. The last test runs the whole page analysis on
 * such a scan and traces a word back to its place in the source.
 */
#include "Platform/Document/Src/PageObjects/Sheet.h"
#include "Platform/Document/PageObjects.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;

static constexpr int width = 300, height = 400, resolution = 150;

// The rectangle around the sheet in points, rounded; empty: the scan shows nothing else.
static Vtl::CRect findSheet(const CCanvas& scan, Image::TImageType type)
{
    const auto sheet = PageObjects::FindSheet(scan.GetImage(type));
    if (!sheet)
        return {};
    // Half the divisor is added to round to the nearest point. A band of 20 points ends between
    // pixels 41 and 42; for 41, (2952 + 75) / 150 gives 20, where plain division would give 19.
    const auto toPoints = [](int pixels) { return (pixels * 72 + resolution / 2) / resolution; };
    const Vtl::CRect rect = sheet->GetBoundingRect();
    return {toPoints(rect.left), toPoints(rect.top), toPoints(rect.right), toPoints(rect.bottom)};
}

static void fillTop(CCanvas& scan)
{
    scan.Fill(0, 0, width, 15, 180);
}

static void fillAround(CCanvas& scan, const Vtl::CRect& sheet, int darkness)
{
    scan.Fill(0, 0, sheet.left, height, darkness);
    scan.Fill(0, 0, width, sheet.top, darkness);
    scan.Fill(sheet.right, 0, width, height, darkness);
    scan.Fill(0, sheet.bottom, width, height, darkness);
}

TEST(Sheet, Find)
{
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw; // around a column of text
        Vtl::CRect sheet;
        bool isDrawn = false; // and not scanned
    } cases[] = {
        {"a page", [](CCanvas&) {}, {}},
        {"the lid around it",
            [](CCanvas& scan) {
                fillAround(scan, {20, 15, 280, 390}, 180);
            },
            {20, 15, 280, 390}},
        {"a gray one, drawn",
            [](CCanvas& scan) {
                fillAround(scan, {20, 20, 280, 380}, 100);
            },
            {20, 20, 280, 380}, true},
        {"on one side", [](CCanvas& scan) { scan.Fill(0, 0, 20, height, 180); }, {}},
        {"on two", [](CCanvas& scan) { fillTop(scan), scan.Fill(0, 0, 20, height, 180); }, {20, 15, width, height}},
        {"bands, drawn there", [](CCanvas& scan) { fillTop(scan), scan.Fill(0, 0, 20, height, 180); }, {}, true},
        {"it lies askew",
            [](CCanvas& scan) {
                // The band narrows from 20 points at the top to almost nothing at the bottom, so
                // no upright line bounds it. The left side is therefore expected to stay at 0, and
                // just the top band is cut off.
                for (int y = 0; y < height; ++y)
                    scan.Fill(0, y, 20 - y / 20., y + 1, 180);
                fillTop(scan);
            },
            {0, 15, width, height}},
        {"a dark margin with its number",
            [](CCanvas& scan) {
                scan.Fill(0, 0, 20, height, 180);
                scan.DrawText(4, 200, "17", {.Darkness = 0});
                fillTop(scan);
            },
            {}},
        {"a picture that runs off the page", [](CCanvas& scan) { fillTop(scan), scan.Fill(0, 100, 30, 350, 180); }, {}},
        {"and one along the whole side",
            [](CCanvas& scan) {
                // Two steps in three have darkness 200 and one has 120, about 173 on average. That
                // is close to the 180 of a band, so it's the uneven tone that tells the picture
                // from a lid.
                scan.Paint(
                    0, 0, 30, height, [](double, double y) { return static_cast<int>(40 * y) % 3 == 0 ? 120 : 200; });
                fillTop(scan);
            },
            {}},
    };
    for (const auto& [what, draw, sheet, isDrawn] : cases) {
        SCOPED_TRACE(what);
        CCanvas scan(width, height, resolution);
        scan.DrawColumn(50, 250, 60, 20, 14);
        draw(scan);
        // Noise comes after the bands so that they get it as well. The same two bands give a sheet
        // with noise and none without it.
        if (!isDrawn)
            scan.AddNoise(6);
        for (const Image::TImageType type : {Image::IT_Gray, Image::IT_BlackWhite}) {
            if (isDrawn && type == Image::IT_BlackWhite)
                continue; // black is black
            SCOPED_TRACE(type == Image::IT_Gray ? "gray" : "black-and-white");
            const Vtl::CRect found = findSheet(scan, type);
            constexpr int shadow = 4;
            EXPECT_NEAR(found.left, sheet.left, shadow);
            EXPECT_NEAR(found.top, sheet.top, shadow);
            EXPECT_NEAR(found.right, sheet.right, shadow);
            EXPECT_NEAR(found.bottom, sheet.bottom, shadow);
        }
    }
}

TEST(Sheet, ThePageEndsWhereItDoes)
{
    CCanvas scan(width, height, resolution);
    scan.DrawColumn(50, 250, 60, 20, 14);
    fillTop(scan);
    scan.Fill(0, 0, 20, height, 180);
    scan.AddNoise(6);
    const auto page = Corvaine::IPageObjects::Create(scan.GetImage(Image::IT_Gray), {.ShouldDeskew = true});
    const CPageContent& content = *page->GetContent();
    EXPECT_TRUE(content.GradientSeparators[true]->IsEmpty());
    ASSERT_FALSE(content.WordFragments->IsEmpty());
    Vtl::CRect word = (*content.WordFragments)[0]->GetRect();
    page->ConvertToSource(word);
    // 50 points are pixel 104 of the scan. The left band ends near pixel 42, so a place still
    // counted from the edge of the sheet would be about 62 and miss by far.
    EXPECT_NEAR(word.left, 50 * resolution / 72, 3);
}
