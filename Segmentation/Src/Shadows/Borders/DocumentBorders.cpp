#include "Shadows/Borders/DocumentBorders.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::array<std::optional<CShadowBorderHypothesis>, 4> FindDocumentBorders(
    const Corvaine::IPageObjects&, const CSRect&, int)
{
    NotBuiltYet("FindDocumentBorders");
    return {};
}

CQuality CalculateDocumentBorderQuality(
    const CShadowBorderHypothesis&, TSide, const CPageContent&, const CShadowContextObjects&)
{
    NotBuiltYet("CalculateDocumentBorderQuality");
    return CQuality::WorstQuality;
}

}
