/*
 * Runs the generators of the enabled table models and picks one structure from what they make.
 * Candidates first pass selectAcceptable, which drops those that break their model's promise and
 * finds what occupies the cells of the rest. In single table mode all candidates are collected and
 * a regressor chooses among them. Otherwise they are compared in pairs as they come, and the
 * search may end early. Either way the result has its quality set, or is null when no candidate is
 * left.
 */
#include "TableStructures/TableStructuresGenerator.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableStructures/Generators/DashedTableStructuresGenerator.h"
#include "TableStructures/Generators/DigitBodyTableStructuresGenerator.h"
#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"
#include "TableStructures/Generators/FilledLinesTableStructuresGenerator.h"
#include "TableStructures/Generators/GeneralTableStructuresGenerator.h"
#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"
#include "TableStructures/Generators/VendrixHeaderTableStructuresGenerator.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "TableStructures/Scoring/TableStructuresComparator.h"
#include "TableStructures/TableStructureAcceptance.h"

namespace Velmora {

namespace {

using CParams = CTableStructuresGeneratorsCommonParams;

// Gives the generator classes one common signature, so that they fit into the table below. The
// options go to the constructor as they are, and the enabled models are ignored.
template<class TGenerator, auto... Options>
CTableStructures generate(const CParams& params, CTableModels)
{
    return TGenerator(params, Options...).Generate();
}

CTableStructures generateRuled(const CParams& params, CTableModels enabledModels)
{
    // This generator also has to know whether its model is the only one enabled, which is why it
    // doesn't go through the template above.
    return CExplicitSeparatorsTableStructuresGenerator(params, enabledModels == TM_ExplicitSeparators).Generate();
}

template<bool hasLeftHeader, bool hasTopHeader>
constexpr auto generateVendrix = generate<CVendrixHeaderTableStructuresGenerator, hasLeftHeader, hasTopHeader>;

// In the order of trial. Key-value tables are found by who looks for them. A new kind of table is a value with a name
// in TableGrid/Structure/TableModels.h and .cpp, a class in Generators/ that makes structures of it, and one row here.
const struct {
    TTableModel Model;
    // The order affects the result: the comparison may stop before the later rows, and the scoring
    // keeps the earlier of two structures with equal cells.
    CTableStructures (*Generate)(const CParams& params, CTableModels enabledModels);
} generators[] = {
    {TM_ExplicitSeparators, generateRuled},
    {TM_SingleLine, generate<CSingleLineTableStructuresGenerator>},
    {TM_FilledLines, generate<CFilledLinesTableStructuresGenerator>},
    {TM_DigitBody, generate<CDigitBodyTableStructuresGenerator>},
    {TM_General, generate<CGeneralTableStructuresGenerator>},
    {TM_Dashed, generate<CDashedTableStructuresGenerator>},
    {TM_VendrixHeader, generateVendrix<false, true>},
    {TM_VendrixHeader, generateVendrix<true, false>},
    {TM_VendrixTopAndLeftHeader, generateVendrix<true, true>},
};

}

CTableStructuresGenerator::CTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams& params, CTableModels enabledModels, ITableAnalysisStopper* stopper)
    : params(params), enabledModels(enabledModels), stopper(stopper)
{
}

Vtl::CPtr<CTableStructure> CTableStructuresGenerator::Generate() const
{
    return params.IsSingleTableMode ? generateByScoring() : generateByComparison();
}

Vtl::CPtr<CTableStructure> CTableStructuresGenerator::generateByComparison() const
{
    const CTableStructuresComparator comparator(params);
    const auto isBetter = [&](const Vtl::CPtr<CTableStructure>& structure, const Vtl::CPtr<CTableStructure>& champion) {
        // Without a champion any structure wins. The newcomer is passed as the first of the pair,
        // so in a complete tie it isn't better and the champion stays.
        return champion == nullptr || comparator.IsFirstBetter({structure, champion});
    };
    Vtl::CPtr<CTableStructure> best;
    for (const auto& [model, generate] : generators) {
        if (!enabledModels.Has(model))
            continue;
        Vtl::CPtr<CTableStructure> bestOfModel;
        for (const auto& structure : selectAcceptable(generate(params, enabledModels))) {
            // The rating must come before the comparison, which falls back on the quality when the
            // vote is 0.
            rate(*structure);
            if (isBetter(structure, bestOfModel))
                bestOfModel = structure;
        }
        // A row of the table first settles its own winner, and only this one challenges the best
        // of the earlier rows. It is null when the generator made nothing acceptable.
        if (bestOfModel == nullptr || !isBetter(bestOfModel, best))
            continue;
        best = bestOfModel;
        if (stopper != nullptr) {
            // The stopper hears only of a new best structure, and is asked only then whether to
            // stop. A row that brings no improvement passes unnoticed.
            stopper->OnStructureGenerated(best);
            if (stopper->NeedStop())
                break;
        }
        // The remaining generators are skipped, even if one of them could make a structure that
        // the comparator prefers.
        if (isGoodEnough(*best))
            break;
    }
    return best;
}

Vtl::CPtr<CTableStructure> CTableStructuresGenerator::generateByScoring() const
{
    CTableStructures candidates;
    for (const auto& [model, generate] : generators) {
        if (!enabledModels.Has(model))
            continue;
        for (const auto& structure : selectAcceptable(generate(params, enabledModels))) {
            const auto hasSameCells = [&](const auto& other) {
                return structure->GetCells().IsEqualTo(other->GetCells());
            };
            // The penalties measure each candidate against the others, so a repeated one would
            // weigh twice. The one found first stays, and with it its model: if two models yield
            // the same cells, the earlier row of the table decides which is reported.
            if (std::ranges::none_of(candidates, hasSameCells))
                candidates.Add(structure);
        }
    }
    if (candidates.empty())
        return nullptr;
    const Vtl::CPtr<CTableStructure> best = SelectBestTableStructure(params, candidates);
    // Only the chosen structure is rated, so that the caller finds a quality as after a
    // comparison.
    rate(*best);
    return best;
}

// Those that are what their model promises, ready to be judged.
CTableStructures CTableStructuresGenerator::selectAcceptable(CTableStructures structures) const
{
    std::erase_if(structures, [](const auto& structure) { return !IsStructureAcceptable(*structure); });
    // This has to precede any rating or comparison, as these rely on the occupied rectangles.
    // Doing it after the removal saves the work for rejected structures.
    for (const auto& structure : structures)
        FindOccupiedRects(*structure, *params.Page);
    return structures;
}

void CTableStructuresGenerator::rate(CTableStructure& structure) const
{
    const CTableQualityCalculator calculator(structure, CTableQualityCalculatorParams::ForTable(params));
    structure.SetQuality(calculator.CalculateStructureQuality(UsualTableStructureQualityTypes));
}

// A table whose boundaries are all drawn, with a single line in each cell of its body and no wide gap in any cell.
bool CTableStructuresGenerator::isGoodEnough(const CTableStructure& structure) const
{
    for (const bool isVertical : {false, true}) {
        for (const auto& record : structure.GetGrid().GetInner(isVertical)) {
            // One inner split point with nothing drawn is enough to fail, while a partly drawn one
            // passes. A grid without inner split points passes, too.
            if (CalculateSplitPointLength(*record->SplitPoint, SPT_Explicit) == 0)
                return false;
        }
    }
    // With a word spacing of 8 pixels, a gap of 16 is still allowed and one of 17 isn't.
    const int maxGap = 2 * structure.CalculateWordSpacingFeature();
    return std::ranges::all_of(structure.GetCells(), [&](const CTableCell& cell) {
        const CCellContentsProfile& profile = cell.GetContentsProfile(params.IsSourceText());
        return profile.MaxHorzGap <= maxGap &&
               (profile.LinesCount <= 1 || !Contains(structure.GetBodyRect(), cell.GetRect()));
    });
}

// The two options that name a single model are looked at first and end the choice, so the
// prohibitions below have no effect beside them. With both set, SplitOnlyBySeparators wins.
// Otherwise each prohibition takes its model out of the full set, and they may be combined.
CTableModels GetEnabledTableModels(const ITableAnalysisParams& params)
{
    if (params.Has(TTableOption::SplitOnlyBySeparators))
        return TM_ExplicitSeparators;
    if (params.Has(TTableOption::SingleLine))
        return TM_SingleLine;
    CTableModels models = AllTableModels;
    if (params.Has(TTableOption::ProhibitSingleLineModel))
        models -= TM_SingleLine;
    if (params.Has(TTableOption::ProhibitFilledLinesModel))
        models -= TM_FilledLines;
    if (params.Has(TTableOption::ProhibitDigitBodyModel))
        models -= TM_DigitBody;
    return models;
}

}
