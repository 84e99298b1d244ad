#include "TableGrid/TableColumnsBuilder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

int CalculateTypicalLineHeight(const CLineFragments&, int)
{
    return -1;
}

CTableColumns BuildColumns(const Corvaine::IPageObjects&, const CLineFragments&, bool)
{
    NotBuiltYet("TableGrid");
    return {};
}

}
