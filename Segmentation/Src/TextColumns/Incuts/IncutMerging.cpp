/*
 * Reduces a list of incuts in two independent passes, one that unites neighbours at the same side
 * and one that drops all that overlap. Both stop looking ahead by the top of the next incut, so an
 * unsorted list would make them miss pairs.
 */
#include "TextColumns/Incuts/IncutMerging.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

bool hasLineBetween(const CIncutSearch& search, const CSRect& upper, const CSRect& lower)
{
    return std::ranges::any_of(CollectObjectsInRect(search.Lines, upper | lower),
        [&](const auto* line) { return !Intersects(line->GetRect(), upper) && !Intersects(line->GetRect(), lower); });
}

// A flag that only one incut has holds for both if that one covers the other, give or take a margin.
bool mergeFlag(bool CTextColumnIncut::*flag, const CTextColumnIncut& a, const CTextColumnIncut& b, int margin)
{
    if (a.*flag == b.*flag)
        return a.*flag;
    const CTextColumnIncut &flagged = a.*flag ? a : b, &other = a.*flag ? b : a;
    return Contains(Inflated(flagged.Rect, margin, margin), other.Rect);
}

void mergeInto(CTextColumnIncut& incut, const CTextColumnIncut& other, int lineHeight)
{
    // A region is needed only for a shape that is no rectangle; if the union fills up to one, null
    // stands for it again.
    if (incut.Region || other.Region) {
        const CRegionPtr region = GetUnion(*incut.GetRegion(), *other.GetRegion());
        incut.Region = region->IsRectangle() ? nullptr : region;
    }
    incut.Rect |= other.Rect;
    incut.Width = std::max(incut.Width, other.Width);

    // A single piece of ink and an incut found by separators are different things, so together
    // they are no single object. Either may come first, hence the two calls.
    const auto isSeparatedInk = [](const CTextColumnIncut& ink, const CTextColumnIncut& separated) {
        return ink.IsSingleObject && !separated.IsSingleObject &&
               ink.Kinds == CIncutSearchKinds(ISK_RasterComponents) && separated.Kinds.HasAny(ISK_Separators);
    };
    incut.IsFramed = mergeFlag(&CTextColumnIncut::IsFramed, incut, other, 3 * lineHeight / 4);
    incut.IsSingleObject = !isSeparatedInk(incut, other) && !isSeparatedInk(other, incut) &&
                           mergeFlag(&CTextColumnIncut::IsSingleObject, incut, other, lineHeight);
    incut.IsInverted = mergeFlag(&CTextColumnIncut::IsInverted, incut, other, 3 * lineHeight / 4);
}

}

void MergeStackedIncuts(const CIncutSearch& search, CTextColumnIncuts& incuts)
{
    const int maxGap = 5 * search.LineHeight / 2;
    for (int i = 0; i < incuts.Size(); ++i) {
        CTextColumnIncut& incut = incuts[i];
        // After a merge j stays, as the next incut moves into its place, and the bottom is read
        // anew, so a whole chain can join. For a line height of 30 the gap must be below 75. An
        // incut at another side is passed over, but a line between ends the search.
        for (int j = i + 1; j < incuts.Size() && incuts[j].Rect.top - incut.Rect.bottom < maxGap;) {
            const CTextColumnIncut& other = incuts[j];
            if (incut.Side == TIncutSide::None || incut.Side != other.Side) {
                ++j;
                continue;
            }
            if (incut.Rect.bottom < other.Rect.top && hasLineBetween(search, incut.Rect, other.Rect))
                break;
            mergeInto(incut, other, search.LineHeight);
            incuts.DeleteAt(j);
        }
    }
}

void RemoveOverlappingIncuts(CTextColumnIncuts& incuts)
{
    // Marked first and deleted afterwards: if A overlaps B and B overlaps C, all three go, though
    // A and C don't meet. Deleting B at once would spare C.
    Vtl::CArray<char> isOverlapping(incuts.Size());
    for (int i = 0; i < incuts.Size(); ++i) {
        for (int j = i + 1; j < incuts.Size() && incuts[j].Rect.top < incuts[i].Rect.bottom; ++j) {
            if (Intersects(incuts[i].Rect, incuts[j].Rect))
                isOverlapping[i] = isOverlapping[j] = true;
        }
    }
    for (int i = incuts.Size() - 1; i >= 0; --i) {
        if (isOverlapping[i])
            incuts.DeleteAt(i);
    }
}

}
