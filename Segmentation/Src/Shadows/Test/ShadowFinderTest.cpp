/*
 * Runs the search for shadows on pages of ten lines to which each row adds dirt, foreign text or
 * something worth keeping, and checks the rectangle, the region and the state of each word in the
 * result. A second test leaves out the search and sets the states by hand, to check how
 * CutRegionBesideText cuts where text and shadow interlock. In both, the page has to be complete
 * before the context is made, because the context lends what the page holds at that time.
 */
#include "Shadows/Finder/ShadowFinder.h"

#include "Shadows/Finder/RegionCut.h"
#include "Shadows/Test/MadeSearch.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::CMadeSearch;

TEST(ShadowFinder, CutsOffNoiseButNoText)
{
    const CSRect text = CMadeSearch::Text;
    const struct {
        const char* what;
        void (*change)(CMadeSearch& page);
        // The rectangle grows from the text just as far as what is kept demands, so each row shows
        // which side had to move.
        CSRect kept;
    } cases[] = {
        {"only text", [](CMadeSearch&) {}, text},
        {"specks along the right edge",
            [](CMadeSearch& page) {
                // Forty specks of 10 x 10 pixels, with text quality 0.
                for (int y = 0; y < 600; y += 15)
                    page.Add({950, y, 960, y + 10}, 0);
            },
            text},
        {"a dark edge on the left",
            [](CMadeSearch& page) {
                page.Add({0, 0, 60, 600}, 0);
            },
            text},
        {"a dark edge above",
            [](CMadeSearch& page) {
                page.Add({0, 0, 1000, 40}, 0);
            },
            text},
        {"the next page, whose text is as good",
            [](CMadeSearch& page) {
                // These lines are as good as the page's own and stand beside them. What makes them
                // shadow is the rectangle in CutRects; compare the note at column 850, which has
                // none and stays.
                for (int y = 100; y < 390; y += 30)
                    page.AddTextLine({900, y, 1000, y + 20});
                page.CutRects = {{900, 0, 1000, 600}};
            },
            text},
        {"a page number",
            [](CMadeSearch& page) {
                // 170 pixels below the last line, yet the rectangle goes down to 580 to take it
                // in.
                page.AddTextLine({480, 560, 520, 580});
            },
            {200, 100, 800, 580}},
        {"a page number above specks",
            [](CMadeSearch& page) {
                page.AddTextLine({480, 500, 520, 520});
                // The specks start 65 pixels below the number, so the cut has to fall between the
                // two.
                for (int x = 0; x < 1000; x += 15)
                    page.Add({x, 585, x + 10, 595}, 0);
            },
            {200, 100, 800, 520}},
        {"a table's first and last rule",
            [](CMadeSearch& page) {
                // The rules lie 13 pixels above and 10 pixels below the text, and the rectangle
                // includes their full thickness.
                page.AddRule({200, 85, 800, 87});
                page.AddRule({200, 400, 800, 402});
            },
            {200, 85, 800, 402}},
        {"a chapter's number, which is no word",
            [](CMadeSearch& page) {
                const auto ink = CMadeSearch::SolidInk({480, 20, 510, 60});
                // 400 of 30 x 40 = 1,200 pixels are black, a third, as in a digit. The solid blot
                // in the same place is cut off.
                ink->BlackPixels = 400;
                page.Add({480, 20, 510, 60}, 0)->RasterInfo = ink;
            },
            {200, 20, 800, 390}},
        {"the same, and a dark edge around the corner",
            [](CMadeSearch& page) {
                const auto ink = CMadeSearch::SolidInk({480, 20, 510, 60});
                ink->BlackPixels = 400;
                page.Add({480, 20, 510, 60}, 0)->RasterInfo = ink;
                // The edge is L-shaped, so its bounding rectangle is the whole page with the text
                // in it. Only its own region shows that the number and the text are free of it.
                const CRegionPtr edge = Image::CreateRegion({0, 0, 30, 600});
                edge->UniteWith(*Image::CreateRegion({0, 570, 1000, 600}));
                page.Add({0, 0, 1000, 600}, 0)->OwnRegion = edge;
            },
            {200, 20, 800, 390}},
        {"a blot in its place",
            [](CMadeSearch& page) {
                page.AddSolid({480, 20, 510, 60}, 0, 0);
            },
            text},
        {"a seal at the foot of the page",
            [](CMadeSearch& page) {
                // Solid like the blot, but 70 x 70 pixels and 50 below the text, and it stays.
                page.AddSolid({500, 440, 570, 510}, 0, 0);
            },
            {200, 100, 800, 510}},
        {"line numbers",
            [](CMadeSearch& page) {
                // Level with the fifth line, whose top is 100 + 4 * 30 = 220, and 60 pixels to the
                // left of it.
                page.AddTextLine({120, 220, 140, 240});
            },
            {120, 100, 800, 390}},
        {"a note beside a dark edge",
            [](CMadeSearch& page) {
                // The note ends 40 pixels before the dark edge, so that the cut can go between
                // them.
                page.AddTextLine({850, 200, 930, 220});
                page.Add({970, 0, 1000, 600}, 0);
            },
            {200, 100, 930, 390}},
        {"nothing is sure: all of it stays", [](CMadeSearch& page) { page.KeptRects = {}; }, {0, 0, 1000, 600}},
    };
    for (const auto& [what, change, kept] : cases) {
        SCOPED_TRACE(what);
        CMadeSearch page;
        change(page);
        const auto objects = page.Create();
        const auto result = CShadowFinder(*page.Region, *objects).Find(page.MakeContext());
        ASSERT_TRUE(result);
        EXPECT_EQ(result->KeptRect, kept);
        EXPECT_TRUE(result->KeptRegion->ContainsRect(kept));
        // A word is content exactly if it lies wholly in the kept rectangle. A word without a
        // state makes at() throw, so none can be left out unnoticed.
        for (const auto& word : *page.Content->WordFragments) {
            EXPECT_EQ(result->ObjectStates.at(word) == TShadowObjectStatus::Content, Contains(kept, word->GetRect()))
                << word->GetRect();
        }
    }
}

// The next page's text stands beside the upper lines, where the page's own lines are indented.
TEST(ShadowFinder, CutsAlongTextThatInterlocksWithShadow)
{
    for (const TSide side : {S_Left, S_Right}) {
        SCOPED_TRACE(side);
        // Mirrors a rectangle across the page for the right side. Left and right change places,
        // otherwise the rectangle would be inside out: 200 to 700 becomes 300 to 800.
        const auto place = [side](const CSRect& rect) {
            return side == S_Left ? rect : CSRect(1000 - rect.right, rect.top, 1000 - rect.left, rect.bottom);
        };
        CMadeSearch page;
        // Takes out the words that the constructor placed, which would lie across the new lines.
        page.Content->WordFragments = new CWordFragments;
        Vtl::CArray<CSRect> text, shadow;
        for (int top = 100; top < 500; top += 40) {
            // The upper five lines start at 350 beside shadow up to 300, the lower five at 200
            // beside shadow up to 150. No straight vertical cut separates them: one at 200 would
            // leave in 100 pixels of the upper shadow.
            const bool isIndented = top < 300;
            text.Add(place({isIndented ? 350 : 200, top, 700, top + 20}));
            shadow.Add(place({0, top, isIndented ? 300 : 150, top + 20}));
        }
        for (const CSRect& rect : text)
            page.AddTextLine(rect);
        for (const CSRect& rect : shadow)
            page.AddTextLine(rect);
        page.KeptRects = {place({350, 100, 700, 480}), place({200, 300, 700, 480})};

        const CShadowSearchContext context = page.MakeContext();
        CShadowSearch search(context);
        // This rectangle still contains the ends of the upper shadow lines, so the region has to
        // be cut more finely than along its side.
        search.KeptRect = place({200, 100, 700, 480});
        for (CJudgedObject& object : search.Objects) {
            // Objects are recognized by their rectangles; whatever isn't one of the text lines is
            // shadow.
            object.Status = std::ranges::find(text, object.Rect) != text.end() ? TShadowObjectStatus::Content
                                                                               : TShadowObjectStatus::Shadow;
        }
        const auto region = CutRegionBesideText(search, *page.Region, *page.Content, side, page.Content->GetPageRect());
        for (const CSRect& rect : text)
            EXPECT_TRUE(region->ContainsRect(rect)) << rect;
        for (const CSRect& rect : shadow)
            EXPECT_FALSE(region->IntersectsRect(rect)) << rect;
    }
}
