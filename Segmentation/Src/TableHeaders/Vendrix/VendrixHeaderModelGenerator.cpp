#include "TableHeaders/Vendrix/VendrixHeaderModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<const CTableHeaderStructure> CVendrixHeaderModelGenerator::Generate() const
{
    NotBuiltYet("TableHeaders");
    return nullptr;
}

}
