#include "RunningTitles/Hypotheses/VerticalRunningTitleHypothesesFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CVerticalRunningTitleHypothesesFinder::CVerticalRunningTitleHypothesesFinder(const CDocumentModelContext& context)
    : context(context)
{
}

CSideTitles CVerticalRunningTitleHypothesesFinder::FindHypotheses(const CLineFragments& /*lines*/) const
{
    NotBuiltYet("titles along the sides");
    return {};
}

CWords CVerticalRunningTitleHypothesesFinder::CollectVerticalWords() const
{
    NotBuiltYet("vertical words");
    return {};
}

CRegionPtr CVerticalRunningTitleHypothesesFinder::BuildRegionWithoutRunningTitles(const CSideTitles& /*titles*/) const
{
    NotBuiltYet("the region without titles along the sides");
    return context.GetRegion()->Clone();
}

}
