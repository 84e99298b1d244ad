#include "ComplexPictures/Regions/PictureRegions.h"

#include "Toolset/Test/DrawnPage.h"

namespace Velmora {

static CFormedPictures formPictures(const std::vector<std::string>& drawing, const Vtl::CArray<CSRect>& seeds)
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(::Test::DrawPage(drawing));
    context.SetRegion(context.PageObjects->GetIntermediateRegion());
    CPicturesPage page(context);
    page.TextHeight = 10;
    for (const CSRect& seed : seeds)
        page.Seeds.Add(Image::CreateRegion(seed));
    return FormPictureRegions(page);
}

TEST(PictureRegions, GrowFromSeeds)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        Vtl::CArray<CSRect> seeds;
        std::vector<CSRect> pictures;
    } cases[] = {
        {"a drawing",
            {"AAA BBB CCCC", "            ", "  ###       ", "  # #       ", "  ###       ", "            ", "AAA"},
            {{20, 20, 50, 50}}, {{20, 20, 50, 50}}},
    };
    for (const auto& [what, drawing, seeds, expected] : cases) {
        SCOPED_TRACE(what);
        std::vector<CSRect> rects;
        for (const CComplexPictureRegion& picture : formPictures(drawing, seeds).Regions)
            rects.push_back(picture.Rect);
        EXPECT_EQ(rects, expected);
    }
}

}
