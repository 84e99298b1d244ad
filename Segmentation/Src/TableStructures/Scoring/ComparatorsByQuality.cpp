#include "TableStructures/Scoring/ComparatorsByQuality.h"

#include "TableStructures/Quality/TableStructureQualityCalculator.h"

namespace Velmora {

// The votes for the best against the worst quality.
constexpr int fullGeometryVote = 30, fullQualityVote = 128;

static int voteByQualities(CQuality first, CQuality second, int fullVote)
{
    return static_cast<int>(Vtl::RoundDiv((first.Value() - second.Value()) * fullVote, CQuality::BestQuality.Value()));
}

int CTableStructuresComparatorByCellsGeometry::Compare(const CTableStructuresPair& pair) const
{
    auto quality = CTableQualityCalculatorParams::ForTable(params.Table);
    quality.IsAggressive = false;
    quality.AllowAnyCellShape = false;
    const auto calculate = [&](const CTableStructure& structure) {
        return CTableQualityCalculator(structure, quality).CalculateQuality(TQO_Grid);
    };
    return voteByQualities(calculate(pair.GetFirst()), calculate(pair.GetSecond()), fullGeometryVote);
}

int CTableStructuresComparatorByQuality::Compare(const CTableStructuresPair& pair) const
{
    const CTableStructuresComparatorCommonParams& table = params.Table;
    const CTableQualityCalculatorParams quality{.Page = table.Page,
        .Lines = nullptr,
        .IsAggressive = table.IsAggressive,
        .AllowAnyCellShape = table.AllowAnyCellShape};
    const auto calculate = [&](const CTableStructure& structure) {
        return CTableStructureQualityCalculator(structure, table.KernelHeight, quality).CalculateQuality(type);
    };
    return voteByQualities(calculate(pair.GetFirst()), calculate(pair.GetSecond()), fullQualityVote);
}

int CTableStructuresComparatorBySufficientQuality::Compare(const CTableStructuresPair& pair) const
{
    // Tables below the first are dropped, and what else is found out about them can only lower their quality.
    constexpr CQuality minQuality(512), sureQuality(640);
    constexpr int fullVote = 100;
    const CQuality first = pair.GetFirst().GetQuality(), second = pair.GetSecond().GetQuality();
    return fullVote * ((first >= sureQuality && second < minQuality) - (second >= sureQuality && first < minQuality));
}

}
