/*
 * Passes questions on to the host's recognizer through the base class and mends the answers: a
 * missing object becomes an empty one, and empty readings are dropped.
 */
#include "Entry/CheckedRecognizer.h"

namespace Velmora {

using namespace Corvaine;

int CCheckedRecognizer::GetRectMargin() const
{
    return std::max(CForwardingRecognizer::GetRectMargin(), 0);
}

Vtl::CPtr<CRecognizedText> CCheckedRecognizer::RecognizeRect(
    const Vtl::CRect& rect, bool isInverted, bool reserved, int orientation)
{
    const auto answer = CForwardingRecognizer::RecognizeRect(rect, isInverted, reserved, orientation);
    if (!answer)
        return new CRecognizedText;
    const Vtl::CPtr<CRecognizedText> text = new CRecognizedText(*answer); // the host may keep its own
    for (CRecognizedLine& line : text->Lines) {
        // From the inside out, as each step can empty the level above: a line with one word whose
        // only variant has no text loses the variant, then the word, then goes itself.
        for (CRecognizedWord& word : line.Words)
            std::erase_if(word.Variants, [](const CRecognizedVariant& variant) { return variant.Text.empty(); });
        std::erase_if(line.Words, [](const CRecognizedWord& word) { return word.Variants.empty(); });
    }
    std::erase_if(text->Lines, [](const CRecognizedLine& line) { return line.Words.empty(); });
    return text;
}

void CCheckedRecognizer::RecognizeCharacter(
    Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool reserved, const Vtl::CRect& rect)
{
    CForwardingRecognizer::RecognizeCharacter(variants, isInverted, reserved, rect);
    // A variant stays even if no string is left in it, so the number and order of variants don't
    // change.
    for (CCharacterVariant& variant : variants)
        std::erase(variant.Strings, Vtl::CUnicodeString());
}

Vtl::CPtr<const ILanguageInfo> CCheckedRecognizer::GetLanguages() const
{
    const auto languages = CForwardingRecognizer::GetLanguages();
    return languages ? languages : new ILanguageInfo;
}

}
