#include "TableStructures/Generators/DashedTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CDashedTableStructuresGenerator::CDashedTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams&) {}

CTableStructures CDashedTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

bool CDashedTableStructuresGenerator::HasDashesInColumns(
    const CSplitPoints&, const CTableStructuresGeneratorsCommonParams&)
{
    NotBuiltYet("TableStructures");
    return false;
}

}
