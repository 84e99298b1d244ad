#include "Tables/TableAnalyzer.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableAnalyzer::CTableAnalyzer(const CTableAnalyzerParams& params) : params(params) {}

Vtl::CPtr<CTableStructure> CTableAnalyzer::Analyze(CTableModels, ITableAnalysisStopper*)
{
    NotBuiltYet("Tables");
    return nullptr;
}

Vtl::CPtr<CTableStructure> CTableAnalyzer::AnalyzeHeaderOnly()
{
    return nullptr;
}

Vtl::CPtr<CTableStructure> CTableAnalyzer::CreateFallbackStructure() const
{
    return nullptr;
}

void CTableAnalyzer::CreateAnalysesCache() {}

void CTableAnalyzer::DestroyAnalysesCache() {}

}
