/*
 * Reads a very short line with the recognizer to tell a page number from a blot.
 * ShouldRecognizeRunningTitle decides whether that is possible and worthwhile;
 * CalculateRecognitionQuality then turns the recognizer's scores into a quality, on a scale that
 * depends on whether the words are numbers, text or neither.
 */
#include "RunningTitles/RunningTitleRecognition.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Unicode.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

#include <numeric>

namespace Velmora {

namespace {

using Corvaine::CRecognizedVariant;

// Letters that are read where a 0, 6 or 9 stands count nearly as much as digits.
bool isNumericWord(const CRecognizedVariant& word)
{
    constexpr std::u16string_view lookalikes = u"OgoОбо"; // the last three are Cyrillic
    const auto numerals = std::ranges::count_if(word.Text, IsNumeral);
    const auto similar = std::ranges::count_if(
        word.Text, [&](char16_t character) { return lookalikes.find(character) != lookalikes.npos; });
    // "1O" gives 5 + 4 = 9, more than 3 * 2 = 6, and is numeric; "1a" gives 5 and isn't.
    // Lookalikes alone suffice: "OO" gives 8. An empty word isn't numeric.
    return 5 * numerals + 4 * similar > 3 * std::ssize(word.Text);
}

// The category outweighs even a high confidence. Otherwise a word read with more than 3/4 counts
// as text, whatever its characters; below that, a lone dash or an empty word doesn't.
bool isNonTextWord(const CRecognizedVariant& word)
{
    constexpr int noTextCategory = 1;
    if (word.Category == noTextCategory)
        return true;
    if (word.Confidence > Vtl::rational(3, 4))
        return false;
    return word.Kind == Corvaine::VK_NoText || std::ranges::none_of(word.Text, [](char16_t character) {
        return Unicode::GetLetters().Has(character) || IsNumeral(character);
    });
}

bool hasSourceText(const CWordFragment& word)
{
    return word.XInfo != nullptr && std::ranges::any_of(word.XInfo->Items, [](const auto& item) {
        const auto run = dynamic_cast<const CXTextRunObjectInfo*>(static_cast<const CXObjectInfoItem*>(item));
        return run != nullptr && HasLetterOrDigit(*run);
    });
}

}

bool ShouldRecognizeRunningTitle(const CDocumentModelContext& context, const CLineDocumentModelObject& line)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    // The line may be at most two and a half times as wide as high: with a height of 40, up to
    // 100. If the source already gives letters or digits for a word, there is nothing to find out.
    return context.Recognizer && context.Recognizer->IsAvailable() && !page.IsRecognitionDisabled() &&
           !Glossaro::IsHardToReadLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()) && !line.IsVertical() &&
           2 * line.GetRect().Width() <= 5 * line.GetHeight() &&
           std::ranges::none_of(line.GetFragments(), [](const auto& word) { return hasSourceText(*word); });
}

CQuality CalculateRecognitionQuality(const CDocumentModelContext& context, const CLineDocumentModelObject& line)
{
    // Source text needs no reading. For other documents the recognizer must exist, which
    // ShouldRecognizeRunningTitle checks.
    if (context.IsSourceText())
        return CQuality::BestQuality;
    const auto text = context.Recognizer->RecognizeRect(
        GetRectToRecognize(*context.PageObjects, *context.Recognizer, line.GetRect()), line.IsInverted(), false, 0);
    if (text->Lines.Size() != 1)
        return CQuality::WorstQuality;

    bool areAllNumeric = true, hasNonText = false;
    long long scores = 0, length = 0;
    for (const auto& word : text->Lines[0].Words) {
        const CRecognizedVariant& best = word.Variants[0];
        const bool isNumeric = isNumericWord(best);
        areAllNumeric &= isNumeric;
        hasNonText |= !isNumeric && isNonTextWord(best);
        // Longer words weigh more. Sums of -20 for three characters and -60 for one give (-60 -
        // 60) / 4 = -30.
        scores += std::reduce(std::begin(best.Scores), std::end(best.Scores)) * std::ssize(best.Text);
        length += std::ssize(best.Text);
    }
    // Without characters there is no mean, and areAllNumeric would still be true if there were no
    // words.
    if (length == 0)
        return CQuality::WorstQuality;
    const long long meanScore = Vtl::RoundDiv(scores, length);
    // Numbers are judged mildly, words that are hardly text strictly. A mean of -40 is the best
    // for numbers but the worst for text; -15 lies halfway for text and is still the worst if one
    // word is no text.
    const int worst = areAllNumeric ? -100 : hasNonText ? -10 : -40;
    const int best = areAllNumeric ? -40 : 10;
    return CalculateAscendingQuality(meanScore, worst, best);
}

}
