#include "TableStructures/Generators/VendrixHeaderTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CVendrixHeaderTableStructuresGenerator::CVendrixHeaderTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams&, bool, bool)
{
}

CTableStructures CVendrixHeaderTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}
