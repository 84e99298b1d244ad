/*
 * Holds what one search for tables works on and collects its results. The constructor gathers the
 * visible rules, adds those it makes from the borders of inverted zones and from broken rules, and
 * picks the white separators. SetLines must follow before anything reads Lines or LineHeight,
 * because lines that are built here are broken at those separators. The families then read these
 * fields and hand in places through Add, while FitToWords adjusts a rectangle to the words around
 * it without leaving the region.
 */
#include "Tables/Hypotheses/TableSearch.h"

#include "Platform/Language/LanguageGroup.h"
#include "Tables/Hypotheses/RegionLines.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/MergedSeparator.h"

#include <ranges>

namespace Velmora {

namespace {

using CRules = Vtl::CArray<Vtl::CPtr<const CBlackSeparator>>;

Vtl::CPtr<const CBlackSeparator> makeRule(const CSRect& rect, bool isVertical)
{
    return new CBlackSeparator(rect, isVertical, CQuality::BestQuality);
}

// A dark area with light text is often the head of a table, or every second row.
CRules makeZoneBorders(const CPageContent& content)
{
    // Indexed by isVertical: horizontal borders at false, vertical ones at true.
    Vtl::CArray<CSRect> borders[2];
    for (const CInvertedZone* zone : *content.InvertedZones)
        zone->GetBorderRects(borders[false], borders[true]);
    CRules rules;
    for (const bool isVertical : {false, true})
        for (const CSRect& border : borders[isVertical])
            rules.Add(makeRule(border, isVertical));
    return rules;
}

// A worn rule comes as short ones with dashes and rows of dots between them.
CRules joinBrokenRules(const CPageContent& content, const CSRect& rect)
{
    const int resolution = content.GetResolution();
    const int maxDashThickness = PointsToPixelsRational({3, 2}, resolution);
    const int maxGap = PointsToPixels(8, resolution), maxThickness = PointsToPixels(2, resolution);
    const auto getThickness = [](const CSRect& place) { return std::min(place.Width(), place.Height()); };

    const auto textures = CollectObjectsInRect(*content.TextureAreas, rect);
    // A dash was taken for a word but has the worst text quality. It is no higher than wide, at
    // most 1.5 points thick (about 6 pixels at 300 dpi), and lies wholly in the rectangle and off
    // the textures, whose specks look alike.
    const auto isDash = [&](const CWordFragment& word) {
        const CSRect& place = word.GetRect();
        return word.TextQuality == CQuality::WorstQuality && !word.IsInverted && place.Height() <= place.Width() &&
               getThickness(place) <= maxDashThickness && Contains(rect, place) && !word.HasShape() &&
               std::ranges::none_of(
                   textures, [&](const CTextureArea* texture) { return texture->GetRegion()->IntersectsRect(place); });
    };

    Vtl::CArray<CMergedSeparator> pieces;
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[false], rect)) {
        const CSInterval rows = GetRows(rule->GetRect());
        pieces.Add(CMergedSeparator(rule->GetRect()));
        // The strip runs across the page, so isDash checks that the word lies in the rectangle.
        // Dots are not checked here; addRule later drops a joined rule that lies too far outside
        // the region. Neither dashes nor dots are seeds, so a chain without a printed rule does
        // not pass below.
        for (const CWordFragment* word : CollectObjectsInHorzStrip(*content.WordFragments, rows.start, rows.end))
            if (isDash(*word))
                pieces.Add(CMergedSeparator(word->GetRect(), false));
        for (const CDottedSeparator* dots :
            CollectObjectsInHorzStrip(*content.DottedSeparators[false], rows.start, rows.end))
            pieces.Add(CMergedSeparator(dots->GetRect(), false));
    }

    constexpr int minPrintedCount = 2, minJoinedCount = 2;
    CRules joined;
    for (const CMergedSeparator& rule : CMergedSeparatorBuilder(maxGap, 0, false).Build(std::move(pieces))) {
        // A rule that merged with nothing is already among the rules of the search and would only
        // repeat. The joined one must stay thin, and its rows must meet at least two printed
        // rules, so one rule with stray dashes beside it does not count.
        const CSRect& place = rule.GetRect();
        if (rule.HasSeed && rule.HasOtherPiece && getThickness(place) <= maxThickness &&
            CollectObjectsInHorzStrip(*content.BlackSeparators[false], place.top, place.bottom).Size() >=
                minPrintedCount)
            joined.Add(makeRule(place, false));
    }
    // A single joined rule is likely to be chance and gives an empty result; two or more are all
    // returned.
    return joined.Size() >= minJoinedCount ? joined : CRules();
}

}

CTableSearch::CTableSearch(
    const Image::IRegion& region, const CPagePtr& page, const CTableHypothesesFinderParams& params)
    : Region(region),
      Rect(GetRegionRect(region)),
      Page(*page),
      Content(*page->GetContent()),
      Params(params),
      IsSourceText(page->GetLanguageInfo()->TextType == Corvaine::TT_Source)
{
    // Without the gradient ones only ruled separators are taken.
    const CSeparatorKinds kinds = params.IgnoreGradientSeparators ? SK_Ruled : SK_Visible;
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(Content, Rect, isVertical, kinds))
            addRule(rule);
    if (!params.IgnoreInvertedZoneBorders)
        ownRules.AppendArray(makeZoneBorders(Content));
    if (params.IsExtendedSearch)
        ownRules.AppendArray(joinBrokenRules(Content, Rect));
    // ownRules keeps these separators alive as long as the search, for Rules only refers to them.
    for (const CBlackSeparator* rule : ownRules)
        addRule(rule);

    WhiteSeparators = CollectSeparatorVariantsInRect(Content, Rect, true, SK_White);
    // A gap must keep to the columns of the rectangle but may stick out above and below. It must
    // also meet the region itself, which can be smaller than the rectangle around it.
    std::erase_if(WhiteSeparators, [&](CSeparatorVariant gap) {
        return !Contains(GetColumns(Rect), GetColumns(gap.GetRect())) || !Region.IntersectsRect(gap.GetRect());
    });
}

// If it lies in the region, give or take a tenth.
void CTableSearch::addRule(CSeparatorVariant rule)
{
    // Nine tenths in whole numbers: of a rule with an area of 200, at least 180 must lie in the
    // region, as 10 * 180 = 9 * 200.
    if (10 * Region.GetAreaInRect(rule.GetRect()) >= 9 * GetArea(rule.GetRect()))
        Rules.Add(rule);
}

void CTableSearch::SetLines(const Vtl::CPtr<const CLineFragments>& lines)
{
    Lines = lines;
    if (!lines) {
        // A copy, so that the white separators do not end up among the rules.
        CSeparatorVariants separators = Rules;
        separators.AppendArray(WhiteSeparators);
        Lines = BuildRegionLines(Region, Page, separators);
    }
    const int languageGroup = Page.GetLanguageInfo()->GetLanguageGroup();
    if (IsSourceText) {
        const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
        for (const CLineFragment* line : *Lines)
            line->CalculateKernelByLetters(isHieroglyphic, true, line->KernelStart, line->KernelEnd);
    }
    LineHeight = CalculateTypicalLineHeight(*Lines, languageGroup);
}

void CTableSearch::Add(const CSRect& rect, THypothesisSource source)
{
    if (!rect.IsEmpty() && !IsFull())
        Found.Add({rect, source});
}

// Take columns 100 to 200 and a margin of 10. A word from 195 to 206 widens the rectangle to 206.
// One from 195 to 215 sticks out too far and is not taken in, nor is one from 204 to 208, which
// does not touch the rectangle; yet either of them keeps it from growing by the whole margin.
CSRect CTableSearch::FitToWords(const CSRect& rect, int margin) const
{
    if (rect.IsEmpty())
        return rect;
    const CSRect outer = growInRegion(rect, margin);
    CSRect fitted = rect;
    bool hasWordOutside = false;
    for (const CWordFragment* word : CollectObjectsInRect(*Content.WordFragments, outer)) {
        if (Contains(rect, word->GetRect()))
            continue;
        hasWordOutside = true;
        if (Intersects(rect, word->GetRect()) && Contains(outer, word->GetRect()))
            fitted |= word->GetRect();
    }
    return hasWordOutside ? fitted : outer;
}

// Each side moves as far as the region has all of the strip that it sweeps over.
CSRect CTableSearch::growInRegion(const CSRect& rect, int margin) const
{
    // The sides move one after another, and each strip is as long as the rectangle has become by
    // then, so the corners are checked too.
    CSRect grown = rect;
    for (const TSide side : AllSides) {
        const int outwards = IsStartSide(side) ? -1 : 1;
        const auto getStrip = [&](int width) {
            return GetStripBeside(grown, side, GetSideCoordinate(grown, side) + outwards * width);
        };
        const auto widths = std::views::iota(1, margin + 1);
        // A binary search: when a strip lies in the region, so do all narrower ones. If widths 1
        // to 6 fit and 7 does not, the position found is 6, which is the width to grow by; it is 0
        // when not even 1 fits.
        const auto firstTooWide =
            std::ranges::partition_point(widths, [&](int width) { return Region.ContainsRect(getStrip(width)); });
        grown |= getStrip(static_cast<int>(firstTooWide - widths.begin()));
    }
    return grown;
}

}
