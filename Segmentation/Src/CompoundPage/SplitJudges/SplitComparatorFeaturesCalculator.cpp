#include "CompoundPage/SplitJudges/SplitComparatorFeaturesCalculator.h"

#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"
#include "Platform/Classification/FeatureInfo.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CCalculator = CSplitComparatorFeaturesCalculator;

// Measures of one split

int getGapWidth(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return split.GetGap().Length();
}

int getEffectiveGapWidth(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return split.GetEffectiveGapWidth(/*shouldIgnoreObjectsAcross*/ false);
}

double rateDistanceToAreaBorder(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return RateDistanceToAreaBorder(area, split, 1).ToDouble();
}

int countDottedSeparatorsLeftOfCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return split.IsVertical() ? CountDottedSeparatorsLeftOfCut(area, split) : 0;
}

int countWhiteSeparatorsAcrossCut(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return GetWhiteSeparatorsAcrossCut(split).Size();
}

// Whether the whole box lies at the cut.
bool runsAlongBox(const CPageSimpleSplit& split, const CSRect& box, int maxDistance)
{
    return GetDistanceToGap(split, box) <= maxDistance &&
           Contains(split.GetCutExtent(), GetExtentAlong(box, split.IsVertical()));
}

int countBoxesAlongCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return static_cast<int>(std::ranges::count_if(area.Objects.GetSources<CSeparatorsBox>(area.GetRect()),
        [&](const CSeparatorsBox* box) { return runsAlongBox(split, box->Rect, area.TextHeight - 1); }));
}

// Measures of two splits of different kinds

const CSeparatorsBox* getInternalBox(const CPageSplit& split)
{
    return split.GetKind() == PSK_BoxInternal ? GetSplitBox(split) : nullptr;
}

const CSeparatorsBox* getCuttingBox(const CPageSplit& split)
{
    return split.GetKind() == PSK_BoxCutting ? GetSplitBox(split) : nullptr;
}

bool hasSeparatorOfCorner(const CJudgedArea&, const CSeparatorsBox& box, const CCornerSeparatorsFrame& corner)
{
    return box.HasSeparator(corner.Vertical) || box.HasSeparator(corner.Horizontal);
}

bool holdsCorner(const CJudgedArea&, const CSeparatorsBox& box, const CCornerSeparatorsFrame& corner)
{
    return Contains(box.Rect, GetSeparatorsRect(corner));
}

bool runsAlongCuttingBox(const CJudgedArea& area, const CPageSimpleSplit& horizontal, const CSeparatorsBox& box)
{
    return runsAlongBox(horizontal, box.Rect, std::max(area.TextHeight / 4, 1));
}

bool runsAlongSeparatorOfCorner(const CJudgedArea&, const CPageSimpleSplit& split, const CCornerSeparatorsFrame& corner)
{
    const CSeparatorVariants& own = split.GetSeparatorsAlongCut();
    return ContainsSeparator(own, corner.Vertical) || ContainsSeparator(own, corner.Horizontal);
}

bool isCloseToCorner(const CJudgedArea& area, const CPageSimpleSplit& split, const CCornerSeparatorsFrame& corner)
{
    return GetDistanceToGap(split, GetSeparatorsRect(corner)) < area.TextHeight;
}

double relateHorzGapToInterlineGap(const CJudgedArea& area, const CPageSimpleSplit& horizontal, const CPageSimpleSplit&)
{
    return static_cast<double>(horizontal.GetGap().Length()) / area.InterlineGap;
}

int countWhiteSeparatorsAtHorzCut(const CJudgedArea& area, const CPageSimpleSplit& horizontal, const CPageSimpleSplit&)
{
    return CountWhiteSeparatorsAtCut(area, horizontal);
}

double getDisproportionOfVertCut(const CJudgedArea& area, const CPageSimpleSplit&, const CPageSimpleSplit& vertical)
{
    return std::max(CalculateDisproportion(area, vertical) - 1, 0.);
}

bool isVertical(const CJudgedArea&, const CPageSimpleSplit&, const CPageSimpleSplit&)
{
    return true;
}

// The gap that the lines in these columns leave at a horizontal cut; empty if there are none on one side.
CSInterval findGapInColumns(const CPageSimpleSplit& horizontal, CSInterval columns)
{
    const auto getRows = [&](CLines lines) {
        std::erase_if(
            lines, [&](const CLineFragment* line) { return !Intersects(GetColumns(line->GetRect()), columns); });
        return GetRows(GetBoundingRect(lines));
    };
    const CSInterval above = getRows(horizontal.GetLinesBeforeCut()), below = getRows(horizontal.GetLinesAfterCut());
    return above.IsEmpty() || below.IsEmpty() ? CSInterval() : CSInterval(above.end, below.start);
}

// Whether the horizontal gap is another one on each side of the vertical cut, so that the columns are better parted
// first.
bool areSidesIndependent(const CJudgedArea& area, const CPageSimpleSplit& vertical, const CPageSimpleSplit& horizontal)
{
    const CSInterval cut = vertical.GetGap();
    const CSInterval left = findGapInColumns(horizontal, {area.GetRect().left, cut.start});
    const CSInterval right = findGapInColumns(horizontal, {cut.end, area.GetRect().right});
    return left.IsEmpty() || right.IsEmpty() ||
           GetHull(left, right).Length() > 2 * std::min(left.Length(), right.Length());
}

// The rows in which lines face each other across a vertical cut.
int getSideBySideLinesHeight(const CPageSimpleSplit& vertical)
{
    const auto getRows = [](const CLines& lines) {
        CIntervals rows;
        for (const CLineFragment* line : lines)
            rows.Add(GetRows(line->GetRect()));
        return rows;
    };
    const auto getHeight = [](CIntervals rows) {
        IntervalsSortAndUniteClose(rows, 0);
        return IntervalsTotalLength(rows);
    };
    const CIntervals left = getRows(vertical.GetLinesBeforeCut()), right = getRows(vertical.GetLinesAfterCut());
    CIntervals all = left;
    all.AppendArray(right);
    return getHeight(left) + getHeight(right) - getHeight(all);
}

// A vertical cut that parts only a few lines side by side, and in no much wider gap, comes after the horizontal one.
double preferHorzCutToShortOne(
    const CJudgedArea& area, const CPageSimpleSplit& horizontal, const CPageSimpleSplit& vertical)
{
    const int height = getSideBySideLinesHeight(vertical), textHeight = area.TextHeight;
    const int languageGroup = area.Context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
    const int maxLikeRatio = Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? 1 : 2;
    const Vtl::rational widthsRatio(vertical.GetGap().Length(), horizontal.GetGap().Length());
    return (CalculateDescendingQuality(widthsRatio, maxLikeRatio, maxLikeRatio + 1) *
            CalculateDescendingQuality(height, 15 * textHeight, 20 * textHeight))
        .ToDouble();
}

// How much more of something the first split has. Those of a thing are 0 unless both splits are such a thing.

template<class TMeasure, class... TArguments>
auto more(TMeasure measure, TArguments... arguments)
{
    return [=](const CCalculator& c) -> double {
        return measure(c.Area, c.First, arguments...) - measure(c.Area, c.Second, arguments...);
    };
}

template<class T, class TMeasure, class... TArguments>
auto more(const T* (*as)(const CPageSplit&), TMeasure measure, TArguments... arguments)
{
    return [=](const CCalculator& c) -> double {
        const T *const first = as(c.First), *const second = as(c.Second);
        return first != nullptr && second != nullptr
                   ? measure(c.Area, *first, arguments...) - measure(c.Area, *second, arguments...)
                   : 0;
    };
}

// The same for what is bad.
template<class... TArguments>
auto fewer(TArguments... arguments)
{
    return [difference = more(arguments...)](const CCalculator& c) { return -difference(c); };
}

// How many times wider the gap of the first split is, less 1. Without a gap on one side it is 100.
auto wider(int (*getWidth)(const CJudgedArea&, const CPageSimpleSplit&))
{
    return [=](const CCalculator& c) -> double {
        const CPageSimpleSplit *const first = AsSimpleSplit(c.First), *const second = AsSimpleSplit(c.Second);
        if (first == nullptr || second == nullptr)
            return 0;
        const double a = getWidth(c.Area, *first), b = getWidth(c.Area, *second);
        if (a == 0 || b == 0)
            return a == b ? 0 : a > b ? 100 : -100;
        return a > b ? a / b - 1 : 1 - b / a;
    };
}

// What speaks for one thing against another, when the pair has one of each.
template<class T, class TOther, class TMeasure>
auto prefer(const T* (*as)(const CPageSplit&), const TOther* (*asOther)(const CPageSplit&), TMeasure measure)
{
    return [=](const CCalculator& c) -> double {
        if (const T* const first = as(c.First)) {
            if (const TOther* const second = asOther(c.Second))
                return measure(c.Area, *first, *second);
        }
        const TOther* const first = asOther(c.First);
        const T* const second = as(c.Second);
        return first != nullptr && second != nullptr ? -static_cast<double>(measure(c.Area, *second, *first)) : 0;
    };
}

auto preferKind(TPageSplitKind kind, TPageSplitKind other)
{
    return [=](const CCalculator& c) -> double {
        const TPageSplitKind first = c.First.GetKind(), second = c.Second.GetKind();
        return (first == kind && second == other) - (first == other && second == kind);
    };
}

// The only one without a direction.
double scoreByCloseCorner(const CCalculator& c)
{
    return std::abs(prefer(AsSimpleSplit, GetSplitCorner, isCloseToCorner)(c));
}

const CFeatureRow<double, CCalculator> features[] = {
    {"ScoreByAllSeparatorsConglomerateOverlap", fewer(CountSeparatorsOfCrossedConglomerates, CGK_Visible)},
    {"ScoreByBoxCuttingVsStraightSplit", preferKind(PSK_BoxCutting, PSK_Simple)},
    {"ScoreByBoxInternalSplitVsStraightSplit", preferKind(PSK_BoxInternal, PSK_Simple)},
    {"ScoreByBrokenBullets", fewer(AsSimpleSplit, CountBulletLikeDottedSeparators)},
    {"ScoreByBrokenTOCs", fewer(AsSimpleSplit, CountTocLeadersAroundSplit)},
    {"ScoreByCornerAsBoxPart", prefer(GetSplitBox, GetSplitCorner, hasSeparatorOfCorner)},
    {"ScoreByCornerInsideBox", prefer(getInternalBox, GetSplitCorner, holdsCorner)},
    {"ScoreByCrossedTablesCount", fewer(CountCrossedObjects, PAT_Table)},
    {"ScoreByExplicitSeparatorsApprove", more(CalculateExplicitSeparatorsApprove)},
    {"ScoreByHorzSplitAlongBox", prefer(AsHorzSplit, getCuttingBox, runsAlongCuttingBox)},
    {"ScoreByHorzSplitThicknessAgainstInterlineDistance",
        prefer(AsHorzSplit, AsVertSplit, relateHorzGapToInterlineGap)},
    {"ScoreByHorzSplitTlikeApproveByVertWhiteSeparator",
        prefer(AsHorzSplit, AsVertSplit, countWhiteSeparatorsAtHorzCut)},
    {"ScoreByIndependentAreasFromLeftAndRightFromVertSplit", prefer(AsVertSplit, AsHorzSplit, areSidesIndependent)},
    {"ScoreByParallelBlackAndDottedSeparatorsCount", fewer(AsSimpleSplit, CountParallelSeparators)},
    {"ScoreBySeparatorsConglomerateOverlap", fewer(CountSeparatorsOfCrossedConglomerates, CGK_Ruled)},
    {"ScoreBySeparatorsCornerSplitVsBoxCuttingSplit", preferKind(PSK_SeparatorsCorner, PSK_BoxCutting)},
    {"ScoreBySeparatorsCornerSplitVsBoxInternalSplit", preferKind(PSK_SeparatorsCorner, PSK_BoxInternal)},
    {"ScoreBySeparatorsCornerSplitVsStraightSplit", preferKind(PSK_SeparatorsCorner, PSK_Simple)},
    {"ScoreByShortVertSplitVsThickerHorzSplit", prefer(AsHorzSplit, AsVertSplit, preferHorzCutToShortOne)},
    {"ScoreByStraightSplitAlongCornerPart", prefer(AsSimpleSplit, GetSplitCorner, runsAlongSeparatorOfCorner)},
    {"ScoreByStraightSplitEffectiveThickness", wider(getEffectiveGapWidth)},
    {"ScoreByStraightSplitWidth", wider(getGapWidth)},
    {"ScoreByStraightSplitsAlongBox", more(AsSimpleSplit, countBoxesAlongCut)},
    {"ScoreByStraightSplitsAlongCorner", scoreByCloseCorner},
    {"ScoreByStraightSplitsExplicitPinkingSeparatorsCount", fewer(AsSimpleSplit, CountExplicitSeparatorsAcrossCut)},
    {"ScoreByUnderlineBroke", fewer(CountBrokenUnderlines)},
    {"ScoreByVertSplitDisproportionVsHorzSplit", prefer(AsHorzSplit, AsVertSplit, getDisproportionOfVertCut)},
    {"ScoreByVertSplitVsHorzSplit", prefer(AsVertSplit, AsHorzSplit, isVertical)},
    {"ScoreHorzSplitsByPinkingWhiteSeparatorsCount", fewer(AsHorzSplit, countWhiteSeparatorsAcrossCut)},
    {"ScoreStraightSplitsByDistanceToPageAreaBorder", more(AsSimpleSplit, rateDistanceToAreaBorder)},
    {"ScoreStraightSplitsByManyDottedSeparatorsFromLeftOfVertSplit",
        fewer(AsSimpleSplit, countDottedSeparatorsLeftOfCut)},
    {"ScoreStraightSplitsByTableLikeSeparatorsCount", fewer(AsSimpleSplit, CountSeparatorCrossings, SK_Ruled)},
};
const CFeaturesRegistration registration("CompoundPageSplitComparatorFeatures", features);

}

}
