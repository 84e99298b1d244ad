/*
 * Gathers candidate layers from inverted zones and two kinds of separator boxes, reads the colour
 * of each inner part from the page image, drops or merges candidates by colour and place, and
 * makes background picture blocks of the rest. Candidates start as page rectangles but are kept as
 * source-image regions, so all that follows addLayer works in source coordinates. Find must keep
 * its order: colours have to be known before drawn boxes are compared with the page and before
 * layers are merged.
 */
#include "Pictures/SolidLayersFinder.h"

#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectConversion.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"

// Inverted zones and areas that edges between two tones surround are layers for sure. Frames of drawn lines are so only
// if their ground has another colour than the page outside all layers.

namespace Velmora {

namespace {

using Corvaine::IPageObjects;
using Image::CImagePaintColor;

struct CSolidLayer {
    CRegionPtr Outer; // the whole layer
    CRegionPtr Inner; // without its frame: this part's colour counts
    CImagePaintColor Color;
};
using CSolidLayers = Vtl::CArray<CSolidLayer>;

class CLayersFinder {
public:
    CLayersFinder(const IPageObjects& page, const Image::IRegion& searchRegion)
        : page(page), content(*page.GetContent()), searchRegion(searchRegion)
    {
    }

    CSolidLayers Find() const
    {
        CSolidLayers zones = collectInvertedZones();
        CSolidLayers tonedBoxes = collectBoxes(SK_Gradient), drawnBoxes = collectBoxes(SK_Black);
        for (CSolidLayers* layers : {&zones, &tonedBoxes, &drawnBoxes})
            findColors(*layers);
        // The zones and toned boxes are read only for the ground they cover; nothing is removed
        // from them. This must come before zones is moved from.
        dropBoxesOfPageColor(drawnBoxes, zones, tonedBoxes);

        CSolidLayers layers = std::move(zones);
        // The order ranks the sources: mergeAlike keeps the earlier of two alike layers, so a zone
        // is preferred to a box and a drawn box to a toned one.
        layers.AppendArray(drawnBoxes);
        layers.AppendArray(tonedBoxes);
        mergeAlike(layers);
        return layers;
    }

private:
    CSolidLayers collectInvertedZones() const
    {
        CSolidLayers layers;
        for (const auto& zone : *content.InvertedZones) {
            // There is no frame to take off, so the rectangle is both the outer and the inner
            // part.
            if (!zone->HasShape())
                addLayer(layers, zone->GetRect(), zone->GetRect());
        }
        return layers;
    }

    CSolidLayers collectBoxes(CSeparatorKinds kind) const
    {
        // ConvertToPage changes the region it is given. The copy keeps searchRegion in source
        // coordinates, as addLayer needs it.
        const CRegionPtr area = searchRegion.Clone();
        page.ConvertToPage(*area);
        CSeparatorsBoxesBuilder builder(*area, content.GetResolution());
        builder.CollectSeparatorsInArea(content, kind, TAreaFit::Overlapping);
        CSolidLayers layers;
        for (const CSeparatorsBox& box : builder.BuildBoxes()) {
            const CSRect inner = box.GetInnerRect();
            // Without an inner part there is no ground to take a colour from. Only toned boxes are
            // tested against words; a drawn frame around a word stays.
            if (!inner.IsEmpty() && !(kind == SK_Gradient && isCoveredByWord(box.Rect)))
                addLayer(layers, box.Rect, inner);
        }
        return layers;
    }

    // Large letters have edges, too.
    bool isCoveredByWord(const CSRect& rect) const
    {
        // Only words at the centre of the box are looked up. A box of 40 x 20 pixels has an area
        // of 800, so a word of this quality must cover more than 600 of it.
        constexpr CQuality minQuality(307);
        Vtl::CArray<const CWordFragment*> words;
        content.WordFragments->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, words);
        return std::ranges::any_of(words, [&](const CWordFragment* word) {
            return word->TextQuality >= minQuality && GetAreaInRect(*word, rect) > 3 * GetArea(rect) / 4;
        });
    }

    // Unless it isn't wholly in the search region.
    void addLayer(CSolidLayers& layers, const CSRect& outer, const CSRect& inner) const
    {
        const CSolidLayer layer{toSource(outer), toSource(inner), {}};
        if (searchRegion.Contains(*layer.Outer) && searchRegion.Contains(*layer.Inner))
            layers.Add(layer);
    }

    CRegionPtr toSource(const CSRect& rect) const { return GetRegionInSource(*Image::CreateRegion(rect), page); }

    // Layers without a colour of their own are dropped.
    void findColors(CSolidLayers& layers) const
    {
        Vtl::CArray<CRegionPtr> regions;
        for (const CSolidLayer& layer : layers)
            regions.Add(layer.Inner);
        const Vtl::CArray<CImagePaintColor> colors = getColors(regions);
        // The regions were added in the order of the layers, so the indexes agree. Erasing has to
        // wait until this loop is over.
        for (int i = 0; i < layers.Size(); ++i)
            layers[i].Color = colors[i];
        std::erase_if(layers, [](const CSolidLayer& layer) { return layer.Color.ColorId == Image::NoColor; });
    }

    Vtl::CArray<CImagePaintColor> getColors(const Vtl::CArray<CRegionPtr>& regions) const
    {
        Vtl::CArray<CImagePaintColor> colors;
        ImageWrapper::GetImageServices()->GetRegionColors(
            page.GetImage(Image::IT_Color), page.GetBestAvailableImage(), regions, colors);
        return colors;
    }

    // Where the layers leave nothing of the page, its colour is unknown, and all boxes are dropped.
    void dropBoxesOfPageColor(CSolidLayers& boxes, const CSolidLayers& zones, const CSolidLayers& tonedBoxes) const
    {
        if (boxes.empty())
            return;
        Vtl::CArray<Vtl::CRect> covered;
        // The boxes under test are taken out too, frames included, so that their own ground can't
        // pass for the page's colour.
        for (const CSolidLayers* layers : std::array<const CSolidLayers*, 3>{&boxes, &zones, &tonedBoxes}) {
            for (const CSolidLayer& layer : *layers) {
                Vtl::CArray<Vtl::CRect> rects;
                layer.Outer->GetRects(rects);
                covered.AppendArray(rects);
            }
        }
        const CRegionPtr background = Image::CreateRegion(page.GetSourceRect());
        background->Subtract(*Image::CreateRegionFromRects(covered));
        const CImagePaintColor pageColor = getColors({background}).front();
        std::erase_if(boxes, [&](const CSolidLayer& box) {
            return background->IsEmpty() || pageColor.ColorId == Image::NoColor || isSimilar(box.Color, pageColor);
        });
    }

    // A rendered document has exact colours.
    bool isSimilar(const CImagePaintColor& a, const CImagePaintColor& b) const
    {
        // Both limits must hold. Differences of 10, 5 and 5 give 100 + 25 + 25 = 150 and are
        // similar; 8, 8 and 8 are each small enough, but give 192 and aren't.
        constexpr int maxDifference = 10, maxSquaredDistance = 150;
        long long hasTextLayer = 0;
        page.GetBestAvailableImage()->FindAttribute("isPDFWithTextLayer", hasTextLayer);
        if (hasTextLayer)
            return a.ColorId == b.ColorId;
        const int blue = std::abs(a.Blue - b.Blue), green = std::abs(a.Green - b.Green), red = std::abs(a.Red - b.Red);
        return std::max({blue, green, red}) <= maxDifference &&
               blue * blue + green * green + red * red <= maxSquaredDistance;
    }

    bool isSamePlace(const Image::IRegion& a, const Image::IRegion& b) const
    {
        const Vtl::CRect first = a.GetBoundingRect(), second = b.GetBoundingRect(), common = first & second;
        const int size = std::min(common.Width(), common.Height());
        // At 144 dpi 2 points are 4 pixels, so the tolerance is at most 6, and sides may differ by
        // 5. A common part less than 4 pixels wide or high leaves no tolerance, and then not even
        // equal regions have the same place.
        const int tolerance =
            std::min(size / 4, PointsToPixels(2, GetImageResolution(page.GetBestAvailableImage()->GetInfo())) + 2);
        const auto isClose = [&](int x, int y) { return std::abs(x - y) < tolerance; };
        // Close bounding rectangles aren't enough: the area that belongs to just one of the
        // regions must be small as well, at most 600 pixels for a size of 100 and a tolerance of
        // 6.
        return isClose(first.left, second.left) && isClose(first.top, second.top) &&
               isClose(first.right, second.right) && isClose(first.bottom, second.bottom) &&
               a.GetArea() + b.GetArea() - 2 * a.GetAreaInRegion(b) <= 1LL * size * tolerance;
    }

    // One layer may have been found by its tone and by its frame. Later ones go into earlier ones.
    void mergeAlike(CSolidLayers& layers) const
    {
        // Going from the back, an erased layer shifts none that is still to be visited. A layer
        // that took in a later one is compared with its grown outer region when its own turn
        // comes.
        for (int i = layers.Size() - 1; i > 0; --i) {
            const CSolidLayer& last = layers[i];
            const auto earlier = std::find_if(layers.begin(), layers.begin() + i, [&](const CSolidLayer& layer) {
                return (isSamePlace(*layer.Outer, *last.Outer) || isSamePlace(*layer.Inner, *last.Inner)) &&
                       isSimilar(layer.Color, last.Color);
            });
            if (earlier != layers.begin() + i) {
                // Only the inner part is added, so the frame of the later layer doesn't widen the
                // earlier one. This must precede the erasing, as last refers to the erased
                // element.
                earlier->Outer->UniteWith(*last.Inner);
                layers.erase(layers.begin() + i);
            }
        }
    }

    const IPageObjects& page;
    const CPageContent& content;
    const Image::IRegion& searchRegion;
};

}

Vtl::CArray<Vtl::CPtr<Corvaine::IVectorPictureBlock>> FindSolidLayerBlocks(
    const IPageObjects& page, const Image::IRegion& searchRegion)
{
    Vtl::CArray<Vtl::CPtr<Corvaine::IVectorPictureBlock>> blocks;
    for (const CSolidLayer& layer : CLayersFinder(page, searchRegion).Find()) {
        const auto block = Vtl::CreateObject<Corvaine::IVectorPictureBlock>(u"Corvaine.VectorPictureBlock");
        block->Region = layer.Outer;
        block->BlockMode = Corvaine::BM_Background;
        blocks.Add(block);
    }
    return blocks;
}

}
