#include "ComplexPictures/PicturesPage.h"

#include "PageModels/Test/PrintedPage.h"
#include "Toolset/Test/SourcePicture.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// A halftone, so that the page has a seed.
void addHalftone(const ::Test::CPlacedPage& page)
{
    for (int y = 400; y < 500; y += 4) {
        for (int x = 100; x < 200; x += 4)
            page.Content->NonTextComponents->Add(new CRasterComponent({x, y, x + 1, y + 1}));
    }
}

void addInk(const ::Test::CPlacedPage& page, const CSRect& rect)
{
    page.Content->RasterComponents->Add(new CRasterComponent(rect));
    page.Content->DrawnComponents->Add(new CRasterComponent(rect));
}

}

// Words may lie on a picture of the source document, and come from a text beside it or from nothing.
TEST(PicturesPage, HasEachXPictureOnce)
{
    ::Test::CPlacedPage page;
    addHalftone(page);
    addInk(page, {120, 120, 180, 180});
    ::Test::AddSourcePicture(page, {600, 100, 700, 200}, {600, 100, 700, 200}); // without ink

    const Vtl::CPtr<CXRasterImageObjectInfo> picture = new CXRasterImageObjectInfo;
    picture->Image = new ::Test::CDocumentImage(2, {100, 100, 200, 200});
    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items = {new CXTextRunObjectInfo, new CXRasterImageObjectInfo, picture};
    page.AddWord({110, 110, 150, 120})->XInfo = info;
    page.AddWord({110, 130, 150, 140})->XInfo = info;
    page.AddWord({110, 150, 150, 160});

    const CDocumentModelContext context = ::Test::MakeContext(page.Create());
    EXPECT_EQ(::Test::RectsOfAll(DescribePicturesPage(context).XPictures), (std::vector<CSRect>{{100, 100, 200, 200}}));
}
