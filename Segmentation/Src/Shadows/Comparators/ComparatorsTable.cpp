#include "Shadows/Comparators/ComparatorsTable.h"

#include "Shadows/Comparators/DividedObjects.h"
#include "Shadows/Comparators/DrawnObjects.h"
#include "Shadows/Comparators/IsolatedObjects.h"
#include "Shadows/Comparators/RemovedNoise.h"
#include "Shadows/Comparators/RemovedObjects.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

static decltype(CShadowComparatorRow::Compare) comparatorNotBuiltYet(const char* comparator)
{
    NotBuiltYet(comparator);
    return nullptr;
}

// A new comparator is one row here, and a class for VoteOf or a function for ScoresOf or FaultsOf in the file of its theme.
std::span<const CShadowComparatorRow> GetShadowComparatorsTable()
{
    static const CShadowComparatorRow rows[] = {
        // Noise that a hypothesis cuts off
        {{"ScoreByRemovedSmallElongatedNoise"},
            VoteOf<CShadowHypothesesComparatorByRemovedNoise, FindSmallElongatedNoise>},
        {{"ScoreByRemovedPunchNoise"}, VoteOf<CShadowHypothesesComparatorByRemovedNoise, FindPunchNoise>},
        {{"ScoreByRemovedBinarizationArtefacts"},
            VoteOf<CShadowHypothesesComparatorByRemovedNoise, FindBinarizationNoise>},
        {{"ScoreByRemovedMaringNoise"}, VoteOf<CShadowHypothesesComparatorByRemovedNoise, FindMarginNoise>},
        {{"ScoreByNoiseSeparatorsByDistanceFromBorder", "ScoreByNoiseSeparatorsByPicturePart",
             "ScoreByNoiseSeparatorsByThickness", "ScoreByNoiseSeparatorsByTablePart",
             "ScoreByNoiseSeparatorsBySeparatorsBoxesPart", "ScoreByNoiseSeparatorsByConglomeratePart",
             "ScoreByNoiseSeparatorsByInvertedZonePart", "ScoreByNoiseSeparatorsCombined"},
            ScoresOf<MeasureRemovedSeparators>},
        {{"ScoreByRemovedWordNoiseTextQuality", "ScoreByRemovedWordNoiseDistanceFromVertBorder",
             "ScoreByRemovedWordNoiseDistanceFromHorzBorder", "ScoreByRemovedWordNoiseElongation",
             "ScoreByRemovedWordNoiseTextKernelIntersection", "ScoreByRemovedWordNoiseBoxesIntersection",
             "ScoreByRemovedWordNoiseConglomerateIntersection", "ScoreByRemovedWordNoiseCombined"},
            ScoresOf<MeasureRemovedWords>},
        {{"ScoreByNoiseHWTextByVsPictureQuality", "ScoreByNoiseHWTextByVsTextQuality",
             "ScoreByNoiseHWTextByHWObjectInsideChart", "ScoreByNoiseHWTextByIntersectionWithTexture",
             "ScoreByNoiseHWTextByTextContaining", "ScoreByNoiseHWTextByBeingTextPart", "ScoreByNoiseHWTextBySize",
             "ScoreByNoiseHWTextCombined"},
            FaultsOf<MeasureKeptHandwriting>},

        // Content of the page that its border cuts off or runs through
        {{"ScoreByIsolatedObjects"}, VoteOf<CShadowHypothesesComparatorByIsolatedObjects>},
        {{"ScoreByDividedText"}, VoteOf<CShadowHypothesesComparatorByDividedText>},
        {{"ScoreByDividedBlackSeparatorsByHorizontalCount", "ScoreByDividedBlackSeparatorsByVerticalCount"},
            FaultsOf<MeasureDividedBlackSeparators>},
        {{"ScoreByDividedInvZonesByCatchArea", "ScoreByDividedInvZonesByRemainingArea",
             "ScoreByDividedInvZonesByObjectQuality", "ScoreByDividedInvZonesByMaxSizeQuality",
             "ScoreByDividedInvZonesByCount"},
            FaultsOf<MeasureDividedInvertedZones>},
        {{"ScoreByDividedNonTextWordsByCount", "ScoreByDividedNonTextWordsBySurroundingRectDividingCount",
             "ScoreByDividedNonTextWordsByPageSize", "ScoreByDividedNonTextWordsByQuality",
             "ScoreByDividedNonTextWordsDistanceFromVertBorder", "ScoreByDividedNonTextWordsDistanceFromHorzBorder"},
            FaultsOf<MeasureDividedNonTextWords>},
        {{"ScoreByChartsByChartQuality", "ScoreByChartsByHugeSize", "ScoreByChartsByDividedInvertedZone",
             "ScoreByChartsByPictureOverlap", "ScoreByChartsBySeparatorsAbsence", "ScoreByChartsByElongation",
             "ScoreByChartsByTextCut", "ScoreByChartsCombined"},
            FaultsOf<MeasureCutCharts>},

        // Pictures, tables and frames
        {{"ScoreByPicturesOnSide"}, comparatorNotBuiltYet("ByPictureOnSide")},
        {{"ScoreByTextBoxes"}, comparatorNotBuiltYet("ByTextBoxes")},
        {{"ScoreByPictureObjects"}, comparatorNotBuiltYet("ByPictureObjects")},
        {{"ScoreByTables"}, comparatorNotBuiltYet("ByTables")},

        // Text along the border
        {{"ScoreByVertLines"}, comparatorNotBuiltYet("ByVertLines")},
        {{"ScoreByLostRecognizedText"}, comparatorNotBuiltYet("ByLostText, recognized")},
        {{"ScoreByLostCJKText"}, comparatorNotBuiltYet("ByLostText, hieroglyphic")},
        {{"ScoreByLostOtherText"}, comparatorNotBuiltYet("ByLostText, other")},
        {{"ScoreByNumericalRTByGeometry", "ScoreByNumericalRTByConflictsWithVertLines", "ScoreByNumericalRTByGradient",
             "ScoreByNumericalRTByNoise", "ScoreByNumericalRTByIsolation",
             "ScoreByNumericalRTByIsolationFromSeparators", "ScoreByNumericalRTByTextureOverlap",
             "ScoreByNumericalRTByAnotherPage", "ScoreByNumericalRTBySingleOne", "ScoreByNumericalRTBySureNumbers",
             "ScoreByNumericalRTByPossibleNumbers", "ScoreByNumericalRTByRecognitionQuality",
             "ScoreByNumericalRTByFailedToRecognize"},
            comparatorNotBuiltYet("ByNumericalRT")},

        // Where the sheet of paper ends
        {{"ScoreByAnotherPage"}, comparatorNotBuiltYet("ByAnotherPage")},
        {{"ScoreByExplicitPageBorder"}, comparatorNotBuiltYet("ByExplicitPageBorder")},
        {{"ScoreByWhiteFrameWidth"}, comparatorNotBuiltYet("ByWhiteFrame")},
        {{"ScoreByWhiteIsolationByLeftIsolation", "ScoreByWhiteIsolationByTopIsolation",
             "ScoreByWhiteIsolationByRightIsolation", "ScoreByWhiteIsolationByBottomIsolation"},
            comparatorNotBuiltYet("ByWhiteIsolation")},
    };
    return rows;
}

}
