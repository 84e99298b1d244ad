#pragma once

#include "Separators/Frames/FramesArea.h"
#include "Separators/Frames/SeparatorsFrame.h"

#include <optional>

namespace Velmora {

// Finds the frames that consist of vertical separators alone.
class CVerticalFramesFinder {
public:
    using CPairs = Vtl::CArray<CSeparatorsPair>;

    // Both are lent.
    CVerticalFramesFinder(const CFramesArea& area, const CSeparatorVariants& separators);

    // Roughly aligned separators around a column that no text leaves, with text above or below it.
    CPairs FindPairs() const;

    Vtl::CArray<CSimpleSeparatorsFrame> SelectSimpleFrames(const CPairs& pairs) const;
    Vtl::CArray<CExtendedSeparatorsFrame> FindExtendedFrames(const CPairs& pairs) const;
    Vtl::CArray<CShiftedSeparatorsFrame> FindShiftedFrames() const;
    Vtl::CArray<CZigzagSeparatorsFrame> FindZigzagFrames() const;

private:
    bool areAligned(const CSRect& a, const CSRect& b, int maxShift) const;
    bool standsInText(const CSRect& column) const;
    CSeparatorVariant findExtension(const CSeparatorsPair& pair, TSide side) const;
    std::optional<CShiftedSeparatorsFrame> makeShiftedFrame(CSeparatorVariant upper, CSeparatorVariant lower) const;
    std::optional<CZigzagSeparatorsFrame> makeZigzagFrame(
        CSeparatorVariant upper, const CSeparatorVariants& possibleMiddles, CSeparatorVariant lower) const;

    const CFramesArea& area;
    const CSeparatorVariants& separators;
    const CSeparatorVariants openAbove, openBelow;
    const int strictShift, lenientShift; // how far ends may differ and still count as level, in pixels
};

}
