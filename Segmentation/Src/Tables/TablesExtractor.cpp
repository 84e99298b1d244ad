/*
 * Turns a region into table objects: guessed places are analysed, stacked tables are split and
 * their parts analysed again, rivals are sorted out and poor tables dropped. One CTablesExtraction
 * carries the state of a search through these steps. White separators must be added before
 * Extract. The cache keeps records, so each call makes new document objects from them.
 */
#include "Tables/TablesExtractor.h"

#include "Tables/Extraction/TableSelection.h"
#include "Tables/Extraction/TableVerticalSplitter.h"
#include "Tables/Extraction/TablesExtractionCache.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"

namespace Velmora {

namespace {

CTablesExtractionCache cache;

// Where tables may be.
Vtl::CArray<CSRect> findPlaces(
    CTablesExtraction& extraction, const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& whiteSeparators)
{
    CTableHypothesesFinder finder(extraction.Region, extraction.Page,
        {.IsSeparatorsOnly = extraction.Options.IsSeparatorsOnly,
            .IsExtendedSearch = extraction.Options.IsInTextColumn});
    finder.AddWhiteSeparators(whiteSeparators);
    finder.AddTableColumns(extraction.GetTableColumns());
    Vtl::CArray<CSRect> places;
    for (const auto& [rect, source] : finder.Find()) {
        // Guesses are trimmed to the region, but a ruled frame isn't, as it would lose a side. If
        // the region ends at 500, a guess from 100 to 520 becomes 100 to 500, while such a frame
        // is dropped.
        const CSRect place = source == HS_RuledFrame ? rect : rect & extraction.RegionRect;
        if (extraction.Region->ContainsRect(place))
            places.Add(place);
    }
    return places;
}

// Once: the parts aren't cut again.
void splitStackedTables(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    // Runs backwards because the list changes: a cut table is deleted and its parts are added
    // behind the ones still to be visited.
    for (int i = tables.Size() - 1; i >= 0; --i) {
        const Vtl::CArray<CSRect> parts =
            CTableVerticalSplitter(*extraction.Region, extraction.Page, *tables[i].Structure)
                .Split(/*isMultiPartMode*/ true);
        if (parts.empty())
            continue;
        tables.DeleteAt(i);
        extraction.AnalyzePlaces(parts, tables);
    }
}

CTableRecords findTables(
    CTablesExtraction& extraction, const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& whiteSeparators)
{
    constexpr int manyTables = 64;
    constexpr CQuality minQuality(256);
    CAnalysedTables tables;
    extraction.AnalyzePlaces(findPlaces(extraction, whiteSeparators), tables);
    // Counts the first round only, before any splitting; 64 is not yet many, 65 is.
    if (extraction.EvaluatedCount > manyTables)
        cache.SetManyTables();
    splitStackedTables(extraction, tables);

    // Noted before the selection, so the places of tables that lose are known, too.
    for (const CAnalysedTable& table : tables)
        extraction.KnownRects.Add(table.GetRect());
    SelectTables(extraction, tables);

    CTableRecords records;
    for (const CAnalysedTable& table : tables) {
        // Checked after the selection: a weak table still competes, and if it wins with less than
        // 256, its place stays without a table.
        if (const CQuality quality = table.GetQuality(); quality >= minQuality)
            records.Add({table.Structure, quality, /*NeedsTableAnalysis*/ true});
    }
    return records;
}

}

CTablesExtractor::CTablesExtractor(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const CTablesExtractorOptions& options)
    : region(region), page(page), recognizer(recognizer), options(options)
{
}

void CTablesExtractor::AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& separators)
{
    whiteSeparators.AppendArray(separators);
}

CTables CTablesExtractor::Extract() const
{
    const CTablesExtractionKey key{region, page, options.IsInTextColumn, options.IsSeparatorsOnly};
    // An empty list is an answer as well, so a region without tables isn't searched twice.
    std::optional<CTableRecords> records = cache.Find(key);
    if (!records) {
        CTablesExtraction extraction(region, page, recognizer, options);
        records = findTables(extraction, whiteSeparators);
        cache.Add(key, *records);
    }
    CTables tables;
    for (const CTableRecord& record : *records)
        tables.Add(new CTableDocumentModelObject(record, page));
    return tables;
}

void CTablesExtractor::CreateCache()
{
    cache.Create();
}

void CTablesExtractor::DestroyCache()
{
    cache.Destroy();
}

}
