#include "CompoundPage/SplitJudges/SplitFeaturesCalculator.h"

#include "CompoundPage/SplitJudges/Features/BlankRules.h"
#include "CompoundPage/SplitJudges/Features/ClosedColumns.h"
#include "CompoundPage/SplitJudges/Features/GapFeatures.h"
#include "CompoundPage/SplitJudges/Features/ObjectFeatures.h"
#include "CompoundPage/SplitJudges/Features/PartedNeighbours.h"
#include "CompoundPage/SplitJudges/Features/SeparatorFeatures.h"
#include "CompoundPage/SplitJudges/Features/SeparatorGroupFeatures.h"
#include "CompoundPage/SplitJudges/Features/SideBySide.h"
#include "CompoundPage/SplitJudges/Features/TextFeatures.h"
#include "Platform/Classification/FeatureInfo.h"

namespace Velmora {

namespace {

using namespace SplitFeatures;
using CCalculator = CSplitFeaturesCalculator;

bool isOfKind(const CJudgedArea&, const CPageSplit& split, TPageSplitKind kind)
{
    return split.GetKind() == kind;
}

bool isVertical(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return split.IsVertical();
}

bool crosses(const CJudgedArea& area, const CPageSplit& split, TPageAreaObjectType type)
{
    return CountCrossedObjects(area, split, type) > 0;
}

// What a measure says of splits of any kind,
template<class TMeasure, class... TArguments>
auto of(TMeasure measure, TArguments... arguments)
{
    return [=](const CCalculator& c) -> double { return measure(c.Area, c.Split, arguments...); };
}

// or of those that are such a thing. Others have 0.
template<class T, class TMeasure, class... TArguments>
auto of(const T* (*as)(const CPageSplit&), TMeasure measure, TArguments... arguments)
{
    return [=](const CCalculator& c) -> double {
        const T* const thing = as(c.Split);
        return thing != nullptr ? measure(c.Area, *thing, arguments...) : 0;
    };
}

// -1 where this can't be told.
auto ofProbableContent(TProbableContent content)
{
    return [=](const CCalculator& c) {
        const CPageSimpleSplit* const split = AsSimpleSplit(c.Split);
        return split != nullptr ? GetProbableContent(c.Area, *split, content) : -1;
    };
}

const CFeatureRow<double, CCalculator> features[] = {
    {"ScoreByAllSeparatorsConglomerateIntersection", of(CountSeparatorsOfCrossedConglomerates, CGK_Visible)},
    {"ScoreByBGImageIntersection", of(crosses, PAT_PictureWord)},
    {"ScoreByBlankSeparator", of(AsHorzSplit, RunsAlongBlank)},
    {"ScoreByBoxAsSeparatorsConglomerateBound", of(GetSplitBox, CountSeparatorsFramedByBox)},
    {"ScoreByBoxCutting", of(isOfKind, PSK_BoxCutting)},
    {"ScoreByBoxInternal", of(isOfKind, PSK_BoxInternal)},
    {"ScoreByBoxesSeparation", of(AsSimpleSplit, PartsBoxes)},
    {"ScoreByBulletLikeSeparatorBroke", of(AsSimpleSplit, CountBulletLikeDottedSeparators)},
    {"ScoreByChartIntersection", of(crosses, PAT_Chart)},
    {"ScoreByClosedColumns", of(AsHorzSplit, CountClosedColumns)},
    {"ScoreByColonFromTopAndBottomOfHorzSplit", of(AsHorzSplit, CountKeysAboveAndBelowCut)},
    {"ScoreByColonsFromLeftOfVertSplit", of(AsVertSplit, CountKeysLeftOfCut)},
    {"ScoreByCornerAsBoxpart", of(GetSplitCorner, IsPartOfBox)},
    {"ScoreByCornerFrameSplit", of(isOfKind, PSK_SeparatorsCorner)},
    {"ScoreByCornerInsideBox", of(GetSplitCorner, IsInsideBox)},
    {"ScoreByDangerousPinkingSeparator", of(AsHorzSplit, BreaksDividingSeparator)},
    {"ScoreByDistanceToNearestSeparatorsBottomLeftCorner", of(AsSimpleSplit, GetDistanceToBottomLeftCorner)},
    {"ScoreByEmptyKernel", of(AsSimpleSplit, GetFilledShareOfGap)},
    {"ScoreByExplicitPinkingSeparatorsCount", of(AsSimpleSplit, CountExplicitSeparatorsAcrossCut)},
    {"ScoreByExplicitSeparatorsApprove", of(CalculateExplicitSeparatorsApprove)},
    {"ScoreByFullContextWidthSeparatorIntersection", of(AsVertSplit, CountBrokenTextWideRules)},
    {"ScoreByGradientComponentIntersection", of(crosses, PAT_RasterComponent)},
    {"ScoreByGradientSeparatorsApprove", of(AsSimpleSplit, CalculateSeparatorsCoverageAlongCut, SK_Gradient)},
    {"ScoreByHorzSplitAlongBox", of(AsHorzSplit, GetDistanceToBox)},
    {"ScoreByHorzSplitAlongInvertedZone", of(AsHorzSplit, RunsAlongInvertedZone)},
    {"ScoreByHorzSplitAlongTable", of(AsHorzSplit, RunsAlongTable)},
    {"ScoreByHorzSplitWidthAgainstInterlineDistance", of(AsHorzSplit, RelateGapToInterlineGap)},
    {"ScoreByHorzSplitWidthAgainstOtherSplitsWidth", of(AsHorzSplit, RelateToGapsBetweenRows)},
    {"ScoreByInterWordGap", of(AsHorzSplit, GetWidestGapsDifference)},
    {"ScoreByKernelSize", of(AsSimpleSplit, RelateWhiteGapToInterlineGap)},
    {"ScoreByLineExtensionBroke", of(CountUnderlinesInSplit)},
    {"ScoreByLinesVertGapLengths", of(AsVertSplit, GetWidestGapsDifference)},
    {"ScoreByLocalWhiteSeparatorsCount", of(AsHorzSplit, CountGapsOnBothSides)},
    {"ScoreByLostLineFragments", of(AsSimpleSplit, GetLostLinesArea)},
    {"ScoreByManyDottedSeparatorsFromLeftOfVertsplit", of(AsVertSplit, CountDottedSeparatorsLeftOfCut)},
    {"ScoreByMaxLinesCountFromLeftOrRightOfVertSplit", of(AsVertSplit, CountRowsBesideCut)},
    {"ScoreByOutstandingSeparatorsFromCorner", of(GetSplitCorner, RateOverhang)},
    {"ScoreByParallelHorzSeparatorsCount", of(AsHorzSplit, CountParallelSeparators)},
    {"ScoreByParallelWhiteSeparatorsCount", of(AsVertSplit, CountParallelWhiteGaps)},
    {"ScoreByPictureArea", of(GetPicturesShare)},
    {"ScoreByPhotosSideBySide", of(AsSimpleSplit, PartsPhotosSideBySide)},
    {"ScoreByRulesBelowTopRule", of(AsHorzSplit, CountRulesBelowTopRule)},
    {"ScoreByRulesOnBothSides", of(AsSimpleSplit, CountRulesOnBothSides)},
    {"ScoreBySeparatorsBoxesCount", of(CountClosedBoxes)},
    {"ScoreBySeparatorsConglomerateIntersection", of(CountSeparatorsOfCrossedConglomerates, CGK_Ruled)},
    {"ScoreBySeparatorsWithTheSameDirection", of(AsSimpleSplit, CountPlacesOfParallelSeparators)},
    {"ScoreByShiftOfTexts", of(AsHorzSplit, GetShiftOfTexts)},
    {"ScoreBySingleColumnVertSplit", of(AsVertSplit, GetLonelyShareOfCut)},
    {"ScoreBySmallCornerSeparator", of(GetSplitCorner, RateShortness)},
    {"ScoreByStraightSplitAlongAllConglomerateSeparator", of(AsSimpleSplit, RunsAlongConglomerate, CGK_Visible)},
    {"ScoreByStraightSplitAlongConglomerateSeparator", of(AsSimpleSplit, RunsAlongConglomerate, CGK_Ruled)},
    {"ScoreByStraightSplitAlongWeakConglomerateSeparator", of(AsSimpleSplit, RunsAlongConglomerate, CGK_LooseRuled)},
    {"ScoreByStraightSplitDistanceToPageAreaBorder", of(AsSimpleSplit, GetNearnessToAreaBorder)},
    {"ScoreByStraightSplitWidth", of(AsSimpleSplit, GetGapInTextHeights)},
    {"ScoreByStraigtSplitElongation", of(AsSimpleSplit, GetElongation)},
    {"ScoreBySuspiciousLinesPair", of(AsHorzSplit, PartsNeighbourLines)},
    {"ScoreBySuspiciousLinesPairBySure", of(AsHorzSplit, SurelyPartsNeighbourLines)},
    {"ScoreByTOCSeparation", of(AsSimpleSplit, CountTocLeadersAroundSplit)},
    {"ScoreByTableIntersection", of(crosses, PAT_Table)},
    {"ScoreByTableLikeAllSeparatorsCount", of(AsSimpleSplit, CountSeparatorCrossings, SK_Visible)},
    {"ScoreByTableLikeSeparatorsCount", of(AsSimpleSplit, CountSeparatorCrossings, SK_Ruled)},
    {"ScoreByTableLikeWhiteGaps", of(AsVertSplit, CountWideGapsBetweenRows)},
    {"ScoreByTableLikeWhiteHorzGap", of(AsSimpleSplit, CountGapsBetweenColumns)},
    {"ScoreByTableLikeWhiteSeparatorsCount", of(AsHorzSplit, CountBrokenWhiteGaps)},
    {"ScoreByTextBlockCrossing", of(AsSimpleSplit, GetCrossedBlockHeight)},
    {"ScoreByTextBlocksCount", of(CountTextBlocks)},
    {"ScoreByTextBlocksFiftiethPercentileWidth", of(GetBlocksWidthQuantile, Vtl::rational(1, 2))},
    {"ScoreByTextBlocksSeventyFifthPercentileWidth", of(GetBlocksWidthQuantile, Vtl::rational(3, 4))},
    {"ScoreByTextBlocksTwentyFifthPercentileWidth", of(GetBlocksWidthQuantile, Vtl::rational(1, 4))},
    {"ScoreByTextLinesArea", of(GetTextShare)},
    {"ScoreByTextLinesAreaProportion", of(AsSimpleSplit, GetTextAreaProportion)},
    {"ScoreByTextLinesCountProportion", of(AsVertSplit, GetRowsProportion)},
    {"ScoreByTitleBelow", of(AsHorzSplit, GetHeightOfTitleBelow)},
    {"ScoreByTlikeVertBlackSeparators", of(AsHorzSplit, CountRulesEndingAtCut)},
    {"ScoreByTlikeVertWhiteSeparators", of(AsHorzSplit, CountWhiteSeparatorsAtCut)},
    {"ScoreByUnalignedColumns", of(AsHorzSplit, CountUnalignedColumns)},
    {"ScoreByUnderlineBroke", of(CountBrokenUnderlines)},
    {"ScoreByUnlevelTexts", of(AsSimpleSplit, GetUnlevelShare)},
    {"ScoreByVMNetPictureCrossing", ofProbableContent(PC_Picture)},
    {"ScoreByVMNetTableCrossing", ofProbableContent(PC_Table)},
    {"ScoreByVMNetTextCrossing", ofProbableContent(PC_Text)},
    {"ScoreByVertSplit", of(AsSimpleSplit, isVertical)},
    {"ScoreByVertSplitAlongExplicitTable", of(AsVertSplit, RunsAlongRuledTable)},
    {"ScoreByVertSplitDispropotion", of(AsVertSplit, CalculateDisproportion)},
    {"ScoreByVerticalBoundOfInvertedZone", of(AsVertSplit, RunsAlongSideOfInvertedZone)},
    {"ScoreByWeakSeparatorsConglomerateIntersection", of(CountSeparatorsOfCrossedConglomerates, CGK_LooseRuled)},
    {"ScoreByWhiteSeparatorsApprove", of(AsSimpleSplit, CalculateSeparatorsCoverageAlongCut, SK_White)},
};
const CFeaturesRegistration registration("CompoundPageSplitFeatures", features);

}

}
