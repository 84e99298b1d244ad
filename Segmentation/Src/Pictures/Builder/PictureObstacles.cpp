/*
 * Gathers the rectangles that stop pictures from growing, then answers questions about them. The
 * constructor fills one map, first with the protected lines of the finished scene, then with
 * separators that pass tests of quality, length and surroundings. The other methods only read it:
 * they tell whether something is touched, cut the obstacles out or shrink a rectangle away from
 * them. The map holds pointers, so the lines and separators must outlive it.
 */
#include "Pictures/Builder/PictureObstacles.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CQuality minRuleQuality(512), minGapQuality(768);

// Falls with every word fragment that lies across the rectangle: what ink runs through parts nothing.
CQuality rateFreedom(const CPageContent& content, const CSRect& rect)
{
    const long long area = GetArea(rect);
    CQuality freedom = CQuality::BestQuality;
    // Each word multiplies in the share it leaves free: two words that each cover a quarter leave
    // about 3/4 * 3/4, or 9/16.
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, rect))
        freedom = freedom * QualityOfRatio(area - GetArea(word->GetRect() & rect), area);
    return freedom;
}

bool isInked(const CPageContent& content, const CSRect& rect)
{
    constexpr int maxInkInTenths = 1;
    long long ink = 0;
    for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents, rect))
        ink += GetArea(component->GetRect() & rect);
    // The boxes of the components count, not their black pixels. In a gap of 100 by 20 pixels, 200
    // covered ones are still allowed and 201 are too many.
    return 10 * ink > maxInkInTenths * GetArea(rect);
}

}

CPictureObstacles::CPictureObstacles(const CPictureScene& scene, const CPictureBuilderParams& params)
{
    for (const CLineFragment* line : scene.GetProtectedLines(scene.Rect))
        obstacles.AddObject(line);

    const int minRuleLength = scene.ToPixels(CPictureScene::MinLongSeparator);
    const auto isObstacle = [&](CSeparatorVariant separator) {
        const CSRect& rect = separator.GetRect();
        const CQuality minQuality = separator.IsWhite() ? minGapQuality : minRuleQuality;
        const auto isLong = [&] { return std::max(rect.Width(), rect.Height()) >= minRuleLength; };
        // Crossing words can only lower the quality, so the first comparison spares the searches
        // that the second one needs. White gaps may be short, but rules may not.
        return separator.GetQuality() >= minQuality && (separator.IsWhite() || isLong()) && !scene.IsInBox(rect) &&
               !scene.IsInDrawing(rect) && separator.GetQuality() * rateFreedom(scene.Content, rect) >= minQuality &&
               !(separator.IsWhite() && isInked(scene.Content, rect));
    };
    for (const TSeparatorVariantKind kind : {SVK_Black, SVK_Dotted, SVK_White}) {
        if (!params.ObstacleKinds.Has(kind))
            continue;
        for (const bool isVertical : {true, false}) {
            for (const CSeparatorVariant separator :
                CollectSeparatorVariantsInRect(scene.Content, scene.Rect, isVertical, kind)) {
                if (isObstacle(separator))
                    obstacles.AddObject(&separator.GetSeparator());
            }
        }
    }
}

bool CPictureObstacles::Touch(const Image::IRegion& region) const
{
    // The map compares only rectangles, so an obstacle in the notch of an L-shaped region is found
    // here and must be ruled out by the region itself.
    return std::ranges::any_of(obstacles.FindOverlapping(region.GetBoundingRect()),
        [&](int index) { return region.IntersectsRect(obstacles.GetObjects()[index]->GetRect()); });
}

CRegionPtr CPictureObstacles::CutFrom(const CSRect& rect) const
{
    const CRegionPtr rest = Image::CreateRegion(rect);
    for (const int index : obstacles.FindOverlapping(rect))
        rest->SubtractRect(obstacles.GetObjects()[index]->GetRect());
    return rest;
}

CSRect CPictureObstacles::Clip(const CSRect& rect, const CSRect& kept) const
{
    CSRect clipped = rect;
    for (const int index : obstacles.FindOverlapping(rect)) {
        const CSRect& obstacle = obstacles.GetObjects()[index]->GetRect();
        // An earlier cut may have removed this obstacle already; cutting again would shrink the
        // result for nothing.
        if (!Intersects(obstacle, clipped))
            continue;
        // The first side that clears the kept rectangle is cut, even if another would cost less.
        // With 40 to 60 kept both ways, an obstacle from 10 to 20 both ways moves the left side to
        // 20 and leaves the top alone.
        if (kept.left >= obstacle.right)
            clipped.left = obstacle.right;
        else if (kept.top >= obstacle.bottom)
            clipped.top = obstacle.bottom;
        else if (kept.right <= obstacle.left)
            clipped.right = obstacle.left;
        else if (kept.bottom <= obstacle.top)
            clipped.bottom = obstacle.top;
        else
            Vtl::CheckInternal(false); // it touches the kept one
    }
    return clipped;
}

}
