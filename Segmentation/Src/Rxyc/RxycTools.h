#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Rxyc/RxycBlock.h"

// What splitters ask about words and cuts.

namespace Velmora {

// Whether the word counts as text.
bool IsReliableWordFragment(int languageGroup, const CWordFragment& word);
inline bool IsHighQualityWordFragment(const CWordFragment& word)
{
    return word.TextQuality > 613;
}

// By more than a quarter of its smaller side, or an eighth of that of the reference.
bool SticksOut(const CSRect& object, const CSRect& reference);
// The reliable words of the block that lie in it at least by half: no other block will keep them. They may stick out,
// as where the blank line of a form cuts through the tails of its label.
Vtl::CArray<const CWordFragment*> CollectOwnWords(const CRxycBlock& block);

// Whether a word of the block overlaps the rectangle, when shrunk by dx at its left and right, dy at its top and
// bottom. The margins are not negative.
bool IntersectsWordFragment(const CSRect& rect, const CRxycBlock& block, int dx = 0, int dy = 0);
bool IntersectsReliableWordFragment(const CSRect& rect, const CRxycBlock& block, int dx = 0, int dy = 0);

// Removes those that overlap a word of the block, unless all do.
void RemoveSplitPointsCrossingText(const CRxycBlock& block, CSplitPoints& splitPoints);

// Where a block is cut: at the split point's position, or elsewhere within its thickness if that spares a rectangle.
int CalculateCutCoordinate(
    const CSplitPoint& splitPoint, const CSRect& parent, const Vtl::CArray<CSRect>& rectsToAvoid);

// Whether a word of the line has pixels in this column (isCutVertical) or row.
bool LineFragmentCutsWord(const CLineFragment& line, int coordinate, bool isCutVertical);

}
