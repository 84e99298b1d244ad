#include "TableStructures/Generators/DashTableHorzSplitsHypothesesGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CDashTableHorzSplitsHypothesesGenerator::CDashTableHorzSplitsHypothesesGenerator(
    const CTableStructuresGeneratorsCommonParams&)
{
}

CSplitPointSets CDashTableHorzSplitsHypothesesGenerator::GenerateHypotheses(const CSplitPoints&) const
{
    NotBuiltYet("TableStructures");
    return {};
}

CSplitPointSets CDashTableHorzSplitsHypothesesGenerator::GenerateExplicitHypotheses(
    const CSplitPoints&, const CSplitPoints&) const
{
    NotBuiltYet("TableStructures");
    return {};
}

}
