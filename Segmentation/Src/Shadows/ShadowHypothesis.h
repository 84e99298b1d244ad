#pragma once

#include "Shadows/Findings.h"
#include "Shadows/ShadowContextObjects.h"

// One explanation of what lies along the borders of a page: which of its objects are shadow, and the page that is left.

namespace Velmora {

// The context objects that a hypothesis takes for shadow. They are lent.
struct CShadowContextSelection {
    const CAnotherPageTextKernel* AnotherPageTextKernel = nullptr;
    std::array<const CShadowBorderHypothesis*, 4> BorderHypotheses{}; // by TSide
    std::unordered_set<const CInvertedZone*> InvertedZones;
    Vtl::CArray<const CShadowPunchHypothesis*> PunchHypotheses;
    Vtl::CArray<const CHandwrittenText*> HandwrittenTexts;
    Vtl::CArray<const CBlackSeparator*> Separators;
};

// The page's objects as one hypothesis sees them: large ones that straddle its borders are cut into pieces.
struct CShadowSearchContext {
    Vtl::CPtr<const CWordFragments> WordFragments;
    Vtl::CPtr<const CBlackSeparators> BlackSeparators;
    Vtl::CPtr<const CDottedSeparators> DottedSeparators;
    Vtl::CPtr<const CInvertedZones> InvertedZones;
    Vtl::CPtr<const CLineFragments> HorizontalLines, VerticalLines;
    int TextHeight = -1;           // pixels
    Vtl::CArray<CSRect> KeptRects; // content of the page
    Vtl::CArray<CSRect> CutRects;  // shadow
    CWordFragmentRectsMap* WordRectsCache = nullptr;
};

enum class TShadowObjectStatus { Shadow, Content, Undecided };

struct CShadowFinderResult {
    CSRect KeptRect; // of the page
    Vtl::CPtr<const Image::IRegion> KeptRegion;
    // Of all words, black and dotted separators and inverted zones of the search context.
    std::unordered_map<const CRectangularObject*, TShadowObjectStatus> ObjectStates;
};

struct CShadowHypothesis {
    CShadowSearchContext SearchContext;
    CShadowFinderResult Result;
    mutable CFindings Findings = {}; // of those who compare it with others on the same page
};

using CShadowHypotheses = Vtl::CPointerArray<CShadowHypothesis>;

}
