#include "Text/Captions/CaptionsFinder.h"

#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

constexpr int maxCaptionLines = 3;
constexpr int maxOverhangInLineHeights = 2;

// Body text must stand close to pass for a caption; a few lines by themselves may keep more distance.
int getMaxGapInLineHeights(TParagraphOrigin origin, TCaptionSide side)
{
    const int below = origin == TParagraphOrigin::Body ? 2 : origin == TParagraphOrigin::Block ? 4 : 3;
    return side == CS_Above ? below + 1 : below;
}

// From the side of the inner rectangle out to the other one; negative if that isn't wholly beyond it.
int getDistance(const CSRect& inner, const CSRect& outer, TCaptionSide side)
{
    return side == CS_Above ? inner.top - outer.bottom : outer.top - inner.bottom;
}

// It may reach into the object with less than half its height.
bool isLineBeyond(const CLineDocumentModelObject& line, const CSRect& object, TCaptionSide side)
{
    const int center = GetCenterY(line.GetRect());
    return side == CS_Above ? std::max(center, line.GetTop()) < object.top
                            : std::min(center, line.GetBottom()) > object.bottom;
}

bool isBeyond(const CParagraphDocumentModelObject& paragraph, const CSRect& object, TCaptionSide side)
{
    return getDistance(object, paragraph.GetRect(), side) >= 0 ||
           (!paragraph.IsVertical() && std::ranges::all_of(paragraph.GetLines(),
                                           [&](const auto& line) { return isLineBeyond(*line, object, side); }));
}

bool sharesColumns(const CParagraphDocumentModelObject& paragraph, const CSRect& object)
{
    return Intersects(GetColumns(paragraph.GetRect()), GetColumns(object));
}

bool reachesInto(const CParagraphDocumentModelObject& paragraph, const CSRect& object)
{
    return sharesColumns(paragraph, object) && !isBeyond(paragraph, object, CS_Above) &&
           !isBeyond(paragraph, object, CS_Below);
}

// Whether, on the way in from that side, a line beyond the edge is followed by one that isn't.
bool runsOverEdge(const CParagraphDocumentModelObject& paragraph, const CSRect& object, TCaptionSide side)
{
    if (!reachesInto(paragraph, object))
        return false;
    const CLineObjects& lines = paragraph.GetLines();
    const auto isInside = [&](const auto& line) { return !isLineBeyond(*line, object, side); };
    return side == CS_Above ? !std::is_partitioned(lines.begin(), lines.end(), isInside)
                            : !std::is_partitioned(lines.rbegin(), lines.rend(), isInside);
}

}

CParagraphs CCaptionsFinder::SelectCandidateParagraphs(
    const Vtl::CArray<CSRect>& objects, const CParagraphs& paragraphs)
{
    CParagraphs candidates;
    for (const auto& paragraph : paragraphs) {
        if (std::ranges::any_of(objects, [&](const CSRect& object) { return sharesColumns(*paragraph, object); }) &&
            std::ranges::none_of(objects, [&](const CSRect& object) { return reachesInto(*paragraph, object); }))
            candidates.Add(paragraph);
    }
    return candidates;
}

CCaptionsFinder::CCaptionsFinder(const CSRect& object, const CParagraphs& pageParagraphs, int lineHeight)
    : object(object), pageParagraphs(pageParagraphs), lineHeight(lineHeight)
{
}

CParagraphs CCaptionsFinder::Find(const CParagraphs& candidates, TCaptionSide side) const
{
    Vtl::CheckInternal(side == CS_Above || side == CS_Below);
    if (std::ranges::any_of(candidates, [](const auto& paragraph) { return paragraph->IsVertical(); }) ||
        std::ranges::any_of(
            pageParagraphs, [&](const auto& paragraph) { return runsOverEdge(*paragraph, object, side); }))
        return {};

    CParagraphs pool;
    for (const auto& paragraph : candidates) {
        if (sharesColumns(*paragraph, object) && isBeyond(*paragraph, object, side))
            pool.Add(paragraph);
    }
    if (pool.empty())
        return {};
    Vtl::QuickSort(pool, ByTop);

    if (side == CS_Above)
        std::ranges::reverse(pool);
    CParagraphs caption = takeCaption(pool, side);
    if (side == CS_Above)
        std::ranges::reverse(caption);
    return caption;
}

// Paragraphs hang together as long as they are no farther apart than the first is from the object. They make the
// caption all together or not at all: the first lines of a longer text are none.
CParagraphs CCaptionsFinder::takeCaption(const CParagraphs& outwards, TCaptionSide side) const
{
    const CParagraphDocumentModelObject& nearest = *outwards[0];
    const int gap = std::max(getDistance(object, nearest.GetRect(), side), 0);
    if (gap > getMaxGapInLineHeights(nearest.GetOrigin(), side) * lineHeight)
        return {};

    CParagraphs caption;
    CSRect previous = object;
    int lineCount = 0;
    for (const auto& paragraph : outwards) {
        if (paragraph->IsInverted() != nearest.IsInverted() || getDistance(previous, paragraph->GetRect(), side) > gap)
            break;
        lineCount += paragraph->GetLines().Size();
        if (lineCount > maxCaptionLines || !fitsObject(*paragraph))
            return {};
        caption.Add(paragraph);
        previous = paragraph->GetRect();
    }
    return caption;
}

bool CCaptionsFinder::fitsObject(const CParagraphDocumentModelObject& paragraph) const
{
    const CSRect widened = Inflated(object, maxOverhangInLineHeights * lineHeight, 0);
    return paragraph.GetLineHeight() >= lineHeight / 2 &&
           Contains(GetColumns(widened), GetColumns(paragraph.GetRect()));
}

}
