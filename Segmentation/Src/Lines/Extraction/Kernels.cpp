/*
 * Finds the rows in which lines of text run, as the kernels from which candidates are seeded. Only
 * words that are likely text go to the extractor, and for source text huge initials are removed
 * first. For a whole area the kernels are then cut at the excluded strips, and words that reach
 * across the gap between two neighbours are marked as tall. For a single line the kernel is used
 * as it comes, without either step.
 */
#include "Lines/Extraction/Phases.h"

#include "Lines/LineKernelsExtractor.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/Characters.h"

#include <ranges>

namespace Velmora::LinesExtraction {

namespace {

constexpr int minSureTextQuality = 491;
constexpr int minLikelyTextQuality = 307; // enough for what is unlikely to be punctuation
constexpr int maxUnlikelyPunctuationQuality = 512;
constexpr int maxInitialLength = 2; // characters
const Vtl::rational minTallOverlapInPoints(3, 2);

// A text quality of 400 is enough with a punctuation quality of 500, but not with 600. From 491 on
// the punctuation quality doesn't matter.
bool isLikelyText(const CWordFragment& word)
{
    return word.TextQuality >= minSureTextQuality ||
           (word.TextQuality >= minLikelyTextQuality && word.PunctuationQuality <= maxUnlikelyPunctuationQuality);
}

bool isShortSourceText(const CWordFragment& word)
{
    // Words without XInfo get -1, which must be tested apart, as it would pass for a short length.
    const int length = word.XInfo ? CountSourceCharacters(*word.XInfo) : -1;
    return length != -1 && length <= maxInitialLength;
}

// A huge initial would make one kernel of the lines beside it. Whatever has usual text in it is no initial.
void removeInitials(const CRun& run, CWords& words)
{
    Vtl::CArray<int> heights;
    for (const CWordFragment* word : words) {
        if (word->HasKernel())
            heights.Add(word->GetKernelHeight());
    }
    // A median needs at least one height, and without kernels there is no usual size to compare
    // with.
    if (heights.empty())
        return;
    const int median = GetMedian(std::move(heights));
    // With a median of 20, a word of one or two characters goes if its kernel is 50 or higher. It
    // stays if a word with a kernel lower than 30 shares more than half of that word's height with
    // it in columns.
    std::erase_if(words, [&](const CWordFragment* word) {
        const auto isUsualTextInside = [&](const CWordFragment* other) {
            return other->HasKernel() && other->GetKernelHeight() < 3 * median / 2 &&
                   GetHorzOverlap(word->GetRect(), other->GetRect()) > other->GetRect().Height() / 2;
        };
        return word->GetKernelHeight() >= 5 * median / 2 && isShortSourceText(*word) &&
               std::ranges::none_of(run.FindWords(word->GetRect()), isUsualTextInside);
    });
}

CWords collectKernelWords(const CRun& run)
{
    CWords words;
    for (const CWordPtr& word : run.Words) {
        if (isLikelyText(*word))
            words.Add(word);
    }
    if (run.IsSourceText)
        removeInitials(run, words);
    return words;
}

// One row in a strip is cut off; a kernel with more of them comes back empty.
CSInterval clipKernel(CSInterval kernel, const CIntervals& excludedStrips)
{
    for (const CSInterval strip : excludedStrips | std::views::reverse) {
        if (!Intersects(kernel, strip))
            continue;
        // Ends are exclusive: a kernel from 10 to 50 and a strip from 49 share one row, and the
        // kernel then ends at 49. With a strip from 48 two rows are shared, and the kernel is
        // given up.
        if (kernel.end == strip.start + 1)
            kernel.end = strip.start;
        if (kernel.start == strip.end - 1)
            kernel.start = strip.end;
        if (kernel.IsEmpty() || Intersects(kernel, strip))
            return {};
    }
    return kernel;
}

void markTallWords(const CRun& run)
{
    const int minOverlap = PointsToPixelsRational(minTallOverlapInPoints, run.Content.GetResolution());
    for (int i = 1; i < run.Kernels.Size(); ++i) {
        const int gapTop = run.Kernels[i - 1].end, gapBottom = run.Kernels[i].start;
        CWords words;
        run.GetWordsMap().GetObjectsInHorzStrip(gapTop, gapBottom, words);
        for (const CWordFragment* word : words) {
            const CSRect rect = run.IsSourceText && word->HasKernel() ? word->GetKernelRect() : word->GetRect();
            // The word must pass both edges of the gap by more than 1.5 points, about 6 pixels at
            // 300 dpi, so that slight contact with a neighbouring kernel doesn't count.
            if (rect.top < gapTop - minOverlap && rect.bottom > gapBottom + minOverlap)
                word->Mark |= WM_Tall;
        }
    }
}

}

void FindKernels(CRun& run)
{
    const CWords words = collectKernelWords(run);
    const CLineKernelsExtractor extractor(run.Page, run.Options.IsInverted, run.Bounds, words);
    for (const CLineKernel& kernel : extractor.GetLineKernels())
        run.Kernels.Add(clipKernel({kernel.Top, kernel.Bottom}, run.Options.ExcludedStrips));
    // Must come before the marking, which takes each pair of neighbours in the list as the edges
    // of a gap.
    DeleteEmptyIntervals(run.Kernels);
    markTallWords(run);
}

void FindSingleKernel(CRun& run)
{
    const CWords words = collectKernelWords(run);
    const CLineKernelsExtractor extractor(run.Page, run.Options.IsInverted, run.Bounds, words);
    if (const auto kernel = extractor.GetSingleLineKernel())
        run.Kernels.Add({kernel->Top, kernel->Bottom});
}

}
