#pragma once

#include "FoundLayout/FoundLayoutConverter.h"
#include "FoundLayout/FoundTableBlock.h"

namespace Velmora {

// The part of CFoundLayoutConverter that rebuilds a table on the target page.
class CFoundTableConverter {
public:
    // The converter is lent; the options are its own, the resolution is that of its source page.
    CFoundTableConverter(
        const CFoundLayoutConverter& converter, const CFoundLayoutConverterOptions& options, int resolution);

    // The table in the given rectangle of the target page. Null if its split points lose their order there, leave the
    // rectangle that held them, or run through the contents of a cell that they bounded.
    Vtl::CPtr<CFoundTableBlock> Convert(const CFoundTableBlock& table, const CSRect& rect) const;

private:
    bool getTargetDirection(bool isVertical) const { return isVertical != isTransposed; }
    bool isReversed(bool isVerticalOnTarget) const { return isVerticalOnTarget ? isFlippedInX : isFlippedInY; }
    TSide getTargetSide(TSide side) const;
    CFoundTableGrid convertGrid(const CFoundTableGrid& grid) const;
    Vtl::CPtr<CSplitPoint> convertSplitPoint(const CSplitPoint& splitPoint) const;
    bool hasLostBorder(
        const CFoundTableBlock& table, const CFoundTableGrid& targetGrid, const CSRect& targetRect) const;
    CFoundTableCell convertCell(const CFoundTableCell& cell, const CFoundTableGrid& targetGrid) const;
    bool hasBrokenCell(const CFoundTableBlock& table, const CFoundTableBlock& converted) const;

    const CFoundLayoutConverter& converter;
    // Any turn, mirrored or not, is these three in this order.
    const bool isTransposed, isFlippedInY, isFlippedInX;
    const int tolerance; // pixels by which a cell's contents may reach over its split point
};

}
