#pragma once

#include "Pictures/Handwriting/HandwrittenText.h"

namespace Velmora {

// Finds what is written by hand in a region: notes, dates, signatures. None of it is seen in the excluded region, where
// the text is known to be printed. The text height is that of the print on the page, in pixels.
CHandwrittenTexts FindHandwrittenTexts(
    const CPageContent& content, const Image::IRegion& region, const Image::IRegion& excludedRegion, int textHeight);

}
