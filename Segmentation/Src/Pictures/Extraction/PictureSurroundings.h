#pragma once

#include "Pictures/Extraction/PictureSearch.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// What lies in the region besides words: it frames pictures, belongs to them or stands between them.
struct CPictureSurroundings {
    explicit CPictureSurroundings(const CPictureSearch& search);

    CSeparatorsBoxes Boxes;
    Vtl::CPtr<CLineFragments> Lines; // of all words of the page, whether text or not

    // Places by their kind.
    Vtl::CArray<CSRect> BoxRects;
    Vtl::CArray<CSRect> LooseSeparators; // those of no box
    Vtl::CArray<CSRect> InvertedZones, TextureAreas;
    Vtl::CArray<CSRect> ParagraphLines;
};

}
