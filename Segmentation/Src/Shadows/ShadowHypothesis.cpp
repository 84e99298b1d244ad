/*
 * Takes over the search context and the finder's result by moving them, so a hypothesis keeps both
 * together after the search.
 */
#include "Shadows/ShadowHypothesis.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode hypothesisIds;

CShadowHypothesis::CShadowHypothesis(
    CShadowSearchContext searchContext, CShadowFinderResult result, CShadowContextSelection selection)
    : SearchContext(std::move(searchContext)),
      Result(std::move(result)),
      Selection(std::move(selection)),
      Id(hypothesisIds.GenerateId())
{
}

}
