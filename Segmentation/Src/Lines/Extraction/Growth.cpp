/*
 * Fills line candidates with words. Each kernel becomes a candidate that first takes the words
 * that fit it best and then grows from them; later calls let existing candidates grow further, or
 * take larger words beside those they have. A word is marked when it is taken, so candidates
 * earlier in the list have the first choice. The words on offer are therefore looked up anew for
 * each candidate.
 */
#include "Lines/Extraction/Fitting.h"
#include "Lines/Extraction/Phases.h"

namespace Velmora::LinesExtraction {

namespace {

constexpr int minSeedQuality = 256;
constexpr int minLargeNeighbourQuality = 512;
constexpr int maxLargeNeighbourHeightInWidths = 5;

CWords findLetters(const CRun& run, const CLineCandidate& candidate)
{
    CWords words = run.FindWordsOnOffer(candidate);
    std::erase_if(words, [&](const CWordFragment* word) { return !IsLetter(run, candidate, *word); });
    return words;
}

void grow(const CRun& run, CLineCandidate& candidate, CWords letters)
{
    TakeWhileFitting(
        candidate, std::move(letters), [&](const CWordFragment& word) { return CanGrowTo(run, candidate, word); });
}

// The word's own quality counts here, so a poorly rated one has to wait for the growth, even if it
// lies well in the range.
bool isSeed(const CLineCandidate& candidate, const CWordFragment& word)
{
    return Intersects(candidate.GetRange(), GetRows(word.GetRect())) &&
           candidate.GetLine().CalculateWordFragmentQuality(word, /*useFragmentQuality*/ true) >= minSeedQuality;
}

// A word of twice the line's height is still one of its words if none of its letters is that high.
bool hasSizeOfLargeNeighbour(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    const CSRect& rect = word.GetRect();
    const int height = candidate.GetHeight();
    // Something more than five times as high as wide is more likely a stroke than a word.
    if (word.TextQuality < minLargeNeighbourQuality || rect.Height() > maxLargeNeighbourHeightInWidths * rect.Width())
        return false;
    if (rect.Height() >= 2 * height) {
        const auto isLow = [&](const auto& letter) { return letter->GetRect().Height() < 2 * height; };
        return !run.IsHieroglyphic && word.RasterInfo && std::ranges::all_of(word.RasterInfo->Components, isLow);
    }
    // A lower word needs two thirds of the line's height or a small share in its rows: 20 or 3
    // pixels for a height of 30.
    return run.IsHieroglyphic || 3 * rect.Height() >= 2 * height ||
           GetOverlap(candidate.GetRange(), GetRows(rect)) >= height / 10;
}

bool standsBesideWordOf(const CRun& run, const CLineCandidate& candidate, const CSRect& rect)
{
    // One more than the gap, so that a word exactly maxGap away still shares columns with the
    // widened rectangle.
    const int maxGap = GetMaxFragmentGap(run, candidate);
    return candidate.HasWordInColumns(Inflated(rect, maxGap + 1, 0),
        [&](const CWordFragment& own) { return GetVertOverlap(own.GetRect(), rect) > candidate.GetHeight() / 3; });
}

}

void SeedCandidates(CRun& run)
{
    for (const CSInterval kernel : run.Kernels) {
        CLineCandidate candidate(run.Page, kernel, run.Options.IsInverted);
        CWords others;
        for (const CWordFragment* word : findLetters(run, candidate)) {
            // Seeds are taken at any distance from each other. The rest is put off until the seeds
            // have given the candidate a rectangle to measure gaps from.
            if (isSeed(candidate, *word))
                candidate.Take(*word);
            else
                others.Add(word);
        }
        grow(run, candidate, std::move(others));
        run.Candidates.Add(std::move(candidate));
    }
}

void GrowCandidates(CRun& run)
{
    for (CLineCandidate& candidate : run.Candidates)
        grow(run, candidate, findLetters(run, candidate));
}

void AttachLargeNeighbours(CRun& run)
{
    for (CLineCandidate& candidate : run.Candidates) {
        CWords words = run.FindFreeWordsAround(candidate);
        // Size is checked once, as the range stays the same; nearness is asked again after each
        // pass, since a new word can bring others within reach.
        std::erase_if(
            words, [&](const CWordFragment* word) { return !hasSizeOfLargeNeighbour(run, candidate, *word); });
        TakeWhileFitting(candidate, std::move(words),
            [&](const CWordFragment& word) { return standsBesideWordOf(run, candidate, word.GetRect()); });
    }
}

}
