#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Separates the zone of horizontal lines in a block from that of vertical ones. A zone is the rectangle around the
// lines of its direction; protected rectangles count as horizontal text.
class CCjkRxycSplitterByLines {
public:
    // The lines are those of the page, and lent.
    CCjkRxycSplitterByLines(
        const CRxycBlock& block, const CLineFragments& lines, const Vtl::CArray<CSRect>& protectedRects);

    // One straight cut through the widest gap between the zones, if that is a text height wide.
    CRxycSplitRecord SplitAtGap() const;
    // Makes a child of a zone that has no line of the other and white around it, and a second child of the rest.
    CRxycSplitRecord SplitByZones() const;

private:
    bool hasBothZones() const { return !zones[0].IsEmpty() && !zones[1].IsEmpty(); }
    CRxycSplitRecord splitBetweenZones(CSInterval range, bool isCutVertical) const;
    Vtl::CArray<CSRect> proposeZones(bool isVertical) const;
    bool hasLines(const CSRect& rect, bool isVertical) const;
    bool isClearOfInk(const CSRect& zone) const;
    std::optional<CSRect> growByBoxes(CSRect zone, bool isVertical) const;
    CSRect growByLooseWords(CSRect zone, bool isVertical) const;
    CRxycSplitRecord cutOut(const CSRect& zone) const;
    int toPixels(int points) const;

    const CRxycBlock& block;
    const CLineFragments& lines;
    CSRect zones[2]; // horizontal, vertical; may be empty
};

}
