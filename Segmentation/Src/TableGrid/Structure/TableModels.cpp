/*
 * Turns the models of tables and heads into fixed names, with the enum value as index into an
 * array, so names and enumerators must keep the same order.
 */
#include "TableGrid/Structure/TableModels.h"

#include "Platform/Vantle/Errors.h"

#include <iterator>

namespace Velmora {

template<int N>
static const char* getName(const char* const (&names)[N], int index)
{
    Vtl::CheckInternal(0 <= index && index < N);
    return names[index];
}

const char* GetTableModelName(TTableModel model)
{
    static constexpr const char* names[] = {"GeneralModel", "ExplicitSeparatorsModel", "SingleLineModel",
        "DigitBodyModel", "FilledLinesTableModel", "KeyValueTableModel", "DashedTableModel", "TableWithVendrixHeader",
        "TableWithVendrixTopAndLeftHeader"};
    return getName(names, model);
}

const char* GetTableHeaderModelName(TTableHeaderModel model)
{
    static constexpr const char* names[] = {"UnModeled", "Empty", "Explicit", "Dendritic", "WithRowOfColumnNumbers",
        "WithFullWidthUpperCell", "VendrixModel"};
    // The enum starts at -1, so THM_Empty, which is 0, takes the name at index 1.
    return getName(names, model - THM_Unmodeled);
}

}
