/*
 * Reduces split points that lie close together to one each. Horizontal and vertical ones are
 * handled apart, and within a direction explicit ones and the rest are merged separately before
 * the two groups meet. One test object, built from the caller's distance, lines and rule for
 * types, decides each of these merges. The result replaces the input: the horizontal ones by
 * position, then the vertical ones by position.
 */
#include "TableGrid/SplitPoints/SplitPointMerging.h"

#include "Platform/Vantle/Sort.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// Drawn split points are merged among themselves, and so are the others. Then each white one looks for the drawn
// boundary that it belongs to: with one it merges, with several it is only the white between them.

namespace Velmora {

namespace {

// The lines are lent, and null turns off the search for text in between.
struct CMergeTest {
    int Distance;
    const CLineFragments* Lines;
    TSplitPointsAlike Alike;

    bool operator()(const CSplitPoint& a, const CSplitPoint& b) const
    {
        return areAlike(a.GetTypeMask(), b.GetTypeMask()) && areNear(a, b) && !isTextBetween(a, b);
    }

private:
    bool areAlike(CSplitPointTypes a, CSplitPointTypes b) const
    {
        return Alike == TSplitPointsAlike::Always || (Alike == TSplitPointsAlike::ByEqualTypes ? a == b : a.HasAny(b));
    }
    bool areNear(const CSplitPoint& a, const CSplitPoint& b) const
    {
        // Either measure suffices, so thick split points can merge by their edges though their
        // positions are far apart. With a distance of 10, a gap of 5 between the edges passes, and
        // so do positions 9 apart.
        return GetGap(a.GetExtentAcross(), b.GetExtentAcross()) <= Distance / 2 ||
               std::abs(a.GetPosition() - b.GetPosition()) < Distance;
    }
    bool isTextBetween(const CSplitPoint& a, const CSplitPoint& b) const;
};

// A line counts if it lies wholly in the space between them, and along most of their length or of its own.
bool CMergeTest::isTextBetween(const CSplitPoint& a, const CSplitPoint& b) const
{
    const bool isVertical = a.IsVertical();
    const auto& [first, second] = std::minmax(a, b, [](const auto& x, const auto& y) { return ByPosition(&x, &y); });
    const CSInterval between(first.GetExtentAcross().end, second.GetExtentAcross().start);
    if (Lines == nullptr || between.IsEmpty())
        return false;
    // The hull lets text beside only one of the two count as well. With a hull 400 long, a line of
    // 100 must overlap it by more than 75.
    const CSInterval along = GetHull(a.GetExtentAlong(), b.GetExtentAlong());
    return std::ranges::any_of(
        CollectObjectsInRect(*Lines, MakeRect(along, between, isVertical)), [&](const CLineFragment* line) {
            const CSInterval extent = GetExtentAlong(line->GetRect(), isVertical);
            return Contains(between, GetExtentAcross(line->GetRect(), isVertical)) &&
                   GetOverlap(along, extent) > 3 * std::min(along.Length(), extent.Length()) / 4;
        });
}

Vtl::CPtr<CSplitPoint> unite(const CSplitPoints& members)
{
    CSplitPointPieces pieces;
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const auto& member : members) {
        pieces.AppendArray(member->GetPieces());
        // Each quality goes in with the length of its split point. The members themselves stay
        // unchanged.
        qualities.Add({member->GetQuality(), member->GetExtentAlong().Length()});
    }
    const Vtl::CPtr<CSplitPoint> united = new CSplitPoint(members[0]->IsVertical(), std::move(pieces));
    united->SetQuality(CQuality::CombineQualities(qualities));
    return united;
}

// Those that can become one with the split point leave their array for that of its partners.
void takePartners(const CSplitPoint& splitPoint, const CMergeTest& canMerge, CSplitPoints& from, CSplitPoints& partners)
{
    // The candidates are compared with the given split point alone, not with partners already
    // found; the caller tries the united one again to catch what is near only to the whole.
    std::erase_if(from, [&](const auto& other) {
        const bool isPartner = canMerge(splitPoint, *other);
        if (isPartner)
            partners.Add(other);
        return isPartner;
    });
}

void mergeAll(const CMergeTest& canMerge, CSplitPoints& splitPoints)
{
    Vtl::QuickSort(splitPoints, ByPosition);
    CSplitPoints merged;
    while (!splitPoints.empty()) {
        // The group holds on to the split point, which has to outlive its removal from the array
        // while partners are sought.
        CSplitPoints group = {splitPoints.back()};
        splitPoints.pop_back();
        takePartners(*group[0], canMerge, splitPoints, group);
        // Finished ones are searched too, because a split point that has grown may now reach one
        // that found no partner before. Each union leaves fewer split points, so the loop ends.
        takePartners(*group[0], canMerge, merged, group);
        if (group.Size() == 1)
            merged.Add(group[0]);
        else
            splitPoints.Add(unite(group)); // it has grown, so it is tried again
    }
    merged.swap(splitPoints);
    Vtl::QuickSort(splitPoints, ByPosition);
}

// The white ones that stay follow behind the explicit ones.
void mergeWhiteIntoExplicit(const CMergeTest& canMerge, const CSplitPoints& whiteOnes, CSplitPoints& explicitOnes)
{
    CSplitPoints unmerged;
    for (int i = whiteOnes.Size() - 1; i >= 0; --i) {
        const CSplitPoint& white = *whiteOnes[i];
        const auto isPartner = [&](const auto& other) { return canMerge(white, *other); };
        const auto partner = std::ranges::find_if(explicitOnes, isPartner);
        // The array is extended only after the loop, so white ones are never compared with each
        // other here.
        if (partner == explicitOnes.end())
            unmerged.Add(whiteOnes[i]);
        else if (std::none_of(partner + 1, explicitOnes.end(), isPartner))
            *partner = unite({whiteOnes[i], *partner});
    }
    explicitOnes.AppendArray(unmerged);
}

}

void MergeSplitPoints(CSplitPoints& splitPoints, int distance, const CLineFragments* lines, TSplitPointsAlike alike)
{
    const CMergeTest canMerge{distance, lines, alike};
    CSplitPoints merged;
    for (const bool isVertical : {false, true}) {
        CSplitPoints explicitOnes, whiteOnes;
        for (const auto& splitPoint : splitPoints) {
            if (splitPoint->IsVertical() == isVertical)
                (splitPoint->IsExplicit() ? explicitOnes : whiteOnes).Add(splitPoint);
        }
        mergeAll(canMerge, explicitOnes);
        mergeAll(canMerge, whiteOnes);
        if (alike == TSplitPointsAlike::Always) {
            // This reaches further than the merge test and ignores text in between. With a
            // distance of 10, white at 50–60 is widened to 40–70 and dropped if explicit ones lie
            // at 35–42 and 65–68.
            std::erase_if(whiteOnes,
                [&](const auto& white) { return CountOverlappingSplitPoints(*white, explicitOnes, distance) > 1; });
        }
        mergeWhiteIntoExplicit(canMerge, whiteOnes, explicitOnes);
        // The remaining white ones were appended in reverse and must be put in place. Being
        // stable, the sort leaves an explicit one ahead of a white one at the same position.
        std::ranges::stable_sort(explicitOnes, ByPosition);
        merged.AppendArray(explicitOnes);
    }
    // Assigned only now, since the input is read once for each direction.
    splitPoints = std::move(merged);
}

}
