/*
 * Turns a set of word fragments into one quality for being a drop cap. Short text from a source
 * document settles it at once; otherwise the fragments are measured together without specks, rated
 * by shape, and only then shown to the recogniser, whose verdict weighs far more. The GetQuality
 * overloads for owned pointers and for a single fragment just convert their argument for the first
 * one.
 */
#include "Lines/DropCapExpert.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

namespace {

using CComponents = Vtl::CArray<const CWordFragment*>;
using Vtl::rational;

constexpr int maxCharactersOfSourceText = 3;
// The areas compared are those of rectangles, not of ink. In a letter of 40 by 64 pixels a
// component under 160 square pixels is a speck.
constexpr int minAreaShareOfComponent = 16; // one part in so many of the whole letter
constexpr int weightOfShape = 1, weightOfRecognition = 8;

// The components of a letter without its specks, taken together.
struct CLetterInk {
    int ComponentsCount = 0;
    bool HasDarkInk = false, HasLightInk = false, HasRasterInfo = false, HasSourceObjects = false;
    int RunsAlong = 0, RunsAcross = 0; // seen from the direction of the text
};

bool hasDropCaps(int languageGroup)
{
    using namespace Glossaro;
    return languageGroup != LG_Thai && languageGroup != LG_Hebrew && languageGroup != LG_Arabic;
}

bool isShortSourceText(const CComponents& components)
{
    int characters = 0;
    for (const CWordFragment* component : components) {
        // A fragment without source information adds nothing, but a count of -1 rules out the
        // whole set, whatever the others hold.
        const int count = component->XInfo ? CountSourceCharacters(*component->XInfo) : 0;
        if (count == -1)
            return false;
        characters += count;
    }
    // Zero means that no source text was found, and leaves the decision to shape and recognition.
    return 0 < characters && characters <= maxCharactersOfSourceText;
}

CLetterInk measureInk(const CComponents& components, const CSRect& rect)
{
    CLetterInk ink;
    for (const CWordFragment* component : components) {
        // A skipped speck leaves no trace in any field, so a tiny inverted dot doesn't make the
        // ink of a letter mixed.
        if (GetArea(component->GetRect()) < GetArea(rect) / minAreaShareOfComponent)
            continue;
        ++ink.ComponentsCount;
        (component->IsInverted ? ink.HasLightInk : ink.HasDarkInk) = true;
        ink.HasSourceObjects |= component->XInfo != nullptr;
        if (const CRasterObjectInfo* raster = component->RasterInfo) {
            ink.HasRasterInfo = true;
            ink.RunsAlong += component->IsVertical ? raster->VertRuns : raster->HorzRuns;
            ink.RunsAcross += component->IsVertical ? raster->HorzRuns : raster->VertRuns;
        }
    }
    return ink;
}

// A letter has few parts, stands upright, and has few strokes: about as many in both directions.
CQuality calculateShapeQuality(const CLetterInk& ink, const CSRect& rect)
{
    const rational aspect(rect.Height(), rect.Width());
    const rational strokesInRow(ink.RunsAlong, rect.Height()), strokesInColumn(ink.RunsAcross, rect.Width());
    // The factors multiply, so a single one at its worst spoils the whole. The proportions cost
    // nothing between 7:10 and 7:2, height to width, which leaves room for both a wide M and a
    // narrow I.
    const CQuality quality =
        CalculateDescendingQuality(ink.ComponentsCount, 1, 10) *
        (CalculateAscendingQuality(aspect, {1, 2}, {7, 10}) * CalculateDescendingQuality(aspect, {7, 2}, 9)) *
        CalculateDescendingQuality(strokesInRow, 1, 8) * CalculateDescendingQuality(strokesInColumn, 1, 8);

    const auto [fewer, more] = std::minmax(strokesInRow, strokesInColumn);
    // This keeps the division below from a zero divisor. Strokes in one direction only are the
    // worst, while none in either direction leave the quality as it is.
    if (fewer == 0)
        return more == 0 ? quality : CQuality::WorstQuality;
    // Two strokes in a row and three in a column have a ratio of 3/2, which costs nothing; one
    // against six is the worst.
    return quality * CalculateDescendingQuality(more / fewer, 2, 6);
}

// What is read as no letter must be read more surely.
CQuality rateReadings(const Vtl::CArray<Corvaine::CCharacterVariant>& variants, const Vtl::CUnicodeSet& alphabet)
{
    if (variants.empty())
        return CQuality::WorstQuality;
    const int confidence = variants[0].Confidence;
    const CQuality quality = CalculateAscendingQuality(confidence, 32, 52);
    for (const auto& variant : variants) {
        // Only variants that tie with the first can make the reading a letter. The walk stops at
        // the first weaker one, so it counts on the best standing in front.
        if (variant.Confidence < confidence)
            break;
        if (std::ranges::any_of(variant.Strings, [&](const auto& text) { return alphabet.HasAll(text); }))
            return quality;
    }
    // At a confidence of 50 a letter gets nearly the full quality, and anything else gets the
    // worst.
    return quality * CalculateAscendingQuality(confidence, 50, 55);
}

}

CDropCapExpert::CDropCapExpert(
    const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, bool recognitionMode)
    : page(page),
      recognizer(recognizer),
      recognitionMode(recognitionMode),
      languageGroup(page.GetLanguageInfo()->GetLanguageGroup())
{
}

CQuality CDropCapExpert::GetQuality(const CComponents& components) const
{
    if (isShortSourceText(components))
        return CQuality::BestQuality;
    const CSRect rect = GetBoundingRect(components);
    // An empty rectangle must leave here, because the shape is divided by its width and height.
    if (!hasDropCaps(languageGroup) || rect.IsEmpty())
        return CQuality::WorstQuality;
    const CLetterInk ink = measureInk(components, rect);
    // Source text that wasn't short enough above is turned down here and not judged by its looks.
    // Without raster information there are no runs to count strokes from.
    if (ink.HasSourceObjects || !ink.HasRasterInfo)
        return CQuality::WorstQuality;

    const CQuality shape = calculateShapeQuality(ink, rect);
    // A hopeless shape ends it here. In the weighted mean below, a good reading could outvote it
    // eight to one, and the recogniser would run for nothing.
    if (shape == CQuality::WorstQuality)
        return shape;
    return CQuality::CombineQualities(
        shape, weightOfShape, calculateRecognitionQuality(rect, ink.HasDarkInk, ink.HasLightInk), weightOfRecognition);
}

CQuality CDropCapExpert::GetQuality(const Vtl::CArray<Vtl::CPtr<const CWordFragment>>& components) const
{
    return GetQuality(CComponents(components.begin(), components.end()));
}

CQuality CDropCapExpert::GetQuality(const CWordFragment& component) const
{
    return GetQuality(CComponents{&component});
}

// Undefined: nothing can be read here, and the shape alone counts.
CQuality CDropCapExpert::calculateRecognitionQuality(const CSRect& rect, bool hasDarkInk, bool hasLightInk) const
{
    if (recognizer == nullptr)
        return CQuality::UndefinedQuality;
    // The recogniser takes one flag for inverted ink for the whole rectangle, so a mixture can't
    // be described to it.
    if (hasDarkInk && hasLightInk)
        return CQuality::WorstQuality;
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup) || !recognizer->IsAvailable())
        return CQuality::UndefinedQuality;

    Vtl::CArray<Corvaine::CCharacterVariant> variants;
    recognizer->RecognizeCharacter(variants, hasLightInk, recognitionMode, GetRectToRecognize(page, *recognizer, rect));
    return rateReadings(variants, GetLanguagesAlphabet(*recognizer->GetLanguages()));
}

}
