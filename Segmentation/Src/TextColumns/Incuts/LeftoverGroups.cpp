/*
 * Groups leftover fragments into rectangles that may be incuts. Conspicuous fragments serve as
 * seeds and are united where they meet; if there are none, nothing is returned. Each group then
 * takes in what it overlaps, and reaches down and up over near fragments as long as no text gets
 * in. The marks of taken fragments are shared by all steps, so a fragment used by one group is not
 * a reason for another to extend.
 */
#include "TextColumns/Incuts/LeftoverGroups.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

namespace Velmora {

namespace {

constexpr CQuality minTextQuality{128};

class CLeftoversGrouping {
public:
    // The size of the marks is read from the fragments, so that member has to stay declared before
    // them.
    explicit CLeftoversGrouping(const CIncutSearch& search)
        : search(search), fragments(search.Leftovers), isTaken(fragments.Size())
    {
    }

    Vtl::CArray<CSRect> Build()
    {
        groupSeeds();
        if (groups.empty())
            return {};
        growOverFragments();

        byBottom.SetSize(fragments.Size());
        std::iota(byBottom.begin(), byBottom.end(), 0);
        Vtl::QuickSort(byBottom, [&](int a, int b) { return getRect(a).bottom < getRect(b).bottom; });
        bool hasGrown = false;
        for (int i = 0; i < groups.Size(); ++i)
            hasGrown |= extendVertically(i);
        // Extending widens a group, too, so it may now cover fragments that the first pass didn't
        // meet.
        if (hasGrown)
            growOverFragments();
        return groups;
    }

private:
    const CSRect& getRect(int fragment) const { return fragments[fragment]->GetRect(); }
    bool isSeed(int fragment) const;
    void groupSeeds();
    void growOverFragments();
    bool extendVertically(int group);
    bool canJoin(const CSRect& rect, int group) const;

    const CIncutSearch& search;
    const CWordFragments& fragments; // by top, then left
    Vtl::CArray<char> isTaken;       // by fragment
    Vtl::CArray<int> byBottom;       // indices of fragments
    Vtl::CArray<CSRect> groups;
};

bool CLeftoversGrouping::isSeed(int fragment) const
{
    const CSRect& rect = getRect(fragment);
    // With a ratio of 1/2 and a line height of 40, a seed is at least 20 high. It also has to be
    // higher than 40, or wider than 80 with poor text quality beside two lines, or stand in a
    // rejected strip.
    const Vtl::rational usualHeight = search.Options.HeightRatio * search.LineHeight;
    const int minHeight = RoundRational(usualHeight), maxHeight = RoundRational(2 * usualHeight);
    if (!Intersects(rect, search.Rect) || rect.Height() < minHeight)
        return false;
    return rect.Height() > maxHeight ||
           (rect.Width() > 2 * maxHeight && fragments[fragment]->TextQuality < minTextQuality &&
               CollectObjectsInHorzStrip(search.Lines, rect.top, rect.bottom).Size() >= 2) ||
           IntersectsSortedIntervals(search.RejectedStrips, GetRows(rect));
}

// One pass for each group: what it reaches only later may begin another one.
void CLeftoversGrouping::groupSeeds()
{
    Vtl::CArray<int> seeds;
    for (int i = 0; i < fragments.Size(); ++i) {
        if (isSeed(i))
            seeds.Add(i);
    }
    for (int i = 0; i < seeds.Size(); ++i) {
        if (isTaken[seeds[i]])
            continue;
        CSRect group = getRect(seeds[i]);
        // Seeds are sorted by top, so the first one below the group ends the search. The bottom
        // moves down as the group grows. The seed i itself is marked here as well.
        for (int j = i; j < seeds.Size() && getRect(seeds[j]).top < group.bottom; ++j) {
            if (!isTaken[seeds[j]] && Intersects(getRect(seeds[j]), group)) {
                group |= getRect(seeds[j]);
                isTaken[seeds[j]] = true;
            }
        }
        groups.Add(group);
    }
}

void CLeftoversGrouping::growOverFragments()
{
    for (CSRect& group : groups) {
        // The copy keeps the search on the rectangle as it was, while the group grows in the loop.
        for (const int i : fragments.GetMapBody().FindOverlapping(CSRect(group))) {
            group |= getRect(i);
            isTaken[i] = true;
        }
    }
}

// Over free fragments that are less than a line away, one after another, down and then up. What stands in the way ends
// it.
bool CLeftoversGrouping::extendVertically(int index)
{
    CSRect& group = groups[index];
    const CSRect before = group;
    const int reach = search.LineHeight + 1 + search.PointsToPixels(1);
    // False ends the walk. A fragment already taken, or one that can't join but stands in other
    // columns, is passed over.
    const auto takesIn = [&](int fragment) {
        const CSRect& rect = getRect(fragment);
        if (isTaken[fragment])
            return true;
        if (!canJoin(rect, index))
            return GetHorzOverlap(rect, group) == 0;
        group |= rect;
        isTaken[fragment] = true;
        return true;
    };

    const auto isAbove = [&](const auto& fragment, int y) { return fragment->GetRect().top < y; };
    // The limit moves with the group: with bottom 200 and a reach of 45 a fragment from 240 to 270
    // is taken in, and the next may start at 315.
    for (int i = static_cast<int>(
             std::lower_bound(fragments.begin(), fragments.end(), +group.top, isAbove) - fragments.begin());
         i < fragments.Size() && getRect(i).top <= group.bottom + reach && takesIn(i); ++i) {
    }
    // What stands beside those just taken in isn't above the group.
    const auto endsBelow = [&](int y, int fragment) { return y < getRect(fragment).bottom; };
    for (auto i = std::upper_bound(byBottom.begin(), byBottom.end(), +group.top, endsBelow);
         i != byBottom.begin() && getRect(i[-1]).bottom >= group.top - reach &&
         (getRect(i[-1]).bottom > group.top || takesIn(i[-1]));
         --i) {
    }
    return group != before;
}

// Nothing else may come to lie in the group with the fragment, and a line must run beside it.
bool CLeftoversGrouping::canJoin(const CSRect& rect, int index) const
{
    const CSRect &group = groups[index], united = group | rect;
    if (united == group)
        return true;
    // Only what the group doesn't touch yet counts, otherwise a group that already meets a line
    // could never grow.
    const auto isNew = [&](const CSRect& other) { return Intersects(other, united) && !Intersects(other, group); };
    const auto isNewObject = [&](const auto& object) { return isNew(object->GetRect()); };
    // The line may stand anywhere across the area, not just next to the fragment.
    if (!HasObjectsInRect(search.Lines, {search.Rect.left, rect.top, search.Rect.right, rect.bottom}) ||
        std::ranges::any_of(CollectObjectsInRect(search.Lines, united), isNewObject) ||
        std::ranges::any_of(search.Extracted->DropCaps, isNewObject))
        return false;
    for (int i = 0; i < groups.Size(); ++i) {
        if (i != index && Intersects(groups[i], united))
            return false;
    }
    return true;
}

}

// The groups come in the order of their first seeds; as they may have grown upwards, they need not
// be sorted by top.
Vtl::CArray<CSRect> GroupLeftovers(const CIncutSearch& search)
{
    return CLeftoversGrouping(search).Build();
}

}
