#pragma once

#include "TableGrid/TableColumnsBuilder.h"
#include "Tables/Extraction/Comparison/TableHypothesesComparator.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Src/Numbers/Units.h"

#include <optional>
#include <unordered_map>

namespace Velmora {

using CAnalysedTables = Vtl::CArray<CAnalysedTable>;

// One search for the tables of a region: what all its steps share, and the way from a rectangle to a table. That way
// costs far more than all else, so the steps ask first whether a place is known, and give up after so many tables.
class CTablesExtraction {
public:
    CTablesExtraction(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, const CTablesExtractorOptions& options);

    const Vtl::CPtr<const Image::IRegion> Region;
    const CSRect RegionRect;
    const CPagePtr Page;
    const CTablesExtractorOptions Options;
    const CTableHypothesesComparator Comparator;

    Vtl::CArray<CSRect> KnownRects; // of the tables before selection, and all that was tried since
    int EvaluatedCount = 0;         // of structures that were judged as tables

    const CPageContent& GetContent() const { return *Page->GetContent(); }
    int ToPixels(int points) const { return PointsToPixels(points, GetContent().GetResolution()); }
    // The unit of small shifts: 1.5 points in pixels.
    int GetUnit() const { return PointsToPixelsRational({3, 2}, GetContent().GetResolution()); }
    // Both are made at the first question. The lines are built for table analysis.
    const Vtl::CPtr<const CLineFragments>& GetLines();
    const CTableColumns& GetTableColumns();

    // The usual height of the table's text, or 8 points.
    int GetLineHeight(const CTableStructure& table) const;
    // The same for several tables, of which there must be one: the median by area.
    int GetLineHeight(const CAnalysedTables& tables) const;

    // Null: there is no table.
    Vtl::CPtr<const CTableStructure> FindStructure(const CSRect& rect) { return findStructure(rect, false); }
    // Poor ones get no quality but their own.
    const CAnalysedTable& Judge(const Vtl::CPtr<const CTableStructure>& structure);
    // None: it leaves the region or is too poor.
    std::optional<CAnalysedTable> Evaluate(const Vtl::CPtr<const CTableStructure>& structure);

    // Both append the tables that they find.
    void AnalyzePlaces(const Vtl::CArray<CSRect>& rects, CAnalysedTables& tables);
    // The rectangle was made from a table's by moving it in one direction. An empty or a known one gives nothing.
    void AnalyzeCandidate(const CSRect& rect, bool isMovedVertically, CAnalysedTables& tables);
    // Whether the sides of a known rectangle are at most so far away.
    bool IsKnownRect(const CSRect& rect, int horzTolerance, int vertTolerance) const;

    void RemoveOutsideRegion(CAnalysedTables& tables) const;

private:
    Vtl::CPtr<const CTableStructure> findStructure(const CSRect& rect, bool allowFallback);
    bool liesInRegion(const CTableStructure& table) const;
    CAnalysedTable calculateQualities(const Vtl::CPtr<const CTableStructure>& structure);

    const Vtl::CPtr<Corvaine::IRecognizer> recognizer;
    const CQuality minQuality;
    Vtl::CPtr<const CLineFragments> lines;
    std::optional<CTableColumns> tableColumns;
    // A structure is judged while it is made, and again as a table; and several rectangles may give the same one.
    std::unordered_map<const CTableStructure*, CAnalysedTable> judged;
};

void RemovePoorTables(CAnalysedTables& tables); // those whose own quality is below one half

}
