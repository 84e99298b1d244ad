/*
 * Grows a picture from a seed in rounds. StartPicture gives the first region; unless that is
 * finished already, growOnce lets the supply add objects of the page, while fillBays and
 * AddFramedPlaces fill out the outline, until a round brings little. The region is clipped to the
 * analysed one before the growth and after it.
 */
#include "ComplexPictures/Regions/PictureGrower.h"

#include "ComplexPictures/Regions/FramedPlaces.h"
#include "ComplexPictures/Regions/OutlineSmoothing.h"
#include "ComplexPictures/Regions/PictureRegions.h"
#include "ComplexPictures/Regions/PictureStart.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CComplexPictureRegion CPictureGrower::Grow(const Image::IRegion& seed, const CComplexPictureRegion& former)
{
    CPictureStart start = StartPicture(seed, page, former);
    clipToAnalysedRegion(start.Picture, seed);
    if (start.IsFinished)
        return start.Picture;

    CGrowingPicture growing{std::move(start.Picture), {}};
    CComplexPictureRegion& picture = growing.Picture;
    fillBays(picture);
    picture.HasText = HasTextInside(*picture.Region, page);
    // Gains of a few pixels aren't worth another round.
    long long gain = 0, minGain = 0;
    do {
        const long long area = picture.Region->GetArea();
        if (!growOnce(growing))
            break;
        picture.HasText = picture.HasText || HasTextInside(*picture.Region, page);
        gain = picture.Region->GetArea() - area;
        // A picture rectangle of 200 by 100 needs a gain above 79 pixels for another round; from
        // 32768 pixels on, the limit stays at 129.
        minGain = std::min(GetArea(picture.Rect) / 256, 128LL) + 1;
    } while (gain > minGain);

    const long long rectArea = GetArea(picture.Rect);
    // A rectangle of 400 by 200 is filled up if fewer than 5000 of its pixels are missing. This
    // may reach beyond the analysed region, so the last clipping has to come after it.
    if (rectArea - picture.Region->GetArea() < rectArea / 16) {
        picture.Region->SetRect(picture.Rect);
        picture.IsRectangular = true;
    }
    clipToAnalysedRegion(picture, seed);
    return std::move(picture);
}

// False: it took in nothing of the page.
bool CPictureGrower::growOnce(CGrowingPicture& growing)
{
    bool isGrown = supply.AddInvertedZones(growing);
    // With |= a step runs even if an earlier one has grown the picture; || would skip it.
    isGrown |= supply.AddRules(growing);
    isGrown |= supply.AddDrawings(growing);
    isGrown |= fillBays(growing.Picture);
    isGrown |= supply.AddSmallComponents(growing);
    isGrown |= supply.AddPagePictures(growing);
    isGrown |= supply.AddSearchedPictures(growing);
    isGrown |= fillBays(growing.Picture);
    AddFramedPlaces(*growing.Picture.Region, growing.Picture.Objects, page);
    // AddFramedPlaces changed the region alone, so Rect has to be set anew.
    SetRegion(growing.Picture, growing.Picture.Region);
    return isGrown;
}

// Words that the picture doesn't touch yet stay outside.
bool CPictureGrower::fillBays(CComplexPictureRegion& picture) const
{
    constexpr int minTextQuality = 384;
    return FillBays(*picture.Region, [&](const CSRect& place) {
        Vtl::CArray<COutlineObstacle> obstacles;
        for (const CWordFragment* word : CollectObjectsInRect(*page.Content.WordFragments, place))
            if (word->TextQuality >= minTextQuality && !RegionIntersects(*picture.Region, *word))
                obstacles.Add({word->GetRect(), word->HasShape() ? &*word->OwnRegion : nullptr});
        return obstacles;
    });
}

void CPictureGrower::clipToAnalysedRegion(CComplexPictureRegion& picture, const Image::IRegion& seed) const
{
    const Image::IRegion& analysed = *page.Context.GetRegion();
    if (analysed.Contains(*picture.Region))
        return;
    const auto parts = GetRegionParts(*GetIntersection(*picture.Region, analysed));
    // Cutting may split the picture. One piece that meets the seed is kept, so the seed has to
    // overlap the analysed region.
    const auto part = std::ranges::find_if(parts, [&](const CRegionPtr& region) { return region->Intersects(seed); });
    Vtl::CheckInternal(part != parts.end());
    SetRegion(picture, *part);
}

}
