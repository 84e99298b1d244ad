#pragma once

#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycPage.h"
#include "Text/TextColumnIncut.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <bitset>
#include <optional>

namespace Velmora {

inline constexpr int MinColumnsCount = 2, MaxColumnsCount = 8;
using CColumnsCounts = std::bitset<MaxColumnsCount + 1>; // those that are set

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

    CSRect WorkingRect = {};    // the columns stretch across it
    CRegionPtr Area = {};       // the region inside the working rectangle
    CColumnsCounts Counts = {}; // of equal columns that white gaps speak for

    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
    int GetMinColumnWidth() const;
};

// None: there is no room for two columns. The context has the XY-cut page and must outlive the region.
std::optional<CColumnedRegion> MeasureColumnedRegion(const CDocumentModelContext& context);

}
