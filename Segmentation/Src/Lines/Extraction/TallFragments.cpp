// Where letters of neighbouring lines touch, their words are one tall fragment. It is cut between the kernels, where
// there is least ink, and each part goes to a line as a new fragment. If one of the parts finds none, it stays whole.
// A part may also bring back a dropped candidate, whose row had no other words.

#include "Lines/Extraction/Fitting.h"
#include "Lines/Extraction/Phases.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"

#include <ranges>
#include <set>

namespace Velmora::LinesExtraction {

namespace {

constexpr int minShapedTextQuality = 256; // a worse fragment with a shape of its own is a picture
constexpr int smoothingRadiiPerInch = 100;
constexpr int candidateReachInHeights = 3; // nothing further away fits it in any way

// The parts are cut from the components in RasterInfo, so a word without it can't be split. The
// limit on text quality holds only for words that have a shape.
bool isSplittable(const CWordFragment& word)
{
    return IsTall(word) && !IsTaken(word) && word.RasterInfo && !word.XInfo &&
           (word.TextQuality >= minShapedTextQuality || !word.HasShape());
}

// Where a part goes.
struct CTarget {
    // Tells which list Index belongs to: the dropped candidates or the current ones.
    bool IsDropped;
    int Index;
};

// Handles one word at a time. The kernels in its rows give the number of parts, and a target is
// sought for each part before anything in the run changes. Targets are positions in the candidate
// lists, so nothing may be inserted or deleted between findTarget and the end of the loop in
// handOut that serves them.
class CTallWordsSplitter {
public:
    explicit CTallWordsSplitter(CRun& run);
    void TryToSplit(const CWordFragment& word);

private:
    std::span<const CSInterval> findKernels(const CSRect& rect) const;
    bool hasInkOfLines(const CWordFragment& word, std::span<const CSInterval> kernels) const;
    int findCutRow(const CSRect& rect, int from, int to) const;
    CWordPtr createPart(const CWordFragment& word, int top, int bottom) const;
    std::optional<CTarget> findTarget(const CWordFragment& part) const;
    int findPlaceAmongCandidates(CSInterval range) const;
    void handOut(const Vtl::CArray<std::pair<CWordPtr, CTarget>>& parts);
    void indexCandidates();

    CRun& run;
    const CExtendedRleImage& image;
    const Vtl::CPtr<IObjectsExtraction> service = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    // Optional, so that indexCandidates can build them anew whenever positions have shifted.
    std::optional<CCandidatesIndex> candidatesIndex, droppedIndex;
};

CTallWordsSplitter::CTallWordsSplitter(CRun& run)
    : run(run), image(*(run.Options.IsInverted ? run.Content.InvertedExtendedImage : run.Content.ExtendedImage))
{
    indexCandidates();
}

void CTallWordsSplitter::TryToSplit(const CWordFragment& word)
{
    const CSRect& rect = word.GetRect();
    const std::span<const CSInterval> kernels = findKernels(rect);
    if (!hasInkOfLines(word, kernels))
        return;
    Vtl::CArray<std::pair<CWordPtr, CTarget>> parts;
    int top = rect.top;
    // One part for each kernel, and hasInkOfLines has made sure of at least two. A word in rows
    // 100 to 160 with kernels at 105 to 120 and 135 to 155 is cut somewhere in 120 to 135; the
    // first part begins at 100 and the last ends at 160.
    for (std::size_t next = 1; next <= kernels.size(); ++next) {
        const int bottom =
            next < kernels.size() ? findCutRow(rect, kernels[next - 1].end, kernels[next].start) : rect.bottom;
        const CWordPtr part = createPart(word, top, bottom);
        const std::optional<CTarget> target = part ? findTarget(*part) : std::nullopt;
        // Nothing has been marked or handed out yet, so returning here leaves the word whole and
        // free.
        if (!target)
            return;
        parts.Add({part, *target});
        top = bottom;
    }
    // From here on the parts stand for the word, and searches for free words pass it over.
    word.Mark |= WM_Taken;
    handOut(parts);
}

// Those in the rows of the rectangle, and one that begins right below it.
std::span<const CSInterval> CTallWordsSplitter::findKernels(const CSRect& rect) const
{
    // The kernels come by end, so a binary search finds the first one that ends below the top of
    // the rectangle. The result is a view into run.Kernels, not a copy.
    const auto first = std::ranges::upper_bound(run.Kernels, rect.top, {}, &CSInterval::end);
    const auto isBelow = [&](CSInterval kernel) { return kernel.start > rect.bottom; };
    return {first, std::find_if(first, run.Kernels.end(), isBelow)};
}

// There is ink in each of at least two kernels, and no less in them than between them.
bool CTallWordsSplitter::hasInkOfLines(const CWordFragment& word, std::span<const CSInterval> kernels) const
{
    const CSRect& rect = word.GetRect();
    const auto ink = image.CreateImage(rect, word.RasterInfo->Components);
    const auto reader = QueryRleImageReader(*ink);
    Vtl::CArray<int> profile;
    for (int y = 0; y < rect.Height(); ++y)
        profile.Add(Image::GetRunsLength(reader->GetRow(y)));
    // The radius is 3 at 300 dpi; below 100 dpi it is 0 and the profile stays as it is.
    if (const int radius = run.Content.GetResolution() / smoothingRadiiPerInch; radius > 0)
        HistogramSmooth(profile, radius);

    int kernelsCount = 0;
    long long inkInKernels = 0;
    for (const CSInterval kernel : kernels) {
        const CSInterval rows = GetIntersection(kernel, GetRows(rect));
        // The kernel that begins right below the word has no rows in common with it and counts
        // neither for nor against the split.
        if (rows.IsEmpty())
            continue;
        const long long inkInKernel = HistogramSum(profile, rows.start - rect.top, rows.end - rect.top);
        if (inkInKernel == 0)
            return false;
        ++kernelsCount;
        inkInKernels += inkInKernel;
    }
    // At least half of the ink must lie in kernels: of 1000 pixels, 500 are enough.
    return kernelsCount >= 2 && 2 * inkInKernels >= HistogramSum(profile, 0, profile.Size());
}

// The middle of the longest run of rows with the least ink.
int CTallWordsSplitter::findCutRow(const CSRect& rect, int from, int to) const
{
    // Returning here also keeps the profile below from being empty, when it would have no minimum.
    if (from >= to) // the kernels touch
        return (from + to) / 2;
    const auto reader = QueryRleImageReader(*image.GetImage());
    Vtl::CArray<int> profile;
    // Measured in the whole image, so other ink between the left and right edge of the word counts
    // too, unlike in hasInkOfLines, which reads only the word's components.
    for (int y = from; y < to; ++y)
        profile.Add(IntervalsCoverage(reader->GetRow(y), rect.left, rect.right));
    const CIntervals thinRuns = HistogramFindRunsNotAbove(profile, 0, profile.Size(), std::ranges::min(profile));
    const CSInterval longest = std::ranges::max(thinRuns, {}, &CSInterval::Length);
    // Runs count from the first row of the search and exclude their end. In a search from row 120,
    // a run from 5 to 11 gives 120 + 15 / 2 = 127.
    return from + (longest.start + longest.end - 1) / 2;
}

// Null: no ink in these rows.
CWordPtr CTallWordsSplitter::createPart(const CWordFragment& word, int top, int bottom) const
{
    const CSRect rect(word.GetRect().left, top, word.GetRect().right, bottom);
    if (rect.IsEmpty())
        return nullptr;
    const Vtl::CPtr<CWordFragment> part =
        service->CreateWordFragment(image.CreateImage(rect, word.RasterInfo->Components), {rect.left, rect.top});
    if (part)
        part->IsInverted = run.Options.IsInverted;
    return part;
}

std::optional<CTarget> CTallWordsSplitter::findTarget(const CWordFragment& part) const
{
    const CSInterval rows = GetRows(part.GetRect());
    // The first candidate that fits in any of the three ways gets the part; there is no comparison
    // between several.
    for (const int i : candidatesIndex->FindInRows(rows)) {
        const CLineCandidate& candidate = run.Candidates[i];
        if (CanGrowTo(run, candidate, part) || EstimatePunctuationFit(run, candidate, part) >= MinPunctuationFit ||
            FitsAsDiacritic(run, candidate, part))
            return CTarget{false, i};
    }
    for (const int i : droppedIndex->FindInRows(rows)) {
        if (!FitsRange(run.DroppedCandidates[i], part))
            continue;
        const CSInterval range = run.DroppedCandidates[i].GetRange();
        const int place = findPlaceAmongCandidates(range);
        // A dropped candidate may return only where its rows are free. If its range is 200 to 220,
        // a current candidate at 210 to 230 prevents it and ends the search, while one at 225 to
        // 245 simply comes after it.
        if (place < run.Candidates.Size() && run.Candidates[place].GetRange().start < range.end)
            break;
        return CTarget{true, i};
    }
    return std::nullopt;
}

// The position of the first candidate that ends below the start of the range, or the size of the
// list if there is none. As insertion point it keeps the candidates in order from top to bottom.
int CTallWordsSplitter::findPlaceAmongCandidates(CSInterval range) const
{
    const auto endsBelow = [&](const CLineCandidate& candidate) { return candidate.GetRange().end > range.start; };
    return static_cast<int>(std::ranges::find_if(run.Candidates, endsBelow) - run.Candidates.begin());
}

void CTallWordsSplitter::handOut(const Vtl::CArray<std::pair<CWordPtr, CTarget>>& parts)
{
    std::set<int> revived;
    for (const auto& [part, target] : parts) {
        CLineCandidate& candidate = (target.IsDropped ? run.DroppedCandidates : run.Candidates)[target.Index];
        // Several parts may go to the same dropped candidate, but it takes its old words back only
        // once, before the first part.
        if (target.IsDropped && revived.insert(target.Index).second)
            candidate.RetakeWords();
        candidate.Take(*part);
        run.WordParts.Add(part);
    }
    // Moved only now, since inserting earlier would shift the positions in the remaining targets.
    // Going from the highest index down keeps the lower ones valid while entries are deleted.
    for (const int i : revived | std::views::reverse) {
        const int place = findPlaceAmongCandidates(run.DroppedCandidates[i].GetRange());
        run.Candidates.insert(run.Candidates.begin() + place, std::move(run.DroppedCandidates[i]));
        run.DroppedCandidates.DeleteAt(i);
    }
    // Taking parts leaves every position as it was; only candidates that came back shift them.
    if (!revived.empty())
        indexCandidates();
}

void CTallWordsSplitter::indexCandidates()
{
    candidatesIndex.emplace(run.Candidates, candidateReachInHeights);
    droppedIndex.emplace(run.DroppedCandidates, candidateReachInHeights);
}

}

void SplitTallFragments(CRun& run)
{
    // Spares creating the service and both indexes when there is nothing to split.
    if (std::ranges::none_of(run.Words, [](const CWordPtr& word) { return isSplittable(*word); }))
        return;
    CTallWordsSplitter splitter(run);
    // A candidate that comes back for one word can take parts of the words tried after it.
    for (const CWordPtr& word : run.Words | std::views::reverse) {
        if (isSplittable(*word))
            splitter.TryToSplit(*word);
    }
}

}
