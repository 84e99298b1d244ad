#pragma once

#include "Text/Paragraphs/LineRanges.h"

namespace Velmora::Paragraphs {

// A range of lines and one way in which it may be set.
struct CTextClusterHypothesis {
    int Range; // index
    CTextLayout Layout;
};

// One reading of the whole text.
struct CParagraphsHypothesis {
    CTextLayout Layout;             // of the whole text
    Vtl::CArray<int> Clusters = {}; // an index for each range, in their order
};

// Hypotheses share their clusters: no two of these are equal, so each needs to be cut into paragraphs only once.
struct CParagraphsHypotheses {
    Vtl::CArray<CTextClusterHypothesis> Clusters;
    Vtl::CArray<CParagraphsHypothesis> Hypotheses;
};

// For each layout of the whole text in turn, up to 32 combinations of the layouts that the ranges have by themselves.
CParagraphsHypotheses GenerateParagraphsHypotheses(
    const Vtl::CArray<CTextLayout>& pageLayouts, const CLineRanges& ranges, int resolution);

}
