#pragma once

#include "PageModels/MarginText/MarginLines.h"

#include <optional>

namespace Velmora {

// White between notes in a margin and the body of the text; intervals of x. None: nobody writes in that margin.
struct CMarginGaps {
    std::optional<CSInterval> Left, Right;
};
// The lines are those of the context's region.
CMarginGaps FindMarginGaps(const CDocumentModelContext& context, const CMarginLines& lines);

// How free the region is, from top to bottom, along the column of pixels x.
CQuality RateMarginCut(const CDocumentModelContext& context, int x);

}
