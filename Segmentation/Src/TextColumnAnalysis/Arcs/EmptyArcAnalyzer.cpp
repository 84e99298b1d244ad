/*
 * Rates how likely it is that an arc holds nothing but specks. All the work is in the constructor,
 * which runs words and drawings through two ratings and sets their product as the quality bound.
 * The single step then closes the analyzer and returns a result without objects.
 */
#include "TextColumnAnalysis/Arcs/EmptyArcAnalyzer.h"

#include "Toolset/Inc/Axes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// How little is large, be it text or not.
CQuality rateSizes(const CWords& words, int resolution)
{
    // The shorter side counts, so a long thin rule is judged by its thickness. Up to 10 points
    // cost nothing, and 100 points spoil the arc alone; between them the factors multiply, so
    // several middling objects add up.
    const int smallSize = PointsToPixels(10, resolution), largeSize = PointsToPixels(100, resolution);
    CQuality quality = CQuality::BestQuality;
    for (const CWordFragment* word : words) {
        const int size = std::min(word->GetRect().Width(), word->GetRect().Height());
        quality = quality * CalculateDescendingQuality(size, smallSize, largeSize);
    }
    return quality;
}

// How little is text. A single sure word that is as long as high is enough to spoil it.
CQuality rateText(const CWords& words, int resolution)
{
    const int speckSize = PointsToPixels(1, resolution), letterSize = PointsToPixels(3, resolution);
    Vtl::rational textLength = 0; // in heights of the words
    for (const CWordFragment* word : words) {
        const int length = GetExtentAlong(word->GetRect(), word->IsVertical).Length();
        const int thickness = GetExtentAcross(word->GetRect(), word->IsVertical).Length();
        // A text quality up to 102 or a longer side up to 1 point makes the word count for
        // nothing; from 614 and 3 points on it counts in full.
        const CQuality quality = CalculateAscendingQuality(word->TextQuality.Value(), 102, 614) *
                                 CalculateAscendingQuality(std::max(length, thickness), speckSize, letterSize);
        // With full quality, a word 5 pixels long and 20 thick adds 1/4, and one of 30 by 20 adds
        // 3/2, which ends the loop at once.
        textLength = textLength + Vtl::rational(InterpolateByQuality(0, length, quality), thickness);
        // From 1 on the ramp below would give the worst quality anyway, so the other words need
        // not be read.
        if (textLength >= 1)
            return CQuality::WorstQuality;
    }
    return CalculateDescendingQuality(textLength, 0, 1);
}

}

CEmptyArcAnalyzer::CEmptyArcAnalyzer(const CArcArea& arc) : CArcAnalyzer(AK_Empty, arc)
{
    const CPageContent& content = arc.Context.GetContent();
    CWords words = CollectObjectsInRegion(*content.WordFragments, *arc.Region);
    words.AppendArray(CollectObjectsInRegion(arc.Context.GetDrawings(), *arc.Region));
    const int resolution = content.GetResolution();
    setQualityBound(rateText(words, resolution) * rateSizes(words, resolution));
}

CArcAnalysisResultPtr CEmptyArcAnalyzer::analyzeNext(CCutOffIntervals& /*cutOffs*/)
{
    return new CArcAnalysisResult(kind, finish());
}

}
