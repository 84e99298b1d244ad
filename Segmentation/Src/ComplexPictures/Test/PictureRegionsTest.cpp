/*
 * Tests how picture regions grow from seeds, when a page counts as one single picture, and how
 * finished regions are reshaped to get along with the blocks beside them. The tests place words,
 * drawings, rules and edges by coordinates, wrap the page in a scene that holds the context and
 * the page description, add seeds or pictures by hand and compare the outcome as lists of
 * rectangles. These lists are compared in order, so a case also fixes into which bands a region is
 * cut.
 */
#include "ComplexPictures/Regions/PictureRegions.h"
#include "ComplexPictures/Regions/SinglePicture.h"

#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/SourcePicture.h"

#include <functional>

namespace Velmora {

using ::Test::CPlacedPage;
using CRects = Vtl::CArray<CSRect>;

namespace {

// What the search for pictures starts from, on a page that is analysed as a whole.
struct CScene {
    explicit CScene(const Vtl::CPtr<Corvaine::IPageObjects>& pageObjects) : Page(createContext(pageObjects))
    {
        // Replaces whatever height the page got from its constructor, so that each scene has the
        // same one, no matter which words it holds.
        Page.TextHeight = 10;
    }

    // Has to be declared before Page: members are initialised in the order of their declaration,
    // and the initialiser of Page fills this one.
    CDocumentModelContext Context;
    CPicturesPage Page;

private:
    // Returns the member and not a local context, so that what Page is made from lives as long as
    // Page itself.
    const CDocumentModelContext& createContext(const Vtl::CPtr<Corvaine::IPageObjects>& pageObjects)
    {
        Context.PageObjects = pageObjects;
        Context.SetRegion(pageObjects->GetIntermediateRegion());
        return Context;
    }
};

// In a photo a blank place passes for a picture, so that no ink has to be drawn.
struct CPhotoScene : CScene {
    explicit CPhotoScene(const CPlacedPage& page)
        : CScene(Corvaine::IPageObjects::Create(page.Content, {.IsPhoto = true}))
    {
    }
};

// The rectangles that make up the pictures.
Vtl::CArray<CRects> getShapes(const CComplexPictureRegions& pictures)
{
    Vtl::CArray<CRects> shapes;
    for (const CComplexPictureRegion& picture : pictures) {
        // Rect is stored beside the region and must be kept in step with it by hand. A mismatch
        // fails the calling test but lets it go on.
        EXPECT_EQ(picture.Rect, GetRegionRect(*picture.Region));
        shapes.Add(GetRegionSRects(*picture.Region));
    }
    return shapes;
}

void addDrawing(const CPlacedPage& page, const CSRect& rect)
{
    page.Content->DrawnComponents->Add(new CRasterComponent(rect));
}

}

TEST(PictureRegions, FormFromSeeds)
{
    const auto addEdge = [](CPlacedPage& page, const CSRect& rect) {
        page.Content->GradientSeparators[true]->Add(new CGradientSeparator(rect, true, CQuality::BestQuality));
    };
    const struct {
        const char* what;
        std::function<void(CPlacedPage&)> fill;
        Vtl::CArray<CRects> seeds;
        Vtl::CArray<CRects> pictures;
    } cases[] = {
        {"alone", [](CPlacedPage&) {}, {{{100, 100, 200, 200}}}, {{{100, 100, 200, 200}}}},
        {"with the drawings that it touches, one after the other",
            [](CPlacedPage& page) {
                // The first drawing overlaps the seed by 10 pixels and takes the picture to 300.
                // The second only shares the side at 300, which is enough, and takes it to 320.
                // The third starts at 330, 10 pixels farther, and stays out. The result is the
                // rectangle around all that was taken, down to 260.
                addDrawing(page, {190, 150, 300, 250});
                addDrawing(page, {300, 240, 320, 260});
                addDrawing(page, {330, 240, 350, 260});
            },
            {{{100, 100, 200, 200}}}, {{{100, 100, 320, 260}}}},
        {"inside one that has grown",
            [](CPlacedPage& page) {
                // Takes the first picture from 200 to 300, so that it covers the second seed at
                // 250 to 260, which then gives no picture of its own.
                addDrawing(page, {190, 100, 300, 200});
            },
            {{{100, 100, 200, 200}}, {{250, 120, 260, 130}}}, {{{100, 100, 300, 200}}}},
        {"overlapping", [](CPlacedPage&) {}, {{{100, 100, 200, 200}}, {{150, 150, 300, 300}}},
            {{{100, 100, 300, 300}}}},
        {"apart", [](CPlacedPage&) {}, {{{100, 100, 200, 200}}, {{200, 100, 300, 200}}},
            {{{100, 100, 200, 200}}, {{200, 100, 300, 200}}}},
        {"along a common edge",
            [&](CPlacedPage& page) {
                // The seeds leave a gap from 200 to 250, but the edge runs past both of them, so
                // the gap is filled and one picture remains. It starts at 100 like the seeds, not
                // at 99 like the edge.
                addEdge(page, {99, 100, 101, 400});
            },
            {{{100, 100, 300, 200}}, {{100, 250, 300, 400}}}, {{{100, 100, 300, 400}}}},
        {"in a frame of edges that a rule closes at the top",
            [&](CPlacedPage& page) {
                // The edges run along both sides of the seed, and the rule spans only 150 to 250
                // without reaching either. The picture still grows up to the rule, from 200 to 99,
                // and over the width of the edges, from 99 to 301. Below it stays at 300, although
                // the edges go on to 400, because nothing closes the frame there.
                addEdge(page, {99, 100, 101, 400});
                addEdge(page, {299, 100, 301, 400});
                page.AddRule({150, 99, 250, 101});
            },
            {{{100, 200, 300, 300}}}, {{{99, 99, 301, 300}}}},
    };
    for (const auto& [what, fill, seeds, expected] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        // Everything must be placed before the scene is made, because the scene creates its page
        // objects from this content.
        fill(page);
        CPhotoScene scene(page);
        for (const CRects& seed : seeds)
            scene.Page.Seeds.Add(CreateRegionFromSRects(seed));
        const CFormedPictures formed = FormPictureRegions(scene.Page);
        EXPECT_EQ(getShapes(formed.Regions), expected);
        // FormPictureRegions can also report that the whole page is one picture, which must not
        // happen in these cases.
        EXPECT_FALSE(formed.IsSinglePicture);
    }
}

// The seed surrounds a word on three sides, so that it can't simply become a rectangle.
TEST(PictureRegions, GrowAroundText)
{
    // The opening to the right, 150 to 400 across and 150 to 300 down, holds the word that each
    // case places.
    const CRects seed = {{100, 100, 400, 150}, {100, 150, 150, 300}, {100, 300, 400, 350}};
    const struct {
        const char* what;
        std::function<void(CPlacedPage&)> add;
        CRects picture;
    } cases[] = {
        {"nothing else", [](CPlacedPage&) {}, seed},
        {"a drawing that it touches",
            [](CPlacedPage& page) {
                // Meets the lower band from 310 on, so the band is cut there: above it ends at 400
                // as before, below it reaches 450.
                page.Add({390, 310, 450, 350}, 0);
            },
            {{100, 100, 400, 150}, {100, 150, 150, 300}, {100, 300, 400, 310}, {100, 310, 450, 350}}},
        {"a mark of text",
            [](CPlacedPage& page) {
                // The same rectangle as in the case before. Only the numbers given to Add differ,
                // and they keep it out of the picture.
                page.Add({390, 310, 450, 350}, 64, 1024);
            },
            seed},
        {"a rule that lies in it by half",
            [](CPlacedPage& page) {
                // The rule is 100 pixels long, and 50 of them, from 300 to 350, lie in the lower
                // band. That is just enough, and the picture takes the whole rule, so that its
                // other half sticks out down to 400. In the next case it starts one pixel lower,
                // only 49 pixels lie inside, and it is left out.
                page.AddRule({390, 300, 394, 400});
            },
            {{100, 100, 400, 150}, {100, 150, 150, 300}, {100, 300, 400, 350}, {390, 350, 394, 400}}},
        {"a rule that lies in it by less",
            [](CPlacedPage& page) {
                page.AddRule({390, 301, 394, 401});
            },
            seed},
        {"a small piece of ink that it touches",
            [](CPlacedPage& page) {
                // Overlaps the left band by 10 pixels and widens it from 150 to 165, but only
                // between 250 and 300, where the ink is.
                addDrawing(page, {140, 250, 165, 300});
            },
            {{100, 100, 400, 150}, {100, 150, 150, 250}, {100, 250, 165, 300}, {100, 300, 400, 350}}},
        {"a small piece of ink apart from it",
            [](CPlacedPage& page) {
                addDrawing(page, {360, 250, 370, 260});
            },
            seed},
        {"a dark area of which it covers much",
            [](CPlacedPage& page) { page.Content->InvertedZones->Add(new CInvertedZone(CSRect(100, 100, 450, 350))); },
            {{100, 100, 450, 350}}},
        {"a dark edge of the page that runs into it",
            [](CPlacedPage& page) {
                // A strip 8 pixels wide along the whole side, with an arm that runs 60 pixels into
                // the seed. Touching is not enough here: the component is refused as a whole, arm
                // included.
                page.Add({0, 0, 160, 600}, 0)->OwnRegion = CreateRegionFromSRects({{0, 0, 8, 600}, {0, 320, 160, 328}});
            },
            seed},
        {"a line that comes from the side of the page",
            [](CPlacedPage& page) {
                // The arm is the same as before, but the part at the side is only 18 pixels high.
                // Now the component is taken as a whole, so the picture reaches the side of the
                // page at 0.
                page.Add({0, 310, 160, 328}, 0)->OwnRegion =
                    CreateRegionFromSRects({{0, 310, 8, 328}, {0, 320, 160, 328}});
            },
            {{100, 100, 400, 150}, {100, 150, 150, 300}, {100, 300, 400, 310}, {0, 310, 8, 320}, {100, 310, 400, 320},
                {0, 320, 400, 328}, {100, 328, 400, 350}}},
    };
    for (const auto& [what, add, expected] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        // Stands on the page in each case. Only with the dark area does the expected picture cover
        // it.
        page.AddWord({200, 200, 380, 220});
        add(page);
        CPhotoScene scene(page);
        scene.Page.Seeds.Add(CreateRegionFromSRects(seed));
        EXPECT_EQ(getShapes(FormPictureRegions(scene.Page).Regions), Vtl::CArray<CRects>{expected});
    }
}

// The seed grows towards the sides of the document's picture until it meets text.
TEST(PictureRegions, SourcePictures)
{
    CPlacedPage page;
    ::Test::AddSourcePicture(page, {100, 100, 500, 400}, {});
    // Lies in the lower part of the source picture, which reaches down to 400, and so stands in
    // the way of the growing seed.
    page.Content->TextLayerFragments[0]->Add(new CWordFragment({120, 352, 480, 370}));
    CPhotoScene scene(page);
    scene.Page.Seeds.Add(Image::CreateRegion({200, 200, 300, 300}));
    // Three sides reach those of the source picture. The lower one stops at 350, two pixels above
    // the text.
    EXPECT_EQ(getShapes(FormPictureRegions(scene.Page).Regions), (Vtl::CArray<CRects>{{{100, 100, 500, 350}}}));

    // With the same picture listed in XPictures, the text no longer holds the region back, and it
    // goes down to 400.
    scene.Page.XPictures.Add((*page.Content->PictureFragments)[0]);
    EXPECT_EQ(getShapes(FormPictureRegions(scene.Page).Regions), (Vtl::CArray<CRects>{{{100, 100, 500, 400}}}));
}

TEST(PictureRegions, RefuseTextAndBlots)
{
    // A character is drawn as 10 by 10 pixels, so the three seeds cover the words (0 to 70), the
    // solid block (90 to 120) and the checkered pattern (130 to 180). This needs the plain scene,
    // because in a photo even a blank place passes for a picture.
    CScene scene(Corvaine::IPageObjects::Create(::Test::DrawPage({"AAA BBB  ### # # #", //
        "CCC DDD  ###  # # ",                                                           //
        "EEE FFF  ### # # #",                                                           //
        "GGG HHH  ###  # # "})));
    for (const CSRect& seed : {CSRect(0, 0, 70, 40), CSRect(90, 0, 120, 40), CSRect(130, 0, 180, 40)})
        scene.Page.Seeds.Add(Image::CreateRegion(seed));
    EXPECT_EQ(getShapes(FormPictureRegions(scene.Page).Regions), (Vtl::CArray<CRects>{{{130, 0, 180, 40}}}));
}

static CComplexPictureRegion makePicture(const CRects& shape)
{
    const CRegionPtr region = CreateRegionFromSRects(shape);
    // A shape counts as rectangular by the number of rectangles it is given in, so a plain
    // rectangle must be passed as one and not as two halves.
    return {.Rect = GetRegionRect(*region), .Region = region, .IsRectangular = shape.Size() == 1, .Objects = {}};
}

// The page is 1000 x 600, and 44 pixels are near its border.
TEST(PictureRegions, SinglePicture)
{
    // An L that nearly fills its rectangle.
    const auto makeIrregular = [](int left, int top, int right, int bottom) {
        // Only the lower right corner of 10 by 10 pixels is missing. The two rectangles overlap,
        // and being two they make the picture irregular.
        return makePicture({{left, top, right, bottom - 10}, {left, top, right - 10, bottom}});
    };
    const CComplexPictureRegions scattered = {makeIrregular(100, 100, 350, 500), makeIrregular(360, 100, 610, 500),
        makeIrregular(620, 100, 900, 500)}; // 312,000 of 600,000 pixels
    const struct {
        const char* what;
        CComplexPictureRegions pictures;
        // Added to the 312,000 pixels of the scattered pictures, 80,000 make 65% of the page and
        // 100,000 make 69%. Only with the latter is the page a single picture. Without any picture
        // even 500,000 don't help.
        CRefusedPictures refused;
        CSeparatorsBoxes boxes;
        // Empty where the page must not become a single picture.
        CSRect single;
    } cases[] = {
        {"none", {}, {9, 500000}, {}, {}},
        {"among text", scattered, {2, 80000}, {}, {}},
        // The sides go out to the gaps beyond the words above and below. Left and right there is no gap.
        {"scattered over the page", scattered, {2, 100000}, {}, {0, 60, 1000, 540}},
        {"fill the page", {makePicture({{0, 0, 1000, 530}})}, {}, {}, {0, 0, 1000, 600}},
        {"fill a frame", {makePicture({{0, 0, 1000, 530}})}, {}, {{.Rect = {0, 0, 1000, 550}, .Sides = {}}}, {}},
    };
    for (const auto& [what, pictures, refused, boxes, expected] : cases) {
        SCOPED_TRACE(what);
        CPlacedPage page;
        // This word takes the top of the scattered pictures from 100 to 60, just beyond its own
        // top at 61. The next one takes their bottom from 500 to 540, where it ends.
        page.AddWord({200, 61, 400, 100});
        page.AddWord({0, 495, 1000, 540});
        CPhotoScene scene(page);
        // The last two cases have the same picture, down to 530. Without a box it becomes the
        // whole page, but a box that ends at 550 prevents that.
        scene.Page.Boxes = boxes;
        const auto single = FindSinglePicture(pictures, refused, scene.Page);
        EXPECT_EQ(single ? single->Rect : CSRect(), expected);
    }
}

TEST(PictureRegions, GetAlongWithBlocks)
{
    // The free part of the rectangle around it, 150 to 400 across and 150 to 350 down, is exactly
    // where the second case puts its block. Without a block that part is filled and the picture
    // becomes a plain rectangle.
    const CRects corner = {{100, 100, 400, 150}, {100, 150, 150, 350}};
    const struct {
        const char* what;
        Vtl::CArray<CRects> pictures;
        CSRect block;
        Vtl::CArray<CRects> reformed, unified;
    } cases[] = {
        {"nothing beside the picture", {corner}, {}, {{{100, 100, 400, 350}}}, {{{100, 100, 400, 350}}}},
        {"a block in its corner", {corner}, {150, 150, 400, 350}, {corner}, {corner}},
        {"one above the other", {{{100, 100, 200, 200}}, {{150, 250, 300, 300}}}, {},
            {{{100, 100, 200, 200}}, {{150, 250, 300, 300}}},
            {{{100, 100, 200, 199}, {100, 199, 300, 251}, {150, 251, 300, 300}}}},
        {"a block between them", {{{100, 100, 200, 200}}, {{150, 250, 300, 300}}}, {100, 210, 300, 230},
            {{{100, 100, 200, 200}}, {{150, 250, 300, 300}}}, {{{100, 100, 200, 200}}, {{150, 250, 300, 300}}}},
        {"cornerwise", {{{100, 100, 200, 200}}, {{250, 250, 300, 300}}}, {},
            {{{100, 100, 200, 200}}, {{250, 250, 300, 300}}}, {{{100, 100, 200, 200}}, {{250, 250, 300, 300}}}},
    };
    for (const auto& [what, shapes, block, reformed, unified] : cases) {
        SCOPED_TRACE(what);
        const CPhotoScene scene{CPlacedPage()};
        // A single analysis carries the block, if there is one, and is given to both steps, so
        // that the block limits both.
        CNestedAnalyses analyses{{.Context = scene.Context}};
        if (!block.IsEmpty())
            analyses[0].Blocks.Add({new CFoundTextBlock(Image::CreateRegion(block))});
        CComplexPictureRegions pictures;
        for (const CRects& shape : shapes)
            pictures.Add(makePicture(shape));
        ReformPictureRegions(pictures, scene.Page, analyses);
        EXPECT_EQ(getShapes(pictures), reformed);
        // Goes on with the pictures as the first step left them. Two of them that share the
        // columns 150 to 200 are joined by a band as wide as both, 100 to 300, which fills the gap
        // from 200 to 250 and takes one row of each picture, hence 199 to 251. A block in the gap
        // prevents this, and so does a cornerwise position, where no column is shared.
        UnifyPictureRegions(pictures, scene.Page, analyses);
        EXPECT_EQ(getShapes(pictures), unified);
    }
}

}
