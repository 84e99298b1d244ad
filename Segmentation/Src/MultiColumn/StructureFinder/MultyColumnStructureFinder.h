#pragma once

#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"

#include <memory>
#include <optional>

namespace Velmora {

struct CColumnsArea;

struct CColumnsAreaOptions {
    // Where borders between columns may be expected, as x, for any number of them.
    Vtl::CArray<int> IntercolumnPositions;
    // The rows that columns must cover, inside the area; nothing may span their whole width. Empty: none.
    CSInterval Body;
    CRegions Incuts; // what is known to interrupt the columns
};

// The regions of columns side by side, from left to right, and of what stands between them or across them.
struct CColumnsLayout {
    CRegions Columns, Incuts;
};

// Reads an area as columns of text by the white that runs between them. It prepares once what all numbers of columns
// have in common, when it is first asked.
class CMultyColumnStructureFinder {
public:
    CMultyColumnStructureFinder(CPagePtr page, CRegionPtr area, CColumnsAreaOptions options);
    ~CMultyColumnStructureFinder();

    // At least two columns of about equal width that together fill the span. None: the area can't be read so.
    std::optional<CColumnsLayout> FindStructure(int columnsCount, CSInterval span);

private:
    const CPagePtr page;
    const CRegionPtr region;
    const CColumnsAreaOptions options;
    std::optional<std::unique_ptr<const CColumnsArea>> area; // none: not yet prepared; null: unfit for columns
};

}
