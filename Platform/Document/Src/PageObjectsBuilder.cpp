#include "Platform/Document/PageObjectsBuilder.h"

#include "Platform/Document/Src/PageObjects/Content.h"
#include "Platform/Document/Src/PageObjects/Gradients.h"
#include "Platform/Document/Src/PageObjects/Textures.h"
#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"
#include "Platform/Language/LanguageGroup.h"

#include <cmath>

namespace Velmora {

using namespace PageObjects;

// All but the grounds of inverted zones.
static CComponents selectLetters(const CFoundComponents& found, const CInvertedInk& inverted)
{
    CComponents letters;
    letters.Reserve(found.Components.Size());
    for (int i = 0; i < found.Components.Size(); ++i)
        if (inverted.IsGround.empty() || !inverted.IsGround[found.Pieces[i]])
            letters.push_back(found.Components[i]);
    return letters;
}

// What only the tones of a page show.
static void addGradients(const CPage& page, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CGradientSeparator>> gradients[2];
    for (const auto& gradient : FindGradients(page, content))
        gradients[gradient->IsVertical].push_back(gradient);
    for (const int direction : {0, 1})
        AddSorted(*content.GradientSeparators[direction], gradients[direction]);
    IObjectsExtraction().CreateGradientImages(page.Gray, content.GradientImages);
}

Vtl::CPtr<CPageContent> CPageObjectsBuilder::Build(
    const Vtl::CPtr<Image::IImage>& blackWhite, const Vtl::CPtr<Image::IImage>& grayImage, int languageGroup)
{
    const CPage page{blackWhite, grayImage, languageGroup, -std::tan(FindSkew(blackWhite) * M_PI / 180)};
    const CPageInk ink(ReadInk(*blackWhite));

    CFoundObjects found;
    found.Rules = FindRules(page, ink);
    found.Ink = FindComponents(ink, found.Rules);
    found.Inverted = FindInvertedInk(page, ink);
    CComponents letters = selectLetters(found.Ink, found.Inverted);
    found.DottedRows = FindDottedRows(page, found.Ink, letters);
    found.Textures = FindTextures(page, letters);
    found.Words = FindWords(page, letters);

    const Vtl::CPtr<CPageContent> content = CreateContent(page, found);
    AddWhiteSeparators(false, *content);
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        AddWhiteSeparators(true, *content);
    if (page.Gray)
        addGradients(page, *content);
    return content;
}

}
