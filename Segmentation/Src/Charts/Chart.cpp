/*
 * Lets a chart grow, merge with another and take its final texts. Added objects and lines widen
 * the rectangle; the text blocks stay sorted by all sides, which the search for a line's place
 * relies on; and each change of the texts here resets the cached text height. Once SetTextBlocks
 * has completed the chart, further lines and merging are refused and FinishObjects becomes
 * possible.
 */
#include "Charts/Chart.h"

#include "Platform/Tools/SelfRegister.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode chartIds;

CChart::CChart() : id(chartIds.GenerateId()) {}

int CChart::GetTextHeight() const
{
    if (textHeight == -1 && !textBlocks.empty()) {
        Vtl::CArray<CWeightedValue> heights;
        // Each block's line height weighs as much as the block is long, so one long line outweighs
        // a short label.
        for (const auto& block : textBlocks)
            heights.Add({block->GetLineHeight(), GetExtentAlong(block->GetRect(), block->IsVertical()).Length()});
        textHeight = GetWeightedMedian(std::move(heights));
    }
    return textHeight;
}

bool CChart::AddLine(const Vtl::CPtr<const CLineFragment>& line)
{
    Vtl::CheckInternal(!isCompleted);
    const auto [first, last] = std::ranges::equal_range(
        textBlocks, line->GetRect(), ByAllSides, [](const auto& block) { return block->GetRect(); });
    // The place is checked first, so a line whose rectangle is taken doesn't get into textLines.
    if (first != last || !textLines.Add(line))
        return false;
    Vtl::CPtrOwner<CAdditionalTextBlock> block(
        new CAdditionalTextBlock(line->GetRect(), line->IsInverted, line->IsVertical));
    block->AddLine(line);
    textBlocks.insert(last, std::move(block));
    grow(line->GetRect());
    textHeight = -1;
    return true;
}

bool CChart::AddTextLine(const Vtl::CPtr<const CWordFragment>& word)
{
    return AddLine(new CLineFragment(word));
}

// The chart's rectangle isn't changed, even if the new blocks reach beyond it.
void CChart::SetTextBlocks(CAdditionalTextBlocks blocks)
{
    Vtl::CheckInternal(!isCompleted);
    textLines.DeleteAll();
    for (const auto& block : blocks) {
        for (const auto& line : block->GetLines())
            textLines.Add(line);
    }
    textBlocks = std::move(blocks);
    textHeight = -1;
    isCompleted = true;
}

void CChart::Merge(CChart& other)
{
    Vtl::CheckInternal(!isCompleted && GetType() == other.GetType());
    grow(other.GetRect());
    // The old ratings hold for neither chart any more, so the merged one must be rated anew.
    quality = other.quality = CQuality::UndefinedQuality;

    const auto takeObjects = [](auto& target, auto& source) {
        for (const auto* object : source)
            target.Add(object);
        source.DeleteAll();
    };
    [&]<std::size_t... i>(std::index_sequence<i...>)
    {
        (takeObjects(std::get<i>(objects), std::get<i>(other.objects)), ...);
    }
    (std::make_index_sequence<std::tuple_size_v<decltype(objects)>>());

    for (auto& block : other.textBlocks) {
        for (const auto& line : block->GetLines())
            textLines.Add(line);
        textBlocks.push_back(std::move(block));
    }
    other.textBlocks.DeleteAll();
    Vtl::QuickSort(textBlocks, ByAllSides);
    // Of two in one place the later one stays.
    const auto doubles = std::unique(textBlocks.rbegin(), textBlocks.rend(),
        [](const auto& a, const auto& b) { return a->GetRect() == b->GetRect(); });
    // The reversed pass moves what stays to the end and leaves the surplus in front: of A, A, B
    // the first place is erased.
    textBlocks.erase(textBlocks.begin(), doubles.base());
    textHeight = other.textHeight = -1;

    MergeSpecificData(other);
}

void CChart::FinishObjects()
{
    Vtl::CheckInternal(isCompleted);
    RemoveObjectsIf<CWordFragment>([&](const CWordFragment* word) {
        // The rectangle of a block with a region may also hold words outside that region; these
        // stay in the chart.
        return std::ranges::any_of(textBlocks, [&](const auto& block) {
            return Contains(block->GetRect(), word->GetRect()) &&
                   (!block->HasRegion() || RegionContains(*block->GetRegion(), *word));
        });
    });
}

void CChart::SetXPictures(bool coverMost, const Vtl::CHashTable<AuxInfo::IDocumentImage*>& pictures)
{
    isXPictureChart = coverMost;
    xPictures = pictures;
}

}
