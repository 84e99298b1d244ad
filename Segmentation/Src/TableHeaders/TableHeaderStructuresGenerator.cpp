/*
 * Collects the heads that the enabled models propose for one side of a table and, at the top,
 * reduces them to the best one unless all are wanted. Both public methods first look for an equal
 * question in a cache shared by all generators, and build a context and run the models if there is
 * none. Candidates of the top are compared in the order in which the models added them.
 */
#include "TableHeaders/TableHeaderStructuresGenerator.h"

#include "TableHeaders/Comparators/TableHeaderStructuresComparator.h"
#include "TableHeaders/Dendritic/DendriticStructuresGenerator.h"
#include "TableHeaders/RowOfColumnNumbers.h"
#include "TableHeaders/Vendrix/VendrixHeaderModelGenerator.h"
#include "Toolset/Src/AnalysisCache.h"

namespace Velmora {

namespace {

// A question with its answer. The parameters are held by value, because those of a generator are
// lent and may be gone when the entry is read.
struct CCachedHeaders {
    CTableHeaderAnalysisCommonParams Params;
    CTableHeaderModels EnabledModels;
    TSide Side;
    CTableHeaderStructures Result;
};

CAnalysisCache<CCachedHeaders> cache;

template<class TGenerate>
CTableHeaderStructures findOrGenerate(const CTableHeaderAnalysisCommonParams& params, CTableHeaderModels enabledModels,
    TSide side, const TGenerate& generate)
{
    // The side belongs to the question: the same parameters and models have one answer for the top
    // and another for the left.
    const CCachedHeaders* const known = cache.Find([&](const CCachedHeaders& entry) {
        return entry.EnabledModels == enabledModels && entry.Side == side && entry.Params.IsEqualTo(params);
    });
    if (known != nullptr)
        return known->Result;
    const CTableHeaderStructures result = generate();
    cache.Add({params, enabledModels, side, result});
    return result;
}

// Each challenges the best so far. Of equal ones the earlier is better.
Vtl::CPtr<const CTableHeaderStructure> selectBest(
    const CTableHeaderContext& context, const CTableHeaderStructures& candidates)
{
    const CTableHeaderStructuresComparator comparator(context);
    // There must be a candidate at all; the caller comes here with two or more. Each later one
    // meets the winner so far, so three candidates take two comparisons.
    Vtl::CPtr<const CTableHeaderStructure> best = candidates[0];
    for (int i = 1; i < candidates.Size(); ++i) {
        if (comparator.Compare({best, candidates[i]}) < 0)
            best = candidates[i];
    }
    return best;
}

}

CTableHeaderStructuresGenerator::CTableHeaderStructuresGenerator(
    const CTableHeaderAnalysisCommonParams& params, CTableHeaderModels enabledModels)
    : params(params), enabledModels(enabledModels)
{
}

CTableHeaderStructures CTableHeaderStructuresGenerator::GenerateStructures() const
{
    return findOrGenerate(params, enabledModels, S_Top, [&] { return generateTopStructures(); });
}

CTableHeaderStructures CTableHeaderStructuresGenerator::GenerateLeftStructures() const
{
    return findOrGenerate(params, enabledModels, S_Left, [&] { return generateLeftStructures(); });
}

CTableHeaderStructures CTableHeaderStructuresGenerator::generateTopStructures() const
{
    if (params.HorzSplitPoints.empty())
        return {};
    const CTableHeaderContext context(params);
    // The order of the models below decides ties: a head with column numbers stays ahead of an
    // equal dendritic one, and both ahead of an equal one from the last model.
    CTableHeaderStructures candidates;
    if (enabledModels.Has(THM_WithRowOfColumnNumbers))
        candidates.AppendArray(GenerateStructuresWithRowOfColumnNumbers(context));
    if (enabledModels.Has(THM_Dendritic))
        candidates.AppendArray(GenerateDendriticStructures(context));
    if (enabledModels.Has(THM_Vendrix)) {
        if (const auto header = CVendrixHeaderModelGenerator(context, S_Top).Generate())
            candidates.Add(header);
    }
    if (candidates.Size() <= 1 || params.KeepsAllCandidates)
        return candidates;
    return {selectBest(context, candidates)};
}

// Only short drawn lines tell a head at the left.
CTableHeaderStructures CTableHeaderStructuresGenerator::generateLeftStructures() const
{
    // This side gives one head at most, so a request for all candidates couldn't be met.
    Vtl::CheckInternal(!params.KeepsAllCandidates);
    if (params.VertSplitPoints.empty() || !enabledModels.Has(THM_Vendrix))
        return {};
    const CTableHeaderContext context(params);
    const auto header = CVendrixHeaderModelGenerator(context, S_Left).Generate();
    return header == nullptr ? CTableHeaderStructures() : CTableHeaderStructures{header};
}

void CTableHeaderStructuresGenerator::CreateHeaderCache()
{
    cache.Create();
}

void CTableHeaderStructuresGenerator::DestroyHeaderCache()
{
    cache.Destroy();
}

}
