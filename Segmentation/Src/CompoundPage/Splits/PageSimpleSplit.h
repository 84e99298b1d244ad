#pragma once

#include "CompoundPage/Splits/NeighbourLines.h"
#include "CompoundPage/Splits/PageSplit.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

// A straight cut through a gap that runs across the whole area: a vertical one between a left and a right part, or a
// horizontal one between an upper and a lower part. The gap is an interval across the cut. The split measures what lies
// in the gap and beside it, when first asked.
class CPageSimpleSplit final : public CPageSplit {
public:
    // An empty gap is an internal error.
    CPageSimpleSplit(const CPageArea& area, const CPageContent& content, CSInterval gap, bool isVertical);

    const CPageArea& GetArea() const { return area; }
    CSInterval GetGap() const { return gap; }
    bool IsVertical() const { return isVertical; }
    // Around what the gap takes of the area. Empty: the gap misses the area, and the split is of no use.
    const CSRect& GetGapRect() const { return gapRect; }
    CSInterval GetCutExtent() const { return GetExtentAlong(gapRect, isVertical); }
    // Of the area; 0: the gap reaches its border.
    int GetDistanceToAreaBorder() const;

    // The part of the gap that is white from end to end, but for what bridges the gap and some small things at its
    // edges. May be empty.
    CSInterval GetWhiteGap() const;
    // Unless they are to be ignored, objects across the cut leave nothing white: 0.
    int GetWhiteGapWidth(bool shouldIgnoreObjectsAcross) const;
    // Whether anything but separators bridges the gap.
    bool HasObjectsAcrossCut() const;
    // Those in the gap that run as the cut does, white ones too.
    const CSeparatorVariants& GetSeparatorsAlongCut() const;
    // Those that bridge the gap.
    const CSeparatorVariants& GetSeparatorsAcrossCut() const;
    // How much of the cut runs along separators that lie mostly in the gap.
    int GetSeparatorsLengthAlongCut(bool shouldSkipWhite) const;

    // The lines that face the gap on both sides, from left to right or from top to bottom.
    const CLines& GetLinesBeforeCut() const;
    const CLines& GetLinesAfterCut() const;

    // The width that the gap is worth: more with separators along the cut, less with things that bridge it.
    int GetEffectiveGapWidth(bool shouldIgnoreObjectsAcross) const;
    // That of the area, once it is split so.
    CQuality CalculateAreaQuality(bool shouldIgnoreObjectsAcross) const;

    // Both reach a little into the gap.
    CRegions GetSubAreaRegions() const override;

private:
    struct CGapContents {
        CSInterval WhiteGap;
        bool HasObjectsAcross = false;
        CSeparatorVariants SeparatorsAlong, SeparatorsAcross;
    };

    CSRect findGapRect() const;
    const CGapContents& getContents() const;
    CGapContents findContents() const;
    const CNeighbourLines& getNeighbourLines() const;
    bool isStrongCrossingSeparator(CSeparatorVariant separator) const;
    Vtl::rational getSeparatorsFactor() const;
    Vtl::rational getCrossingSeparatorsFactor() const;

    const CPageArea& area;
    const CPageContent& content;
    const CSInterval gap;
    const bool isVertical;
    const CSRect gapRect;
    // Found when first asked for.
    mutable std::optional<const CGapContents> contents;
    mutable std::optional<const CNeighbourLines> neighbourLines;
};

}
