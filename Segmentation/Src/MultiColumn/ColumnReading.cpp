/*
 * Turns the regions of a column structure into text columns and the incuts set into them, and
 * gives up on the structure as soon as one region fails. CreateStructureColumns hands each region
 * to a CColumnReader of its own, which tries sets of incuts: readAround runs the analyzer on one
 * set and rates the outcome, while dropWeakIncuts and Read decide which set comes next.
 * RunTextColumnAnalyzer does a single analysis and reports through its incuts parameter which ones
 * the column ended up with.
 */
#include "MultiColumn/ColumnReading.h"

#include "PageModels/TextColumnRating.h"
#include "Tables/TableDocumentModelObject.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumnAnalysis/TextColumnAnalyzer.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Src/Geometry/Rects.h"

// A column is first read around all incuts that were found in it. Those that the text runs into go at once; then one
// after the other is left out, the weakest first, as long as the column doesn't read worse for it.

namespace Velmora {

namespace {

struct CScoredIncut {
    CTextColumnIncut Incut;
    CQuality Score;
};

// Without a column the incuts are empty and the quality is the worst, so the loops that drop
// incuts end by themselves on a failed reading.
struct CReading {
    Vtl::CPtr<CTextColumnDocumentModelObject> Column; // null: it can't be read so
    Vtl::CArray<CScoredIncut> Incuts = {};            // those that it had to respect
    CTextColumnIncuts AddedIncuts = {};               // those that the analyzer found itself
    CQuality Quality = CQuality::WorstQuality;
};

bool isTableLike(const CDocumentModelObject& object)
{
    return object.GetType() == DMOT_Table || object.GetType() == DMOT_TableOfContents ||
           object.GetType() == DMOT_IndependentCellsAgglomerate;
}

// A table that is no chance arrangement of text.
bool isSureTable(const CDocumentModelObject& object)
{
    // A table of quality 600 counts with three columns, or with two if it is fully ruled; one of
    // 500 never does. Table-like objects of other classes count by their type alone.
    constexpr CQuality minQuality(512);
    const auto* table = dynamic_cast<const CTableDocumentModelObject*>(&object);
    return table == nullptr
               ? isTableLike(object)
               : table->GetQuality() >= minQuality && (table->GetTable().Structure->GetColumnsCount() >= 3 ||
                                                          table->GetTable().Structure->IsFullyRuled());
}

bool isPictureLike(const CDocumentModelObject& object)
{
    return GetPictureLikeObjectRect(object).has_value();
}

// Whether the column is better off with the incut than without it.
bool isIncutNeeded(const CReading& with, const CReading& without, const CTextColumnIncut& incut)
{
    // Both readings must have a column, which Read makes sure of. The order of the tests matters:
    // a sure table in the incut's place settles the case before the neighbours are looked at, and
    // the qualities are compared last.
    const CSRect& rect = incut.Rect;
    bool isPictureInPlace = false;
    for (const CDocumentModelObject* object : without.Column->GetObjects()) {
        if (!Intersects(object->GetRect(), rect))
            continue;
        if (isSureTable(*object))
            return false;
        isPictureInPlace |= isPictureLike(*object);
    }

    bool hasNeighbour = false, isPictureBeside = false;
    for (const CDocumentModelObject* object : with.Column->GetObjects()) {
        if (!Intersects(GetRows(object->GetRect()), GetRows(rect)))
            continue;
        const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object);
        // One such neighbour in the rows of the incut decides for it, whatever the qualities say.
        if (isTableLike(*object) || (paragraph != nullptr && paragraph->GetAlignment() == TA_LeftAndRight))
            return true;
        hasNeighbour = true;
        isPictureBeside |= isPictureLike(*object);
    }
    if (!hasNeighbour)
        return false;
    if (without.Column->GetMeanLineHeight() == -1) // no text is left
        return true;
    if (incut.IsSingleObject && isPictureBeside && !isPictureInPlace)
        return false;
    // On a tie the incut goes.
    return without.Quality < with.Quality;
}

class CColumnReader {
public:
    // All are lent.
    CColumnReader(const CColumnedRegion& region, const CRegionPtr& columnRegion, const CRegions& otherRegions)
        : region(region),
          context(region.Context),
          columnRegion(columnRegion),
          otherRegions(otherRegions),
          lines(CTextColumnExtractor::ExtractLines(context, *columnRegion))
    {
    }

    CReading Read();

private:
    CTextColumnIncuts findIncuts() const;
    CReading readAround(const CTextColumnIncuts& incuts);
    CReading dropWeakIncuts(CReading reading);
    CQuality rateIncut(const CTextColumnDocumentModelObject& column, const CTextColumnIncut& incut) const;
    CQuality rateColumn(const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CTextColumnIncuts& incuts) const;

    const CColumnedRegion& region;
    const CDocumentModelContext& context;
    const CRegionPtr& columnRegion;
    const CRegions& otherRegions;
    // Extracted once, for the finder and for the readings without incuts. Its initializer uses the
    // member context, so it has to be declared after that one.
    const CExtractedLines lines;
    bool wasReadWithoutIncuts = false;
};

CReading CColumnReader::Read()
{
    CReading best = dropWeakIncuts(readAround(findIncuts()));
    while (!best.Incuts.empty()) {
        // Of scores 600, 700 and 900 the 600 is tried first; if it proves needed, the other two
        // stay untried.
        const auto weakest = std::ranges::min_element(best.Incuts, {}, &CScoredIncut::Score);
        CTextColumnIncuts others;
        for (const CScoredIncut& incut : best.Incuts) {
            // Compared by address, so that exactly one is left out even if two are alike.
            if (&incut != &*weakest)
                others.Add(incut.Incut);
        }
        CReading trial = readAround(others);
        // A missing column has to be ruled out first, as isIncutNeeded looks into both readings.
        // The best one has a column, since it has incuts.
        if (!trial.Column || isIncutNeeded(best, trial, weakest->Incut))
            break;
        best = dropWeakIncuts(std::move(trial));
    }
    // Dropping weak incuts can end in a failed reading. The plain column gets a last chance then,
    // unless it was already tried.
    if (best.Quality == CQuality::WorstQuality && !wasReadWithoutIncuts) {
        CReading plain = readAround({});
        if (plain.Quality > best.Quality)
            return plain;
    }
    return best;
}

CTextColumnIncuts CColumnReader::findIncuts() const
{
    if (context.Has(AF_ProhibitIncuts))
        return {};
    // In a column 600 wide within a region 1200 wide, the limits are 100 and 480: 1200 / 12 is
    // less than 600 / 4, and 4 * 600 / 5 is 480.
    const int width = GetRegionRect(*columnRegion).Width();
    const CTextColumnIncutsFinderOptions options{.MinIncutWidth = std::min(width / 4, context.GetRect().Width() / 12),
        .MaxIncutWidth = 4 * width / 5,
        .HeightRatio = {5, 2},
        .MinWidthToGapRatio = 2};
    return CTextColumnIncutsFinder(*columnRegion, context, options).FindIncuts(lines);
}

CReading CColumnReader::readAround(const CTextColumnIncuts& incuts)
{
    wasReadWithoutIncuts |= incuts.empty();
    // A copy, as the analyzer replaces the list with the incuts it ended up with. Comparing
    // rectangles with the given list then shows which ones it found itself.
    CTextColumnIncuts allIncuts = incuts;
    CReading reading{.Column = RunTextColumnAnalyzer(region, columnRegion, otherRegions, allIncuts, &lines)};
    if (!reading.Column)
        return reading;
    for (const CTextColumnIncut& incut : incuts)
        reading.Incuts.Add({incut, rateIncut(*reading.Column, incut)});
    for (const CTextColumnIncut& incut : allIncuts) {
        if (std::ranges::find(incuts, incut.Rect, &CTextColumnIncut::Rect) == incuts.end())
            reading.AddedIncuts.Add(incut);
    }
    reading.Quality = rateColumn(reading.Column, allIncuts);
    return reading;
}

CReading CColumnReader::dropWeakIncuts(CReading reading)
{
    constexpr CQuality weakScore(512);
    // With scores of 500 and 700 the column is read again around the second alone, which gets a
    // new score and may turn out weak itself. A score of 512 still counts as weak. Each round has
    // fewer incuts, so the loop ends.
    for (;;) {
        CTextColumnIncuts strong;
        for (const CScoredIncut& incut : reading.Incuts) {
            if (incut.Score > weakScore)
                strong.Add(incut.Incut);
        }
        if (strong.Size() == reading.Incuts.Size())
            return reading;
        reading = readAround(strong);
    }
}

CQuality CColumnReader::rateIncut(const CTextColumnDocumentModelObject& column, const CTextColumnIncut& incut) const
{
    // The incut is rated by the region of what was recognized in its area. If nothing was, it gets
    // the worst score and is dropped as weak.
    const auto instance = AnalyzeIncutArea(context, incut, *GetIncutArea(context, incut), nullptr, nullptr);
    return instance ? CTextColumnQualityCalculator(context.PageObjects, context.Has(AF_RotatedImage))
                          .RateIncutFilling(column, incut, *instance->GetRegion(), /*otherAreas*/ {})
                    : CQuality::WorstQuality;
}

CQuality CColumnReader::rateColumn(
    const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CTextColumnIncuts& incuts) const
{
    const CTextColumnQualityCalculator calculator(context.PageObjects, context.Has(AF_RotatedImage));
    const CLineObjects columnLines = column->CollectLines().Lines;
    // Cloned, since Subtract changes the region in place and the column's own is still needed.
    // Without the subtraction the incuts would count as area that the column leaves uncovered.
    const CRegionPtr area = columnRegion->Clone();
    for (const CTextColumnIncut& incut : incuts)
        area->Subtract(*incut.GetRegion());
    const CRegionPtr covered = calculator.CreateCoveredRegion(columnLines, {column});
    return column->GetQuality() *
           calculator.RateCoverage(*area, *covered, column->GetMeanLineHeight(), /*acceptPictures*/ true) *
           calculator.RateCuts(columnLines, *column) * calculator.RateGapsBetweenMembers(*column) *
           calculator.RateGapsInLines(CollectLinesWithSpaces(*column), *column);
}

// The rows in which the other regions narrow the column on its left, or on its right.
CIntervals findNarrowedRows(const Image::IRegion& columnRegion, const CRegions& otherRegions, TSide side)
{
    const CSRect rect = GetRegionRect(columnRegion);
    CIntervals rows;
    for (const CRegionPtr& region : otherRegions) {
        const CSRect common = GetRegionRect(*GetIntersection(*region, rect));
        // Let the column span 0 to 100 and the other region 0 to 30 in rows 50 to 80: nothing of
        // the column lies to its left, so these rows are narrowed on the left. To its right the
        // column goes on, so they aren't narrowed there.
        if (!common.IsEmpty() &&
            !columnRegion.IntersectsRect(GetStripBeside(common, side, GetSideCoordinate(rect, side))))
            rows.Add(GetRows(common));
    }
    return rows;
}

}

std::optional<CStructureColumns> CreateStructureColumns(
    const CColumnedRegion& region, const CRegions& columnRegions, const CRegions& otherRegions)
{
    constexpr CQuality minQuality(342);
    // Looked at before the first reading, so an empty region costs no analysis. An empty list of
    // regions passes and gives a structure without columns.
    if (std::ranges::any_of(columnRegions, [](const CRegionPtr& column) { return column->IsEmpty(); }))
        return std::nullopt;
    CStructureColumns result;
    for (const CRegionPtr& columnRegion : columnRegions) {
        const CReading reading = CColumnReader(region, columnRegion, otherRegions).Read();
        if (!reading.Column || reading.Quality < minQuality)
            return std::nullopt;
        result.Columns.Add(reading.Column);
        for (const CScoredIncut& incut : reading.Incuts)
            result.Incuts.Add({incut.Incut, columnRegion});
        for (const CTextColumnIncut& incut : reading.AddedIncuts)
            result.Incuts.Add({incut, columnRegion});
    }
    return result;
}

Vtl::CPtr<CTextColumnDocumentModelObject> RunTextColumnAnalyzer(const CColumnedRegion& region,
    const CRegionPtr& columnRegion, const CRegions& otherRegions, CTextColumnIncuts& incuts,
    const CExtractedLines* lines)
{
    constexpr int maxSteps = 10000;
    // FillRowGaps works in place, so it gets a copy; the narrowed rows are still found with the
    // region as it was given. The context is copied too, so that the caller's keeps its own
    // region.
    const CRegionPtr area = columnRegion->Clone();
    FillRowGaps(*area);
    CDocumentModelContext context = region.Context;
    context.SetRegion(area);
    // The lines were extracted without regard to incuts, so they are passed on just when there are
    // none to respect.
    CTextColumnAnalyzer analyzer(
        context, {.MinQuality = CQuality(512),
                     .KeepBestColumnOnly = true,
                     .Incuts = incuts,
                     .LeftIncutIntervals = findNarrowedRows(*columnRegion, otherRegions, S_Left),
                     .RightIncutIntervals = findNarrowedRows(*columnRegion, otherRegions, S_Right),
                     .InitialLines = incuts.empty() ? lines : nullptr});
    // The steps are limited; if they bring no column, the incuts stay as they were passed in.
    std::optional<CAnalyzedColumn> analyzed = analyzer.GetNextColumn(maxSteps);
    if (!analyzed)
        return nullptr;
    incuts = std::move(analyzed->Incuts);
    return analyzed->Column;
}

}
