#pragma once

#include "Context/TableAnalysisParams.h"
#include "TableGrid/TableParams.h"

namespace Velmora {

// Watches a table's analysis, and may end it once a structure is good enough.
class ITableAnalysisStopper {
public:
    virtual ~ITableAnalysisStopper() = default;
    // A structure that is the best so far. In single-table mode nobody is told.
    virtual void OnStructureGenerated(const Vtl::CPtr<CTableStructure>& structure) = 0;
    virtual bool NeedStop() const = 0;
};

// Finds the rows, columns and cells of a table area. For each kind of table a generator proposes structures. On an area
// that only may be a table, the kinds are tried in turn: their structures meet in pairs, the better one stays, and the
// search ends with the first that is good enough. An area that is known to be a table is worth more: all structures of
// all kinds are rated side by side.
class CTableStructuresGenerator {
public:
    // All is lent; the stopper may be null.
    CTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params, CTableModels enabledModels,
        ITableAnalysisStopper* stopper = nullptr);

    Vtl::CPtr<CTableStructure> Generate() const; // with its quality; null: there is none

private:
    Vtl::CPtr<CTableStructure> generateByComparison() const;
    Vtl::CPtr<CTableStructure> generateByScoring() const;
    CTableStructures selectAcceptable(CTableStructures structures) const;
    void rate(CTableStructure& structure) const;
    bool isGoodEnough(const CTableStructure& structure) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const CTableModels enabledModels;
    ITableAnalysisStopper* const stopper;
};

// The models that the host's wishes leave.
CTableModels GetEnabledTableModels(const ITableAnalysisParams& params);

}
