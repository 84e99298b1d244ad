/*
 * Splits the extracted lines of a region into runs at the lines that something cuts, looks in each
 * run for white corridors, and builds tables of contents from them. Extract gathers the corridors
 * of all runs before it builds, so that the filter compares the candidates of the whole region.
 * ExtractBest skips that search and starts from one corridor that holds all lines. Both share the
 * cut test and the building step, so a change to either affects both results.
 */
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

#include "TextColumns/TablesOfContents/ContentsAssembly.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

using namespace Contents;

// Unites the good white gaps within the line and counts the pieces between and around them that
// hold a word. It takes three separate gaps and words in four pieces to make a cut.
bool isCutByWhiteGaps(const CLineDocumentModelObject& line, const CWhiteSeparators& separators, const CSRect& reach)
{
    constexpr CQuality minQuality(768);
    constexpr int minPiecesWithText = 4; // a table of contents has up to three: number, title and page
    const CSInterval columns = GetColumns(line.GetRect());
    CIntervals gaps;
    for (const CWhiteSeparator* separator : CollectObjectsInRect(separators, reach)) {
        if (separator->Quality >= minQuality && Contains(columns, GetColumns(separator->GetRect())))
            gaps.Add(GetColumns(separator->GetRect()));
    }
    // Uniting can only lower the number of gaps, so fewer than three never give four pieces. The
    // return also keeps front and back below from an empty list.
    if (gaps.Size() < minPiecesWithText - 1)
        return false;
    IntervalsSortAndUniteClose(gaps, 0);
    CIntervals pieces = GetIntervalsGaps(gaps);
    pieces.Add({columns.start, gaps.front().start});
    pieces.Add({gaps.back().end, columns.end});
    return std::ranges::count_if(pieces, [&](CSInterval piece) {
        return std::ranges::any_of(
            line.GetFragments(), [=](const auto& word) { return Intersects(GetColumns(word->GetRect()), piece); });
    }) >= minPiecesWithText;
}

// Whether something divides the line that may also divide its neighbours: it is no entry then.
bool isCut(const CLineDocumentModelObject& line, const CPageContent& content)
{
    const CSRect reach = Inflated(line.GetRangeRect(), 0, line.GetHeight() / 8 + 1);
    const CSInterval columns = GetColumns(line.GetRect());
    // A single black rule is enough, while white needs three gaps, because an entry itself has one
    // or two between number, title and page.
    return std::ranges::any_of(CollectObjectsInRect(*content.BlackSeparators[true], reach), [=](const auto* separator) {
        return Contains(columns, GetColumns(separator->GetRect()));
    }) || isCutByWhiteGaps(line, *content.WhiteSeparators[true], reach);
}

Vtl::CArray<CGappedLine> measureLines(const CLineObjects& lines)
{
    Vtl::CArray<CGappedLine> measured;
    measured.Reserve(lines.Size());
    for (const auto& line : lines)
        measured.Add(CGappedLine(*line));
    return measured;
}

Vtl::CPtr<const CWhiteSeparator> createSeparator(const CCorridor& corridor)
{
    const auto& [columns, lines] = corridor;
    const CSRect rect(
        columns.start, lines.front().Line->GetRect().top, columns.end, lines.back().Line->GetRect().bottom);
    return new CWhiteSeparator(rect, /*isVertical*/ true, CQuality::BestQuality);
}

CTablesOfContents buildTables(const CSearch& search, const CCorridors& corridors)
{
    CTablesOfContents tables;
    for (const CCandidate& candidate : BuildCandidates(search, corridors)) {
        if (const auto table = CreateTable(search, candidate))
            tables.Add(table);
    }
    // Changes the list in place and may leave it empty.
    FilterTables(search, tables);
    return tables;
}

}

CTablesOfContentsExtractor::CTablesOfContentsExtractor(const Image::IRegion& region, const CPagePtr& page,
    CRxycPage* cut, const CExtractedLines& lines, bool isRotatedImage)
    : region(region), page(page), cut(cut), extracted(lines), isRotatedImage(isRotatedImage)
{
}

CExtractedTablesOfContents CTablesOfContentsExtractor::Extract() const
{
    constexpr std::size_t minSeparatorLines = 4;
    if (region.IsEmpty())
        return {};
    const CPageContent& content = *page->GetContent();
    const CSInterval area = GetColumns(GetRegionRect(region));
    const Vtl::CArray<CGappedLine> lines = measureLines(extracted.Lines);

    // Each run of lines that nothing cuts is searched by itself.
    CExtractedTablesOfContents found;
    CCorridors corridors;
    for (auto begin = lines.begin(); begin != lines.end();) {
        const auto end =
            std::find_if(begin, lines.end(), [&](const CGappedLine& line) { return isCut(*line.Line, content); });
        const CGappedLines run(begin, end);
        for (CCorridor& corridor : FindCorridors(run, area)) {
            // This comes before ExtendCorridor, so that the separator covers only the lines in
            // which the corridor was found. Shorter corridors still go on to the tables.
            if (corridor.Lines.size() >= minSeparatorLines)
                found.Corridors.Add(createSeparator(corridor));
            ExtendCorridor(run, corridor);
            corridors.Add(corridor);
        }
        begin = end == lines.end() ? end : end + 1;
    }
    found.Tables = buildTables({region, page, cut, isRotatedImage}, corridors);
    return found;
}

Vtl::CPtr<CTableOfContentsDocumentModelObject> CTablesOfContentsExtractor::ExtractBest() const
{
    if (extracted.Lines.empty() || !extracted.RejectedStrips.empty() ||
        std::ranges::any_of(extracted.Lines, [&](const auto& line) { return isCut(*line, *page->GetContent()); }))
        return nullptr;
    const CSInterval area = GetColumns(GetRegionRect(region));
    const Vtl::CArray<CGappedLine> lines = measureLines(extracted.Lines);
    // The corridor starts as wide as the region and is narrowed to what the lines leave free.
    const CTablesOfContents tables =
        buildTables({region, page, cut, isRotatedImage}, NarrowCorridor({area, lines}, area));
    return tables.empty() ? nullptr : tables.front();
}

}
