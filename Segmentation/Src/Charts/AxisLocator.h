#pragma once

#include "Charts/ChartsArea.h"
#include "Charts/GraphicChart.h"
#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora {

// The rules that a chart stands on: the left axis, and the bottom or the top one. Null: there is none.
struct CAxisLines {
    const CBlackSeparator* Left = nullptr;
    const CBlackSeparator* Top = nullptr;
    const CBlackSeparator* Bottom = nullptr;
};

struct CAxisLocatorOptions {
    bool StopAtSeparators = false; // what lies behind a long rule above or below a chart isn't its text
};

// Finds what stands around a chart and belongs to its axes, but wasn't found with it: their lines, the scales and
// titles along them, and loose words.
class CAxisLocator {
public:
    // The area is lent: it must outlive the locator.
    explicit CAxisLocator(const CChartsArea& area, CAxisLocatorOptions options = {}) : area(area), options(options) {}

    // Add the loose words close beside a side of the chart to its text. True: there were some.
    bool LocateVertAxisTexts(CChart& chart, bool isLeft) const;
    bool LocateHorzAxisTexts(CChart& chart, bool isTop) const;

    // Adds the scale and the title that stand on each side to the chart and its axes. True: no side lacks either.
    bool AssignAxisTexts(CGraphicChart& chart) const;

    CAxisLines FindAxisLines(const CSRect& chart) const;

private:
    CSRect getStrip(const CSRect& rect, TSide side, int reach) const;
    CSRect cutAtSeparators(const CSRect& strip, TSide side) const;
    CWords collectWords(const CSRect& strip) const;
    CLines collectLines(const CSRect& rect) const;
    CLines collectLinesBeside(const CGraphicChart& chart, TSide side) const;
    bool isPartOfLongLine(const CSRect& words, const CSRect& chart) const;
    bool isPartOfOtherText(const CSRect& words, int distance, const CSRect& chart, TSide side) const;
    bool isCaption(const CLineFragment& line, const CSRect& chart) const;

    Vtl::CArray<const CBlackSeparator*> collectRules(const CSRect& chart, bool isVertical) const;
    const CBlackSeparator* findLeftAxis(const CSRect& chart) const;
    const CBlackSeparator* findHorzAxis(const CSRect& chart, bool isTop) const;
    bool isCorner(const CBlackSeparator* horizontal, const CBlackSeparator* vertical) const;

    const CChartsArea& area;
    const CAxisLocatorOptions options;
};

}
