#include "MultiColumn/DivisionGraph/IntercolumnPathsFinder.h"

#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <climits>
#include <unordered_set>

// What may be a piece of a gap between columns is copied into a graph of its own. Each connected part of it has one
// path, the cheapest from its top to its bottom. Of these stay the tall ones with text on both sides that agree with
// the path which most clearly parts two columns.

namespace Velmora {

namespace {

struct CNeighbours {
    const CDivisionWord &Left, &Right;
};

CNeighbours getNeighbours(const CDivisionGraphEdge& edge)
{
    const bool isFirstLeft = edge.FirstWord.GetRect().left < edge.SecondWord.GetRect().left;
    return isFirstLeft ? CNeighbours{edge.FirstWord, edge.SecondWord} : CNeighbours{edge.SecondWord, edge.FirstWord};
}

bool isOfOneLine(const CDivisionGraphEdge& edge)
{
    return Intersects(GetRows(edge.FirstWord.GetRect()), GetRows(edge.SecondWord.GetRect()));
}

// The rows between two nodes, as far as words stand beside the edges at both ends.
CSInterval getRowsBesideText(const CDivisionGraphNode& top, const CDivisionGraphEdge& topEdge,
    const CDivisionGraphNode& bottom, const CDivisionGraphEdge& bottomEdge)
{
    const CSRect firstWords = topEdge.FirstWord.GetRect() | topEdge.SecondWord.GetRect();
    const CSRect lastWords = bottomEdge.FirstWord.GetRect() | bottomEdge.SecondWord.GetRect();
    return {std::max(top.Point.y, firstWords.top), std::min(bottom.Point.y, lastWords.bottom)};
}

// Possible paths

// Between words side by side that don't both stand on one side of the interval, nor belong together in one line.
bool mayPartColumns(const CDivisionGraphEdge& edge, CSInterval interval)
{
    constexpr int penaltyWithinLine = 150;
    const CSRect &first = edge.FirstWord.GetRect(), &second = edge.SecondWord.GetRect();
    return !Intersects(GetColumns(first), GetColumns(second)) && std::max(first.left, second.left) >= interval.start &&
           std::min(first.right, second.right) <= interval.end &&
           !(isOfOneLine(edge) && edge.GetPenalty() >= penaltyWithinLine);
}

void copyGapsBetweenColumns(const CDivisionGraph& graph, CSInterval interval, CDivisionSubgraph& gaps)
{
    for (const CDivisionGraphEdge* edge : graph.GetForwardEdges()) {
        if (mayPartColumns(*edge, interval))
            gaps.CopyEdgePair(*edge);
    }
}

Vtl::CArray<CDivisionNodes> findConnectedParts(const CDivisionGraph& graph)
{
    Vtl::CArray<CDivisionNodes> parts;
    std::unordered_set<const CDivisionGraphNode*> visited;
    for (const CDivisionGraphNode* node : graph.GetNodes()) {
        CDivisionNodes part, waiting{node};
        while (!waiting.empty()) {
            const CDivisionGraphNode* const next = waiting.back();
            waiting.pop_back();
            if (!visited.insert(next).second)
                continue;
            part.Add(next);
            for (const auto& edge : next->GetOutEdges())
                waiting.Add(&edge->GetTarget());
        }
        if (!part.empty())
            parts.Add(std::move(part));
    }
    return parts;
}

// A connected part of the white.
struct CGap {
    const CDivisionGraphNode *Top, *Bottom;
    CSInterval Rows;
    CDivisionPath Path = {}; // once it is known
};

CGap getGap(const CDivisionNodes& nodes)
{
    // Of several nodes in one row, that with the cheapest way on.
    const auto getCost = [](const CDivisionGraphNode* node) {
        int cost = INT_MAX;
        for (const auto& edge : node->GetOutEdges())
            cost = std::min(cost, edge->GetAbsolutePenalty());
        return cost;
    };
    const auto* const top = *std::ranges::min_element(
        nodes, {}, [&](const auto* node) { return std::pair<int, int>(node->Point.y, getCost(node)); });
    const auto* const bottom = *std::ranges::min_element(
        nodes, {}, [&](const auto* node) { return std::pair<int, int>(-node->Point.y, getCost(node)); });
    return {top, bottom, getRowsBesideText(*top, *top->GetOutEdges().front(), *bottom, *bottom->GetOutEdges().front())};
}

// Of gaps side by side only the tallest stays; of equally tall ones the last.
Vtl::CArray<CGap> findTallestGaps(const CDivisionGraph& graph)
{
    Vtl::CArray<CGap> gaps;
    for (const CDivisionNodes& nodes : findConnectedParts(graph)) {
        const CGap gap = getGap(nodes);
        bool isTallest = !gap.Rows.IsEmpty();
        std::erase_if(gaps, [&](const CGap& other) {
            if (!isTallest || !Intersects(gap.Rows, other.Rows))
                return false;
            isTallest = gap.Rows.Length() >= other.Rows.Length();
            return isTallest;
        });
        if (isTallest)
            gaps.Add(gap);
    }
    return gaps;
}

// A low path needs a wide gap with proper text on both sides.
bool hasTextFarApart(const CDivisionPath& path, int lineHeight, bool isSourceText)
{
    constexpr CQuality minQuality{308};
    int left = INT_MIN, right = INT_MAX, leftHeight = 0, rightHeight = 0;
    CQuality leftQuality = CQuality::WorstQuality, rightQuality = CQuality::WorstQuality;
    for (const CDivisionGraphEdge* edge : path) {
        const auto& [leftWord, rightWord] = getNeighbours(*edge);
        left = std::max<int>(left, leftWord.GetRect().right);
        right = std::min<int>(right, rightWord.GetRect().left);
        leftHeight = std::max(leftHeight, leftWord.GetRect().Height());
        rightHeight = std::max(rightHeight, rightWord.GetRect().Height());
        leftQuality = std::max(leftQuality, leftWord.Quality);
        rightQuality = std::max(rightQuality, rightWord.Quality);
    }
    return path.Size() >= 2 && right - left >= (isSourceText ? 2 * lineHeight / 3 : 3 * lineHeight / 2) &&
           std::min(leftHeight, rightHeight) <= 9 * lineHeight / 2 && std::min(leftQuality, rightQuality) >= minQuality;
}

// Back up between two words of one line.
bool isClimbing(const CDivisionGraphEdge* edge)
{
    return edge->GetSource().Point.y > edge->GetTarget().Point.y && edge->IsBetweenWordsSideBySide();
}

// Which paths agree

// Each word stands where it was met first.
struct CSideWords {
    explicit CSideWords(const CDivisionPath& path)
    {
        std::unordered_set<const CDivisionWord*> placed;
        for (const CDivisionGraphEdge* edge : path) {
            const auto& [left, right] = getNeighbours(*edge);
            if (placed.insert(&left).second)
                Left.Add(&left);
            if (placed.insert(&right).second)
                Right.Add(&right);
        }
    }
    CDivisionWordPointers Left, Right;
};

// The ends of a long path often lead around the text.
CDivisionPath withoutEnds(const CDivisionPath& path, int maxWholeLength)
{
    return path.Size() > maxWholeLength ? CDivisionPath(path.begin() + 1, path.end() - 1) : path;
}

// How clearly the path runs between lines of text: 0 to 2.
int getTextClarity(const CDivisionPath& path, int lineHeight)
{
    struct CCounts {
        int Typical = 0, Strong = 0;
    };
    const auto countWords = [&](const CDivisionWordPointers& words) {
        constexpr CQuality typical{512}, strong{921};
        CCounts counts;
        for (const CDivisionWord* word : words) {
            const int height = word->GetKernelHeight();
            const CSRect& rect = word->GetRect();
            if (3 * height >= 2 * lineHeight && 2 * height <= 3 * lineHeight && rect.Width() >= 2 * rect.Height() &&
                word->Quality >= typical) {
                ++counts.Typical;
                counts.Strong += word->Quality >= strong || rect.Width() >= 5 * rect.Height();
            }
        }
        return counts;
    };
    const CSideWords words(path);
    const CCounts left = countWords(words.Left), right = countWords(words.Right);
    if (left.Strong + right.Strong >= 8 && std::min(left.Strong, right.Strong) >= 2)
        return 2;
    return left.Typical + right.Typical >= 6 && std::min(left.Typical, right.Typical) >= 2 &&
           left.Strong + right.Strong >= 1;
}

// The clearest; of equally clear ones, that nearest to the centre of the interval.
const CGap& getMainGap(const Vtl::CArray<CGap>& gaps, CSInterval interval, int lineHeight)
{
    return *std::ranges::min_element(gaps, {}, [&](const CGap& gap) {
        const int x = GetPathsMedianX({&gap.Path, 1}, interval);
        return std::pair(-getTextClarity(gap.Path, lineHeight), x == -1 ? INT_MAX : std::abs(x - GetCenter(interval)));
    });
}

// What three quarters of the words on either side leave free. Empty: they overlap, or there are none.
CSInterval getCorridor(const CDivisionPath& path, int lineHeight)
{
    const auto getEnds = [&](const CDivisionWordPointers& words, int16_t CSRect::*end) {
        constexpr CQuality minQuality{512};
        Vtl::CArray<int> ends;
        for (const CDivisionWord* word : words) {
            const int size = std::max(word->GetRect().Width(), word->GetRect().Height());
            if (2 * size >= 3 * lineHeight || (4 * size > 3 * lineHeight && word->Quality >= minQuality))
                ends.Add(word->GetRect().*end);
        }
        return ends;
    };
    const CSideWords words(withoutEnds(path, 6));
    const Vtl::CArray<int> left = getEnds(words.Left, &CSRect::right), right = getEnds(words.Right, &CSRect::left);
    return left.empty() || right.empty() ? CSInterval()
                                         : CSInterval(GetQuantile(left, {3, 4}), GetQuantile(right, {1, 4}));
}

// Whether the path, where it parts words of one line, mostly runs through gaps that are too narrow for the corridor.
bool crossesLines(const CDivisionPath& path, int corridorWidth, CSInterval middle)
{
    int narrowCount = 0, count = 0;
    for (const CDivisionGraphEdge* edge : path) {
        if (!isOfOneLine(*edge))
            continue;
        ++count;
        if (GetHorzGap(edge->FirstWord.GetRect(), edge->SecondWord.GetRect()) < corridorWidth / 2) {
            const CSInterval rows(edge->GetSource().Point.y, edge->GetTarget().Point.y);
            narrowCount += !rows.IsEmpty() && !middle.IsEmpty() && Intersects(rows, middle) ? 2 : 1;
        }
    }
    return 10 * narrowCount > 3 * count;
}

// Whether the path leads through the text on either side of the corridor. Its middle counts twice.
bool conflictsWith(CSInterval corridor, const CDivisionPath& wholePath)
{
    const CDivisionPath path = withoutEnds(wholePath, 10);
    const CSInterval rows =
        getRowsBesideText(path.front()->GetSource(), *path.front(), path.back()->GetTarget(), *path.back());
    const int third = rows.Length() / 3;
    const CSInterval middle(rows.start + third, rows.end - third);
    const auto areIntruding = [&](const CDivisionWordPointers& words, const auto& isIntruding) {
        int weight = 0;
        for (const CDivisionWord* word : words) {
            if (isIntruding(word->GetRect()))
                weight += !middle.IsEmpty() && Intersects(GetRows(word->GetRect()), middle) ? 2 : 1;
        }
        return weight > 3 * words.Size() / 10;
    };
    const CSideWords words(path);
    const int quarter = corridor.Length() / 4;
    return areIntruding(words.Left, [&](const CSRect& word) { return word.right > corridor.end - quarter; }) ||
           areIntruding(words.Right, [&](const CSRect& word) { return word.left < corridor.start + quarter; }) ||
           crossesLines(path, corridor.Length(), middle);
}

}

CDivisionPaths FindIntercolumnPaths(const CDivisionGraph& graph, CSInterval interval, int lineHeight, bool isSourceText)
{
    CDivisionSubgraph white;
    copyGapsBetweenColumns(graph, interval, white);
    Vtl::CArray<CGap> gaps;
    for (CGap& gap : findTallestGaps(white.Graph)) {
        if (gap.Rows.Length() < 9 * lineHeight / 2)
            continue;
        gap.Path = white.GetOriginal(CDijkstraPathFinder(*gap.Top).FindPath(*gap.Bottom).Path);
        const bool isTall = gap.Rows.Length() >= 9 * lineHeight;
        if ((isTall || hasTextFarApart(gap.Path, lineHeight, isSourceText)) &&
            std::ranges::none_of(gap.Path, isClimbing))
            gaps.Add(std::move(gap));
    }
    if (gaps.Size() >= 2) {
        const CDivisionPath mainPath = getMainGap(gaps, interval, lineHeight).Path;
        const CSInterval corridor = getCorridor(mainPath, lineHeight);
        std::erase_if(gaps, [&](const CGap& gap) {
            return !corridor.IsEmpty() && gap.Path != mainPath && conflictsWith(corridor, gap.Path);
        });
    }

    Vtl::QuickSort(gaps, [](const CGap& a, const CGap& b) { return a.Rows.start < b.Rows.start; });
    CDivisionPaths paths;
    for (CGap& gap : gaps)
        paths.Add(std::move(gap.Path));
    return paths;
}

}
