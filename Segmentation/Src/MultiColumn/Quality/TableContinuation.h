#pragma once

#include "FoundLayout/FoundLayout.h"
#include "FoundLayout/FoundTableBlock.h"
#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Whether a table that was found in an incut runs on in a table of the columns: then the columns cut it in two.
class CTableContinuationJudge {
public:
    // The tables are those of the columns. The text height is in pixels.
    CTableContinuationJudge(Vtl::CArray<const CTableStructure*> tables, int textHeight, int resolution)
        : tables(std::move(tables)), textHeight(textHeight), resolution(resolution)
    {
    }

    bool IsNextToTable(const CSRect& incut) const;
    // The best means that a table of the layout surely runs on.
    CQuality CalculateContinuationQuality(const CFoundLayout& layout) const;

private:
    CQuality calculateQuality(const CFoundTableBlock& block, const CTableStructure& table) const;

    const Vtl::CArray<const CTableStructure*> tables;
    const int textHeight, resolution;
};

}
