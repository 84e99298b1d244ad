/*
 * Joins pictures pairwise where they overlap or lie along the same edges. The merger compares a
 * picture with those before it; a pair that can be connected within the page is united, and the
 * grower goes on from there. The later picture takes over the earlier one, whose region becomes
 * null. Such entries leave the array only at the end, because the edges are cached by index.
 */
#include "ComplexPictures/Regions/PicturesMerging.h"

#include "ComplexPictures/Regions/FramedPlaces.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <optional>

namespace Velmora {

namespace {

class CPicturesMerger {
public:
    CPicturesMerger(CComplexPictureRegions& pictures, CPictureGrower& grower, const CPicturesPage& page)
        : pictures(pictures), grower(grower), page(page), edges(pictures.size())
    {
    }

    void Merge();

private:
    bool absorb(int picture, int other);
    std::optional<CSRect> findBridge(int a, int b);
    const CToneEdges& getEdges(int picture);

    CComplexPictureRegions& pictures; // those without a region have been absorbed
    CPictureGrower& grower;
    const CPicturesPage& page;
    Vtl::CArray<std::optional<CToneEdges>> edges; // by picture; found when first needed
};

void CPicturesMerger::Merge()
{
    // The later picture of a pair survives, so pictures[picture] still has its region when its
    // turn comes. The restart at 0 can't go on forever, as each join empties one entry.
    for (int picture = 1; picture < pictures.Size(); ++picture) {
        // A picture that has grown may meet some that it didn't meet before.
        for (int other = 0; other < picture;)
            other = pictures[other].Region && absorb(picture, other) ? 0 : other + 1;
    }
    std::erase_if(pictures, [](const CComplexPictureRegion& picture) { return !picture.Region; });
}

bool CPicturesMerger::absorb(int picture, int other)
{
    const std::optional<CSRect> bridge = findBridge(picture, other);
    if (!bridge)
        return false;
    const CRegionPtr region = GetUnion(*pictures[picture].Region, *pictures[other].Region);
    region->UniteWithRect(*bridge);
    region->IntersectWith(*page.Context.GetRegion());
    // The page's region may cut the bridge away. Nothing has been stored yet, so both pictures
    // stay as they were.
    if (!region->IsConnected())
        return false;

    CComplexPictureRegion merged = grower.Grow(*region, pictures[picture]);
    for (const CWordFragment* object : pictures[other].Objects)
        if (std::ranges::find(merged.Objects, object) == merged.Objects.end())
            merged.Objects.Add(object);
    pictures[picture] = std::move(merged);
    pictures[other].Region = nullptr;
    // The outline has changed, so the edges must be collected anew for the next comparison.
    edges[picture].reset();
    return true;
}

// What has to be added to make them one: nothing if they overlap, else the edges that both have. None: they are two.
std::optional<CSRect> CPicturesMerger::findBridge(int a, int b)
{
    const CComplexPictureRegion &first = pictures[a], &second = pictures[b];
    // The empty rectangle is a valid bridge that adds nothing to the union; only nullopt keeps the
    // two apart.
    if (Intersects(first.Rect, second.Rect) && first.Region->Intersects(*second.Region))
        return CSRect();
    CSRect bridge;
    const CToneEdges &edgesOfA = getEdges(a), &edgesOfB = getEdges(b);
    for (const CGradientSeparator* edge : edgesOfA)
        if (std::ranges::find(edgesOfB, edge) != edgesOfB.end())
            bridge |= edge->GetRect();
    bridge = bridge & (first.Rect | second.Rect);
    return bridge.IsEmpty() ? std::nullopt : std::optional(bridge);
}

// Those along the outline, unless the picture lies beside less than an eighth of them.
const CToneEdges& CPicturesMerger::getEdges(int picture)
{
    if (!edges[picture]) {
        const CComplexPictureRegion& place = pictures[picture];
        CToneEdges& found = edges[picture].emplace();
        for (const bool isVertical : {false, true})
            found.AppendArray(CollectOutlineEdges(*place.Region, page.Content, isVertical));
        // An edge 400 pixels long stays only if the picture's extent shares at least 50 of them. A
        // long edge that the picture merely touches then doesn't tie it to the others along it.
        std::erase_if(found, [&](const CGradientSeparator* edge) {
            const CSInterval extent = GetExtentAlong(edge->GetRect(), edge->IsVertical);
            return GetOverlap(extent, GetExtentAlong(place.Rect, edge->IsVertical)) < extent.Length() / 8;
        });
    }
    return *edges[picture];
}

}

void MergePictures(CComplexPictureRegions& pictures, CPictureGrower& grower, const CPicturesPage& page)
{
    CPicturesMerger(pictures, grower, page).Merge();
}

}
