#include "TableGrid/Cells/ByWhiteGapTableCellsSplitter.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

void SplitTableCellsByWhiteGaps(CTableStructure&)
{
    NotBuiltYet("TableGrid");
}

}
