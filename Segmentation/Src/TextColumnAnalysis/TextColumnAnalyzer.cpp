/*
 * Finds the ways to read a column from top to bottom and hands them out as text columns. The work
 * is done in small steps inside GetNextColumn: first the column without its incuts is cut into
 * bands, then each step turns one path through the cuts into a column, and when enough are there
 * they are put in order and given out one by one. Two members hold the state: analysis exists only
 * while columns are being generated, and columns keeps those not yet handed out. Every step relies
 * on what the one before has left there.
 */
#include "TextColumnAnalysis/TextColumnAnalyzer.h"

#include "Context/Settings.h"
#include "TextColumnAnalysis/Arcs/PicturesInArcs.h"
#include "TextColumnAnalysis/Comparators/ColumnsComparator.h"
#include "TextColumnAnalysis/Paths/ColumnDivisionGraph.h"
#include "TextColumnAnalysis/Paths/ColumnPathsGenerator.h"
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPointsFinder.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "TextColumns/TextColumnRegions.h"

namespace Velmora {

struct CTextColumnAnalyzer::CAnalysis {
    // Column has to be declared first, since Cuts and Comparator are made from it, and Graph and
    // Paths from Column and Cuts.
    CAnalysis(const CDocumentModelContext& column, CArcKinds kinds, const CExtractedLines* lines)
        : Column(column, kinds, lines), Cuts(FindColumnSplitPoints(Column)), Comparator(Column)
    {
        // A band lies between two cuts, so with fewer there is no path to generate.
        if (Cuts.Size() >= 2) {
            Graph.emplace(Column, Cuts);
            Paths.emplace(*Graph, Column.Has(AF_ExhaustiveAnalysis));
        }
    }

    const CColumnContext Column;
    const CColumnSplitPoints Cuts;
    const CColumnsComparator Comparator;
    // Neither is there if the column can't be cut.
    std::optional<CColumnDivisionGraph> Graph;
    std::optional<CColumnPathsGenerator> Paths;
    // What the generated columns were made of.
    std::unordered_map<const CTextColumnDocumentModelObject*, Vtl::CArray<CArcAnalysisResultPtr>> Readings;
};

namespace {

// Text, captioned objects and empty bands are allowed whatever the flags say. An unknown chart
// needs both: charts not prohibited and the setting switched on.
CArcKinds getArcKinds(CAnalysisFlags flags)
{
    CArcKinds kinds = {AK_Text, AK_CaptionedObject, AK_Empty};
    if (!flags.Has(AF_ProhibitTablesOfContents))
        kinds |= AK_TableOfContents;
    if (!flags.Has(AF_ProhibitTables))
        kinds |= {AK_Table, AK_IndependentCellsAgglomerate};
    if (!flags.Has(AF_ProhibitPictures))
        kinds |= {AK_Picture, AK_Screenshot};
    if (!flags.Has(AF_ProhibitCharts)) {
        kinds |= AK_KnownChart;
        if (GetShouldAllowUnknownChartsSetting())
            kinds |= AK_UnknownChart;
    }
    return kinds;
}

// True if no two parts share rows, so that they can be read one after the other. Parts at rows 0
// to 100 and 150 to 300 are stacked; two that both span 0 to 1400 stand side by side and aren't.
// Once the extents are sorted, comparing neighbours is enough.
bool areStacked(const Vtl::CArray<CRegionPtr>& parts)
{
    CIntervals extents;
    for (const CRegionPtr& part : parts)
        extents.Add(GetRows(GetRegionRect(*part)));
    SortIntervals(extents);
    return std::ranges::adjacent_find(
               extents, [](CSInterval upper, CSInterval lower) { return Intersects(upper, lower); }) == extents.end();
}

}

CTextColumnAnalyzer::CTextColumnAnalyzer(const CDocumentModelContext& context, CTextColumnAnalyzerOptions options)
    : context(context), options(std::move(options))
{
}
// Defined here because CAnalysis is a complete type only in this file.
CTextColumnAnalyzer::~CTextColumnAnalyzer() = default;

// No column still to come is better than this. Before the start nothing is known, so it is the
// best quality; afterwards it is the highest of what the paths may give and the columns waiting.
// The worst quality means that there is nothing more to get.
CQuality CTextColumnAnalyzer::GetQualityBound() const
{
    if (!isStarted)
        return CQuality::BestQuality;
    CQuality bound = analysis != nullptr ? analysis->Paths->GetQualityBound() : CQuality::WorstQuality;
    for (const auto& column : columns)
        bound = std::max(bound, column->GetQuality());
    return bound;
}

// Each round does one piece of work, and handing out a column takes one too. An empty result means
// that the steps ran out or that nothing is left; GetQualityBound tells which. In the first case a
// further call goes on from the same place.
std::optional<CAnalyzedColumn> CTextColumnAnalyzer::GetNextColumn(int maxSteps)
{
    for (int step = 0; step < maxSteps && GetQualityBound() > CQuality::WorstQuality; ++step) {
        if (!isStarted)
            start();
        else if (analysis != nullptr)
            generateColumn();
        else
            return takeBestColumn();
    }
    return std::nullopt;
}

void CTextColumnAnalyzer::start()
{
    // Set before the early returns: with no analysis and no columns the bound is then the worst,
    // and the search ends instead of starting again.
    isStarted = true;
    CDocumentModelContext column = context;
    column.SetRegion(GetRegionWithoutIncuts(context.GetRegion(), options.Incuts));
    if (column.GetRegion()->IsEmpty() || !areStacked(GetRegionParts(*column.GetRegion())))
        return;
    analysis = std::make_unique<CAnalysis>(column, getArcKinds(context.AnalysisFlags), options.InitialLines);
    // Keeps the rule that an existing analysis has Paths, which the other methods use without a
    // check.
    if (!analysis->Paths)
        analysis = nullptr;
}

void CTextColumnAnalyzer::generateColumn()
{
    constexpr int maxColumnsCount = 20;
    if (const std::optional<CColumnPath> path = analysis->Paths->GetNextPath()) {
        if (const auto column = createColumn(*path)) {
            columns.Add(column);
            // The key is a bare pointer; columns has just taken the column and keeps it alive
            // until they are ordered.
            analysis->Readings[column] = path->Readings;
        }
    }
    const CQuality bound = analysis->Paths->GetQualityBound();
    // At most one column is added per call, so the count can't jump over the limit. Until one of
    // these conditions holds, no column is handed out, as a later one may prove better.
    if (bound == CQuality::WorstQuality || bound < options.MinQuality || columns.Size() == maxColumnsCount) {
        // Comes before the inner texts, so that with KeepBestColumnOnly they are fetched for one
        // column instead of twenty. Both need the analysis, which is dropped right after and
        // thereby lets GetNextColumn start handing out.
        orderColumns();
        for (const auto& column : columns)
            FetchInnerTexts(analysis->Readings[column], analysis->Column);
        analysis = nullptr;
    }
}

// Null: the reading isn't good enough, or nothing is left of it.
Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnAnalyzer::createColumn(const CColumnPath& path) const
{
    // The final quality is never above that of the path, so a path that is too poor can be dropped
    // before a column is built.
    if (path.Quality < options.MinQuality)
        return nullptr;
    const auto column = CTextColumnDocumentModelObject::Create(context.PageObjects);
    column->SetRegion(analysis->Column.GetRegion());
    for (const CArcAnalysisResultPtr& reading : path.Readings) {
        for (const auto& object : reading->Objects)
            column->AddObject(object);
    }
    for (const CSInterval rows : options.LeftIncutIntervals)
        column->AddLeftIncutInterval(rows);
    for (const CSInterval rows : options.RightIncutIntervals)
        column->AddRightIncutInterval(rows);
    for (const CTextColumnIncut& incut : options.Incuts)
        column->AddIncut(incut);

    const bool isRotatedImage = context.Has(AF_RotatedImage);
    column->RemoveDoubtfulParagraphs(/*allowSmallLines*/ isRotatedImage);
    column->SetMonospaceQuality(analysis->Column.GetMonospaceQuality());
    column->Fill();
    // Happens if the path has nothing but empty bands, or if its doubtful paragraphs were all
    // removed.
    if (column->GetObjects().empty())
        return nullptr;
    // The lower of the two counts: a path of 900 whose column is rated 700 gives 700, and with a
    // minimum of 800 the column is dropped after all.
    column->SetQuality(std::min(path.Quality,
        CTextColumnQualityCalculator(context.PageObjects, isRotatedImage).CalculateColumnQuality(*column)));
    return column->GetQuality() < options.MinQuality ? nullptr : column;
}

void CTextColumnAnalyzer::orderColumns()
{
    const auto isBetter = [&](const auto& a, const auto& b) { return analysis->Comparator.IsFirstBetter({a, b}); };
    if (options.KeepBestColumnOnly && !columns.empty()) {
        auto best = columns.front();
        // One pass against the best so far. On a tie the earlier column stays.
        for (int i = 1; i < columns.Size(); ++i) {
            if (isBetter(columns[i], best))
                best = columns[i];
        }
        columns = {best};
        return;
    }
    // The comparator doesn't make an order, so the result is what exactly this way of sorting gives.
    for (auto column = columns.begin(); column != columns.end(); ++column) {
        // A column moves up only while it beats its direct neighbour: if the third beats the first
        // but not the second, it stays third. std::sort isn't an option, as it requires a
        // consistent order.
        for (auto moved = column; moved != columns.begin() && isBetter(*moved, moved[-1]); --moved)
            std::swap(*moved, moved[-1]);
    }
}

// Needs at least one column. GetNextColumn sees to that: without an analysis the bound can be
// above the worst only because of a waiting column.
CAnalyzedColumn CTextColumnAnalyzer::takeBestColumn()
{
    // Takes its own copy of the incuts, because those foreign to this column are removed from it
    // below while the next column starts from the full list.
    CAnalyzedColumn best{columns.front(), options.Incuts};
    columns.DeleteAt(0);
    RemoveForeignIncuts(*best.Column, best.Incuts);
    // Starts from the region as it was given, incuts included, so the foreign ones have to be gone
    // from the list by now.
    best.Column->SetRegion(GetColumnRegion(context.GetRegion(), best.Incuts, *context.PageObjects->GetContent()));
    return best;
}

}
