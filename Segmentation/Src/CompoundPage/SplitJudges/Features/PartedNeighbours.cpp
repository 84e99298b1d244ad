/*
 * Pairs lines above a horizontal cut with lines below it and reports whether some pair looks like
 * it belongs to one text. Lines framed by a box or inverted zone are dropped first; the others are
 * paired where their columns overlap, and a test passed as a function pointer decides until one
 * pair succeeds. The two tests compare heights and gaps with the expected spacing and, in some
 * branches only, ask whether a rule or an enclosing object separates the lines.
 */
#include "CompoundPage/SplitJudges/Features/PartedNeighbours.h"

// A horizontal cut must not part two lines of one text. Such lines are about equally high, nothing stands between them,
// and the gap is what the area's line spacing makes usual for their height.

namespace Velmora::SplitFeatures {

namespace {

constexpr CQuality minTextQuality(341);

// Holds only references, so it must not outlive the area, split and lines it was made from;
// hasPair builds one just for the call of the test.
struct CLinesPair {
    const CJudgedArea& Area;
    const CPageSimpleSplit& Split;
    const CLineFragment &Upper, &Lower;

    int GetGap() const { return GetVertGap(Upper.GetRect(), Lower.GetRect()); }
    // From the base line to the small letters below.
    int GetKernelGap() const { return Lower.KernelStart - Upper.KernelEnd; }
    int GetMinKernel() const { return std::min(Upper.GetKernelHeight(), Lower.GetKernelHeight()); }
    int GetMaxKernel() const { return std::max(Upper.GetKernelHeight(), Lower.GetKernelHeight()); }
    // The usual gap below small letters of this height.
    double GetUsualGap(int height) const { return static_cast<double>(height) * Area.InterlineGap / Area.TextHeight; }

    bool AreSurelyText() const
    {
        return Upper.GetTextQuality() >= minTextQuality && Lower.GetTextQuality() >= minTextQuality;
    }
    bool HaveLikeKernels(int minTenths) const
    {
        return areAlike(Upper.GetKernelHeight(), Lower.GetKernelHeight(), minTenths);
    }
    bool HaveLikeHeights(int minTenths) const
    {
        return areAlike(Upper.GetRect().Height(), Lower.GetRect().Height(), minTenths);
    }
    bool AreSeparated() const;

private:
    bool areAlike(int a, int b, int minTenths) const
    {
        // The second condition eases the ratio for small print. With minTenths 9 and resolution
        // 300, heights 18 and 20 pass by their difference of 2, while 36 and 40 differ by 4 and
        // fail.
        return 10 * std::min(a, b) > minTenths * std::max(a, b) || std::abs(a - b) <= Area.GetResolution() / 100;
    }
    bool isSeparatedBy(CSeparatorVariant separator) const;
};

bool CLinesPair::isSeparatedBy(CSeparatorVariant separator) const
{
    constexpr CQuality minDottedQuality(819), minBlackQuality(716);
    const CSRect& rect = separator.GetRect();
    const CSInterval common = GetIntersection(GetColumns(Upper.GetRect()), GetColumns(Lower.GetRect()));
    // The rule may fall short of the shared columns by this much at either end: shared columns
    // 0-200 and a rule at 40-400 give 50, so the rule still counts.
    const int tolerance = std::min(common.Length(), rect.Width()) / 4;
    return Contains(GetColumns(Inflated(rect, tolerance, 0)), common) && !Intersects(rect, Lower.GetRect()) &&
           (!Intersects(rect, Upper.GetRect()) || Area.Context.IsSourceText()) &&
           ((separator.IsDotted() && separator.GetQuality() > minDottedQuality) ||
               (separator.IsBlack() && separator.GetQuality() > minBlackQuality));
}

// By a rule between them, or since only one of them stands in a table, a box or the like.
bool CLinesPair::AreSeparated() const
{
    constexpr CPageAreaObjectTypes closedTypes{PAT_Table, PAT_Chart, PAT_SeparatorsBox, PAT_InvertedZone};
    const CSRect &upper = Upper.GetRect(), &lower = Lower.GetRect();
    // Lines whose rows overlap stand side by side, so nothing can lie between them.
    if (Intersects(GetRows(upper), GetRows(lower)))
        return false;
    const auto holdsOne = [&](const CPageAreaObject* object) {
        const CSRect& rect = object->GetRect();
        return (Contains(rect, upper) && !Intersects(rect, lower)) ||
               (Contains(rect, lower) && !Intersects(rect, upper));
    };
    return std::ranges::any_of(Split.GetSeparatorsAlongCut(), [&](CSeparatorVariant separator) {
        return isSeparatedBy(separator);
    }) || std::ranges::any_of(Area.Objects.GetObjects(closedTypes, upper | lower), holdsOne);
}

bool areNeighbours(const CLinesPair& pair)
{
    const double usualGap = pair.GetUsualGap(pair.GetMinKernel());
    const int gap = pair.GetKernelGap();
    // With a usual gap of 15 and resolution 300, 17 passes as 170 < 180, 18 by its excess of only
    // 3, and 19 fails.
    const bool isUsualGap = 10 * gap < 12 * usualGap || gap - usualGap <= pair.Area.GetResolution() / 100;
    return pair.AreSurelyText() &&
           ((pair.HaveLikeKernels(9) && isUsualGap) || (pair.HaveLikeHeights(9) && 3 * pair.GetGap() < 2 * usualGap)) &&
           !pair.AreSeparated();
}

// One line may even be missing between them.
bool areSurelyNeighbours(const CLinesPair& pair)
{
    const int gap = pair.GetKernelGap();
    // Below two thirds of the limit a rule or frame between the lines is ignored; from there on
    // they must not be separated. With limit 60, 39 passes at once, but 45 only if unseparated.
    const auto isBelow = [&](double maxGap) { return gap < maxGap && (3 * gap < 2 * maxGap || !pair.AreSeparated()); };
    // The heights of doubtful lines aren't used. The limit is one usual line with a gap above and
    // below it: 20 + 2 * 15 = 50.
    if (!pair.AreSurelyText())
        return isBelow(pair.Area.TextHeight + 2 * pair.Area.InterlineGap);

    const bool isSourceText = pair.Area.Context.IsSourceText(), haveLikeKernels = pair.HaveLikeKernels(8);
    if (haveLikeKernels) {
        // Taking the smallest of three heights keeps one that is too large from widening the
        // limit. Height 20 and usual gap 15 allow less than 2 * 15 + 20 = 50, in source text 2 *
        // 10 + 20 = 40. Separators aren't asked for here.
        const int height = std::min({pair.Upper.calculateHeightByWordFragments(),
            pair.Lower.calculateHeightByWordFragments(), pair.GetMinKernel()});
        const double usualGap = pair.GetUsualGap(height);
        if (gap < 2 * (isSourceText ? std::min(usualGap, height / 2.) : usualGap) + height)
            return true;
    }
    const int minKernel = pair.GetMinKernel(), maxKernel = pair.GetMaxKernel();
    if (pair.HaveLikeHeights(8)) {
        const double usualGap = pair.GetUsualGap(minKernel);
        return isBelow(2 * usualGap + 2 * minKernel) || (3 * pair.GetGap() < 2 * usualGap && !pair.AreSeparated());
    }
    if (haveLikeKernels)
        return false;
    // The kernels are unlike here, but differ at most twofold, so the larger one sets the limit.
    // Kernels 20 and 30, with interline gap 15 at text height 20, allow 22.5 + 60 = 82.5, in
    // source text 52.5.
    if (maxKernel <= 2 * minKernel)
        return gap < pair.GetUsualGap(maxKernel) + (isSourceText ? 1 : 2) * maxKernel;
    // With kernels further apart than that, whole line heights set the limit: the upper height if
    // the lower line is smaller, else one and a half times the lower height.
    const int upperHeight = pair.Upper.GetRect().Height(), lowerHeight = pair.Lower.GetRect().Height();
    return (lowerHeight < upperHeight ? pair.GetGap() < upperHeight : 2 * pair.GetGap() < 3 * lowerHeight) &&
           !pair.AreSeparated();
}

// What stands in a box or an inverted zone is no part of the text around it.
CLines selectFreeLines(const CJudgedArea& area, CLines lines)
{
    std::erase_if(lines, [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        return std::ranges::any_of(area.Objects.GetObjects({PAT_SeparatorsBox, PAT_InvertedZone}, rect),
            [&](const CPageAreaObject* object) { return Contains(object->GetRect(), rect); });
    });
    return lines;
}

bool hasPair(const CJudgedArea& area, const CPageSimpleSplit& split, bool (*test)(const CLinesPair&))
{
    const CLines linesBelow = selectFreeLines(area, split.GetLinesAfterCut());
    for (const CLineFragment* upper : selectFreeLines(area, split.GetLinesBeforeCut())) {
        for (const CLineFragment* lower : linesBelow) {
            if (Intersects(GetColumns(upper->GetRect()), GetColumns(lower->GetRect())) &&
                test({area, split, *upper, *lower}))
                return true;
        }
    }
    return false;
}

}

bool PartsNeighbourLines(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return hasPair(area, split, areNeighbours);
}

bool SurelyPartsNeighbourLines(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    // Can be true where PartsNeighbourLines is false: that one rejects doubtful lines outright,
    // while here they pass if they are close enough.
    return hasPair(area, split, areSurelyNeighbours);
}

}
