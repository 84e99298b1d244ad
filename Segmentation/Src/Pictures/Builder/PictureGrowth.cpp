/*
 * Builds the pictures of a scene from large drawn things and whatever can be joined to them.
 * CSeeds turns words and components into first hypotheses, CMaterials holds the pieces still on
 * offer, and GrowPictures merges and grows in turns until a round takes in nothing. The pieces are
 * shared by all the pictures, so one that is withdrawn during the growth of one picture is gone
 * for the others and for later rounds. Merging comes first in each round, hence no picture grows
 * after the last merging.
 */
#include "Pictures/Builder/PictureGrowth.h"

#include "Text/Regions/RegionFormer.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <optional>

// A picture looks for its next piece in a strip beside one of its sides, as deep as a share of its own extent: what
// lies a little apart from a large drawing belongs to it, beside a small one it doesn't. Pictures that have grown into
// each other merge, and what became of them may reach farther.

namespace Velmora {

namespace {

int getShorterSide(const CRectangularArea& area)
{
    return std::min(area.GetRect().Width(), area.GetRect().Height());
}

// The dark edges of a copy go around the page. In the middle there is little more than letters that touch them.
bool isEdgeOfPage(const CSRect& rect, const CPictureScene& scene, const auto& measureInk)
{
    constexpr int maxInkInPercent = 2;
    const CSRect& page = scene.Content.GetPageRect();
    const bool reachesEdge =
        rect.left <= page.left || rect.top <= page.top || rect.right >= page.right || rect.bottom >= page.bottom;
    // A quarter goes off at each side: of 400 by 200 pixels the middle 200 by 100 remain, where up
    // to 400 black pixels still count as an edge.
    const CSRect middle = Inflated(rect, -rect.Width() / 4, -rect.Height() / 4);
    return reachesEdge && 100 * measureInk(middle) <= maxInkInPercent * GetArea(middle);
}

bool isEdgeOfPage(const CWordFragment& word, const CPictureScene& scene)
{
    return isEdgeOfPage(word.GetRect(), scene, [&](const CSRect& middle) { return GetAreaInRect(word, middle); });
}

bool isEdgeOfPage(const CRasterComponent& component, const CExtendedRleImage& image, const CPictureScene& scene)
{
    return isEdgeOfPage(component.GetRect(), scene, [&](const CSRect& middle) {
        // The wide factor makes the count 64 bits, so that the caller can multiply it by 100
        // without overflow.
        return 1LL * ImageWrapper::CountBlackPixels(*image.CreateImage(middle, {&component}));
    });
}

bool isDrawn(const CWordFragment& word, const CPictureScene& scene, const CPictureBuilderParams& params)
{
    return !scene.IsText(word, params.MaxPictureWordQuality) && !isEdgeOfPage(word, scene);
}

class CSeeds {
public:
    CSeeds(const CPictureScene& scene, const CPictureObstacles& obstacles, const CPictureBuilderParams& params)
        : scene(scene),
          obstacles(obstacles),
          params(params),
          minSize(std::max(scene.ToPixels(params.MinSeedSize), 2 * scene.GetTextHeight()))
    {
    }

    // To be called once, as the seeds are moved out of the object at the end. Their order matters:
    // mergeOverlapping puts later pictures into earlier ones, so those from words come first.
    CPictureHypotheses Find()
    {
        const CPageContent& content = scene.Content;
        addWords(*content.WordFragments);
        addComponents(*content.DrawnComponents, *content.DrawnExtendedImage);
        if (params.SeedFromRasterComponents)
            addComponents(*content.RasterComponents, *content.ExtendedImage);
        if (params.SeedFromNonTextComponents)
            addComponents(*content.NonTextComponents, *content.ExtendedImage);
        return std::move(seeds);
    }

private:
    void addWords(const CWordFragments& words)
    {
        for (const CWordFragment* word : CollectObjectsInside(words, scene.Rect, scene.Region)) {
            if (getShorterSide(*word) < minSize || !isDrawn(*word, scene, params))
                continue;
            const CRegionPtr area = formArea(*word);
            // The area can be empty when the protected region has been subtracted from it. Unlike
            // a component, a word that touches an obstacle isn't cut to fit but gives no seed.
            if (!area->IsEmpty() && !obstacles.Touch(*area))
                seeds.Add(CPictureHypothesis(GetRegionSRects(*area), GetOnlyXPicture(*word)));
        }
    }

    CRegionPtr formArea(const CWordFragment& word)
    {
        if (params.UseRectangularWordSeeds || !word.HasShape())
            return Image::CreateRegion(word.GetRect());
        // The region and the former are made for the first word that needs them and kept for the
        // rest.
        if (!protectedRegion)
            protectedRegion = scene.GetProtectedRegion();
        if (!former)
            former.emplace(scene.Region, scene.Content.GetResolution());
        const CRegionPtr area =
            former->FormRegion({word.OwnRegion->Clone()}, {protectedRegion}, {.Spacing = scene.GetTextHeight()});
        // Whatever the formed area still shares with protected places is taken out, even if
        // nothing remains.
        if (params.StrictObstacles)
            area->Subtract(*protectedRegion);
        return area;
    }

    // Lines that reach into its edge cut off a little of it.
    void addComponents(const CRasterComponents& components, const CExtendedRleImage& image)
    {
        // A negative margin would make the core larger than the component.
        const int margin = std::max(scene.GetTextHeight(), 0);
        emptyPlaces.clear(); // those of another image
        for (const CRasterComponent* component : CollectObjectsInRect(components, scene.Rect)) {
            const CSRect& rect = component->GetRect();
            if (getShorterSide(*component) < minSize || !Contains(scene.Rect, rect) || !scene.Region.ContainsRect(rect))
                continue;
            // At most a quarter goes off at each side, so a flat component keeps a core. With a
            // text height of 20, one of 200 by 40 gives a core of 160 by 20.
            const CSRect core =
                Inflated(rect, -std::min(margin, rect.Width() / 4), -std::min(margin, rect.Height() / 4));
            if (isEdgeOfPage(*component, image, scene) || isEmptyFrame(rect, image))
                continue;
            if (!obstacles.Touch(core))
                seeds.Add(CPictureHypothesis({obstacles.Clip(rect, core)}));
            else if (const CRegionPtr area = cutOutLabels(*component, image))
                seeds.Add(CPictureHypothesis(GetRegionSRects(*area)));
        }
    }

    // A round drawing leaves room for labels in the corners of its rectangle. Null: they stand on it.
    CRegionPtr cutOutLabels(const CRasterComponent& component, const CExtendedRleImage& image) const
    {
        constexpr int maxCoverageInPercent = 2;
        const CSRect& rect = component.GetRect();
        const CRegionPtr rest = obstacles.CutFrom(rect);
        // This also ensures that there is a part to choose from at the end.
        if (rest->IsEmpty())
            return nullptr;
        const CRegionPtr shape =
            ImageWrapper::GetImageServices()->CreateInkRegion(image.CreateImage(rect, {&component}));
        // With its rows filled, an outline counts as a solid shape, and a label inside it as
        // standing on the drawing.
        FillRowGaps(*shape);
        long long covered = 0;
        // The image was cut out at the rectangle, so its coordinates start there: a label at 130
        // in a component that begins at 100 is looked up at 30.
        for (const CSRect& label : GetRectsOutsideRegion(rect, *rest))
            covered += shape->GetAreaInRect(
                {label.left - rect.left, label.top - rect.top, label.right - rect.left, label.bottom - rect.top});
        // Of a shape with 5000 pixels, labels may cover 100.
        if (100 * covered > maxCoverageInPercent * shape->GetArea())
            return nullptr;
        // Labels can split the rest. Only the largest part becomes the seed.
        const Vtl::CArray<CRegionPtr> parts = GetRegionParts(*rest);
        return *std::ranges::max_element(parts, {}, [](const auto& part) { return part->GetArea(); });
    }

    // Or an empty form. Nothing but rules lies inside, and so inside the frames in it.
    bool isEmptyFrame(const CSRect& rect, const CExtendedRleImage& image)
    {
        // An eighth off each side leaves out the frame's own lines: 80 pixels of width become 60.
        const CSRect inside = Inflated(rect, -rect.Width() / 8, -rect.Height() / 8);
        // A frame within a place known to be empty needs no search for rules and no counting.
        if (std::ranges::any_of(emptyPlaces, [&](const CSRect& place) { return Contains(place, inside); }))
            return true;
        // Rules are widened by a point, so that ink at their uneven edges isn't taken for content.
        const int blur = scene.ToPixels(1);
        Vtl::CArray<CSRect> rules;
        for (const bool isVertical : {false, true}) {
            for (const CSeparatorVariant rule :
                CollectSeparatorVariantsInRect(scene.Content, rect, isVertical, SK_Visible))
                rules.Add(Inflated(rule.GetRect(), blur, blur));
        }
        const CRegionPtr betweenRules = Image::CreateRegion(inside);
        betweenRules->Subtract(*CreateRegionFromSRects(rules));
        // All ink of the image counts here, not only the component's own. A frame around separate
        // letters or drawings is therefore not empty.
        const bool isEmpty = ImageWrapper::CountBlackPixelsInRegion(*image.GetImage(), *betweenRules) == 0;
        if (isEmpty)
            emptyPlaces.Add(inside);
        return isEmpty;
    }

    const CPictureScene& scene;
    const CPictureObstacles& obstacles;
    const CPictureBuilderParams& params;
    const int minSize;
    CRegionPtr protectedRegion;
    std::optional<CRegionFormer> former;
    Vtl::CArray<CSRect> emptyPlaces; // in frames
    CPictureHypotheses seeds;
};

// What pictures may take in. Each piece is offered until a picture covers it or none may ever have it.
class CMaterials {
public:
    CMaterials(const CPictureScene& scene, const CPictureBuilderParams& params)
    {
        for (const CWordFragment* word : CollectObjectsInRect(*scene.Content.WordFragments, scene.Rect)) {
            if (isDrawn(*word, scene, params))
                materials.emplace_back(*word);
        }
        for (const CRasterComponent* component : CollectObjectsInRect(*scene.Content.DrawnComponents, scene.Rect)) {
            if (!scene.HasProtectedLines(component->GetRect()))
                materials.emplace_back(*component);
        }
        // Only now that the vector is complete: the map keeps pointers to its elements, and adding
        // more could move them.
        for (const CPictureMaterial& material : materials)
            map.AddObject(&material);
    }

    // The result is a list of its own, so the caller can remove pieces from the map while going
    // through it.
    Vtl::CArray<const CPictureMaterial*> FindInRect(const CSRect& rect) const
    {
        Vtl::CArray<const CPictureMaterial*> found;
        CRectangularAreasMap<const CPictureMaterial>(map).GetObjectsInRect(rect, found);
        return found;
    }
    // The material itself stays in the vector, so pointers from an earlier search remain valid.
    void Remove(const CPictureMaterial& material) { map.RemoveObject(&material); }

private:
    std::vector<CPictureMaterial> materials;
    CRectangularAreasMapBody map;
};

CSRect getStripBeyond(const CPictureHypothesis& picture, CPictureHypothesis::COpenSide side, const CPictureScene& scene,
    const CPictureBuilderParams& params)
{
    const CSRect& rect = picture.GetRectOf(side);
    const int extent = GetExtentAcross(rect, IsVerticalSide(side.Side)).Length();
    // The share is taken of this one rectangle's side, not of the whole picture. With a share of
    // 0.25, a side 400 long looks 100 pixels far, and a short side at least the minimum depth.
    const int depth = std::max(RoundRational(params.StripShare * extent), scene.ToPixels(params.MinStripDepth));
    const int farthest = GetSideCoordinate(scene.Rect, side.Side), own = GetSideCoordinate(rect, side.Side);
    // The strip ends at the edge of the scene: from a left side at 50 with a depth of 100, it goes
    // to 0 if the scene starts there.
    const int coordinate = IsStartSide(side.Side) ? std::max(own - depth, farthest) : std::min(own + depth, farthest);
    return GetStripBeside(rect, side.Side, coordinate) & scene.Rect;
}

// Whether it has taken in anything.
bool grow(CPictureHypothesis& picture, CMaterials& materials, const CPictureScene& scene,
    const CPictureObstacles& obstacles, const CPictureBuilderParams& params)
{
    bool hasGrown = false;
    // The open side is looked up anew each time, because taking in a piece can add rectangles and
    // reopen sides that were closed.
    for (auto side = picture.FindOpenSide(); side.Part != -1; side = picture.FindOpenSide()) {
        bool isSideClosed = true;
        // The strip is fixed for this pass, but Absorb reads the current rectangle, so later
        // pieces in the list are judged against what earlier ones have made of it.
        for (const CPictureMaterial* material : materials.FindInRect(getStripBeyond(picture, side, scene, params))) {
            // A piece that was taken in stays in the map at first. It is removed when a search
            // comes upon it again and finds it covered.
            const bool isCovered = picture.Covers(material->GetRect());
            const TAbsorption absorption =
                isCovered ? TAbsorption::Never : picture.Absorb(*material, side, scene, obstacles);
            if (absorption == TAbsorption::Never)
                materials.Remove(*material);
            // A piece put off for later doesn't keep the side open. It stays on offer for other
            // sides and pictures, and for this side if it is reopened.
            isSideClosed &= absorption != TAbsorption::Done;
        }
        if (isSideClosed)
            picture.CloseSide(side);
        else
            hasGrown = true;
    }
    return hasGrown;
}

// Later pictures go into earlier ones.
void mergeOverlapping(
    CPictureHypotheses& pictures, const CPictureObstacles& obstacles, const CWordFragments& pictureFragments)
{
    // Going from the end, a removal doesn't shift the pictures still to be visited. If the third
    // goes into the second, the second is then compared with the first at its new size.
    for (int i = pictures.Size() - 1; i > 0; --i) {
        for (int j = i - 1; j >= 0; --j) {
            if (pictures[i].CanMerge(pictures[j], pictureFragments)) {
                pictures[j].Merge(pictures[i], obstacles);
                pictures.erase(pictures.begin() + i);
                // The picture at this index is gone, so the inner loop must not go on with it.
                break;
            }
        }
    }
}

}

CPictureHypotheses GrowPictures(
    const CPictureScene& scene, const CPictureObstacles& obstacles, const CPictureBuilderParams& params)
{
    CPictureHypotheses pictures = CSeeds(scene, obstacles, params).Find();
    if (pictures.empty())
        return pictures;
    CMaterials materials(scene, params);
    // The materials outlive the rounds. What a merged picture gains is that its changed rectangles
    // have open sides again, so it searches farther with what is left.
    for (bool hasGrown = true; hasGrown;) {
        mergeOverlapping(pictures, obstacles, *scene.Content.PictureFragments);
        hasGrown = false;
        for (CPictureHypothesis& picture : pictures)
            hasGrown |= grow(picture, materials, scene, obstacles, params);
    }
    return pictures;
}

}
