// A line that leaves the screenshot leads to a text if it comes near it, on the side that faces the screenshot. Or it
// ends in a marker, a dark spot with a light number. Texts that stand in running text, close to each other or to the
// screenshot are no callouts.

#include "Pictures/Callouts/CalloutsFinder.h"

#include "Pictures/Callouts/CalloutPointers.h"
#include "Platform/Vantle/Registry.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

bool intersectsAny(const CSRect& rect, const Vtl::CArray<CSRect>& others)
{
    return std::ranges::any_of(others, [&](const CSRect& other) { return Intersects(rect, other); });
}

int calculateLineHeight(const CAdditionalTextBlock& block)
{
    long long weightedHeights = 0, weights = 0;
    for (const auto& line : block.GetLines()) {
        const int length = GetExtentAlong(line->GetRect(), block.IsVertical()).Length();
        const int weight = InterpolateByQuality(0, length, line->GetTextQuality());
        weightedHeights += 1LL * weight * GetExtentAcross(line->GetRect(), block.IsVertical()).Length();
        weights += weight;
    }
    return weights > 0 ? static_cast<int>(weightedHeights / weights) : block.GetLineHeight();
}

// Where a line from the screenshot comes near the text: around it, and farther on the axis that leads to the
// screenshot.
Vtl::CArray<CSRect> getCorridors(const CSRect& screenshot, const CAdditionalTextBlock& block)
{
    const CSRect& text = block.GetRect();
    if (Intersects(screenshot, text))
        return {text};
    const int width = GetHorzGap(screenshot, text), height = GetVertGap(screenshot, text);
    const int lineHeight = calculateLineHeight(block);
    const int reach = std::min(std::max({width, height, 1}) - 1, lineHeight);
    if (Intersects(GetColumns(screenshot), GetColumns(text)))
        return {Inflated(text, lineHeight, reach)};
    if (Intersects(GetRows(screenshot), GetRows(text)))
        return {Inflated(text, 7 * width / 10, 5 * reach)};
    return {Inflated(text, lineHeight, reach), Inflated(text, reach, lineHeight)};
}

// As much as the pointer is wide, at the end that points away from the screenshot. Empty: it runs past the screenshot.
CSRect getFarEnd(const CSRect& pointer, const CSRect& screenshot)
{
    const bool isVertical = !Contains(GetRows(screenshot), GetRows(pointer));
    const CSInterval along = GetExtentAlong(pointer, isVertical), across = GetExtentAcross(pointer, isVertical);
    if (isVertical && !Contains(GetColumns(screenshot), across))
        return {};
    const bool isBehind = GetCenter(along) >= GetCenter(GetExtentAlong(screenshot, isVertical));
    const CSInterval end = isBehind ? CSInterval(along.end - across.Length(), along.end)
                                    : CSInterval(along.start, along.start + across.Length());
    return MakeRect(end, across, isVertical) & pointer;
}

}

Vtl::CArray<CCallout> CCalloutsFinder::Find(const CScreenshotObjects& screenshots) const
{
    if (!hasProtrudingDrawing(screenshots))
        return {};
    CCallouts callouts = findPointers(screenshots);
    if (callouts.empty())
        return {};
    CAdditionalTextBlocks blocks = buildTextBlocks(callouts, screenshots);
    if (blocks.empty())
        return {};
    attachTexts(blocks, callouts);
    for (CCallout& callout : callouts)
        attachMarkers(callout);

    std::erase_if(callouts, [&](const CCallout& callout) {
        const CSRect rect = GetBoundingRect(callout.Texts);
        const auto isBodyText = [&](const auto& block) {
            return block->GetRect().Width() > 7 * textHeight && Intersects(block->GetRect(), rect);
        };
        return callout.Texts.empty() || std::ranges::any_of(blocks, isBodyText) || calculateQuality(callout) < 614;
    });
    return callouts;
}

// Pointers are drawn together with the screenshot, so that both are one piece.
bool CCalloutsFinder::hasProtrudingDrawing(const CScreenshotObjects& screenshots) const
{
    return std::ranges::any_of(screenshots, [&](const auto& screenshot) {
        const CSRect& rect = screenshot->GetRect();
        const auto protrudes = [&](const CRasterComponent* drawing) {
            const CSRect& drawn = drawing->GetRect();
            return std::min(drawn.Width(), drawn.Height()) >= std::min(rect.Width(), rect.Height()) / 4 &&
                   region.ContainsRect(drawn) && drawn.Height() - GetVertOverlap(rect, drawn) > 4 * textHeight;
        };
        return std::ranges::any_of(CollectObjectsInRect(*content.DrawnComponents, rect), protrudes);
    });
}

// One for each screenshot that a pointer leaves, still without texts.
auto CCalloutsFinder::findPointers(const CScreenshotObjects& screenshots) const -> CCallouts
{
    const CCalloutPointersFinder finder(content, region, textHeight, frames, screenshots);
    CCallouts callouts;
    for (const auto& screenshot : screenshots) {
        const CSRect& rect = screenshot->GetRect();
        Vtl::CArray<CSRect> pointers = finder.Find(rect);
        const CSRect all = rect | GetBoundingRect(pointers);
        if (!pointers.empty() && std::max(all.Width() - rect.Width(), all.Height() - rect.Height()) >= textHeight / 2)
            callouts.Add({screenshot, {}, std::move(pointers)});
    }
    return callouts;
}

// Of the lines outside the screenshots, in the rows of the pointers and some more.
CAdditionalTextBlocks CCalloutsFinder::buildTextBlocks(
    const CCallouts& callouts, const CScreenshotObjects& screenshots) const
{
    const CSRect regionRect = GetRegionRect(region);
    CSRect area;
    Vtl::CArray<CRectangularArea> pointers;
    for (const CCallout& callout : callouts) {
        const CSRect rect = callout.Screenshot->GetRect() | GetBoundingRect(callout.PointerRects);
        area |= CSRect(regionRect.left, rect.top - 9 * textHeight, regionRect.right, rect.bottom + 9 * textHeight);
        for (const CSRect& pointer : callout.PointerRects)
            pointers.Add(CRectangularArea(pointer));
    }
    const Vtl::CArray<CSRect> screenshotRects = GetRects(screenshots);

    CLines candidates = CollectObjectsInRect(lines, area & regionRect);
    std::erase_if(candidates, [&](const CLineFragment* line) {
        return line->IsVertical || intersectsAny(line->GetRect(), screenshotRects) ||
               !region.ContainsRect(line->GetRect());
    });
    CObstacles obstacles;
    for (const CRectangularArea& pointer : pointers)
        obstacles.Add(&pointer);
    return CTextBlockBuilder(page).BuildTextBlocks(candidates, obstacles, {CreateRegionFromSRects(screenshotRects)});
}

// A text goes to the first callout whose pointers lead to it. The others stay in the array.
void CCalloutsFinder::attachTexts(CAdditionalTextBlocks& blocks, CCallouts& callouts) const
{
    for (CCallout& callout : callouts) {
        for (auto& block : blocks) {
            if (block == nullptr)
                continue;
            const Vtl::CArray<CSRect> corridors = getCorridors(callout.Screenshot->GetRect(), *block);
            const auto leadsToBlock = [&](const CSRect& pointer) {
                return intersectsAny(pointer, corridors) && !Contains(block->GetRect(), pointer);
            };
            if (std::ranges::any_of(callout.PointerRects, leadsToBlock))
                callout.Texts.Add(std::move(block));
        }
    }
    std::erase(blocks, nullptr);
}

void CCalloutsFinder::attachMarkers(CCallout& callout) const
{
    const CSRect& screenshot = callout.Screenshot->GetRect();
    Vtl::CArray<CSRect> textRects = GetRects(callout.Texts);
    for (const CSRect& pointer : callout.PointerRects) {
        const CSRect inside = pointer & screenshot, end = getFarEnd(pointer, screenshot);
        if (std::max(pointer.Width() - inside.Width(), pointer.Height() - inside.Height()) < textHeight ||
            end.IsEmpty() || Intersects(end, screenshot) || intersectsAny(pointer, textRects))
            continue;
        const auto signs = findSignsOnMarker(end);
        if (signs == nullptr)
            continue;
        textRects.Add(signs->GetRect());
        auto text = std::make_unique<CAdditionalTextBlock>(signs->GetRect(), signs->IsInverted, signs->IsVertical);
        text->AddLine(new CLineFragment(signs));
        callout.Texts.Add(std::move(text));
    }
}

// The light signs that the dark spot surrounds, as a word. Null: it isn't dark, or there are none.
Vtl::CPtr<const CWordFragment> CCalloutsFinder::findSignsOnMarker(const CSRect& spot) const
{
    using namespace ImageWrapper;
    const auto ink = GetImageServices()->CreateInkRegion(CutImage(*content.ExtendedImage->GetImage(), spot));
    const CRegionPtr signs = ink->Clone();
    FillHoles(*signs);
    signs->Subtract(*ink);
    if (signs->IsEmpty() || signs->GetBoundingRect().Height() < textHeight / 3 ||
        5 * ink->GetArea() < 2 * GetArea(spot))
        return nullptr;
    const auto paper = CreateImageOfType(Image::IT_BlackWhite, spot.Width(), spot.Height(), content.GetResolution());
    const auto word = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                          ->CreateWordFragment(PaintRegions(*paper, *signs, {.Light = 0}), {spot.left, spot.top});
    word->TextQuality = CQuality::BestQuality;
    word->IsInverted = true;
    return word;
}

// Callouts stand apart from each other and from the screenshot.
CQuality CCalloutsFinder::calculateQuality(const CCallout& callout) const
{
    CQuality spacing = CQuality::BestQuality, distance = CQuality::BestQuality;
    for (const auto& text : callout.Texts) {
        const CSRect& rect = text->GetRect();
        int width = INT_MAX, height = INT_MAX; // of the gaps to the nearest others
        for (const auto& other : callout.Texts) {
            if (other == text)
                continue;
            if (Intersects(GetRows(rect), GetRows(other->GetRect())))
                width = std::min(width, GetHorzGap(rect, other->GetRect()));
            if (Intersects(GetColumns(rect), GetColumns(other->GetRect())))
                height = std::min(height, GetVertGap(rect, other->GetRect()));
        }
        spacing = spacing * CalculateAscendingQuality(width, textHeight, 3 * textHeight) *
                  CalculateAscendingQuality(height, textHeight / 2, textHeight);

        const CSRect& screenshot = callout.Screenshot->GetRect();
        const int gap = std::max(GetHorzGap(rect, screenshot), GetVertGap(rect, screenshot));
        distance = distance * CalculateAscendingQuality(gap, textHeight / 3, textHeight);
    }
    return spacing * distance;
}

}
