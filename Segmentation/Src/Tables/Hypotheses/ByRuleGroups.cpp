#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Tables/Hypotheses/RuleTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <climits>

namespace Velmora {

namespace {

CSRect trimToGroup(const CSRect& rect, const CSeparatorsConglomerate& group)
{
    CSRect trimmed;
    for (const bool isVertical : {false, true}) {
        Vtl::CArray<CSRect> rules;
        for (const CConglomeratePiece& piece : group.GetPieces(isVertical))
            rules.Add(piece.Rect);
        trimmed |= TrimToRules(rect, rules, isVertical);
    }
    return trimmed;
}

// Frames

// The first and the last piece that meet both of these; no such two: -1.
std::pair<int, int> findOuterLinks(const CSeparatorsConglomerate& group, bool isVertical, int first, int last)
{
    const Vtl::CDynamicBitSet common = group.GetCommonLinks(isVertical, first, last);
    const std::pair outer(common.Next(-1), common.Prev(INT_MAX));
    return outer.first != outer.second ? outer : std::pair(-1, -1);
}

// What lies on a frame or divides it starts none of its own.
void findFrames(CTableSearch& search, const CSeparatorsConglomerate& group)
{
    const auto& horizontal = group.GetHorizontal();
    const auto& vertical = group.GetVertical();
    const bool isBox = horizontal.Size() <= 2 && vertical.Size() <= 2;
    if (search.Params.IsSeparatorsOnly && isBox)
        return;
    Vtl::CDynamicBitSet used;
    for (int i = 0; i < horizontal.Size(); ++i) {
        if (used.Has(i))
            continue;
        for (int j = horizontal.Size() - 1; j > i && !search.IsFull(); --j) {
            if (used.Has(j))
                continue;
            const auto [left, right] = findOuterLinks(group, false, i, j);
            if (left == -1)
                continue;
            const auto [top, bottom] = findOuterLinks(group, true, left, right);
            if (top == -1)
                continue;
            used |= group.GetCommonLinks(true, left, right);
            const CSRect frame(vertical[left].Rect.left, horizontal[top].Rect.top, vertical[right].Rect.right,
                horizontal[bottom].Rect.bottom);
            search.Add(trimToGroup(frame & search.Rect, group), HS_RuledFrame);
        }
    }
}

void findFramesOfRules(CTableSearch& search, const CSeparatorVariants& rules, int height)
{
    CSeparatorsConglomerate all;
    for (const CSeparatorVariant rule : rules)
        all.AddSeparator(rule, GetReach(rule, Vtl::RoundDiv(height, 2), {1, 2}), Vtl::RoundDiv(height, 8));
    all.PrepareSeparators();
    all.PruneSeparators(2);
    for (const CSeparatorsConglomerate& group : all.BuildConglomerates())
        findFrames(search, group);
}

// Edges of tone and rows of dots may tie together what black rules keep apart, so these are also tried alone.
void findRuledFrames(CTableSearch& search, int height)
{
    findFramesOfRules(search, search.Rules, height);
    CSeparatorVariants black = search.Rules;
    std::erase_if(black, [](CSeparatorVariant rule) { return !rule.IsBlack(); });
    if (black.Size() < search.Rules.Size())
        findFramesOfRules(search, black, height);
}

// Groups

// Whether the place lies on the rule and not in an outer eighth of it.
bool isOnMiddle(int place, CSInterval rule)
{
    const int end = rule.Length() / 8;
    return rule.start + end <= place && place < rule.end - end;
}

// A frame, or rules that only meet at their ends, may be anything.
bool hasInnerCrossing(const CSeparatorsConglomerate& group)
{
    return std::ranges::any_of(group.GetHorizontal(), [&](const CConglomeratePiece& horizontal) {
        return std::ranges::any_of(horizontal.Links, [&](int link) {
            const CSRect& vertical = group.GetVertical()[link].Rect;
            return isOnMiddle(GetCenterX(vertical), GetColumns(horizontal.Rect)) ||
                   isOnMiddle(GetCenterY(horizontal.Rect), GetRows(vertical));
        });
    });
}

// Rows or columns on the edge of a table often have no rule outside; the lines of text tell how far they reach.
CSRect extendByLines(const CTableSearch& search, const CSRect& rect)
{
    constexpr CQuality goodQuality(920);
    CSRect extended = rect;
    for (const CLineFragment* line : CollectObjectsInRect(*search.Lines, rect)) {
        const CSRect& place = line->GetRect();
        if (Contains(rect, place) || line->GetTextQuality() <= goodQuality ||
            GetArea(place) > 2 * GetArea(place & rect))
            continue;
        for (const CWordFragment* word : line->GetWordFragments())
            if (word->TextQuality != CQuality::WorstQuality)
                extended |= word->GetRect();
    }
    return extended;
}

void findCrossingGroups(CTableSearch& search, int height)
{
    CSeparatorsConglomerate all;
    for (const CSeparatorVariant rule : search.Rules)
        all.AddSeparator(rule, GetReach(rule, Vtl::RoundDiv(height, 4), 1), Vtl::RoundDiv(height, 16));
    all.PrepareSeparators();
    for (const CSeparatorsConglomerate& group : all.BuildConglomerates()) {
        if (search.IsFull())
            return;
        if (group.GetPiecesCount() < search.Params.MinGroupSize || !hasInnerCrossing(group))
            continue;
        const CSRect rect = search.FitToWords(trimToGroup(group.GetRect() & search.Rect, group), height / 3);
        search.Add(search.Params.IsExtendedSearch ? extendByLines(search, rect) : rect, HS_CrossingGroup);
    }
}

}

void FindByRuleGroups(CTableSearch& search)
{
    const int height = std::max(search.LineHeight, 0);
    findRuledFrames(search, height);
    findCrossingGroups(search, height);
}

}
