/*
 * Reads the text of a page and measures it for the search for keys and values. Picture incuts are
 * cut out of a copy of the region, lines are built in the rest, and their weighted coverage gives
 * the usual line height and a profile of the columns. The rectangle, region and profile are then
 * trimmed together, and the long rules are sought last, since their lengths are compared with the
 * trimmed width. The queries of CKeyValueText serve both this reading and its later users.
 */
#include "BusinessPages/KeyValue/KeyValueText.h"

#include "BusinessPages/KeyValue/PictureIncuts.h"
#include "TableGrid/TableText.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/MergedSeparator.h"

namespace Velmora {

namespace {

// What stands between an incut and the side of the page goes with it.
CRegionPtr cutOutIncuts(const CDocumentModelContext& context, const CTextColumnIncuts& incuts)
{
    // The region belongs to the context and is cut in a copy.
    const CRegionPtr region = context.GetRegion()->Clone();
    for (const CTextColumnIncut& incut : incuts) {
        // A left incut from 200 to 400 on a page that begins at 0 takes away 0 to 400, so no strip
        // of region remains outside it.
        CSRect rect = incut.Rect;
        (incut.IsLeft() ? rect.left = context.GetRect().left : rect.right = context.GetRect().right);
        region->SubtractRect(rect);
    }
    return region;
}

Vtl::CPtr<CLineFragments> buildLines(const CDocumentModelContext& context, const Image::IRegion& region)
{
    const Vtl::CPtr<CLineFragments> lines = BuildLinesForTableAnalysis(region, context.PageObjects);
    if (!context.IsSourceText() || !context.PageObjects->HasSourceObjects()) {
        for (const CLineFragment* line : *lines) {
            line->CalculateKernelByLetters(
                context.IsCjkText(), context.IsSourceText(), line->KernelStart, line->KernelEnd);
        }
    }
    return lines;
}

Vtl::CArray<CSRect> findInvertedZones(const CPageContent& content, const Image::IRegion& region)
{
    const CSRect rect = GetRegionRect(region);
    Vtl::CArray<CSRect> zones;
    for (const CInvertedZone* zone : CollectObjectsInside(*content.InvertedZones, rect, region)) {
        // Narrower zones are dropped here, so they don't count towards the limit that makes
        // ReadKeyValueText give up.
        if (zone->GetRect().Width() >= rect.Width() / 4)
            zones.Add(zone->GetRect());
    }
    Vtl::QuickSort(zones, ByTop);
    return zones;
}

bool isMark(const CLineFragment& line, int lineHeight) // -1: not known yet
{
    return line.GetWordFragments().Size() == 1 && IsFilledSquareMark(*line.GetWordFragments()[0], lineHeight);
}

// How much text covers each column of the rectangle, and the usual height of its lines. -1: there are none.
int measureLines(
    const CDocumentModelContext& context, const CLineFragments& lines, const CSRect& rect, CProfileBuilder& profile)
{
    Vtl::CArray<CWeightedValue> heights;
    for (const CLineFragment* line : lines) {
        const CSRect& lineRect = line->GetRect();
        if (line->IsInverted || isMark(*line, /*lineHeight*/ -1) || !Contains(rect, lineRect) ||
            !context.GetRegion()->ContainsRect(lineRect))
            continue;
        // Quality 1024 gives 3, 384 gives 1, and 383 gives 0. A line of weight 0 covers no column,
        // yet it still enters the heights, so -1 means that no line passed the filter above.
        const int weight = std::max((line->GetTextQuality().Value() + 128) / 256 - 1, 0); // up to 3 for sure text
        // In source text the full height is averaged with that of the kernel: 30 and 20 give 25.
        const int height = context.IsSourceText() ? (lineRect.Height() + line->CalculateRoughKernelRect().Height()) / 2
                                                  : lineRect.Height();
        heights.Add({height, lineRect.Width() * weight});
        profile.Add(GetColumns(lineRect), weight);
    }
    return heights.empty() ? -1 : GetWeightedMedian(heights);
}

// Cuts off the columns at both sides that nothing covers.
void trimToText(CKeyValueText& text)
{
    Vtl::CArray<int>& profile = text.ColumnsProfile;
    const int from = HistogramFindFirstNotLess(profile, 0, profile.Size(), 1);
    // The profile and the left side move by the same amount, because index 0 must remain the
    // column at Rect.left.
    profile.erase(profile.begin(), profile.begin() + from);
    text.Rect.left += from;
    const int to = HistogramFindLastNotLess(profile, 0, profile.Size(), 1) + 1;
    // In a profile of 100 columns, 98 as the last covered index changes nothing, while 97 cuts it
    // to 98 columns.
    if (to < profile.Size() - 1) { // a single white column may stay
        profile.SetSize(to);
        text.Rect.right = text.Rect.left + to;
    }
    text.Region->IntersectWithRect(text.Rect);
}

// Pieces of one rule are joined. None, unless the longest is nearly as wide as the text.
Vtl::CArray<CSRect> findLongRules(const CKeyValueText& text)
{
    const CPageContent& content = text.GetContent();
    Vtl::CArray<CMergedSeparator> pieces;
    for (const CSRect& rule : text.CollectHorzRules(text.Rect)) {
        // Thicker bars are left to other uses of CollectHorzRules, which accepts them up to a
        // whole line height.
        if (rule.Height() <= text.LineHeight / 2)
            pieces.Add(CMergedSeparator(rule));
    }
    if (text.Context.IsSourceText()) {
        for (const CGradientSeparator* edge :
            CollectObjectsInside(*content.GradientSeparators[0], text.Rect, *text.Region))
            pieces.Add(CMergedSeparator(edge->GetRect()));
    }

    Vtl::CArray<CSRect> rules;
    int longest = 0;
    for (const CMergedSeparator& rule :
        CMergedSeparatorBuilder(text.LineHeight, /*maxGapAcross*/ 0, /*isVertical*/ false).Build(std::move(pieces))) {
        rules.Add(rule.GetRect());
        longest = std::max(longest, rule.GetRect().Width());
    }
    // In a text 800 pixels wide the longest rule needs 700; then those of at least 612 are kept.
    // If the longest falls short, none count.
    if (longest < text.Rect.Width() * 7 / 8)
        return {};
    std::erase_if(rules, [&](const CSRect& rule) { return rule.Width() < 7 * longest / 8; });
    // CountRulesAbove does a binary search by top and depends on this order.
    Vtl::QuickSort(rules, ByTop);
    return rules;
}

}

bool CKeyValueText::IsMark(const CLineFragment& line) const
{
    return isMark(line, LineHeight);
}

CSRect CKeyValueText::GetLinesBounds(const CSRect& rect) const
{
    CSRect bounds;
    for (const CLineFragment* line : CollectLines(rect)) {
        // A line counts with four fifths of its area inside, but then its whole rectangle is
        // added, so the bounds may reach beyond the given one.
        if (GetArea(line->GetRect() & rect) >= 8 * GetArea(line->GetRect()) / 10)
            bounds |= line->GetRect();
    }
    return bounds;
}

Vtl::CArray<CSRect> CKeyValueText::CollectHorzRules(const CSRect& rect) const
{
    Vtl::CArray<CSRect> rules;
    for (const CBlackSeparator* rule : CollectObjectsInside(*GetContent().BlackSeparators[0], rect, *Region))
        rules.Add(rule->GetRect());
    for (const CWordFragment* word : CollectObjectsInRect(*GetContent().WordFragments, rect)) {
        const CSRect& bar = word->GetRect();
        // A bar of 80 by 20 pixels needs 1200 black ones of its 1600. Unlike separators, words are
        // collected by mere contact with the rectangle, hence the checks that the bar lies inside
        // it and the region.
        if (bar.Height() <= LineHeight && bar.Width() >= 4 * bar.Height() && word->RasterInfo != nullptr &&
            4LL * word->RasterInfo->BlackPixels >= 3 * GetArea(bar) && Contains(rect, bar) && Region->ContainsRect(bar))
            rules.Add(bar);
    }
    Vtl::QuickSort(rules, ByTop);
    return rules;
}

int CKeyValueText::CountRulesAbove(int y) const
{
    // With tops at 100, 200 and 200, row 99 gives 0, row 150 gives 1 and row 200 gives 3.
    return static_cast<int>(std::ranges::upper_bound(Rules, y, {}, &CSRect::top) - Rules.begin());
}

int CKeyValueText::GetMaxStray() const
{
    // 2.2 points, about 9 pixels at 300 dpi, so the tolerance is the same on paper at each
    // resolution.
    return PointsToPixelsRational({22, 10}, GetContent().GetResolution());
}

std::optional<CKeyValueText> ReadKeyValueText(const CDocumentModelContext& context)
{
    constexpr int maxInvertedZones = 11, ruleWeight = 8;
    const CTextColumnIncuts incuts = FindPictureIncuts(context);
    const CRegionPtr region = cutOutIncuts(context, incuts);
    const Vtl::CPtr<CLineFragments> lines = buildLines(context, *region);
    const Vtl::CArray<CSRect> invertedZones = findInvertedZones(*context.PageObjects->GetContent(), *region);
    if (lines->IsEmpty() || invertedZones.Size() > maxInvertedZones)
        return std::nullopt;
    const CSRect rect = GetRegionRect(*region);
    CProfileBuilder profile(GetColumns(rect));
    const int lineHeight = measureLines(context, *lines, rect, profile);
    if (lineHeight == -1)
        return std::nullopt;

    // The profile is still empty here: the rules that complete it are collected by a method of
    // this very object, which needs its region and line height.
    CKeyValueText text{context, incuts, region, rect, lines, lineHeight, /*ColumnsProfile*/ {}, invertedZones};
    // One rule weighs more than two lines of sure text. Columns that are covered by rules alone
    // also survive the trimming.
    for (const CSRect& rule : text.CollectHorzRules(rect))
        profile.Add(GetColumns(rule), ruleWeight);
    text.ColumnsProfile = profile.Build();
    trimToText(text);
    // Lines of weight 0 yield a height but cover nothing, so the profile can be empty even though
    // lines were found.
    if (text.ColumnsProfile.empty())
        return std::nullopt;
    text.Rules = findLongRules(text);
    return text;
}

}
