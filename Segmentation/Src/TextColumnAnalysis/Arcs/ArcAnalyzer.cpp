#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

CArcAnalysisResultPtr CArcAnalyzer::Analyze()
{
    if (arc.Context.GetCutOffIntervals().IsCutOff(arc.Rows, kind))
        finish();
    return qualityBound == CQuality::WorstQuality ? nullptr : analyzeNext();
}

void CArcAnalyzer::cutOffOtherKinds() const
{
    arc.Context.GetCutOffIntervals().Add(arc.Rows, TCutOff::Same, AllArcKinds - kind);
}

}
