#pragma once

#include "Lines/Extraction/Run.h"
#include "Toolset/Src/Geometry/RectOrders.h"

// The ways in which a word can belong to a candidate, for the phases that share them.

namespace Velmora::LinesExtraction {

inline constexpr int MinPunctuationFit = 341;
inline constexpr int MaxPunctuationGapInHeights = 4; // of the range; nothing further aside has any fit

// MaxFragmentDistance in pixels, rounded up.
int GetMaxFragmentGap(const CRun& run, const CLineCandidate& candidate);

// Text, or on a CJK page a plain shape as large as a character.
bool IsLetter(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word);
// By size and height on the page only.
bool FitsRange(const CLineCandidate& candidate, const CWordFragment& word);
// It fits the range, and is near the candidate or a good word in its rows.
bool CanGrowTo(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word);
// Small, and right above or below one of the candidate's words.
bool FitsAsDiacritic(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word);
// How near it is and how well it stands for a punctuation mark; the worst for all below MinPunctuationFit, and if
// another word or a rule lies in between.
CQuality EstimatePunctuationFit(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word);

// The candidate takes words until none fits any more. What fits it must still fit when it has grown; then the order
// doesn't matter, and passes in turns to the right and to the left follow a chain of words of any length at once.
void TakeWhileFitting(CLineCandidate& candidate, CWords words, const auto& fits)
{
    std::ranges::sort(words, ByLeft);
    do {
        for (const CWordFragment* word : words) {
            if (fits(*word))
                candidate.Take(*word);
        }
        std::ranges::reverse(words);
    } while (std::erase_if(words, [](const CWordFragment* word) { return IsTaken(*word); }) > 0);
}

}
