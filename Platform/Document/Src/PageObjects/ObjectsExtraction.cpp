// Measures of lines and what else is asked of the extraction. How lines are built stands in Lines.cpp.

#include "Platform/Document/ObjectsExtraction.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"
#include "Platform/Vantle/Registry.h"

#include <utility>

namespace Velmora {

using namespace PageObjects;

static const Vtl::CClassRegistrar<IObjectsExtraction> registrar(u"Velmora.ObjectsExtraction");

// -1: no values.
static int findMedian(std::vector<int>& values)
{
    if (values.empty())
        return -1;
    std::ranges::nth_element(values, values.begin() + values.size() / 2);
    return values[values.size() / 2];
}

static CLines getLines(const CLineFragments& fragments)
{
    return CLines(fragments.begin(), fragments.end());
}

int IObjectsExtraction::EstimateTextHeight(const CLines& lines) const
{
    std::vector<std::pair<int, int>> heights; // with the lengths of the lines
    long long all = 0;
    for (const CLineFragment* const line : lines) {
        if (line->GetTextQuality() < 256)
            continue;
        // On a skewed page a line is much higher than its words.
        int height = 0;
        for (const auto& word : line->GetWordFragments())
            if (!IsMark(*word))
                height = std::max(height, ReadingRect(*word).Height());
        heights.emplace_back(height, ReadingRect(*line).Width());
        all += heights.back().second;
    }
    std::ranges::sort(heights);
    long long sum = 0;
    for (const auto& [height, length] : heights)
        if (2 * (sum += length) >= all)
            return height;
    return -1;
}

int IObjectsExtraction::EstimateTextHeight(const CWords& words) const
{
    return EstimateTextHeight(getLines(*BuildLines(words, {})));
}

int IObjectsExtraction::EstimateLineSpacing(const CLines& lines, int textHeight) const
{
    struct CPlace {
        int Base, Left, Right;
    };
    std::vector<int> spacings;
    for (const bool isVertical : {false, true}) {
        std::vector<CPlace> places;
        for (const CLineFragment* const line : lines) {
            const CSRect rect = ReadingRect(*line);
            if (line->IsVertical == isVertical && line->HasKernel())
                places.push_back({line->KernelEnd, rect.left, rect.right});
        }
        std::ranges::sort(places, {}, &CPlace::Base);
        for (auto upper = places.begin(); upper != places.end(); ++upper) {
            const auto lower = std::find_if(upper + 1, places.end(), [&](const CPlace& place) {
                const int common = std::min(upper->Right, place.Right) - std::max(upper->Left, place.Left);
                const int shorter = std::min(upper->Right - upper->Left, place.Right - place.Left);
                return place.Base > upper->Base + 4 * textHeight || (place.Base > upper->Base && 2 * common >= shorter);
            });
            if (lower != places.end() && lower->Base <= upper->Base + 4 * textHeight)
                spacings.push_back(lower->Base - upper->Base);
        }
    }
    return findMedian(spacings);
}

int IObjectsExtraction::EstimateLineSpacing(const CWords& words, int textHeight) const
{
    return EstimateLineSpacing(getLines(*BuildLines(words, {})), textHeight);
}

int IObjectsExtraction::EstimateWordSpacing(const CWords& words, const CObstacles& obstacles, int) const
{
    std::vector<int> gaps;
    for (const auto& line : *BuildLines(words, obstacles)) {
        int end = INT16_MAX;
        for (const auto& word : line->GetWordFragments()) {
            const CSRect rect = ReadingRect(*word);
            if (rect.left > end)
                gaps.push_back(rect.left - end);
            end = rect.right;
        }
    }
    return findMedian(gaps);
}

Vtl::CPtr<CWhiteSeparators> IObjectsExtraction::FindWhiteSeparators(
    const CLines& lines, const Vtl::rational& minHeight) const
{
    return PageObjects::FindWhiteSeparators(lines, {}, EstimateTextHeight(lines), minHeight, false);
}

}
