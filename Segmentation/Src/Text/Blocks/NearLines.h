#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora::TextBlockBuilder {

// Two lines, by their indices: the neighbour lies in the search area of the line.
struct CNearPair {
    int Line = 0, Neighbour = 0;
    bool IsMutual = false; // the line also lies in that of the neighbour
};

// The lines that blocks are made of, and how they stand on the page. Lengths are in pixels.
struct CNearLines {
    CLines Lines;                 // none is empty
    Vtl::CArray<CNearPair> Pairs; // each once
    int LineHeight = 0;           // the usual one, at least 1
    int InterlineGap = -1;        // the usual one, between kernels; -1: the gaps are not regular
};

// Leaves out the lines that are hardly text. The reach up and down is in line heights, the resolution in dots per inch.
CNearLines FindNearLines(const CLines& lines, const Vtl::rational& verticalReach, int resolution);

}
