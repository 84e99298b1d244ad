#pragma once

#include "TextColumns/TablesOfContents/ContentsCorridors.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

class CRxycPage;

namespace Contents {

// What is searched, and how. All is lent.
struct CSearch {
    const Image::IRegion& Region;
    const CPagePtr& Page;
    CRxycPage* Cut; // may be null
    bool IsRotatedImage;

    const CPageContent& GetContent() const { return *Page->GetContent(); }
};

// Whether the ranges of two lines overlap or at least touch.
inline bool AreSideBySide(const CLineDocumentModelObject& a, const CLineDocumentModelObject& b)
{
    return a.GetBottom() >= b.GetTop() && b.GetBottom() >= a.GetTop();
}

// Lines that may be a table of contents, read anew on both sides of a corridor. Titles and numbers are all dark or all
// light.
struct CCandidate {
    CLineObjects Titles, Numbers; // by GetBottom, never empty
    CLineObjects WholeLines;      // that run across the corridor, by top
    CSRect Rect;                  // around all of them

    CQuality LayoutQuality;     // how few whole lines there are, and how well all are aligned
    CQuality SeparatorsQuality; // how few white gaps run through titles or numbers
    CQuality CorridorQuality;   // how white the corridor is
    CQuality ColumnQuality;     // how little text was left over

    CQuality GetQuality() const { return LayoutQuality * SeparatorsQuality * ColumnQuality * CorridorQuality; }
};
using CCandidates = Vtl::CArray<CCandidate>;

// The candidates that the corridors give, from the best to the worst, without the poor ones. They may overlap.
CCandidates BuildCandidates(const CSearch& search, const CCorridors& corridors);

}

}
