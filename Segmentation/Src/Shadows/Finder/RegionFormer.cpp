/*
 * Works out what is left of the page once the objects have been judged. Rows and columns are
 * handled separately: profiles of content and shadow are summed up to a cost for each place of the
 * border, and the sides of the kept rectangle move out to the cheapest places. The objects that
 * aren't shadow then limit the result. Last, the left and right sides are checked for text and
 * shadow that interlock; if just one has them, the region is cut along the text there. The search
 * is only read, so its statuses and KeptRect must be final before.
 */
#include "Shadows/Finder/RegionFormer.h"

#include "Shadows/Finder/RegionCut.h"
#include "Toolset/Src/Numbers/Histogram.h"

#include <numeric>

namespace Velmora {

namespace {

using CCosts = Vtl::CArray<long long>; // in pixels

// Cell i includes place i itself; there is no zero in front.
CCosts accumulate(const Vtl::CArray<int>& profile)
{
    CCosts sums(profile.Size());
    std::inclusive_scan(profile.begin(), profile.end(), sums.begin(), std::plus(), 0LL);
    return sums;
}

// What it costs to have the border of the page at each row (isVertical) or column: content beyond it, and shadow
// between it and the middle. Undecided objects on this side pay twice for themselves.
CCosts calculateBorderCosts(const CShadowSearch& search, const CSRect& pageRect, bool isVertical)
{
    // The cells of the profiles are used as page coordinates from here on, so the page must begin
    // at 0.
    const CSInterval page = GetExtentAlong(pageRect, isVertical);
    const CSRect strip = MakeRect(page, GetExtentAcross(search.KeptRect, isVertical), isVertical);
    CProfileBuilder contentProfile(page), shadowProfile(page);
    for (const CJudgedObject& object : search.Objects) {
        const bool isShadow = object.Status == TShadowObjectStatus::Shadow;
        // With a text height of 30, shadow words under 10 pixels both ways don't count.
        const bool isSpeck = object.IsWord() && isShadow &&
                             3 * std::max(object.Rect.Width(), object.Rect.Height()) < search.Context.TextHeight;
        if (isSpeck || !Intersects(object.Rect, strip))
            continue;
        CProfileBuilder& profile = object.Status == TShadowObjectStatus::Content ? contentProfile : shadowProfile;
        for (const CSRect& rect : search.GetRects(object.Object)) {
            const int width = GetExtentAcross(rect & strip, isVertical).Length();
            // Negative, so that a border beyond an undecided object gets cheaper: 10 pixels of it
            // in a row take 20 off.
            profile.Add(
                GetExtentAlong(rect, isVertical), object.Status == TShadowObjectStatus::Undecided ? -2 * width : width);
        }
    }

    const CCosts content = accumulate(contentProfile.Build()), shadow = accumulate(shadowProfile.Build());
    const int middle = GetCenter(GetExtentAlong(search.KeptRect, isVertical));
    CCosts costs(content.Size());
    for (int i = 0; i < costs.Size(); ++i) {
        // With shadow 4, 4, 0, 0, 0, content 0, 0, 0, 5, 5 and the middle at 3, the costs are 4,
        // 0, 0, 5, 0. A kept start of 3 then moves to 1, the outer of the two free places.
        costs[i] = i < middle ? shadow[middle] - shadow[i] + content[i]
                              : shadow[i] - shadow[middle] + content.back() - content[i];
    }
    return costs;
}

// To the cheapest places; of equal ones, to the outermost.
CSInterval growToBestBorders(CSInterval kept, const CCosts& costs)
{
    CSInterval grown = kept;
    // The range stops before kept.start, so a side that isn't at the page's edge moves out by at
    // least one place.
    if (kept.start > 0)
        grown.start = std::ranges::min_element(costs.begin(), costs.begin() + kept.start) - costs.begin();
    // Searched backwards to meet the outermost first. The end is exclusive: of 100 places with the
    // best at 95, the reverse index is 4 and the end 96.
    if (kept.end < costs.Size())
        grown.end = costs.Size() - (std::min_element(costs.rbegin(), costs.rend() - kept.end) - costs.rbegin());
    return grown;
}

// The lines that are surely text and lie in the rectangle that the search keeps.
Vtl::CArray<CSRect> collectTextLines(const CShadowSearch& search)
{
    Vtl::CArray<CSRect> lines;
    for (const auto& collection : {search.Context.HorizontalLines, search.Context.VerticalLines}) {
        for (const auto& line : *collection) {
            if (Contains(search.KeptRect, line->GetRect()) && line->GetTextQuality() > CQuality(512))
                lines.Add(line->GetRect());
        }
    }
    return lines;
}

// What is left of the rectangle next to its left or right side.
CSRect keepWidth(const CSRect& rect, TSide side, int width)
{
    return side == S_Left ? CSRect(rect.left, rect.top, std::min(rect.left + width, +rect.right), rect.bottom)
                          : CSRect(std::max(rect.right - width, +rect.left), rect.top, rect.right, rect.bottom);
}

// Whether text and shadow don't meet along the left or right side of the rectangle.
bool isSideClean(const CShadowSearch& search, const Vtl::CArray<CSRect>& lines, const CSRect& rect, TSide side)
{
    const int width = search.KeptRect.Width() / 10;
    const int textSide = GetSideCoordinate(GetBoundingRect(lines), side);
    CSRect text; // where the outermost lines begin or end
    for (const CSRect& line : lines) {
        if (std::abs(GetSideCoordinate(line, side) - textSide) <= width)
            text |= line;
    }
    text = keepWidth(text, side, width);
    const CSRect edge = keepWidth(rect, side, width);
    const CSRect place = text & MakeRect(GetColumns(edge), GetRows(text), false);

    long long linesArea = 0, shadowArea = 0;
    for (const CSRect& line : lines)
        linesArea += GetArea(line & place);
    for (const CJudgedObject& object : search.Objects) {
        const bool reachesOut = side == S_Left ? object.Rect.left < text.left : object.Rect.right > text.right;
        if (!object.IsWord() || object.Status != TShadowObjectStatus::Shadow || !reachesOut ||
            !Intersects(object.Rect, place))
            continue;
        // Only shadow with at least half of its area outside the rectangle counts.
        if (2 * GetAreaInRect(object.Object, rect) <= GetArea(object.Object))
            shadowArea += GetAreaInRect(object.Object, place);
    }
    // Both areas must exceed the limit for text and shadow to meet: 1800 pixels each at a text
    // height of 30. Without lines a side is clean.
    return std::min(linesArea, shadowArea) <= 2LL * search.Context.TextHeight * search.Context.TextHeight;
}

}

CPageWithoutShadows FormPageWithoutShadows(
    const CShadowSearch& search, const Image::IRegion& region, const CPageContent& content)
{
    const CSRect &kept = search.KeptRect, &pageRect = content.GetPageRect();
    const CSInterval rows = growToBestBorders(GetRows(kept), calculateBorderCosts(search, pageRect, true));
    const CSInterval columns = growToBestBorders(GetColumns(kept), calculateBorderCosts(search, pageRect, false));
    const CSRect grown = MakeRect(rows, columns, true) & GetRegionRect(region);

    // No further than the objects reach that aren't shadow.
    CSRect limit = kept;
    // Undecided objects extend the limit too, with their whole rectangle even if they only reach
    // into the kept one.
    for (const CJudgedObject& object : search.Objects) {
        if (object.Status != TShadowObjectStatus::Shadow && Intersects(object.Rect, kept))
            limit |= object.Rect;
    }
    const int margin = search.Context.TextHeight;
    CSRect rect = grown & limit, rectWithMargin = grown & Inflated(limit, margin, margin);
    if (rect.IsEmpty())
        rect = rectWithMargin = kept;

    const Vtl::CArray<CSRect> lines = collectTextLines(search);
    const bool isLeftClean = isSideClean(search, lines, rect, S_Left);
    // Where both sides are clean or neither is, the plain rectangle stays.
    if (isLeftClean == isSideClean(search, lines, rect, S_Right))
        return {rect, Image::CreateRegion(rectWithMargin)};
    const CRegionPtr cut = CutRegionBesideText(search, region, content, isLeftClean ? S_Right : S_Left, rectWithMargin);
    // The cut can lose sure content, as it keeps only rows of the text and what lies in the
    // region, so that content is put back.
    cut->UniteWith(*CreateRegionFromSRects(search.ContentRects));
    return {rect, cut};
}

}
