#pragma once

#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycPage.h"
#include "Text/TextColumnIncut.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// A region that may hold columns side by side, and what every way of finding them needs to know of it. Measured once.
struct CColumnedRegion {
    const CDocumentModelContext& Context; // has the XY-cut page
    CRxycCoverage Coverage;
    CRxycBlocks Garbage = {}; // taken out of the coverage

    // Typical of its text, in pixels.
    int TextHeight = 0, VerticalSpacing = 0, HorizontalSpacing = 0;

    CSeparatorVariants Separators = {};          // vertical and white ones, which may part columns
    CSeparatorVariants PairedSeparators = {};    // horizontal ones that frame something from above and below
    Vtl::CArray<CSRect> SeparatorPairRects = {}; // around those that belong together
    CTextColumnIncuts PageIncuts = {};           // set into the whole region

    CSRect WorkingRect = {}; // the columns stretch across it
    CRegionPtr Area = {};    // the region inside the working rectangle

    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
    int GetMinColumnWidth() const;
};

}
