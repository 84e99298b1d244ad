#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// How well two readings go together, the one right below the other. Two tables seldom follow each other, and a table in
// whose columns the text beside it runs on is hardly one.
CQuality RateSuccession(const CArcAnalysisResult& upper, const CArcAnalysisResult& lower);

}
