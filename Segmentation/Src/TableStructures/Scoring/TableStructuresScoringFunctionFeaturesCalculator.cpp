/*
 * Gathers the numbers by which a regressor rates competing table structures. The penalties need
 * the whole list, so they are computed once in the constructor and later only looked up by the
 * structure's index. The other features are computed anew on each call, from the structure itself
 * or from the table area. The table and the list are held by reference and must outlive the
 * calculator, and the list must keep its order.
 */
#include "TableStructures/Scoring/TableStructuresScoringFunctionFeaturesCalculator.h"

#include "Platform/Language/LanguageGroup.h"
#include "TableStructures/Quality/TableStructureQualityCalculator.h"
#include "TableStructures/Scoring/ComparatorsTable.h"
#include "Toolset/Src/Numbers/Units.h"

#include <map>

namespace Velmora {

CTableStructuresScoringFunctionFeaturesCalculator::CTableStructuresScoringFunctionFeaturesCalculator(
    const CTableStructuresGeneratorsCommonParams& table, const CTableStructures& structures)
    : table(table), structures(structures), context(table)
{
    Vtl::CheckInternal(!structures.empty());
    calculatePenalties();
}

CObjectFeatures CTableStructuresScoringFunctionFeaturesCalculator::CalculateFeatures(int structureIndex) const
{
    const CTableStructure& structure = *structures[structureIndex];
    CTempObjectFeatures features;
    // Each penalty holds its values in the order of the list, so one index fits them all.
    for (const auto& [name, values] : penalties)
        features.AddFeatureValue(Vtl::FromUtf8(name), values[structureIndex]);
    addShapeFeatures(structure, features);
    addQualities(structure, features);
    addModelFlags(structure, features);
    AddCellStatistics(structure, context, features);
    addAreaFeatures(features);
    return features.ToObjectFeatures();
}

void CTableStructuresScoringFunctionFeaturesCalculator::calculatePenalties()
{
    // All comparators look at the same pairs, which remember what they have in common.
    std::map<std::pair<int, int>, CTableStructuresPair> pairs;
    for (const CTableComparatorRow& row : GetTableComparatorsTable()) {
        // A row without a penalty name takes no part here, and its comparator isn't even created.
        if (row.PenaltyFeature == nullptr)
            continue;
        const auto comparator = row.Create(context);
        penalties.Add({row.PenaltyFeature, CalculatePenalties(structures.Size(), [&](int i, int j) {
                           // The pair is built when first asked for and then found again by its
                           // indices, so the split cells computed for one comparator serve the
                           // following ones. The order of the indices matters: (0, 1) and (1, 0)
                           // are two entries.
                           const auto pair = pairs.try_emplace({i, j}, structures[i], structures[j]).first;
                           return comparator->Compare(pair->second);
                       })});
    }
}

void CTableStructuresScoringFunctionFeaturesCalculator::addShapeFeatures(
    const CTableStructure& structure, CTempObjectFeatures& features) const
{
    // Points make the spacing independent of the scan's resolution: 25 pixels at 300 dpi are 6
    // points.
    const Vtl::rational wordSpacing = PixelsToPoints(structure.CalculateWordSpacingFeature(), table.GetResolution());
    // Split points part a table into one more strip than their number, hence the added 1, which
    // also prevents division by zero. With 4 horizontal split points, a structure of 3 rows gets 3
    // / 5 = 0.6. The flags become 0 or 1.
    const std::pair<const char16_t*, double> values[] = {
        {u"NormalizedRowsCount", structure.GetRowsCount() / (table.HorzSplitPoints.Size() + 1.)},
        {u"NormalizedColumnsCount", structure.GetColumnsCount() / (table.VertSplitPoints.Size() + 1.)},
        {u"HasMergedCells", structure.HasMergedCells()},
        {u"IsExplicitSeparatorsTable", structure.IsFullyRuled()},
        {u"IsSingleLineBody", structure.HasSingleLineCells()},
        {u"IsPurelyWhiteTable", structure.IsUnruled()},
        {u"IsBoundExplicit", structure.GetGrid().HasRuledBorders()},
        {u"WordSpacingInPuncts", wordSpacing.ToDouble()},
    };
    for (const auto& [name, value] : values)
        features.AddFeatureValue(name, value);
}

void CTableStructuresScoringFunctionFeaturesCalculator::addQualities(
    const CTableStructure& structure, CTempObjectFeatures& features) const
{
    const CTableQualityCalculatorParams params{
        .Page = table.Page, .Lines = nullptr, .AllowAnyCellShape = table.AllowAnyCellShape};
    const CTableStructureQualityCalculator calculator(structure, table.KernelHeight, params);
    for (int i = 0; i < TableStructureQualityTypesCount; ++i) {
        const auto type = static_cast<TTableStructureQualityType>(i);
        // The feature's name is put together from the type's name, so renaming a type renames its
        // feature as well.
        features.AddFeatureValue(Vtl::FromUtf8(GetTableStructureQualityTypeName(type)) + u"Quality",
            calculator.CalculateQuality(type).ToDouble());
    }
}

void CTableStructuresScoringFunctionFeaturesCalculator::addModelFlags(
    const CTableStructure& structure, CTempObjectFeatures& features) const
{
    // The loop runs over the enum's numeric values, so a model placed outside these two ends gets
    // no flag. At most one of the flags is 1.
    for (int i = TM_General; i <= TM_VendrixTopAndLeftHeader; ++i) {
        const auto model = static_cast<TTableModel>(i);
        features.AddFeatureValue(
            u"Is" + Vtl::FromUtf8(GetTableModelName(model)) + u"Model", structure.GetModel() == model);
    }
    // The same holds for the header models, from the first to the last value named here.
    for (int i = THM_Unmodeled; i <= THM_Vendrix; ++i) {
        const auto model = static_cast<TTableHeaderModel>(i);
        features.AddFeatureValue(u"Is" + Vtl::FromUtf8(GetTableHeaderModelName(model)) + u"HeaderModel",
            structure.GetHeaderModel() == model);
    }
}

void CTableStructuresScoringFunctionFeaturesCalculator::addAreaFeatures(CTempObjectFeatures& features) const
{
    const int language = table.GetLanguageGroup();
    // These values are the same for all structures of the table. They can't tell the structures
    // apart by themselves, but the regressor may weigh the other features by them.
    const std::pair<const char16_t*, double> values[] = {
        {u"IsHieroglyphic", Glossaro::IsHieroglyphicLanguageGroup(language)},
        {u"IsRtl", Glossaro::IsRtlScript(language)},
        {u"IsRichDiacritics", Glossaro::IsRichDiacriticsLanguageGroup(language)},
        {u"ExplicitQueryHorzSplitsRatio", GetExplicitShare(table.HorzSplitPoints)},
        {u"ExplicitQueryVertSplitsRatio", GetExplicitShare(table.VertSplitPoints)},
        {u"HasTextureRegions", table.HasTextureArea},
    };
    for (const auto& [name, value] : values)
        features.AddFeatureValue(name, value);
}

}
