#include "Tables/Extraction/RowBandMeasures.h"
#include "Tables/Extraction/SplitBands.h"
#include "Toolset/Src/Numbers/Units.h"

// The rows are passed from one end of the table to the other, and their common extent grows on the way. Where it grows
// by much, a wider table may begin. But a table with a few short rows at its end looks alike, so a rule must confirm
// the narrow width: one that runs along all rows passed so far, or the border at the far end if it is as narrow.

namespace Velmora {

namespace {

struct CWidthChange {
    int Growth;             // in pixels
    int Index = -1;         // of the split point behind which the wider rows begin; -1: there is none
    CSInterval Narrow = {}; // the extent of the rows before it
};

class CWidthChangeFinder {
public:
    CWidthChangeFinder(const CTableStructure& table, const Corvaine::IPageObjects& page, bool isDownwards)
        : table(table), page(page), isDownwards(isDownwards), splitPoints(table.GetGrid().GetHorizontal())
    {
    }

    CSInterval Find() const;

private:
    int toPixels(int points) const { return PointsToPixels(points, table.GetResolution()); }
    const CTableSplitPoint* getBorder(bool isFar) const
    {
        return table.GetGrid().GetBorder(isDownwards == isFar ? S_Bottom : S_Top);
    }
    CSInterval getRulesExtent(const CTableSplitPoint* splitPoint) const
    {
        return GetRulesExtent(splitPoint, *page.GetContent());
    }
    CSInterval getFirstExtent() const;
    bool standsApart(const CTableSplitPoint& border) const;
    CSInterval placeBand(const CWidthChange& change, bool isRight) const;

    const CTableStructure& table;
    const Corvaine::IPageObjects& page;
    const bool isDownwards;
    const CTableGridStructure::CSplitPointRecords& splitPoints; // at least one
};

int getEndsDistance(CSInterval a, CSInterval b)
{
    return std::abs(a.start - b.start) + std::abs(a.end - b.end);
}

CSInterval CWidthChangeFinder::Find() const
{
    const int textHeight = table.GetTextHeight();
    const int minGrowth = std::min(table.GetRect().Width() / 4, std::max(toPixels(64), 8 * textHeight));
    const int tolerance = std::min(toPixels(4), textHeight / 3);
    const CSInterval farRules = getRulesExtent(getBorder(/*isFar*/ true));

    CWidthChange left{minGrowth}, right{minGrowth};
    CSInterval passed = getFirstExtent();
    bool isConfirmed = false;
    for (int i = 0; i < splitPoints.Size(); ++i) {
        const int index = isDownwards ? i : splitPoints.Size() - 1 - i;
        const CTableSplitPoint& splitPoint = *splitPoints[index];
        const CSInterval rules = getRulesExtent(&splitPoint);
        const CSInterval next = GetHull(GetHull(rules, GetCellsExtent(splitPoint.CrossingCells)),
            GetCellsExtent(isDownwards ? splitPoint.CellsAfter : splitPoint.CellsBefore));
        if (next.IsEmpty())
            continue;
        const int leftGrowth = passed.start - next.start, rightGrowth = next.end - passed.end;
        if (!passed.IsEmpty() && (leftGrowth > left.Growth || rightGrowth > right.Growth)) {
            const int toNarrow = getEndsDistance(farRules, passed), toWide = getEndsDistance(farRules, next);
            isConfirmed |= toNarrow < std::min(toWide, 2 * tolerance) && toWide > minGrowth;
            if (isConfirmed && leftGrowth > left.Growth)
                left = {leftGrowth, index, passed};
            if (isConfirmed && rightGrowth > right.Growth)
                right = {rightGrowth, index, passed};
        }
        passed = GetHull(passed, next);
        isConfirmed |= !rules.IsEmpty() && Contains({rules.start - tolerance, rules.end + tolerance}, passed);
    }

    const bool isRight = right.Growth > left.Growth;
    const CWidthChange& change = isRight ? right : left;
    if (change.Index == -1)
        return {};
    const CSInterval band = placeBand(change, isRight);
    return GetLongestRuleAcross(table, band, /*withBorders*/ false) == 0 ? band : CSInterval();
}

// Of the first row, and of the border beside it.
CSInterval CWidthChangeFinder::getFirstExtent() const
{
    const CSInterval cells =
        GetCellsExtent(isDownwards ? splitPoints[0]->CellsBefore : splitPoints[splitPoints.Size() - 1]->CellsAfter);
    const CTableSplitPoint* const border = getBorder(/*isFar*/ false);
    if (border == nullptr || !border->SplitPoint->IsExplicit() || standsApart(*border))
        return cells;
    return GetHull(cells, GetColumns(border->SplitPoint->GetPiecesRect(SPT_BlackSeparator)));
}

// Whether the contents begin only at some distance.
bool CWidthChangeFinder::standsApart(const CTableSplitPoint& border) const
{
    const int distance = 2 * GetLowRowHeight(table);
    const int above = border.GetPosition() - distance, below = border.GetPosition() + distance;
    return FindContentsSide(border.CellsBefore, S_Bottom, page, above - 1) <= above &&
           FindContentsSide(border.CellsAfter, S_Top, page, below + 1) >= below;
}

CSInterval CWidthChangeFinder::placeBand(const CWidthChange& change, bool isRight) const
{
    const int i = change.Index, position = splitPoints[i]->GetPosition();
    const CSRect& rect = table.GetRect();
    const int above = FindContentsSide(
        splitPoints[i]->CellsBefore, S_Bottom, page, i > 0 ? splitPoints[i - 1]->GetPosition() : rect.top);
    const int below = FindContentsSide(splitPoints[i]->CellsAfter, S_Top, page,
        i < splitPoints.Size() - 1 ? splitPoints[i + 1]->GetPosition() : rect.bottom);

    const CSInterval rules = getRulesExtent(splitPoints[i].get());
    if (rules.IsEmpty())
        return {(2 * above + below) / 3 - 1, (above + 2 * below) / 3 + 1};
    // A rule there belongs to the part that is about as wide.
    const bool isNarrow = isRight ? rules.end - change.Narrow.end < rect.right - rules.end
                                  : change.Narrow.start - rules.start < rules.start - rect.left;
    if (isNarrow == isDownwards) {
        const int center = (position + below) / 2;
        return {center, center + 1};
    }
    const int center = (position + above) / 2;
    return {center - 1, center};
}

}

CSInterval FindWidthChangeBand(const CTableStructure& table, const Corvaine::IPageObjects& page)
{
    if (table.GetGrid().GetHorizontal().Size() < 2)
        return {};
    const CSInterval band = CWidthChangeFinder(table, page, /*isDownwards*/ true).Find();
    return !band.IsEmpty() ? band : CWidthChangeFinder(table, page, /*isDownwards*/ false).Find();
}

}
