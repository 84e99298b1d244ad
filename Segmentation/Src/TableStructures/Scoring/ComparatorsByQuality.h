#pragma once

#include "TableStructures/Quality/TableQualityCalculator.h"
#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that leave the judgement to the quality calculators.

namespace Velmora {

// Prefers cells of likely shapes and sizes.
class CTableStructuresComparatorByCellsGeometry final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

// Prefers the structure that is better in one aspect.
class CTableStructuresComparatorByQuality final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByQuality(
        const CTableStructuresComparisonContext& context, TTableStructureQualityType type)
        : CTableStructuresComparatorBase(context), type(type)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    const TTableStructureQualityType type;
};

// Prefers a structure that surely makes a table to one that is too poor for one: with it, the table would be dropped.
class CTableStructuresComparatorBySufficientQuality final : public CTableStructuresComparatorBase {
public:
    using CTableStructuresComparatorBase::CTableStructuresComparatorBase;
    int Compare(const CTableStructuresPair& pair) const override;
};

}
