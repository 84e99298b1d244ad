#pragma once

#include "Context/PageAnalysisParams.h"
#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

// What an analysis may do, and what the analyses around it have decided.
enum TAnalysisFlag {
    AF_ProhibitIncuts,
    AF_ProhibitTablesOfContents,
    AF_ProhibitTables,
    AF_ProhibitWhiteTables, // those without rules
    AF_ProhibitPictures,
    AF_ProhibitCharts,
    AF_ProhibitChartText,
    AF_ProhibitHiddenText,
    AF_ShouldFilterHandwrittenMarks,
    AF_IsIncut,                 // the region is a box set into a column, or one area of a page
    AF_RotatedImage,            // the page was turned to read its vertical text
    AF_VerticallyMirroredImage, // the page was mirrored to read text from right to left
    AF_AggressiveTableExtraction,
    AF_GreedyModelAnalysis, // the first good instance ends the contest
    AF_TextOnlyAnalysis,    // the page isn't cut
    AF_ProhibitMixedDirection,
    AF_OnlyHorzCJK,
    AF_DoublePagePart, // the region is one of two pages
    AF_ExhaustiveAnalysis,
    AF_CanUseLocatingClassifier
};
using CAnalysisFlags = Vtl::CEnumSet<TAnalysisFlag>;

// The flags with which the analysis of a page begins.
CAnalysisFlags BuildAnalysisFlags(const IPageAnalysisParams& params);

}
