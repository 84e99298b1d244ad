#pragma once

#include "Toolset/Test/PlacedPage.h"

namespace Test {

// Drawn rules; those that are higher than wide are vertical.
inline void PlaceRules(CPlacedPage& page, const std::vector<CSRect>& rules)
{
    using namespace Velmora;
    for (const CSRect& rule : rules) {
        const bool isVertical = rule.Height() > rule.Width();
        page.Content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rule, isVertical, CQuality::BestQuality));
    }
}

}
