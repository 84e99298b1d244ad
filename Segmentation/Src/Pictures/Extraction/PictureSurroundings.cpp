/*
 * Finds what surrounds and divides pictures in a region: boxes of separators, loose separators,
 * text lines, inverted zones, textures and the lines of paragraphs. Separators are collected
 * first, without the rules of tables, and boxes are built from them. The boxes then decide both
 * where text lines are broken and which separators are loose, so they must be ready before either
 * step.
 */
#include "Pictures/Extraction/PictureSurroundings.h"

#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsBoxesBuilder.h"

#include <unordered_set>

namespace Velmora {

namespace {

// Whether the table covers the separator over its whole thickness: then it is one of its rules.
bool spans(const CSRect& table, const CSeparator& separator)
{
    // A pixel is taken off both edges, so a table that misses the edge by one still counts: a
    // separator from 100 to 106 needs to be covered from 101 to 105.
    const CSInterval thickness = GetExtentAcross(separator.GetRect(), separator.IsVertical);
    return Intersects(table, separator.GetRect()) &&
           Contains(GetExtentAcross(table, separator.IsVertical), {thickness.start + 1, thickness.end - 1});
}

// Objects may reach out of the region by a text height.
bool isAtRegion(const CPictureSearch& search, const CSRect& rect)
{
    // The inflated rectangle alone would let in objects beside a region that is not rectangular,
    // so the object must also touch the region itself.
    return Contains(Inflated(search.Rect, search.TextHeight, search.TextHeight), rect) &&
           search.Region.IntersectsRect(rect);
}

template<class T>
void appendSeparators(const CPictureSearch& search, const Vtl::CPtr<T> (&separators)[2], CSeparatorVariants& result)
{
    for (const auto& ofDirection : separators) {
        for (const auto* separator : CollectObjectsInRect(*ofDirection, search.Rect)) {
            const auto spansIt = [&](const CSRect& table) { return spans(table, *separator); };
            // A rule of a table must not become the side of a box, or cells would look like frames
            // of pictures.
            if (isAtRegion(search, separator->GetRect()) && std::ranges::none_of(search.TableRects, spansIt))
                result.Add(separator);
        }
    }
}

CSeparatorVariants collectSeparators(const CPictureSearch& search)
{
    CSeparatorVariants separators;
    appendSeparators(search, search.Content.BlackSeparators, separators);
    appendSeparators(search, search.Content.DottedSeparators, separators);
    appendSeparators(search, search.Content.GradientSeparators, separators);
    return separators;
}

// Boxes with separators on all sides come first. Where there are none, corners of separators are enough.
CSeparatorsBoxes buildBoxes(const CPictureSearch& search, const CSeparatorVariants& separators)
{
    CSeparatorsBoxesBuilder builder(search.Region, search.Content.GetResolution());
    for (const CSeparatorVariant separator : separators)
        builder.AddSeparator(separator);

    CSeparatorsBoxes boxes = builder.BuildBoxes({.MaxGap = 12, .ShouldAllowMissingSide = true});
    // The builder may return boxes with a side missing; here all four are required.
    std::erase_if(boxes, [](const CSeparatorsBox& box) { return box.GetSidesCount() < 4; });

    // Corners are weaker evidence, so the gap allowed is much smaller than the 12 above, and
    // smaller still for source text.
    CSeparatorsBoxes byCorners = builder.BuildBoxes({.MaxGap = search.IsSourceText ? 1 : 2,
        .ShouldAllowMissingSide = true,
        .ShouldUseCorners = true,
        .MaxCornerDistance = search.IsSourceText ? Vtl::rational(1) : Vtl::rational(3, 2)});
    // A box found by corners gives way to any complete box that it meets, so one frame is not
    // reported twice.
    std::erase_if(byCorners, [&](const CSeparatorsBox& box) {
        return std::ranges::any_of(
            boxes, [&](const CSeparatorsBox& complete) { return Intersects(complete.Rect, box.Rect); });
    });
    boxes.AppendArray(byCorners);
    return boxes;
}

Vtl::CPtr<CLineFragments> buildLines(const CPictureSearch& search, const CSeparatorsBoxes& boxes)
{
    CObstacles obstacles;
    for (const CSeparatorsBox& box : boxes) {
        // Boxes that reach out of the region don't break lines.
        if (!search.Region.ContainsRect(box.Rect))
            continue;
        // The sides serve as obstacles, which keeps words inside a box from being joined in a line
        // with words outside it.
        for (const CSeparatorsBoxSide& side : box.Sides) {
            for (const CSeparatorVariant separator : side.Separators)
                obstacles.Add(&separator.GetSeparator());
        }
    }
    // The words come from the page and not from search.Words, so those that the caller did not
    // pass on are in the lines, too.
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(CollectObjectsInside(*search.Content.WordFragments, search.Rect, search.Region), obstacles);
}

}

CPictureSurroundings::CPictureSurroundings(const CPictureSearch& search)
{
    const CSeparatorVariants separators = collectSeparators(search);
    Boxes = buildBoxes(search, separators);
    Lines = buildLines(search, Boxes);

    // Separators are told apart by address, not by place: two that lie on the same spot are still
    // two.
    std::unordered_set<const CSeparator*> ofBoxes;
    for (const CSeparatorsBox& box : Boxes) {
        // Added in the order of Boxes, so an index means the same box in both arrays.
        BoxRects.Add(box.Rect);
        for (const CSeparatorsBoxSide& side : box.Sides) {
            for (const CSeparatorVariant separator : side.Separators)
                ofBoxes.insert(&separator.GetSeparator());
        }
    }
    for (const CSeparatorVariant separator : separators) {
        if (!ofBoxes.contains(&separator.GetSeparator()))
            LooseSeparators.Add(separator.GetRect());
    }
    for (const CInvertedZone* zone : CollectObjectsInRect(*search.Content.InvertedZones, search.Rect)) {
        if (isAtRegion(search, zone->GetRect()))
            InvertedZones.Add(zone->GetRect());
    }
    // Unlike the zones above, textures get no margin of a text height around the region.
    for (const CTextureArea* area : CollectObjectsInside(*search.Content.TextureAreas, search.Rect, search.Region))
        TextureAreas.Add(area->GetRect());
    for (const CRatedParagraph& paragraph : search.Paragraphs) {
        for (const auto& line : paragraph.Paragraph->GetLines())
            ParagraphLines.Add(line->GetRect());
    }
}

}
