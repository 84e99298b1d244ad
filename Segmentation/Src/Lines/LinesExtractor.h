#pragma once

#include "Platform/Document/PageObjects.h"
#include "Platform/Vantle/Rational.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

class CDropCapDocumentModelObject;
class CLineDocumentModelObject;

struct CLinesExtractorOptions {
    // Rows of the page in which no line may lie, ordered by start.
    CIntervals ExcludedStrips = {};
    // Takes the light words on dark ground instead of the dark ones.
    bool IsInverted = false;
    // The page was turned to read vertical CJK text: the strokes of its numerals stand upright.
    bool IsRotatedImage = false;

    // The widest gap, in line heights, over which a line grows to a word that fits it only loosely. 0: no limit.
    Vtl::rational MaxFragmentDistance = 3;
    bool SkipDropCaps = false;
    // Rules under a line stay separators instead of becoming fragments of it.
    bool SkipUnderlines = false;
};

// Each word that the extractor was given or found comes out once: in a line, in a drop cap or as a leftover. Where
// letters of several lines touch, the lines hold new fragments for the parts instead; so they do for their underlines.
struct CExtractedLines {
    Vtl::CArray<Vtl::CPtr<CLineDocumentModelObject>> Lines;       // by GetBottom
    Vtl::CArray<Vtl::CPtr<CDropCapDocumentModelObject>> DropCaps; // by top
    // Rows that looked like lines and were none: worth another kind of analysis. By start; they may overlap.
    CIntervals RejectedStrips;
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> LeftoverFragments; // by top, then left
};

// Turns the words of a region into horizontal text lines. The region is read as one column: what stands in the same
// rows is one line, however far apart.
//
// The ink of the words tells in which rows the bodies of letters lie: the kernels. Each kernel becomes a candidate,
// which takes the letters on it first and the small things around them later. Candidates that don't turn out as lines
// give their words back and leave a rejected strip. The phases are in Extraction/.
//
//     const CExtractedLines found = CLinesExtractor(*region, page, {.SkipDropCaps = true}).Extract();
class CLinesExtractor {
public:
    // Works on the page's words that lie in the region, give or take a pixel. Region and page are lent. An empty
    // region gives nothing.
    CLinesExtractor(
        const Image::IRegion& region, const Corvaine::IPageObjects& page, CLinesExtractorOptions options = {});
    // Works on these words. They are horizontal and have the inversion of the options.
    CLinesExtractor(const Image::IRegion& region, const Corvaine::IPageObjects& page, CLinesExtractorOptions options,
        Vtl::CArray<Vtl::CPtr<const CWordFragment>> fragments);

    CExtractedLines Extract() const;
    // For a region that is known to be one line: at most one line and one drop cap, no strips. Without a line
    // everything is empty.
    CExtractedLines ExtractSingleLine() const;

private:
    const Image::IRegion& region;
    const Corvaine::IPageObjects& page;
    const CLinesExtractorOptions options;
    const Vtl::CArray<Vtl::CPtr<const CWordFragment>> fragments;
};

// The words that an extractor works on unless it is given others.
Vtl::CArray<Vtl::CPtr<const CWordFragment>> CollectWordsForLines(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isInverted);

// Of two neighbouring lines of which one lies within the rows of the other, the lower in height is dissolved into
// leftover fragments.
void RemoveNestedLines(CExtractedLines& extracted);

}
