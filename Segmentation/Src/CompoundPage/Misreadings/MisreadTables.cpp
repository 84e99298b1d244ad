/*
 * Looks for tables in a column reading whose grid doesn't fit what lies on the page. Each table
 * structure is paired with the reading and put through a list of independent signs, and one sign
 * on one table is enough. The signs compare the grid with words, separator boxes, cell contents
 * and drawn lines. If none is found, the tables are compared with each other by how they are
 * ruled.
 */
#include "CompoundPage/Misreadings/MisreadTables.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableStructures/Quality/TableQualityCalculator.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CQuality sureQuality(716); // of a word, and of a reading whose grid may cut words
constexpr CQuality minTableQuality(512);

// Made from the first two members alone; the other two take their defaults from these, so the
// order of the members matters.
struct CTableInArea {
    const CAreaReading& Reading;
    const CTableStructure& Structure;
    const CSRect& Rect = Structure.GetRect();
    int TextHeight = Reading.TextHeight;

    const CTableGridStructure& GetGrid() const { return Structure.GetGrid(); }
    Vtl::CArray<const CSeparatorsBox*> GetBoxes() const
    {
        return Reading.Area.GetObjects().GetSources<CSeparatorsBox>(Rect);
    }
};

// Words that lie on the split point, in a gap between its pieces.
CWords collectCutWords(const CTableInArea& table, const CSplitPoint& splitPoint)
{
    const bool isVertical = splitPoint.IsVertical();
    const int position = splitPoint.GetPosition();
    // A split point without gaps between its pieces cuts no word.
    const CIntervals gaps = GetIntervalsGaps(splitPoint.GetPiecesIntervals(splitPoint.GetTypeMask()));
    if (gaps.empty())
        return {};
    // A strip one pixel wide along the split point collects whatever touches its position.
    CWords words = CollectObjectsInRect(*table.Reading.GetContent().WordFragments,
        MakeRect(splitPoint.GetExtentAlong(), {position, position + 1}, isVertical));
    // A word stays only if one gap holds its whole extent along the split point. One that reaches
    // beside a piece is dropped.
    std::erase_if(words, [&](const CWordFragment* word) {
        return std::ranges::none_of(
            gaps, [&](CSInterval gap) { return Contains(gap, GetExtentAlong(word->GetRect(), isVertical)); });
    });
    return words;
}

bool cutsSureWord(const CTableInArea& table)
{
    // Only vertical split points are tried, and only words that were read with high quality count,
    // so that noise on a column border proves nothing.
    return table.Reading.Instance.GetQuality() < sureQuality &&
           std::ranges::any_of(table.GetGrid().GetVertical(), [&](const CTableSplitPoint* splitPoint) {
               return std::ranges::any_of(collectCutWords(table, *splitPoint->SplitPoint),
                   [](const CWordFragment* word) { return word->TextQuality > sureQuality; });
           });
}

bool cutsPicture(const CTableInArea& table)
{
    const int margin = table.TextHeight / 2;
    const auto isCutPicture = [&](const CWordFragment& word, const CSplitPoint& splitPoint) {
        const CSRect& rect = word.GetRect();
        const int position = splitPoint.GetPosition();
        // What counts as a picture here is a word fragment with the worst quality both as text and
        // as punctuation, and large in both directions. With text 20 pixels high and a split point
        // at 300, it must be more than 40 pixels wide and high, and reach at least from 290 to 310
        // across the split point.
        return Contains(table.Rect, rect) && word.TextQuality == CQuality::WorstQuality &&
               word.PunctuationQuality == CQuality::WorstQuality &&
               std::min(rect.Width(), rect.Height()) > 2 * table.TextHeight &&
               Contains(GetExtentAcross(rect, splitPoint.IsVertical()), {position - margin, position + margin});
    };
    const auto isPictureCutBy = [&](const CTableSplitPoint* splitPoint) {
        return std::ranges::any_of(collectCutWords(table, *splitPoint->SplitPoint),
            [&](const CWordFragment* word) { return isCutPicture(*word, *splitPoint->SplitPoint); });
    };
    return std::ranges::any_of(table.GetGrid().GetVertical(), isPictureCutBy) ||
           std::ranges::any_of(table.GetGrid().GetHorizontal(), isPictureCutBy);
}

bool hasEmptyInnerColumn(const CTableInArea& table)
{
    // The contents of all cells are projected onto the horizontal axis, so a cell that spans
    // several columns fills each strip that its content reaches.
    CIntervals contents;
    for (const CTableCell& cell : table.Structure.GetCells()) {
        const CSRect occupied = cell.GetOccupiedRect() & table.Rect;
        if (!occupied.IsEmpty())
            contents.Add(GetColumns(occupied));
    }
    IntervalsSortAndUniteClose(contents, 0);
    const auto& splitPoints = table.GetGrid().GetVertical();
    // Starts at the second split point, as each strip lies between two neighbours; what is outside
    // the first and the last isn't tested.
    for (int i = 1; i < splitPoints.Size(); i++) {
        const CSInterval column(
            splitPoints[i - 1]->SplitPoint->GetRect().right, splitPoints[i]->SplitPoint->GetRect().left);
        if (!IntersectsSortedIntervals(contents, column))
            return true;
    }
    return false;
}

// Not the table's own frame: something else that takes more than half of it.
bool hasLargeInnerBox(const CTableInArea& table)
{
    const CSRect &rect = table.Rect, maxRect = Inflated(rect, table.TextHeight / 2, table.TextHeight / 2);
    const auto isAtTableSide = [&](const CSRect& box, TSide side) {
        return std::abs(GetSideCoordinate(box, side) - GetSideCoordinate(rect, side)) <= table.TextHeight;
    };
    // The box may stick out of the table by half a text height. It counts as the table's own frame
    // only if all four sides lie within one text height of the table's sides; one side further in
    // makes it an inner box.
    return std::ranges::any_of(table.GetBoxes(), [&](const CSeparatorsBox* box) {
        return Contains(maxRect, box->Rect) && 2 * GetArea(box->Rect) > GetArea(rect) &&
               !std::ranges::all_of(AllSides, [&](TSide side) { return isAtTableSide(box->Rect, side); });
    });
}

// From the first drawn split point to the last, in rows or columns.
int getRuledRange(const CTableInArea& table, bool isVertical)
{
    // With no drawn split point, or just one, the result is 0. Drawn ones at the indexes 1 and 3
    // give 2, whether or not the one between them is drawn.
    int first = -1, last = -1;
    for (const CTableSplitPoint* splitPoint : table.GetGrid().GetInner(isVertical)) {
        if (!splitPoint->SplitPoint->IsExplicit())
            continue;
        first = first == -1 ? splitPoint->Index : first;
        last = splitPoint->Index;
    }
    return last - first;
}

bool isRuledOnlyInside(const CTableInArea& table)
{
    // The product asks for a range in both directions: 1 by 2 is enough, 1 by 1 is not, and 0 in
    // either direction rules the sign out.
    return !table.GetGrid().HasRuledBorders() && getRuledRange(table, false) * getRuledRange(table, true) >= 2;
}

bool isWeak(const CTableInArea& table)
{
    const CTableQualityCalculatorParams params{
        .Page = table.Reading.Context.PageObjects, .Lines = table.Structure.GetLines()};
    // Judges the structure anew by its grid, apart from the quality that the reading as a whole
    // has got.
    return CTableQualityCalculator(table.Structure, params).CalculateQuality(TQO_Grid) < minTableQuality;
}

bool hasSparseFirstRow(const CTableInArea& table)
{
    constexpr int maxEmptyCellsCount = 2;
    const auto& rows = table.GetGrid().GetHorizontal();
    // Takes the cells before the first horizontal split point. Three of them must be empty by both
    // measures, the occupied and the contents rectangle.
    return !rows.empty() && std::ranges::count_if(rows[0]->CellsBefore, [](const CTableCell* cell) {
        return cell->GetOccupiedRect().IsEmpty() && cell->GetContentsRect().IsEmpty();
    }) > maxEmptyCellsCount;
}

// Texts in the head that stand as far apart as rows do.
bool hasRowsInHead(const CTableInArea& table)
{
    const int lineHeight = table.Structure.GetTextHeight();
    const CSRect head = table.Structure.GetHeaderRect();
    // There is nothing to measure without a line height or a head, and a table of one row has no
    // body to tell the head from.
    if (lineHeight == -1 || table.Structure.GetRowsCount() == 1 || head.IsEmpty())
        return false;
    int gapsCount = 0;
    for (const CTableCell& cell : table.Structure.GetCells()) {
        if (cell.IsEmpty() || !Contains(head, cell.GetRect()))
            continue;
        CIntervals rows;
        for (const CLineFragment* line : cell.GetLineFragments())
            rows.Add(GetRows(line->GetRect()));
        // Lines closer than about two line heights merge into one group, so normally spaced lines
        // of a wrapped heading leave no gap. With a line height of 20, the limit is 39 pixels.
        IntervalsSortAndUniteClose(rows, 2 * lineHeight - 1);
        gapsCount += rows.Size() - 1;
    }
    // One gap alone is tolerated; the sum runs over all cells of the head, so two cells with one
    // gap each are enough.
    return gapsCount > 1;
}

bool hasSeveralFrames(const CTableInArea& table)
{
    // Only boxes closed on all four sides count. One may frame the table itself; a second one
    // suggests separate things that were put together.
    return std::ranges::count_if(
               table.GetBoxes(), [](const CSeparatorsBox* box) { return box->GetSidesCount() == 4; }) > 1;
}

bool hasEmptyColumn(const CTableInArea& table)
{
    const auto isEmpty = [](const CTableCells& column) {
        return std::ranges::all_of(column, [](const CTableCell* cell) { return cell->IsEmpty(); });
    };
    const auto& splitPoints = table.GetGrid().GetVertical();
    // Every column but the last lies before some split point, so the last one is reached through
    // the cells after the final split point. Without split points there is no sign.
    return !splitPoints.empty() && (isEmpty(splitPoints.back()->CellsAfter) ||
                                       std::ranges::any_of(splitPoints, [&](const CTableSplitPoint* splitPoint) {
                                           return isEmpty(splitPoint->CellsBefore);
                                       }));
}

// It may as well be two columns of text.
bool hasTwoLooseColumns(const CTableInArea& table)
{
    const auto isRuled = [&](TSide side) {
        const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
        return border != nullptr && border->SplitPoint->IsExplicit();
    };
    // Two drawn borders still leave the table loose; three are enough to hold it together.
    return table.Structure.GetColumnsCount() == 2 && !table.Structure.IsFullyRuled() &&
           std::ranges::count_if(AllSides, isRuled) < 3;
}

bool isHardlyRuled(const CTableStructure& table)
{
    CSplitPointsLengths lengths;
    for (const bool isVertical : {false, true}) {
        const auto [typed, total] =
            CalculateSplitPointsLengths(table.GetGrid().GetWithBorders(isVertical), SPT_Explicit);
        lengths.Typed += typed;
        lengths.Total += total;
    }
    // Drawn lines must make up less than a tenth of the total length, borders included: 90 of 1000
    // is hardly ruled, 100 is not. A total of 0 gives false.
    return 10 * lengths.Typed < lengths.Total;
}

}

bool HasMisreadTable(const CAreaReading& reading)
{
    Vtl::CArray<const CTableStructure*> tables;
    // Relies on the reading being a column; the pointer isn't tested here.
    for (const auto* table : CollectObjects<CTableDocumentModelObject>(reading.Column->GetTextColumn()))
        tables.Add(table->GetTable().Structure);
    // Tried in this order until one holds, so the table quality in isWeak is calculated only for a
    // table that shows no other sign.
    constexpr bool (*signs[])(const CTableInArea&) = {cutsSureWord, cutsPicture, hasEmptyInnerColumn, hasLargeInnerBox,
        isRuledOnlyInside, hasSparseFirstRow, hasRowsInHead, hasSeveralFrames, hasEmptyColumn, hasTwoLooseColumns,
        isWeak};
    const auto isMisread = [&](const CTableStructure* table) {
        return std::ranges::any_of(signs, [&](const auto& sign) { return sign({reading, *table}); });
    };
    // One page seldom has tables of both kinds.
    return std::ranges::any_of(tables, isMisread) ||
           (std::ranges::any_of(tables, std::mem_fn(&CTableStructure::IsFullyRuled)) &&
               std::ranges::any_of(tables, [](const CTableStructure* table) { return isHardlyRuled(*table); }));
}

}
