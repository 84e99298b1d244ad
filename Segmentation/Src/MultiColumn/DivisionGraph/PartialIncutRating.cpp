#include "MultiColumn/DivisionGraph/PartialIncutRating.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// A good path crosses nothing that belongs together, keeps away from drawings on the side of the column, and has lines
// of the column's height beside it there.

namespace Velmora {

namespace {

constexpr int tooManyFaults = 3;

bool doSidesShareWord(const CIncutPathSteps& steps)
{
    CDivisionWordsSet incutWords;
    for (const CIncutPathStep& step : steps)
        incutWords.Add(step.IncutWord);
    return std::ranges::any_of(steps, [&](const CIncutPathStep& step) { return incutWords.Has(step.ColumnWord); });
}

// Beside a tall object of the column less is allowed. There, an edge that is far too dear ends the count.
int countWeakEdges(const CIncutPathSteps& steps, int lineHeight)
{
    int count = 0;
    for (const CIncutPathStep& step : steps) {
        const bool isTall = step.ColumnWord->GetKernelHeight() > 2 * lineHeight;
        const int penalty = step.Edge->GetPenalty();
        if (penalty > (isTall ? 125 : 200))
            break;
        count += penalty > (isTall ? 90 : 150);
    }
    return count;
}

// Objects of the column that are near what is cut off. None: one is so near that both must be one thing.
std::optional<int> countNearObjects(const CIncutPathSteps& steps, int lineHeight)
{
    int count = 0;
    for (const auto& [edge, incutWord, columnWord] : steps) {
        const int height = columnWord->GetKernelHeight();
        if (!columnWord->IsObject() || 3 * height <= 2 * lineHeight)
            continue;
        const CSRect &a = incutWord->GetRect(), &b = columnWord->GetRect();
        const int gap = std::max(GetHorzGap(a, b), GetVertGap(a, b));
        if (gap < 3 * lineHeight / 2)
            return {};
        count += gap < 3 * lineHeight && height <= 3 * lineHeight;
    }
    return count;
}

// The words of the column in the rows where both sides stand face to face.
CDivisionWordPointers collectFacingWords(const CIncutPathSteps& steps)
{
    CSInterval facingRows;
    for (const CIncutPathStep& step : steps) {
        const CSInterval rows = GetRows(step.ColumnWord->GetRect());
        if (Intersects(rows, GetRows(step.IncutWord->GetRect())))
            facingRows = GetHull(facingRows, rows);
    }
    CDivisionWordPointers words;
    for (const CIncutPathStep& step : steps) {
        if (GetOverlap(GetRows(step.ColumnWord->GetRect()), facingRows) > 0 &&
            std::ranges::find(words, step.ColumnWord) == words.end())
            words.Add(step.ColumnWord);
    }
    return words;
}

// Null: there is none.
const CDivisionWord* findLeftNeighbour(const CPartialIncutArea& area, const CDivisionWord& word)
{
    const CSRect& rect = word.GetRect();
    const CDivisionWord* best = nullptr;
    int bestOverlap = 0;
    for (const CDivisionWord* neighbour : area.Adjacency.GetNeighbours(word)) {
        const CSRect& other = neighbour->GetRect();
        const int overlap = GetVertOverlap(rect, other);
        if (other.right <= rect.left && rect.left - other.right <= 2 * area.LineHeight && overlap > bestOverlap) {
            best = neighbour;
            bestOverlap = overlap;
        }
    }
    return best;
}

// A mark or a splinter says little of its line: the word before it stands for it, if that is a better one.
const CDivisionWord* getTellingWord(const CPartialIncutArea& area, const CDivisionWord* word)
{
    constexpr CQuality sureText(819), goodText(409), noMark(102), maybeMark(512);
    const CSRect& rect = word->GetRect();
    const bool isBig = 2 * GetArea(rect) >= 3LL * area.LineHeight * area.LineHeight;
    const bool isWideText = rect.Width() >= 3 * rect.Height() && word->PunctuationQuality <= maybeMark;
    if (isBig || isWideText || word->Quality >= sureText)
        return word;
    const CDivisionWord* neighbour = findLeftNeighbour(area, *word);
    return neighbour != nullptr && neighbour->PunctuationQuality < noMark && neighbour->Quality >= goodText &&
                   (GetArea(neighbour->GetRect()) > 3 * GetArea(rect) || neighbour->Quality > sureText)
               ? neighbour
               : word;
}

// What the heights of the words cost. None: they are no lines of this column.
std::optional<int> rateLineHeights(const CPartialIncutArea& area, const CDivisionWordPointers& words)
{
    const int lineHeight = area.LineHeight;
    const int tolerance = std::max({lineHeight / 20, area.Content.GetResolution() / 100, 1});
    bool hasUsualHeight = false;
    Vtl::CArray<CWeightedValue> heights;
    for (const CDivisionWord* word : words) {
        const int height = word->GetKernelHeight();
        hasUsualHeight |= std::abs(height - lineHeight) < tolerance;
        const CSRect& rect = word->GetRect();
        if (word->IsText())
            heights.Add({height, std::clamp(rect.Width() / rect.Height(), 1, 10)});
    }
    if (heights.empty())
        return {};
    const auto [low, high] = std::minmax({GetWeightedMedian(heights), lineHeight});
    if (2 * high > 3 * low)
        return {};
    return RoundRational(Vtl::rational(3 * high, low) - 1) + !hasUsualHeight;
}

std::optional<int> rateColumnSide(const CPartialIncutArea& area, const CIncutPathSteps& steps)
{
    const int lineHeight = area.LineHeight;
    CDivisionWordsSet tallObjects;
    for (const CIncutPathStep& step : steps) {
        if (step.ColumnWord->IsObject() && step.ColumnWord->GetRect().Height() > lineHeight)
            tallObjects.Add(step.ColumnWord);
    }
    if (tallObjects.Size() >= tooManyFaults)
        return {};

    CDivisionWordPointers words = collectFacingWords(steps);
    for (const CDivisionWord*& word : words)
        word = getTellingWord(area, word);
    const bool hasHugeText = std::ranges::any_of(words, [&](const CDivisionWord* word) {
        return word->Kind == DWK_TextWord && word->GetKernelHeight() > 4 * lineHeight;
    });
    if (words.empty() || hasHugeText)
        return {};
    const auto tallWords =
        std::erase_if(words, [&](const CDivisionWord* word) { return word->GetKernelHeight() > 5 * lineHeight / 2; });

    const int faults = tallObjects.Size() + static_cast<int>(tallWords);
    const std::optional<int> heightsCost = rateLineHeights(area, words);
    return faults < tooManyFaults && heightsCost ? std::optional(30 * faults + *heightsCost) : std::nullopt;
}

// How far the path goes sideways for each pixel down, in quarters.
int getSlant(const CDivisionPath& path)
{
    int travel = 0;
    for (const CDivisionGraphEdge* edge : path)
        travel += std::abs(edge->GetSource().Point.x - edge->GetTarget().Point.x);
    const int height = std::abs(path.front()->GetSource().Point.y - path.back()->GetTarget().Point.y);
    return RoundRational({4 * travel, height + 1});
}

}

bool HasManyWeakEdges(const CDivisionPath& path)
{
    return std::ranges::count_if(path, [](const auto* edge) { return edge->GetPenalty() > 150; }) >= tooManyFaults;
}

std::optional<int> RatePartialIncutPath(const CPartialIncutArea& area, const CDivisionPath& path)
{
    const CIncutPathSteps steps = GetIncutPathSteps(path, area.IsRightSide);
    if (steps.empty() || doSidesShareWord(steps))
        return {};
    const int weakEdges = countWeakEdges(steps, area.LineHeight);
    if (weakEdges >= tooManyFaults)
        return {};
    const std::optional<int> nearObjects = countNearObjects(steps, area.LineHeight);
    if (!nearObjects || weakEdges + *nearObjects >= tooManyFaults)
        return {};
    const std::optional<int> columnCost = rateColumnSide(area, steps);
    if (!columnCost)
        return {};
    return -(300 * weakEdges + 200 * *nearObjects + *columnCost + getSlant(path));
}

}
