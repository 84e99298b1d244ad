#pragma once

#include "Pictures/Extraction/PictureSearch.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// The text in a picture. The lines are those of the region. Where a photograph or a large drawing is, light text and
// text in large letters are looked for, too.
CUnconstrainedTexts FetchTextInPicture(
    const CPictureSearch& search, const CSRect& picture, const CLineFragments& lines);

}
