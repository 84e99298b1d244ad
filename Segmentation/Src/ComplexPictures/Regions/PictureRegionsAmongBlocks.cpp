/*
 * Fits pictures that are already formed to the blocks of the nested analyses, by cutting and by
 * joining. Reforming hands each picture that is no rectangle to the region former, with the blocks
 * in its way as obstacles, and builds a new list from the parts. Unifying works on the caller's
 * list in place: it tries the pictures in pairs and repeats until a whole pass joins nothing. Both
 * use the same test for which blocks are in the way, and it depends on whether the picture holds
 * text.
 */
#include "ComplexPictures/Regions/GrowingPicture.h"
#include "ComplexPictures/Regions/OutlineSmoothing.h"
#include "ComplexPictures/Regions/PictureRegions.h"
#include "Text/Regions/RegionFormer.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

// How pictures get along with the blocks that were found beside them. Blocks that lie on pictures are in nobody's way
// if the picture holds text.

namespace Velmora {

namespace {

bool isInTheWay(const CNestedBlock& block, bool pictureHasText)
{
    return !pictureHasText || !block.LiesOnPicture;
}

class CPicturesUnifier {
public:
    CPicturesUnifier(CComplexPictureRegions& pictures, const CPicturesPage& page, const CNestedAnalyses& analyses)
        : pictures(pictures), resolution(page.Content.GetResolution()), analyses(analyses)
    {
    }

    // False: no two could be joined.
    bool UnifyOnce();

private:
    bool unite(int target, int source);
    CRegionPtr join(const CComplexPictureRegion& a, const CComplexPictureRegion& b) const;
    bool isBlocked(const Image::IRegion& bridge, bool hasText) const;
    bool isSmall(const CFoundBlock& block, int textHeight) const;
    void fillBays(Image::IRegion& region, bool hasText) const;

    CComplexPictureRegions& pictures;
    const int resolution;
    const CNestedAnalyses& analyses;
};

bool CPicturesUnifier::UnifyOnce()
{
    bool isChanged = false;
    // Both loops run downwards and the source stays above the target, so deleting the source moves
    // only entries that this target has already met. A target that has grown isn't compared again
    // with those it failed to join; the next pass does that.
    for (int target = pictures.Size() - 1; target >= 0; --target)
        for (int source = pictures.Size() - 1; source > target; --source)
            isChanged |= unite(target, source);
    return isChanged;
}

// Pictures of the source document keep apart from drawings, and from each other unless they share one.
bool haveCommonObjects(const CComplexPictureRegion& a, const CComplexPictureRegion& b)
{
    if (a.Objects.empty() || b.Objects.empty())
        return a.Objects.empty() && b.Objects.empty();
    return std::ranges::find_first_of(a.Objects, b.Objects) != a.Objects.end();
}

// Null: they are apart.
CRegionPtr joinWithRectangle(const CComplexPictureRegion& rectangle, const CComplexPictureRegion& other)
{
    // The rectangle must meet the other region itself, not just its box. The union is made on a
    // clone, so both pictures stay as they are until the caller decides.
    if (!rectangle.IsRectangular || !other.Region->IntersectsRect(rectangle.Rect))
        return nullptr;
    const CRegionPtr region = other.Region->Clone();
    region->UniteWithRect(rectangle.Rect);
    return region;
}

bool CPicturesUnifier::unite(int target, int source)
{
    CComplexPictureRegion &a = pictures[target], &b = pictures[source];
    if (!haveCommonObjects(a, b))
        return false;
    // Overlapping a rectangle is enough to join, whatever blocks lie there. If both are
    // rectangles, the first test has settled the matter and needn't be repeated the other way
    // round.
    CRegionPtr region = joinWithRectangle(b, a);
    if (!region && !b.IsRectangular)
        region = joinWithRectangle(a, b);
    if (!region)
        region = join(a, b);
    if (!region)
        return false;

    // All that is taken from b must be taken before the deletion, which ends the use of that
    // reference.
    SetRegion(a, region);
    a.IsRectangular = false;
    a.HasText |= b.HasText;
    a.Texts.AppendArray(b.Texts);
    a.Tables.AppendArray(b.Tables);
    pictures.DeleteAt(source);
    return true;
}

// The place between two rows, one of each picture, as wide as both together.
CSRect getBridge(const Image::IRegion& pictures, int upperRow, int lowerRow)
{
    const CSInterval extent = GetHull(GetRowHull(pictures.GetRow(upperRow)), GetRowHull(pictures.GetRow(lowerRow)));
    return {extent.start, upperRow, extent.end, lowerRow};
}

// Null: they don't face each other, or something lies between them.
CRegionPtr CPicturesUnifier::join(const CComplexPictureRegion& a, const CComplexPictureRegion& b) const
{
    const int verticalGap = GetVertGap(a.Rect, b.Rect);
    // Gaps in both directions mean that they lie diagonally. A box from (0, 0) to (100, 50) and
    // one from (120, 80) to (200, 130) are 30 apart vertically and 20 horizontally, so they stay
    // apart.
    if (verticalGap > 0 && GetHorzGap(a.Rect, b.Rect) > 0)
        return nullptr;
    const bool hasText = a.HasText || b.HasText;
    const CRegionPtr region = GetUnion(*a.Region, *b.Region);
    if (verticalGap > 0) {
        const CRegionPtr bridge = Image::CreateRegion(
            getBridge(*region, std::min(a.Rect.bottom, b.Rect.bottom) - 1, std::max(a.Rect.top, b.Rect.top) + 1));
        // Leaves only the pixels that neither picture has, so blocks on the pictures themselves
        // don't block the way.
        bridge->Subtract(*region);
        // The two are told from the others by address, so they must be elements of the list and
        // not copies.
        const bool isOnPicture = std::ranges::any_of(pictures, [&](const CComplexPictureRegion& other) {
            return &other != &a && &other != &b && other.Region->Intersects(*bridge);
        });
        if (isOnPicture || isBlocked(*bridge, hasText))
            return nullptr;
        region->UniteWith(*bridge);
    }
    fillBays(*region, hasText);
    return region;
}

bool CPicturesUnifier::isBlocked(const Image::IRegion& bridge, bool hasText) const
{
    return std::ranges::any_of(analyses, [&](const CNestedAnalysis& analysis) {
        return std::ranges::any_of(analysis.Blocks, [&](const CNestedBlock& block) {
            return bridge.IntersectsRect(block.Block->GetRect()) && isInTheWay(block, hasText) &&
                   !(hasText && isSmall(*block.Block, analysis.Instance->GetMeanLineHeight()));
        });
    });
}

bool CPicturesUnifier::isSmall(const CFoundBlock& block, int textHeight) const
{
    const int usualHeight = PointsToPixels(8, resolution);
    // -1 stands for an unknown text height. A very large one is cut to four times the usual
    // height, so that big headings don't make big blocks small.
    const long long height = std::min(textHeight == -1 ? usualHeight : textHeight, 4 * usualHeight);
    // With a height of 20 the limit is 12800 pixels: a block of 600 x 20 is small, one of 700 x 20
    // isn't.
    return block.GetRegion().GetArea() < 32 * height * height;
}

void CPicturesUnifier::fillBays(Image::IRegion& region, bool hasText) const
{
    FillBays(region, [&](const CSRect& place) {
        Vtl::CArray<COutlineObstacle> obstacles;
        for (const CNestedAnalysis& analysis : analyses)
            for (const CNestedBlock& block : analysis.Blocks)
                if (Intersects(block.Block->GetRect(), place) && isInTheWay(block, hasText))
                    obstacles.Add({block.Block->GetRect(), &block.Block->GetRegion()});
        return obstacles;
    });
}

}

void ReformPictureRegions(CComplexPictureRegions& pictures, const CPicturesPage& page, const CNestedAnalyses& analyses)
{
    const CRegionFormer former(*page.Context.GetRegion(), page.Content.GetResolution());
    CComplexPictureRegions reformed;
    for (const CComplexPictureRegion& picture : pictures) {
        if (picture.Region->IsRectangle()) {
            reformed.Add(picture);
            continue;
        }
        Vtl::CArray<CRegionPtr> obstacles;
        for (const CNestedAnalysis& analysis : analyses)
            for (const CNestedBlock& block : analysis.Blocks)
                if (Intersects(block.Block->GetRect(), picture.Rect) && isInTheWay(block, picture.HasText))
                    obstacles.Add(block.Block->GetRegion().Clone());
        for (const CRegionPtr& part : GetRegionParts(*former.FormRegion({picture.Region}, obstacles))) {
            // Parts that don't touch the old region are dropped. Each of the others gets a full
            // copy of the picture, which is why texts must come later: they would be held by
            // several pieces.
            if (part->Intersects(*picture.Region)) {
                reformed.Add(picture);
                SetRegion(reformed.back(), part);
            }
        }
    }
    pictures = std::move(reformed);
}

void UnifyPictureRegions(CComplexPictureRegions& pictures, const CPicturesPage& page, const CNestedAnalyses& analyses)
{
    CPicturesUnifier unifier(pictures, page, analyses);
    // Ends because each joining removes a picture from the list.
    while (unifier.UnifyOnce()) {
    }
}

}
