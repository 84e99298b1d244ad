/*
 * Gathers independent signs of whether a line is text or noise, and of what cuts through it. Most
 * functions return a quality, where the best means that nothing speaks against the line, so
 * callers can multiply them; a sign that doesn't apply to a line therefore gives the best. The
 * thresholds come mostly from the caller, as shares of the line's ink, its perimeter or the text
 * height.
 */
#include "Shadows/Comparators/LineEvidence.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CQuality CalculateInkQuality(const CLineFragment& line, const CPageContent& content, const Vtl::rational& minShare,
    const Vtl::rational& maxShare)
{
    // Lines with thick strokes pass without a count of their pixels.
    if (HasThickStrokes(line))
        return CQuality::BestQuality;
    // The words' own pixels are the measure for the page's: with 1000 of them and shares of 0.1
    // and 0.9, the quality rises between 100 and 900 black pixels.
    const int ink = CalculateLineWordsPixelCount(line);
    return CalculateAscendingQuality(CountPageBlackPixelsInRect(line.GetRect(), content), RoundRational(ink * minShare),
        RoundRational(ink * maxShare));
}

CQuality CalculateMarkSizeQuality(
    const CLineFragment& line, int textHeight, const Vtl::rational& minSize, const Vtl::rational& goodSize)
{
    const auto& words = line.GetWordFragments();
    // The size is tested first, so that a line without words never reaches words[0]. With equal
    // qualities the mark counts as text.
    if (words.Size() != 1 || words[0]->TextQuality >= words[0]->PunctuationQuality)
        return CQuality::BestQuality;
    const CSRect& mark = words[0]->GetRect();
    return CalculateAscendingQuality(std::max(mark.Width(), mark.Height()), RoundRational(textHeight * minSize),
        RoundRational(textHeight * goodSize));
}

CQuality CalculateSeparatorDistinctness(const CSeparator& separator, const CLineFragment& line)
{
    // Both extents are taken across the separator, even if the line runs the other way. A rule 4
    // pixels thick with 1 pixel inside the line gives three quarters, one wholly inside gives the
    // worst.
    const CSInterval thickness = GetExtentAcross(separator.GetRect(), separator.IsVertical);
    const int common = GetOverlap(thickness, GetExtentAcross(line.GetRect(), separator.IsVertical));
    return QualityOfRatio(thickness.Length() - common, thickness.Length());
}

CQuality CalculateRulesDistinctness(const CLineFragment& line, const CPageContent& content)
{
    CQuality quality = CQuality::BestQuality;
    if (line.IsInverted)
        return quality;
    for (const auto& rules : content.BlackSeparators) {
        // The rules multiply: two that are half distinct leave a quarter.
        for (const CBlackSeparator* rule : CollectObjectsInRect(*rules, line.GetRect()))
            quality = quality * CalculateSeparatorDistinctness(*rule, line);
    }
    return quality;
}

bool IsInsidePicture(const CShadowComparisonContext& context, const CConstRegions& pictures, const CSRect& rect)
{
    constexpr CQuality minPictureQuality(819);
    // A single picture has to hold the whole place; two that cover it together don't. The regions
    // are tested by their shape, the objects of the context by their rectangle.
    return std::ranges::any_of(pictures, [&](const auto& picture) { return picture->ContainsRect(rect); }) ||
           std::ranges::any_of(context.Objects.PictureLikeObjects, [&](const CPictureLikeObject& picture) {
               return picture.Quality >= minPictureQuality && Contains(picture.Rect, rect);
           });
}

bool IsInsideMarginLine(const CShadowComparisonContext& context, const CSRect& rect, CQuality minTextQuality,
    const Vtl::rational& minElongation)
{
    return std::ranges::any_of(
        CollectObjectsInRect(context.GetMarginLines(), rect), [&](const CLineFragment* marginLine) {
            const CSRect& column = marginLine->GetRect();
            // With the default elongation of 0 the shape doesn't matter. A column of 300 x 2400
            // has 8.
            return marginLine->GetTextQuality() >= minTextQuality && Contains(column, rect) &&
                   Vtl::rational(column.Height(), column.Width()) >= minElongation;
        });
}

int MeasureClearMargin(const CShadowContextObjects& objects, const CLineFragment& line, const Vtl::rational& maxInk,
    int reach, TClearSides sides)
{
    const CSRect& rect = line.GetRect();
    const int perimeter = 2 * (rect.Width() + rect.Height());
    // The allowed ink grows with the line: one of 300 x 40 has a perimeter of 680, so a share of
    // 0.1 allows 68 pixels. For inverted lines white pixels are counted instead.
    const CMarginScan scan{.MaxInk = RoundRational(perimeter * maxInk), .Reach = reach, .CountsWhite = line.IsInverted};
    return MeasureRectBorder(rect, {*objects.NonTextImage, *objects.TransposedNonTextImage}, scan, sides);
}

// Compares places along the line only, so the caller has to pass lines that meet the rectangle.
CQuality CalculateUncutTextQuality(const CSRect& rect, const CLines& lines, int maxOverhangInHeights)
{
    constexpr CQuality minTextQuality(716);
    CQuality quality = CQuality::BestQuality;
    for (const CLineFragment* line : lines) {
        const bool isVertical = line->IsVertical;
        const CSInterval extent = GetExtentAlong(line->GetRect(), isVertical);
        const int margin = maxOverhangInHeights * GetExtentAcross(line->GetRect(), isVertical).Length();
        const CSInterval inside = GetExtentAlong(Inflated(rect, -margin, -margin), isVertical);
        const CSInterval around = GetExtentAlong(Inflated(rect, margin, margin), isVertical);
        // A line counts if it reaches in and sticks out by more than the margin. For a rectangle
        // from 100 to 500 and a margin of 30, a line from 400 to 560 is cut; one from 480 to 700
        // hardly reaches in, and one from 110 to 520 hardly sticks out.
        if (line->GetTextQuality() >= minTextQuality && GetOverlap(extent, inside) > 0 && !Contains(around, extent))
            quality = quality * !line->GetTextQuality();
    }
    return quality;
}

int CalculateTextWeight(const CShadowComparisonContext& context, const CSRect& rect)
{
    return CalculateTextLinesWeightInRect(rect, context.Objects.CollectLinesInRect(rect));
}

}
