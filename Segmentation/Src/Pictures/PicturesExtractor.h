#pragma once

#include "Pictures/PictureDocumentModelObject.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

// Four searches find pictures. They differ in what is known by then:
// - CPicturesExtractor (below; steps in Extraction/): the text and the tables of a column. Its pictures are rectangles,
// cut
//   to the column. Text columns, their analysis, the model of a single picture and business letters use it.
// - CPictureBuilder (Builder/): lines of text, sure or not. Its pictures have any shape. The models that read a page
// for its
//   text only or in CJK columns use it, and the search for shadows.
// - FindPicturesByCornersGraph: only separators. It finds frames, whatever is in them, for the search for shadows.
// - The model in ComplexPictures: nothing. It forms the pictures of a whole page first, in any shape, and has what they
//   leave read by other models.

namespace Velmora {

struct CPicturesExtractorOptions {
    bool ShouldFetchText = false; // pictures get the text in them as inner objects
    bool UseSeparators = false;   // they grow sideways over rules, and what rules divide into boxes is hardly a picture
};

// What is known of an area of the page when pictures are looked for in it.
struct CPicturesSearchArea {
    Vtl::CPtr<const Image::IRegion> Region = nullptr;
    CParagraphs Paragraphs = {};         // found in it so far
    Vtl::CArray<CSRect> TableRects = {}; // tables and tables of contents, too
    CWords Words = {};                   // to be considered: those that belong to no text; lent
    int TextHeight = -1;                 // usual height of text in pixels; must be known
};

// Finds the photographs and drawings of an area. Places that may be pictures are guessed, grow over what isn't text,
// are fitted to their content and judged. A whole area is a single guess, which is only judged.
class CPicturesExtractor {
public:
    CPicturesExtractor(CPicturesSearchArea area, CPagePtr page, CPicturesExtractorOptions options = {});

    // Takes all that is in the area for one picture, and only rates it. Null if there is nothing. The caller may know
    // that it is an image.
    Vtl::CPtr<CPictureDocumentModelObject> Extract(bool isImage = false) const;

    // Gives a picture of the area that came without them the texts in it.
    void FetchTexts(CPictureDocumentModelObject& picture) const;

    // Every picture in a column of text, from top to bottom, without the worst.
    CPictureObjects ExtractAll() const;

private:
    const CPicturesSearchArea area;
    const CPagePtr page;
    const CPicturesExtractorOptions options;
};

}
