/*
 * Decides for the edges of a division path which of the two words is cut off and which stays with
 * the column, and gathers the words of an incut from that. The cut-off words of the first path
 * start a walk over the adjacency graph, and what it reaches is the incut. Around that set, seeds
 * are then sought: edges whose outer word seems foreign to the column's line, so that the incut
 * could grow there. The results point to edges and words of the graph and own nothing.
 */
#include "MultiColumn/DivisionGraph/PartialIncutSides.h"

#include "Platform/Image/RunList.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

bool haveCommonRows(const CDivisionWord& a, const CDivisionWord& b)
{
    return Intersects(GetRows(a.GetRect()), GetRows(b.GetRect()));
}
bool haveCommonColumns(const CDivisionWord& a, const CDivisionWord& b)
{
    return Intersects(GetColumns(a.GetRect()), GetColumns(b.GetRect()));
}

// Rows without pixels: that of the end marker.
int getFirstColumn(const CDivisionWord& word, int y)
{
    return word.HasShape() ? word.OwnRegion->GetRow(y)->start : word.GetRect().left;
}

// By the first row that both have in common, for shapes may reach around each other.
bool isLeftOf(const CDivisionWord& a, const CDivisionWord& b)
{
    // A row counts only if both words have pixels in it: an empty row yields the end marker's
    // start, and taking the larger start then rules the row out. If no row counts, the left sides
    // of the rectangles decide.
    const CSRect common = a.GetRect() & b.GetRect();
    for (int y = common.top; y < common.bottom; ++y) {
        const int startOfA = getFirstColumn(a, y), startOfB = getFirstColumn(b, y);
        if (std::max(startOfA, startOfB) < Image::EndOfRuns.start)
            return startOfA < startOfB;
    }
    return a.GetRect().left < b.GetRect().left;
}

// Going down, an incut at the left side is on the left; going right, it is below.
bool isFirstWordOnLeftIncut(const CDivisionGraphEdge& edge)
{
    const CDivisionWord &first = edge.FirstWord, &second = edge.SecondWord;
    if (haveCommonRows(first, second))
        return isLeftOf(first, second);
    // Without common rows the direction of the edge has to decide. Going right from x = 100 to 300
    // at nearly the same height, with tops at 50 and 80, the last line compares true with false:
    // the first word isn't on the incut, the lower one is.
    const CSPoint from = edge.GetSource().Point, to = edge.GetTarget().Point;
    const bool isSteep = std::abs(from.x - to.x) <= std::abs(from.y - to.y);
    if (isSteep && !haveCommonColumns(first, second))
        return (first.GetRect().left < second.GetRect().left) == (from.y < to.y);
    return (first.GetRect().top < second.GetRect().top) == (from.x > to.x);
}

// Whether a rule, an edge of tones or a white column runs down the whole gap between the words.
bool hasSeparatorBetween(const CPageContent& content, const CSRect& a, const CSRect& b)
{
    // With words at columns 100 to 200 and 240 to 400, the gap has the columns 200 to 240 and the
    // rows that both share. Words that overlap in columns leave it empty, which counts as no
    // separator.
    const CSRect gap(
        std::min(a.right, b.right), std::max(a.top, b.top), std::max(a.left, b.left), std::min(a.bottom, b.bottom));
    return !gap.IsEmpty() &&
           std::ranges::any_of(CollectSeparatorVariantsInRect(content, gap, true, SK_Black | SK_Gradient | SK_White),
               [&](const CSeparatorVariant& separator) {
                   return Contains(GetRows(separator.GetRect()), GetRows(gap));
               });
}

// Whether the incut word of the step surely doesn't belong to the line of the column that it stands beside.
bool isHeldApart(const CPartialIncutArea& area, const CIncutPathStep& step)
{
    const CDivisionWord &outer = *step.IncutWord, &inner = *step.ColumnWord;
    const CSRect& rect = outer.GetRect();
    const int columnHeight = inner.GetKernelHeight();
    // Nothing is held apart from a column word that is itself far taller than the column's text:
    // at a line height of 20, more than 50 pixels.
    if (2 * columnHeight > 5 * area.LineHeight)
        return false;
    const bool isBigObject = outer.IsObject() && std::min(rect.Width(), rect.Height()) > area.LineHeight;
    const bool isMuchTaller = !inner.IsMark() && 2 * outer.GetKernelHeight() > 5 * columnHeight;
    return isBigObject || isMuchTaller ||
           (outer.IsPoorText() && GetHorzGap(rect, inner.GetRect()) > 2 * columnHeight) ||
           hasSeparatorBetween(area.Content, rect, inner.GetRect());
}

}

CIncutPathStep::CIncutPathStep(const CDivisionGraphEdge& edge, bool isRightSide)
    : Edge(&edge), IncutWord(&edge.FirstWord), ColumnWord(&edge.SecondWord)
{
    // The question is put for a left incut; for a right one the sides are mirrored, so there the
    // first word is the incut's when the answer is false.
    if (isFirstWordOnLeftIncut(edge) == isRightSide)
        std::swap(IncutWord, ColumnWord);
}

CIncutPathSteps GetIncutPathSteps(const CDivisionPath& path, bool isRightSide)
{
    CIncutPathSteps steps;
    steps.Reserve(path.Size());
    for (const CDivisionGraphEdge* edge : path)
        steps.Add({*edge, isRightSide});
    return steps;
}

CDivisionWordsSet CollectIncutWords(const CPartialIncutArea& area, std::span<const CDivisionPath> paths)
{
    CDivisionWordPointers words;
    // There must be at least one path. The first is also among those that the walk may not step
    // across, so its edges don't let the column's words in.
    for (const CIncutPathStep& step : GetIncutPathSteps(paths.front(), area.IsRightSide))
        words.Add(step.IncutWord);
    CDivisionWordsSet incutWords;
    for (const CDivisionWord* word : area.Adjacency.CollectConnectedWords(words, paths))
        incutWords.Add(word);
    return incutWords;
}

CIncutPathSteps FindIncutSeeds(const CPartialIncutArea& area, const CDivisionWordsSet& incutWords)
{
    CSInterval rows;
    for (const CDivisionWord* word : incutWords)
        rows = GetHull(rows, GetRows(word->GetRect()));
    const auto isBesideIncut = [&](const CDivisionWord& word) { return Intersects(GetRows(word.GetRect()), rows); };
    // An incut word further inside the column shows that the incut has passed the word already.
    const auto isPassed = [&](const CDivisionWord& word) {
        return std::ranges::any_of(incutWords, [&](const CDivisionWord* other) {
            return haveCommonRows(*other, word) && !haveCommonColumns(*other, word) &&
                   (other->GetRect().left > word.GetRect().left) != area.IsRightSide;
        });
    };

    CIncutPathSteps seeds;
    CDivisionWordsSet seedWords;
    for (const CDivisionGraphNode* node : area.Graph.GetNodes()) {
        for (const auto& edge : node->GetOutEdges()) {
            const CDivisionWord &first = edge->FirstWord, &second = edge->SecondWord;
            if (!isBesideIncut(first) || !isBesideIncut(second) || !haveCommonRows(first, second))
                continue;
            const CIncutPathStep step(*edge, area.IsRightSide);
            const CDivisionWord& word = *step.IncutWord;
            // A word is noted only once it is accepted, so one that isn't held apart from this
            // neighbour gets another chance at a later edge.
            if (!incutWords.Has(&word) && !seedWords.Has(&word) && isHeldApart(area, step) && !isPassed(word)) {
                seeds.Add(step);
                seedWords.Add(&word);
            }
        }
    }
    return seeds;
}

}
