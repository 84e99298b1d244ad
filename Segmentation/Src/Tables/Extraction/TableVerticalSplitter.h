#pragma once

#include "Tables/Extraction/AnalysedTable.h"
#include "Toolset/Src/DocumentModelObject.h"

#include <optional>

namespace Velmora {

// What TableVerticalSplitter looks for when it cuts a table in two.
struct CTableSplitSigns {
    bool WidthChange = true, WidestGap = true, UnsplitRows = true, TextRows = true;
};

// Cuts what was taken for one table and is several, one above the other, perhaps with text between them.
class CTableVerticalSplitter {
public:
    // The region is the one in which tables are sought, and holds the table. All is lent.
    CTableVerticalSplitter(const Image::IRegion& region, const CPagePtr& page, const CTableStructure& table);

    // The parts from top to bottom; none: it stays whole.
    Vtl::CArray<CSRect> Split(bool isMultiPartMode) const;

    struct CHalves {
        CSRect Upper, Lower;
    };
    std::optional<CHalves> SplitInTwo(const CTableSplitSigns& signs = {}) const;

private:
    CSInterval findBand(const CTableSplitSigns& signs) const;
    CSRect getPart(int y, bool isUpper) const;

    const Image::IRegion& region;
    const CPagePtr page;
    const CTableStructure& table;
};

}
