#include "TableGrid/GridMeasures.h"
#include "Tables/Extraction/SplitBands.h"

namespace Velmora {

namespace {

enum class TRowKind {
    Table, // parted into columns
    Text,  // runs on across the columns
    Other
};

// Tells the rows of a table by their cells. A row is given by the split point above it.
class CRowClassifier {
public:
    // The table has a text height. The row gap is the usual one, in pixels.
    CRowClassifier(const CTableStructure& table, int rowGap, bool isMultiPartMode)
        : table(table),
          rowGap(rowGap),
          columnGap(std::min(GetMedianSplitPointGapWidth(table, /*isVertical*/ true) / 4, table.GetTextHeight())),
          maxWordGap(isMultiPartMode ? table.GetTextHeight() : table.GetTextHeight() / 2)
    {
    }

    TRowKind Classify(const CTableSplitPoint& top) const;

private:
    struct CRowMeasures {
        int CellsCount = 0, FilledCount = 0;
        int RuledSides = 0;         // of the cells, left and right
        int Width = 0;              // of the contents
        Vtl::CArray<int> Gaps = {}; // between contents of neighbours that no rule parts
    };

    bool isUnbrokenText(const CTableSplitPoint& top) const;
    bool crossesColumns(const CTableCell& cell) const;
    bool isRuled(const CTableSplitPoint& top) const;
    static CRowMeasures measure(const CTableCells& cells);
    bool isTableRow(const CRowMeasures& row) const;
    bool isRunningText(const CRowMeasures& row) const;

    const CTableStructure& table;
    const int rowGap;
    const int columnGap; // what is wider parts columns
    const int maxWordGap;
};

TRowKind CRowClassifier::Classify(const CTableSplitPoint& top) const
{
    if (isUnbrokenText(top))
        return TRowKind::Text;
    const CRowMeasures row = measure(top.CellsAfter);
    return isTableRow(row) ? TRowKind::Table : isRunningText(row) ? TRowKind::Text : TRowKind::Other;
}

bool CRowClassifier::isUnbrokenText(const CTableSplitPoint& top) const
{
    const CTableCell* previous = nullptr;
    int count = 0;
    for (const CTableCell* cell : top.CellsAfter) {
        if (cell->GetContentsRect().IsEmpty())
            continue;
        if (previous != nullptr && GetHorzGap(previous->GetContentsRect(), cell->GetContentsRect()) > maxWordGap)
            return false;
        previous = cell;
        ++count;
    }
    return count > 0 && (count > 1 || crossesColumns(*previous)) && !isRuled(top);
}

bool CRowClassifier::crossesColumns(const CTableCell& cell) const
{
    const CSRect& text = cell.GetContentsRect();
    return std::ranges::any_of(table.GetGrid().GetVertical(), [&](const auto& splitPoint) {
        return splitPoint.get() != cell.GetSplitPoint(S_Left) && splitPoint.get() != cell.GetSplitPoint(S_Right) &&
               text.left <= splitPoint->GetPosition() && splitPoint->GetPosition() < text.right;
    });
}

// A rule above the row doesn't count if the row stands well below it.
bool CRowClassifier::isRuled(const CTableSplitPoint& top) const
{
    const Vtl::rational share(1, 10);
    const bool isFarFromTop = GetSplitPointGapWidth(top) > 2 * rowGap;
    return std::ranges::any_of(top.CellsAfter, [&](const CTableCell* cell) {
        return (!isFarFromTop && cell->IsSideOnExplicitSplitPoint(S_Top, share)) ||
               cell->IsSideOnExplicitSplitPoint(S_Left, share) || cell->IsSideOnExplicitSplitPoint(S_Right, share);
    });
}

// To the nearest contents in the next column; -1: there are none.
int getGapToRight(const CTableCell& cell)
{
    std::optional<int> gap;
    for (const CTableCell* neighbour : cell.GetNeighbours(S_Right)) {
        const CSRect& contents = neighbour->GetOccupiedRect();
        if (const int own = contents.left - cell.GetOccupiedRect().right; !contents.IsEmpty())
            gap = std::min(gap.value_or(own), own);
    }
    return gap.value_or(-1);
}

auto CRowClassifier::measure(const CTableCells& cells) -> CRowMeasures
{
    const Vtl::rational share(1, 4);
    CRowMeasures row{.CellsCount = cells.Size()};
    for (const CTableCell* cell : cells) {
        const bool isRightRuled = cell->IsSideOnExplicitSplitPoint(S_Right, share);
        row.RuledSides += isRightRuled + (cell == cells[0] && cell->IsSideOnExplicitSplitPoint(S_Left, share));
        const CSRect& contents = cell->GetOccupiedRect();
        if (contents.IsEmpty())
            continue;
        ++row.FilledCount;
        row.Width += contents.Width();
        if (const int gap = getGapToRight(*cell); gap != -1 && !isRightRuled && cell != cells.back())
            row.Gaps.Add(gap);
    }
    return row;
}

bool CRowClassifier::isTableRow(const CRowMeasures& row) const
{
    const auto wide = std::ranges::count_if(row.Gaps, [this](int gap) { return gap > columnGap; });
    const auto narrow = row.Gaps.Size() - wide;
    return row.RuledSides >= 2 || wide > 2 || wide - narrow + row.FilledCount > 3;
}

bool CRowClassifier::isRunningText(const CRowMeasures& row) const
{
    const auto narrow = std::ranges::count_if(row.Gaps, [this](int gap) { return gap < columnGap; });
    return row.RuledSides < 2 && row.FilledCount - narrow <= 2 && row.CellsCount - narrow < 2 &&
           (row.Width < columnGap || row.Width >= table.GetRect().Width() / 2);
}

}

CIntervals FindTextRowsBands(const CTableStructure& table, bool isMultiPartMode)
{
    const int rowGap = GetMedianSplitPointGapWidth(table, /*isVertical*/ false);
    if (table.GetTextHeight() == -1 || rowGap == -1)
        return {};
    const CRowClassifier classifier(table, rowGap, isMultiPartMode);
    const auto& splitPoints = table.GetGrid().GetHorizontal();
    CIntervals bands;
    int lastTableRow = -1; // the split point above it; -1: none since the last band
    bool hasText = false;  // below that row
    // What stands in the first rows, or in the last, is no text between two tables.
    for (int i = 2; i < splitPoints.Size() - 1; ++i) {
        const TRowKind kind = classifier.Classify(*splitPoints[i]);
        if (hasText && (kind == TRowKind::Table || (kind == TRowKind::Other && !isMultiPartMode))) {
            const CSInterval band(splitPoints[lastTableRow + 1]->GetPosition() + 1, splitPoints[i]->GetPosition() - 1);
            if (band.IsEmpty())
                break;
            bands.Add(band);
            lastTableRow = -1;
            hasText = false;
        }
        if (kind == TRowKind::Table)
            lastTableRow = i;
        else if (kind == TRowKind::Text && lastTableRow != -1)
            hasText = true;
    }
    return bands;
}

}
