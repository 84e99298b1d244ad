#pragma once

#include "Lines/Extended/Corridors.h"

#include <optional>

namespace Velmora {

// Indices of lines; both belong to it.
struct CLinesRange {
    int First, Last;
    bool operator==(const CLinesRange&) const = default;
};

// Given what each side of a corridor looks like on its own: which of the lines that the corridor runs through are
// really two? None if the sides fit together well enough.
std::optional<CLinesRange> EvaluateSplit(
    const CCorridorChain& chain, const CExtractedLines& left, const CExtractedLines& right, int resolution);

}
