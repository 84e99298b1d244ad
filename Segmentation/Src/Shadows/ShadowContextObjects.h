#pragma once

#include "Charts/Chart.h"
#include "Pictures/Handwriting/HandwrittenText.h"
#include "Separators/SeparatorsConglomerate.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Text/Blocks/AdditionalTextBlock.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <array>
#include <optional>
#include <unordered_map>
#include <unordered_set>

// What is known about a page before its shadows are sought: whatever may turn out to be the page's own content, or a
// trace of the scanner, of a hole punch or of the next page.

namespace Velmora {

// The rectangle in which running text lies, with the words and separators that make it up.
struct CTextKernel {
    CSRect Rect; // no text: all zeros
    Vtl::CArray<const CRectangularArea*> Items;
    int TextHeight = -1; // pixels; -1: no text
};

// Text beside the page's own, of which a strip came along on the scan.
struct CAnotherPageTextKernel : CTextKernel {
    bool IsLeft = false; // of the page's own text
    CQuality Quality;    // undefined without text
    bool WordsConfirmed = false;
};

// A line where the sheet of paper may end, from one edge of the page image to the opposite one. It is upright or level,
// as the page is.
struct CShadowBorderHypothesis {
    CShadowBorderHypothesis(int position, const CSRect& pageRect, Vtl::CArray<CSInterval> intervals, bool isVertical);

    int Position = 0;                  // the x of a vertical line, the y of a horizontal one
    CSRect Strip;                      // the column or row of pixels there
    Vtl::CArray<CSInterval> Intervals; // the stretches that show the line, ascending, none touching another
    bool IsVertical = false;
};

struct CShadowPunchHypothesis {
    CSRect Rect;
    Vtl::CArray<const CWordFragment*> Words;
    CQuality Quality; // how much it looks like a punch hole
};

// Something that looks like a picture, more or less.
struct CPictureLikeObject {
    CSRect Rect;
    CQuality Quality;
};

struct CShadowTableHypothesis : CTableHypothesis {
    CQuality Quality; // of its first structure; undefined unless rules cross in it
};

// The rectangles that make up the regions of words and other objects, read once for each.
class CWordFragmentRectsMap {
public:
    // The object must have a shape. Valid as long as the map.
    const Vtl::CArray<CSRect>& GetRects(const CShapedObject& object);

private:
    struct CEntry {
        Vtl::CPtr<const CShapedObject> Object; // kept, so that no other one gets its address
        Vtl::CArray<CSRect> Rects;
    };
    std::unordered_map<const CShapedObject*, CEntry> entries;
};

// Lends objects of the page. Hypotheses point into it, so it stays where it is once it is filled.
struct CShadowContextObjects {
    // The lines that overlap the rectangle, horizontal ones first.
    CLines CollectLinesInRect(const CSRect& rect) const;

    CTextKernel TextKernel;
    CAnotherPageTextKernel AnotherPageTextKernel;

    Vtl::CPtr<const CLineFragments> HorzLines, VertLines;
    int TextHeight = -1;                                 // of a typical line, in pixels; at least 1 once all is filled
    Vtl::CArray<const CLineFragment*> VerticalTextLines; // those of the VertLines that are surely text
    CAdditionalTextBlocks TextBlocks;                    // outside the text kernel

    CSeparatorsBoxes SeparatorsBoxes;
    Vtl::CArray<CSeparatorsConglomerate> SeparatorsConglomerates;
    Vtl::CArray<CShadowTableHypothesis> TableHypotheses;
    Vtl::CArray<Vtl::CPtr<const CChart>> Charts;

    Vtl::CPtr<Image::IImage> NonTextImage, TransposedNonTextImage; // the page's ink without its text
    Vtl::CArray<CPictureLikeObject> PictureLikeObjects;
    Vtl::CArray<Vtl::CPtr<const Image::IRegion>> Pictures;         // of any quality
    Vtl::CArray<Vtl::CPtr<const Image::IRegion>> TextlessPictures; // those that no good line of text meets

    // What may be shadow.
    std::array<std::optional<CShadowBorderHypothesis>, 4> BorderHypotheses; // by TSide
    std::unordered_set<const CInvertedZone*> ShadowInvertedZones;
    Vtl::CArray<CShadowPunchHypothesis> PunchHypotheses;
    CHandwrittenTexts HandwrittenTexts;
    Vtl::CArray<const CBlackSeparator*> BorderSeparators; // close to the edge

    mutable CWordFragmentRectsMap ObjectsCache;
};

}
