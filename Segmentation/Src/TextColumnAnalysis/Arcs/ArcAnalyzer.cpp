/*
 * Takes an analyzer's next step only while its bound leaves something to gain and no noted cut-off
 * covers its rows.
 */
#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

CArcAnalysisResultPtr CArcAnalyzer::Analyze(CCutOffIntervals& cutOffs)
{
    if (cutOffs.IsCutOff(arc.Rows, kind))
        finish();
    return qualityBound == CQuality::WorstQuality ? nullptr : analyzeNext(cutOffs);
}

void CArcAnalyzer::cutOffOtherKinds(CCutOffIntervals& cutOffs) const
{
    cutOffs.Add(arc.Rows, TCutOff::Same, AllArcKinds - kind);
}

}
