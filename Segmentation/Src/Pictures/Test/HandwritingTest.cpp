/*
 * Checks that handwriting, signatures and seals are told from print. The first tests draw whole
 * pages in points and let the page be analysed from its image; the last two put fragments of known
 * size and quality on a page and call the tools directly, in pixels. Results are in pixels
 * everywhere, so the drawn tests compare them through toPixels and isAt.
 */
#include "Pictures/Handwriting/HandwrittenMarksExtractor.h"
#include "Pictures/Handwriting/SealsAndSignaturesTools.h"
#include "Pictures/Handwriting/SignatureFinder.h"
#include "Pictures/Test/DrawnInk.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::DrawHandwriting;
using CRects = std::vector<CSRect>;

// The factor 4 in toPixels comes from 288 / 72, and the text height of 36 pixels in the tests is 9
// points. They have to change along with this value.
static constexpr int resolution = 288; // 4 pixels a point

static CSRect toPixels(const CSRect& points)
{
    return {4 * points.left, 4 * points.top, 4 * points.right, 4 * points.bottom};
}

// Both lie in points, and each side is at most so far from where it should be.
static bool isAt(const CSRect& pixels, const CSRect& place, int tolerance = 3)
{
    // The rectangle must lie within the enlarged place and hold the reduced one. A tolerance of 3
    // points lets each side be off by 12 pixels.
    return Contains(toPixels(Inflated(place, tolerance, tolerance)), pixels) &&
           Contains(pixels, toPixels(Inflated(place, -tolerance, -tolerance)));
}

// Print with room for what is written between its columns of lines.
static CCanvas drawPrint()
{
    // The seal below takes the band from 205 to 285 points, and notes and signatures lie within
    // it, so the columns must leave it free.
    CCanvas page(300, 400, resolution);
    page.DrawText(30, 30, "Minutes of the meeting", {.Size = 16, .IsBold = true});
    page.DrawColumn(30, 270, 60, 12, 12);
    page.DrawColumn(30, 270, 300, 7, 12);
    return page;
}

static CPagePtr createPage(const CCanvas& canvas)
{
    return Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
}

TEST(HandwrittenMarks, StandOutFromPrint)
{
    const CSRect note(80, 225, 200, 250);
    const auto drawNote = [&](CCanvas& page) {
        DrawHandwriting(page, note.left, note.top, note.Width(), note.Height());
    };
    // Where drawNote isn't called there is no handwriting at all, and any mark found would be
    // print, a large word or a bar taken for it.
    const struct {
        const char* what;
        std::function<void(CCanvas&)> draw;
        CSRect excluded;
        bool isFound;
    } cases[] = {
        {"a note", drawNote, {}, true},
        {"plain print", [](CCanvas&) {}, {}, false},
        {"what is known to be print", drawNote, {60, 210, 220, 260}, false},
        {"on one rule, as on a form",
            [&](CCanvas& page) {
                // The rule lies 4 points below the note. A mark that took it in would reach down
                // to 255 instead of 250, beyond the tolerance of 3, and fail.
                drawNote(page);
                page.Fill(40, 254, 260, 255);
            },
            {}, true},
        {"beside a large word", [](CCanvas& page) { page.DrawText(80, 250, "SALE", {.Size = 40}); }, {}, false},
        {"a solid bar", [](CCanvas& page) { page.Fill(80, 225, 200, 250); }, {}, false},
    };
    for (const auto& [what, draw, excluded, isFound] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawPrint();
        draw(canvas);
        const CPagePtr page = createPage(canvas);
        const auto marks =
            ExtractHandwrittenMarks(*page->GetIntermediateRegion(), page, *Image::CreateRegion(toPixels(excluded)));
        // The flag counts as 1 or 0, so a note that falls into two marks fails as well.
        ASSERT_EQ(marks.Size(), isFound);
        for (const auto& mark : marks)
            EXPECT_TRUE(isAt(mark->GetRect(), note)) << mark->GetRect();
    }
}

TEST(HandwrittenMarks, StayInTheRegion)
{
    CCanvas canvas = drawPrint();
    DrawHandwriting(canvas, 80, 225, 120, 25);
    const CPagePtr page = createPage(canvas);
    const auto extract = [&](const CSRect& region) {
        // The note goes from 225 to 250 points. A region from 200 on holds all of it; one from 235
        // on cuts it, and then it is left out, not clipped.
        return ExtractHandwrittenMarks(*Image::CreateRegion(toPixels(region)), page, *CreateEmptyRegion()).Size();
    };
    EXPECT_EQ(extract({0, 200, 300, 400}), 1);
    EXPECT_EQ(extract({0, 235, 300, 400}), 0); // runs through it
}

TEST(Signatures, AreTallerAndSparserThanPrint)
{
    // The lowest one is 9 points high, 36 pixels, which is just the text height given to the
    // finder. The signature of 30 points is more than three times as high.
    const struct {
        const char* what;
        int height; // 0: not signed
        bool isFound;
    } cases[] = {{"signed", 30, true}, {"not signed", 0, false}, {"as low as print", 9, false}};
    for (const auto& [what, height, isFound] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas = drawPrint();
        const CSRect place(60, 215, 180, 215 + height);
        // DrawHandwriting divides by the height, so it can't be called for a page that isn't
        // signed.
        if (height > 0)
            DrawHandwriting(canvas, place.left, place.top, place.Width(), height);
        const CRegionPtr nothing = CreateEmptyRegion();
        const auto found = FindSignatures(*createPage(canvas)->GetContent(),
            {.Rect = toPixels({0, 0, 300, 400}), .ExcludedRegion = *nothing, .InkDensity = {1, 4}, .TextHeight = 36});
        ASSERT_EQ(found.Size(), isFound);
        for (const CHandwrittenText& signature : found)
            EXPECT_TRUE(isAt(signature.GetRect(), place)) << signature.GetRect();
    }
}

TEST(SealsAndSignatures, InkIsCollectedWithoutPrint)
{
    CCanvas canvas = drawPrint();
    ::Test::DrawSeal(canvas, 200, 245, 40);
    const CPagePtr page = createPage(canvas);
    const CSRect wholePage = toPixels({0, 0, 300, 400});
    // A locator tells only roughly where it is.
    const auto seal =
        SealsAndSignaturesTools::CollectInk(*page->GetContent(), toPixels({170, 215, 230, 280}), wholePage, 36, true);
    EXPECT_TRUE(isAt(seal.Rect, {160, 205, 240, 285})) << seal.Rect;
    const auto print =
        SealsAndSignaturesTools::CollectInk(*page->GetContent(), toPixels({30, 50, 270, 200}), wholePage, 36, true);
    // The rectangle lies on the upper column of lines, and none of that print may be collected.
    EXPECT_TRUE(print.Members.IsEmpty());
}

TEST(SealsAndSignatures, FragmentsAreToldByQualityThenShape)
{
    constexpr int textHeight = 20;
    // The cases stand on both sides of the limits. Quality 897 makes a word of any shape, even an
    // upright one; at 896 the length decides, and 61 is more than 3 x 20, but 60 isn't. At 614 a
    // fragment is ink, and the strict test also wants it large: 61 x 21 passes, 40 x 10 doesn't.
    // Quality 683 is neither.
    const struct {
        const char* what;
        CSRect rect;
        int quality;
        bool isText, isInk, isStrictlyInk;
    } cases[] = {
        {"a sure word", {0, 0, 30, 100}, 897, true, false, false},
        {"shaped like a word", {0, 0, 61, 20}, 896, true, false, false},
        {"no longer than three heights", {0, 0, 60, 20}, 896, false, false, false},
        {"surely no word", {0, 0, 61, 21}, 614, false, true, true},
        {"small ink", {0, 0, 40, 10}, 614, false, true, false},
        {"ink that may be text", {0, 0, 100, 100}, 683, false, false, false},
    };
    for (const auto& [what, rect, quality, isText, isInk, isStrictlyInk] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        const CWordFragment& fragment = *page.AddSolid(rect, quality, 0);
        EXPECT_EQ(SealsAndSignaturesTools::IsTextLikeWord(fragment, textHeight), isText);
        EXPECT_EQ(SealsAndSignaturesTools::IsSealOrSignatureLike(fragment, textHeight, false), isInk);
        EXPECT_EQ(SealsAndSignaturesTools::IsSealOrSignatureLike(fragment, textHeight, true), isStrictlyInk);
    }
}

// At 72 dpi a gap is 9 pixels wide.
TEST(SealsAndSignatures, RectangleGoesOutToTheNextGap)
{
    // In the second case the white from 230 to 245 is 15 pixels wide, so the side stops at 230. In
    // the third one the white from 252 to 260 has only 8, and no gap comes before the limit at
    // 300, so the side goes back to 205, where the neighbour begins.
    const struct {
        const char* what;
        CRects neighbours;
        CSRect fitted;
    } cases[] = {
        {"nothing beside it", {}, {100, 100, 200, 200}},
        {"over what is close, up to the gap", {{205, 120, 230, 140}, {245, 120, 260, 140}}, {100, 100, 230, 200}},
        {"no gap: only over the white beside it", {{205, 120, 252, 140}, {260, 120, 300, 140}}, {100, 100, 205, 200}},
        {"the same to the left", {{70, 120, 96, 140}, {40, 120, 55, 140}}, {70, 100, 200, 200}},
    };
    for (const auto& [what, neighbours, fitted] : cases) {
        SCOPED_TRACE(what);
        ::Test::CPlacedPage page;
        SealsAndSignaturesTools::CMembers members;
        members.Add(&*page.AddSolid({100, 100, 200, 200}, 0, 0));
        SealsAndSignaturesTools::CFragments fragments;
        for (const CSRect& rect : neighbours)
            fragments.Add(&*page.AddSolid(rect, 0, 0));
        EXPECT_EQ(
            SealsAndSignaturesTools::FitRect({40, 100, 300, 200}, members, fragments, {0, 0, 1000, 600}, 72), fitted);
    }
}

}
