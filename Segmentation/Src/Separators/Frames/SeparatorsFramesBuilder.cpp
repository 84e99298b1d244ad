/*
 * Collects the separators of an area by direction and turns them into frames of a single kind.
 * They have to be added before BuildFrames, which changes nothing and can be called again with
 * other kinds. The vertical ones go to the finder for all kinds but the corner, which needs both
 * directions.
 */
#include "Separators/Frames/SeparatorsFramesBuilder.h"

#include "Separators/Frames/CornerFrames.h"
#include "Separators/Frames/VerticalFramesFinder.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

CSeparatorsFramesBuilder::CSeparatorsFramesBuilder(
    const Image::IRegion& region, const CWordFragments& words, int textHeight)
    : region(region), areaRect(GetRegionRect(region)), words(words), textHeight(textHeight)
{
}

void CSeparatorsFramesBuilder::AddSeparator(CSeparatorVariant separator)
{
    const CSRect& rect = separator.GetRect();
    // The region may cover only a part of its rectangle, so its area inside the separator is what
    // counts. Empty rectangles are refused explicitly, as 0 >= 0 would let them in.
    if (!rect.IsEmpty() && 2 * region.GetAreaInRect(rect) >= GetArea(rect))
        (separator.IsVertical() ? verticals : horizontals).Add(separator);
}

void CSeparatorsFramesBuilder::AddSeparators(const CPageContent& content, CSeparatorKinds separatorKinds)
{
    for (const bool isVertical : {true, false}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, areaRect, isVertical, separatorKinds))
            AddSeparator(separator);
    }
}

CSeparatorsFrames CSeparatorsFramesBuilder::BuildFrames(CSeparatorsFrameKinds frameKinds) const
{
    const CFramesArea area(areaRect, words, textHeight);
    const CVerticalFramesFinder finder(area, verticals);
    // Simple and extended frames start from the same pairs, so these are searched once, and only
    // if either kind is wanted.
    const auto pairs =
        frameKinds.HasAny({SFK_Simple, SFK_Extended}) ? finder.FindPairs() : CVerticalFramesFinder::CPairs();

    CSeparatorsFrames frames;
    // Looks at the frames found so far, so the order of the steps below is the order of
    // preference.
    const auto shouldTry = [&](TSeparatorsFrameKind kind) { return frameKinds.Has(kind) && frames.IsEmpty(); };
    if (shouldTry(SFK_Extended))
        frames.Extended = finder.FindExtendedFrames(pairs);
    if (shouldTry(SFK_Shifted))
        frames.Shifted = finder.FindShiftedFrames();
    if (shouldTry(SFK_Zigzag))
        frames.Zigzag = finder.FindZigzagFrames();
    if (shouldTry(SFK_Corner))
        frames.Corner = FindCornerFrames(area, verticals, horizontals);
    if (shouldTry(SFK_Simple))
        frames.Simple = finder.SelectSimpleFrames(pairs);
    return frames;
}

}
