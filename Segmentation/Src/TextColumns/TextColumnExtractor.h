#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/LinesExtractor.h"
#include "Tables/TableDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// What a column is searched for besides paragraphs.
struct CTextColumnExtractorOptions {
    bool ExtractTablesOfContents = false;
    bool ExtractTables = false;      // and ruled boxes of independent cells
    bool ExtractWhiteTables = false; // among the tables also those without rules
    bool ExtractPictures = false;    // and screenshots
    bool ExtractCharts = false;
    bool FetchChartText = false;
    bool FetchHiddenText = false; // that in pictures and screenshots
    bool ExtractHandwrittenMarks = false;
    bool SkipSmallClusters = false; // as in CParagraphsBuilderOptions
    bool IsAggressive = false;      // rather a table too many than one too few

    // All that the context allows. The paragraphs are built as usual.
    static CTextColumnExtractorOptions FromContext(const CDocumentModelContext& context);
};

// Reads a region as one column of text: builds its lines and paragraphs, looks for tables, pictures and the like among
// them, and lets those that want the same place compete.
//
//     CTextColumnIncuts incuts = CTextColumnIncutsFinder(...).FindIncuts(...);
//     const auto column = CTextColumnExtractor(context, region, options).Extract(incuts);
class CTextColumnExtractor {
public:
    // The context is lent. Of its region nothing is read.
    CTextColumnExtractor(const CDocumentModelContext& context, const Vtl::CPtr<const Image::IRegion>& region,
        const CTextColumnExtractorOptions& options = {});

    // Tables that are known already. Those that lie in the region become members of the column.
    void SetGivenTables(CTableRecords tables) { givenTables = std::move(tables); }

    // The column with its quality and region, or null if there is no good one. Incuts are no part of it. They come back
    // by top, and of a column that was found only those that belong to it: that lie in its rows, and on none of its
    // objects.
    Vtl::CPtr<CTextColumnDocumentModelObject> Extract(CTextColumnIncuts& incuts) const;
    Vtl::CPtr<CTextColumnDocumentModelObject> Extract() const; // without incuts
    // From lines that ExtractLines found in the region without the incuts. Afterwards these are the lines of
    // paragraphs, and the leftover fragments all others that no found object holds.
    Vtl::CPtr<CTextColumnDocumentModelObject> ExtractFromLines(CExtractedLines& lines, CTextColumnIncuts& incuts) const;

    // The lines from which a column is made, dark and light ones.
    static CExtractedLines ExtractLines(const CDocumentModelContext& context, const Image::IRegion& region);

private:
    const CDocumentModelContext& context;
    const Vtl::CPtr<const Image::IRegion> region;
    const CTextColumnExtractorOptions options;
    CTableRecords givenTables;
};

}
