#pragma once

#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// A table while the extractor decides which ones stay.
struct CAnalysedTable {
    Vtl::CPtr<const CTableStructure> Structure;
    CQuality OwnQuality;                  // of the structure, and of what lies in the table
    CQuality BorderQuality;               // of what the border cuts and leaves out
    CQuality RowsQuality, ColumnsQuality; // how evenly they are filled

    const CSRect& GetRect() const { return Structure->GetRect(); }
    CQuality GetQuality() const { return OwnQuality * BorderQuality; }
};

}
