/*
 * Makes alternative sets of horizontal split points from one list of candidates. CDoubts measures
 * the table once, and each of its rules returns the changed set, or none if it changes nothing, so
 * that callers add no mere copy of what they passed in. GenerateHypotheses first strips
 * unconfirmed dots and gradients and then thins out what is left step by step.
 * GenerateExplicitHypotheses applies the rules to drawn candidates, singly and in combination.
 * Different rules may still lead to equal sets, which are not filtered out here.
 */
#include "TableStructures/Generators/DashTableHorzSplitsHypothesesGenerator.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

#include <optional>
#include <set>

// Dots and edges of tones are doubted wherever no solid line runs along them. Solid lines are doubted when they were
// hardly recognised, when they are thinner than others, and when their dashes are as long as those that fill cells.

namespace Velmora {

namespace {

// What a rule leaves of a set; none: all of it.
using CChangedSet = std::optional<CSplitPoints>;

template<class TTest>
CChangedSet dropIf(const CSplitPoints& splitPoints, const TTest& isDoubtful)
{
    // Selecting can only remove, so comparing the sizes is enough to see a change.
    const CSplitPoints rest =
        SelectSplitPoints(splitPoints, [&](const CSplitPoint& splitPoint) { return !isDoubtful(splitPoint); });
    return rest.Size() < splitPoints.Size() ? CChangedSet(rest) : std::nullopt;
}

bool isMostlyOfType(const CSplitPoints& splitPoints, CSplitPointTypes types)
{
    // Weighed by length, not by number: one wide rule outweighs several short ones. An empty set
    // is of no type, since 0 < 0 fails.
    int total = 0, typed = 0;
    for (const auto& splitPoint : splitPoints) {
        total += splitPoint->GetRect().Width();
        typed += CalculateSplitPointLength(*splitPoint, types);
    }
    return total / 2 < typed;
}

int getLongestPieceLength(const CSplitPoint& splitPoint, CSplitPointTypes types)
{
    // The longest single piece, not a sum; 0 if none has the types. Many short dashes therefore
    // never pass for a long rule.
    int length = 0;
    for (const CSplitPointPiece& piece : splitPoint.GetPieces()) {
        if (piece.Type.HasAny(types))
            length = std::max(length, piece.Rect.Width());
    }
    return length;
}

// Holds what the rules share: measures in pixels and the black horizontal lines in the table. The
// candidates are read only by the constructor, while the parameters must outlive the object.
class CDoubts {
public:
    CDoubts(const CTableStructuresGeneratorsCommonParams& params, const CSplitPoints& candidates)
        : params(params),
          lineHeight(params.AverageLineHeight),
          tableWidth(params.TableRect.Width()),
          point(PointsToPixels(1, params.GetResolution())),
          confirmingTypes(SPT_BlackSeparator),
          lines(CollectObjectsInRect(*params.GetContent().BlackSeparators[false], params.TableRect))
    {
        // Where gradients are the usual rule, they may confirm as well. A stretch of gradient then
        // lies within itself, so isConfirmed no longer doubts it.
        if (isMostlyOfType(candidates, SPT_GradientSeparator))
            confirmingTypes |= SPT_GradientSeparator;
    }

    // These two leave a set alone that mostly consists of the types.
    CChangedSet StripPiecesOfType(const CSplitPoints& splitPoints, CSplitPointTypes types) const;
    CChangedSet DropOfType(const CSplitPoints& splitPoints, CSplitPointTypes types) const;
    CChangedSet DropThinWhiteGaps(const CSplitPoints& splitPoints, int minThickness) const;
    CChangedSet DropShort(const CSplitPoints& splitPoints, const CSplitPoints& columns) const;
    CChangedSet DropWeakLines(const CSplitPoints& splitPoints) const;
    CChangedSet DropThinLines(const CSplitPoints& splitPoints) const;
    // The dashes are compared with the dots of dotted lines, or with what is usual among themselves.
    CChangedSet DropDashedLines(const CSplitPoints& splitPoints, bool areLikeDots) const;

private:
    bool isConfirmed(const CSplitPoint& splitPoint, CSplitPointTypes types) const;
    template<class TTest>
    Vtl::CArray<int> collectCentres(const TTest& isDoubtful) const;
    int findDashLength() const;
    int findDotLength() const;
    int getCommonLength(Vtl::CArray<int> lengths) const;
    bool isDashed(const CBlackSeparator& line, int dashLength) const;

    const CTableStructuresGeneratorsCommonParams& params;
    const int lineHeight, tableWidth, point; // pixels
    CSplitPointTypes confirmingTypes;
    const Vtl::CArray<const CBlackSeparator*> lines; // horizontal
};

CChangedSet CDoubts::StripPiecesOfType(const CSplitPoints& splitPoints, CSplitPointTypes types) const
{
    if (isMostlyOfType(splitPoints, types))
        return std::nullopt;
    CSplitPoints stripped;
    bool isChanged = false;
    for (const auto& splitPoint : splitPoints) {
        // Kept whole if it has no such piece, if one ruled piece is longer than 5/6 of the table,
        // or if solid lines confirm it. With a width of 600, a piece of 501 saves it and one of
        // 500 does not.
        if (!splitPoint->HasType(types) || 6 * getLongestPieceLength(*splitPoint, SPT_Ruled) > 5 * tableWidth ||
            isConfirmed(*splitPoint, types)) {
            stripped.Add(splitPoint);
            continue;
        }
        isChanged = true;
        // Works on a copy of the pieces, as the split point is shared with the candidates; a new
        // one is made from what remains.
        CSplitPointPieces pieces = splitPoint->GetPieces();
        std::erase_if(pieces, [&](const CSplitPointPiece& piece) { return piece.Type.HasAny(types); });
        // A split point that consisted of the doubted types alone disappears.
        if (!pieces.empty())
            stripped.Add(new CSplitPoint(false, pieces));
    }
    return isChanged ? CChangedSet(stripped) : std::nullopt;
}

CChangedSet CDoubts::DropOfType(const CSplitPoints& splitPoints, CSplitPointTypes types) const
{
    if (isMostlyOfType(splitPoints, types))
        return std::nullopt;
    // Unlike StripPiecesOfType, this drops the whole split point, and a long piece does not save
    // it.
    return dropIf(splitPoints,
        [&](const CSplitPoint& splitPoint) { return splitPoint.HasType(types) && !isConfirmed(splitPoint, types); });
}

// Whether a solid line runs along each stretch of pieces of these types.
bool CDoubts::isConfirmed(const CSplitPoint& splitPoint, CSplitPointTypes types) const
{
    // One line must cover the whole stretch, give or take a point at each end; two lines that
    // cover half each do not count. With a point of 4 pixels, a line at 100-500 confirms 97-503
    // but not 95-503. Without a stretch of the types the answer is true, so callers ask HasType
    // first.
    const CIntervals confirming = splitPoint.GetPiecesIntervals(confirmingTypes);
    return std::ranges::all_of(splitPoint.GetPiecesIntervals(types), [&](CSInterval stretch) {
        return std::ranges::any_of(confirming, [&](CSInterval line) {
            return Contains({line.start - point, line.end + point}, stretch);
        });
    });
}

CChangedSet CDoubts::DropThinWhiteGaps(const CSplitPoints& splitPoints, int minThickness) const
{
    // Only plain white is dropped: a split point that is drawn, or has a visible separator in its
    // rect, stays however thin it is.
    return dropIf(splitPoints, [&](const CSplitPoint& splitPoint) {
        return splitPoint.HasType(SPT_WhiteGap) && !splitPoint.IsExplicit() &&
               splitPoint.GetRect().Height() < minThickness &&
               !HasSeparatorsInRect(params.GetContent(), splitPoint.GetRect(), false, SK_Visible);
    });
}

CChangedSet CDoubts::DropShort(const CSplitPoints& splitPoints, const CSplitPoints& columns) const
{
    CChangedSet rest = dropIf(splitPoints,
        [&](const CSplitPoint& splitPoint) { return !IsLongDrawnSplitPoint(params, splitPoint, columns); });
    // None also if no candidate is long, so this rule never yields an empty set.
    if (!rest || rest->empty())
        return std::nullopt;
    // Merging happens only after something was dropped; otherwise the set is reported as
    // unchanged.
    MergeSplitPoints(*rest, 0);
    return rest;
}

// The y of the doubtful lines.
template<class TTest>
Vtl::CArray<int> CDoubts::collectCentres(const TTest& isDoubtful) const
{
    // Only the height is kept. A split point is later doubted if any doubtful line lies at its
    // height, wherever in the row that line is.
    Vtl::CArray<int> centres;
    for (const CBlackSeparator* line : lines) {
        if (isDoubtful(*line))
            centres.Add(GetCenterY(line->GetRect()));
    }
    return centres;
}

bool isAtAnyOf(const CSplitPoint& splitPoint, const Vtl::CArray<int>& centres)
{
    const CSRect& rect = splitPoint.GetRect();
    // The top belongs to the rect and the bottom does not, so a line centred on the bottom edge is
    // no match.
    return std::ranges::any_of(centres, [&](int y) { return rect.top <= y && y < rect.bottom; });
}

CChangedSet CDoubts::DropWeakLines(const CSplitPoints& splitPoints) const
{
    const auto centres = collectCentres([](const CBlackSeparator& line) { return line.Quality < 921; });
    // A weak line is not enough by itself. Black pieces over more than 3/4 of the table's width,
    // or one drawn piece over more than 5/6 of it, keep the split point: with a width of 800, 601
    // black pixels save it and 600 do not.
    return dropIf(splitPoints, [&](const CSplitPoint& splitPoint) {
        return isAtAnyOf(splitPoint, centres) &&
               4 * CalculateSplitPointLength(splitPoint, SPT_BlackSeparator) <= 3 * tableWidth &&
               6 * getLongestPieceLength(splitPoint, SPT_Explicit) <= 5 * tableWidth;
    });
}

CChangedSet CDoubts::DropThinLines(const CSplitPoints& splitPoints) const
{
    // Without lines there is no median to compare with.
    if (lines.empty())
        return std::nullopt;
    Vtl::CArray<CWeightedValue> thicknesses;
    // Weighted by width, so that many short dashes do not outvote a few long rules.
    for (const CBlackSeparator* line : lines)
        thicknesses.Add({RoundRational(line->EstimateThickness()), line->GetRect().Width()});
    const int usualThickness = GetWeightedMedian(thicknesses);
    // With a usual thickness of 6, a line of 2 is doubted and one of 3 is not.
    const auto centres =
        collectCentres([&](const CBlackSeparator& line) { return 2 * line.EstimateThickness() < usualThickness; });
    return dropIf(splitPoints, [&](const CSplitPoint& splitPoint) { return isAtAnyOf(splitPoint, centres); });
}

CChangedSet CDoubts::DropDashedLines(const CSplitPoints& splitPoints, bool areLikeDots) const
{
    // Dashes are not judged in source text; -1 also comes back when no common length was found.
    const int dashLength = params.IsSourceText() ? -1 : areLikeDots ? findDotLength() : findDashLength();
    if (dashLength == -1)
        return std::nullopt;
    const auto centres = collectCentres([&](const CBlackSeparator& line) { return isDashed(line, dashLength); });
    return dropIf(splitPoints, [&](const CSplitPoint& splitPoint) { return isAtAnyOf(splitPoint, centres); });
}

// In ascending order.
Vtl::CArray<int> getDashLengths(const CBlackSeparator& line)
{
    Vtl::CArray<int> lengths;
    // A line without raster information gives no lengths, and isDashed then says no.
    if (line.RasterInfo != nullptr) {
        for (const auto& dash : line.RasterInfo->Components)
            lengths.Add(dash->GetRect().Width());
    }
    // The callers rely on this order for the quantile, the median, and the shortest and longest
    // dash.
    std::ranges::sort(lengths);
    return lengths;
}

// -1: the lines differ, or there are none that tell.
int CDoubts::findDashLength() const
{
    int dashedCount = 0;
    Vtl::CArray<int> usualLengths;
    for (const CBlackSeparator* line : lines) {
        const Vtl::CArray<int> lengths = getDashLengths(*line);
        // Fewer than 8 strokes tell too little about a usual length.
        if (lengths.Size() < 8)
            continue;
        ++dashedCount;
        // The longest fifth may stray, as dashes that run together do. With a line height of 30, a
        // shortest dash of 8 allows up to 18 at the quantile.
        if (GetQuantileOfSorted(lengths, {4, 5}) - lengths[0] <= lineHeight / 3)
            usualLengths.Add(GetMedianOfSorted(lengths));
    }
    // At least two dashed lines are needed, though uneven ones count towards the two. If none was
    // even, the list is empty and the answer is -1 all the same.
    return dashedCount < 2 ? -1 : getCommonLength(usualLengths);
}

int CDoubts::findDotLength() const
{
    Vtl::CArray<int> lengths;
    for (const CDottedSeparator* line :
        CollectObjectsInRect(*params.GetContent().DottedSeparators[false], params.TableRect)) {
        // Short dotted runs, under 4 line heights, are left out of the measure.
        if (line->Dots != nullptr && line->GetRect().Width() >= 4 * lineHeight)
            lengths.Add(line->CalculateDotLength());
    }
    return getCommonLength(lengths);
}

int CDoubts::getCommonLength(Vtl::CArray<int> lengths) const
{
    if (lengths.empty())
        return -1;
    const auto [shortest, longest] = std::ranges::minmax(lengths);
    // With a line height of 30, lengths of 8, 12 and 16 differ by 8 and give 12, the middle of the
    // extremes. Lengths of 5 and 16 differ by 11, more than the 10 allowed, and give -1.
    return longest - shortest > lineHeight / 3 ? -1 : (shortest + longest) / 2;
}

// Most of its dashes have the length, or all are alike.
bool CDoubts::isDashed(const CBlackSeparator& line, int dashLength) const
{
    const Vtl::CArray<int> lengths = getDashLengths(line);
    const auto fittingCount =
        std::ranges::count_if(lengths, [&](int length) { return std::abs(length - dashLength) < lineHeight / 4; });
    // Of 10 dashes, 9 must fit, as 8 are not more than 8/10. Otherwise a spread below 2 points is
    // enough, whatever the length. The count of 4 is tested first, which keeps back() and
    // lengths[0] off an empty list.
    return lengths.Size() >= 4 && (10 * fittingCount > 8 * lengths.Size() ||
                                      lengths.back() - lengths[0] < PointsToPixels(2, params.GetResolution()));
}

void addChanged(const CChangedSet& set, CSplitPointSets& sets)
{
    if (set)
        sets.Add(*set);
}

// The types that need a solid line along them to be believed.
constexpr CSplitPointTypes softTypes{SPT_DottedSeparator, SPT_GradientSeparator};

}

CSplitPointSets CDashTableHorzSplitsHypothesesGenerator::GenerateHypotheses(const CSplitPoints& candidates) const
{
    const CDoubts doubts(params, candidates);
    const CChangedSet base = doubts.StripPiecesOfType(candidates, softTypes);
    // Without doubtful dots or gradients there is nothing to try, so not even the candidates come
    // back as a set.
    if (!base)
        return {};
    CSplitPointSets sets;
    addChanged(doubts.DropWeakLines(*base), sets);
    const int lineHeight = params.AverageLineHeight;
    CSplitPoints withoutThin = *base;
    // The set sorts the limits and removes equal ones: a point of 4 and a line height of 30 give
    // 4, 10, 24. Each step goes on from what the last one left, so they must ascend; after the
    // largest, the smaller ones would find nothing more to drop.
    for (const int thickness :
        std::set{PointsToPixels(1, params.GetResolution()), lineHeight / 3, 4 * lineHeight / 5}) {
        if (const CChangedSet rest = doubts.DropThinWhiteGaps(withoutThin, thickness)) {
            withoutThin = *rest;
            sets.Add(withoutThin);
        }
    }
    // The base itself comes last, behind the sets derived from it.
    sets.Add(*base);
    return sets;
}

CSplitPointSets CDashTableHorzSplitsHypothesesGenerator::GenerateExplicitHypotheses(
    const CSplitPoints& candidates, const CSplitPoints& vertSplitPoints) const
{
    const CDoubts doubts(params, candidates);
    const CChangedSet withoutGradients = doubts.DropOfType(candidates, SPT_GradientSeparator);
    const CChangedSet withoutDots = doubts.StripPiecesOfType(candidates, SPT_DottedSeparator);
    // Goes on from the set without dots if there is one. None if this second step changes nothing,
    // even where the first one did.
    const CChangedSet withoutBoth = doubts.StripPiecesOfType(withoutDots.value_or(candidates), softTypes);

    CSplitPointSets sets;
    addChanged(doubts.DropDashedLines(candidates, /*areLikeDots*/ false), sets);
    addChanged(doubts.DropDashedLines(candidates, /*areLikeDots*/ true), sets);
    addChanged(doubts.DropOfType(candidates, SPT_DottedSeparator), sets);
    addChanged(doubts.DropWeakLines(candidates), sets);
    // Thickness is judged only once dots and gradients are gone.
    if (withoutBoth)
        addChanged(doubts.DropThinLines(*withoutBoth), sets);
    if (withoutGradients) {
        addChanged(doubts.DropOfType(*withoutGradients, SPT_DottedSeparator), sets);
        addChanged(doubts.DropDashedLines(*withoutGradients, /*areLikeDots*/ true), sets);
    }
    if (withoutDots)
        addChanged(doubts.DropShort(*withoutDots, vertSplitPoints), sets);
    // The intermediate sets are hypotheses too, and follow those derived from them.
    for (const CChangedSet& set : {withoutDots, withoutBoth, withoutGradients})
        addChanged(set, sets);
    return sets;
}

}
