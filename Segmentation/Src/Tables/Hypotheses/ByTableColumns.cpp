/*
 * Builds tables from columns of text found earlier and adds them to the search. The constructor
 * turns the columns into blocks with their lines and picks the vertical separators; Find() then
 * grows each seed in several ways. Whether a column joins depends on its place beside the table
 * and on how well its rows agree with those of the members, which is measured once for two blocks
 * and kept. Blocks and separators go by their indexes, so neither list may change after
 * construction.
 */
#include "Platform/Vantle/BitSet.h"
#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// A narrow column of text is a seed. It takes in the columns near it that reach about as far up and down and whose
// lines stand in rows with its own, and the vertical separators between them, until nothing more fits.

namespace Velmora {

namespace {

constexpr int maxCount = 512; // of separators, and of columns; more of them tell nothing

struct CColumnBlock {
    CSRect Rect;
    Vtl::CArray<CSRect> Lines; // by top
};

// What a table may take in. Each seed grows in all of these ways.
struct CGrowth {
    int MaxWidth;  // of a column, in line heights
    int MinHeight; // of a column, in eighths of the table's
    bool TakesSeparators;
};
// In the first three ways a column may be wider the taller it is; the last takes only narrow, tall
// ones and no separators. With 6 eighths and a table 400 high, a column needs a height of 300.
constexpr CGrowth growths[] = {{10, 0, true}, {20, 2, true}, {100, 6, true}, {8, 7, false}};

class CColumnTablesFinder {
public:
    CColumnTablesFinder(CTableSearch& search, const CTableColumns& columns);

    void Find();

private:
    CColumnBlock makeBlock(const CSRect& rect) const;
    bool isSeed(const CColumnBlock& block) const;
    bool isBetweenWhite(const CSRect& column) const;
    CSRect grow(int seed, const CGrowth& growth);
    bool fits(int column, const CSRect& table, const Vtl::CDynamicBitSet& members);
    bool fits(const CSRect& separator, const CSRect& table) const;
    CQuality getRowsAgreement(int a, int b);
    CQuality rateRows(const CColumnBlock& column, const CColumnBlock& other) const;

    CTableSearch& search;
    const int height; // of a line
    Vtl::CArray<CColumnBlock> blocks;
    CSeparatorVariants separators;    // vertical ones of any kind
    Vtl::CArray<CQuality> agreements; // of the rows of two blocks; undefined: not measured yet
};

CColumnTablesFinder::CColumnTablesFinder(CTableSearch& search, const CTableColumns& columns)
    : search(search), height(search.LineHeight)
{
    for (const CTableColumn& column : columns)
        blocks.Add(makeBlock(column.Rect));
    constexpr int maxSparseLinesCount = 4;
    // Blocks without lines go in any case, those with one to four lines only while more than
    // maxCount are left. If 600 blocks shrink to 500 without the single lines, those with two
    // lines stay.
    for (int sparse = 0; sparse == 0 || (sparse <= maxSparseLinesCount && blocks.Size() > maxCount); ++sparse)
        std::erase_if(blocks, [&](const CColumnBlock& block) { return block.Lines.Size() <= sparse; });
    agreements.SetSize(blocks.Size() * blocks.Size());

    constexpr CQuality minSeparatorQuality(614);
    for (const CSeparatorVariants* found : {&search.Rules, &search.WhiteSeparators})
        for (const CSeparatorVariant separator : *found)
            if (separator.IsVertical() && separator.GetQuality() >= minSeparatorQuality)
                separators.Add(separator);
}

CColumnBlock CColumnTablesFinder::makeBlock(const CSRect& rect) const
{
    CColumnBlock block{rect, {}};
    for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, rect)) {
        const CSRect& place = line->GetRect();
        // The search for neighbours in rateRows() relies on this upper limit and on the order by
        // top.
        if (Contains(rect, place) && Vtl::RoundDiv(height, 2) <= place.Height() && place.Height() <= 4 * height)
            block.Lines.Add(place);
    }
    std::ranges::stable_sort(block.Lines, ByTop);
    return block;
}

void CColumnTablesFinder::Find()
{
    Vtl::CArray<CSRect> tables;
    for (int seed = 0; seed < blocks.Size(); ++seed) {
        if (!isSeed(blocks[seed]))
            continue;
        for (const CGrowth& growth : growths) {
            const CSRect table = grow(seed, growth);
            if (search.IsFull())
                return;
            if (table.IsEmpty() || std::ranges::find(tables, table) != tables.end())
                continue;
            tables.Add(table);
            const CSRect rect = table & search.Rect;
            search.Add(search.IsSourceText ? rect : search.FitToWords(rect, height / 2), HS_TableColumns);
        }
    }
}

bool CColumnTablesFinder::isSeed(const CColumnBlock& block) const
{
    const bool isExtended = search.Params.IsExtendedSearch;
    const int width = block.Rect.Width(), length = block.Rect.Height();
    if (width > (isExtended ? 16 : 12) * height)
        return false;
    // A column 100 wide must be 175 high, or 167 in the extended search. With white on both sides,
    // neither its shape nor its number of lines matters.
    const bool isSlender = length >= 7 * width / 4 || (isExtended && 3 * length >= 5 * width);
    return (isSlender && block.Lines.Size() >= 3) || isBetweenWhite(block.Rect);
}

bool CColumnTablesFinder::isBetweenWhite(const CSRect& column) const
{
    // For a line height of 20 and a column 100 wide and 200 high, a white separator must be over
    // 30 high, share over 100 of the column's height and lie within 11 of it.
    const int minLength = std::max(3 * height / 2, column.Width() / 4);
    const int minOverlap = std::max(3 * height, column.Height() / 2);
    const int maxGap = std::min(height, column.Width()) / 2 + 1;
    bool isOnSide[2] = {}; // left, right
    for (const CSeparatorVariant separator : separators) {
        const CSRect& place = separator.GetRect();
        if (separator.IsWhite() && place.Height() > minLength && GetVertOverlap(place, column) > minOverlap &&
            GetHorzGap(place, column) <= maxGap)
            isOnSide[GetCenterX(place) >= GetCenterX(column)] = true;
    }
    return isOnSide[0] && isOnSide[1];
}

// Around the columns of the table; empty if they make none.
CSRect CColumnTablesFinder::grow(int seed, const CGrowth& growth)
{
    Vtl::CDynamicBitSet columns, borders;
    columns.Set(seed);
    CSRect columnsRect = blocks[seed].Rect, bordersRect;
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        const auto take = [&hasGrown](int number, const CSRect& rect, Vtl::CDynamicBitSet& members, CSRect& bounds) {
            members.Set(number);
            bounds |= rect;
            hasGrown = true;
        };
        // Stays the same for a whole round, while the members grow at once: a column must also
        // agree with those taken just before it.
        const CSRect table = columnsRect | bordersRect;
        const int minHeight = (growth.MinHeight * table.Height() + 4) / 8;
        for (int i = 0; i < blocks.Size(); ++i) {
            const CSRect& column = blocks[i].Rect;
            if (!columns.Has(i) && column.Width() <= growth.MaxWidth * height && column.Height() >= minHeight &&
                fits(i, table, columns))
                take(i, column, columns, columnsRect);
        }
        for (int i = 0; growth.TakesSeparators && i < separators.Size(); ++i)
            if (!borders.Has(i) && fits(separators[i].GetRect(), table))
                take(i, separators[i].GetRect(), borders, bordersRect);
    }
    const int columnsCount = columns.Count();
    // Two columns count only with a separator, three without. Separators widen the table that
    // further candidates are compared with, but not the result.
    return columnsCount > 2 || (columnsCount == 2 && !borders.IsEmpty()) ? columnsRect : CSRect();
}

bool CColumnTablesFinder::fits(int column, const CSRect& table, const Vtl::CDynamicBitSet& members)
{
    constexpr CQuality evenOdds(512);
    const CSRect& rect = blocks[column].Rect;
    const int excess = std::max(table.top - rect.top, rect.bottom - table.bottom);
    CQuality quality = CalculateDescendingQuality(excess, 0, 4 * height) *
                       CalculateDescendingQuality(GetHorzGap(rect, table), 4 * height, 24 * height);
    // The marks multiply, so several members that each agree only fairly can together keep a
    // column out.
    for (int i = members.Next(-1); i != -1 && quality >= evenOdds; i = members.Next(i))
        quality = quality * getRowsAgreement(column, i);
    return quality >= evenOdds;
}

// At a side of the table, or right through it.
bool CColumnTablesFinder::fits(const CSRect& separator, const CSRect& table) const
{
    // Widened so that a separator just beside the table still counts as at its side. At a line
    // height of 20 it may stick out by 120 above and below.
    const CSRect place = Inflated(separator, height, 0);
    const int maxExcess = 6 * height;
    if (Intersects(GetColumns(place), GetColumns(table)) && table.top <= separator.top + maxExcess &&
        separator.bottom - maxExcess <= table.bottom)
        return true;
    return search.Params.IsExtendedSearch && Contains(GetColumns(table), GetColumns(place)) &&
           GetVertOverlap(separator, table) > std::max(separator.Height() / 2, 3 * table.Height() / 4);
}

CQuality CColumnTablesFinder::getRowsAgreement(int a, int b)
{
    // The order of the two doesn't matter, so one place serves both: blocks 3 and 7 of 10 share
    // place 37. But rateRows() looks from one side only, hence the product of both directions.
    CQuality& agreement = agreements[std::min(a, b) * blocks.Size() + std::max(a, b)];
    if (agreement.IsUndefined())
        agreement = rateRows(blocks[a], blocks[b]) * rateRows(blocks[b], blocks[a]);
    return agreement;
}

// The lines that stand beside a line should make one row. Columns far apart have no common rows.
CQuality CColumnTablesFinder::rateRows(const CColumnBlock& column, const CColumnBlock& other) const
{
    const int maxGap = 8 * height, tolerance = Vtl::RoundDiv(height, 16);
    if (!Intersects(GetColumns(Inflated(column.Rect, maxGap, 0)), GetColumns(other.Rect)))
        return CQuality::BestQuality;
    int accompaniedCount = 0, tornCount = 0;
    for (const CSRect& line : column.Lines) {
        const CSRect surroundings = Inflated(line, maxGap, 0);
        CSInterval row;
        bool isTorn = false;
        // No line is higher than four line heights.
        auto beside = std::ranges::upper_bound(other.Lines, line.top - 4 * height, {}, &CSRect::top);
        // At a line height of 20, lines that start 80 or more above this one have been skipped, as
        // they end by its top at the latest.
        for (; beside != other.Lines.end() && beside->top < line.bottom; ++beside) {
            if (!Intersects(surroundings, *beside))
                continue;
            // With a tolerance of 1, a line from 100 to 140 is torn by neighbours from 100 to 118
            // and from 122 to 140: the second, widened to 121, doesn't reach the row. Afterwards
            // the row covers both.
            isTorn |= !row.IsEmpty() && !Intersects(GetRows(Inflated(*beside, 0, tolerance)), row);
            row = GetHull(row, GetRows(*beside));
        }
        accompaniedCount += !row.IsEmpty();
        tornCount += isTorn;
    }
    // Lines with nothing beside them don't count. Up to one torn line in 20 costs nothing, one in
    // 4 gives the worst mark.
    return accompaniedCount == 0
               ? CQuality::BestQuality
               : CalculateDescendingQuality(Vtl::rational(tornCount, accompaniedCount), {1, 20}, {1, 4});
}

}

void FindByTableColumns(CTableSearch& search, const CTableColumns& columns)
{
    const auto verticalCount =
        std::ranges::count_if(search.Rules, [](CSeparatorVariant rule) { return rule.IsVertical(); });
    // The limits of the finder are multiples of the line height, so without a known one it can't
    // run. Rules are counted before the filter by quality, white separators not at all.
    if (search.LineHeight != -1 && !search.IsFull() && verticalCount <= maxCount)
        CColumnTablesFinder(search, columns).Find();
}

}
