#include "RunningTitles/Hypotheses/RunningTitleHypothesesFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CHeadersAndFooters FindHeadersAndFooters(const CRunningTitlesArea& /*area*/)
{
    NotBuiltYet("headers and footers");
    return {};
}

}
