#include "TableHeaders/TableHeaderStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableHeaderStructuresGenerator::CTableHeaderStructuresGenerator(
    const CTableHeaderAnalysisCommonParams& params, CTableHeaderModels enabledModels)
    : params(params), enabledModels(enabledModels)
{
}

CTableHeaderStructures CTableHeaderStructuresGenerator::GenerateStructures() const
{
    NotBuiltYet("TableHeaders");
    return {};
}

CTableHeaderStructures CTableHeaderStructuresGenerator::GenerateLeftStructures() const
{
    return {};
}

void CTableHeaderStructuresGenerator::CreateHeaderCache() {}

void CTableHeaderStructuresGenerator::DestroyHeaderCache() {}

}
