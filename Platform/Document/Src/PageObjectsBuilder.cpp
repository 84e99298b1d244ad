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

// Gaps between columns of text, or between rows when the text is vertical.
static void addWhiteSeparators(bool isVerticalText, CPageContent& content)
{
    const auto isText = [](const CWordFragment& word) {
        return std::max(word.TextQuality, word.PunctuationQuality) >= 512;
    };
    const auto append = [](CObstacles& obstacles, const auto& objects) {
        obstacles.insert(obstacles.end(), objects.begin(), objects.end());
    };
    CWords words;
    for (const auto& word : isVerticalText ? *content.VertWordFragments : *content.WordFragments)
        if (isText(*word))
            words.push_back(word);
    CObstacles obstacles;
    append(obstacles, *content.BlackSeparators[!isVerticalText]);
    const IObjectsExtraction extraction;
    const Vtl::CPtr<CLineFragments> fragments = extraction.BuildLines(words, obstacles);
    const CLines lines(fragments->begin(), fragments->end());
    const int textHeight = extraction.EstimateTextHeight(lines);
    if (textHeight < 0)
        return;

    CObstacles blockers;
    append(blockers, *content.BlackSeparators[isVerticalText]);
    append(blockers, *content.InvertedZones);
    if (!isVerticalText)
        append(blockers, *content.VertWordFragments);
    for (const auto& fragment : *content.WordFragments)
        if ((isVerticalText || !isText(*fragment)) &&
            std::max(fragment->GetRect().Width(), fragment->GetRect().Height()) >= textHeight)
            blockers.push_back(fragment);
    constexpr int minHeight = 3; // text heights
    AddSorted(*content.WhiteSeparators[!isVerticalText],
        *FindWhiteSeparators(lines, blockers, textHeight, minHeight, isVerticalText));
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
    addWhiteSeparators(false, *content);
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        addWhiteSeparators(true, *content);
    if (page.Gray)
        addGradients(page, *content);
    return content;
}

}
