#pragma once

#include "Context/DocumentModelContext.h"

#include <optional>

namespace Velmora {

// The running text of a letter, and what its print is like.
struct CLetterBody {
    Vtl::CArray<CSRect> Rects; // of its pieces, by top; at least one
    int LineHeight;            // median, in pixels; at least 1
    int InkDensity;            // black pixels in a word, in 1/1024
};

// None: the region doesn't read like a letter.
std::optional<CLetterBody> FindLetterBody(const CDocumentModelContext& context);

}
