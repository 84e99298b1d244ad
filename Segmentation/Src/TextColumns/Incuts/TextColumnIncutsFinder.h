#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/LinesExtractor.h"
#include "Text/TextColumnIncut.h"

#include <climits>

namespace Velmora {

inline constexpr CIncutSearchKinds ISK_Separators{
    ISK_BlackSeparators, ISK_DottedSeparators, ISK_GradientSeparators, ISK_WhiteSeparators};
// Those that work without the lines of the area.
inline constexpr CIncutSearchKinds ISK_WithoutLines =
    ISK_Separators | CIncutSearchKinds{ISK_Frames, ISK_InvertedZones, ISK_VerticalSplitPoints};
inline constexpr CIncutSearchKinds ISK_All =
    ISK_WithoutLines |
    CIncutSearchKinds{ISK_Groups, ISK_SideByWhiteGaps, ISK_RasterComponents, ISK_PictureFragments, ISK_DropCaps};

struct CTextColumnIncutsFinderOptions {
    int MinIncutWidth = 0, MaxIncutWidth = INT_MAX; // pixels, inclusive
    // In line heights: how high the text beside an incut must be, and fragments that make one up.
    Vtl::rational HeightRatio = 0;
    // An incut that is parted from the text by a white gap is at least so many times as wide as that gap.
    Vtl::rational MinWidthToGapRatio = 0;
    // The separators are sought all four or not at all.
    CIncutSearchKinds Kinds = ISK_All;
};

// Finds what is set into a column of text and interrupts it: framed boxes, inverted zones, pictures and other blocks at
// one side of the column, drop caps. No two incuts overlap; they are ordered by top.
//
//     const CTextColumnIncuts incuts =
//         CTextColumnIncutsFinder(*column, context, {.MinIncutWidth = width / 12}).FindIncuts(lines);
class CTextColumnIncutsFinder {
public:
    // Both are lent. The area is the column, not the region of the context. The context must have an XY-cut page.
    CTextColumnIncutsFinder(
        const Image::IRegion& area, const CDocumentModelContext& context, CTextColumnIncutsFinderOptions options = {});

    // The lines are those of the area. There may be none.
    CTextColumnIncuts FindIncuts(const CExtractedLines& lines) const;
    // For an area whose lines aren't known; the height of a line is in pixels. Only kinds of ISK_WithoutLines may be
    // enabled. Such incuts may have no side.
    CTextColumnIncuts FindIncutsWithLineHeight(int lineHeight) const;

private:
    const Image::IRegion& area;
    const CDocumentModelContext& context;
    const CTextColumnIncutsFinderOptions options;
};

}
