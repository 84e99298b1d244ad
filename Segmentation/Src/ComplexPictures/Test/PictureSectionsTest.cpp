/*
 * Checks how an area is cut into sections around given pictures and how many remain after merging.
 * Each page is drawn as text, 10 by 10 pixels a character, and the creator gets its area, its
 * content and a coverage made from the same page objects. CreateSections has to come first; its
 * sections are read before MergeNonPictureSections changes them.
 */
#include "ComplexPictures/Sections/ComplexPictureSectionCreator.h"

#include "Rxyc/RxycPage.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// The rectangles around the sections, first those with a picture.
struct CFoundSections {
    std::vector<CSRect> Pictures, Others;
    bool operator==(const CFoundSections&) const = default;
};

CFoundSections getSections(const CComplexPictureSectionCreator& creator)
{
    CFoundSections found;
    // Each list keeps the creator's order, so the cases must name their rectangles in that order
    // too.
    for (int i = 0; i < creator.GetSectionsCount(); ++i) {
        const CComplexPictureSection& section = creator.GetSection(i);
        (section.IsPicture ? found.Pictures : found.Others).push_back(GetRegionRect(*section.Region));
    }
    return found;
}

}

TEST(PictureSections, CutAroundPictures)
{
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        Vtl::CArray<CSRect> pictures;
        // Without any picture, the one section is expected among Pictures. With text on all sides,
        // the picture's own rectangle is expected among Others.
        CFoundSections sections;
        // Counts all sections, those with a picture included: in the last case the three others
        // become one, which makes two.
        int mergedCount;
    } cases[] = {
        {"no picture", {"AAA BBB", "       ", "CCC DDD"}, {}, {{{0, 0, 70, 30}}, {}}, 1},
        {"text on all sides",
            {"AAAA BBBB CCCC", "DDD EEEEE FFFF", "              ", "              ", "              ", "GGG  ####  HHH",
                "III  ####  JJJ", "              ", "              ", "              ", "KKKK LLLL MMMM",
                "NNNN OOOO PPPP"},
            {{50, 50, 90, 70}},
            {{}, {{0, 0, 140, 21}, {0, 50, 30, 70}, {50, 50, 90, 70}, {110, 50, 140, 70}, {0, 100, 140, 120}}}, 1},
        {"in a paragraph, from whose next line it takes what is above it",
            {"AAAA BBBB CCCC", "              ", "              ", "              ", "DDD EEEEE FFFF", "              ",
                "GGGGG HH  ####", "          ####", "JJJJ KKK  ####"},
            {{100, 60, 140, 90}}, {{{100, 40, 140, 90}}, {{0, 0, 140, 11}, {0, 40, 90, 51}, {0, 60, 80, 90}}}, 2},
    };
    // In the last case the picture starts at 60 but its section at 40, because it takes FFFF, from
    // 100 to 140, out of the line above. The rest of that line ends at 90.
    for (const auto& [what, drawing, pictures, sections, mergedCount] : cases) {
        SCOPED_TRACE(what);
        const auto content = ::Test::DrawPage(drawing);
        const auto page = Corvaine::IPageObjects::Create(content);
        const auto area = page->GetIntermediateRegion();
        const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*area, page);
        const CRxycCoverage coverage = cut->CreateCoverage(CQuality(512));
        CComplexPictureSectionCreator creator(*area, *content, coverage, pictures, /*obstacles*/ {});
        creator.CreateSections();
        const CFoundSections found = getSections(creator);
        EXPECT_EQ(found.Pictures, sections.Pictures);
        EXPECT_EQ(found.Others, sections.Others);
        creator.MergeNonPictureSections();
        EXPECT_EQ(creator.GetSectionsCount(), mergedCount);
    }
}
