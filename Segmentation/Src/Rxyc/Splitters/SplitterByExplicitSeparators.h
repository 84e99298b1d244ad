#pragma once

#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Cuts a block along the black and dotted separators that run through it: all horizontal ones, or all vertical ones if
// they divide it better.
class CRxycSplitterByExplicitSeparators {
public:
    struct COptions {
        // How deep a cut may run into the edge of a word, in text heights.
        Vtl::rational MarginRatio{1, 4};
        // A narrow column of very many specks counts as a vertical separator.
        bool ShouldUseObjectColumns = false;
        // Cuts keep out of these as far as their thickness allows.
        Vtl::CArray<CSRect> RectsToAvoid = {};
    };

    CRxycSplitterByExplicitSeparators(const CRxycBlock& block, COptions options)
        : block(block), options(std::move(options))
    {
    }

    // Of one direction, with their qualities.
    CSplitPoints FindSplitPoints() const;
    CRxycSplitRecord Split() const;

private:
    CSplitPoints findSplitPoints(bool isVertical) const;
    CSplitPoints collectSeparators(bool isVertical) const;
    CSplitPoints findObjectColumns() const;
    bool dividesBlock(const CSplitPoint& splitPoint) const;
    CQuality calculateQuality(const CSplitPoint& splitPoint) const;
    int getTextHeight() const;
    int getMaxGap(bool isVertical) const;

    const CRxycBlock& block;
    const COptions options;
};

}
