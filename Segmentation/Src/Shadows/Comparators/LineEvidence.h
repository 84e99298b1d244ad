#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"
#include "Toolset/Src/Images/WhiteMargins.h"

// What tells a line of text at the edge of a page from noise, and who would cut through it.

namespace Velmora {

// How much of the line's ink the page has in black and white: the worst up to minShare of it, the best from maxShare
// on.
CQuality CalculateInkQuality(const CLineFragment& line, const CPageContent& content, const Vtl::rational& minShare,
    const Vtl::rational& maxShare);

// Whether a lone mark, which looks less like text than like punctuation, is large enough to be text after all: by its
// longer side, in text heights. Other lines have the best quality.
CQuality CalculateMarkSizeQuality(
    const CLineFragment& line, int textHeight, const Vtl::rational& minSize, const Vtl::rational& goodSize);

// How far a separator that meets the line lies outside of it, by its thickness.
CQuality CalculateSeparatorDistinctness(const CSeparator& separator, const CLineFragment& line);
// The same for all rules that meet it. Light lines on dark ground have none.
CQuality CalculateRulesDistinctness(const CLineFragment& line, const CPageContent& content);

using CConstRegions = Vtl::CArray<Vtl::CPtr<const Image::IRegion>>;
// Whether the place lies wholly in one of these pictures, or in a sure one of the context.
bool IsInsidePicture(const CShadowComparisonContext& context, const CConstRegions& pictures, const CSRect& rect);

// Whether the place lies wholly in a line of vertical text, which is at least so many times higher than wide.
bool IsInsideMarginLine(const CShadowComparisonContext& context, const CSRect& rect, CQuality minTextQuality,
    const Vtl::rational& minElongation = 0);

// How much text the page has in a rectangle, see CalculateTextLinesWeightInRect.
int CalculateTextWeight(const CShadowComparisonContext& context, const CSRect& rect);

// The clear space around the line in an image without the page's text: white, or dark for light text. maxInk is a share
// of the line's perimeter.
int MeasureClearMargin(const CShadowContextObjects& objects, const CLineFragment& line, const Vtl::rational& maxInk,
    int reach, TClearSides sides);

// How surely no good line runs into the rectangle and out of it by more than so many times its height.
CQuality CalculateUncutTextQuality(const CSRect& rect, const CLines& lines, int maxOverhangInHeights);

}
