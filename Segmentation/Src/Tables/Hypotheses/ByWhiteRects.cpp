#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Toolset/Src/AbstractObjectBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Numbers/Units.h"

// Gaps between lines that stand side by side make a channel when they lie below each other and the lines on both sides
// are aligned. Several channels of the same height are those between the columns of a table.

namespace Velmora {

namespace {

enum TAlignment { A_Centre, A_Left, A_Right };
using CAlignments = Vtl::CEnumSet<TAlignment>;

// The lines along one side of a channel, and what all of them have in common.
struct CChannelSide {
    CSRect Rect;
    CAlignments Alignments{A_Centre, A_Left, A_Right};
};

struct CChannel {
    CSRect Rect; // as narrow as its narrowest place
    CChannelSide Sides[2];
    int GapsCount = 1;
};

CAlignments getCommonAlignments(const CChannelSide& a, const CChannelSide& b, int maxShift)
{
    CAlignments common = a.Alignments & b.Alignments;
    const auto check = [&](TAlignment alignment, int shift) {
        if (std::abs(shift) >= maxShift)
            common -= alignment;
    };
    check(A_Centre, GetCenterX(a.Rect) - GetCenterX(b.Rect));
    check(A_Left, a.Rect.left - b.Rect.left);
    check(A_Right, a.Rect.right - b.Rect.right);
    return common;
}

class CChannelsBuilder final : public CAbstractObjectBuilder<CChannel> {
public:
    explicit CChannelsBuilder(int lineHeight) : lineHeight(lineHeight) {}

private:
    void Prepare(Vtl::CArray<CChannel>& channels) const override
    {
        Vtl::QuickSort(channels, [](const CChannel& a, const CChannel& b) { return ByTopThenLeft(a.Rect, b.Rect); });
    }
    bool IsInForwardReach(const CChannel& grown, const CChannel& next) const override
    {
        return GetVertGap(grown.Rect, next.Rect) < 10 * lineHeight;
    }
    bool IsInBackwardReach(const CChannel& grown, const CChannel& previous) const override
    {
        return IsInForwardReach(grown, previous);
    }
    bool TryMerge(CChannel& grown, CChannel& candidate) const override
    {
        if (!Intersects(GetColumns(grown.Rect), GetColumns(candidate.Rect)))
            return false;
        CAlignments common[2];
        for (const int side : {0, 1}) {
            common[side] = getCommonAlignments(grown.Sides[side], candidate.Sides[side], lineHeight);
            if (common[side].IsEmpty())
                return false;
        }
        for (const int side : {0, 1})
            grown.Sides[side] = {grown.Sides[side].Rect | candidate.Sides[side].Rect, common[side]};
        grown.Rect = MakeRect(GetIntersection(GetColumns(grown.Rect), GetColumns(candidate.Rect)),
            GetHull(GetRows(grown.Rect), GetRows(candidate.Rect)), false);
        grown.GapsCount += candidate.GapsCount;
        return true;
    }

    const int lineHeight;
};

Vtl::CArray<CChannel> findGaps(const CTableSearch& search, int lineHeight)
{
    constexpr CQuality minTextQuality(341);
    Vtl::CArray<CSRect> lines;
    for (const CLineFragment* line : *search.Lines)
        if (Intersects(line->CalculateRoughKernelRect(), search.Rect) && line->GetTextQuality() >= minTextQuality)
            lines.Add(line->GetRect());
    const int minWidth = 4 * lineHeight / (search.IsSourceText ? 5 : 3);
    Vtl::CArray<CChannel> gaps;
    for (const auto& [rect, left, right] : FindMaximalWhiteRects(lines)) {
        const int lowerHeight = std::min(left->Height(), right->Height());
        if (rect.Width() >= minWidth && 2 * GetVertOverlap(*left, *right) >= lowerHeight)
            gaps.Add({rect, {{*left}, {*right}}});
    }
    return gaps;
}

// A line that reaches into a channel spoils it; one that runs across may be a title over several columns.
bool isSpoiled(const CTableSearch& search, const CSRect& channel, int lineHeight)
{
    return std::ranges::any_of(CollectObjectsInRect(*search.Lines, channel),
        [&](const CLineFragment* line) { return GetHorzOverlap(line->GetRect(), channel) < 3 * lineHeight / 2; });
}

bool standSideBySide(const CChannel& a, const CChannel& b)
{
    return 10 * GetVertOverlap(a.Rect, b.Rect) >= 9 * std::max(a.Rect.Height(), b.Rect.Height());
}

// Takes the first channel, all that stand side by side with it, with these, and so on.
Vtl::CArray<CChannel> takeGroup(Vtl::CArray<CChannel>& channels)
{
    Vtl::CArray<CChannel> group{channels[0]};
    channels.DeleteAt(0);
    for (int i = 0; i < group.Size(); ++i) {
        const CChannel member = group[i];
        std::erase_if(channels, [&](const CChannel& channel) {
            const bool belongs = standSideBySide(member, channel);
            if (belongs)
                group.Add(channel);
            return belongs;
        });
    }
    return group;
}

// Columns of running text are all wide.
bool hasNarrowColumn(const Vtl::CArray<CChannel>& group, int lineHeight)
{
    return std::ranges::any_of(group, [&](const CChannel& channel) {
        return std::ranges::any_of(
            channel.Sides, [&](const CChannelSide& side) { return side.Rect.Width() < 10 * lineHeight; });
    });
}

// Around the lines beside the channels, all lines that overlap them, and so on.
CSRect getTableRect(const CTableSearch& search, const Vtl::CArray<CChannel>& group)
{
    CSRect table, previous;
    for (const CChannel& channel : group)
        table |= channel.Sides[0].Rect | channel.Sides[1].Rect;
    while (table != previous) {
        previous = table;
        for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, previous))
            table |= line->GetRect();
    }
    return table;
}

}

void FindByWhiteRects(CTableSearch& search)
{
    constexpr int minGapsCount = 3, minChannelsCount = 4;
    const int lineHeight =
        search.LineHeight != -1 ? search.LineHeight : PointsToPixels(10, search.Content.GetResolution());
    Vtl::CArray<CChannel> channels = CChannelsBuilder(lineHeight).Build(findGaps(search, lineHeight));
    std::erase_if(channels, [&](const CChannel& channel) {
        return channel.GapsCount < minGapsCount || isSpoiled(search, channel.Rect, lineHeight);
    });
    while (!channels.empty()) {
        const Vtl::CArray<CChannel> group = takeGroup(channels);
        if (group.Size() >= minChannelsCount && hasNarrowColumn(group, lineHeight))
            search.Found.Add({getTableRect(search, group), HS_WhiteRects});
    }
}

}
