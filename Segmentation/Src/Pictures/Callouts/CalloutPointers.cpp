/*
 * Collects the rectangles of everything that hangs together with a screenshot by small gaps. The
 * search starts with the pieces near the screenshot and looks around each piece for more until
 * none is new. Word fragments and separators are both handled as plain rectangular areas and told
 * apart by address. Filters for text, dense pictures, frames and the insides of screenshots apply
 * at every step, so a chain never runs on through what they reject.
 */
#include "Pictures/Callouts/CalloutPointers.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Full of strokes, as a piece of a picture is.
bool isDense(const CWordFragment& fragment, int textHeight)
{
    if (fragment.RasterInfo == nullptr)
        return false;
    const CRasterObjectInfo& ink = *fragment.RasterInfo;
    const int width = fragment.GetRect().Width(), height = fragment.GetRect().Height();
    // All three must hold. For 80 by 40 pixels and a text height of 20, that is more than 200
    // black pixels, 200 vertical runs and 100 horizontal ones. A plain stroke crosses most columns
    // or rows just once and stays below.
    return ink.BlackPixels > 1LL * std::min(width, height) * textHeight / 4 && ink.VertRuns > 5 * width / 2 &&
           ink.HorzRuns > 5 * height / 2;
}

// Of what the source document has there, it may only be one drawing.
bool isDrawnInSource(const CXObjectInfo& info)
{
    constexpr int pictureElement = 5;
    // Without any items nothing speaks against a pointer; several items rule it out.
    if (info.Items.Size() != 1)
        return info.Items.empty();
    const auto* const drawing = dynamic_cast<const CXVectorImageObjectInfo*>(&*info.Items[0]);
    return drawing != nullptr && std::ranges::count(drawing->ElementKinds, pictureElement) == 0;
}

}

CCalloutPointersFinder::CCalloutPointersFinder(const CPageContent& content, const Image::IRegion& region,
    int textHeight, const CSeparatorsBoxes& frames, const CScreenshotObjects& screenshots)
    : content(content), region(region), textHeight(textHeight), screenshots(screenshots)
{
    // The separators are remembered by address, so a rule is recognised only as the same object,
    // not by its place.
    for (const CSeparatorsBox& frame : frames)
        for (const CSeparatorsBoxSide& side : frame.Sides)
            for (const CSeparatorVariant separator : side.Separators)
                separatorsOfFrames.insert(&separator.GetSeparator());
}

Vtl::CArray<CSRect> CCalloutPointersFinder::Find(const CSRect& screenshot) const
{
    // The first step allows 2 points, later ones a quarter of the text height: 5 pixels for a
    // height of 20.
    const int maxGapToScreenshot = PointsToPixels(2, content.GetResolution()), maxGap = textHeight / 4;
    Vtl::CArray<CSRect> pointers;
    std::unordered_set<const CRectangularArea*> visited;
    CPieces pending = collectPieces(Inflated(screenshot, maxGapToScreenshot, maxGapToScreenshot));
    while (!pending.empty()) {
        const CRectangularArea* const piece = pending.back();
        pending.pop_back();
        // A piece lies in its own inflated rectangle and is collected again, as are its
        // neighbours; without this check the loop would never end.
        if (!visited.insert(piece).second)
            continue;
        pointers.Add(piece->GetRect());
        pending.AppendArray(collectPieces(Inflated(piece->GetRect(), maxGap, maxGap)));
    }
    return pointers;
}

auto CCalloutPointersFinder::collectPieces(const CSRect& rect) const -> CPieces
{
    CPieces pieces;
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, rect))
        if (mayBePointer(*fragment))
            pieces.Add(fragment);
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, rect, isVertical, SK_Black | SK_Gradient))
            if (!separatorsOfFrames.contains(&separator.GetSeparator()))
                pieces.Add(&separator.GetSeparator());
    // A piece that partly leaves a screenshot stays, but one that partly leaves the region goes.
    std::erase_if(pieces, [&](const CRectangularArea* piece) {
        const auto holdsPiece = [&](const auto& screenshot) {
            return Contains(screenshot->GetRect(), piece->GetRect());
        };
        return std::ranges::any_of(screenshots, holdsPiece) || !region.ContainsRect(piece->GetRect());
    });
    return pieces;
}

bool CCalloutPointersFinder::mayBePointer(const CWordFragment& fragment) const
{
    return fragment.TextQuality < 717 && (fragment.XInfo == nullptr || isDrawnInSource(*fragment.XInfo)) &&
           !isDense(fragment, textHeight) && std::ranges::none_of(screenshots, [&](const auto& screenshot) {
               // The object linked to a screenshot is no pointer, even where it reaches beyond the
               // screenshot's rectangle.
               return screenshot->GetLinkedObject() == &fragment;
           });
}

}
