/*
 * Reduces sets of lines to single usual values. The medians gather one number per line or per pair
 * of neighbours and leave the rest to the statistics helpers; where nothing was gathered, a
 * fallback is returned, so no median is taken of an empty array.
 */
#include "Lines/LineMeasures.h"

#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

void SortLinesByBottom(CLineObjects& lines)
{
    Vtl::QuickSort(lines, [](const auto& a, const auto& b) { return a->GetBottom() < b->GetBottom(); });
}

int GetMedianLineHeight(std::span<const Vtl::CPtr<CLineDocumentModelObject>> lines)
{
    Vtl::CArray<int> heights;
    heights.reserve(lines.size());
    for (const auto& line : lines)
        heights.Add(line->GetHeight());
    return heights.empty() ? -1 : GetMedian(std::move(heights));
}

int GetTypicalLineHeight(const CLineObjects& lines, int resolution)
{
    constexpr int heightWithoutLinesInPoints = 6;
    Vtl::CArray<CWeightedValue> heights;
    // A quality value of 512 gives the weight 3, a value of 0 still gives 1. The added 1 keeps the
    // weights from summing to 0 when all lines are poor.
    for (const auto& line : lines)
        heights.Add({line->GetHeight(), static_cast<int>(Vtl::RoundDiv(line->GetQuality().Value(), 256)) + 1});
    return heights.empty() ? PointsToPixels(heightWithoutLinesInPoints, resolution)
                           : GetWeightedMedian(std::move(heights));
}

int GetMedianInterlineDistance(const CLineObjects& lines)
{
    Vtl::CArray<int> distances;
    distances.Reserve(lines.Size() - 1);
    for (int i = 1; i < lines.Size(); ++i)
        distances.Add(lines[i - 1]->GetInterlineDistance(*lines[i]));
    return distances.empty() ? -1 : GetMedian(std::move(distances));
}

CTextRectInfo DescribeLine(const CLineDocumentModelObject& line)
{
    return {line.GetRect(), line.GetTop(), line.GetBottom(), line.GetFragments()};
}

}
