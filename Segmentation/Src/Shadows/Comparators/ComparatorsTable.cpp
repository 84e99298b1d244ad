/*
 * Ties the names of features to the code that computes them. A caller walks the rows, calls
 * Compare with a context and a pair of hypotheses, and gets back a vector whose values belong to
 * the row's names by position. The three adapters bring comparators of different shapes to this
 * one signature: VoteOf builds a comparator object and returns its single limited vote, ScoresOf
 * measures the pair and the swapped pair and subtracts, and FaultsOf measures the two hypotheses
 * one by one and subtracts the first from the second.
 */
#include "Shadows/Comparators/ComparatorsTable.h"

#include "Shadows/Comparators/CutObjects.h"
#include "Shadows/Comparators/DividedObjects.h"
#include "Shadows/Comparators/DrawnObjects.h"
#include "Shadows/Comparators/IsolatedObjects.h"
#include "Shadows/Comparators/LostText.h"
#include "Shadows/Comparators/PageNumbers.h"
#include "Shadows/Comparators/PaperEdges.h"
#include "Shadows/Comparators/PicturesOnSide.h"
#include "Shadows/Comparators/RemovedNoise.h"
#include "Shadows/Comparators/RemovedObjects.h"
#include "Shadows/Comparators/VerticalLines.h"
#include "Shadows/Comparators/WhiteEdges.h"

namespace Velmora {

// A new comparator is one row here, and a class for VoteOf or a function for ScoresOf or FaultsOf in the file of its
// theme. It counts once betterFrame, the rule in DefaultModels.cpp, reads its feature.
std::span<const CShadowComparatorRow> GetShadowComparatorsTable()
{
    // The order of names within a row must follow the order in which its function fills the array,
    // and their number must match, which the compiler doesn't check.
    // MeasureDividedBlackSeparators, for example, counts horizontal separators at index 0 and
    // vertical ones at index 1, as the two names say. If the first hypothesis divides one
    // horizontal separator and the second three, FaultsOf gives 3 - 1 = 2 for the first name,
    // which speaks for the first hypothesis. A function that measures faults must therefore not go
    // under ScoresOf, or its sign would turn round.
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
        {{"ScoreByPicturesOnSide"}, VoteOf<CShadowHypothesesComparatorByPictureOnSide>},
        {{"ScoreByTextBoxes"}, VoteOf<CShadowHypothesesComparatorByTextBoxes>},
        {{"ScoreByPictureObjects"}, VoteOf<CShadowHypothesesComparatorByPictureObjects>},
        {{"ScoreByTables"}, VoteOf<CShadowHypothesesComparatorByTables>},

        // Text along the border
        {{"ScoreByVertLines"}, VoteOf<CShadowHypothesesComparatorByVertLines>},
        {{"ScoreByLostRecognizedText"}, VoteOf<CShadowHypothesesComparatorByLostText, TLostText::Recognized>},
        {{"ScoreByLostCJKText"}, VoteOf<CShadowHypothesesComparatorByLostText, TLostText::Hieroglyphic>},
        {{"ScoreByLostOtherText"}, VoteOf<CShadowHypothesesComparatorByLostText, TLostText::Other>},
        {{"ScoreByNumericalRTByGeometry", "ScoreByNumericalRTByConflictsWithVertLines", "ScoreByNumericalRTByGradient",
             "ScoreByNumericalRTByNoise", "ScoreByNumericalRTByIsolation",
             "ScoreByNumericalRTByIsolationFromSeparators", "ScoreByNumericalRTByTextureOverlap",
             "ScoreByNumericalRTByAnotherPage", "ScoreByNumericalRTBySingleOne", "ScoreByNumericalRTBySureNumbers",
             "ScoreByNumericalRTByPossibleNumbers", "ScoreByNumericalRTByRecognitionQuality",
             "ScoreByNumericalRTByFailedToRecognize"},
            ScoresOf<MeasurePageNumbers>},

        // Where the sheet of paper ends
        {{"ScoreByAnotherPage"}, VoteOf<CShadowHypothesesComparatorByAnotherPage>},
        {{"ScoreByExplicitPageBorder"}, VoteOf<CShadowHypothesesComparatorByExplicitPageBorder>},
        {{"ScoreByWhiteFrameWidth"}, VoteOf<CShadowHypothesesComparatorByWhiteFrame>},
        {{"ScoreByWhiteIsolationByLeftIsolation", "ScoreByWhiteIsolationByTopIsolation",
             "ScoreByWhiteIsolationByRightIsolation", "ScoreByWhiteIsolationByBottomIsolation"},
            ScoresOf<MeasureWhiteIsolation>},
    };
    // The span points into the static array, which is built at the first call and lives until the
    // program ends, so callers may keep the span and the name pointers in it. Its length comes
    // from the array, and a new row needs no count to be changed. The adapters are templates whose
    // arguments are fixed at compile time, so a row is a plain function pointer with no state of
    // its own, and one comparator class can serve several rows with different arguments.
    return rows;
}

}
