#pragma once

#include "BusinessPages/LegalPreprinted/LegalPageSplits.h"
#include "Models/DocumentModelInstance.h"
#include "Text/Lists/LineNumbersColumnQualityCalculator.h"

#include <optional>

namespace Velmora {

// The column of line numbers on a page.
struct CLegalPageNumbers {
    CLineObjects Lines;
    CSRect Rect;
    CQuality FitQuality;                                                      // how little text there is around it
    std::optional<CQuality> LooksQuality = {};                                // whether the lines are set like numbers
    std::optional<CLineNumbersColumnQualityCalculator::CResult> Reading = {}; // and whether they read as such

    CQuality GetQuality() const; // of what is known
};

// One way to see a page of legal paper. It comes about step by step, and what is still to be decided is null:
//
//               header
//     -----------------------  Top
//     numbers | main area      Middle
//     -----------------------  Bottom
//               footer
struct CLegalPageHypothesis {
    struct CSplit : CLegalPageSplit {
        CQuality PartQuality; // whether what it cuts off, the header for one, can be that
    };
    std::optional<CSplit> Top, Bottom, Middle;
    std::optional<CLegalPageNumbers> Numbers;
    Vtl::CPtr<CDocumentModelInstance> Header, Footer, Main; // the last one completes it

    // The product of what is known, so no step raises it. Header, footer and main area don't count.
    CQuality GetQuality() const;
};

}
