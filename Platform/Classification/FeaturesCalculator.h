#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// Measures the ink of an area or a shape, for the classifiers of pictures and of handwriting. Features are asked for by
// plain name; an unknown one is an internal error.
class CFeaturesCalculator {
public:
    // A part of the page, in source coordinates, not empty:
    //   TextInk      the share of its ink that lies in likely words, vertical ones too; 0 without ink
    //   Ink          the share of its pixels that are ink, or outlines of what is too pale to be ink
    //   Shades       how far its lighter and its darker parts differ, from 0 to 1; 0 if the page has no gray image
    //   ShorterSide  of its bounding rectangle, in points
    static CObjectFeatures Calculate(
        const CFeaturesSet& set, const Image::IRegion& region, const Corvaine::IPageObjects& page);

    // Strokes that may be handwriting, and the size of the place that they take up, not empty:
    //   Ink           the share of the pixels that are ink
    //   PartsCount    the number of components
    //   LargestPart   the longest side of a component / the longer side of the place; 1 without components
    //   StrokeToSide  the mean thickness of the strokes / the shorter side of the place; 1 without ink
    static CObjectFeatures CalculateHandwritingFeatures(
        const CFeaturesSet& set, const CRasterObjectInfo& strokes, const Vtl::CSize& size);
};

}
