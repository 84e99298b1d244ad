#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"

namespace Velmora {

// A table while the extractor decides which ones stay.
struct CAnalysedTable {
    Vtl::CPtr<const CTableStructure> Structure;
    THypothesisSource Source = HS_RuledFrame; // that of the table which it was made from, if it was
    CQuality FirstQuality;                    // of the structure, and of the table on its page
    CQuality SecondQuality;                   // more aspects of the table on its page
    CQuality RowsQuality, ColumnsQuality;     // how evenly they are filled

    const CSRect& GetRect() const { return Structure->GetRect(); }
    CQuality GetCombinedQuality() const { return FirstQuality * SecondQuality; }
};

}
