#include "Platform/Document/PageObjectsBuilder.h"

#include "Platform/Document/Src/PageObjects/Content.h"
#include "Platform/Document/Src/PageObjects/Dither.h"
#include "Platform/Document/Src/PageObjects/DottedPrint.h"
#include "Platform/Document/Src/PageObjects/Gradients.h"
#include "Platform/Document/Src/PageObjects/Leaders.h"
#include "Platform/Document/Src/PageObjects/Specks.h"
#include "Platform/Document/Src/PageObjects/TableHeads.h"
#include "Platform/Document/Src/PageObjects/Textures.h"
#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"
#include "Platform/Document/Src/StandardImages.h"
#include "Platform/Language/LanguageGroup.h"

#include <cmath>

namespace Velmora {

using namespace PageObjects;

// Sides of tinted areas, pictures and black bars. Only a gray page has images of all its edges.
static void addGradients(const CPage& page, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CGradientSeparator>> gradients[2];
    for (const auto& gradient : FindGradients(page, content))
        gradients[gradient->IsVertical].push_back(gradient);
    for (const int direction : {0, 1})
        AddSorted(*content.GradientSeparators[direction], gradients[direction]);
    if (page.Gray)
        IObjectsExtraction().CreateGradientImages(page.Gray, content.GradientImages);
}

// The dark ground of a table's header hangs together with the rules. Once they are taken out it stands alone, and is as
// little a word as any other ground of light text. A rule that runs up into it leaves it in pieces as high as itself.
static void dropGrounds(const CPage& page, const Vtl::CArray<Vtl::CPtr<CInvertedZone>>& zones, CComponents& letters)
{
    const int margin = static_cast<int>(4 * page.Point());
    for (const Vtl::CPtr<CInvertedZone>& zone : zones) {
        const CSRect& rect = zone->GetRect();
        const long long area = zone->HasShape() ? zone->OwnRegion->GetArea() : rect.Width() * rect.Height();
        std::erase_if(letters, [&](const auto& component) {
            const CSRect& own = component->GetRect();
            const bool isAsHigh = 3 * own.Height() >= 2 * rect.Height();
            return 2LL * component->BlackPixels > (isAsHigh ? own.Width() * own.Height() : area) &&
                   rect.left - margin <= own.left && rect.top - margin <= own.top && own.right <= rect.right + margin &&
                   own.bottom <= rect.bottom + margin;
        });
    }
}

// What the ink shows. The notes taken on the way are as large as the page itself, and gone afterwards.
static Vtl::CPtr<CPageContent> findObjects(const CPage& page)
{
    CFoundObjects found;
    {
        const CPageInk ink(ReadInk(*page.BlackWhite));
        found.Rules = FindRules(page, ink);
        found.Inverted = FindInvertedInk(page, ink);
        found.Ink = FindComponents(ink, found.Rules, found.Inverted.IsGround);
    }
    found.Rules.Rest = {};
    dropGrounds(page, found.Inverted.Zones, found.Ink.Letters);
    found.DottedRows = FindDottedRows(page, found.Ink);
    found.Textures = FindTextures(page, found.Ink.Letters);
    found.Words = FindWords(page, found.Ink.Letters, found.Rules.Rules, found.Textures);
    DropTableLeaders(page, found.Words, found.DottedRows);
    return CreateContent(page, found);
}

Vtl::CPtr<CPageContent> CPageObjectsBuilder::Build(const Vtl::CPtr<Image::IImage>& blackWhite,
    const Vtl::CPtr<Image::IImage>& grayImage, int languageGroup, std::optional<double> skew, bool wasDeskewed)
{
    const double slope = -std::tan((skew ? *skew : FindSkew(blackWhite)) * M_PI / 180);
    constexpr double leastFall = 2; // pixels from side to side; less is measured on straight pages, too
    const bool hasSteps = wasDeskewed || std::abs(slope) * blackWhite->GetWidth() >= leastFall;
    const Vtl::CPtr<Image::IImage> smooth = SmoothDither(blackWhite);
    const Vtl::CPtr<Image::IImage> joined = JoinDotsOfLetters(grayImage ? smooth : SmoothSpecks(smooth));
    const CPage page{grayImage ? joined : ClosePinholes(joined), grayImage, languageGroup, slope, hasSteps};

    const Vtl::CPtr<CPageContent> content = findObjects(page);
    addGradients(page, *content);
    const Vtl::CArray<CSRect> tableHeads = JoinTableHeads(page, *content);
    AddWhiteSeparators(false, tableHeads, *content);
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        AddWhiteSeparators(true, tableHeads, *content);
    AddStandardImages(*content, page.Gray);
    return content;
}

}
