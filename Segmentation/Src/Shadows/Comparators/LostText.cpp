/*
 * Votes for the hypothesis that cuts off less text. Compare takes the loss of either hypothesis
 * from measureLostText, which adds up measureLostLines over the text blocks and the vertical
 * lines. There a line's worth comes from calculateLineQuality, and for doubtful lines also from
 * readLine; both look at the line and the context alone and are asked for through the context.
 * Losses are in characters for lines that are read, and in lengths per height for the others.
 */
#include "Shadows/Comparators/LostText.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Sort.h"
#include "Shadows/Comparators/LineEvidence.h"
#include "Shadows/Comparators/LineReading.h"
#include "Shadows/Comparators/PaperEdges.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

// What a line is worth doesn't depend on the hypotheses: how surely it is text that belongs to the page. A hypothesis
// loses the worth of the lines that it cuts off, by their length and by the part that is cut off.

namespace Velmora {

namespace {

constexpr int weightUnit = 20; // losses are counted in fractions

int getLanguageGroup(const CShadowComparisonContext& context)
{
    return context.Page->GetLanguageInfo()->GetLanguageGroup();
}

// The order matters: a group that can be recognized counts as such, even if it were hieroglyphic
// too.
TLostText getTextKind(int languageGroup)
{
    return IsRecognizableLanguageGroup(languageGroup)             ? TLostText::Recognized
           : Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? TLostText::Hieroglyphic
                                                                  : TLostText::Other;
}

// The bar for a single sign as well as for the product of all: about 0.7 of the best in special
// languages, 0.56 in the others.
CQuality getMinLineQuality(const CShadowComparisonContext& context)
{
    return CQuality(Glossaro::IsSpecialLanguageGroup(getLanguageGroup(context)) ? 716 : 576);
}

// Only in languages whose short lines are easily mistaken for noise.
CQuality calculateShapeQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minMarkSize(0.23754538196954242, 1e-6), goodMarkSize(0.5004435756906529, 1e-6);
    static const Vtl::rational minElongation(0.6696657282463079, 1e-6), goodElongation(2.447738178162659, 1e-6);

    const int languageGroup = getLanguageGroup(context);
    if (!Glossaro::IsSpecialLanguageGroup(languageGroup) || Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        return CQuality::BestQuality;
    const CSRect& rect = line.GetRect();
    const Vtl::rational elongation(
        GetExtentAlong(rect, line.IsVertical).Length(), GetExtentAcross(rect, line.IsVertical).Length());
    return CalculateAscendingQuality(elongation, minElongation, goodElongation) *
           CalculateMarkSizeQuality(line, context.Objects.TextHeight, minMarkSize, goodMarkSize);
}

// A row of text within a good column almost five times as high as wide is taken for a piece of
// that column: one 100 pixels wide has to be about 490 high.
bool isInsideVerticalText(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational minElongation = Vtl::rational(2.447738178162659, 1e-6) * 2;
    return !line.IsVertical && IsInsideMarginLine(context, line.GetRect(), CQuality(512), minElongation);
}

// How much of the border can be seen beside the page's text, if the line lies beyond one.
CQuality calculateCrossedBorderQuality(const CShadowComparisonContext& context, const CSRect& rect)
{
    const CShadowBorderHypothesis* crossed = nullptr;
    for (const TSide side : {S_Left, S_Right}) {
        const auto& border = context.Objects.BorderHypotheses[side];
        // The line has to lie wholly beyond the border; one that the border runs through doesn't
        // count.
        if (border && (side == S_Left ? rect.right < border->Position : rect.left > border->Position))
            crossed = &*border;
    }
    const CSInterval text = GetRows(context.Objects.TextKernel.Rect);
    // The worst quality stands for no border seen, which the caller negates, so that it costs
    // nothing.
    return crossed == nullptr || text.IsEmpty() ? CQuality::WorstQuality : CalculateEdgeVisibility(*crossed, text);
}

// What speaks against text: a patterned ground, a picture, a shadow, the next page.
CQuality calculateSurroundingsQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    constexpr CQuality onTexture(968), onAnotherPage(468), beyondBorder(936); // in the worst case

    const CShadowContextObjects& objects = context.Objects;
    const CSRect& rect = line.GetRect();
    if (IsInsidePicture(context, objects.TextlessPictures, rect) ||
        std::ranges::any_of(
            objects.ShadowInvertedZones, [&](const CInvertedZone* zone) { return Intersects(*zone, rect); }))
        return CQuality::WorstQuality;

    const long long area = GetArea(rect);
    // The constant is the floor: without texture the quality is the best, and wholly on texture it
    // is still 968. Texture and border together leave about 885, above either minimum, so these
    // two alone never rule a line out.
    CQuality quality = onTexture | !QualityOfRatio(GetTextureArea(context.Content, rect), area);
    const CAnotherPageTextKernel& anotherPage = objects.AnotherPageTextKernel;
    // In hieroglyphic languages the other page counts only if its words are confirmed.
    if (!anotherPage.Rect.IsEmpty() &&
        (anotherPage.WordsConfirmed || !Glossaro::IsHieroglyphicLanguageGroup(getLanguageGroup(context)))) {
        const CQuality inside = QualityOfRatio(GetArea(anotherPage.Rect & rect), area);
        // The full price needs a line wholly inside and a sure other page. Then 468 is left, below
        // either minimum, and the line is dropped.
        quality = quality * (onAnotherPage | !inside | !anotherPage.Quality);
    }
    return (beyondBorder | !calculateCrossedBorderQuality(context, rect)) * quality;
}

// Text stands in clear space, unless the edge of the page is near.
CQuality calculateMarginQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const Vtl::rational reachInTextHeights(0.22082987008408705, 1e-6);
    static const Vtl::rational maxInk(8.819576162009065, 1e-6);
    static const Vtl::rational minClearShare(0.6522068444239122, 1e-6);

    const CSRect& rect = line.GetRect();
    const int reach = RoundRational(context.Objects.TextHeight * reachInTextHeights);
    int closeness = 0;
    for (const TSide side : AllSides) {
        const int distance = std::abs(GetSideCoordinate(context.Extent, side) - GetSideCoordinate(rect, side));
        // Only the nearest side counts, and only within reach; farther away the closeness stays 0.
        closeness = std::max(closeness, reach - distance);
    }
    const int clear = MeasureClearMargin(context.Objects, line, maxInk, reach, TClearSides::AllButOneShort);
    return CalculateRulesDistinctness(line, context.Content) *
           CalculateAscendingQuality(closeness + clear, RoundRational(reach * minClearShare), reach);
}

// How surely it is text of the page, apart from its letters. The dear questions come last.
CQuality calculateLineQuality(const CShadowComparisonContext& context, const CLineFragment& line)
{
    // Each sign has to reach the minimum by itself, and the first that fails spares the later
    // ones. The product can still be too low: two signs of 700 give about 479, which
    // measureLostLines then sorts out against 576. The line's text quality isn't part of it.
    static const Vtl::rational minInk(0.07110943652819124, 1e-6), goodInk(0.9822431272491463, 1e-6);

    const CQuality minQuality = getMinLineQuality(context);
    const CQuality shape = calculateShapeQuality(context, line);
    if (shape < minQuality || isInsideVerticalText(context, line))
        return CQuality::WorstQuality;
    const CQuality ink = CalculateInkQuality(line, context.Content, minInk, goodInk);
    if (ink < minQuality)
        return CQuality::WorstQuality;
    const CQuality surroundings = calculateSurroundingsQuality(context, line);
    if (surroundings < minQuality)
        return CQuality::WorstQuality;
    const CQuality margin = calculateMarginQuality(context, line);
    return margin < minQuality ? CQuality::WorstQuality : margin * surroundings * shape * ink;
}

// Vertical text has a comparator of its own.
CLineReading readLine(const CShadowComparisonContext& context, const CLineFragment& line)
{
    static const CReadingTrust trust{
        {-0.7351241043235681, 1e-6}, {0.7913325027523295, 1e-6}, {CQuality(195), CQuality(502)}};
    // Vertical lines return before the recognizer is touched, so they may come here even if
    // reading isn't possible. Their empty reading makes their loss 0.
    return line.IsVertical ? CLineReading() : ReadText(context, line, Corvaine::RT_None, trust);
}

int measureLostLines(const CShadowComparisonContext& context, const CLines& lines, const CSRect& keptRect)
{
    constexpr CQuality sureText(716);
    // In twentieths, so 14 characters. That is just above the 13 at which measureLostText stops,
    // and the two have to change together.
    constexpr int enough = 280; // further readings wouldn't change the vote

    struct CCandidate {
        const CLineFragment* Line;
        CQuality LineQuality, TotalQuality;
    };
    Vtl::CArray<CCandidate> candidates;
    for (const CLineFragment* line : lines) {
        const CQuality quality = context.Get(calculateLineQuality, *line);
        const CQuality total = line->GetTextQuality() * quality;
        // The worth is tested without the text quality, which only has to be above the worst.
        // Lines that are wholly kept lose nothing and are left out.
        if (quality >= getMinLineQuality(context) && total > CQuality::WorstQuality &&
            !Contains(keptRect, line->GetRect()))
            candidates.Add({line, quality, total});
    }
    // The surest lines come first, so that the limit is reached with as few readings as possible.
    Vtl::QuickSort(
        candidates, [](const CCandidate& a, const CCandidate& b) { return a.TotalQuality > b.TotalQuality; });

    const CSRect& anotherPage = context.Objects.AnotherPageTextKernel.Rect;
    const bool isReadable = IsRecognizableLanguageGroup(getLanguageGroup(context)), canRead = CanReadLines(context);
    int loss = 0;
    for (const auto& [line, lineQuality, totalQuality] : candidates) {
        const CSRect& rect = line->GetRect();
        const CQuality lost = QualityOfRatio(GetArea(rect) - GetArea(rect & keptRect), GetArea(rect));
        // Only doubtful lines are read. Sure ones, those on the other page, and rows that can't be
        // read are judged by their shape instead.
        if (isReadable && (canRead || line->IsVertical) && totalQuality < sureText && !Contains(anotherPage, rect)) {
            const CLineReading& reading = context.Get(readLine, *line);
            // The reading takes the place of the text quality, so lineQuality is used here and not
            // the total. Ten characters at half quality, with half of the line cut off, give 50
            // twentieths, or 2.5 characters.
            loss += InterpolateByQuality(0, weightUnit * reading.Length, reading.Quality * lineQuality * lost);
            if (loss >= enough)
                break;
        } else {
            const auto [shorter, longer] = std::minmax({rect.Width(), rect.Height()});
            // Multiplying first keeps the fraction: a line of 50 x 30 weighs 33 twentieths, where
            // 50 / 30 alone would give 1, or 20.
            loss += InterpolateByQuality(0, weightUnit * longer / shorter, totalQuality * lost);
        }
    }
    // The fraction is dropped once per call, so once for each block and not for each line.
    return loss / weightUnit;
}

int measureLostText(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    constexpr int enough = 13; // for a full vote where text can be read

    const CSRect& keptRect = hypothesis.Result.KeptRect;
    const bool canStop = IsRecognizableLanguageGroup(getLanguageGroup(context));
    int loss = 0;
    for (const auto& block : context.Objects.TextBlocks) {
        // Past this the vote of a recognized language is full, and the sum is only a lower bound.
        // The other languages need larger losses and count all blocks.
        if (canStop && loss > enough)
            break;
        if (!Contains(keptRect, block->GetRect()))
            loss += measureLostLines(context, CLines(block->GetLines().begin(), block->GetLines().end()), keptRect);
    }
    // The vertical lines are added even after an early stop.
    return loss + measureLostLines(context, context.Objects.VerticalTextLines, keptRect);
}

}

int CShadowHypothesesComparatorByLostText::Compare(const CShadowHypothesesPair& pair) const
{
    // With another kind of language the comparator abstains, so of several with different kinds
    // just one votes on a page.
    if (getTextKind(getLanguageGroup(params)) != kind)
        return 0;
    const int enough = kind == TLostText::Recognized ? 13 : kind == TLostText::Hieroglyphic ? 68 : 96;
    // Second's loss comes first, so a positive difference speaks for First. If the 13 for
    // recognized text is raised, the limits in measureLostText and measureLostLines have to
    // follow, or the sums stop too early.
    return VoteByDifference(params.Get(measureLostText, pair.Second) - params.Get(measureLostText, pair.First), enough);
}

}
