#include "Platform/Document/Src/PageObjects/TableHeads.h"

#include <cstdlib>

// Thin white lines often part the cells of a dark head, each of which is a zone then. Where rules part the columns
// below as well, they meet these lines, and the zones help to find the cells. Elsewhere the columns are parted by white
// gaps, whose middles lie beside the lines: zones of their own would reach from one column into the next.

namespace Velmora::PageObjects {

namespace {

class CHeadJoiner {
public:
    CHeadJoiner(const CPage& page, const CPageContent& content)
        : content(content), tolerance(static_cast<int>(page.Point())), maxGap(static_cast<int>(8 * page.Point()))
    {
    }
    bool AreCellsOfHead(const CInvertedZone& left, const CInvertedZone& right) const;

private:
    template<class T>
    bool goesOnBelow(const CRectangularObjectsContainer<T>& rules, const CSRect& left, const CSRect& right) const;

    const CPageContent& content;
    const int tolerance, maxGap;
};

bool CHeadJoiner::AreCellsOfHead(const CInvertedZone& left, const CInvertedZone& right) const
{
    const CSRect &one = left.GetRect(), &next = right.GetRect();
    return !left.HasShape() && !right.HasShape() && std::abs(one.top - next.top) <= tolerance &&
           std::abs(one.bottom - next.bottom) <= tolerance && one.right <= next.left &&
           next.left - one.right <= maxGap && !goesOnBelow(*content.BlackSeparators[true], one, next) &&
           !goesOnBelow(*content.GradientSeparators[true], one, next) &&
           !goesOnBelow(*content.DottedSeparators[true], one, next);
}

// Whether one of the rules lies where the white line would be in the row below.
template<class T>
bool CHeadJoiner::goesOnBelow(
    const CRectangularObjectsContainer<T>& rules, const CSRect& left, const CSRect& right) const
{
    const Vtl::CRect below{left.right - maxGap, left.bottom + maxGap, right.left + maxGap,
        left.bottom + std::max(left.Height(), 2 * maxGap)};
    Vtl::CArray<const T*> found;
    rules.GetMap().GetObjectsInRect(CSRect(below), found);
    return !found.empty();
}

}

Vtl::CArray<CSRect> JoinTableHeads(const CPage& page, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<const CInvertedZone>> zones(content.InvertedZones->begin(), content.InvertedZones->end());
    std::ranges::stable_sort(zones, {}, [](const auto& zone) { return zone->GetRect().left; });
    const CHeadJoiner joiner(page, content);
    Vtl::CArray<Vtl::CPtr<const CInvertedZone>> joined;
    for (const auto& zone : zones) {
        const auto before =
            std::ranges::find_if(joined, [&](const auto& other) { return joiner.AreCellsOfHead(*other, *zone); });
        if (before == joined.end()) {
            joined.push_back(zone);
            continue;
        }
        const Vtl::CPtr<CInvertedZone> both(new CInvertedZone((*before)->GetRect() | zone->GetRect()));
        both->Quality = std::min((*before)->Quality, zone->Quality);
        *before = both;
    }
    Vtl::CArray<CSRect> heads;
    for (const auto& zone : joined)
        if (std::ranges::find(zones, zone) == zones.end())
            heads.push_back(zone->GetRect());
    if (!heads.empty()) {
        content.InvertedZones = new CInvertedZones;
        AddSorted(*content.InvertedZones, joined);
    }
    return heads;
}

}
