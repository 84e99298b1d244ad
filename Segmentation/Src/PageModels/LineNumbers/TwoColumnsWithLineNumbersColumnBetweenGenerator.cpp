/*
 * Finds line numbers in a strip about the middle of the region and reads the text beside them as
 * columns. Prepare cuts the strip at its white gaps, rates the pieces and keeps the best in
 * numbersRect and numbersQuality, which is also the upper bound for the instance. If there is
 * none, or a rule crosses it, the generator is exhausted at once. GenerateNextInstance relies on
 * these members: it reads the numbers again, extracts the columns and multiplies the ratings. It
 * also sets isBeyondDoubt, so the generator can't be exclusive before that.
 */
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenGenerator.h"

#include "Lines/LinesExtractor.h"
#include "PageModels/LineNumbers/TwoColumnsWithLineNumbersColumnBetweenInstance.h"
#include "PageModels/TextColumnRating.h"
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Holds twice: for a piece of the strip to be a candidate at all, and again after the closer
// reading has lowered its quality.
constexpr CQuality minNumbersQuality(64);

struct CStrip {
    CSRect Rect;
    CIntervals Gaps; // in it from left to right, with less than a mark in them
};

// What stands in the middle of the region, half the width to each side.
CStrip examineStrip(const CDocumentModelContext& context, int halfWidth, int maxWhite, int minGap)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect& rect = context.GetRect();
    CSRect strip(GetCenterX(rect) - halfWidth, rect.top, GetCenterX(rect) + halfWidth, rect.bottom);

    // The profile adds up the heights of the words above each x, so a low mark alone leaves a
    // place white, while a line of normal height doesn't.
    CProfileBuilder builder(GetColumns(strip));
    CSRect wordsRect;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, strip)) {
        if (RegionIntersects(*context.GetRegion(), *word)) {
            builder.Add(GetColumns(word->GetRect()), word->GetRect().Height());
            wordsRect |= word->GetRect();
        }
    }
    const int margin = PointsToPixelsRational({3, 2}, content.GetResolution()) + 1;
    // Only top and bottom shrink to the words. Left must stay, as the profile was built from it
    // and its indexes are turned back into x by adding strip.left.
    strip = strip & CSRect(strip.left, wordsRect.top - margin, strip.right, wordsRect.bottom + margin);

    const Vtl::CArray<int> profile = builder.Build();
    CIntervals gaps = HistogramFindRunsNotAbove(profile, 0, profile.Size(), maxWhite);
    std::erase_if(gaps, [=](CSInterval gap) { return gap.Length() < minGap; });
    for (CSInterval& gap : gaps)
        gap = {gap.start + strip.left, gap.end + strip.left};
    return {strip, gaps};
}

}

void CTwoColumnsWithLineNumbersColumnBetweenGenerator::Prepare()
{
    // Must come first: findNumbers needs the width of this rectangle, and isCrossedByRule its top
    // and bottom.
    contentRect = findContentRect();
    if (!findNumbers() || isCrossedByRule())
        SetExhausted();
}

CSRect CTwoColumnsWithLineNumbersColumnBetweenGenerator::findContentRect() const
{
    constexpr CQuality minQuality(768);
    const Image::IRegion& region = *context.GetRegion();
    // Garbage is removed before the bounds are taken, since a single stray block near the edge
    // would widen them.
    CRxycCoverage coverage = context.GetRxycPage()->CreateCoverage(region, minQuality);
    CGarbageRxycBlocksRemover(region, *context.PageObjects->GetContent(), context.Has(AF_RotatedImage))
        .RemoveGarbage(minQuality, coverage);
    return GetBoundingRect(coverage.GetBlocks()) & context.GetRect();
}

bool CTwoColumnsWithLineNumbersColumnBetweenGenerator::findNumbers()
{
    // At 300 dpi the unit is 26 pixels: the content must be 416 wide, the strip is 260, up to 6
    // pixels of ink count as white, and a gap needs 5.
    const int unit = PointsToPixels(6, context.PageObjects->GetContent()->GetResolution()) + 1;
    if (contentRect.Width() < 16 * unit)
        return false;
    const auto [strip, gaps] =
        examineStrip(context, /*halfWidth*/ 5 * unit, /*maxWhite*/ unit / 4, /*minGap*/ unit / 8 + 2);
    const CLineNumbersColumnQualityCalculator calculator(*context.PageObjects, context.Recognizer);
    // A candidate is what stands between two neighbouring gaps, with a pixel of white on each
    // side. With fewer than two gaps there is none, so text that runs on to the strip's edge is
    // never taken for numbers.
    for (int i = 1; i < gaps.Size(); i++) {
        const CSRect rect(gaps[i - 1].end - 1, strip.top, gaps[i].start + 1, strip.bottom);
        // Zero if the piece covers the centre line; the farther it stands from there, the less it
        // is worth.
        const int distance = GetGap(GetColumns(rect), {GetCenterX(strip), GetCenterX(strip)});
        const CQuality quality =
            calculator.CalculateAreaQuality(rect) * CalculateDescendingQuality(distance, 0, 5 * unit + 1);
        // Strictly better, so of equal pieces the leftmost stays. If none passes, numbersQuality
        // remains undefined, which is how the result below is told.
        if (quality > std::max(minNumbersQuality, numbersQuality)) {
            numbersRect = rect;
            numbersQuality = quality;
        }
    }
    return !numbersQuality.IsUndefined();
}

// A rule through the numbers parts the text above from that below.
bool CTwoColumnsWithLineNumbersColumnBetweenGenerator::isCrossedByRule() const
{
    CSRect rect = numbersRect;
    rect.top = contentRect.top;
    rect.bottom = contentRect.bottom;
    const auto rules = CollectObjectsInRect(*context.PageObjects->GetContent()->BlackSeparators[0], rect);
    // The rule must lie within the height of the content and reach over the full width of the
    // numbers; a short dash beside or under a number doesn't count.
    return std::ranges::any_of(rules, [&](const CBlackSeparator* rule) {
        return Contains(GetRows(rect), GetRows(rule->GetRect())) &&
               Contains(GetColumns(rule->GetRect()), GetColumns(rect)) && RegionIntersects(*context.GetRegion(), *rule);
    });
}

Vtl::CPtr<CDocumentModelInstance> CTwoColumnsWithLineNumbersColumnBetweenGenerator::GenerateNextInstance()
{
    constexpr CQuality sureNumbers(768), sureColumns(682), goodColumn(768);
    // Done before any check, so that each early return below also ends the generator.
    SetExhausted();
    // A second reading with its own limit on the length of numbers. If it comes to no verdict, the
    // quality from the search stands; otherwise both are multiplied.
    const auto recognitionResult =
        CLineNumbersColumnQualityCalculator(*context.PageObjects, context.Recognizer, {.MaxNumberLength = 3})
            .Calculate(numbersRect);
    const CQuality quality =
        recognitionResult.Quality.IsUndefined() ? numbersQuality : numbersQuality * recognitionResult.Quality;
    if (quality < minNumbersQuality)
        return nullptr;

    const auto left = extractColumn(context.GetRect().left, numbersRect.left - 1);
    if (!left)
        return nullptr;
    std::optional<CTextColumn> right;
    // Content that goes on for less than half the numbers' width is no second column: behind
    // numbers 40 pixels wide, 20 are needed. But once there is enough, it must prove to be a
    // column, or the whole layout is given up.
    if (contentRect.right - numbersRect.right >= numbersRect.Width() / 2) {
        right = extractColumn(numbersRect.right + 1, context.GetRect().right);
        if (!right)
            return nullptr;
    }
    const auto numbers = extractNumbers(recognitionResult, quality);
    if (!numbers)
        return nullptr;

    CQuality fitness = left->Quality, columnsQuality = left->Column->GetQuality();
    if (right) {
        const int leftHeight = left->Column->GetRect().Height(), rightHeight = right->Column->GetRect().Height();
        fitness = CQuality::CombineGeometricQualities(fitness, leftHeight, right->Quality, rightHeight);
        // Has to precede the next statement, which overwrites columnsQuality with the mean of both
        // columns; here it is still that of the left one. A single column is never beyond doubt.
        isBeyondDoubt = quality >= sureNumbers && fitness >= sureColumns && columnsQuality >= goodColumn &&
                        right->Column->GetQuality() >= goodColumn;
        columnsQuality =
            CQuality::CombineQualities(columnsQuality, leftHeight, right->Column->GetQuality(), rightHeight);
    }
    // Each factor only lowers the quality, so it stays within the bound given by numbersQuality.
    return new CTwoColumnsWithLineNumbersColumnBetweenInstance(
        *this, quality * (columnsQuality * fitness), left->Column, right ? right->Column : nullptr, numbers);
}

// None: what stands between these x is no column of text.
std::optional<CTwoColumnsWithLineNumbersColumnBetweenGenerator::CTextColumn>
CTwoColumnsWithLineNumbersColumnBetweenGenerator::extractColumn(int left, int right) const
{
    // Low, because this only sorts out what is clearly no column; the rating itself still goes
    // into the quality of the instance.
    constexpr CQuality minQuality(128);
    CSRect rect = context.GetRect();
    rect.left = left;
    rect.right = right;
    const CRegionPtr region = GetIntersection(*context.GetRegion(), rect);
    CTextColumnExtractorOptions options = CTextColumnExtractorOptions::FromContext(context);
    options.ExtractHandwrittenMarks = options.IsAggressive = false;
    const auto column = CTextColumnExtractor(context, region, options).Extract();
    if (!column)
        return std::nullopt;
    // Passed to the rating, which calls it with the calculator and the covered area. Pictures
    // don't count as covered here, so a column made up of them rates badly.
    const auto rateArea = [&](const auto& calculator, const auto& covered) {
        return calculator.RateCoverage(*region, covered, column->GetMeanLineHeight(), /*acceptPictures*/ false);
    };
    const CQuality quality = RateTextColumn(context, column, CQuality::BestQuality, rateArea);
    return quality < minQuality ? std::nullopt : std::optional(CTextColumn{column, quality});
}

// Null: they are no lines, or reach out of the region.
Vtl::CPtr<CNumberingColumnDocumentModelObject> CTwoColumnsWithLineNumbersColumnBetweenGenerator::extractNumbers(
    const CLineNumbersColumnQualityCalculator::CResult& recognitionResult, CQuality quality) const
{
    const CRegionPtr region = GetIntersection(*context.GetRegion(), numbersRect);
    // The lines are extracted anew from the part of the region under the numbers, and the object
    // gets their bounds, not the wider numbersRect.
    CLineObjects lines = CLinesExtractor(*region, *context.PageObjects, {.SkipDropCaps = true}).Extract().Lines;
    const CSRect rect = GetBoundingRect(lines);
    if (lines.Size() < 2 || !context.GetRegion()->ContainsRect(rect))
        return nullptr;
    return CNumberingColumnDocumentModelObject::Create(
        Image::CreateRegion(rect), std::move(lines), recognitionResult, quality, context.PageObjects);
}

}
