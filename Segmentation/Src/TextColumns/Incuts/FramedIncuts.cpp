/*
 * Selects frames on a page that may be incuts, and turns the frames of a search into candidates.
 * Selection walks the block tree and compares each frame with the region and with the content
 * outside it. A proposed frame is first grown over the words that cross its sides, dropped if it
 * grows too much, and then extended by its captions.
 */
#include "TextColumns/Incuts/FramedIncuts.h"

#include "Rxyc/RxycPage.h"
#include "TextColumns/Incuts/FrameCaptions.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

long long sumLeafAreas(const CRxycBlock& root, const Image::IRegion& area)
{
    long long sum = 0;
    WalkRxycTree(root, [&](const CRxycBlock& block) {
        if (!block.HasChildren() && area.IntersectsRect(block.GetRect()))
            sum += GetArea(block.GetRect());
        return true;
    });
    return sum;
}

// A word that crosses a side belongs to the box.
CSRect growOverCrossingWords(const CPageContent& content, const CSRect& frame)
{
    CSRect result = frame;
    // Repeated until nothing changes, because a word that widens the box may bring its sides
    // across further words.
    for (CSRect before; result != before;) {
        before = result;
        for (const TSide side : AllSides) {
            const bool isVertical = IsVerticalSide(side);
            const int position = GetSideCoordinate(before, side);
            const CSRect strip = MakeRect(GetExtentAlong(before, isVertical), {position - 1, position + 1}, isVertical);
            for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, strip)) {
                const int end = GetSideCoordinate(word->GetRect(), side);
                if ((IsStartSide(side) ? end < position : end > position) && Intersects(*word, strip))
                    result |= word->GetRect();
            }
        }
    }
    return result;
}

}

Vtl::CArray<CSRect> CollectIncutFrames(const CRxycPage& page, const Image::IRegion& area)
{
    const long long size = area.GetArea(), allLeaves = sumLeafAreas(page.GetRoot(), area);
    Vtl::CArray<CSRect> frames;
    WalkRxycTree(page.GetRoot(), [&](const CRxycBlock& block) {
        if (!block.IntersectsRegion(area))
            return false;
        const CSRect &frame = block.Box.Rect, &rect = block.GetRect();
        // The frame must fill less than nine tenths of the region, and enough content must remain
        // outside: a block of area 1000 needs leaves of more than 200 beyond its own.
        if (frame.IsEmpty() || !area.ContainsRect(rect) || 10 * GetArea(frame) >= 9 * size ||
            5 * (allLeaves - sumLeafAreas(block, area)) <= GetArea(rect))
            return true;
        frames.Add(frame);
        return false;
    });
    return frames;
}

CIncutCandidates ProposeFramedIncuts(const CIncutSearch& search)
{
    CIncutCandidates candidates;
    for (const CSRect& frame : search.FrameRects) {
        const CSRect grown = growOverCrossingWords(search.Content, frame);
        // Growth is limited: with a line height of 30, to 120 pixels in height, 60 in width and a
        // fifth of the frame's area.
        if (Contains(search.Rect, grown) && grown.Height() - frame.Height() <= 4 * search.LineHeight &&
            grown.Width() - frame.Width() <= 2 * search.LineHeight &&
            5 * (GetArea(grown) - GetArea(frame)) <= GetArea(frame)) {
            // Top and Bottom keep the original frame, while Rect also takes in the crossing words
            // and captions.
            candidates.Add({.Rect = AddFrameCaptions(search, grown), .Top = frame.top, .Bottom = frame.bottom});
        }
    }
    return candidates;
}

}
