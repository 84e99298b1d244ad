/*
 * Finds bounds on demand and remembers them by the x at which they were sought. A request is
 * narrowed to a window around x; an entry already keyed in that window answers it, and otherwise
 * words, gaps and rules are gathered there and a new bound is tried. Failures are stored too, as
 * empty entries. As an entry may come from another x, each answer is checked against the interval
 * of the present request.
 */
#include "MultiColumn/IntercolumnBounds/IntercolumnBoundsMap.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

CGapSurroundings collectSurroundings(const CPageContent& content, const CSRect& window)
{
    CGapSurroundings found;
    found.Words = CollectObjectsInRect(*content.WordFragments, window);
    // Words that stick out above or below the window are dropped, even if most of their height is
    // inside.
    std::erase_if(
        found.Words, [&](const CWordFragment* word) { return !Contains(GetRows(window), GetRows(word->GetRect())); });
    found.WhiteSeparators = CollectObjectsInRect(*content.WhiteSeparators[1], window);
    found.Rules = CollectObjectsInRect(*content.BlackSeparators[1], window);
    found.CrossRules = CollectSeparatorVariantsInRect(content, window, /*isVertical*/ false, SK_Ruled);
    return found;
}

// It is sure enough, and as long as more than half of the columns.
bool isAcceptable(const CIntercolumnsBound& bound, CSInterval rows)
{
    constexpr CQuality minQuality{257};
    // Of 100 rows an overlap of 50 is too little, and 51 is enough.
    return 2 * GetOverlap({bound.GetTop(), bound.GetBottom()}, rows) > rows.Length() &&
           bound.GetQuality() >= minQuality;
}

}

CIntercolumnBoundsMap::CIntercolumnBoundsMap(const CColumnedRegion& region)
    : region(region),
      scale{region.GetContent().GetResolution(), region.TextHeight, region.VerticalSpacing, region.HorizontalSpacing,
          region.Context.PageObjects->IsSourceImageSynthetic()}
{
}

CIntercolumnsBound* CIntercolumnBoundsMap::FindBound(int x, CSInterval interval)
{
    if (interval.Length() < 2 || x <= interval.start || x >= interval.end)
        return nullptr;
    const int halfWidth = scale.GetSearchWidth() / 2;
    const CSRect window(std::max<int>(x - halfWidth, interval.start), region.WorkingRect.top,
        std::min<int>(x + halfWidth, interval.end), region.WorkingRect.bottom);
    // This takes the leftmost key in the window, not the nearest to x. With keys 80 and 130 and a
    // window of 90 to 120 it finds 130, which is outside, so a new search is made.
    auto found = bounds.lower_bound(window.left);
    if (found == bounds.end() || found->first >= window.right)
        found = bounds.emplace(x, createBound(x, window)).first;
    auto& bound = found->second;
    // The pointer stays valid while the map grows, as map nodes don't move.
    return bound && Contains(interval, bound->GetInterval()) ? &*bound : nullptr;
}

// What the page knows of gaps and rules may lead astray: without it, the words alone get a second chance.
std::optional<CIntercolumnsBound> CIntercolumnBoundsMap::createBound(int x, const CSRect& window) const
{
    const CSRect area = MakeRect(GetColumns(window), GetRows(region.Context.GetRect()), /*isVertical*/ false);
    CGapSurroundings surroundings = collectSurroundings(region.GetContent(), window);
    for (;;) {
        auto bound = CreateIntercolumnBound(x, area, surroundings, scale);
        const bool isUsable = bound && !bound->GetInterval().IsEmpty();
        if (isUsable && isAcceptable(*bound, GetRows(region.WorkingRect)))
            return bound;
        const bool isAtX = isUsable && bound->GetInterval().start <= x && x < bound->GetInterval().end;
        // A poor bound that covers x is final. The second pass has no white separators, so the
        // loop ends here at the latest.
        if (isAtX || surroundings.WhiteSeparators.empty())
            return std::nullopt;
        surroundings.WhiteSeparators.clear();
        surroundings.Rules.clear();
    }
}

}
