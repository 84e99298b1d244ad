// Measures of lines and what else is asked of the extraction. How lines are built stands in Lines.cpp.

#include "Platform/Document/ObjectsExtraction.h"

#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/TextWords.h"
#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"
#include "Platform/Vantle/Registry.h"

#include <utility>

namespace Velmora {

using namespace PageObjects;

// Implements the measures of text and the making of word fragments that IObjectsExtraction offers.
// Heights and spacings can be asked for ready lines or for loose words; the latter are first put
// into lines by BuildLines and then measured in the same way. The measures are medians, so a few
// odd lines or gaps hardly move them. CreateWordFragment makes one fragment of all the ink in an
// image, and SplitWordFragment divides a fragment into words by its components. The methods keep
// no state between calls.
static const Vtl::CClassRegistrar<IObjectsExtraction> registrar(u"Velmora.ObjectsExtraction");

// The fragments passed in are temporaries of the callers' statements and so last until the measure
// is taken.
static CLines getLines(const CLineFragments& fragments)
{
    return CLines(fragments.begin(), fragments.end());
}

// Finds the median height, where each line weighs as much as it is wide, so that long lines of
// body text outweigh short headings. The result is -1 if no line has the quality asked for.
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
        // A line that has nothing but marks comes in with a height of 0 and still adds its length.
        heights.emplace_back(height, ReadingRect(*line).Width());
        all += heights.back().second;
    }
    std::ranges::sort(heights);
    long long sum = 0;
    // The heights rise, and the first at which half of the whole length is reached is taken. For
    // heights 10, 12 and 30 with lengths 100, 300 and 50, the sum is 400 of 450 at the second,
    // which gives 12.
    for (const auto& [height, length] : heights)
        if (2 * (sum += length) >= all)
            return height;
    return -1;
}

int IObjectsExtraction::EstimateTextHeight(const CWords& words) const
{
    return EstimateTextHeight(getLines(*BuildLines(words, {})));
}

// For each line the nearest one below it is sought that shares at least half the width of the
// shorter of the two, so lines of another column don't count. The median of these distances is the
// spacing.
int IObjectsExtraction::EstimateLineSpacing(const CLines& lines, int textHeight) const
{
    struct CPlace {
        int Base, Left, Right;
    };
    std::vector<int> spacings;
    // Horizontal and vertical lines are never compared, as their bases are measured along
    // different axes.
    for (const bool isVertical : {false, true}) {
        std::vector<CPlace> places;
        for (const CLineFragment* const line : lines) {
            const CSRect rect = ReadingRect(*line);
            if (line->IsVertical == isVertical && line->HasKernel())
                places.push_back({line->KernelEnd, rect.left, rect.right});
        }
        // The search below relies on this order: the first match is the nearest, and nothing after
        // a line that is too far away can be closer.
        std::ranges::sort(places, {}, &CPlace::Base);
        for (auto upper = places.begin(); upper != places.end(); ++upper) {
            const auto lower = std::find_if(upper + 1, places.end(), [&](const CPlace& place) {
                const int common = std::min(upper->Right, place.Right) - std::max(upper->Left, place.Left);
                const int shorter = std::min(upper->Right - upper->Left, place.Right - place.Left);
                // Also stops at the first line more than four text heights away, which is then not
                // counted. With a height of 10 and a base of 100, one at 112 gives 12, while one
                // at 150 ends the search. Lines on the same base are passed over.
                return place.Base > upper->Base + 4 * textHeight || (place.Base > upper->Base && 2 * common >= shorter);
            });
            if (lower != places.end() && lower->Base <= upper->Base + 4 * textHeight)
                spacings.push_back(lower->Base - upper->Base);
        }
    }
    return FindMedian(spacings);
}

int IObjectsExtraction::EstimateLineSpacing(const CWords& words, int textHeight) const
{
    return EstimateLineSpacing(getLines(*BuildLines(words, {})), textHeight);
}

int IObjectsExtraction::EstimateWordSpacing(const CLines& lines) const
{
    std::vector<int> gaps;
    for (const CLineFragment* const line : lines) {
        // Lies beyond the words, so the first one of a line leaves no gap before it. Words that
        // touch or overlap leave none either.
        int end = INT16_MAX;
        for (const auto& word : line->GetWordFragments()) {
            const CSRect rect = ReadingRect(*word);
            if (rect.left > end)
                gaps.push_back(rect.left - end);
            end = rect.right;
        }
    }
    return FindMedian(gaps);
}

int IObjectsExtraction::EstimateWordSpacing(const CWords& words, const CObstacles& obstacles, int) const
{
    // The obstacles matter only for how the words are put into lines.
    return EstimateWordSpacing(getLines(*BuildLines(words, obstacles)));
}

Vtl::CPtr<CWhiteSeparators> IObjectsExtraction::FindWhiteSeparators(
    const CLines& lines, const Vtl::rational& minHeight) const
{
    // Without the qualifier the name would mean this method, which hides the free function.
    return PageObjects::FindWhiteSeparators(lines, {}, EstimateTextHeight(lines), minHeight, false);
}

// All components of the image go into one fragment, whose place is given in the coordinates of the
// origin. The result is null if the image has none.
Vtl::CPtr<CWordFragment> IObjectsExtraction::CreateWordFragment(
    const Vtl::CPtr<Image::IImage>& image, CSPoint origin) const
{
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    CSRect rect;
    for (const auto& component : CreateComponents(*image)) {
        const CSRect& place = component->GetRect();
        // Must come before the rectangle is joined and the component added, so that both have the
        // moved place. With an origin of 100, a component from 3 to 8 lies from 103 to 108.
        component->SetRect(
            CSRect(place.left + origin.x, place.top + origin.y, place.right + origin.x, place.bottom + origin.y));
        rect |= component->GetRect();
        info->Add(component);
    }
    if (info->Components.empty())
        return nullptr;

    const Vtl::CPtr<CWordFragment> fragment(new CWordFragment(rect));
    fragment->RasterInfo = info;
    int start = -1, end = -1;
    const bool hasLetters = CalculateKernel(info->Components, false, start, end);
    fragment->KernelStart = static_cast<short>(start);
    fragment->KernelEnd = static_cast<short>(end);
    fragment->TextQuality = hasLetters ? CQuality::BestQuality : CQuality::WorstQuality;
    fragment->PunctuationQuality = CQuality::WorstQuality;
    return fragment;
}

// Without components there is nothing to divide by, and a copy of the whole fragment is added.
// Otherwise each word gets the components between two ends.
void IObjectsExtraction::SplitWordFragment(const CWordFragment& fragment, CWordFragments& words) const
{
    if (!fragment.RasterInfo) {
        words.Add(new CWordFragment(fragment));
        return;
    }
    const auto readingRect = [&](const Vtl::CPtr<const CRasterComponent>& component) {
        // Vertical text is turned so that left and right run along the line, and the same steps
        // serve both directions.
        return fragment.IsVertical ? Transpose(component->GetRect()) : component->GetRect();
    };
    // A copy is sorted, as the fragment itself must stay as it is. The places are gathered in the
    // same order, so an index into them also fits the components.
    auto components = fragment.RasterInfo->Components;
    std::ranges::stable_sort(components, {}, [&](const auto& component) { return readingRect(component).left; });
    const CSRect kernel = fragment.CalculateRoughKernelRect();
    const int letterHeight = fragment.IsVertical ? kernel.Width() : kernel.Height();
    std::vector<CSInterval> places;
    int touchingCount = 0;
    for (const auto& component : components) {
        const CSRect rect = readingRect(component);
        places.emplace_back(rect.left, rect.right);
        touchingCount += CountTouchingLetters(places.back(), rect.Height(),
            fragment.IsVertical ? component->VertRuns : component->HorzRuns, letterHeight);
    }

    int next = 0;
    // Each end is the index after the last component of a word, and next goes on from there. With
    // ends of 3 and 7, the words take the components 0 to 2 and 3 to 6.
    for (const int end : FindWordEnds(places, letterHeight, touchingCount)) {
        // The copy hands down direction, kernel and qualities. Rectangle, region and components
        // belong to the whole fragment and are replaced below.
        const Vtl::CPtr<CWordFragment> word(new CWordFragment(fragment));
        const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
        CSRect rect;
        for (; next < end; ++next) {
            info->Add(components[next]);
            rect |= components[next]->GetRect();
        }
        word->SetRect(rect);
        word->OwnRegion = nullptr;
        word->RasterInfo = info;
        words.Add(word);
    }
}

}
