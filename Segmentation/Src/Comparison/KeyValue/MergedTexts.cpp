/*
 * Computes penalties for texts of the judged reading that swallow parts which the other reading
 * keeps apart in key-value tables: a key with its value, a key with the next key, or a heading
 * among the values. Each penalty takes its tables from the other reading and looks for judged text
 * regions or blocks that cover the separate parts. Distances are measured in common line heights
 * where the two readings have one, and ramps weaken the result where the layout leaves room for
 * doubt. Only MergedKeyAndValue has to convert regions to page coordinates first.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "FoundLayout/FoundLayoutConverter.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora::KeyValuePenalties {

namespace {

// Pairs

// The texts of a reading, in the coordinates of the page.
Vtl::CArray<CRegionPtr> collectTextRegions(const CDocumentModelInstance& instance, const Corvaine::IPageObjects& page)
{
    Vtl::CArray<CRegionPtr> regions;
    for (const CFoundTextBlock* block : CollectFoundBlocks<CFoundTextBlock>(instance))
        regions.Add(CFoundLayoutConverter::ConvertRegionBetween(block->GetRegion(), *instance.GetEnvironment(), page));
    return regions;
}

// The lines of a key with its value, if both are in one region. Only a wide key far from its value counts in full.
int countMergedLines(const CTableCell& keyCell, const Vtl::CArray<CRegionPtr>& regions, int lineHeight)
{
    // Each key needs exactly one value beside it, which holds as long as the table has no merged
    // cells.
    const CSRect &key = keyCell.GetOccupiedRect(), &value = keyCell.GetSingleNeighbour(S_Right).GetOccupiedRect();
    const CSRect pair = key | value;
    if (key.IsEmpty() || value.IsEmpty() ||
        std::ranges::none_of(regions, [&](const CRegionPtr& region) { return region->ContainsRect(pair); }))
        return 0;
    const auto toLineHeights = [=](int length) { return (length + lineHeight - 1) / lineHeight; };
    // With a line height of 10, a pair 25 high has 3 lines. They count in full if the gap is at
    // least 100 and the key at least 80 wide; a gap of 40 or a key no wider than 10 gives 0.
    return InterpolateByQuality(0, toLineHeights(pair.Height()),
        CalculateAscendingQuality(value.left - key.right, 4 * lineHeight, 10 * lineHeight) *
            CalculateAscendingQuality(toLineHeights(key.Width()), 1, 8));
}

// Keys

// Values may stand at the left of their keys. They take more room then.
bool areKeysAtRight(const CFoundTableBlock& table)
{
    long long leftArea = 0, rightArea = 0;
    for (const CFoundTableCell& cell : table.GetCells())
        (IsKey(cell) ? leftArea : rightArea) += GetArea(cell.TextRect);
    // Areas of 400 at the left and 100 at the right put the keys at the right, since 400 > 300. At
    // exactly three times the area they stay at the left.
    return leftArea > 3 * rightArea;
}

int countRows(const CSRect& text, const CPageContent& content)
{
    const int margin = PointsToPixels(1, content.GetResolution());
    CIntervals rows;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, text)) {
        const CSRect kernel = word->CalculateRoughKernelRect();
        // Words that are rather punctuation than text, such as stray dots or dashes, must not make
        // a row of their own.
        if (word->TextQuality > word->PunctuationQuality)
            rows.Add({kernel.top + margin, kernel.bottom - margin});
    }
    // Taking the margin off at top and bottom keeps neighbouring rows from growing together, but
    // can leave nothing of a flat word. Such intervals have to go before the rest are united; each
    // interval left after that is one row.
    DeleteEmptyIntervals(rows);
    IntervalsSortAndUniteClose(rows, 0);
    return rows.Size();
}

int rateMergedKeys(
    const CFoundTableBlock& table, const CFoundBlocks& blocks, int lineHeight, const CPageContent& content)
{
    const bool atRight = areKeysAtRight(table);
    int pairsCount = 0, mergedCount = 0;
    for (const CFoundTableCell& cell : table.GetCells()) {
        const auto below = table.GetNeighbours(cell, S_Bottom);
        // IsKey only tells the left column, so the comparison skips the values on whichever side
        // they stand. The last row has no key below it and makes no pair.
        if (IsKey(cell) == atRight || below.empty())
            continue;
        ++pairsCount;
        const CSRect &key = cell.TextRect, &next = below[0]->TextRect;
        const auto isMerged = [&](const auto& block) {
            return block->GetType() == FBT_Text && block->GetRegion().ContainsRect(key | next);
        };
        // Keys that stand within one line height of each other may well be one text. They still
        // count as a pair, though, and so lower the share of merged ones.
        if (key.IsEmpty() || next.IsEmpty() || next.top - key.bottom <= lineHeight ||
            std::ranges::none_of(blocks, isMerged))
            continue;
        const int rows = countRows(key, content), nextRows = countRows(next, content);
        // The longer of the two keys must have two or three rows. Pairs of single lines and keys
        // of four or more rows add nothing.
        mergedCount += std::max(rows, nextRows) == 2 || std::max(rows, nextRows) == 3;
    }
    if (pairsCount < 2)
        return 0;
    // This is the distance from the left column to the right one, which stays right even if the
    // keys stand at the right.
    const int gap = GetColumnContents(table, /*ofKeys*/ false).left - GetColumnContents(table, /*ofKeys*/ true).right;
    // Of 10 pairs, 7 merged ones still give 0 and only 10 give the full share; the gap must also
    // reach five line heights for the whole 50.
    return InterpolateByQuality(0, 50,
        CalculateAscendingQuality(gap, 2 * lineHeight, 5 * lineHeight) *
            CalculateAscendingQuality({mergedCount, pairsCount}, {7, 10}, 1));
}

// Headings

// The columns in which keys and values are parted everywhere; all zeros: none.
CSInterval getCommonGap(const CFoundTables& tables, const CSRect& page)
{
    // Starting from the whole page means that without tables the gap is the full page width, so
    // callers must check for missing tables separately.
    CSInterval gap = GetColumns(page);
    for (const auto& table : tables)
        gap = GetIntersection(gap, GetKeysBoundary(*table).GetExtentAcross());
    return gap;
}

// Headings of one line among the values, each with the single rule that leads to it through the column of the keys.
Vtl::CArray<CSRect> findRuledHeadings(
    const CKeyValuePageInstance& page, CSInterval gap, const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const int maxDistance = 10 * page.GetMeanLineHeight();
    Vtl::CArray<CSRect> headings;
    for (const auto* paragraph : CollectObjects<CParagraphDocumentModelObject>(page.GetObjects())) {
        if (paragraph->GetLines().Size() != 1)
            continue;
        const CSRect& line = paragraph->GetLines()[0]->GetRect();
        // The heading has to start on the side of the values. A vertical white gap in it would
        // mean several pieces of text side by side.
        if (line.left < GetCenter(gap) || HasObjectsInRect(*content.WhiteSeparators[/*isVertical*/ true], line))
            continue;
        const auto rules = CollectObjectsInRect(
            *content.BlackSeparators[/*isVertical*/ false], {context.GetRect().left, line.top, gap.start, line.bottom});
        // The count is tested first, which makes rules[0] valid. Two rules, or one that ends more
        // than ten mean line heights from the text, don't lead to a heading.
        if (rules.Size() != 1 || GetHorzGap(rules[0]->GetRect(), line) > maxDistance)
            continue;
        const CSRect heading = rules[0]->GetRect() | line;
        if (!HasSeparatorsInRect(content, heading, /*isVertical*/ true, SK_Visible))
            headings.Add(heading);
    }
    return headings;
}

bool isBuried(const CSRect& heading, const CFoundBlocks& blocks)
{
    // Only rows are compared, so the block may stand in other columns. A block of 20 around a
    // heading of 10 is still the heading's own; one of 21 buries it.
    return std::ranges::any_of(blocks, [&](const auto& block) {
        return Contains(GetRows(block->GetRect()), GetRows(heading)) &&
               block->GetRect().Height() > 2 * heading.Height();
    });
}

}

int MergedKeyAndValue(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto pages = CollectInstancesOfClass<CKeyValuePageInstance>(other);
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (lineHeight == -1)
        return 0;
    int count = 0;
    for (const CKeyValuePageInstance* page : pages) {
        // The regions are converted anew for each page instance, because its cells are in the
        // coordinates of its own environment.
        const Vtl::CArray<CRegionPtr> regions = collectTextRegions(judged, *page->GetEnvironment());
        for (const CTableStructure* table : page->GetTableStructures()) {
            for (const CTableCell* key : GetKeysBoundary(*table).CellsBefore)
                count += countMergedLines(*key, regions, lineHeight);
        }
    }
    return count;
}

int MergedKeys(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const CFoundTables tables = CollectTablesLikeKeyValue(other);
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (tables.empty() || lineHeight == -1)
        return 0;
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    int penalty = 0;
    // The tables add up, each with at most 50.
    for (const auto& table : tables)
        penalty += rateMergedKeys(*table, blocks, lineHeight, *context.PageObjects->GetContent());
    return penalty;
}

int CVHeaders(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CKeyValuePageInstance>(other);
    // The page is used without a check further down. That works because tables are collected only
    // if there is a page, and the function returns when there are none.
    const CFoundTables tables = page != nullptr ? CollectTablesLikeKeyValue(other) : CFoundTables();
    const CSInterval gap = getCommonGap(tables, context.GetRect());
    if (tables.empty() || gap.IsEmpty())
        return 0;
    CSRect keys, values;
    for (const auto& table : tables) {
        keys |= GetColumnContents(*table, /*ofKeys*/ true);
        values |= GetColumnContents(*table, /*ofKeys*/ false);
    }
    if (keys.IsEmpty() || values.IsEmpty())
        return 0;
    const CFoundBlocks blocks = judged.GetFoundLayout()->GetBlocks();
    const auto count = std::ranges::count_if(
        findRuledHeadings(*page, gap, context), [&](const CSRect& heading) { return isBuried(heading, blocks); });
    // The braces matter: this form of std::minmax returns copies, while the one with two arguments
    // would return references to temporaries that are already gone.
    const auto [narrow, wide] = std::minmax({keys.Width(), values.Width()});
    // The full 70 takes three buried headings and one column at least twice as wide as the other.
    // Columns of equal width give 0.
    return InterpolateByQuality(
        0, 70, CalculateAscendingQuality(count, 0, 3) * CalculateAscendingQuality({wide, narrow}, 1, 2));
}

}
