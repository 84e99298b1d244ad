#include "TableStructures/Generators/DashedTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CDashedTableStructuresGenerator::CDashedTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams&) {}

CTableStructures CDashedTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}
