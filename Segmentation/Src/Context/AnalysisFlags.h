#pragma once

#include "Context/PageAnalysisParams.h"

namespace Velmora {

// What an analysis may do, and what the analyses around it have decided.
enum TAnalysisFlags : unsigned {
    AF_ProhibitIncuts = 1 << 0,
    AF_ProhibitTablesOfContents = 1 << 1,
    AF_ProhibitTables = 1 << 2,
    AF_ProhibitWhiteTables = 1 << 3, // those without rules
    AF_ProhibitPictures = 1 << 4,
    AF_ProhibitCharts = 1 << 5,
    AF_ProhibitChartText = 1 << 6,
    AF_ProhibitHiddenText = 1 << 7,
    AF_ShouldFilterHandwrittenMarks = 1 << 8,
    AF_IsIncut = 1 << 9,                  // the region is a box set into a column, or one area of a page
    AF_RotatedImage = 1 << 10,            // the page was turned to read its vertical text
    AF_VerticallyMirroredImage = 1 << 11, // the page was mirrored to read text from right to left
    AF_AggressiveTableExtraction = 1 << 12,
    AF_GreedyModelAnalysis = 1 << 13, // the first good instance ends the contest
    AF_TextOnlyAnalysis = 1 << 14,    // the page isn't cut
    AF_ProhibitMixedDirection = 1 << 15,
    AF_UseCacheAggressively = 1 << 16,
    AF_OnlyHorzCJK = 1 << 17,
    AF_DoublePagePart = 1 << 18, // the region is one of two pages
    AF_ExhaustiveAnalysis = 1 << 19,
    AF_CanUseLocatingClassifier = 1 << 20
};

// The flags with which the analysis of a page begins.
unsigned BuildAnalysisFlags(const IPageAnalysisParams& params);

}
