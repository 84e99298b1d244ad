/*
 * Proposes places of tables whose rules run in one direction only. For horizontal and then for
 * vertical rules, a finder joins them into pieces, grows stacks of pieces with nearly the same
 * ends, drops a stack that a long rule crosses, and trims, fits and adds the rest. Afterwards
 * pairs of horizontal rules that a white separator connects are tried, unless only separators
 * count. Results go into the search that the caller passes in, and its line height scales the
 * tolerances.
 */
#include "Tables/Hypotheses/HypothesesFamilies.h"
#include "Tables/Hypotheses/RuleTools.h"

namespace Velmora {

namespace {

using CPieces = CSeparatorsConglomerate::CPieces;
using CStack = Vtl::CDynamicBitSet; // numbers of pieces

constexpr int minStackSize = 3;
constexpr int maxRowInLineHeights = 6; // from one rule of a close stack to the next

// Whether it was drawn by the source document: then its ends are exact.
bool isFromSource(const CConglomeratePiece& piece)
{
    // A piece may be joined from several separators, and a single one without XInfo makes its ends
    // inexact.
    return std::ranges::all_of(
        piece.Separators, [](CSeparatorVariant separator) { return separator.GetSeparator().XInfo != nullptr; });
}

// How far two rules differ at either end, without sign. The sum limits the difference as a whole,
// the greater one keeps it from lying at one end. In a stack with a line height of 10, shifts of
// 12 and 8 pass the limit of 21 for the sum, but exact horizontal rules fail, as 12 is over 10.
struct CEndShifts {
    int Start, End;

    CEndShifts(CSInterval a, CSInterval b) : Start(std::abs(a.start - b.start)), End(std::abs(a.end - b.end)) {}
    int GetSum() const { return Start + End; }
    int GetGreater() const { return std::max(Start, End); }
};

// Stacks of rules that are parallel and equally long: the lines between rows, or columns, of a table without others.
class CRuleStacksFinder {
public:
    CRuleStacksFinder(CTableSearch& search, bool isVertical, int height)
        : search(search), isVertical(isVertical), height(height)
    {
        for (const CSeparatorVariant rule : search.Rules) {
            const int usualReach = rule.IsVertical() == isVertical ? 2 * height : Vtl::RoundDiv(height, 4);
            rules.AddSeparator(rule, GetReach(rule, usualReach, 2), Vtl::RoundDiv(height, 16));
        }
        // The pieces are read only after this, since their positions in the list are the numbers
        // that byStart, fromSource and the stacks use.
        rules.PrepareSeparators();
        for (int i = 0; i < getPieces().Size(); ++i) {
            byStart.Add(i);
            if (isFromSource(getPieces()[i]))
                fromSource.Set(i);
        }
        std::ranges::sort(byStart, {}, [this](int i) { return getStart(i); });
    }

    // First those of close rules, then what is left at any distance.
    void Find()
    {
        // Keeps rules from being seeds again, in the second pass too. It doesn't keep them out of
        // other stacks: grow() doesn't look at it, so a spaced stack can still take in rules of a
        // close one.
        CStack used;
        for (const bool isClose : {true, false}) {
            for (int seed = 0; seed < getPieces().Size() && !search.IsFull(); ++seed) {
                if (used.Has(seed))
                    continue;
                const CStack stack = grow(seed, isClose);
                if (stack.Count() < minStackSize)
                    continue;
                // Comes before the test for crossing, so the rules of a crossed stack are used up
                // as well and don't start it again.
                used |= stack;
                if (!isCrossed(stack))
                    propose(stack, isClose);
            }
        }
    }

private:
    const CPieces& getPieces() const { return rules.GetPieces(isVertical); }
    CSInterval getAlong(const CSRect& rect) const { return GetExtentAlong(rect, isVertical); }
    CSInterval getAcross(const CSRect& rect) const { return GetExtentAcross(rect, isVertical); }
    int getStart(int number) const { return getAlong(getPieces()[number].Rect).start; }

    template<class TVisitor>
    void forEach(const CStack& stack, const TVisitor& visit) const
    {
        for (int i = stack.Next(-1); i != -1; i = stack.Next(i))
            visit(getPieces()[i]);
    }

    // Only rules that start near one of the stack can join it: of thousands of dashes those are few.
    CStack grow(int seed, bool isClose) const
    {
        CStack stack;
        stack.Set(seed);
        CSRect bounds = getPieces()[seed].Rect;
        const auto start = [this](int number) { return getStart(number); };
        int firstStart = start(seed), lastStart = firstStart;
        for (bool hasGrown = true; hasGrown;) {
            hasGrown = false;
            // No partner is lost by this window: the shifts at both ends together may not exceed
            // getMaxShift(), so the one at the start can't either. A member taken in this round
            // widens the window only for the next.
            const auto from = std::ranges::lower_bound(byStart, firstStart - getMaxShift(), {}, start);
            const auto to = std::ranges::upper_bound(byStart, lastStart + getMaxShift(), {}, start);
            for (const int i : std::ranges::subrange(from, to)) {
                if (stack.Has(i) || !isNear(getPieces()[i].Rect, bounds, isClose) || !isAligned(i, stack, isClose))
                    continue;
                stack.Set(i);
                bounds |= getPieces()[i].Rect;
                firstStart = std::min(firstStart, start(i));
                lastStart = std::max(lastStart, start(i));
                hasGrown = true;
            }
        }
        return stack;
    }

    bool isNear(const CSRect& rule, const CSRect& stack, bool isClose) const
    {
        // A cheap test against the bounds of the whole stack, before isAligned() goes through its
        // members. Without isClose the distance across the rules doesn't matter.
        return isClose ? Intersects(InflatedAlong(rule, isVertical, getMaxShift(), maxRowInLineHeights * height), stack)
                       : Intersects(getAlong(rule), getAlong(stack));
    }

    // With at least one rule of the stack.
    bool isAligned(int number, const CStack& stack, bool isClose) const
    {
        const CSRect& rule = getPieces()[number].Rect;
        for (int i = stack.Next(-1); i != -1; i = stack.Next(i)) {
            const CSRect& other = getPieces()[i].Rect;
            if (isClose && GetGap(getAcross(rule), getAcross(other)) > maxRowInLineHeights * height)
                continue;
            const CEndShifts shifts(getAlong(rule), getAlong(other));
            const bool isExact = !isVertical && fromSource.Has(number) && fromSource.Has(i);
            if (shifts.GetSum() <= getMaxShift() && (!isExact || shifts.GetGreater() <= height))
                return true;
        }
        return false;
    }
    int getMaxShift() const { return 2 * height + 1; }

    // By a long rule in the other direction, away from the ends of both.
    bool isCrossed(const CStack& stack) const
    {
        const int minLength = (isVertical ? 4 : 3) * height;
        const int end = search.IsSourceText ? 2 * height / 3 : height;
        bool isCrossed = false;
        forEach(stack, [&](const CConglomeratePiece& piece) {
            // The piece shrinks in both directions: along it this leaves out its own ends, across
            // it those of the other rule. So rules that merely meet at a corner don't count as
            // crossing.
            const CSRect middle = Inflated(piece.Rect, -end, -end);
            isCrossed = isCrossed || std::ranges::any_of(piece.Links, [&](int link) {
                const CSRect& other = rules.GetPieces(!isVertical)[link].Rect;
                return getAcross(other).Length() >= minLength && Intersects(other, middle);
            });
        });
        return isCrossed;
    }

    void propose(const CStack& stack, bool isClose)
    {
        Vtl::CArray<CSRect> members;
        CSRect bounds;
        forEach(stack, [&](const CConglomeratePiece& piece) {
            members.Add(piece.Rect);
            bounds |= piece.Rect;
        });
        const CSRect rect = search.FitToWords(TrimToRules(bounds & search.Rect, members, isVertical), height / 2);
        // The distance of spaced rules isn't limited while their stack grows, so it is here: rules
        // 100 long may lie up to 800 apart, measured between their centers.
        constexpr int maxGapInLengths = 8;
        if (isClose || getMaxGap(members) <= maxGapInLengths * getAlong(rect).Length())
            search.Add(rect, isClose ? HS_AlignedRules : HS_SpacedRules);
    }

    int getMaxGap(const Vtl::CArray<CSRect>& members) const
    {
        Vtl::CArray<int> centers;
        for (const CSRect& rule : members)
            centers.Add(GetCenter(getAcross(rule)));
        // The pieces come in the order of their numbers, which needn't be their order across the
        // stack.
        std::ranges::sort(centers);
        int maxGap = 0;
        for (int i = 1; i < centers.Size(); ++i)
            maxGap = std::max(maxGap, centers[i] - centers[i - 1]);
        return maxGap;
    }

    CTableSearch& search;
    const bool isVertical;
    const int height;
    CSeparatorsConglomerate rules;
    Vtl::CDynamicBitSet fromSource; // numbers of pieces
    Vtl::CArray<int> byStart;       // the same
};

// A white separator that runs from rule to rule parts two columns between the first and the last line of a table.

CSeparatorKinds getKinds(const CConglomeratePiece& piece)
{
    CSeparatorKinds kinds;
    for (const CSeparatorVariant separator : piece.Separators)
        kinds |= separator.GetKind();
    return kinds;
}

// Horizontal rules that no vertical one of the same kind meets.
Vtl::CArray<const CConglomeratePiece*> getLooseRules(const CSeparatorsConglomerate& rules)
{
    // Points into the conglomerate passed in, which has to outlive the result unchanged.
    Vtl::CArray<const CConglomeratePiece*> loose;
    for (const CConglomeratePiece& piece : rules.GetHorizontal()) {
        const CSeparatorKinds kinds = getKinds(piece);
        if (std::ranges::none_of(
                piece.Links, [&](int link) { return kinds.HasAny(getKinds(rules.GetVertical()[link])); }))
            loose.Add(&piece);
    }
    return loose;
}

void findRulesJoinedByWhite(CTableSearch& search, int height)
{
    CSeparatorsConglomerate all;
    for (const CSeparatorVariant rule : search.Rules)
        all.AddSeparator(rule, GetReach(rule, 2 * height, 2), Vtl::RoundDiv(height, 16));
    all.PrepareSeparators();
    const auto rules = getLooseRules(all);

    // Null: none there, or several.
    const auto findRuleAt = [&](int x, int y) {
        const auto isThere = [&](const CConglomeratePiece* rule) {
            // A line height is cut off at each end and added above and below. So the separator may
            // stop short of the rule or run past it, but mustn't meet it near an end.
            const CSRect place = Inflated(rule->Rect, -height, height);
            return place.left <= x && x < place.right && place.top <= y && y < place.bottom;
        };
        const auto rule = std::ranges::find_if(rules, isThere);
        return rule != rules.end() && std::none_of(rule + 1, rules.end(), isThere) ? *rule : nullptr;
    };
    for (const CSeparatorVariant gap : search.WhiteSeparators) {
        const CConglomeratePiece* top = findRuleAt(gap.GetCenterX(), gap.GetTop());
        const CConglomeratePiece* bottom = findRuleAt(gap.GetCenterX(), gap.GetBottom());
        if (!top || !bottom)
            continue;
        const CEndShifts shifts(GetColumns(top->Rect), GetColumns(bottom->Rect));
        const bool isExact = isFromSource(*top) && isFromSource(*bottom);
        // Stricter than in stacks: at a line height of 20, shifts of 9 and 11 pass by their sum,
        // but not if both rules are exact, since 11 is over 10.
        if (shifts.GetSum() <= height && (!isExact || shifts.GetGreater() <= height / 2))
            search.Add(top->Rect | bottom->Rect, HS_SpacedRules);
    }
}

}

void FindByParallelRules(CTableSearch& search)
{
    // A negative line height would turn reaches and margins around. With 0 the rules of a stack
    // may still differ by 1.
    const int height = std::max(search.LineHeight, 0);
    for (const bool isVertical : {false, true})
        CRuleStacksFinder(search, isVertical, height).Find();
    if (!search.Params.IsSeparatorsOnly)
        findRulesJoinedByWhite(search, height);
}

}
