/*
 * Rows and columns pass through similar steps: near drawn split points are merged, those too short
 * or, for columns, too weak are dropped, and the white ones are then merged and cleared of those
 * between drawn ones. Rows also consult the drawn column candidates, which can confirm a short
 * drawn row if the options ask for that. Borders are taken out last, from the lists that have
 * passed.
 */
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMerging.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Below the first quality a column boundary is dropped, below the second one nothing relies on it.
const struct {
    TSplitPointType Type;
    int Kept, Reliable;
} minQualities[] = {
    {SPT_BlackSeparator, 102, 51},
    {SPT_DottedSeparator, 716, 870},
    {SPT_ObjectLine, 716, 921},
    {SPT_GradientSeparator, 716, 921},
    {SPT_WhiteGap, 409, 512},
};

// The type that asks least decides.
bool isBelowMinQuality(const CSplitPoint& splitPoint, bool shouldBeReliable)
{
    // A split point with none of the listed types keeps this limit, so anything short of the best
    // quality is below it. One that is both dotted and a white gap needs min(716, 409) = 409 to be
    // kept and min(870, 512) = 512 to be relied on.
    int limit = CQuality::BestQuality.Value();
    for (const auto& [type, kept, reliable] : minQualities) {
        if (splitPoint.HasType(type))
            limit = std::min(limit, shouldBeReliable ? reliable : kept);
    }
    return splitPoint.GetQuality() < limit;
}

// White that several drawn ones share is only the space between them.
void dropWhiteBetweenExplicit(const CSplitPoints& explicitOnes, CSplitPoints& whiteOnes)
{
    std::erase_if(
        whiteOnes, [&](const auto& white) { return CountOverlappingSplitPoints(*white, explicitOnes, 1) > 1; });
}

CSplitPoints takeBlackOnly(CSplitPoints& splitPoints)
{
    // The result is the tail of the list: those whose only type is black. A black one that also
    // has another type stays in front. Being stable, the partition keeps the order within both
    // groups.
    const auto others = std::ranges::stable_partition(
        splitPoints, [](const auto& splitPoint) { return splitPoint->GetTypeMask() != SPT_BlackSeparator; });
    // Copied before the erase, which invalidates the iterators.
    const CSplitPoints blackOnes(others.begin(), others.end());
    splitPoints.erase(others.begin(), others.end());
    return blackOnes;
}

}

CTableSplitPointsFilter::CTableSplitPointsFilter(
    const CTableStructuresComparatorCommonParams& table, const CTableSplitPointsFilterOptions& options)
    : table(table), options(options)
{
}

CTableSplitPoints CTableSplitPointsFilter::Filter(
    const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const
{
    CTableSplitPoints kept = FilterWithoutBorders(horzCandidates, vertCandidates);
    const int unit = table.IsSourceText() ? table.KernelHeight : table.AverageLineHeight;
    for (const bool isVertical : {false, true})
        ExtractBorders(table.TableRect, unit, isVertical, kept.Get(isVertical), kept.Borders);
    return kept;
}

CTableSplitPoints CTableSplitPointsFilter::FilterWithoutBorders(
    const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const
{
    // Rows get the column candidates as they came, not the filtered columns, so a drawn column
    // that FilterVert drops can still confirm a row.
    return {.Horizontal = FilterHorz(horzCandidates, vertCandidates), .Vertical = FilterVert(vertCandidates)};
}

CSplitPoints CTableSplitPointsFilter::FilterHorz(
    const CSplitPoints& horzCandidates, const CSplitPoints& vertCandidates) const
{
    const int lineHeight = table.AverageLineHeight;
    CSplitPoints kept, whiteOnes, explicitColumns, whiteColumns;
    SeparateExplicitSplitPoints(horzCandidates, kept, whiteOnes);
    SeparateExplicitSplitPoints(vertCandidates, explicitColumns, whiteColumns);

    MergeSplitPoints(kept, RoundRational({lineHeight, 2}));
    if (options.MergeBlackOnlySeparately) {
        // Purely black ones get a second, wider pass, but with the lines given, so that text
        // between two rules keeps them apart. At a line height of 40 they merge over 30 pixels
        // instead of 20.
        CSplitPoints blackOnes = takeBlackOnly(kept);
        MergeSplitPoints(blackOnes, 3 * lineHeight / 4, &*table.Lines);
        kept.AppendArray(blackOnes);
        // The black ones were appended behind the others, so the order by position has to be
        // restored.
        Vtl::QuickSort(kept, ByPosition);
    }

    CSplitPoints restorable; // short black ones
    const auto isRejected = [&](const auto& splitPoint) { return isRejectedHorz(*splitPoint, explicitColumns); };
    // Collected before the erase below, which removes these from the kept ones. They return only
    // if the output is merged.
    for (const auto& splitPoint : kept) {
        if (splitPoint->HasType(SPT_BlackSeparator) && IsShortHorzSplitPoint(*splitPoint, table.TableRect) &&
            isRejected(splitPoint))
            restorable.Add(splitPoint);
    }
    std::erase_if(kept, isRejected);
    std::erase_if(whiteOnes, isRejected);

    dropWhiteBetweenExplicit(kept, whiteOnes);
    MergeSplitPoints(whiteOnes, RoundRational({3 * table.GetTextSize(), 4}),
        options.MergeWhiteHorzPlainly ? nullptr : &*table.Lines);
    // Needed again after the merge: a white one made of two may now overlap two drawn ones where
    // each part overlapped only one.
    dropWhiteBetweenExplicit(kept, whiteOnes);

    kept.AppendArray(whiteOnes);
    // Without this step the drawn ones come first and the white ones after them, so the caller
    // gets no common order by position.
    if (options.MergeAndSortOutput) {
        MergeSplitPoints(kept, lineHeight / 4);
        InsertSplitPointsBetween(restorable, kept);
    }
    return kept;
}

CSplitPoints CTableSplitPointsFilter::FilterVert(const CSplitPoints& vertCandidates) const
{
    const int lineHeight = table.AverageLineHeight;
    CSplitPoints kept, whiteOnes;
    SeparateExplicitSplitPoints(vertCandidates, kept, whiteOnes);
    MergeSplitPoints(kept, RoundRational({lineHeight, 2}));

    // Drawn ones are judged after their merge, white ones before theirs, so a weak white one is
    // gone before it could join a better one. A pure white gap of quality 408 goes, one of 409
    // stays.
    const auto isRejected = [&](const auto& splitPoint) {
        return splitPoint->GetExtentAlong().Length() < lineHeight || isBelowMinQuality(*splitPoint, false);
    };
    std::erase_if(kept, isRejected);
    std::erase_if(whiteOnes, isRejected);

    dropWhiteBetweenExplicit(kept, whiteOnes);
    MergeSplitPoints(whiteOnes, RoundRational({2 * lineHeight, 3}));
    dropWhiteBetweenExplicit(kept, whiteOnes);

    kept.AppendArray(whiteOnes);
    if (options.MergeAndSortOutput)
        MergeSplitPoints(kept, lineHeight / 4);
    return kept;
}

bool CTableSplitPointsFilter::IsUnreliableSplitPoint(const CSplitPoint& splitPoint)
{
    // A purely dotted one of quality 800 passes the column filter but is unreliable, as it needs
    // 870. With a black part the second limit is at most 51, so whatever passed as a column is
    // also reliable.
    return isBelowMinQuality(splitPoint, true);
}

// Drawn columns confirm a drawn row boundary if it meets one of them, or nearly meets two.
bool CTableSplitPointsFilter::isRejectedHorz(const CSplitPoint& splitPoint, const CSplitPoints& explicitColumns) const
{
    const int lineHeight = table.AverageLineHeight;
    if (splitPoint.GetExtentAlong().Length() < lineHeight)
        return true;
    // Without the option length is the only test. With it, a short white one is always rejected,
    // as only drawn ones can be confirmed.
    if (!options.CheckShortExplicitHorz || !IsShortHorzSplitPoint(splitPoint, table.TableRect))
        return false;
    return !splitPoint.IsExplicit() || (CountCrossingSplitPoints(splitPoint, explicitColumns, 0) == 0 &&
                                           CountCrossingSplitPoints(splitPoint, explicitColumns, lineHeight / 8) < 2);
}

}
