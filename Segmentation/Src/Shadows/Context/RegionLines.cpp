/*
 * Turns the word fragments of a region into text lines and measures the height of their text.
 * Words that are hardly text are dropped, and the others are joined under gap and shift limits
 * chosen by language group, with separators as obstacles. Weak lines are then dropped and the rest
 * split by direction. The height comes last, because it is estimated from the lines that were
 * kept.
 */
#include "Shadows/Context/RegionLines.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

int estimateTextHeight(const CTextKernelLines& lines, const CPageContent& content, const IObjectsExtraction& extraction)
{
    CLines allLines(lines.Horizontal->begin(), lines.Horizontal->end());
    allLines.insert(allLines.end(), lines.Vertical->begin(), lines.Vertical->end());
    const int height = extraction.EstimateTextHeight(allLines);
    // -1 means that the lines gave no estimate. The words of the whole page, not just of the
    // region, are tried next, and that result is returned unchecked, so the caller has to test it.
    if (height != -1)
        return height;
    const CQuality minTextQuality(102);
    CWords words;
    for (const auto& word : *content.WordFragments) {
        if (word->TextQuality >= minTextQuality)
            words.Add(&*word);
    }
    return extraction.EstimateTextHeight(words);
}

}

CLinesParams GetLinesParamsForShadows(int languageGroup)
{
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        return {.MaxGap = {7, 8}, .MaxShift = 1};
    return {.MaxGap = 2, .MaxShift = languageGroup == Glossaro::LG_Burmese ? Vtl::rational(1) : Vtl::rational(2, 5)};
}

CTextKernelLines BuildRegionLines(
    const CRegionObjects& objects, const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const bool isSpecialLanguage = Glossaro::IsSpecialLanguageGroup(languageGroup);
    // In a special language group words are dropped only at quality 0, not up to 166, so more of
    // them reach the line builder; a line must then reach 204 instead of 79.
    const CQuality maxNoiseQuality(isSpecialLanguage ? 0 : 166), minLineQuality(isSpecialLanguage ? 204 : 79);

    CWords words = objects.WordFragments;
    // A word of low text quality stays if its punctuation quality is above the worst.
    std::erase_if(words, [&](const CWordFragment* word) {
        return word->TextQuality <= maxNoiseQuality && word->PunctuationQuality == CQuality::WorstQuality;
    });
    CObstacles obstacles(objects.BlackSeparators.begin(), objects.BlackSeparators.end());
    const auto addObstacles = [&obstacles](const auto& separators) {
        obstacles.insert(obstacles.end(), separators.begin(), separators.end());
    };
    addObstacles(objects.DottedSeparators);
    addObstacles(CollectWhiteSeparatorsInRegion(*page.GetContent(), region));

    const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    // IsVertical is the index: 0 takes the horizontal lines, 1 the vertical ones.
    const Vtl::CPtr<CLineFragments> linesOfDirection[] = {new CLineFragments, new CLineFragments};
    const auto allLines = extraction->BuildLines(words, obstacles, GetLinesParamsForShadows(languageGroup));
    for (const auto& line : *allLines) {
        if (line->GetTextQuality() >= minLineQuality)
            linesOfDirection[line->IsVertical]->Add(line);
    }
    CTextKernelLines lines{linesOfDirection[0], linesOfDirection[1]};
    lines.Height = estimateTextHeight(lines, *page.GetContent(), *extraction);
    return lines;
}

}
