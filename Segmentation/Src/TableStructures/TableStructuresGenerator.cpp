#include "TableStructures/TableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableStructuresGenerator::CTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params, CTableModels enabledModels, ITableAnalysisStopper* stopper)
    : params(params), enabledModels(enabledModels), stopper(stopper)
{
}

Vtl::CPtr<CTableStructure> CTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return nullptr;
}

CTableModels GetEnabledTableModels(const ITableAnalysisParams&)
{
    return AllTableModels;
}

bool IsStructureAcceptable(CTableStructure&, const Corvaine::IPageObjects&)
{
    return true;
}

}
