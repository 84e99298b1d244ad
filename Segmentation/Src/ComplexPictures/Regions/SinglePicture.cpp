/*
 * Decides whether the pictures of a page are to be taken as one, and builds that one.
 * FindSinglePicture weighs the irregular pictures, the places refused as text and the source
 * document's pictures against the area of the page. The result covers the whole page or a
 * rectangle around the pictures, whose sides move out to a gap between the words or to the page
 * border. Each picture passed in must have a region.
 */
#include "ComplexPictures/Regions/SinglePicture.h"

#include "ComplexPictures/Regions/GrowingPicture.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// How many words each row (isVertical: column) of the strip runs through.
Vtl::CArray<int> getWordsProfile(const CSRect& strip, bool isVertical, const CPageContent& content)
{
    CProfileBuilder profile(GetExtentAcross(strip, isVertical));
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, strip))
        if (Intersects(*word, strip))
            profile.Add(GetExtentAcross(word->GetRect() & strip, isVertical));
    return profile.Build();
}

// The next gap between the words on the way out to the border, or the border itself if that is near.
int findFreeCoordinate(int from, TSide side, const CPicturesPage& page)
{
    // At 300 dpi this is about 133 pixels. It is used twice: for the side itself and for the gap
    // found further out.
    const int nearBorder = PointsToPixels(32, page.Content.GetResolution());
    const CSRect& area = page.Context.GetRect();
    const int border = GetSideCoordinate(area, side);
    if (std::abs(from - border) <= nearBorder)
        return border;
    const bool isVertical = IsVerticalSide(side);
    // The strip reaches from the side to the border, over the full length of the page. For left
    // and top it ends at the side, so the last free cell is the nearest one; for right and bottom
    // it is the first. Adding start turns a cell into a page coordinate.
    const CSRect strip = GetStripBeside(ReplaceAcross(area, isVertical, from, from), side, border);
    const Vtl::CArray<int> words = getWordsProfile(strip, isVertical, page.Content);
    const int start = GetExtentAcross(strip, isVertical).start;
    const int gap = start + (IsStartSide(side) ? HistogramFindLastNotGreater(words, 0, words.Size(), 0)
                                               : HistogramFindFirstNotGreater(words, 0, words.Size(), 0));
    const bool isNearBorder = IsStartSide(side) ? gap <= border + nearBorder : gap >= border - nearBorder;
    return isNearBorder ? border : gap;
}

// Around all pictures. Where a side is that of the source document's pictures, it stays there.
CSRect findSinglePictureRect(const CComplexPictureRegions& pictures, const CPicturesPage& page)
{
    const int tolerance = PointsToPixels(1, page.Content.GetResolution()) / 2 + 2;
    CSRect rect, objects;
    for (const CComplexPictureRegion& picture : pictures) {
        rect |= picture.Rect;
        objects |= GetBoundingRect(picture.Objects);
    }
    const auto findSide = [&](TSide side) {
        const int own = GetSideCoordinate(rect, side), ofObjects = GetSideCoordinate(objects, side);
        // With a point of 4 pixels the tolerance is 4 / 2 + 2 = 4 pixels. Without objects, each
        // side looks for a gap.
        const bool isSideOfObjects = !objects.IsEmpty() && std::abs(ofObjects - own) <= tolerance;
        return isSideOfObjects ? ofObjects : findFreeCoordinate(own, side, page);
    };
    return {findSide(S_Left), findSide(S_Top), findSide(S_Right), findSide(S_Bottom)};
}

CComplexPictureRegion makeSinglePicture(
    const CComplexPictureRegions& pictures, const CSRect& rect, const CPicturesPage& page)
{
    CComplexPictureRegion single;
    // The page's region need not be a rectangle, so the result is cut to it although it is marked
    // as rectangular.
    SetRegion(single, GetIntersection(*page.Context.GetRegion(), rect));
    single.IsRectangular = single.HasText = true;
    for (const CComplexPictureRegion& picture : pictures)
        single.Objects.AppendArray(picture.Objects);
    return single;
}

bool hasPageSizedPicture(const CPicturesPage& page)
{
    const CSRect& rect = page.Context.GetRect();
    Vtl::CArray<const CWordFragment*> fragments;
    // One lookup is enough for a rectangular page: a picture inside it with three quarters of its
    // area has at least three quarters of its width and height, and so covers the centre.
    page.Content.PictureFragments->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, fragments);
    return std::ranges::any_of(fragments, [&](const CWordFragment* fragment) {
        return IsPlacedPicture(*fragment, *page.Context.PageObjects) &&
               GetArea(fragment->GetRect()) >= 3 * page.Context.GetRegion()->GetArea() / 4 &&
               RegionContains(*page.Context.GetRegion(), *fragment);
    });
}

bool fillFrame(const CComplexPictureRegions& pictures, const CSeparatorsBoxes& frames)
{
    CSRect rect;
    long long area = 0;
    for (const CComplexPictureRegion& picture : pictures) {
        rect |= picture.Rect;
        area += GetArea(picture.Rect);
    }
    // One frame has to hold all the pictures. If it has 500000 pixels, their rectangles must add
    // up to more than 450000.
    return std::ranges::any_of(frames,
        [&](const CSeparatorsBox& frame) { return Contains(frame.Rect, rect) && 10 * area > 9 * GetArea(frame.Rect); });
}

}

std::optional<CComplexPictureRegion> FindSinglePicture(
    const CComplexPictureRegions& pictures, const CRefusedPictures& refused, const CPicturesPage& page)
{
    if (pictures.empty())
        return {};
    const long long pageArea = page.Context.GetRegion()->GetArea();
    int irregularCount = 0;
    long long irregularArea = 0, picturesArea = 0, sourcePicturesArea = 0;
    for (const CComplexPictureRegion& picture : pictures) {
        picturesArea += picture.Region->GetArea();
        if (!picture.IsRectangular) {
            ++irregularCount;
            irregularArea += GetArea(picture.Rect);
        }
    }
    for (const auto& picture : page.XPictures)
        sourcePicturesArea += GetArea(picture->GetRect());

    // On a page of 6000000 pixels, scattered pictures need more than 4000000 together with the
    // refused places, and more than 3000000 of their own. Pieced ones need more than 2000000 or a
    // page-sized picture. Irregular pictures count with their rectangles here, not with their
    // regions.
    const bool isScattered = (irregularCount >= 3 || refused.Count + irregularCount >= 7) &&
                             refused.Area + irregularArea > 2 * pageArea / 3 && irregularArea > pageArea / 2;
    const bool isPieced = irregularCount >= 5 && (irregularArea > pageArea / 3 || hasPageSizedPicture(page));
    if (isScattered || isPieced)
        return makeSinglePicture(pictures, findSinglePictureRect(pictures, page), page);
    // The frame matters only for this last case. Pictures that aren't irregular count here too: on
    // the same page, they or the source document's pictures must have more than 5250000 pixels.
    if (fillFrame(pictures, page.Boxes) || 8 * std::max(picturesArea, sourcePicturesArea) <= 7 * pageArea)
        return {};
    // A single picture without objects of the source document makes the result take the whole
    // page.
    const bool areAllOfSource =
        std::ranges::none_of(pictures, [](const CComplexPictureRegion& picture) { return picture.Objects.empty(); });
    return makeSinglePicture(
        pictures, areAllOfSource ? findSinglePictureRect(pictures, page) : page.Context.GetRect(), page);
}

bool IsPlacedPicture(const CWordFragment& word, const Corvaine::IPageObjects& page)
{
    const auto isScan = [&](const auto& item) {
        // Items of another kind give a null pointer and are passed over. One image with exactly
        // the rectangle of the source page is enough to refuse the fragment.
        const auto* const picture = dynamic_cast<const CXRasterImageObjectInfo*>(&*item);
        return picture != nullptr && picture->Image && picture->Image->GetRect() == page.GetSourceRect();
    };
    return word.IsXPicture() && std::ranges::none_of(word.XInfo->Items, isScan);
}

}
