/*
 * Looks for the white between the body of a text and notes in its margins, and rates how well the
 * region can be cut there. FindMarginGaps adds up text and dark ground above each x and searches
 * this profile from the left and, reversed, from the right. RateMarginCut takes a single x and
 * multiplies what speaks against a cut: words and rules in its way, and too little room to move it
 * sideways. Heights and distances are scaled by the line height or the resolution, so they hold
 * for any scan.
 */
#include "PageModels/MarginText/MarginGaps.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// How much text and dark ground stands above each x of the rectangle, in pixels.
Vtl::CArray<int> buildCoverage(const CDocumentModelContext& context, const CLineFragments& lines, const CSRect& rect)
{
    // Index 0 stands for the left edge of the rectangle; callers must add it to get x.
    CProfileBuilder coverage(GetColumns(rect));
    for (const CLineFragment* line : lines)
        coverage.Add(GetColumns(line->GetRect()), line->GetRect().Height());
    const CInvertedZones& zones = *context.PageObjects->GetContent()->InvertedZones;
    for (const CInvertedZone* zone : CollectObjectsInRect(zones, context.GetRect())) {
        if (const CSRect common = zone->GetRect() & rect; RegionIntersects(*context.GetRegion(), *zone))
            coverage.Add(GetColumns(common), common.Height());
    }
    return coverage.Build();
}

// The first white stretch behind some text that begins in the first third. Narrow ones don't count.
std::optional<CSInterval> findGap(CHistogramView coverage, int maxWhite, CSInterval width)
{
    // Both the text and the white behind it must begin before the limit, but the white may end
    // beyond it.
    const int count = static_cast<int>(coverage.size()), limit = count / 3;
    for (int textStart = HistogramFindFirstNotLess(coverage, 0, limit, maxWhite + 1); textStart < limit;) {
        const int start = HistogramFindFirstNotGreater(coverage, textStart, limit, maxWhite);
        if (start == limit)
            break;
        // With widths from 10 to 400, white at 120 to 126 is too narrow, so the search goes on
        // from the text at 126; white at 200 to 260 is then returned. White wider than 400 ends
        // the search with nothing, as what lies behind it is too far off.
        textStart = HistogramFindFirstNotLess(coverage, start, count, maxWhite + 1);
        if (textStart - start > width.end)
            break;
        if (textStart - start >= width.start)
            return CSInterval(start, textStart);
    }
    return std::nullopt;
}

// Marks up to half an inch may be crossed, but no words.
CQuality rateWordsInCut(const CPageContent& content, const Image::IRegion& cut)
{
    const int resolution = content.GetResolution();
    CQuality quality = CQuality::BestQuality;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, GetRegionRect(cut))) {
        // The longer side counts. At 300 dpi a mark of 150 pixels costs nothing, while one of 451
        // spoils the cut; several in between add to each other's harm.
        const int size = std::max(word->GetRect().Width(), word->GetRect().Height());
        if (RegionIntersects(cut, *word))
            quality = quality * CalculateDescendingQuality(size, resolution / 2, 3 * resolution / 2 + 1);
    }
    return quality;
}

// One or two rules across the page may be crossed, and the pieces of a broken one.
CQuality rateRulesInCut(const Corvaine::IPageObjects& page, const Image::IRegion& cut)
{
    constexpr CQuality anyRule(960);
    constexpr int maxRulesCount = 3;
    const CPageContent& content = *page.GetContent();
    const bool isSourceText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
    CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(content, GetRegionRect(cut), /*isVertical*/ false, SK_Ruled);
    // The collection goes by rectangles, so rules that miss the cut itself must go. In source
    // text, black rules that meet a gradient separator don't count either.
    std::erase_if(rules, [&](CSeparatorVariant rule) {
        return !RegionIntersects(cut, rule.GetSeparator()) ||
               (isSourceText && rule.IsBlack() && HasObjectsInRect(*content.GradientSeparators[0], rule.GetRect()));
    });
    if (rules.empty())
        return CQuality::BestQuality;
    if (rules.Size() > maxRulesCount)
        return CQuality::WorstQuality;

    // The loop compares each rule with the one before it, which makes sense only from top to
    // bottom.
    std::ranges::sort(rules, {}, &CSeparatorVariant::GetTop);
    const int resolution = content.GetResolution();
    CQuality quality = anyRule;
    for (int i = 1; i < rules.Size(); i++) {
        const int distance = rules[i].GetTop() - rules[i - 1].GetBottom();
        // Close together they are pieces of one rule, far apart they are separate ones; in between
        // they look like a table. At 300 dpi the first fades out at 40 pixels and the second
        // begins at 150, so a distance of 100 leaves nothing.
        quality = quality * (CalculateAscendingQuality(distance, resolution / 2, 3 * resolution / 2) |
                                CalculateDescendingQuality(distance, 0, 2 * (resolution / 15)));
    }
    return quality;
}

// How far the column at x may move until it meets more words, up to the limit on both sides.
int getValleyWidth(const CDocumentModelContext& context, int x, int limit)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect& rect = context.GetRect();
    const CSRect window = rect & CSRect(x - limit, rect.top, x + limit, rect.bottom);
    CProfileBuilder builder(GetColumns(window));
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, window)) {
        if (Intersects(*word, window))
            builder.Add(GetColumns(word->GetRect() & window), word->GetRect().Height());
    }
    Vtl::CArray<int> profile = builder.Build();
    profile.Add(0); // white behind the window, as there is before it
    const int place = x - window.left;
    // Measured from what already stands at x: a word crossed by the cut doesn't end the valley,
    // only places with clearly more text do.
    const int more = profile[place] + PointsToPixels(2, content.GetResolution()) + 1;
    return HistogramFindFirstNotLess(profile, place, profile.Size(), more) -
           HistogramFindLastNotLess(profile, 0, place, more);
}

}

CMarginGaps FindMarginGaps(const CDocumentModelContext& context, const CMarginLines& lines)
{
    constexpr int minLineHeight = 4; // pixels
    const CSRect bounds = GetBoundingRect(lines.GetLines());
    const int lineHeight = lines.GetMedianHeight(bounds);
    // Also covers a region without lines, whose median height is -1. Bounds of up to three line
    // heights have no room for notes beside a body.
    if (lineHeight < minLineHeight || bounds.Width() <= 3 * lineHeight)
        return {};

    // A single line may run through a gap only if it is low.
    const bool hasManyAccents =
        Glossaro::IsRichDiacriticsLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    const int maxWhite = hasManyAccents ? 2 * lineHeight / 5 : lineHeight / 2;
    const CSInterval width(lineHeight / 4, 10 * lineHeight);

    Vtl::CArray<int> coverage = buildCoverage(context, lines.GetLines(), bounds);
    const auto left = findGap(coverage, maxWhite, width);
    // Lets the same search run from the right edge, but its indexes now count leftwards from
    // there.
    std::ranges::reverse(coverage);
    const auto right = findGap(coverage, maxWhite, width);

    CMarginGaps gaps;
    if (left)
        gaps.Left = CSInterval(bounds.left + left->start, bounds.left + left->end);
    // Start and end change places: with the right edge at 1000, a gap of 120 to 160 becomes 840 to
    // 880.
    if (right)
        gaps.Right = CSInterval(bounds.right - right->end, bounds.right - right->start);
    return gaps;
}

CQuality RateMarginCut(const CDocumentModelContext& context, int x)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    const CSRect& rect = context.GetRect();
    // One pixel wide, and clipped to the region, so that things outside an irregular one don't
    // hinder the cut.
    const CRegionPtr cut = GetIntersection(*context.GetRegion(), CSRect(x, rect.top, x + 1, rect.bottom));
    CQuality quality = rateWordsInCut(*page.GetContent(), *cut);
    if (quality > CQuality::WorstQuality)
        quality = quality * rateRulesInCut(page, *cut);
    // A synthetic image is spared the test for room beside the cut.
    if (quality == CQuality::WorstQuality || page.IsSourceImageSynthetic())
        return quality;
    // At 300 dpi this is 26 pixels, both the reach to each side and the width of valley from which
    // the cut loses nothing.
    const int wide = PointsToPixels(6, page.GetContent()->GetResolution()) + 1;
    return quality * CalculateAscendingQuality(getValleyWidth(context, x, wide), 0, wide);
}

}
