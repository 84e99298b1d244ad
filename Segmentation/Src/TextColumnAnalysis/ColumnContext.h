#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "Context/DocumentModelContext.h"
#include "Lines/LinesExtractor.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumnAnalysis/AprioriQuality.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <optional>

namespace Velmora {

// A text column under analysis, as all see it who take part. Its region is the column; flags and table parameters say
// what may be found. What stands in the column is found when first asked for, and kept.
class CColumnContext : public CDocumentModelContext {
public:
    // The cut of the page must be there. Lines that the caller has already spare their extraction.
    explicit CColumnContext(const CDocumentModelContext& column, CArcKinds arcKinds = AllArcKinds,
        const CExtractedLines* initialLines = nullptr);
    CColumnContext(const CColumnContext&) = delete;
    CColumnContext& operator=(const CColumnContext&) = delete;

    const CPageContent& GetContent() const { return *PageObjects->GetContent(); }
    int GetResolution() const { return GetContent().GetResolution(); }
    int GetLanguageGroup() const { return PageObjects->GetLanguageInfo()->GetLanguageGroup(); }
    CArcKinds GetArcKinds() const { return arcKinds; } // what the column may consist of

    const CExtractedLines& GetInitialLines() const;
    // Photographs and whatever else is drawn without being a word fragment, as such fragments without any text.
    const CWordFragments& GetDrawings() const;
    int GetTypicalLineHeight() const;         // in pixels, at least 1; that of small print if there are no lines
    CQuality GetMonospaceQuality() const;     // undefined: not known
    const CParagraphs& GetParagraphs() const; // of the whole column, by top
    const CTablesOfContents& GetTablesOfContents() const;

    const CSeparatorsBoxes& GetSeparatorsBoxes() const; // the largest first; none lies inside another
    const Vtl::CPtr<const CLineFragments>& GetLinesForTableAnalysis() const; // never null
    const Vtl::CPtr<const CWhiteSeparators>& GetWhiteSeparators() const;     // between these lines; never null
    const CTableHypotheses& GetTableHypotheses() const;
    const CIndependentCellsAgglomerates& GetIndependentCellsAgglomerates() const;
    // How its tables are to be judged.
    CTableQualityCalculatorParams GetTableQualityParams() const;

    const CChartObjects& GetCharts() const; // without their texts
    // For each row of the column, how many of its pixels probably belong to a table.
    const Vtl::CArray<int>& GetProbabilityHistogram() const;
    // The column in gray, white outside its region, with at most 256 pixels on the longer side.
    struct CColumnImage {
        ImageWrapper::CImagePtr Image;
        ImageWrapper::CConverterPtr Converter; // from the page to the image
    };
    const CColumnImage& GetColumnImage() const;

    const CAprioriQualityCalculator& GetAprioriQualities() const { return aprioriQualities; }

private:
    Vtl::CPtr<const CWordFragments> findDrawings() const;
    CSeparatorsBoxes findSeparatorsBoxes() const;
    CTableHypotheses findTableHypotheses() const;
    CColumnImage createColumnImage() const;

    const CArcKinds arcKinds;
    const CAprioriQualityCalculator aprioriQualities;

    mutable std::optional<CExtractedLines> initialLines;
    mutable std::optional<Vtl::CPtr<const CWordFragments>> drawings;
    mutable std::optional<int> typicalLineHeight;
    mutable std::optional<CQuality> monospaceQuality;
    mutable std::optional<CParagraphs> paragraphs;
    mutable std::optional<CTablesOfContents> tablesOfContents;
    mutable std::optional<CSeparatorsBoxes> separatorsBoxes;
    mutable std::optional<Vtl::CPtr<const CWhiteSeparators>> whiteSeparators;
    mutable std::optional<Vtl::CPtr<const CLineFragments>> linesForTableAnalysis;
    mutable std::optional<CTableHypotheses> tableHypotheses;
    mutable std::optional<CIndependentCellsAgglomerates> agglomerates;
    mutable std::optional<CChartObjects> charts;
    mutable std::optional<Vtl::CArray<int>> probabilityHistogram;
    mutable std::optional<CColumnImage> columnImage;
};

}
