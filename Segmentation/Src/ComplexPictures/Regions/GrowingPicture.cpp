/*
 * Unites places with a growing picture, and looks for text lines, dark or light, that lie in a
 * place without being part of the picture.
 */
#include "ComplexPictures/Regions/GrowingPicture.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

bool CGrowingPicture::Add(const Image::IRegion& place)
{
    // An empty place gives false too.
    if (place.IsEmpty() || Picture.Region->Contains(place))
        return false;
    Picture.Region->UniteWith(place);
    Picture.Rect = GetRegionRect(*Picture.Region);
    return true;
}

bool HasForeignText(
    const CSRect& place, const CSRect& picture, const Image::IRegion* pictureRegion, const CPicturesPage& page)
{
    constexpr int sureText = 768, probableText = 512, minWidthInHeights = 4;
    const auto isForeignText = [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        if (Intersects(rect, picture) && (!pictureRegion || pictureRegion->IntersectsRect(rect)))
            return false;
        const CQuality quality = line->GetTextQuality();
        // With a TextHeight of 20, a line of quality 600 counts only if it is wider than 80, one
        // of 800 at any width.
        return quality > sureText || (quality > probableText && rect.Width() > minWidthInHeights * page.TextHeight);
    };
    return std::ranges::any_of(CollectObjectsInRect(*page.DarkLines, place), isForeignText) ||
           std::ranges::any_of(CollectObjectsInRect(*page.LightLines, place), isForeignText);
}

}
