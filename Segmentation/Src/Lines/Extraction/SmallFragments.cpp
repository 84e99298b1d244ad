// What is left beside the lines once their letters are assigned: accents, punctuation, indices. Such a fragment often
// suits two lines, so all candidates claim first, and the nearest one gets it.

#include "Lines/Extraction/Fitting.h"
#include "Lines/Extraction/Phases.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/PunctuationLinePositioner.h"

#include <ranges>

namespace Velmora::LinesExtraction {

namespace {

constexpr int maxMarksPerInch = 16;    // more are noise or a tint
constexpr int minDistantMarkFit = 512; // for a mark that is further above or below the line than it is large
constexpr int maxRefusedUnderscoreQuality = 819;
constexpr int minSidePieceFit = 512;
constexpr int maxSidePieceWidthInLineHeights = 4;
constexpr int sidePieceReachInLineHeights = 2;

// Where the top and the bottom of a side piece lie, against those of the range.
const struct {
    CLineDocumentModelObject::CBand Top, Bottom;
} sidePiecePlaces[] = {
    {{-2, -1, 0, 0}, {-2, -1, {-1, 2}, {-1, 2}}}, // superscript
    {{{1, 2}, {1, 2}, 1, 2}, {0, 0, 1, 2}},       // subscript
};

class CClaims {
public:
    // Of candidates that are equally near the first one wins.
    void Add(CLineCandidate& candidate, const CWordFragment& word)
    {
        CLineCandidate*& winner = winners.GetOrCreate(&word);
        if (!winner || GetVertGap(candidate.GetRect(), word.GetRect()) < GetVertGap(winner->GetRect(), word.GetRect()))
            winner = &candidate;
    }
    bool IsEmpty() const { return winners.IsEmpty(); }
    void Grant() const
    {
        for (const auto& [word, winner] : winners)
            winner->Take(*word);
    }

private:
    Vtl::CMap<const CWordFragment*, CLineCandidate*> winners;
};

void giveToNearest(CRun& run, const auto& fits)
{
    CClaims claims;
    for (CLineCandidate& candidate : run.Candidates) {
        for (const CWordFragment* word : run.FindWordsOnOffer(candidate)) {
            if (fits(run, candidate, *word))
                claims.Add(candidate, *word);
        }
    }
    claims.Grant();
}

int getSize(const CWordFragment& word)
{
    return std::max(word.GetRect().Width(), word.GetRect().Height());
}

bool mayHoldNoise(const CRun& run, const CWords& words)
{
    return words.Size() > maxMarksPerInch * run.Bounds.Width() / run.Content.GetResolution();
}

// Leaves out the small ones among the words where they stand too densely.
CWords withoutNoise(const CRun& run, CWords words)
{
    if (!mayHoldNoise(run, words))
        return words;

    const int inch = run.Content.GetResolution(), width = run.Bounds.Width();
    const auto getColumn = [&](const CWordFragment* word) {
        return std::clamp(GetCenterX(word->GetRect()) - run.Bounds.left, 0, width);
    };
    Vtl::CArray<int> sizes, countsUpTo(width + 1);
    for (const CWordFragment* word : words) {
        sizes.Add(getSize(*word));
        ++countsUpTo[getColumn(word)];
    }
    HistogramAccumulate(countsUpTo);
    const auto isCrowdedFrom = [&](int column) {
        const int start = std::max(column, 0);
        return countsUpTo[std::min(start + inch, width)] - countsUpTo[start] > maxMarksPerInch;
    };
    const int maxNoiseSize = 2 * GetMedian(std::move(sizes));
    std::erase_if(words, [&](const CWordFragment* word) {
        const int column = getColumn(word);
        return getSize(*word) <= maxNoiseSize &&
               (isCrowdedFrom(column - inch / 3) || isCrowdedFrom(column - 2 * inch / 3));
    });
    return words;
}

bool fitsAsMark(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    const bool isClose = GetVertGap(candidate.GetRect(), word.GetRect()) <= getSize(word) + 1;
    return EstimatePunctuationFit(run, candidate, word) >= (isClose ? MinPunctuationFit : minDistantMarkFit);
}

// A candidate and the free words that it may claim as marks. Those far aside wait until it has grown towards them, or
// each dot of a leader would be tried in every round.
class CBidder {
public:
    CBidder(const CRun& run, CLineCandidate& candidate)
        : candidate(&candidate), firstRect(candidate.GetRect()), waiting(run.FindWordsOnOffer(candidate))
    {
        if (mayHoldNoise(run, waiting)) // it takes all of them to tell
            words.swap(waiting);
        std::ranges::sort(waiting, std::greater(), [&](const CWordFragment* word) { return getFirstGap(*word); });
    }

    void Claim(const CRun& run, CClaims& claims) const
    {
        for (const CWordFragment* word : withoutNoise(run, words)) {
            if (fitsAsMark(run, *candidate, *word))
                claims.Add(*candidate, *word);
        }
    }
    // False: none of its words has gone, to itself or to another, so it has nothing new to claim.
    bool Update()
    {
        const int growth = candidate->GetRect().Width() - firstRect.Width();
        const int reach = growth + MaxPunctuationGapInHeights * candidate->GetHeight();
        for (; !waiting.empty() && getFirstGap(*waiting.back()) <= reach; waiting.pop_back())
            words.Add(waiting.back());
        return std::erase_if(words, [](const CWordFragment* word) { return IsTaken(*word); }) > 0;
    }

private:
    int getFirstGap(const CWordFragment& word) const { return GetHorzGap(firstRect, word.GetRect()); }

    CLineCandidate* candidate;
    CSRect firstRect;
    CWords words, waiting; // the nearest waits last
};

bool fitsAsUnderscore(const CRun&, const CLineCandidate& candidate, const CWordFragment& word)
{
    return EstimateUnderlineQuality(word, candidate.GetWords(), candidate.GetRect()) > maxRefusedUnderscoreQuality;
}

bool hasWordInColumns(const CLineCandidate& candidate, const CSRect& rect)
{
    return rect.Width() > 0 && candidate.HasWordInColumns(rect, [](const CWordFragment&) { return true; });
}

// Near a word of the line, but neither above nor below one.
bool isBesideLine(const CLineCandidate& candidate, const CSRect& rect)
{
    const int gap = GetHorzGap(candidate.GetRect(), rect), reach = sidePieceReachInLineHeights * candidate.GetHeight();
    return gap <= 3 * rect.Height() / 4 && gap < reach && hasWordInColumns(candidate, Inflated(rect, reach, 0)) &&
           !hasWordInColumns(candidate, Inflated(rect, -(candidate.GetHeight() / 2), 0));
}

bool fitsAsSidePiece(const CLineCandidate& candidate, const CWordFragment& word)
{
    const auto liesAt = [&](const auto& place) {
        return candidate.GetLine().CalculateFitQuality(word, place.Top, place.Bottom) >= minSidePieceFit;
    };
    return word.GetRect().Width() <= maxSidePieceWidthInLineHeights * candidate.GetRect().Height() &&
           isBesideLine(candidate, word.GetRect()) && std::ranges::any_of(sidePiecePlaces, liesAt);
}

}

void AttachDiacritics(CRun& run)
{
    giveToNearest(run, FitsAsDiacritic);
}

// Goes in rounds, as one mark brings the line near the next.
void AttachPunctuation(CRun& run)
{
    Vtl::CArray<CBidder> bidders;
    for (CLineCandidate& candidate : run.Candidates)
        bidders.emplace_back(run, candidate);

    for (bool isFirstRound = true;; isFirstRound = false) {
        CClaims claims;
        for (CBidder& bidder : bidders) {
            if (bidder.Update() || isFirstRound)
                bidder.Claim(run, claims);
        }
        if (claims.IsEmpty())
            return;
        claims.Grant();
    }
}

void AttachSidePieces(CRun& run)
{
    for (CLineCandidate& candidate : run.Candidates) {
        const CWords words = run.FindWordsOnOffer(candidate);
        for (const CWordFragment* word : words | std::views::reverse) {
            if (IsLetter(run, candidate, *word) && fitsAsSidePiece(candidate, *word))
                candidate.Take(*word);
        }
    }
}

void AttachUnderscores(CRun& run)
{
    giveToNearest(run, fitsAsUnderscore);
}

}
