#pragma once

#include "Pictures/HandwrittenMarkDocumentModelObject.h"
#include "Rxyc/RxycCoverage.h"
#include "TextColumns/TextColumnDocumentModelObject.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The text of a column, or of a part of one, as separators may cut it.
struct CTextColumnDescription {
    CLineObjects Lines = {}; // by GetBottom
    CSRect Rect = {};
    int LineHeight = -1; // usual one in pixels; -1: not known
    TTextAlignment Alignment = TA_Undefined;
    bool IsMonospaced = false;
    Vtl::CArray<Vtl::CPtr<const CHandwrittenMarkDocumentModelObject>> HandwrittenMarks = {};
    // Besides those of the page.
    Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>> WhiteSeparators = {};
};

// Judges guesses at text columns. Each answer is one aspect, independent of the others: callers multiply those they
// need. Many end with | CQuality(768) or the like: whatever is wrong, the answer is no worse than that. Columns must be
// filled. Lines are those that CollectLines gives, or some of them.
class CTextColumnQualityCalculator {
public:
    // On a rotated image the strokes of CJK numerals stand upright.
    explicit CTextColumnQualityCalculator(const CPagePtr& page, bool isRotatedImage = false);

    // How good the members are, and how well they fit together: the quality of the column itself. The worst without
    // any.
    CQuality CalculateColumnQuality(const CTextColumnDocumentModelObject& column) const;

    // How little separators of all kinds divide the text from top to bottom, as if it were several columns.
    CQuality RateCuts(const CTextColumnDescription& text) const;
    CQuality RateCuts(const CLineObjects& lines, const CTextColumnDocumentModelObject& column) const;

    // What lines and columns account for: the lines, and all members but the paragraphs.
    using CColumns = Vtl::CArray<Vtl::CPtr<const CTextColumnDocumentModelObject>>;
    CRegionPtr CreateCoveredRegion(const CLineObjects& lines, const CColumns& columns) const;
    // How little text of the area is lost, since it lies outside the covered region. The text height is in pixels, -1
    // if it is not known. With acceptPictures, a picture of the source document counts as lost even if it is partly
    // covered.
    CQuality RateCoverage(
        const Image::IRegion& area, const Image::IRegion& covered, int textHeight, bool acceptPictures) const;
    // The same if just these words are lost.
    CQuality RateLostWords(
        const Image::IRegion& area, const CLineDocumentModelObject::CFragments& words, int textHeight) const;
    // How few boxes of separators are left empty although there is something in them. The text height must be known.
    CQuality RateEmptyBoxes(
        const Image::IRegion& area, const Image::IRegion& covered, int textHeight, const CSeparatorsBoxes& boxes) const;

    // How closely the members follow each other from top to bottom.
    CQuality RateGapsBetweenMembers(const CTextColumnDocumentModelObject& column) const;
    // How few lines have a gap between their words as wide as between columns.
    CQuality RateGapsInLines(const CLineObjects& lines, const CTextColumnDocumentModelObject& column) const;
    // How far pictures reach into the text above and below. One that keeps clear of it may belong to something else.
    CQuality RatePicturesOverlap(const CTextColumnDocumentModelObject& column) const;

    // How little the cuts between the blocks, seen as columns, run through the lines of this column.
    CQuality RateBlockCuts(const CRxycCoverage& coverage, const CTextColumnDocumentModelObject& column) const;
    // How well a column fills the area of an incut that was found in it. Other incuts cover what they lie on.
    CQuality RateIncutFilling(const CTextColumnDocumentModelObject& column, const CTextColumnIncut& incut,
        const Image::IRegion& area, const Vtl::CArray<CSRect>& otherAreas) const;

    // 8 points, for columns whose line height is not known.
    static int GetDefaultTextHeight(int resolution) { return PointsToPixels(8, resolution); }

private:
    const CPagePtr page;
    const bool isRotatedImage;
};

}
