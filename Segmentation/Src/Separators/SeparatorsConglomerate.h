#pragma once

#include "Platform/Vantle/BitSet.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Separators that lie in one line, close enough to count as one rule.
struct CConglomeratePiece {
    CSRect Rect;
    CSeparatorVariants Separators;
    int AlongMargin = 0, AcrossMargin = 0; // pixels; the largest of its separators
    Vtl::CArray<int> Links;                // the numbers of the pieces of the other direction that it meets, ascending
};

// A tangle of horizontal and vertical separators, such as the grid of a table, that knows which of them meet.
//
//     CSeparatorsConglomerate all;
//     all.AddSeparator(separator, 12, 3); ...
//     all.PrepareSeparators();
//     all.PruneSeparators(2);
//     for (const CSeparatorsConglomerate& grid : all.BuildConglomerates()) ...
class CSeparatorsConglomerate {
public:
    using CPieces = Vtl::CArray<CConglomeratePiece>;

    // Around all separators, as of the last PrepareSeparators.
    const CSRect& GetRect() const { return rect; }
    // Once prepared, horizontal ones are ordered by the top, vertical ones by the left that they had before merging.
    const CPieces& GetPieces(bool isVertical) const { return pieces[isVertical]; }
    const CPieces& GetHorizontal() const { return pieces[false]; }
    const CPieces& GetVertical() const { return pieces[true]; }
    int GetPiecesCount() const { return GetHorizontal().Size() + GetVertical().Size(); }
    // The pieces of the other direction that meet both of these.
    Vtl::CDynamicBitSet GetCommonLinks(bool isVertical, int first, int second) const;
    bool WasWhiteSeparatorAdded() const { return wasWhiteSeparatorAdded; }

    // The margins tell how far it reaches for others: both for those of its own direction, the first for those across
    // it.
    void AddSeparator(CSeparatorVariant separator, int alongMargin, int acrossMargin);
    // Merges the pieces of one direction that reach each other, and links those that meet.
    void PrepareSeparators();
    // Removes pieces until all that are left have so many links.
    void PruneSeparators(int minLinksCount);
    // Hands all pieces over to new, prepared conglomerates, one for each group that is linked together. They come in
    // the order of their first horizontal pieces, then the single vertical ones.
    Vtl::CArray<CSeparatorsConglomerate> BuildConglomerates();

private:
    void linkPieces();
    void removePieces(bool isVertical, const Vtl::CDynamicBitSet& removed);

    CSRect rect;
    CPieces pieces[2]; // horizontal, vertical
    bool wasWhiteSeparatorAdded = false;
};

}
