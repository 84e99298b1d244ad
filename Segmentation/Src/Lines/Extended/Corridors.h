#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"

// White corridors: columns that run down through a gap in each of some lines, with nothing in their way in between.
// They are where lines may really be two that stand side by side.

namespace Velmora {

struct CLineGap {
    CSInterval Columns;
    const CLineDocumentModelObject* Line; // lent
    int LineIndex;                        // among the extracted lines

    bool operator==(const CLineGap&) const = default;
};

// It holds until the lines change.
struct CCorridorChain {
    CSRect Rect;                // from the top of the first line to the bottom of the last
    Vtl::CArray<CLineGap> Gaps; // at least one; by line. Lines that end beside the corridor have none
};

// Those that are wide enough for their number of lines, and not simply a stretch of a longer one. The longest first.
Vtl::CArray<CCorridorChain> FindCorridorChains(const CExtractedLines& extracted);

// Around the lines first to last.
CSRect GetRectOfLines(const CExtractedLines& extracted, int first, int last);
// Around all lines from the chain's first to its last.
CSRect GetBandOfChain(const CCorridorChain& chain, const CExtractedLines& extracted);
// The corridor runs through neither the first nor the last fifth of its band.
bool IsCentralChain(const CCorridorChain& chain, const CExtractedLines& extracted);

}
