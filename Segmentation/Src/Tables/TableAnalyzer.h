#pragma once

#include "TableGrid/TableColumnsBuilder.h"
#include "TableStructures/TableStructuresGenerator.h"

namespace Velmora {

// A table area that is to be analysed.
struct CTableAnalyzerParams {
    CSRect Rect; // not empty
    CPagePtr Page;
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer;
    Vtl::CPtr<const CLineFragments> Lines; // of the region around it, built for table analysis
    CTableColumns TableColumns = {};       // of text, by left; may be none
    bool AllowAnyCellShape = false;        // for scripts whose texts have unusual ones
    bool IsAggressive = false;             // rather a table too many than one too few
    bool IsSingleTableMode = false;        // the area is known to be one table
    // Null: they are found.
    Vtl::CPtr<const CWhiteSeparators> WhiteSeparators = nullptr;
};

// Finds the rows, the columns and the cells of a table area.
class CTableAnalyzer {
public:
    explicit CTableAnalyzer(const CTableAnalyzerParams& params);

    // Null: none of the models fits. The stopper is lent and may be null.
    Vtl::CPtr<CTableStructure> Analyze(CTableModels enabledModels, ITableAnalysisStopper* stopper = nullptr) const;
    // Only the head is divided; the body is a single cell.
    Vtl::CPtr<CTableStructure> AnalyzeHeaderOnly() const;
    // A single cell of the worst quality, for who needs a table anyway.
    Vtl::CPtr<CTableStructure> CreateFallbackStructure() const;

    // While the cache exists, an area is analysed once.
    static void CreateAnalysesCache();
    static void DestroyAnalysesCache();

private:
    // All that may be a boundary in the area. White ones are kept by their collection, the others by the page.
    struct CSeparators {
        Vtl::CPtr<const CWhiteSeparators> WhiteOnes;
        CSeparatorVariants All;
    };

    Vtl::CPtr<CTableStructure> findBestStructure(CTableModels enabledModels, ITableAnalysisStopper* stopper) const;
    CSeparators findSeparators() const;
    CSRect calculateContentRect(const CSeparatorVariants& separators) const;
    CTableStructuresGeneratorsCommonParams findSplitPoints(
        const CSRect& rect, const CSeparatorVariants& separators, bool isExplicitOnly) const;

    const CTableAnalyzerParams params;
    int averageLineHeight, kernelHeight; // of the text in the area, in pixels; -1: unknown
};

}
