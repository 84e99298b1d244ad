/*
 * Finds buttons in two steps: drawn components of a fitting size become candidates, and each is
 * then confirmed by the separators, or strokes read as letters, along its sides. HasButton is
 * content with the first one confirmed. FindButtons also wants a gap to the window's edges, and
 * reads the screenshot through getters that need CalculateQuality to have run.
 */
#include "Pictures/Screenshots/ScreenshotButtons.h"

#include "Pictures/Screenshots/ScreenshotFrames.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Frames of the right size and proportions, outside dark zones.
Vtl::CArray<CSRect> findCandidates(const CScreenshotsSearch& search, const CSRect& rect)
{
    const int height = search.TextHeight;
    const auto zones = CollectObjectsInRect(*search.Content.InvertedZones, rect);
    Vtl::CArray<CSRect> candidates;
    for (const CRasterComponent* component : CollectObjectsInRect(*search.Content.DrawnComponents, rect)) {
        const CSRect& candidate = component->GetRect();
        // With text 20 pixels high in a rectangle 400 wide, a button is 20 to 80 high and 60 to
        // 300 wide, and never higher than wide.
        const bool hasSize = height <= candidate.Height() && candidate.Height() <= 4 * height &&
                             candidate.Height() <= candidate.Width() && 3 * height <= candidate.Width() &&
                             candidate.Width() <= std::max(3 * height, 3 * rect.Width() / 4);
        // Only a candidate wholly inside a zone is dropped; one that overlaps its edge stays.
        const auto isInZone = [&](const CInvertedZone* zone) { return zone->GetRegion()->ContainsRect(candidate); };
        if (hasSize && Contains(rect, candidate) && std::ranges::none_of(zones, isInZone))
            candidates.Add(candidate);
    }
    return candidates;
}

// The text mustn't run over the frame. A side that was read as a stroke of text is none.
bool hasTextInside(const CScreenshotsSearch& search, const CSeparatorsBox& box)
{
    const int tolerance = search.ToPixels(1);
    const CSRect inside = Inflated(box.GetInnerRect(), tolerance, tolerance);
    bool hasText = false;
    for (const CLineFragment* line : search.CollectLines(box.Rect)) {
        const CSRect& rect = line->GetRect();
        // Only an exact match is skipped. A stroke that was read together with other text is
        // tested like any line.
        if (rect == box.Sides[S_Left].Rect || rect == box.Sides[S_Right].Rect)
            continue;
        if (!Contains(inside, rect))
            return false;
        // One good line is enough, but the loop goes on, as a later line may still run over the
        // frame.
        hasText = hasText || line->GetTextQuality() >= 512;
    }
    return hasText;
}

bool isButtonBox(const CScreenshotsSearch& search, const CSeparatorsBox& box)
{
    // A box of 100 by 30 has a perimeter of 260: with 182 drawn it passes at once, with 117 only
    // if there is text inside. One side alone is never enough.
    const int drawn = box.CalculateSidesCoverage(), perimeter = 2 * (box.Rect.Width() + box.Rect.Height());
    return box.GetSidesCount() >= 2 &&
           (10 * drawn >= 7 * perimeter || (20 * drawn >= 9 * perimeter && hasTextInside(search, box)));
}

bool isButton(const CScreenshotsSearch& search, const CSRect& rect)
{
    const int reach = search.TextHeight / 4 + 1, tolerance = search.TextHeight / 6 + 1;
    CSeparatorVariants separators = search.CollectSeparators(rect, false);
    // Drops bars too thick for an edge. This must happen before the upright separators are
    // appended, since their height would remove them too.
    std::erase_if(separators, [&](CSeparatorVariant separator) { return separator.GetHeight() > rect.Height() / 3; });
    separators.AppendArray(search.CollectSeparators(rect, true));
    CSeparatorsBox box = BuildBoxAround(rect, separators, reach, tolerance);
    if (isButtonBox(search, box))
        return true;

    // Short vertical sides may have been taken for letters.
    const CWordFragment* strokes[2] = {}; // at the left and the right side
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, rect)) {
        // A side is at least 3.5 times as high as wide and about as high as the candidate: for one
        // of 30 pixels, from 16 to 46. It may stick out above or below by no more than the reach.
        const CSRect& stroke = word->GetRect();
        if (2 * stroke.Height() < 7 * stroke.Width() || stroke.Height() < rect.Height() / 2 + 1 ||
            stroke.Height() > 3 * rect.Height() / 2 + 1 || rect.top - stroke.top > reach ||
            stroke.bottom - rect.bottom > reach)
            continue;
        // If several words fit a side, the last one is taken.
        if (std::abs(stroke.left - rect.left) < tolerance + stroke.Width())
            strokes[0] = word;
        if (std::abs(stroke.right - rect.right) < tolerance + stroke.Width())
            strokes[1] = word;
    }
    if (strokes[0] == nullptr && strokes[1] == nullptr)
        return false;
    // Owns the separators made of strokes, as the box gets mere pointers to them. It must live
    // until the box has been tested for the last time.
    Vtl::CArray<Vtl::CPtr<const CBlackSeparator>> separatorsOfStrokes;
    for (const TSide side : {S_Left, S_Right}) {
        if (const CWordFragment* const stroke = strokes[side == S_Right]) {
            separatorsOfStrokes.Add(new CBlackSeparator(stroke->GetRect(), true, CQuality::BestQuality));
            box.Sides[side].Separators.Add(&*separatorsOfStrokes.back());
            box.Sides[side].UpdateRectFromSeparators();
        }
    }
    // The same test again, now that the strokes add to the number of sides and their coverage.
    return isButtonBox(search, box);
}

// It touches neither the frame nor the title bar.
bool isClearOfEdges(
    const CScreenshotsSearch& search, const CSRect& button, const CScreenshotDocumentModelObject& screenshot)
{
    // Gaps are rated from 1 pixel up to this width and multiplied, so several narrow gaps can fail
    // together where one would pass.
    const int wideGap = search.ToPixels(1) + search.TextHeight / 3 + 1;
    const auto rateGap = [&](int gap) { return CalculateAscendingQuality(gap, 1, wideGap); };
    const CSRect &content = screenshot.GetContentRect(), &header = screenshot.GetHeader().Rect;
    CQuality quality = rateGap(content.right - button.right) * rateGap(content.bottom - button.bottom) *
                       rateGap(button.top - content.top) * rateGap(button.left - content.left);
    // Without a title bar the gap to the top of the content has to do. With one, a candidate
    // inside it gets a negative gap and fails.
    if (!header.IsEmpty())
        quality = quality * rateGap(button.top - header.bottom);
    return quality > 512;
}

}

bool HasButton(const CScreenshotsSearch& search, const CSRect& rect)
{
    return std::ranges::any_of(
        findCandidates(search, rect), [&](const CSRect& candidate) { return isButton(search, candidate); });
}

Vtl::CArray<CSRect> FindButtons(const CScreenshotsSearch& search, const CScreenshotDocumentModelObject& screenshot)
{
    // The screenshot's rectangle also goes around captions and inner objects. Candidates found out
    // there fail at the gaps, which are measured from the content.
    Vtl::CArray<CSRect> buttons = findCandidates(search, screenshot.GetRect());
    std::erase_if(buttons, [&](const CSRect& candidate) {
        return !isClearOfEdges(search, candidate, screenshot) || !isButton(search, candidate);
    });
    return buttons;
}

}
