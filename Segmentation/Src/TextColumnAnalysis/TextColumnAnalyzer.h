#pragma once

#include "Context/DocumentModelContext.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

#include <memory>
#include <optional>

namespace Velmora {

struct CExtractedLines;

struct CTextColumnAnalyzerOptions {
    CQuality MinQuality = CQuality::WorstQuality; // worse columns are left out
    bool KeepBestColumnOnly = false;
    CTextColumnIncuts Incuts = {}; // parts of the region that don't belong to the column
    // Rows in which something else narrows the column.
    CIntervals LeftIncutIntervals = {}, RightIncutIntervals = {};
    // Lent: the lines of a region without incuts, if they are known. They must be as good as new.
    const CExtractedLines* InitialLines = nullptr;
};

struct CAnalyzedColumn {
    Vtl::CPtr<CTextColumnDocumentModelObject> Column;
    CTextColumnIncuts Incuts; // those beside its text
};

// Reads a region as one text column, from top to bottom: cuts it into bands, and finds what each of them may be: text,
// a table, a picture and so on. The flags of the context say what it may look for. Readings come from the best one
// down.
//
// Split points, or cuts, are found at many places (SplitPoints/). An arc, or band, reaches from one of them to a later
// one, perhaps across others: each way from the first cut to the last is a division of the column. The most promising
// way is followed first (Paths/), and an arc is read only when such a way needs it; analyzers for all that it may be
// compete for it (Arcs/). The readings of the arcs on one way make a reading of the column, and these are compared in
// pairs (Comparators/).
//
//     CTextColumnAnalyzer analyzer(context, {.MinQuality = CQuality(512), .KeepBestColumnOnly = true});
//     const std::optional<CAnalyzedColumn> best = analyzer.GetNextColumn(10000);
class CTextColumnAnalyzer {
public:
    // The region of the context is the column, with its incuts. The cut of the page must be there.
    explicit CTextColumnAnalyzer(const CDocumentModelContext& context, CTextColumnAnalyzerOptions options = {});
    ~CTextColumnAnalyzer();

    // The best before the first step; the worst: there won't be another column.
    CQuality GetQualityBound() const;
    // Makes at most so many steps, until a column comes. Between steps the caller may ask its host whether to go on.
    std::optional<CAnalyzedColumn> GetNextColumn(int maxSteps = 1);

private:
    struct CAnalysis;

    void start();
    void generateColumn();
    Vtl::CPtr<CTextColumnDocumentModelObject> createColumn(const struct CColumnPath& path) const;
    void orderColumns();
    CAnalyzedColumn takeBestColumn();

    const CDocumentModelContext context;
    const CTextColumnAnalyzerOptions options;
    bool isStarted = false;
    std::unique_ptr<CAnalysis> analysis; // null: no more columns are generated
    CTextColumns columns;                // the best first, once all are generated
};

}
