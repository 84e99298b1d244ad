/*
 * Gathers what is needed to read a page as keys and values, and finds the gap between them.
 * FindKeyValuePage fills a single page object step by step, and the later steps read what earlier
 * ones have set, so their order matters. The region without incuts gives the lines, the lines give
 * the profile and the usual line height, and trimming by the profile settles the rectangle in
 * which long rules and the gap are sought. The members of CKeyValuePage answer questions about
 * marks, lines and rules from these fields.
 */
#include "BusinessPages/KeyValue/KeyValuePage.h"

#include "BusinessPages/KeyValue/KeyValueGap.h"
#include "BusinessPages/KeyValue/PictureIncuts.h"
#include "TableGrid/TableText.h"
#include "Tables/LinesBuilderForTableAnalysis.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/MergedSeparator.h"

namespace Velmora {

namespace {

// What stands between an incut and the side of the page goes with it.
CRegionPtr cutOutIncuts(const CDocumentModelContext& context, const CTextColumnIncuts& incuts)
{
    // The clone keeps the region of the context whole, which later steps still test against.
    const CRegionPtr region = context.GetRegion()->Clone();
    for (const CTextColumnIncut& incut : incuts) {
        // Widens a copy, so the incut keeps its own size. On a page that starts at 50, a left
        // incut from 100 to 400 takes away 50 to 400.
        CSRect rect = incut.Rect;
        (incut.IsLeft() ? rect.left = context.GetRect().left : rect.right = context.GetRect().right);
        region->SubtractRect(rect);
    }
    return region;
}

// Needs page.Region, so the incuts must be cut out before. Kernels are calculated from the letters
// here, except for source text on a page that has source objects.
Vtl::CPtr<CLineFragments> buildLines(const CKeyValuePage& page)
{
    const CDocumentModelContext& context = page.Context;
    const Vtl::CPtr<CLineFragments> lines = BuildLinesForTableAnalysis(*page.Region, context.PageObjects);
    if (!context.IsSourceText() || !context.PageObjects->HasSourceObjects()) {
        for (const CLineFragment* line : *lines) {
            line->CalculateKernelByLetters(
                context.IsCjkText(), context.IsSourceText(), line->KernelStart, line->KernelEnd);
        }
    }
    return lines;
}

// Only zones at least a quarter as wide as the page count. This runs before the page is trimmed,
// so the quarter refers to the full width.
Vtl::CArray<CSRect> findInvertedZones(const CKeyValuePage& page)
{
    Vtl::CArray<CSRect> zones;
    for (const CInvertedZone* zone : CollectObjectsInside(*page.GetContent().InvertedZones, page.Rect, *page.Region)) {
        if (zone->GetRect().Width() >= page.Rect.Width() / 4)
            zones.Add(zone->GetRect());
    }
    Vtl::QuickSort(zones, ByTop);
    return zones;
}

// How much text, and how many horizontal rules, cover each column of the page. Also finds the usual height of its lines.
Vtl::CArray<int> buildColumnsProfile(CKeyValuePage& page)
{
    CProfileBuilder profile(GetColumns(page.Rect));
    Vtl::CArray<CWeightedValue> heights;
    for (const CLineFragment* line : *page.Lines) {
        const CSRect& rect = line->GetRect();
        // Inverted lines and marks would fill columns and shift the usual height without being
        // plain text of keys or values.
        if (line->IsInverted || page.IsMark(*line) || !Contains(page.Rect, rect) ||
            !page.Context.GetRegion()->ContainsRect(rect))
            continue;
        // A text quality below 384 gives 0, from 384 on 1, from 640 on 2 and from 896 on 3.
        const int weight = std::max((line->GetTextQuality().Value() + 128) / 256 - 1, 0); // up to 3 for sure text
        const int height = page.Context.IsSourceText() ? (rect.Height() + line->CalculateRoughKernelRect().Height()) / 2
                                                       : rect.Height();
        heights.Add({height, rect.Width() * weight});
        profile.Add(GetColumns(rect), weight);
    }
    if (heights.empty())
        return {};
    // Must be set before the rules are collected, which compares bars with it. Wide lines of sure
    // text have the most weight in the median.
    page.LineHeight = GetWeightedMedian(heights);
    for (const CSRect& rule : page.CollectHorzRules(page.Rect))
        profile.Add(GetColumns(rule), 8);
    return profile.Build();
}

// Cuts off the columns at both sides that nothing covers.
void trimToText(Vtl::CArray<int>& columnsProfile, CKeyValuePage& page)
{
    // The rectangle moves along with the cells that are cut off, so cell 0 stays the column at
    // Rect.left.
    const int from = HistogramFindFirstNotLess(columnsProfile, 0, columnsProfile.Size(), 1);
    columnsProfile.erase(columnsProfile.begin(), columnsProfile.begin() + from);
    page.Rect.left += from;
    const int to = HistogramFindLastNotLess(columnsProfile, 0, columnsProfile.Size(), 1) + 1;
    if (to < columnsProfile.Size() - 1) { // a single white column may stay
        columnsProfile.SetSize(to);
        page.Rect.right = page.Rect.left + to;
    }
    // Later searches go by the region as well, so it has to shrink with the rectangle.
    page.Region->IntersectWithRect(page.Rect);
}

// Pieces of one rule are joined. None, unless the longest is nearly as wide as the text.
Vtl::CArray<CSRect> findLongRules(const CKeyValuePage& page)
{
    const CPageContent& content = page.GetContent();
    Vtl::CArray<CMergedSeparator> pieces;
    for (const CSRect& rule : page.CollectHorzRules(page.Rect)) {
        // Thicker bars are left out: with a line height of 40, those more than 20 high.
        if (rule.Height() <= page.LineHeight / 2)
            pieces.Add(CMergedSeparator(rule));
    }
    if (page.Context.IsSourceText()) {
        for (const CGradientSeparator* edge :
            CollectObjectsInside(*content.GradientSeparators[0], page.Rect, *page.Region))
            pieces.Add(CMergedSeparator(edge->GetRect()));
    }

    Vtl::CArray<CSRect> rules;
    int longest = 0;
    for (const CMergedSeparator& rule :
        CMergedSeparatorBuilder(page.LineHeight, /*maxGapAcross*/ 0, /*isVertical*/ false).Build(std::move(pieces))) {
        rules.Add(rule.GetRect());
        longest = std::max(longest, rule.GetRect().Width());
    }
    // On a page 800 wide the longest rule must reach 700. The others are then measured by it, not
    // by the page, and stay from 612 on.
    if (longest < page.Rect.Width() * 7 / 8)
        return {};
    std::erase_if(rules, [&](const CSRect& rule) { return rule.Width() < 7 * longest / 8; });
    // CountRulesAbove relies on this order.
    Vtl::QuickSort(rules, ByTop);
    return rules;
}

// Keys take less room than values: a gap in the left third of the text is the best.
CQuality ratePosition(const CSRect& text, const CSRect& gap)
{
    // For a text from 100 to 700 the rating is best up to a center of 300 and falls until 400, the
    // middle of the text.
    return CalculateDescendingQuality(GetCenterX(gap), (2 * text.left + text.right) / 3, GetCenterX(text)) |
           CQuality(768);
}

}

// A box with text behind it has more words and is no mark. Testing the count first also keeps an
// empty line from being accessed.
bool CKeyValuePage::IsMark(const CLineFragment& line) const
{
    return line.GetWordFragments().Size() == 1 && IsFilledSquareMark(*line.GetWordFragments()[0], LineHeight);
}

CSRect CKeyValuePage::GetLinesBounds(const CSRect& rect) const
{
    CSRect bounds;
    for (const CLineFragment* line : CollectLines(rect)) {
        if (GetArea(line->GetRect() & rect) >= 8 * GetArea(line->GetRect()) / 10)
            bounds |= line->GetRect();
    }
    return bounds;
}

// A line that crosses the gap with less than 8/10 on either side belongs to neither.
auto CKeyValuePage::GetSidesBounds(CSInterval rows) const -> CSides
{
    return {.Keys = GetLinesBounds({Rect.left, rows.start, Gap.left, rows.end}),
        .Values = GetLinesBounds({Gap.right, rows.start, Rect.right, rows.end})};
}

// Takes the black separators and also words that are really bars, since a rule may have been read
// as a word.
Vtl::CArray<CSRect> CKeyValuePage::CollectHorzRules(const CSRect& rect) const
{
    Vtl::CArray<CSRect> rules;
    for (const CBlackSeparator* rule : CollectObjectsInside(*GetContent().BlackSeparators[0], rect, *Region))
        rules.Add(rule->GetRect());
    for (const CWordFragment* word : CollectObjectsInRect(*GetContent().WordFragments, rect)) {
        const CSRect& bar = word->GetRect();
        // A bar of 40 by 5 needs 150 black pixels of its 200. The raster is tested for null before
        // its pixels are read.
        if (bar.Height() <= LineHeight && bar.Width() >= 4 * bar.Height() && word->RasterInfo != nullptr &&
            4LL * word->RasterInfo->BlackPixels >= 3 * GetArea(bar) && Contains(rect, bar) && Region->ContainsRect(bar))
            rules.Add(bar);
    }
    Vtl::QuickSort(rules, ByTop);
    return rules;
}

// A binary search, so Rules must be sorted by top. A rule that starts at y itself counts: for tops
// 100 and 200, y = 200 gives 2 and y = 199 gives 1.
int CKeyValuePage::CountRulesAbove(int y) const
{
    return static_cast<int>(std::ranges::upper_bound(Rules, y, {}, &CSRect::top) - Rules.begin());
}

// 2.2 points in pixels, about 9 at 300 dots per inch.
int CKeyValuePage::GetMaxStray() const
{
    return PointsToPixelsRational({22, 10}, GetContent().GetResolution());
}

std::unique_ptr<CKeyValuePage> FindKeyValuePage(const CDocumentModelContext& context)
{
    constexpr int maxInvertedZones = 11;
    constexpr CQuality rivalPenalty(819);
    auto page = std::make_unique<CKeyValuePage>(context);
    page->Incuts = FindPictureIncuts(context);
    page->Region = cutOutIncuts(context, page->Incuts);
    page->Rect = GetRegionRect(*page->Region);
    page->Lines = buildLines(*page);
    page->InvertedZones = findInvertedZones(*page);
    // Ends early where there is no text or too many inverted zones, before the profile is built.
    if (page->Lines->IsEmpty() || page->InvertedZones.Size() > maxInvertedZones)
        return nullptr;

    Vtl::CArray<int> columnsProfile = buildColumnsProfile(*page);
    trimToText(columnsProfile, *page);
    if (columnsProfile.empty())
        return nullptr;
    // Comes after trimming, because the length of a rule is compared with the width of the text.
    page->Rules = findLongRules(*page);
    const std::optional<CKeyValueGap> gap = FindKeyValueGap(*page, columnsProfile);
    if (!gap)
        return nullptr;
    // The gap takes its columns from the profile and its rows from the whole page.
    page->Gap = MakeRect(gap->Columns, GetRows(page->Rect), /*isVertical*/ false);
    page->GapQuality = gap->Quality;
    page->GapPlaceQuality = (gap->HasRival ? rivalPenalty : CQuality::BestQuality) *
                            ratePosition(page->Rect, page->Gap) * RateColumnsBesideGap(*page);
    // The move is needed: a conditional expression would copy the pointer, which a unique_ptr
    // doesn't allow.
    return page->GetQualityUpperBound() > CQuality::WorstQuality ? std::move(page) : nullptr;
}

}
