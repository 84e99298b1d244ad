#include "Charts/Bars/Finders/BarsRestorer.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CArray<CSRect> RestoreBars(const CPageContent&, const CBarChart&)
{
    NotBuiltYet("BarsRestorer");
    return {};
}

Vtl::CArray<CSRect> RestoreBarsInRect(const CPageContent&, const CSRect&, const CSRect&, const CBarsBase&, int)
{
    NotBuiltYet("BarsRestorer");
    return {};
}

}
