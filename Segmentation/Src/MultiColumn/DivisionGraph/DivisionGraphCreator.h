#pragma once

#include "MultiColumn/DivisionGraph/DivisionGraph.h"

#include <memory>

namespace Velmora {

// The boundaries between the words, each as far from both as can be; they run as far as the words do. No edge has a
// penalty yet. The outlines of the words are followed in steps of so many pixels, at least 1: a smaller one gives finer
// boundaries and takes longer.
std::unique_ptr<CDivisionGraph> CreateDivisionGraph(const CDivisionWords& words, int step);

}
