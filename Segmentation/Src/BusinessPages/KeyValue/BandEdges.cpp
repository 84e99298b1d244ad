// Both searches walk away from the band until rows have keys or values instead of crossing text. The edge lies in the
// white next to that place: on the band's side of it, unless the white behind it is clearly higher than what the band
// would lose.

#include "BusinessPages/KeyValue/BandEdges.h"

#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

static constexpr int none = -1;

static bool isClearlyHigher(int whiteHeight, int lostHeight)
{
    // White of 16 rows is clearly higher than a loss of 10, white of 15 isn't. If either height is
    // unknown, the answer is no.
    return whiteHeight != none && lostHeight != none && 2 * whiteHeight > 3 * lostHeight;
}

CBandEdgesFinder::CBandEdgesFinder(const CKeyValuePage& page)
    : page(page),
      reachUp(RoundRational({5 * page.LineHeight, 4})),
      reachDown(page.Context.IsSourceText() ? RoundRational({page.LineHeight, 10}) : reachUp),
      maxBreak(PointsToPixels(1, page.GetContent().GetResolution()))
{
}

int CBandEdgesFinder::FindTop(int row, int limit) const
{
    if (row <= limit)
        return limit;
    const CRowProfile& inner = page.Rows.Inner;
    const int pageTop = page.Rect.top, rulesAbove = page.CountRulesAbove(row);
    // The bottom of the nearest long rule above, which the band can't cross.
    const int minTop = rulesAbove > 0 ? page.Rules[rulesAbove - 1].bottom : none;
    int y = row, lastCrossing = none;
    for (;; --y) {
        if (y <= limit)
            return limit;
        if (y <= minTop)
            return y;
        if (IsGapFilled(page, y))
            lastCrossing = y;
        else if ((lastCrossing == none || lastCrossing - y > maxBreak) && inner[y] != 0 &&
                 isKeyValueText(std::max(y + 1 - reachUp, pageTop), y + 1, /*valuesOnly*/ false))
            break;
    }

    // The loop ended on a line of keys or values. This measures the white above that line, if
    // there is text within reach beyond it.
    const int white = inner.FindLastWhite(std::max(y - reachUp, pageTop), y);
    int whiteHeight = none;
    if (white > pageTop) {
        const int text = inner.FindLastFilled(std::max(white - reachUp, pageTop), white);
        if (text >= pageTop)
            whiteHeight = white - text;
    }
    // If that white is clearly higher than the distance from the line to the crossing text, the
    // line is nearer to the band and joins it. White of 20 against a distance of 12 is enough.
    if (isClearlyHigher(whiteHeight, lastCrossing == none ? none : lastCrossing - y)) {
        const int top = inner.FindLastWhite(std::max(y - reachUp, pageTop), std::min(row, y + 1)) + 1;
        return std::max(top, limit);
    }
    // Otherwise the line stays outside, and the band begins in the white below it.
    return inner.FindFirstWhite(y, lastCrossing == none ? page.Rect.bottom : std::min(row, lastCrossing + 1));
}

int CBandEdgesFinder::FindBottom(int start, int limit) const
{
    const CRowProfile& inner = page.Rows.Inner;
    const int pageBottom = page.Rect.bottom, rulesAbove = page.CountRulesAbove(start - 1);
    // The top of the next long rule, or the end of the page if no rule follows.
    const int maxBottom = rulesAbove < page.Rules.Size() ? page.Rules[rulesAbove].top : pageBottom;
    int y = start, lastCrossing = none, reachEnd = none;
    for (;; ++y) {
        if (y >= limit)
            return limit;
        if (y >= maxBottom)
            return y;
        // The tested row is the one above y, because y is the end of the band and not part of it.
        reachEnd = std::min(pageBottom, y - 1 + reachDown);
        if (IsGapFilled(page, y - 1))
            lastCrossing = y;
        else if ((lastCrossing == none || y - lastCrossing > maxBreak) && inner[y - 1] != 0 &&
                 isKeyValueText(y - 1, reachEnd, /*valuesOnly*/ true))
            break;
    }

    // Just above the line that ended the search, so this result leaves that line out of the band.
    const int bottom = inner.FindLastWhite(lastCrossing == none ? page.Rect.top : lastCrossing, y) + 1;
    const auto [keys, values] = page.GetSidesBounds({y - 1, reachEnd});
    // Keys and values with a wide gap between them are a clear pair, so the line stays out. At a
    // line height of 40 the gap must be over 52.
    if (!keys.IsEmpty() && !values.IsEmpty() && 10 * (values.left - keys.right) > 13 * page.LineHeight)
        return bottom;
    const int white = inner.FindFirstWhite(y, std::min(y + reachDown, pageBottom));
    if (white + 1 >= pageBottom)
        return bottom;
    const int whiteReach = std::min(white + reachDown, pageBottom);
    const int text = inner.FindFirstFilled(white, whiteReach);
    const int crossing = page.Rows.Gap.FindFirstFilled(white, whiteReach);
    // The next text already crosses the gap in its first row, so the line isn't added to this
    // band.
    if (crossing != pageBottom && crossing == text)
        return bottom;
    // The line joins the band only if keys follow below the white, more than a line height above
    // the end of the page, and the white is clearly higher than the distance to the crossing text.
    const bool hasKeysBelow = page.Rows.Keys.FindFirstFilled(white + 1, pageBottom) < pageBottom - page.LineHeight;
    return hasKeysBelow && isClearlyHigher(text - white, lastCrossing == none ? none : y - lastCrossing)
               ? inner.FindFirstWhite(y, std::min(limit, y + reachDown))
               : bottom;
}

// A rule at the gap parts keys from values, too. Of the values only the third next to the gap counts.
bool CBandEdgesFinder::isKeyValueText(int top, int bottom, bool valuesOnly) const
{
    const CSRect &rect = page.Rect, &gap = page.Gap.Rect;
    if (HasObjectsInRect(*page.GetContent().BlackSeparators[1], {gap.left, top, gap.right, bottom}) ||
        !page.Rows.GapRules.IsWhite(top, bottom))
        return true;
    // The gap must be free and a side beside it must not be. With the gap ending at 900 and the
    // page at 1500, values are looked for from 900 to 1100.
    return isFree({gap.left, top, gap.right, bottom}) &&
           (!isFree({gap.right, top, (rect.right + 2 * gap.right) / 3, bottom}) ||
               (!valuesOnly && !isFree({rect.left, top, gap.left, bottom})));
}

bool CBandEdgesFinder::isFree(const CSRect& rect) const
{
    const CLines lines = page.CollectLines(rect);
    // Lines that reach into the rectangle by no more than the permitted stray don't count.
    return std::ranges::none_of(
        lines, [&](const CLineFragment* line) { return GetHorzOverlap(line->GetRect(), rect) > page.GetMaxStray(); });
}

}
