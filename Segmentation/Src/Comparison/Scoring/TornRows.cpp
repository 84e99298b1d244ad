#include "Comparison/Scoring/TornRows.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

class CTornRowsCounter {
public:
    explicit CTornRowsCounter(const CPageContent& page)
        : page(page), lineHeight(PointsToPixels(12, page.GetResolution()))
    {
    }

    int Count(const CFoundBlocks& blocks) const;
    int CountKept(const CFoundBlocks& blocks) const;

private:
    int countBesideTable(const CSRect& table, const CSRect& text) const;
    int countBetweenTexts(const CSRect& left, const CSRect& right) const;
    int countLevelLines(const Vtl::CArray<int>& lines, const Vtl::CArray<int>& others) const;
    Vtl::CArray<int> findBaselines(const CSRect& rect) const;

    const CPageContent& page;
    const int lineHeight;
};

int CTornRowsCounter::Count(const CFoundBlocks& blocks) const
{
    int count = 0;
    for (const auto& text : blocks) {
        if (text->GetType() != FBT_Text)
            continue;
        for (const auto& other : blocks) {
            if (other->GetType() == FBT_Table)
                count += countBesideTable(other->GetRect(), text->GetRect());
            else if (other->GetType() == FBT_Text)
                count += countBetweenTexts(text->GetRect(), other->GetRect());
        }
    }
    return count;
}

int CTornRowsCounter::CountKept(const CFoundBlocks& blocks) const
{
    int count = 0;
    for (const auto& block : blocks) {
        if (block->GetType() != FBT_Table)
            continue;
        const auto& table = static_cast<const CFoundTableBlock&>(*block);
        if (table.GetGrid().GetColumnsCount() != 2)
            continue;
        CSRect texts[2];
        for (const CFoundTableCell& cell : table.GetCells()) {
            if (cell.GetColumns().Length() == 1)
                texts[cell.GetColumns().start] |= cell.TextRect;
        }
        count += countBetweenTexts(texts[0], texts[1]);
    }
    return count;
}

// A column of the table reaches no further up or down than the others.
int CTornRowsCounter::countBesideTable(const CSRect& table, const CSRect& text) const
{
    constexpr int minRows = 4;
    if (Intersects(GetColumns(table), GetColumns(text)) ||
        !Contains(GetRows(Inflated(table, 0, lineHeight)), GetRows(text)) || 2 * text.Height() < table.Height())
        return 0;
    auto fewer = findBaselines(text), more = findBaselines(table);
    if (fewer.size() > more.size()) // the other columns have empty cells
        std::swap(fewer, more);
    const int level = countLevelLines(fewer, more);
    return level >= minRows && 5 * level >= 4 * std::ssize(fewer) ? level : 0;
}

// Columns of running text stand closer. Two addresses may have a wide gap between them, too, but few lines.
int CTornRowsCounter::countBetweenTexts(const CSRect& left, const CSRect& right) const
{
    constexpr int minRows = 8, minGap = 4; // the latter in lines
    if (right.left - left.right < minGap * lineHeight || std::abs(left.top - right.top) > lineHeight ||
        std::abs(left.bottom - right.bottom) > lineHeight)
        return 0;
    const auto lines = findBaselines(left), others = findBaselines(right);
    const int level = countLevelLines(lines, others);
    return level >= minRows && 10 * level >= 9 * std::ssize(lines) && 10 * level >= 9 * std::ssize(others) ? level : 0;
}

int CTornRowsCounter::countLevelLines(const Vtl::CArray<int>& lines, const Vtl::CArray<int>& others) const
{
    const int tolerance = lineHeight / 8;
    return static_cast<int>(std::ranges::count_if(lines, [&](int line) {
        return std::ranges::any_of(others, [&](int other) { return std::abs(other - line) <= tolerance; });
    }));
}

// From top to bottom. Small signs above or below a line belong to it.
Vtl::CArray<int> CTornRowsCounter::findBaselines(const CSRect& rect) const
{
    Vtl::CArray<int> levels, baselines;
    for (const CWordFragment* const word : CollectObjectsInRect(*page.WordFragments, rect))
        if (word->HasKernel())
            levels.push_back(word->KernelEnd);
    std::ranges::sort(levels);
    for (auto first = levels.begin(), last = first; first != levels.end(); first = last) {
        last = std::find_if(first, levels.end(), [&](int level) { return level - *first > lineHeight / 3; });
        baselines.push_back(first[(last - first) / 2]);
    }
    return baselines;
}

}

void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    features.AddOnDemand("TornRows",
        [page = context.PageObjects->GetContent(), blocks] { return CTornRowsCounter(*page).Count(blocks); });
    features.AddOnDemand("KeptRows",
        [page = context.PageObjects->GetContent(), blocks] { return CTornRowsCounter(*page).CountKept(blocks); });
}

}
