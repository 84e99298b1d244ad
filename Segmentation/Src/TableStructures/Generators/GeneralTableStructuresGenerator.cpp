#include "TableStructures/Generators/GeneralTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CGeneralTableStructuresGenerator::CGeneralTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams&) {}

CTableStructures CGeneralTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}
