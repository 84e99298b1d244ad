#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "TableStructures/Scoring/TableStructuresPair.h"

namespace Velmora {

// Describes each of the structures that compete for a table area, for the regressor that chooses among them: by its
// penalties, which measure it against the others, by its qualities and by what its cells look like.
class CTableStructuresScoringFunctionFeaturesCalculator {
public:
    // All is lent; at least one structure. The comparators do their work here.
    CTableStructuresScoringFunctionFeaturesCalculator(
        const CTableStructuresGeneratorsCommonParams& table, const CTableStructures& structures);

    CObjectFeatures CalculateFeatures(int structureIndex) const;

private:
    struct CPenalty {
        const char* Name;
        Vtl::CArray<int> Values; // one for each structure
    };

    void calculatePenalties();
    void addShapeFeatures(const CTableStructure& structure, CTempObjectFeatures& features) const;
    void addQualities(const CTableStructure& structure, CTempObjectFeatures& features) const;
    void addModelFlags(const CTableStructure& structure, CTempObjectFeatures& features) const;
    void addAreaFeatures(CTempObjectFeatures& features) const;

    const CTableStructuresGeneratorsCommonParams& table;
    const CTableStructures& structures;
    const CTableStructuresComparisonContext context;
    Vtl::CArray<CPenalty> penalties;
};

// What the cells and the grid of a structure look like. Histograms tell the share of the cells that fall into each bin.
void AddCellStatistics(
    const CTableStructure& structure, const CTableStructuresComparisonContext& context, CTempObjectFeatures& features);

// The share of the split points that are drawn. One more counts, lest there be none.
double GetExplicitShare(const CSplitPoints& splitPoints);

}
