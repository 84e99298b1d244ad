#include "Lines/Extended/SplitEvaluation.h"

#include "Lines/Extended/LineShapes.h"
#include "Platform/Vantle/HashTable.h"
#include "Platform/Vantle/Sort.h"

// The lines of both sides are paired by height. A pair that would make a good line speaks against the split. For it
// speak pairs that wouldn't, and lines without a partner that stand in the way of the other side's lines. Each old line
// explains one pair or one single line at most.

namespace Velmora {

namespace {

using CLine = CLineDocumentModelObject;
using CFragments = CLine::CFragments;

constexpr CQuality minJoinQuality(512);

struct CPair {
    const CLine *Left, *Right;
    Vtl::rational Overlap; // of their bodies, as a share of the higher one
};

CSInterval getRows(const CLine& line)
{
    return GetRows(line.GetRect());
}

// By ascending overlap. A line may be in several.
Vtl::CArray<CPair> findPairs(const CExtractedLines& left, const CExtractedLines& right)
{
    Vtl::CArray<CPair> pairs;
    for (const auto& a : left.Lines) {
        for (const auto& b : right.Lines) {
            const CSInterval bodyOfA = GetBodyRange(*a), bodyOfB = GetBodyRange(*b);
            const int overlap = GetOverlap(bodyOfA, bodyOfB);
            if (2 * overlap >= std::min(bodyOfA.Length(), bodyOfB.Length()))
                pairs.Add({&*a, &*b, {overlap, std::max(bodyOfA.Length(), bodyOfB.Length())}});
        }
    }
    Vtl::QuickSort(pairs, [](const CPair& a, const CPair& b) { return a.Overlap < b.Overlap; });
    return pairs;
}

// The words amount to one small thing within the rows of the line: its bullet or its page number.
bool isSmallPieceOfLine(const CLine& line, const CFragments& words)
{
    if (words.empty())
        return false;
    const auto areaOf = [](const auto& word) { return GetArea(word->GetRect()); };
    const CSRect largest = std::ranges::max(words, {}, areaOf)->GetRect();
    const auto isLarge = [&](const auto& word) { return areaOf(word) >= GetArea(largest) / 2; };
    return std::ranges::count_if(words, isLarge) == 1 && Contains(getRows(line), GetRows(largest)) &&
           GetArea(largest) <= 2LL * line.GetHeight() * line.GetHeight();
}

// The line overlaps one of the others, or stands between two that leave no room for a line.
bool collidesWithLines(const CLine& line, const Vtl::CArray<Vtl::CPtr<CLine>>& others)
{
    const CSRect& rect = line.GetRect();
    for (int i = 0; i < others.Size(); ++i) {
        const CSRect& other = others[i]->GetRect();
        if (Intersects(GetBodyRange(line), GetBodyRange(*others[i])) ||
            5 * GetVertOverlap(rect, other) > std::min(rect.Height(), other.Height()))
            return true;
        if (rect.top < other.top) {
            if (i == 0)
                return false;
            const CSRect& above = others[i - 1]->GetRect();
            return GetVertGap(above, other) < std::min(above.Height(), other.Height());
        }
    }
    return false;
}

class CEvidence {
public:
    explicit CEvidence(const CCorridorChain& chain) : gaps(chain.Gaps), isMatched(gaps.size(), false) {}

    void AddPair(const CLine& left, const CLine& right, const CLineShapeStatistics& statistics);
    void AddUnpairedLine(const CLine& line, const CExtractedLines& otherSide);

    bool SpeaksForSplit() const;
    CLinesRange FindSplitRange() const;

private:
    bool isUnpairedLineHarmless(const CLine& line, const CExtractedLines& otherSide);
    std::optional<int> findGapInRows(CSInterval rows) const;
    bool tryMatch(int gap);
    int widenRange(int end, int step, CSInterval corridor) const;

    const Vtl::CArray<CLineGap>& gaps;
    std::vector<bool> isMatched; // for each gap: its line has explained something
    CSInterval changedRows;      // around all that speaks for the split
    int joinedPairs = 0, doubtfulPairs = 0, brokenPairs = 0, strayLines = 0;
};

void CEvidence::AddPair(const CLine& left, const CLine& right, const CLineShapeStatistics& statistics)
{
    const CSInterval rows = GetHull(getRows(left), getRows(right));
    const std::optional<int> gap = findGapInRows(rows);
    const bool wasOneLine = gap && tryMatch(*gap);
    if (wasOneLine) {
        if (isSmallPieceOfLine(right, left.GetFragments()) || isSmallPieceOfLine(left, right.GetFragments()))
            return;
        if (statistics.GetStrictJoinQuality(left, right) >= minJoinQuality) {
            ++joinedPairs;
            return;
        }
    }
    ++(wasOneLine && statistics.GetLooseJoinQuality(left, right) >= minJoinQuality ? doubtfulPairs : brokenPairs);
    changedRows = GetHull(changedRows, rows);
}

void CEvidence::AddUnpairedLine(const CLine& line, const CExtractedLines& otherSide)
{
    if (!isUnpairedLineHarmless(line, otherSide)) {
        ++strayLines;
        changedRows = GetHull(changedRows, getRows(line));
    }
}

bool CEvidence::isUnpairedLineHarmless(const CLine& line, const CExtractedLines& otherSide)
{
    if (collidesWithLines(line, otherSide.Lines))
        return false;
    const std::optional<int> gap = findGapInRows(GetExtendedRange(line));
    if (!gap)
        return true;
    // It was part of a line whose other part makes no line by itself.
    CFragments otherPart;
    std::ranges::copy_if(otherSide.LeftoverFragments, std::back_inserter(otherPart),
        [&](const auto& word) { return GetVertOverlap(word->GetRect(), line.GetRect()) > 0; });
    return tryMatch(*gap) && isSmallPieceOfLine(line, otherPart);
}

// The first gap whose line has more than 9/10 of the rows.
std::optional<int> CEvidence::findGapInRows(CSInterval rows) const
{
    for (int i = 0; i < gaps.Size(); ++i) {
        if (10 * GetOverlap(getRows(*gaps[i].Line), rows) > 9 * rows.Length())
            return i;
    }
    return std::nullopt;
}

bool CEvidence::tryMatch(int gap)
{
    const bool wasFree = !isMatched[gap];
    isMatched[gap] = true;
    return wasFree;
}

bool CEvidence::SpeaksForSplit() const
{
    const int inFavour = doubtfulPairs + brokenPairs + strayLines, total = inFavour + joinedPairs;
    if (total < 4)
        return inFavour > joinedPairs;
    // Doubts alone don't split a long band.
    return inFavour >= joinedPairs && (total <= 10 * strayLines || total <= 5 * brokenPairs);
}

// The first run of lines that lie mostly in the changed rows, and their neighbours with much the same gap.
CLinesRange CEvidence::FindSplitRange() const
{
    const auto isChanged = [&](const CLineGap& gap) {
        const CSInterval rows = getRows(*gap.Line);
        return 2 * GetOverlap(rows, changedRows) > rows.Length();
    };
    const int first = static_cast<int>(std::ranges::find_if(gaps, isChanged) - gaps.begin());
    if (first == gaps.Size())
        return {gaps.front().LineIndex, gaps.back().LineIndex};

    int last = first;
    CSInterval corridor = gaps[first].Columns;
    while (last + 1 < gaps.Size() && isChanged(gaps[last + 1]))
        corridor = GetIntersection(corridor, gaps[++last].Columns);
    return {gaps[widenRange(first, -1, corridor)].LineIndex, gaps[widenRange(last, 1, corridor)].LineIndex};
}

// Moves the end on while 9/10 of the corridor stay open.
int CEvidence::widenRange(int end, int step, CSInterval corridor) const
{
    CSInterval open = corridor;
    for (; 0 <= end + step && end + step < gaps.Size(); end += step) {
        open = GetIntersection(open, gaps[end + step].Columns);
        if (10 * open.Length() < 9 * corridor.Length())
            break;
    }
    return end;
}

}

std::optional<CLinesRange> EvaluateSplit(
    const CCorridorChain& chain, const CExtractedLines& left, const CExtractedLines& right, int resolution)
{
    auto allLines = left.Lines;
    allLines.AppendArray(right.Lines);
    const CLineShapeStatistics statistics(allLines, resolution);

    CEvidence evidence(chain);
    Vtl::CHashTable<const CLine*> paired;
    const Vtl::CArray<CPair> pairs = findPairs(left, right);
    for (auto pair = pairs.rbegin(); pair != pairs.rend(); ++pair) {
        if (!paired.Has(pair->Left) && !paired.Has(pair->Right)) {
            paired.Add(pair->Left);
            paired.Add(pair->Right);
            evidence.AddPair(*pair->Left, *pair->Right, statistics);
        }
    }
    for (int i = 0; i < allLines.Size(); ++i) {
        if (!paired.Has(&*allLines[i]))
            evidence.AddUnpairedLine(*allLines[i], i < left.Lines.Size() ? right : left);
    }

    if (!evidence.SpeaksForSplit())
        return std::nullopt;
    return evidence.FindSplitRange();
}

}
