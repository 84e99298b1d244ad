#include "Tables/TablesExtractor.h"

#include "Tables/Extraction/TableSelection.h"
#include "Tables/Extraction/TableVerticalSplitter.h"
#include "Tables/Extraction/TablesExtractionCache.h"

namespace Velmora {

namespace {

CTablesExtractionCache cache;

CTableHypotheses findHypotheses(
    CTablesExtraction& extraction, const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& whiteSeparators)
{
    CTableHypothesesFinder finder(extraction.Region, extraction.Page,
        {.IsSeparatorsOnly = extraction.Options.IsSeparatorsOnly,
            .IsExtendedSearch = extraction.Options.IsSelectionVariant});
    finder.AddWhiteSeparators(whiteSeparators);
    finder.AddTableColumns(extraction.GetTableColumns());
    CTableHypotheses hypotheses = finder.Find();
    for (CTableHypothesis& hypothesis : hypotheses) {
        if (hypothesis.Source != HS_RuledFrame)
            hypothesis.Rect = hypothesis.Rect & extraction.RegionRect;
    }
    std::erase_if(hypotheses,
        [&](const CTableHypothesis& hypothesis) { return !extraction.Region->ContainsRect(hypothesis.Rect); });
    return hypotheses;
}

// Once: the parts aren't cut again.
void splitStackedTables(CTablesExtraction& extraction, CAnalysedTables& tables)
{
    for (int i = tables.Size() - 1; i >= 0; --i) {
        const CTableHypotheses parts = CTableVerticalSplitter(*extraction.Region, extraction.Page, *tables[i].Structure)
                                           .Split(tables[i].Source, /*isMultiPartMode*/ true);
        if (parts.empty())
            continue;
        tables.DeleteAt(i);
        extraction.AnalyzeHypotheses(parts, tables);
    }
}

CTableRecords findTables(
    CTablesExtraction& extraction, const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& whiteSeparators)
{
    constexpr int manyTables = 64;
    constexpr CQuality minQuality(256);
    CAnalysedTables tables;
    extraction.AnalyzeHypotheses(findHypotheses(extraction, whiteSeparators), tables);
    if (extraction.EvaluatedCount > manyTables)
        cache.SetManyTables();
    splitStackedTables(extraction, tables);

    for (const CAnalysedTable& table : tables)
        extraction.KnownRects.Add(table.GetRect());
    SelectTables(extraction, tables);

    CTableRecords records;
    for (const CAnalysedTable& table : tables) {
        if (const CQuality quality = table.GetCombinedQuality(); quality >= minQuality)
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
    const CTablesExtractionKey key{region, page, options.IsSelectionVariant, options.IsSeparatorsOnly};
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
