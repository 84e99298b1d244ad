#pragma once

#include "Charts/ChartsArea.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <variant>

namespace Velmora {

// What may be an element of a flow chart.
struct CFlowShape {
    CSRect Rect;
    std::variant<CSeparatorsBox, const CWordFragment*, const CInvertedZone*> Source;

    bool IsBox() const { return std::holds_alternative<CSeparatorsBox>(Source); }
};

// Those of the area: the boxes of rules, then the drawn shapes, then the dark fields.
Vtl::CArray<CFlowShape> FindFlowShapes(const CChartsArea& area);

}
