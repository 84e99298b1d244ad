#include "Comparison/Scoring/TornRows.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The lines that words stand on, from top to bottom. Small signs above or below a line belong to it.
static Vtl::CArray<int> findBaselines(const CPageContent& page, const CSRect& rect, int lineHeight)
{
    Vtl::CArray<int> ends;
    for (const CWordFragment* const word : CollectObjectsInRect(*page.WordFragments, rect))
        if (word->HasKernel())
            ends.Add(word->KernelEnd);
    std::ranges::sort(ends);
    Vtl::CArray<int> baselines;
    for (auto first = ends.begin(), last = first; first != ends.end(); first = last) {
        last = std::find_if(first, ends.end(), [&](int end) { return end - *first > lineHeight / 3; });
        baselines.Add(first[(last - first) / 2]);
    }
    return baselines;
}

// A column of the table reaches no further up or down than the others.
static int countTornRows(const CPageContent& page, const CSRect& table, const CSRect& text)
{
    constexpr int minRows = 4;
    const int lineHeight = PointsToPixels(12, page.GetResolution()), tolerance = lineHeight / 8;
    if (Intersects(GetColumns(table), GetColumns(text)) ||
        !Contains(GetRows(Inflated(table, 0, lineHeight)), GetRows(text)) || 2 * text.Height() < table.Height())
        return 0;
    auto fewer = findBaselines(page, text, lineHeight), more = findBaselines(page, table, lineHeight);
    if (fewer.size() > more.size()) // the other columns have empty cells
        std::swap(fewer, more);
    const int level = static_cast<int>(std::ranges::count_if(fewer, [&](int line) {
        return std::ranges::any_of(more, [&](int other) { return std::abs(other - line) <= tolerance; });
    }));
    return level >= minRows && 5 * level >= 4 * std::ssize(fewer) ? level : 0;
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
        for (const auto& table : blocks) {
            for (const auto& other : blocks) {
                if (table->GetType() != FBT_Table)
                    continue;
                if (other->GetType() == FBT_Text)
                    count += countTornRows(page, table->GetRect(), other->GetRect());
                else if (other->GetType() == FBT_Table)
                    count += countRowsOfHalves(*table, *other, PointsToPixels(12, page.GetResolution()));
            }
        }
        return count;
    });
}

}
