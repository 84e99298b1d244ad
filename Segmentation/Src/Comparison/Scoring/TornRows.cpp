#include "Comparison/Scoring/TornRows.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

struct CTextRow {
    int Baseline = 0;
    Vtl::CArray<CSInterval> Words = {}; // their columns
};
using CTextRows = Vtl::CArray<CTextRow>;

}

// From top to bottom. Small signs above or below a line belong to it.
static CTextRows findRows(const CPageContent& page, const CSRect& rect, int lineHeight)
{
    Vtl::CArray<const CWordFragment*> words;
    for (const CWordFragment* const word : CollectObjectsInRect(*page.WordFragments, rect))
        if (word->HasKernel())
            words.Add(word);
    std::ranges::sort(words, {}, &CWordFragment::KernelEnd);
    CTextRows rows;
    for (auto first = words.begin(), last = first; first != words.end(); first = last) {
        last = std::find_if(first, words.end(),
            [&](const CWordFragment* word) { return word->KernelEnd - (*first)->KernelEnd > lineHeight / 3; });
        CTextRow row{.Baseline = first[(last - first) / 2]->KernelEnd};
        for (const CWordFragment* const word : std::ranges::subrange(first, last))
            row.Words.Add(GetColumns(word->GetRect()));
        rows.Add(row);
    }
    return rows;
}

// A column of the table reaches no further up or down than the others.
static int countTornRows(const CPageContent& page, const CSRect& table, const CSRect& text)
{
    constexpr int minRows = 4;
    const int lineHeight = PointsToPixels(12, page.GetResolution()), tolerance = lineHeight / 8;
    if (Intersects(GetColumns(table), GetColumns(text)) ||
        !Contains(GetRows(Inflated(table, 0, lineHeight)), GetRows(text)) || 2 * text.Height() < table.Height())
        return 0;
    CTextRows fewer = findRows(page, text, lineHeight), more = findRows(page, table, lineHeight);
    if (fewer.size() > more.size()) // the other columns have empty cells
        std::swap(fewer, more);
    const int level = static_cast<int>(std::ranges::count_if(fewer, [&](const CTextRow& row) {
        return std::ranges::any_of(
            more, [&](const CTextRow& other) { return std::abs(other.Baseline - row.Baseline) <= tolerance; });
    }));
    return level >= minRows && 5 * level >= 4 * std::ssize(fewer) ? level : 0;
}

// The words of figures end below each other, those of running text don't. Some words may have fallen apart.
static bool holdsFigures(const CPageContent& page, const CSRect& column)
{
    constexpr int nearRows = 2; // a heading may stand between two rows, or a figure with another unit
    const int lineHeight = PointsToPixels(12, page.GetResolution()), tolerance = lineHeight / 6;
    const int maxWidth = 6 * lineHeight; // a line of Chinese or Thai is a single word
    const CTextRows rows = findRows(page, column, lineHeight);
    const auto endsLike = [=](const CTextRow& row, const CTextRow& other) {
        return std::ranges::all_of(row.Words, [&](const CSInterval& word) {
            return word.Length() <= maxWidth && std::ranges::any_of(other.Words, [&](const CSInterval& otherWord) {
                return std::abs(otherWord.end - word.end) <= tolerance;
            });
        });
    };
    const auto isAligned = [&](const CTextRow& row) {
        return std::ranges::any_of(rows, [&](const CTextRow& other) {
            const auto distance = std::abs(&other - &row);
            return 0 < distance && distance <= nearRows && (endsLike(row, other) || endsLike(other, row));
        });
    };
    return 5 * std::ranges::count_if(rows, isAligned) >= 4 * std::ssize(rows);
}

// The entries of a form or a list of words take a line each, evenly spaced. The lines of a text are closer, or mostly
// full.
static bool holdsEntries(const CPageContent& page, const CSRect& column)
{
    constexpr int minRows = 8; // addresses have fewer
    const CTextRows rows = findRows(page, column, PointsToPixels(12, page.GetResolution()));
    if (rows.Size() < minRows)
        return false;
    Vtl::CArray<int> steps, heights, ends;
    for (int i = 1; i < rows.Size(); ++i)
        steps.Add(rows[i].Baseline - rows[i - 1].Baseline);
    for (const CWordFragment* const word : CollectObjectsInRect(*page.WordFragments, column))
        heights.Add(word->GetRect().Height());
    for (const CTextRow& row : rows)
        ends.Add(std::ranges::max(row.Words, {}, &CSInterval::end).end);
    const int step = GetMedian(steps), height = GetMedian(heights), end = std::ranges::max(ends);
    const auto isUsual = [=](int other) { return 8 * std::abs(other - step) <= step; };
    const auto isFull = [=](int other) { return other >= end - height; };
    return step >= 2 * height && 10 * std::ranges::count_if(steps, isUsual) >= 9 * std::ssize(steps) &&
           3 * std::ranges::count_if(ends, isFull) < 2 * std::ssize(ends);
}

// Texts side by side are columns of one table if their rows are level and the right one holds figures or entries.
static int countRowsOfTable(const CPageContent& page, const CSRect& left, const CSRect& right)
{
    const int count = left.right <= right.left ? countTornRows(page, left, right) : 0;
    return count > 0 && (holdsFigures(page, right) || holdsEntries(page, right)) ? count : 0;
}

// Headings among the rows may part the names, but not what stands beside them.
static CSRect findTextsOnLeft(const CFoundBlocks& blocks, const CSRect& text)
{
    CSRect texts;
    for (const auto& other : blocks) {
        const CSRect& rect = other->GetRect();
        if (other->GetType() == FBT_Text && rect.right <= text.left && GetVertOverlap(rect, text) > 0)
            texts |= rect & CSRect(rect.left, text.top, rect.right, text.bottom);
    }
    return texts;
}

static int countKeptRows(const CPageContent& page, const CFoundTableBlock& table)
{
    if (table.GetGrid().GetColumnsCount() != 2)
        return 0;
    CSRect left = table.GetRect(), right = left;
    left.right = right.left = table.GetGrid().Vertical[0]->GetPosition();
    return countRowsOfTable(page, left, right);
}

// A white strip may part the frame of one table. Tables side by side stand further apart, or have other rows.
static int countRowsOfHalves(const CFoundBlock& left, const CFoundBlock& right, int lineHeight)
{
    const int gap = right.GetRect().left - left.GetRect().right;
    if (gap < 0 || gap > lineHeight)
        return 0;
    const auto getBoundaries = [](const CFoundBlock& table) -> const CSplitPoints& {
        return static_cast<const CFoundTableBlock&>(table).GetGrid().Horizontal;
    };
    const auto areLevel = [=](const auto& a, const auto& b) {
        return std::abs(GetCenterY(a->GetRect()) - GetCenterY(b->GetRect())) <= lineHeight / 8;
    };
    const CSplitPoints &boundaries = getBoundaries(left), &others = getBoundaries(right);
    return std::ranges::equal(boundaries, others, areLevel) ? boundaries.Size() : 0;
}

void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    features.AddOnDemand("TornRows", [context, blocks] {
        const CPageContent& page = *context.PageObjects->GetContent();
        int count = 0;
        for (const auto& block : blocks) {
            const CSRect& rect = block->GetRect();
            if (block->GetType() == FBT_Text)
                count += countRowsOfTable(page, findTextsOnLeft(blocks, rect), rect);
            if (block->GetType() != FBT_Table)
                continue;
            for (const auto& other : blocks) {
                if (other->GetType() == FBT_Text)
                    count += countTornRows(page, rect, other->GetRect());
                else if (other->GetType() == FBT_Table)
                    count += countRowsOfHalves(*block, *other, PointsToPixels(12, page.GetResolution()));
            }
        }
        return count;
    });
    features.AddOnDemand("KeptRows", [context, blocks] {
        int count = 0;
        for (const auto& block : blocks) {
            if (block->GetType() == FBT_Table)
                count +=
                    countKeptRows(*context.PageObjects->GetContent(), static_cast<const CFoundTableBlock&>(*block));
        }
        return count;
    });
}

}
