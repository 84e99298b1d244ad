#include "TableGrid/Cells/TableRowsMerger.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

void MergeTableRows(CTableStructure&, bool)
{
    NotBuiltYet("TableGrid");
}

}
