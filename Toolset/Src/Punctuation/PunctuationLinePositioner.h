#pragma once

#include "Platform/Objects/WordFragment.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <optional>

// How well a small fragment suits a line of text as a punctuation mark. The line is given by its start and end across
// the text: top and bottom, or left and right for vertical text. Its start doesn't lie behind its end.

namespace Velmora {

enum class TMarkKind { Dot, Comma, Dash, Apostrophe, Quote, Colon, None };
enum class TMarkZone { Upper, Lower, Middle, OffLine };

struct CPunctuationPosition {
    TMarkKind Kind = TMarkKind::None; // also for a piece of a letter that has the size and place of a mark
    TMarkZone Zone = TMarkZone::OffLine;
    CQuality Quality = CQuality::WorstQuality;
};

// The best reading of the fragment's shape, size and place. Narrow margins are for hieroglyphic text, whose marks keep
// inside the line.
CPunctuationPosition EstimatePunctuationLinePosition(
    int lineStart, int lineEnd, const CWordFragment& fragment, bool isVertical, bool hasNarrowMargins);

// For pages whose kernels can be trusted: the share that the line and the fragment's kernel have in common, of the
// shorter one, times the fragment's text quality. None when either is missing or empty.
std::optional<CQuality> EstimateKernelOverlapQuality(int lineStart, int lineEnd, const CWordFragment& fragment);

// The two halves of the next function: a thin stroke that is no text, just below the line; with words close before and
// after it, but hardly any above it.
CQuality EstimateBelowRectQuality(const CWordFragment& fragment, const CSRect& lineRect);
CQuality EstimateBetweenNeighboursQuality(
    const CWordFragment& fragment, const Vtl::CArray<CSRect>& neighbours, const CSRect& lineRect);

// How surely the fragment is an underscore between the words of a line. These are a range of pointers of any kind.
template<class TWords>
CQuality EstimateUnderlineQuality(const CWordFragment& fragment, const TWords& words, const CSRect& lineRect)
{
    const CQuality below = EstimateBelowRectQuality(fragment, lineRect);
    if (below == CQuality::WorstQuality)
        return below;
    Vtl::CArray<CSRect> neighbours;
    for (const auto& word : words)
        neighbours.Add(GetRectOf(word));
    return below * EstimateBetweenNeighboursQuality(fragment, neighbours, lineRect);
}

}
