// The black runs of the words, counted row by row, peak where the small letters of a line stand. That profile is cut
// into lines, parts of one line are merged, and what is no line of its own is removed. This may cost a true line, a
// short one between long ones for instance. So the kernels of the words are laid over the rows as well, and where they
// show a line that is missing, it is taken back as it was first cut.

#include "Lines/LineKernelsExtractor.h"

#include "Lines/Kernels/LinesMerging.h"
#include "Lines/Kernels/SpuriousLines.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

namespace {

using namespace Kernels;

// One in so many parts of the widest row of word kernels: up to this a row parts two lines, below this it is a margin.
constexpr int partsOfGapRow = 10, partsOfMarginRow = 5;

// Those that begin above bottom and end below top.
std::span<const CProfileLine> findLines(const CProfileLines& lines, int top, int bottom)
{
    const auto first = std::ranges::upper_bound(lines, top, {}, &CLineKernel::Bottom);
    return {first, std::ranges::lower_bound(first, lines.end(), bottom, {}, &CLineKernel::Top)};
}

std::span<const CProfileLine> findTouchingLines(const CProfileLines& lines, const CLineKernel& kernel)
{
    return findLines(lines, kernel.Top - 1, kernel.Bottom + 1);
}

// The first-cut lines that kernels of words show clear of all kept ones, if line and kernel match one to one.
Vtl::CArray<CLineKernel> findLostLines(const CProfiledArea& area, const CProfileLines& firstCut,
    const CProfileLines& kept, const Vtl::CArray<CLineKernel>& coverageKernels)
{
    const auto liesInKeptLine = [&](const CWordFragment* word) {
        return !findLines(kept, word->GetRect().top, word->GetRect().bottom).empty();
    };
    Vtl::CArray<int> votes(firstCut.Size());
    for (const CLineKernel& kernel : coverageKernels) {
        if (!findTouchingLines(kept, kernel).empty() ||
            std::ranges::any_of(area.FindWords(kernel.Top, kernel.Bottom), liesInKeptLine))
            continue;
        if (const auto matches = findTouchingLines(firstCut, kernel); matches.size() == 1)
            ++votes[static_cast<int>(matches.data() - firstCut.data())];
    }
    Vtl::CArray<CLineKernel> lost;
    for (int i = 0; i < firstCut.Size(); ++i)
        if (votes[i] == 1)
            lost.Add(firstCut[i]);
    return lost;
}

}

CLineKernelsExtractor::CLineKernelsExtractor(const Corvaine::IPageObjects& page, bool isInverted, const CSRect& area,
    const Vtl::CArray<const CWordFragment*>& words)
    : page(page),
      isInverted(isInverted),
      area(area),
      words(words),
      hasInk(std::ranges::any_of(words, [](const CWordFragment* word) { return word->RasterInfo != nullptr; }))
{
}

Vtl::CArray<CLineKernel> CLineKernelsExtractor::GetLineKernels() const
{
    if (area.IsEmpty())
        return {};
    if (!hasInk)
        return findCoverageKernels();

    const CProfiledArea profiled(page, isInverted, area, words);
    const CProfileLines firstCut = CutProfileLines(profiled);
    const CProfileLines kept = RemoveSpuriousLines(profiled, MergeLines(profiled, firstCut));
    Vtl::CArray<CLineKernel> kernels(kept.begin(), kept.end());
    if (kept.Size() < firstCut.Size()) {
        kernels.AppendArray(findLostLines(profiled, firstCut, kept, findCoverageKernels()));
        std::ranges::sort(kernels, {}, &CLineKernel::Bottom);
    }
    return kernels;
}

std::optional<CLineKernel> CLineKernelsExtractor::GetSingleLineKernel() const
{
    if (area.IsEmpty())
        return std::nullopt;
    const Vtl::CArray<CLineKernel> ofWords = findCoverageKernels();
    const bool doWordsAgree = ofWords.Size() == 1;
    if (!hasInk)
        return doWordsAgree ? std::optional(ofWords[0]) : std::nullopt;

    const auto ofInk = FindStrongestLine(CProfiledArea(page, isInverted, area, words));
    if (!ofInk || (doWordsAgree && (ofWords[0].Bottom < ofInk->Top || ofInk->Bottom < ofWords[0].Top)))
        return std::nullopt;
    return *ofInk;
}

// The rows that the kernels of the words cover, parted where they cover little and cut to the core around each peak.
Vtl::CArray<CLineKernel> CLineKernelsExtractor::findCoverageKernels() const
{
    CProfileBuilder builder(GetRows(area));
    for (const CWordFragment* word : words) {
        if (word->HasKernel()) {
            const CSRect kernel = word->CalculateRoughKernelRect() & area;
            builder.Add(GetRows(kernel), kernel.Width());
        }
    }
    const Vtl::CArray<int> widths = builder.Build();

    Vtl::CArray<CLineKernel> kernels;
    for (const CSInterval covered : HistogramFindNonZeroRuns(widths, 0, widths.Size())) {
        const int maxGapWidth = widths[HistogramFindMaximum(widths, covered.start, covered.end)] / partsOfGapRow;
        for (const auto [start, end] : HistogramFindRunsAbove(widths, covered.start, covered.end, maxGapWidth)) {
            const int peak = HistogramFindMaximum(widths, start, end);
            const int maxMarginWidth = widths[peak] / partsOfMarginRow - 1;
            kernels.Add({area.top + HistogramFindLastNotGreater(widths, start, peak, maxMarginWidth) + 1,
                area.top + HistogramFindFirstNotGreater(widths, peak, end, maxMarginWidth)});
        }
    }
    return kernels;
}

}
