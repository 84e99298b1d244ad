#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Lets all ways to read an arc compete: the most promising one takes the next step, and who falls too far behind the
// best reading so far is out.
//
//     COrArcAnalyzer analyzer(context, band, context.GetArcKinds());
//     while (analyzer.GetQuality() > CQuality::WorstQuality)
//         if (const CArcAnalysisResultPtr reading = analyzer.Analyze(cutOffs))
//             readings.Add(reading);
class COrArcAnalyzer {
public:
    // The context is lent. An arc without pixels can be nothing but AK_Empty.
    COrArcAnalyzer(const CColumnContext& context, const Vtl::CPtr<const Image::IRegion>& arc, CArcKinds kinds);

    // No reading that is still to come is better. It only falls; the worst quality: none will come.
    CQuality GetQuality() const;
    // Takes one step. Null: it gave no reading; there may be more steps.
    CArcAnalysisResultPtr Analyze(CCutOffIntervals& cutOffs);

private:
    bool isOut(const CArcAnalyzer& analyzer) const;

    Vtl::CPointerArray<CArcAnalyzer> analyzers; // by kind
    CQuality minQuality = CQuality::WorstQuality;
};

}
