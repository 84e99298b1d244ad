/*
 * Reads a line with the context's recognizer and turns the result into one quality and a length.
 * CanReadLines has to be asked first, because ReadLine uses the recognizer without a test.
 * ReadText rates the words by CalculateWordQuality and by their share of letters other than I, and
 * combines them with their lengths.
 */
#include "Shadows/Comparators/LineReading.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

bool CanReadLines(const CShadowComparisonContext& context)
{
    return IsRecognizableLanguageGroup(context.Page->GetLanguageInfo()->GetLanguageGroup()) && context.Recognizer &&
           context.Recognizer->IsAvailable() && !context.Page->IsRecognitionDisabled();
}

Vtl::CPtr<Corvaine::CRecognizedText> ReadLine(
    const CShadowComparisonContext& context, const CLineFragment& line, int orientation)
{
    return context.Recognizer->RecognizeRect(
        GetRectToRecognize(*context.Page, *context.Recognizer, line.GetRect()), line.IsInverted, false, orientation);
}

CQuality CalculateWordQuality(const Corvaine::CRecognizedVariant& word, const CReadingTrust& trust)
{
    if (word.Kind == Corvaine::VK_NoText)
        return CQuality::WorstQuality;
    const CQuality quality = CalculateAscendingQuality(word.Confidence, trust.MinConfidence, trust.MaxConfidence);
    // The category is checked before it becomes an index, as there are just two qualities.
    return word.Category == 1 || word.Category == 2 ? quality * trust.CategoryQualities[word.Category - 1] : quality;
}

CLineReading ReadText(
    const CShadowComparisonContext& context, const CLineFragment& line, int orientation, const CReadingTrust& trust)
{
    const auto text = ReadLine(context, line, orientation);
    if (text->Lines.Size() != 1)
        return {};
    CLineReading reading;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const Corvaine::CRecognizedWord& word : text->Lines[0].Words) {
        const Corvaine::CRecognizedVariant& best = word.Variants[0];
        // Skipped words don't add to the length either, so they neither help nor harm.
        if ((best.Flags & Corvaine::VF_Text) == 0)
            continue;
        const int length = static_cast<int>(best.Text.size());
        const auto others = length - std::ranges::count(best.Text, u'I');
        // "HI" keeps half of its quality. "III" keeps none, but its three characters still count
        // and pull the line down.
        pieces.Add({CalculateWordQuality(best, trust) * QualityOfRatio(others, length), length});
        reading.Length += length;
    }
    // Without counted words there is nothing to combine, and the reading stays at the worst
    // quality and length 0.
    if (reading.Length > 0)
        reading.Quality = CQuality::CombineQualities(pieces);
    return reading;
}

}
