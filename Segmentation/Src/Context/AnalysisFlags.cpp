/*
 * Turns the host's page parameters into the flags an analysis starts with, by way of a table that
 * pairs each condition with what it implies.
 */
#include "Context/AnalysisFlags.h"

namespace Velmora {

CAnalysisFlags BuildAnalysisFlags(const IPageAnalysisParams& params)
{
    const int mode = params.GetAnalysisMode(), directions = params.GetMixedDirectionTextMode();
    // Flags are only ever added, so the order of the rows doesn't matter and several may hold at
    // once. A mode or direction without a row sets nothing. Forbidding tables also forbids those
    // without rules, and forbidding pictures also forbids charts.
    const std::pair<bool, CAnalysisFlags> rules[] = {
        {mode == AM_Greedy, AF_GreedyModelAnalysis},
        {mode == AM_TextExtraction, AF_TextOnlyAnalysis},
        {mode == AM_Exhaustive, AF_ExhaustiveAnalysis},
        {directions == MDTM_CJKUniform, AF_ProhibitMixedDirection},
        {directions == MDTM_CJKHorizontal, AF_OnlyHorzCJK},
        {params.Has(TPageOption::ProhibitTableDetection), {AF_ProhibitTables, AF_ProhibitWhiteTables}},
        {params.Has(TPageOption::ProhibitPictureDetection), {AF_ProhibitPictures, AF_ProhibitCharts}},
        {params.Has(TPageOption::ProhibitChartTextDetection), AF_ProhibitChartText},
        {params.Has(TPageOption::ProhibitHiddenTextDetection), AF_ProhibitHiddenText},
        {params.Has(TPageOption::AggressiveTableDetection), AF_AggressiveTableExtraction},
        {params.Has(TPageOption::ShouldFilterHandwrittenMarks), AF_ShouldFilterHandwrittenMarks},
        {params.Has(TPageOption::CanUseLocatingClassifier), AF_CanUseLocatingClassifier},
    };
    CAnalysisFlags flags;
    for (const auto& [holds, implied] : rules) {
        if (holds)
            flags |= implied;
    }
    return flags;
}

}
