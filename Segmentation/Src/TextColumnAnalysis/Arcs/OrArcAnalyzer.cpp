#include "TextColumnAnalysis/Arcs/OrArcAnalyzer.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

COrArcAnalyzer::COrArcAnalyzer(const CColumnContext&, const Vtl::CPtr<const Image::IRegion>&, CArcKinds)
{
    NotBuiltYet("arc analyzers");
}

COrArcAnalyzer::~COrArcAnalyzer() = default;

CQuality COrArcAnalyzer::GetQuality() const
{
    return CQuality::WorstQuality;
}

CArcAnalysisResultPtr COrArcAnalyzer::Analyze()
{
    return nullptr;
}

}
