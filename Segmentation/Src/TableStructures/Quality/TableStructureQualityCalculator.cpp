#include "TableStructures/Quality/TableStructureQualityCalculator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableStructureQualityCalculator::CTableStructureQualityCalculator(
    const CTableStructure& table, int kernelHeight, const CTableQualityCalculatorParams& params)
    : table(table), kernelHeight(kernelHeight), params(params)
{
}

CQuality CTableStructureQualityCalculator::CalculateQuality(TTableStructureQualityType) const
{
    NotBuiltYet("TableStructures");
    return CQuality::BestQuality;
}

void CTableStructureQualityCalculator::CreateCache() {}

void CTableStructureQualityCalculator::DestroyCache() {}

}
