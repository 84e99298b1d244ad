// A window's frame is drawn, or it is the border of an area filled with colour. Most are found from separators alone,
// as boxes. Those with many gaps, or with a side that is no separator, are found from the components of the page:
// around each large one, separators are gathered that run along its sides.

#include "Pictures/Screenshots/ScreenshotFrames.h"

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotButtons.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <ranges>

namespace Velmora {

namespace {

// Keeps the boxes that lie in the searched region and whose size rates at least 512 as a window.
// Boxes from separators, boxes from components and partial frames pass through it before they
// count as found.
void eraseUnlikeWindows(const CScreenshotsSearch& search, CSeparatorsBoxes& boxes)
{
    std::erase_if(boxes, [&](const CSeparatorsBox& box) {
        return !search.HasInRegion(box.Rect) || RateWindowSize(box.Rect, search.TextHeight) < 512;
    });
}

CSeparatorsBoxes buildBoxesFromSeparators(const CScreenshotsSearch& search)
{
    CSeparatorsBoxesBuilder builder(search.Region, search.Content.GetResolution());
    builder.CollectSeparatorsInArea(search.Content, SK_Black, TAreaFit::Inside);
    for (const bool isVertical : {false, true}) {
        // Horizontal gradients of any length are taken, but a vertical one must reach TallHeight.
        // Short vertical edges would otherwise close boxes that are too low to be windows.
        for (const auto* separator :
            CollectObjectsInRect(*search.Content.GradientSeparators[isVertical], search.RegionRect)) {
            const bool isTooShort = isVertical && separator->GetRect().Height() < search.TallHeight;
            if (search.IsStrong(*separator) && !isTooShort && search.HasInRegion(separator->GetRect()))
                builder.AddSeparator(separator);
        }
    }
    // The border of a filled zone can stand in for a drawn side, so zone borders join the builder
    // before the boxes are built.
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant border : search.GetZoneBorders(isVertical))
            builder.AddSeparator(border);

    // The options are generous: a box may lack a side, overlap another or be crossed by one.
    // Nothing here chooses between such boxes, so callers must expect several for the same window.
    CSeparatorsBoxes boxes = builder.BuildBoxes({.MaxGap = 8,
        .ShouldAllowMissingSide = true,
        .ShouldKeepOverlappingBoxes = true,
        .ShouldKeepCrossedBoxes = true});
    eraseUnlikeWindows(search, boxes);
    return boxes;
}

CSeparatorsBoxes buildBoxesFromComponents(const CScreenshotsSearch& search)
{
    CSeparatorsBoxes boxes;
    for (const auto* component : CollectObjectsInRect(*search.Content.DrawnComponents, search.RegionRect)) {
        const CSRect& rect = component->GetRect();
        // The shorter side decides: with a TallHeight of 40, a component of 900 by 190 is skipped
        // and one of 900 by 200 is taken. How much of the box is drawn is left to the caller.
        if (std::min(rect.Width(), rect.Height()) >= 5 * search.TallHeight)
            boxes.Add(BuildBoxAround(search, rect));
    }
    return boxes;
}

bool isDrawnAtLeast(const CSeparatorsBox& box, int numerator, int denominator)
{
    // Multiplied out so that integer division loses nothing. A box of 300 by 200 has a perimeter
    // of 1000; for 5/6 its sides must cover at least 834 pixels, for 6/10 at least 600.
    return denominator * box.CalculateSidesCoverage() >= numerator * 2 * (box.Rect.Width() + box.Rect.Height());
}

// Gaps count, but not what is missing behind the last separator.
CQuality calculateSideQuality(const CSeparatorsBoxSide& side, bool isVertical, CSInterval span)
{
    constexpr CQuality missingSide(768);
    if (side.Separators.empty())
        return missingSide;
    CIntervals covered;
    for (const CSeparatorVariant separator : side.Separators)
        covered.Add(GetExtentAlong(separator.GetRect(), isVertical));
    // The walk below needs sorted pieces that don't overlap. Otherwise the position could move
    // back and a covered stretch would count as a gap.
    ClipIntervals(span, covered);
    IntervalsSortAndUniteClose(covered, 0);

    CQuality quality = CQuality::BestQuality;
    int position = span.start;
    for (const CSInterval interval : covered) {
        // A gap of one pixel is free, and one longer than half the span is the worst. With a span
        // from 0 to 100 and pieces 0 to 40 and 60 to 80, the gap of 20 lowers the quality, while
        // the 20 after the last piece don't.
        quality = quality * CalculateDescendingQuality(interval.start - position, 1, span.Length() / 2 + 1);
        position = interval.end;
    }
    return quality | missingSide;
}

}

CScreenshotFrames FindScreenshotFrames(const CScreenshotsSearch& search)
{
    CScreenshotFrames frames;
    frames.Closed = buildBoxesFromSeparators(search);

    CSeparatorsBoxes boxes = buildBoxesFromComponents(search);
    const auto isClosed = [](const CSeparatorsBox& box) { return isDrawnAtLeast(box, 5, 6); };
    // Boxes drawn from 6/10 up to just below 5/6 are set aside here. This has to happen before the
    // next step, which erases them from the list.
    for (const CSeparatorsBox& box : boxes | std::views::reverse)
        if (!isClosed(box) && isDrawnAtLeast(box, 6, 10))
            frames.Partial.Add(box);
    std::erase_if(boxes, std::not_fn(isClosed));
    eraseUnlikeWindows(search, boxes);
    frames.Closed.AppendArray(boxes);

    eraseUnlikeWindows(search, frames.Partial);
    // Closed must be complete by now, with the boxes from components in it, or a partial frame
    // could survive beside a closed one that it overlaps.
    std::erase_if(frames.Partial, [&](const CSeparatorsBox& partial) {
        const auto overlaps = [&](const CSeparatorsBox& box) { return Intersects(box.Rect, partial.Rect); };
        return std::ranges::any_of(frames.Closed, overlaps) || !HasButton(search, partial.Rect);
    });
    return frames;
}

CSeparatorsBox BuildBoxAround(const CSRect& rect, const CSeparatorVariants& separators, int reach, int tolerance)
{
    CSeparatorsBox box;
    // The rectangle stays as given, even where the separators lie a little beside it. They change
    // only the rectangles of the sides.
    box.Rect = rect;
    const CSRect reached = Inflated(rect, reach, reach);
    for (const CSeparatorVariant separator : separators) {
        const bool isVertical = separator.IsVertical();
        const CSInterval along = GetExtentAlong(separator.GetRect(), isVertical);
        // A separator may stick out by the reach, but more than half of it must run beside the
        // rectangle: of one 100 long, at least 51.
        if (!Contains(GetExtentAlong(reached, isVertical), along) ||
            GetOverlap(GetExtentAlong(rect, isVertical), along) < along.Length() / 2 + 1)
            continue;
        // The same edges are compared, the left one of the separator with the left one of the
        // rectangle, so a line just outside is off by its own thickness. With a tolerance of 3 and
        // a thickness of 4, up to 7 pixels are accepted.
        const int maxDistance = tolerance + GetExtentAcross(separator.GetRect(), isVertical).Length();
        for (const TSide side : {isVertical ? S_Left : S_Top, isVertical ? S_Right : S_Bottom}) {
            if (std::abs(GetSideCoordinate(separator.GetRect(), side) - GetSideCoordinate(rect, side)) <= maxDistance) {
                box.Sides[side].Separators.Add(separator);
                // A separator belongs to one side at most. In a very narrow rectangle it could be
                // near both, and then the left or upper one gets it.
                break;
            }
        }
    }
    for (CSeparatorsBoxSide& side : box.Sides)
        side.UpdateRectFromSeparators();
    return box;
}

CSeparatorsBox BuildBoxAround(const CScreenshotsSearch& search, const CSRect& rect)
{
    // A text height of 30 gives a tolerance of 5 and a reach of 15.
    const int tolerance = search.TextHeight / 6;
    const CSRect around = Inflated(rect, tolerance, tolerance);
    CSeparatorVariants separators = search.CollectSeparators(around, false);
    const CSeparatorVariants vertical = search.CollectSeparators(around, true);
    // Parallel lines alone make no frame. The box is still returned with its rectangle, but no
    // side has a separator.
    if (separators.empty() || vertical.empty())
        separators.clear();
    else
        separators.AppendArray(vertical);
    return BuildBoxAround(rect, separators, search.TextHeight / 2, tolerance);
}

CQuality CalculateFrameQuality(const CSeparatorsBox& frame)
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : {S_Left, S_Right, S_Top, S_Bottom}) {
        const bool isVertical = IsVerticalSide(side);
        // The sides are multiplied, so one with wide gaps lowers the whole frame however well the
        // others are drawn.
        quality = quality * calculateSideQuality(frame.Sides[side], isVertical, GetExtentAlong(frame.Rect, isVertical));
    }
    return quality;
}

}
