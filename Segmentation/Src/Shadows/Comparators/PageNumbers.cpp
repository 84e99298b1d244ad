/*
 * Gathers evidence that the strips which the first hypothesis keeps and the second cuts off hold
 * page numbers. collectLines gives the candidates, rateLine scores how each one looks, and
 * readNumber has the good ones read; MeasurePageNumbers takes the lines through these steps one by
 * one and stops once enough numerals were found. The steps share one array of scores, and the sums
 * go back to the caller without a verdict.
 */
#include "Shadows/Comparators/PageNumbers.h"

#include "Shadows/Comparators/LineEvidence.h"
#include "Shadows/Comparators/LineReading.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/Characters.h"

#include <bit>

namespace Velmora {

namespace {

constexpr CQuality minQuality(716); // for a line to be looked at further, and to be read

// The values are indices into CScores, whose size must follow them. Those before SC_SingleOnes
// rate a line's look, and rateLine sizes its own array by that, so a new sign of this kind belongs
// before it.
enum TScore {
    SC_Shape,
    SC_OutsideVerticalText,
    SC_Ink,
    SC_OutsidePictures,
    SC_WhiteAround,
    SC_WithoutRules,
    SC_WithoutTexture,
    SC_OutsideAnotherPage,
    SC_SingleOnes,
    SC_Digits,
    SC_Lookalikes,
    SC_Reading,
    SC_Unreadable
};
using CScores = std::array<double, 13>;

// Lines

// The lines that reach into the strips, and words there that are part of none; the widest first.
Vtl::CArray<Vtl::CPtr<const CLineFragment>> collectLines(
    const CShadowComparisonContext& context, const Vtl::CArray<CSRect>& strips)
{
    constexpr CQuality minLoneWordQuality(686);
    const int margin = PointsToPixels(2, context.Content.GetResolution());
    const CSRect& anotherPage = context.Objects.AnotherPageTextKernel.Rect;

    Vtl::CArray<Vtl::CPtr<const CLineFragment>> lines;
    // A line enters only after it has passed the tests, and its words with it. Words of a rejected
    // line can therefore still come in as lone words.
    std::unordered_set<const CRectangularObject*> seen; // lines, their words and lone words
    for (const CSRect& strip : strips) {
        for (const CLineFragment* line : CollectObjectsInRect(*context.Objects.HorzLines, strip)) {
            // Shrinking the line by two points, about 8 pixels at 300 dpi, leaves out one that
            // merely grazes the strip or the other page.
            const CSRect core = Inflated(line->GetRect(), -margin, -margin);
            if (!Intersects(core, strip) || (!anotherPage.IsEmpty() && Intersects(core, anotherPage)) ||
                !seen.insert(line).second)
                continue;
            lines.Add(line);
            for (const auto& word : line->GetWordFragments())
                seen.insert(word);
        }
        for (const CWordFragment* word : CollectObjectsInRect(*context.Content.WordFragments, strip)) {
            if (word->TextQuality >= minLoneWordQuality && seen.insert(word).second)
                lines.Add(new CLineFragment(word));
        }
    }
    Vtl::QuickSort(lines, ByAllSides);
    Vtl::QuickSort(lines, [](const auto& a, const auto& b) { return a->GetRect().Width() > b->GetRect().Width(); });
    return lines;
}

CQuality calculateShapeQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minSize(0.06383279824513846, 1e-6), goodSize(0.6003259509581456, 1e-6);
    // A line of 100 by 25 pixels goes on to the size test, one of 101 by 25 fails at once.
    return line.GetRect().Width() > 4 * line.GetRect().Height()
               ? CQuality::WorstQuality
               : CalculateMarkSizeQuality(line, context.Objects.TextHeight, minSize, goodSize);
}

CQuality calculateVerticalTextQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    return IsInsideMarginLine(context, line.GetRect(), CQuality(614)) ? CQuality::WorstQuality : CQuality::BestQuality;
}

CQuality calculateInkQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minInk(0.019508137776051433, 1e-6), goodInk(1.0430369029490965, 1e-6);
    return CalculateInkQuality(line, context.Content, minInk, goodInk);
}

CQuality calculatePicturesQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    return IsInsidePicture(context, context.Objects.Pictures, line.GetRect()) ? CQuality::WorstQuality
                                                                              : CQuality::BestQuality;
}

CQuality calculateRulesQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    return CalculateRulesDistinctness(line, context.Content);
}

CQuality calculateWhiteQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational reachInTextHeights(0.10740331343585699, 1e-6);
    static const Vtl::rational maxInk(1.9713028397303933, 1e-6);
    static const Vtl::rational minClearShare(0.46734346735655474, 1e-6);

    // With a text height of 40 the reach is 4 pixels and the lower limit 2: a line with 2 clear
    // pixels around it gets nothing, one with 4 the best quality.
    const int reach = RoundRational(context.Objects.TextHeight * reachInTextHeights);
    const int clear = MeasureClearMargin(context.Objects, line, maxInk, reach, TClearSides::All);
    return CalculateAscendingQuality(clear, RoundRational(reach * minClearShare), reach);
}

CQuality calculateTextureQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    const CSRect& rect = line.GetRect();
    return QualityOfRatio(GetArea(rect) - GetTextureArea(context.Content, rect), GetArea(rect));
}

CQuality calculateAnotherPageQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    // Only columns are compared, so a line above or below the other page's text is marked down
    // too.
    const int common = GetHorzOverlap(line.GetRect(), context.Objects.AnotherPageTextKernel.Rect);
    return !QualityOfRatio(common, line.GetRect().Width());
}

// Adds the qualities up to the first that is too low, and tells how surely the line is text.
CQuality rateLine(const CShadowComparisonContext& context, const CLineFragment& line, CScores& scores)
{
    const CSRect& rect = line.GetRect();
    // Longer lines weigh more: one of 48 by 32 pixels adds 1.5 times each quality. The factor 1.
    // keeps the division from being cut to an integer.
    const double elongation =
        1. * GetExtentAlong(rect, line.IsVertical).Length() / GetExtentAcross(rect, line.IsVertical).Length();
    CQuality qualities[SC_SingleOnes];
    const auto isGood = [&](TScore score, auto calculate) {
        qualities[score] = calculate(context, line);
        // The score is added before the test, so the sign at which a line fails still counts,
        // while the signs after it add nothing.
        scores[score] += qualities[score].ToDouble() * elongation;
        return qualities[score] >= minQuality;
    };
    if (!isGood(SC_Shape, calculateShapeQuality) || !isGood(SC_OutsideVerticalText, calculateVerticalTextQuality) ||
        !isGood(SC_Ink, calculateInkQuality) || !isGood(SC_OutsidePictures, calculatePicturesQuality) ||
        !isGood(SC_WithoutRules, calculateRulesQuality) || !isGood(SC_WhiteAround, calculateWhiteQuality))
        return CQuality::WorstQuality;
    // These two only add to the scores. Their answers are dropped, so neither can keep the line
    // from being read.
    isGood(SC_WithoutTexture, calculateTextureQuality);
    isGood(SC_OutsideAnotherPage, calculateAnotherPageQuality);
    // Four qualities of 0.9 make 0.66, which is below minQuality (716 of 1024, or 0.7). Such a
    // line passed each test, yet MeasurePageNumbers won't have it read.
    return qualities[SC_Ink] * qualities[SC_Shape] * qualities[SC_WhiteAround] * qualities[SC_WithoutRules];
}

// Numbers

struct CNumberReading {
    CQuality Quality = CQuality::WorstQuality;
    bool IsSingleOne = false;
    int Digits = 0, Lookalikes = 0;
    bool IsUnreadable = false;
};

bool canReadNumber(const CShadowComparisonContext& context, const CLineFragment& line)
{
    constexpr int codeWithoutNumbers = 7;
    // The code matters only when the mask has exactly one bit; with several set, it is ignored.
    return CanReadLines(context) && !line.IsVertical &&
           !(std::has_single_bit(static_cast<unsigned>(context.Recognizer->GetMask())) &&
               context.Recognizer->GetCode() == codeWithoutNumbers);
}

CNumberReading readNumber(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const CReadingTrust trust{
        {-0.0706762235421565, 1e-6}, {0.6576781191333742, 1e-6}, {CQuality(240), CQuality(462)}};
    constexpr std::u16string_view ones = u"1Il", lookalikes = u"IOgloЗОбзо"; // the last five are Cyrillic

    if (!canReadNumber(context, line))
        return {};
    const auto text = ReadLine(context, line, Corvaine::RT_None);
    // The quality stays at its worst here, so the line adds no weight, but it is counted against
    // the strips. A line that couldn't be given to the recognizer leaves the scores alone.
    if (text->Lines.Size() != 1)
        return {.IsUnreadable = true};
    CNumberReading reading;
    Vtl::CArray<CQualityPerPiece> pieces;
    const auto& words = text->Lines[0].Words;
    for (const Corvaine::CRecognizedWord& word : words) {
        const Corvaine::CRecognizedVariant& best = word.Variants[0];
        const int length = static_cast<int>(best.Text.size());
        const auto digits = static_cast<int>(std::ranges::count_if(best.Text, IsNumeral));
        const auto similar = static_cast<int>(std::ranges::count_if(
            best.Text, [&](char16_t character) { return lookalikes.find(character) != lookalikes.npos; }));
        // This is counted besides the numerals: a lone "I" is a single one and a lookalike, a lone
        // "1" a single one and a digit.
        reading.IsSingleOne = words.Size() == 1 && length == 1 && ones.find(best.Text[0]) != ones.npos;
        reading.Digits += digits;
        reading.Lookalikes += similar;
        // Words without numerals don't touch the quality: of "see 12" only the 12 is judged.
        if (digits + similar > 0)
            pieces.Add({CalculateWordQuality(best, trust), length});
    }
    if (!pieces.empty())
        reading.Quality = CQuality::CombineQualities(pieces);
    return reading;
}

}

std::array<double, 13> MeasurePageNumbers(const CShadowComparisonContext& context, const CShadowHypothesesPair& pair)
{
    constexpr int weightUnit = 20, enough = 3; // sure numerals; they are counted in fractions

    CScores scores{};
    int weight = 0;
    const auto strips = CollectStripsOutsidePageRect(pair.Second.Result.KeptRect, pair.First.Result.KeptRect);
    for (const auto& line : collectLines(context, strips)) {
        const CQuality quality = rateLine(context, *line, scores);
        if (quality < minQuality)
            continue;
        const CNumberReading reading = readNumber(context, *line);
        scores[SC_SingleOnes] += reading.IsSingleOne;
        scores[SC_Digits] += reading.Digits;
        scores[SC_Lookalikes] += reading.Lookalikes;
        scores[SC_Reading] += reading.Quality.ToDouble();
        scores[SC_Unreadable] -= reading.IsUnreadable;
        // A line read as 12 with a joint quality of 0.75 adds 20 * 2 * 0.75 = 30, so two such
        // lines reach the 60 that end the search.
        weight +=
            InterpolateByQuality(0, weightUnit * (reading.Digits + reading.Lookalikes), reading.Quality * quality);
        // The lines come widest first, so those skipped here are no wider than the ones seen; they
        // add to no score at all.
        if (weight >= enough * weightUnit)
            break;
    }
    return scores;
}

}
