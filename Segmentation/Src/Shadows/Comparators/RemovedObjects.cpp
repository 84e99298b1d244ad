#include "Shadows/Comparators/RemovedObjects.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/NotBuiltYet.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// How close an object lies to the nearer one of two opposite sides of the border. The bounds are in text heights.
struct CBorderCloseness {
    const Vtl::rational Best, Worst;

    CQuality Calculate(CSInterval border, CSInterval object, int textHeight) const
    {
        const int distance = std::min(std::abs(border.start - object.start), std::abs(border.end - object.end));
        return CalculateDescendingQuality(
            distance, RoundRational(Best * textHeight), RoundRational(Worst * textHeight));
    }
};

CQuality CalculateDistanceFromBorderQuality(const CBlackSeparator& separator, const CSRect& extent, int textHeight)
{
    static const CBorderCloseness closeness{{0.010958775061796208, 1e-6}, {1.8174874505401584, 1e-6}};
    return closeness.Calculate(GetExtentAcross(extent, separator.IsVertical),
        GetExtentAcross(separator.GetRect(), separator.IsVertical), textHeight);
}

std::array<double, 8> MeasureRemovedSeparators(const CShadowComparisonContext&, const CShadowHypothesesPair&)
{
    NotBuiltYet("MeasureRemovedSeparators");
    return {};
}

std::array<double, 8> MeasureRemovedWords(const CShadowComparisonContext&, const CShadowHypothesesPair&)
{
    return {};
}

}
