/*
 * Drives the phases that turn words into text lines, with one CRun as their shared state. Extract
 * finds candidates and drop caps, repeats the search in rejected rows beside drop caps, then
 * builds line objects, removes nested ones and packs the result. ExtractSingleLine takes a shorter
 * way from a single kernel. Whether a word is in use is asked of the word itself, so words given
 * up must be released before makeResult collects the untaken ones as leftovers.
 */
#include "Lines/LinesExtractor.h"

#include "Lines/Extraction/Phases.h"
#include "Lines/LineMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Marks.h"

#include <ranges>

namespace Velmora {

using namespace LinesExtraction;

namespace {

using CLinePtr = Vtl::CPtr<CLineDocumentModelObject>;

Vtl::CArray<CWordPtr> collectWords(
    const Image::IRegion& region, CRectangularAreasMap<const CWordFragment> map, bool isInverted)
{
    // The region is lent, so a copy is widened. If the region starts at row 100, a word that
    // starts at 99 passes and one that starts at 98 doesn't. The last test below asks the region
    // as it was, which keeps out words that lie wholly in the added rim.
    const CRegionPtr widened = region.Clone();
    widened->Inflate(1, 1);
    const CSRect bounds = GetRegionRect(*widened);
    CWords near;
    map.GetObjectsInRect(bounds, near);
    Vtl::CArray<CWordPtr> words;
    for (const CWordFragment* word : near) {
        if (word->IsInverted == isInverted && Contains(bounds, word->GetRect()) && RegionContains(*widened, *word) &&
            region.IntersectsRect(word->GetRect()))
            words.Add(word);
    }
    return words;
}

void assignWords(CRun& run)
{
    SeedCandidates(run);
    if (run.IsHieroglyphic)
        AddCjkNumeralLines(run);
    // Candidates without words go before the small pieces are handed out; otherwise one could
    // gather nothing but dots and commas and pass for a line.
    run.DropCandidates([](const CLineCandidate& candidate) { return candidate.GetWords().empty(); });
    AttachDiacritics(run);
    AttachPunctuation(run);
    AttachSidePieces(run);
    MarkCandidatesOnTexture(run);
    AttachUnderscores(run);
}

// Lines have grown by the parts of tall words, and rejected ones have given theirs back.
void assignWordsAgain(CRun& run)
{
    GrowCandidates(run);
    AttachDiacritics(run);
    AttachPunctuation(run);
    AbsorbDottedColumns(run);
    if (run.IsSourceText)
        AttachVectorImages(run);
    if (!run.Options.SkipUnderlines)
        AbsorbUnderlines(run);
    AttachLargeNeighbours(run);
}

// Serves the outer run and the nested ones. Drop caps are looked for before tall fragments are
// split, while their letters are still whole. The second assignment changes the words of
// candidates, so qualities and coverage are checked again after it.
void findCandidates(CRun& run)
{
    FindKernels(run);
    assignWords(run);
    RejectRowsOfEmptyCandidates(run);
    CheckCoverage(run);
    if (!run.Options.SkipDropCaps)
        FindDropCaps(run);
    SplitTallFragments(run);
    ReviewLineQualities(run);
    assignWordsAgain(run);
    ReviewLineQualities(run);
    CheckCoverage(run);
}

// Runs on the free words right of the drop caps in these rows, and adds what it finds to the outer run.
void extractStrip(CRun& run, CSInterval strip)
{
    const CRegionPtr region =
        GetIntersection(run.Region, CSRect(run.Bounds.left, strip.start, run.Bounds.right, strip.end));
    // All that stands left of the letter goes with it. With bounds from column 0 and a letter in
    // columns 20 to 80 and rows 100 to 200, columns 0 to 80 of these rows are cut off; strip rows
    // above 100 keep their full width.
    for (const auto& dropCap : run.DropCaps) {
        const CSRect& letter = dropCap->GetRect();
        if (Intersects(GetRows(letter), strip))
            region->SubtractRect({run.Bounds.left, letter.top, letter.right, letter.bottom});
    }
    Vtl::CArray<CWordPtr> words = collectWords(*region, run.GetWordsMap(), run.Options.IsInverted);
    std::erase_if(words, [](const CWordPtr& word) { return IsTaken(*word); });
    CLinesExtractorOptions options = run.Options;
    // Candidates, word parts and rejected strips are carried over from the nested run, but no drop
    // caps: one found there would be lost.
    options.SkipDropCaps = true;

    CRun nested(*region, run.Page, options, std::move(words));
    findCandidates(nested);
    std::ranges::move(nested.Candidates, std::back_inserter(run.Candidates));
    run.WordParts.AppendArray(nested.WordParts);
    run.RejectedStrips.AppendArray(nested.RejectedStrips);
}

// A drop cap spoils the kernels of the lines beside it, so what was rejected there gets another chance without it.
void extractStripsBesideDropCaps(CRun& run)
{
    // extractStrip appends to run.RejectedStrips, so the loop walks over a list taken out of the
    // run. Strips that a nested run rejects are thus not tried again.
    const CIntervals strips = std::exchange(run.RejectedStrips, {});
    for (const CSInterval strip : strips | std::views::reverse) {
        const auto isInStrip = [&](const auto& dropCap) { return Intersects(GetRows(dropCap->GetRect()), strip); };
        if (std::ranges::any_of(run.DropCaps, isInStrip))
            extractStrip(run, strip);
        else
            run.RejectedStrips.Add(strip);
    }
}

Vtl::CArray<CLinePtr> createLines(const CRun& run)
{
    Vtl::CArray<CLinePtr> lines;
    for (const CLineCandidate& candidate : run.Candidates)
        lines.Add(candidate.CreateLineObject());
    SortLinesByBottom(lines);
    return lines;
}

// Expects the lines in the order of GetBottom. After a line in rows 100 to 140, one in rows 105 to
// 138 is nested, as it ends no lower; one in rows 110 to 150 is not, unless both have the same
// GetBottom.
bool areNested(const CLineDocumentModelObject& upper, const CLineDocumentModelObject& lower)
{
    return lower.GetRect().top <= upper.GetRect().top || lower.GetRect().bottom <= upper.GetRect().bottom ||
           lower.GetBottom() == upper.GetBottom();
}

// Answers the words of the lines that went.
Vtl::CArray<CWordPtr> removeNestedLines(Vtl::CArray<CLinePtr>& lines)
{
    Vtl::CArray<CWordPtr> words;
    // From the end, so that the lines behind i are already sorted out. If i + 1 loses, the next
    // line moves up and is compared with i in turn; if i loses, its successor meets i - 1 in the
    // next round. At equal height the upper one goes.
    for (int i = lines.Size() - 2; i >= 0; --i) {
        while (i + 1 < lines.Size() && areNested(*lines[i], *lines[i + 1])) {
            const int loser = lines[i]->GetRect().Height() <= lines[i + 1]->GetRect().Height() ? i : i + 1;
            words.AppendArray(lines[loser]->GetFragments());
            lines.DeleteAt(loser);
            if (loser == i)
                break;
        }
    }
    return words;
}

void removeDropCapsIf(CRun& run, const auto& test)
{
    std::erase_if(run.DropCaps, [&](const auto& dropCap) {
        const bool isRemoved = test(dropCap->GetRect());
        if (isRemoved)
            ReleaseWords(dropCap->GetComponents());
        return isRemoved;
    });
}

// All lines in the rows of a drop cap must go on to the right of it.
void removeDropCapsBehindLines(CRun& run, const Vtl::CArray<CLinePtr>& lines)
{
    removeDropCapsIf(run, [&](const CSRect& letter) {
        return std::ranges::any_of(lines, [&](const CLinePtr& line) {
            return Intersects(line->GetRange(), GetRows(letter)) && line->GetRect().right <= letter.right;
        });
    });
}

CExtractedLines makeResult(const CRun& run, Vtl::CArray<CLinePtr> lines)
{
    CExtractedLines result{std::move(lines), run.DropCaps, run.RejectedStrips, run.Words};
    SortIntervals(result.RejectedStrips);
    result.LeftoverFragments.AppendArray(run.WordParts);
    std::erase_if(result.LeftoverFragments, [](const CWordPtr& word) { return IsTaken(*word); });
    Vtl::QuickSort(result.LeftoverFragments, ByTopThenLeft);
    return result;
}

}

CLinesExtractor::CLinesExtractor(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, CLinesExtractorOptions options)
    : CLinesExtractor(region, page, options, CollectWordsForLines(region, page, options.IsInverted))
{
}

CLinesExtractor::CLinesExtractor(const Image::IRegion& region, const Corvaine::IPageObjects& page,
    CLinesExtractorOptions options, Vtl::CArray<CWordPtr> fragments)
    : region(region), page(page), options(std::move(options)), fragments(std::move(fragments))
{
}

CExtractedLines CLinesExtractor::Extract() const
{
    // Made before the run and alive until the result is built, since makeResult still asks which
    // words are taken.
    const CMarks<CWordFragment> marks(fragments);
    CRun run(region, page, options, fragments);
    findCandidates(run);
    extractStripsBesideDropCaps(run);
    Vtl::CArray<CLinePtr> lines = createLines(run);
    // Comes before the check of the drop caps, so that a short line that is dissolved here can't
    // cost a drop cap.
    ReleaseWords(removeNestedLines(lines));
    removeDropCapsBehindLines(run, lines);
    return makeResult(run, std::move(lines));
}

CExtractedLines CLinesExtractor::ExtractSingleLine() const
{
    const CMarks<CWordFragment> marks(fragments);
    CRun run(region, page, options, fragments);
    FindSingleKernel(run);
    if (run.Kernels.empty())
        return {};
    assignWords(run);
    CheckCoverage(run);
    if (run.Candidates.Size() != 1)
        return {};
    run.RejectedStrips.clear();
    if (!options.SkipDropCaps)
        FindDropCaps(run);
    // Several drop caps can't belong to one line. None is preferred: all are dissolved, and their
    // words become leftovers.
    if (run.DropCaps.Size() > 1)
        removeDropCapsIf(run, [](const CSRect&) { return true; });
    return makeResult(run, createLines(run));
}

Vtl::CArray<CWordPtr> CollectWordsForLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isInverted)
{
    return collectWords(region, page.GetContent()->WordFragments->GetMap(), isInverted);
}

void RemoveNestedLines(CExtractedLines& extracted)
{
    extracted.LeftoverFragments.AppendArray(removeNestedLines(extracted.Lines));
    Vtl::QuickSort(extracted.LeftoverFragments, ByTopThenLeft);
}

}
