#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Shadows/TextKernel/TextKernelArea.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

struct CTextAmount {
    CQuality Quality;   // how surely it is text, and no noise
    long long Mass = 0; // grows with the length of the words and their quality
};

// A stretch of an area, along its lines of text or across them, and how much text lies in it.
struct CTextBand {
    CSInterval Interval;
    CTextAmount Text[2]; // dark on light, light on dark

    CQuality GetQuality() const { return Text[0].Quality | Text[1].Quality; }
    long long GetMass() const { return Text[0].Mass + Text[1].Mass; }
};
using CTextBands = Vtl::CArray<CTextBand>;

// Weighs text of one direction against the noise around it.
class CTextScales {
public:
    // All is lent.
    CTextScales(const CTextKernelArea& area, const CLineFragments& lines, bool isVertical, int lineHeight);

    // The bands that these intervals cut out of the rectangle, along the text or across it.
    CTextBands MeasureBands(const CSRect& rect, const CIntervals& intervals, bool isAlong) const;

private:
    CTextAmount measure(const CSRect& rect, bool isInverted) const;
    long long measureNoise(const CSRect& rect, bool isInverted) const;

    const CTextKernelArea& area;
    const CLineFragments& lines;
    const bool isVertical;
    const int lineHeight;
    CQuality confidentWordBonus;
};

}
