/*
 * Finds places where pictures can start growing inside one region of a page. The context measures
 * the region once, and its minimal size and rectangle steer the searches that follow. Seeds are
 * drawn components filtered by size, by the words over them and by the region; their ink rows are
 * then joined into strips, and the strips into connected areas, which are clipped and measured
 * again. Two further searches stand apart from the seeds: one takes source pictures that hold
 * text, the other the boxes around curves in vector drawings.
 */
#include "Pictures/ComplexPictureSeeds.h"

#include "Pictures/Quality/Drawings.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Rivals.h"
#include "Toolset/Src/Numbers/Units.h"

#include <unordered_set>

namespace Velmora {

namespace {

// With ignoresCoveringPicture, one picture that contains the whole area is enough for true, even
// if smaller ones lie there as well.
bool hasNoPictureFragments(const CPageContent& content, const CSRect& area, bool ignoresCoveringPicture)
{
    const auto fragments = CollectObjectsInRect(*content.PictureFragments, area);
    return fragments.empty() || (ignoresCoveringPicture && std::ranges::any_of(fragments, [&](const auto* fragment) {
        return Contains(fragment->GetRect(), area);
    }));
}

// Half the minimal size is enough for the smaller side, three quarters for the larger. With a
// minimal size of 60, a rect of 30 by 45 passes, while one of 40 by 40 fails because 40 is below
// 45.
bool isPictureSized(const CSRect& rect, int minimalPictureSize)
{
    // The braces choose the overload of std::minmax that returns values. The one with two
    // arguments returns references, which must not outlive temporaries.
    const auto [smallerSide, largerSide] = std::minmax({rect.Width(), rect.Height()});
    return smallerSide >= minimalPictureSize / 2 && largerSide >= 3 * minimalPictureSize / 4;
}

bool isCoveredByWords(const CPageContent& content, const CSRect& rect)
{
    constexpr int minTextQuality = 409;
    const auto [smallerSide, largerSide] = std::minmax({rect.Width(), rect.Height()});
    const auto isCoveredBy = [&](const CWordFragment* word) {
        const CSRect& wordRect = word->GetRect();
        // Words taller than wide are left out along with doubtful ones, so neither can rule out a
        // seed.
        if (word->TextQuality < minTextQuality || wordRect.Width() < wordRect.Height())
            return false;
        const int width = GetHorzOverlap(rect, wordRect), height = GetVertOverlap(rect, wordRect);
        // For a rect 100 wide and 40 high, a word that shares 30 columns and 25 rows covers it (25
        // > 20, 30 > 25), and so does a long, low one that shares 60 columns and 11 rows (60 > 50,
        // 11 > 10).
        const bool isCovered = (height > rect.Height() / 2 && width > rect.Width() / 4) ||
                               (width > largerSide / 2 && height > smallerSide / 4);
        return isCovered && Intersects(*word, rect);
    };
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, rect), isCoveredBy);
}

// The rows of the seeds, each with the one above it. Strokes of one seed that are close together make one strip.
CRegionPtr createRegionOfSeeds(const CPageContent& content, const Vtl::CArray<const CRasterComponent*>& seeds)
{
    const int minGap = PointsToPixels(1, content.GetResolution());
    const int maxGapInSeed = PointsToPixels(32, content.GetResolution());
    const std::unordered_set<const CRasterComponent*> seedsSet(seeds.begin(), seeds.end());
    const CSRect seedsRect = GetBoundingRect(seeds);

    const CExtendedRleImage& image = *content.DrawnExtendedImage;
    const auto reader = QueryRleImageReader(*image.GetImage());
    Vtl::CArray<Vtl::CRect> strips;
    // The first and the last row of the image are skipped, so y - 1 below can't become negative.
    // The unary plus promotes the coordinate to int, because std::min needs two arguments of one
    // type.
    for (int y = std::max<int>(seedsRect.top, 1); y < std::min(+seedsRect.bottom, image.GetImage()->GetHeight() - 1);
         ++y) {
        // The owners stand in the order of the runs, one for each run. The loop header advances
        // both together, so the continue below can't bring them out of step.
        const CRasterComponent* const* owner = image.GetData().GetLine(y);
        const CRasterComponent* previousOwner = nullptr;
        bool isSeed = false, isFirst = true;
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run, previousOwner = *owner++) {
            // The set is asked again only when the owner changes, as neighbouring runs often share
            // one.
            if (*owner != previousOwner)
                isSeed = seedsSet.contains(*owner);
            if (!isSeed)
                continue;
            // Until the row has its first seed run, strips.back() belongs to an earlier row or
            // doesn't exist. INT_MAX makes that run open a strip of its own.
            const int gap = isFirst ? INT_MAX : run->start - strips.back().right;
            // A gap below one point is closed whoever owns the runs. A wider one, up to 32 points,
            // is closed only if the run just before has the same owner, so a foreign run in
            // between keeps the strips apart.
            if (gap < minGap || (gap < maxGapInSeed && *owner == previousOwner))
                strips.back().right = run->end;
            else
                strips.Add({run->start, y - 1, run->end, y + 1});
            isFirst = false;
        }
    }
    return Image::CreateRegionFromRects(strips);
}

bool isMadeOfSourceText(const CWordFragment& word)
{
    return word.XInfo != nullptr && std::ranges::any_of(word.XInfo->Items, [](const auto& item) {
        return dynamic_cast<const CXTextRunObjectInfo*>(&*item) != nullptr;
    });
}

bool isTextPicture(const CComplexPictureSearchContext& context, const CSRect& rect)
{
    const CPageContent& content = context.Content;
    // The cheap tests of size and position come first. A picture about as large as the page is
    // refused, as is one that leaves the region, whose shape needn't be a rectangle.
    if (std::max(rect.Width(), rect.Height()) <= PointsToPixels(100, content.GetResolution()) ||
        AreRectsClose(rect, content.GetPageRect(), PointsToPixels(1, content.GetResolution()) - 1) ||
        !Contains(context.RegionRect, rect) || !context.Region.ContainsRect(rect))
        return false;
    const auto isInside = [&](const CRectangularArea* object) { return Contains(rect, object->GetRect()); };
    const auto words = CollectObjectsInRect(*content.WordFragments, rect);
    // For a picture without words all_of holds, but any_of doesn't, so it is refused. One word
    // from the source text is enough.
    return std::ranges::all_of(words, isInside) &&
           std::ranges::all_of(CollectObjectsInRect(*content.InvertedZones, rect), isInside) &&
           std::ranges::any_of(words, [](const CWordFragment* word) { return isMadeOfSourceText(*word); });
}

// The boxes around the curves of a path, by the points that define them.
void collectCurveRects(const CVectorDrawing& drawing, int minWidth, Vtl::CArray<Vtl::CRect>& rects)
{
    // The current point of the path. It carries over from command to command, because a curve
    // starts where the one before it ended.
    Vtl::CPoint position;
    for (const CPathCommand& command : drawing.Commands) {
        if (command.Type < 0 || command.Type > 4)
            continue;
        // From position (0, 0), a command of type 2 with the points (10, 40), (60, 40) and (70, 0)
        // gives a box 70 wide and 40 high. Types with one point add no box but still move the
        // position.
        const int pointsCount = command.Type == 2 ? 3 : command.Type > 2 ? 2 : 1;
        Vtl::CRect box{position.x, position.y, position.x, position.y};
        for (const Vtl::CPoint& point : std::span(command.Points, pointsCount)) {
            box = {std::min(box.left, point.x), std::min(box.top, point.y), std::max(box.right, point.x),
                std::max(box.bottom, point.y)};
            position = point;
        }
        if (pointsCount > 1 && box.Width() >= minWidth && box.Height() != 0)
            rects.Add(box);
    }
}

}

// At 72 dpi, where a point is a pixel, a region of 150 by 400 gives 50. One 30 wide would give 10
// and is raised to 16, and one 300 wide would give 100 and is lowered to 64.
int CalculateMinimalPictureSize(const CPageContent& content, const Image::IRegion& region)
{
    const Vtl::CRect rect = region.GetBoundingRect();
    return std::clamp(std::min(rect.Width(), rect.Height()) / 3, PointsToPixels(16, content.GetResolution()),
        PointsToPixels(64, content.GetResolution()));
}

// The later members are computed from RegionRect, so it must stay declared before them: members
// are initialized in the order of their declaration, not of this list.
CComplexPictureSearchContext::CComplexPictureSearchContext(
    const CPageContent& content, const Image::IRegion& region, bool ignoresCoveringPicture)
    : Content(content),
      Region(region),
      RegionRect(GetRegionRect(region)),
      MinimalPictureSize(CalculateMinimalPictureSize(content, region)),
      HasNoPictureFragments(hasNoPictureFragments(content, RegionRect, ignoresCoveringPicture))
{
}

Vtl::CArray<const CRasterComponent*> CreateComplexPictureSeeds(const CComplexPictureSearchContext& context)
{
    auto seeds = CollectObjectsInRect(*context.Content.DrawnComponents, context.RegionRect);
    std::erase_if(seeds, [&](const CRasterComponent* component) {
        const CSRect& rect = component->GetRect();
        // The objects were collected by the region's bounding rectangle, so the region itself must
        // be asked as well.
        return !isPictureSized(rect, context.MinimalPictureSize) || isCoveredByWords(context.Content, rect) ||
               !context.Region.IntersectsRect(rect);
    });
    RemoveGrids(context.Content, seeds);
    return seeds;
}

Vtl::CArray<CRegionPtr> CreateComplexPictureSeedRegions(const CComplexPictureSearchContext& context)
{
    const auto seeds = CreateComplexPictureSeeds(context);
    if (seeds.empty())
        return {};
    auto regions = GetRegionParts(*createRegionOfSeeds(context.Content, seeds));
    // The predicate also clips the region it is given, so the size is that of what remains.
    // Splitting comes before clipping: a part that the clipping cuts in two stays one entry.
    std::erase_if(regions, [&](const CRegionPtr& region) {
        region->IntersectWith(context.Region);
        return !isPictureSized(GetRegionRect(*region), context.MinimalPictureSize);
    });
    return regions;
}

Vtl::CArray<CSRect> CollectTextPictureRects(const CComplexPictureSearchContext& context)
{
    Vtl::CArray<CSRect> rects;
    for (const CWordFragment* picture : CollectObjectsInRect(*context.Content.PictureFragments, context.RegionRect))
        if (isTextPicture(context, picture->GetRect()))
            rects.Add(picture->GetRect());
    return rects;
}

Vtl::CArray<CSRect> CollectVectorDrawingRects(
    const CComplexPictureSearchContext& context, const Corvaine::IPageObjects& page)
{
    Vtl::CArray<Vtl::CRect> rects;
    for (const CVectorDrawing* drawing : CollectObjectsInRect(*context.Content.VectorDrawings, context.RegionRect))
        collectCurveRects(*drawing, context.MinimalPictureSize, rects);
    for (Vtl::CRect& rect : rects)
        page.ConvertToPage(rect);
    return Vtl::CArray<CSRect>(rects.begin(), rects.end());
}

}
