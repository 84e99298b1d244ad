/*
 * Proposes to cut a corner off an area where two ruled separators meet. The frames builder works
 * on the area's region with the separators and word fragments of the page, and a single corner
 * frame becomes two regions, the corner inside the separators and the rest outside them. Null
 * means that there is no such split.
 */
#include "CompoundPage/Splits/SeparatorSplits.h"
#include "Separators/Frames/SeparatorsFramesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// The corner with the separators around it.
CSRect getOuterRect(const CCornerSeparatorsFrame& frame)
{
    CSRect rect = frame.Rect;
    if (IsLeftCorner(frame.Corner))
        rect.right = frame.Vertical.GetRect().right;
    else
        rect.left = frame.Vertical.GetRect().left;
    if (IsTopCorner(frame.Corner))
        rect.bottom = frame.Horizontal.GetRect().bottom;
    else
        rect.top = frame.Horizontal.GetRect().top;
    return rect;
}

}

Vtl::CPtrOwner<CPageSplit> FindCornerSplit(const CDocumentModelContext& context, const CPageArea& area)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CSeparatorsFramesBuilder builder(*area.GetRegion(), *content.WordFragments, area.GetTextHeight());
    builder.AddSeparators(content, SK_Ruled);
    const auto frames = builder.BuildFrames(SFK_Corner).Corner;
    if (frames.Size() != 1)
        return nullptr;

    const CCornerSeparatorsFrame& frame = frames.front();
    const CRegionPtr corner = GetIntersection(*area.GetRegion(), frame.Rect), rest = area.GetRegion()->Clone();
    // The separators themselves go to neither part: the corner ends at the frame's rectangle,
    // while the rest loses the wider one.
    rest->SubtractRect(getOuterRect(frame));
    const auto objects = area.GetObjects().GetObjects(
        SolidTypes, area.GetRect(), CPageAreaLineFilter::WithoutSpecks(content.GetResolution()));
    const bool isObjectCut = std::ranges::any_of(objects, [&](const CPageAreaObject* object) {
        return corner->IntersectsRect(object->GetRect()) && !corner->ContainsRect(object->GetRect());
    });
    // Must come before the constructor, which treats an empty corner as an internal error. An
    // empty rest is let through.
    if (corner->IsEmpty() || isObjectCut)
        return nullptr;
    return std::make_unique<CPageSplitBySeparatorsCorner>(frame, corner, rest);
}

}
