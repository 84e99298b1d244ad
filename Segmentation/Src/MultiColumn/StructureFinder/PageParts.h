#pragma once

#include "MultiColumn/ColumnedRegion.h"

#include <optional>

namespace Velmora {

// A page cut where white runs across it.
struct CPageParts {
    CSRect Top, Middle, Bottom; // the columns are in the middle; the others may be empty
};

// None: the white divides the middle itself, or what it parts is too high for a title or for notes.
std::optional<CPageParts> SplitIntoPageParts(const CColumnedRegion& region);

}
