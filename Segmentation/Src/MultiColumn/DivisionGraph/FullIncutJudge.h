#pragma once

#include "MultiColumn/DivisionGraph/WordAdjacencyGraph.h"

#include <optional>

namespace Velmora {

struct CFullIncutOptions {
    int LineHeight = 0;    // typical height of the column's small letters, in pixels, above 0
    int LineGap = 0;       // typical white between those of successive lines
    int LanguageGroup = 0; // of the page
    int Resolution = 0;
    // Looks at the bottom ends of the column's sides, not at their top ends.
    bool IsFromBottom = false;
    // Where the path may also start and end on the border of the graph above those ends, or below them. Empty: nowhere.
    CSInterval BorderInterval = {};
};

struct CFullIncutVerdict {
    int Gap = 0;            // between the words on both sides of the path, in pixels
    bool IsCertain = false; // no other path needs to be tried
};

// Whether a path across a column parts two blocks, and not just two lines of one text. None: it doesn't.
std::optional<CFullIncutVerdict> JudgeFullIncutPath(const CDivisionPath& path, const CFullIncutOptions& options);

}
