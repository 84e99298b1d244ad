#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"

namespace Velmora {

// What the steps of one search for incuts know of the area, prepared once. All is lent.
class CIncutSearch {
public:
    // The lines are null when nobody knows them.
    CIncutSearch(const Image::IRegion& area, const CDocumentModelContext& context,
        const CTextColumnIncutsFinderOptions& options, int lineHeight, const CExtractedLines* extracted);

    const Image::IRegion& Area;
    const CSRect Rect; // around the area
    const CDocumentModelContext& Context;
    const CPageContent& Content;
    const CTextColumnIncutsFinderOptions& Options;
    const int LineHeight;           // pixels
    CWordFragments Words;           // of the page, those that lie in the area
    Vtl::CArray<CSRect> FrameRects; // of the boxes that can be incuts

    // Null without lines, and then the collections are empty. They have the order of the extracted lines.
    const CExtractedLines* const Extracted;
    CRectangularObjectsContainer<CLineDocumentModelObject> Lines;
    CWordFragments Leftovers;
    CIntervals RejectedStrips; // disjoint

    bool HasLines() const { return Extracted != nullptr; }
    int PointsToPixels(int points) const;
    bool IsWidthAllowed(int width) const;

    // What stands beside the rectangle in its rows, specks left out. The lines must be known.
    struct CSideContent {
        CSRect Left, Right;
    };
    CSideContent GetSideContent(const CSRect& rect) const;
    // From this edge of the area over the rectangle to its far side, in the rows of both; empty if there are none.
    CSRect GetRectAtSide(const CSRect& rect, TIncutSide side) const;
    // Whether one fragment makes up most of what lies in the rectangle, and is nearly as high.
    bool IsDominatedByFragment(const CSRect& rect) const;

private:
    CRectangularAreasMapBody sideContent; // words, drop caps and leftovers
};

}
