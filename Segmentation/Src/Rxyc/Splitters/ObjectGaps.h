#pragma once

#include "Rxyc/Splitters/SplitterByObjects.h"

// The first half of the splitter by objects: which white gaps in the text of a block are worth a cut. A vertical gap
// lies between columns and is an interval of x, a horizontal one an interval of y.

namespace Velmora {

struct CObjectGaps {
    CIntervals Inner;
    CIntervals Margins; // between a side of the block and the text, ascending: two at most
};

class CObjectGapsFinder {
public:
    // Both are lent.
    CObjectGapsFinder(const CRxycBlock& block, const CRxycSplitterByObjects::COptions& options);

    // Each gap holds some of the block's region.
    CObjectGaps Find(bool isVertical) const;

    // The narrowest gap that is more than the space between words or lines, in pixels.
    int GetMinGap(bool isVertical) const;
    // Around what the block's region has of the gap.
    CSRect GetCutRect(CSInterval gap, bool isVertical) const;
    // For each row or column of the gap, how many pixels of ink other than the block's text lie along it. Objects count
    // with their rectangles.
    Vtl::CArray<int> BuildNonTextProfile(CSInterval gap, bool isVertical) const;

private:
    bool isUsed(const CWordFragment& word) const;
    bool isText(const CWordFragment& word) const;
    bool isDoubtfulSpeck(const CWordFragment& word) const;
    void addText(const CWordFragment& word);

    CIntervals findWideGaps(const Vtl::CArray<int>& profile, bool isVertical) const;
    bool isBalanced(CSInterval gap) const;
    CObjectGaps selectGaps(CIntervals gaps, const Vtl::CArray<int>& profile, bool isVertical) const;
    bool hasSeparator(CSInterval gap, bool isVertical, CSeparatorKinds kinds) const;
    bool changesFont(CSInterval gap) const;
    void pruneWeakGaps(CIntervals& gaps, const Vtl::CArray<int>& profile) const;

    const CRxycBlock& block;
    const CRxycSplitterByObjects::COptions& options;
    const CSRect regionRect;
    Vtl::CArray<CSRect> textRects; // inside regionRect
};

void DropNarrowGaps(CIntervals& gaps, int minWidth);
// Drops those that are less than half as wide as the widest.
void KeepWideGaps(CIntervals& gaps);
// Moves those that come within the distance of an end of the extent to the result.
CIntervals TakeOuterGaps(CIntervals& gaps, CSInterval extent, int distance);
// Runs of cells of a profile that begins at the origin, in page coordinates.
CIntervals FindGapsInProfile(const Vtl::CArray<int>& profile, int origin, int threshold = 0);

}
