/*
 * Rates whether the columns of tables are shaped like keys and values. Three of the four votes
 * take the judged reading's own tables, combine their qualities and grow as the quality falls.
 * FalseMarginOnKeyValue works the other way round: it rates the rows of the other reading's
 * key-value page and grows with their quality. A vote is 0 where no table is left to judge.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::KeyValuePenalties {

namespace {

// Widths

bool hasNeighbour(const CFoundTableBlock& table, const CFoundBlocks& blocks, int lineHeight)
{
    // The table is itself one of the blocks, hence the test by address. Only heights are compared,
    // so a block at any distance to the side counts once it shares more than one line height with
    // the table.
    return std::ranges::any_of(blocks, [&](const auto& block) {
        return &*block != &table && GetVertOverlap(block->GetRect(), table.GetRect()) > lineHeight;
    });
}

int getMaxWidth(const CFoundTableBlock& table, bool ofKeys)
{
    // Stays 0 if there are no such cells or none has text; the caller then leaves the table out.
    int width = 0;
    for (const CFoundTableCell& cell : table.GetCells()) {
        if (IsKey(cell) == ofKeys)
            width = std::max(width, cell.TextRect.Width());
    }
    return width;
}

// The higher the table, the less its columns have to differ. Neither width is 0.
CQuality rateWidths(int keysWidth, int valuesWidth, int rowsHigh)
{
    const CQuality highness = CalculateAscendingQuality(rowsHigh, 2, 10);
    const auto [narrow, wide] = std::minmax(keysWidth, valuesWidth);
    // Widths of 120 and 100 get the worst quality at any height. For the best one, 150 beside 100
    // is enough in a table of 10 lines or more, but one of 2 lines or fewer needs 170 beside 100.
    return CalculateAscendingQuality({wide, narrow}, {12, 10}, {InterpolateByQuality(15, 17, !highness), 10});
}

// Values

struct CValueText {
    int LinesCount = 0;
    CQuality Quality = CQuality::BestQuality; // the worst if it is a paragraph: many lines, filled with words
};

CValueText rateValueText(const CSRect& value, const CPageContent& content)
{
    CIntervals lines;
    long long wordsArea = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, value)) {
        // Words that only reach into the value from outside would distort both the lines and the
        // area.
        if (Contains(value, word->GetRect())) {
            lines.Add(GetRows(word->GetRect()));
            wordsArea += GetArea(word->GetRect());
        }
    }
    if (lines.empty())
        return {};
    // Words whose rows overlap unite into one interval, so that the number of intervals is the
    // number of lines.
    IntervalsSortAndUniteClose(lines, 0);
    const int count = lines.Size();
    const long long linesArea = 1LL * IntervalsTotalLength(lines) * value.Width();
    // The share of the area that words may fill without harm: 80 percent up to 5 lines, falling to
    // 50 percent from 20 lines on.
    const int maxSparseness = 50 + InterpolateByQuality(0, 30, CalculateDescendingQuality(count, 5, 20));
    // Either reason is enough for a good quality: few lines or sparse words. A value of 20 lines
    // is the worst by its count, yet keeps the best quality if words fill no more than half of its
    // lines.
    return {count, CalculateDescendingQuality(count, 1, 10) |
                       CalculateDescendingQuality({wordsArea, linesArea}, {maxSparseness, 100}, 1)};
}

// Gaps

// The widest gap between the texts that lie in the cell for a good part; none if there are fewer than two of them, or
// if one has another shape than a rectangle.
std::optional<int> findWidestGap(const CSRect& cell, const CFoundBlocks& blocks)
{
    CIntervals columns;
    for (const CFoundBlock* block : blocks) {
        const CSRect& rect = block->GetRect();
        // A block counts once a quarter of its area is in the cell: of an area of 1000, 250 is
        // enough and 249 isn't.
        if (!Intersects(rect, cell) || GetArea(rect & cell) < GetArea(rect) / 4)
            continue;
        if (!block->GetRegion().IsRectangle())
            return std::nullopt;
        columns.Add(GetColumns(rect));
    }
    // Texts that stand one above another share columns and leave no gap. Columns 0 to 100, 50 to
    // 120 and 300 to 400 become two intervals with a gap of 180.
    IntervalsSortAndUniteClose(columns, 0);
    if (columns.Size() < 2)
        return std::nullopt;
    return std::ranges::max(GetIntervalsGaps(columns), {}, &CSInterval::Length).Length();
}

// Rows of a key-value page

bool isContinuedValue(const CTableStructure& table)
{
    const CTableCell& firstKey = *GetKeysBoundary(table).CellsBefore[0];
    // The caller leaves out such a table, a single row with nothing in its key cell, because it
    // has no key whose distance or start could be rated.
    return table.GetRowsCount() == 1 && firstKey.IsEmpty() && firstKey.GetOccupiedRect().IsEmpty();
}

// Whether the values stand further apart than the lines of one value do.
CQuality rateValuesSeparation(const CTableStructure& table, bool isSourceText)
{
    const CTableCells& values = GetKeysBoundary(table).CellsAfter;
    Vtl::CArray<CWeightedValue> lineGaps;
    for (const CTableCell* value : values) {
        const CCellContentsProfile& profile = value->GetContentsProfile(isSourceText);
        // A median gap of -1 means that the value has none to offer.
        if (profile.MedianGap != -1)
            lineGaps.Add({profile.MedianGap, profile.LinesCount});
    }
    // Without any line gap there is no measure for the distances. This comes before the test for a
    // single value, so a lone value without a line gap gets the worst quality, not the best.
    if (lineGaps.empty())
        return CQuality::WorstQuality;
    if (values.Size() == 1)
        return CQuality::BestQuality;

    const int lineGap = GetWeightedMedian(lineGaps);
    int count = 0, closeCount = 0;
    for (int i = 1; i < values.Size(); ++i) {
        const int gap = values[i]->GetContentsRect().top - values[i - 1]->GetContentsRect().bottom;
        count += gap >= 0;
        // A gap is close below two and a half line gaps: with a line gap of 8, 19 is close and 20
        // isn't. Values that overlap in height have a negative gap and aren't counted at all.
        closeCount += gap >= 0 && 2 * gap < 5 * lineGap;
    }
    return count == 0 ? CQuality::WorstQuality : CalculateDescendingQuality(closeCount, 0, count);
}

int getGap(const CTableCell& key)
{
    // Negative if the two texts overlap. The key must have exactly one neighbour on its right.
    return key.GetSingleNeighbour(S_Right).GetContentsRect().left - key.GetContentsRect().right;
}

// Whether all keys stand clearly apart from their values.
CQuality rateGaps(const CTableStructure& table)
{
    const int height = table.GetTextHeight();
    int minGap = INT_MAX;
    for (const CTableCell* key : GetKeysBoundary(table).CellsBefore)
        minGap = std::min(minGap, getGap(*key));
    // The tightest pair decides for the whole table. With a text height of 10, a gap of 2 is the
    // worst and 25 or more the best.
    return CalculateAscendingQuality(minGap, RoundRational({height, 5}), RoundRational({5 * height, 2}));
}

// Short keys close to their values may be mere marks or numbers.
CQuality rateKeyLengths(const CTableStructure& table, bool isSourceText)
{
    // The length is in heights of the key's own text, the gap in text heights of the table. With a
    // height of 10 for both, a key of one line, 80 wide and 40 away from its value, is short on an
    // image (80 < 90, 40 < 50), but not in source text (80 > 40).
    const int maxLength = isSourceText ? 4 : 9, maxGap = (isSourceText ? 3 : 5) * table.GetTextHeight();
    const CTableCells& keys = GetKeysBoundary(table).CellsBefore;
    const auto isShort = [=](const CTableCell* key) {
        const CSRect& text = key->GetContentsRect();
        return key->GetContentsProfile(/*useKernels*/ false).LinesCount == 1 &&
               text.Width() < maxLength * text.Height() && getGap(*key) < maxGap;
    };
    return CalculateDescendingQuality(std::ranges::count_if(keys, isShort), 0, keys.Size());
}

// Whether no key begins below the first line of its value.
CQuality rateKeyStarts(const CTableStructure& table)
{
    // Limits what a single key can take off. Several low keys still multiply, so the result may
    // fall below this.
    constexpr CQuality minKeyQuality(768);
    const int height = table.GetTextHeight();
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell* key : GetKeysBoundary(table).CellsBefore) {
        if (key->IsEmpty())
            continue;
        const CTableCell& value = key->GetSingleNeighbour(S_Right);
        const int valueTop = value.GetContentsRect().top;
        // With a height of 10, a value text that begins at 100 and a value cell 30 high, a key is
        // fine down to 111 and the worst from 152 on.
        const CQuality start = CalculateDescendingQuality(
            key->GetContentsRect().top, valueTop + height + 1, valueTop + value.GetRect().Height() + 2 * height + 2);
        quality = quality * std::max(start, minKeyQuality);
    }
    return quality;
}

}

int KeyValueColumnsWidth(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const int lineHeight = judged.GetMeanLineHeight();
    const CFoundTables tables = CollectTablesLikeKeyValue(judged);
    if (lineHeight <= 0 || tables.empty() || HasOtherThanText(other, tables))
        return 0;
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const auto& table : tables) {
        const int keysWidth = getMaxWidth(*table, /*ofKeys*/ true), valuesWidth = getMaxWidth(*table, false);
        // Equal widths tell nothing if one column has no text, and a drawn side or a block beside
        // the table also takes it out of the vote.
        if (keysWidth == 0 || valuesWidth == 0 || HasDrawnSide(*table) || hasNeighbour(*table, blocks, lineHeight))
            continue;
        const int height = table->GetRect().Height();
        // A table weighs by its height times the width of its texts, so small tables can't outvote
        // a large one.
        qualities.Add({rateWidths(keysWidth, valuesWidth, height / lineHeight), height * (keysWidth + valuesWidth)});
    }
    return qualities.empty() ? 0 : ToVote(!CQuality::CombineQualities(qualities));
}

int ValueTextAlignment(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    if (FindModelInstance(judged, DMK_KeyValueModel) == nullptr)
        return 0;
    const CFoundTables tables = CollectTablesLikeKeyValue(judged);
    if (tables.empty() || HasOtherThanText(other, tables))
        return 0;
    Vtl::CArray<CQualityPerPiece> qualities;
    for (const auto& table : tables) {
        if (HasDrawnSide(*table))
            continue;
        Vtl::CArray<CQualityPerPiece> values;
        int linesCount = 0, area = 0;
        for (const CFoundTableCell& cell : table->GetCells()) {
            if (IsKey(cell) || cell.TextRect.IsEmpty())
                continue;
            const CValueText text = rateValueText(cell.TextRect, *context.PageObjects->GetContent());
            values.Add({text.Quality, static_cast<int>(GetArea(cell.TextRect))});
            linesCount += text.LinesCount;
            area += static_cast<int>(GetArea(cell.TextRect));
        }
        if (values.empty())
            continue;
        CQuality quality = CQuality::CombineQualities(values);
        // A single row with many lines looks like two columns of text. Up to 10 lines its quality
        // stays as it is; from 40 on it is multiplied by itself, which hurts only a quality that
        // is already doubtful.
        if (table->GetGrid().GetRowsCount() == 1)
            quality = quality * (quality | CalculateDescendingQuality(linesCount, 10, 40));
        qualities.Add({quality, area});
    }
    return qualities.empty() ? 0 : InterpolateByQuality(0, 20, !CQuality::CombineQualities(qualities));
}

int WhiteGapsInKeyValue(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const int lineHeight = GetCommonLineHeight(judged, other);
    const CFoundTables tables = CollectTablesLikeKeyValue(judged);
    if (lineHeight == -1 || tables.empty())
        return 0;
    // The gaps are looked for between the blocks of the other reading, inside the cells of the
    // judged one.
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    CQuality quality = CQuality::BestQuality;
    for (const auto& table : tables) {
        if (HasOtherThanText(blocks, table->GetRect()))
            continue;
        const int rowsCount = table->GetGrid().GetRowsCount();
        const int maxGap = (rowsCount == 1 ? 3 : 40) * lineHeight;
        CQuality cells = CQuality::BestQuality;
        for (const CFoundTableCell& cell : table->GetCells()) {
            if (const auto gap = findWidestGap(table->GetCellRect(cell), blocks))
                cells = cells * CalculateDescendingQuality(*gap, lineHeight, maxGap);
        }
        // Many rows outweigh the gaps: up to 2 rows the cells decide alone, from 20 rows on they
        // no longer matter.
        quality = quality * (CalculateAscendingQuality(rowsCount, 2, 20) | cells);
    }
    return InterpolateByQuality(0, 50, !quality);
}

int FalseMarginOnKeyValue(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CKeyValuePageInstance>(other);
    if (page == nullptr)
        return 0;
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    // This also holds if the other reading has no such tables at all, so the vote is 0 then too.
    if (std::ranges::all_of(CollectTablesLikeKeyValue(other),
            [&](const auto& table) { return HasOtherThanText(blocks, table->GetRect()); }))
        return 0;
    auto tables = page->GetTableStructures();
    std::erase_if(tables, [](const CTableStructure* table) { return isContinuedValue(*table); });
    if (tables.empty())
        return 0;
    const bool isSourceText = context.IsSourceText();
    CQuality quality = CQuality::BestQuality;
    // All four ratings of all tables are multiplied, so one poor aspect of one table is enough to
    // weaken the vote.
    for (const CTableStructure* table : tables)
        quality = quality * (rateGaps(*table) * rateValuesSeparation(*table, isSourceText) *
                                rateKeyLengths(*table, isSourceText) * rateKeyStarts(*table));
    return InterpolateByQuality(0, 27, quality);
}

}
