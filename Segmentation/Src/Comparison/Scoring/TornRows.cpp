#include "Comparison/Scoring/TornRows.h"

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

void AddTornRows(const CDocumentModelContext& context, const CFoundBlocks& blocks, CScoringFeatures& features)
{
    features.AddOnDemand("TornRows", [context, blocks] {
        int count = 0;
        for (const auto& table : blocks) {
            for (const auto& text : blocks) {
                if (table->GetType() == FBT_Table && text->GetType() == FBT_Text)
                    count += countTornRows(*context.PageObjects->GetContent(), table->GetRect(), text->GetRect());
            }
        }
        return count;
    });
}

}
