/*
 * Compares the pixel rows at both ends of a separator with the fragment's rows just beyond them.
 * Both shapes are first turned upright, so one comparison of rows serves both directions.
 */
#include "Separators/SeparatorTools.h"

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The object's pixels, turned so that the separator runs from top to bottom.
static CRegionPtr createUprightRegion(const CShapedObject& object, bool isSeparatorVertical)
{
    const bool hasPixels = object.OwnRegion != nullptr && !object.OwnRegion->IsEmpty();
    // A copy, because Transpose below changes the region in place. Without pixels the whole
    // rectangle stands in for the shape.
    const CRegionPtr region = hasPixels ? object.OwnRegion->Clone() : Image::CreateRegion(object.GetRect());
    if (!isSeparatorVertical)
        region->Transpose();
    return region;
}

static bool hasRunOverlapping(const CSInterval* row, CSInterval run)
{
    return std::any_of(row, Image::FindEndOfRuns(row), [run](CSInterval other) { return Intersects(run, other); });
}

bool IsFragmentTouchingSeparatorEnd(const CBlackSeparator& separator, const CWordFragment& fragment)
{
    const bool isVertical = separator.IsVertical;
    // Spares most fragments the copying of regions. The extra pixel along the separator lets
    // through a fragment that only adjoins its end.
    if (!Intersects(Inflated(separator.GetRect(), isVertical ? 0 : 1, isVertical ? 1 : 0), fragment.GetRect()))
        return false;

    const CRegionPtr line = createUprightRegion(separator, isVertical),
                     word = createUprightRegion(fragment, isVertical);
    const auto touches = [&](int lineRow, int wordRow) {
        return hasRunOverlapping(word->GetRow(wordRow), *line->GetRow(lineRow));
    };
    // The bottom is exclusive: for a line in rows 10 to 50, row 10 is compared with the word's row
    // 9, and row 49 with its row 50.
    const CSRect ends = GetRegionRect(*line);
    return touches(ends.top, ends.top - 1) || touches(ends.bottom - 1, ends.bottom);
}

}
