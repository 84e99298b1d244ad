#pragma once

#include "Pictures/PicturesExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

// A paragraph that was found before the pictures, and perhaps wrongly.
struct CRatedParagraph {
    Vtl::CPtr<CParagraphDocumentModelObject> Paragraph;
    CQuality Quality; // how surely it is text

    const CSRect& GetRect() const { return Paragraph->GetRect(); }
};

// What all steps of one search read. All sizes that they speak of depend on the text height.
class CPictureSearch {
public:
    CPictureSearch(const CPicturesSearchArea& area, const CPagePtr& page);

    const CPagePtr Page;
    const CPageContent& Content;
    const Vtl::CPtr<const Image::IRegion> OwnRegion; // a copy: pictures may keep the search for later
    const Image::IRegion& Region;
    const CSRect Rect; // around the region
    const int TextHeight;
    const bool IsSourceText;
    const Vtl::CArray<CSRect> TableRects;
    CWordFragments Words;     // those of the caller that lie in the region
    CWordFragments XPictures; // those of the source document that reach into its rectangle
    // What is drawn there, or has a texture, and is too large for letters.
    Vtl::CArray<CSRect> Drawings;
    Vtl::CArray<CRatedParagraph> Paragraphs;

private:
    CQuality rateCoverage(const CSRect& paragraph) const;
    CQuality rateParagraph(const CParagraphDocumentModelObject& paragraph, CQuality wordsQuality) const;
};

}
