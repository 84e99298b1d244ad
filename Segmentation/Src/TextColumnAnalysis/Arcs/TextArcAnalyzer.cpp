/*
 * Turns the lines of an arc into paragraphs and rates how well they account for what stands there.
 * It takes a single step: ratings of leftovers, rejected strips, paragraphs and column layout are
 * multiplied, so one poor rating pulls down the whole, and the product is capped by what finish()
 * returns. Good text without visible separators also adds a cut-off over its rows.
 */
#include "TextColumnAnalysis/Arcs/TextArcAnalyzer.h"

#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// By their own qualities, each weighted by its height.
CQuality rateParagraphs(const CParagraphs& paragraphs)
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& paragraph : paragraphs)
        pieces.Add({paragraph->GetQuality(), paragraph->GetRect().Height()});
    // A heading 30 high weighs a tenth of a paragraph 300 high, so a short doubtful piece does
    // little harm to long good text.
    return CQuality::CombineGeometricQualities(pieces);
}

}

CTextArcAnalyzer::CTextArcAnalyzer(const CArcArea& arc)
    : CArcAnalyzer(AK_Text, arc), textRegion(arc.Context.GetAprioriQualities().GetObjectsRegion(arc.Region))
{
    const CAprioriQualityCalculator& apriori = arc.Context.GetAprioriQualities();
    // This bound needs only the region, so it is known before a line is selected or a paragraph
    // built.
    setQualityBound(apriori.Calculate(AK_KnownChart, textRegion) * apriori.Calculate(AK_UnknownChart, textRegion));
}

CArcAnalysisResultPtr CTextArcAnalyzer::analyzeNext(CCutOffIntervals& cutOffs)
{
    const CQuality maxQuality = finish();
    CExtractedLines lines = arc.SelectLines(/*areLinesInside*/ false);
    // Rated on the lines as they were selected; the builder is then handed the same object, not a
    // copy.
    const CQuality leftoversQuality = rateLeftovers(lines);
    const CParagraphs paragraphs =
        CParagraphsBuilder(*arc.Context.PageObjects, {.KeepWeakParagraphs = true}).BuildParagraphs(lines).Paragraphs;
    if (paragraphs.empty())
        return nullptr;

    const CQuality quality = std::min(
        maxQuality, leftoversQuality * rateRejectedStrips() * rateParagraphs(paragraphs) * rateAsColumn(paragraphs));
    const auto isFreeOfSeparators = [&](bool isVertical) {
        return !HasSeparatorsInRect(arc.Context.GetContent(), arc.Rect, isVertical, SK_Visible);
    };
    // Parts of good text are text as well.
    if (quality >= SureReadingQuality && isFreeOfSeparators(true) && isFreeOfSeparators(false))
        cutOffs.Add(arc.Rows, TCutOff::Inner, AllArcKinds);
    return new CArcAnalysisResult(kind, quality, {paragraphs.begin(), paragraphs.end()});
}

// Rows that looked like lines and were none. Two text heights of them halve the quality.
CQuality CTextArcAnalyzer::rateRejectedStrips() const
{
    const CSInterval rows = GetRows(GetRegionRect(*textRegion));
    const int limit = 2 * arc.Context.GetTypicalLineHeight();
    CQuality quality = CQuality::BestQuality;
    // Each strip has its own factor: with a text height of 20, an overlap of 10 leaves three
    // quarters, and two such strips nine sixteenths. Strips outside the text's rows change
    // nothing.
    for (const CSInterval strip : arc.Context.GetInitialLines().RejectedStrips)
        quality = quality * CalculateDescendingQuality(GetOverlap(strip, rows), 0, limit);
    return quality | CQuality(512);
}

// What belongs to no line. A third of the text's area spoils most of it.
CQuality CTextArcAnalyzer::rateLeftovers(const CExtractedLines& lines) const
{
    constexpr CQuality leastQuality(341);
    // Drawings belong to no line, so they join the fragments that line extraction left over.
    CWords leftovers = CollectObjectsInside(arc.Context.GetDrawings(), GetRegionRect(*textRegion), *textRegion);
    for (const auto& fragment : lines.LeftoverFragments) {
        if (RegionContains(*textRegion, *fragment))
            leftovers.Add(fragment);
    }
    long long area = 0;
    for (const CWordFragment* fragment : leftovers)
        area += GetArea(fragment->GetRect());
    // In a region of 90000 pixels, leftovers of 15000 give a half; from about 20000 on the floor
    // of 341 holds.
    return std::max(leastQuality, CalculateDescendingQuality(area, 0LL, textRegion->GetArea() / 3));
}

CQuality CTextArcAnalyzer::rateAsColumn(const CParagraphs& paragraphs) const
{
    CTextColumnDescription text{.Rect = arc.Rect,
        .LineHeight = arc.Context.GetTypicalLineHeight(),
        .Alignment = CalculateTextAlignment({paragraphs.begin(), paragraphs.end()})};
    for (const auto& paragraph : paragraphs)
        text.Lines.AppendArray(paragraph->GetLines());
    // Lines arrive paragraph by paragraph and are put in order from top to bottom; those with the
    // same bottom keep the order they came in.
    std::ranges::stable_sort(text.Lines, {}, [](const auto& line) { return line->GetBottom(); });
    for (const CWhiteSeparator* separator : CollectObjectsInRect(*arc.Context.GetWhiteSeparators(), arc.Rect)) {
        // The arc's rectangle can be larger than its region, so separators that meet only the
        // rectangle are left out.
        if (arc.Region->IntersectsRect(separator->GetRect()))
            text.WhiteSeparators.Add(separator);
    }
    return CTextColumnQualityCalculator(arc.Context.PageObjects, arc.Context.Has(AF_RotatedImage)).RateCuts(text);
}

}
