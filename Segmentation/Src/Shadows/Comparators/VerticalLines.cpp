/*
 * Votes for the hypothesis that keeps vertical text at the left or right edge which the other cuts
 * off. The measure method cuts out the strips that the first page has and the second lacks,
 * weighLines adds up the lines in them, and weighLine rates one line through the context, which
 * keeps the result for the next pair. A line passes tests of shape, ink and isolation, and is read
 * only when these and its text quality leave doubt. The sum is then turned into a vote, on a ramp
 * that depends on the language.
 */
#include "Shadows/Comparators/VerticalLines.h"

#include "Platform/Document/TextOrientation.h"
#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Comparators/LineEvidence.h"
#include "Shadows/Comparators/LineReading.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

// Each line in the margins has a weight: its length in characters if it had to be read, else in thicknesses, as far as
// it is surely text. In doubt it is none, so each quality must reach a limit before the next, dearer one is asked for.

namespace Velmora {

namespace {

// Shape, ink and isolation must each reach this, and weighLine tests their product against it
// again, so three factors that just pass may still fail together.
constexpr CQuality minQuality(716);
// Sums are divided by this only at the end, so parts of a character survive: two lines of one and
// a half give 30 + 30 = 60, which is 3, where rounding each down first would give 2.
constexpr int weightUnit = 20; // weights are counted in fractions

// The longer side over the shorter, so at least 1 whichever way the rectangle lies: 10 by 80 gives
// 8.
Vtl::rational getElongation(const CSRect& rect)
{
    // The braces matter: they choose the overload that returns values, while the one with two
    // arguments returns references, which would outlive any temporaries passed to it.
    const auto [shorter, longer] = std::minmax({rect.Width(), rect.Height()});
    return {longer, shorter};
}

// In thicknesses or in characters.
CQuality calculateLengthQuality(const Vtl::rational& length)
{
    // The ramp starts below zero, so even a length of 0 is not quite the worst. A length of 1 lies
    // 0.57 of the way up, and from 1.83 on length makes no more difference.
    static const Vtl::rational low(-0.09249928128116869, 1e-6), high(1.826633261528131, 1e-6);
    return CalculateAscendingQuality(length, low, high);
}

// Refuses lines wider than high, and single words that are at least as likely to be punctuation as
// text; a tie counts as punctuation. The rest is judged by elongation, which a square, with 1,
// hardly passes.
CQuality calculateShapeQuality(const CLineFragment& line)
{
    const auto& words = line.GetWordFragments();
    if (line.GetRect().Width() > line.GetRect().Height() ||
        (words.Size() == 1 && words[0]->TextQuality <= words[0]->PunctuationQuality))
        return CQuality::WorstQuality;
    return calculateLengthQuality(getElongation(line.GetRect()));
}

// Whether it is a piece of something else: of a sure word, or of the next page.
bool isPartOfOtherText(const CShadowComparisonContext& context, const CLineFragment& line)
{
    // Only a line of one word is looked up among the words; a longer one goes straight to the test
    // for the other page.
    const CSRect& rect = line.GetRect();
    if (line.GetWordFragments().Size() == 1 &&
        std::ranges::any_of(CollectObjectsInRect(*context.Content.WordFragments, rect), [&](const CWordFragment* word) {
            return word->TextQuality >= CQuality(512) && Contains(word->GetRect(), rect);
        }))
        return true;
    // The other page counts only once its words are confirmed, and then a mere overlap with its
    // rectangle is enough.
    const CAnotherPageTextKernel& anotherPage = context.Objects.AnotherPageTextKernel;
    return anotherPage.WordsConfirmed && Intersects(anotherPage.Rect, rect);
}

// Edges between two tones that run along the line, and blots at its ends, speak against text.
CQuality calculateIsolationQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational reachInTextHeights(0.2866169849167868, 1e-6);
    static const Vtl::rational minClearShare(0.2750287225353327, 1e-6);

    const CSRect& rect = line.GetRect();
    CQuality edgesQuality = CQuality::BestQuality;
    // For inverted lines, the Arabic group and thick strokes the edges are not looked at, and
    // their quality stays the best.
    if (!line.IsInverted && context.Page->GetLanguageInfo()->GetLanguageGroup() != Glossaro::LG_Arabic &&
        !HasThickStrokes(line)) {
        // The factors multiply, so several edges that are each a little suspicious can sink a line
        // together.
        for (const auto& edges : context.Content.GradientSeparators) {
            for (const CGradientSeparator* edge : CollectObjectsInRect(*edges, rect))
                edgesQuality = edgesQuality * CalculateSeparatorDistinctness(*edge, line);
        }
    }
    // With a text height of 30 the reach is 9 pixels and the lower limit 2: an end with 2 clear
    // pixels or fewer gets the worst quality, one with 9 the best.
    const int reach = RoundRational(context.Objects.TextHeight * reachInTextHeights);
    const CMarginScan scan{.MaxInk = 9 * rect.Width(), .Reach = reach, .CountsWhite = line.IsInverted};
    Image::IImage& image = *context.Objects.NonTextImage;
    // The ends of a vertical line are its top and bottom, and the less clear one decides.
    const int clear =
        std::min(ScanRectSideOfImage(rect, S_Top, image, scan), ScanRectSideOfImage(rect, S_Bottom, image, scan));
    return CalculateRulesDistinctness(line, context.Content) * edgesQuality *
           CalculateAscendingQuality(clear, RoundRational(reach * minClearShare), reach);
}

// Returns either the worst quality or the product of shape, ink and isolation. The text quality
// only opens the way here and is not multiplied in, since weighLine combines it itself.
CQuality calculateLineQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minInk(0.10901121862768706, 1e-6), goodInk(1.094526199820125, 1e-6);

    const CQuality textQuality = line.GetTextQuality();
    if (textQuality < CQuality(267))
        return CQuality::WorstQuality;
    const CQuality shape = calculateShapeQuality(line);
    if (shape < minQuality || isPartOfOtherText(context, line))
        return CQuality::WorstQuality;
    // Lying inside a picture rules out only lines whose text quality is 819 or less; surer text is
    // kept even there.
    const CQuality ink = CalculateInkQuality(line, context.Content, minInk, goodInk);
    if (ink < minQuality ||
        (textQuality <= CQuality(819) && IsInsidePicture(context, context.Objects.TextlessPictures, line.GetRect())))
        return CQuality::WorstQuality;
    const CQuality isolation = calculateIsolationQuality(context, line);
    return isolation < minQuality ? CQuality::WorstQuality : shape * ink * isolation;
}

// The second direction is tried only if the first reading is poor: at 800 clockwise the other is
// not asked for, at 400 it is, and wins with 600. On a tie the clockwise one stays.
CLineReading readVerticalText(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const CReadingTrust trust{
        {-0.8320091035369547, 1e-6}, {0.6710332812604644, 1e-6}, {CQuality(245), CQuality(857)}};

    CLineReading reading = ReadText(context, line, Corvaine::RT_Clockwise, trust);
    if (reading.Quality < minQuality) {
        const CLineReading other = ReadText(context, line, Corvaine::RT_CounterClockwise, trust);
        if (other.Quality > reading.Quality)
            reading = other;
    }
    // A reading of very few characters proves little, so its quality is lowered by its length, on
    // the same ramp as the shape.
    reading.Quality = reading.Quality * calculateLengthQuality(reading.Length);
    return reading;
}

int weighLine(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minElongation(4.1830175764100845, 1e-6), goodElongation(13.579908206591044, 1e-6);

    const CQuality quality = calculateLineQuality(context, line);
    if (quality < minQuality)
        return 0;
    // Reading is the dear step. It is left out for lines that are sure enough already, and for
    // those that may not be read, which are then weighed by their shape below.
    if (line.GetTextQuality() * quality < CQuality(819) && CanReadLines(context)) {
        const CLineReading reading = readVerticalText(context, line);
        return InterpolateByQuality(0, weightUnit * reading.Length, reading.Quality * quality);
    }
    // Without a reading, either a good text quality or a long thin shape can speak for the line.
    // The weight takes whole thicknesses only, so an elongation of 9.8 counts as 9.
    const Vtl::rational elongation = getElongation(line.GetRect());
    const CQuality likeness =
        line.GetTextQuality() | CalculateAscendingQuality(elongation, minElongation, goodElongation);
    return InterpolateByQuality(0, weightUnit * FloorRational(elongation), likeness * quality);
}

// A line counts with its full weight even if it sticks out of the strip, as weighLine is not told
// about the strip. That is also what lets its result serve other strips.
int weighLines(const CShadowComparisonContext& context, const CSRect& strip)
{
    int weight = 0;
    for (const CLineFragment* line : CollectObjectsInRect(context.GetMarginLines(), strip))
        weight += context.Get(weighLine, *line);
    return weight / weightUnit;
}

}

// Looks only at what the first hypothesis keeps beyond the second. If it is no wider on either
// side, the weight stays 0, the bottom of both ramps.
int CShadowHypothesesComparatorByVertLines::measure(const CShadowHypothesesPair& pair) const
{
    const CSRect &kept = pair.First.Result.KeptRect, &other = pair.Second.Result.KeptRect;
    const CSRect& page = params.Content.GetPageRect();
    const int margin = params.Objects.TextHeight; // a line may stick out
    int weight = 0;
    // The strip is widened on its outer side only. With right edges at 1000 and 900 and a text
    // height of 20 it spans the columns from 900 to 1020, as far as the page goes.
    if (kept.right > other.right)
        weight += weighLines(params, CSRect(other.right, kept.top, kept.right + margin, kept.bottom) & page);
    if (kept.left < other.left)
        weight += weighLines(params, CSRect(kept.left - margin, kept.top, other.left, kept.bottom) & page);
    // The ramps differ because the weights may be in characters or in thicknesses. A weight of 12
    // is full evidence where the language is not recognizable, but only 10 of the 24 steps where
    // it is.
    const bool isReadable = IsRecognizableLanguageGroup(params.Page->GetLanguageInfo()->GetLanguageGroup());
    return ToVote(isReadable ? CalculateAscendingQuality(weight, 2, 26) : CalculateAscendingQuality(weight, 0, 12));
}

}
