#pragma once

#include "Context/DocumentModelContext.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// Where headers and footers are sought, with all that tells them from the text between them.
struct CRunningTitlesArea {
    // The lines are those that may be titles or parts of the body.
    CRunningTitlesArea(const CDocumentModelContext& context, const Vtl::CPtr<const CLineFragments>& lines,
        const CSeparatorsBoxes& separatorsBoxes);

    const CPageContent& GetContent() const { return *Page->GetContent(); }
    int ToPixels(int points) const;

    const CPagePtr Page;
    const Vtl::CPtr<const Image::IRegion> Region;
    const CSRect Rect; // around the region
    const bool IsHieroglyphic;
    const bool IsSourceText;     // the page comes from a document with its own text
    const bool HasSourceObjects; // that document's pictures, texts and drawings are in the content

    const Vtl::CPtr<const CLineFragments> Lines;
    // Without those that only frame a single line.
    CTableHypotheses TableHypotheses;
    CSeparatorsBoxes SeparatorsBoxes;
};

}
