#pragma once

#include "Pictures/Quality/TextLikeness.h"

namespace Velmora {

struct CTextProfileParams {
    bool IsImage = false;      // the caller knows that it is one
    bool HasXPictures = false; // it holds pictures of the source document
    int TextHeight = -1;       // usual height of text lines in pixels; -1: unknown
};

// How little a rectangle of the page looks like text by the lines in it: by how much they fill, and by how its rows and
// columns run through them. What is drawn in it (components, none if unknown) tells which rows and columns are empty.
CQuality RateTextProfile(const CSRect& rect, const CLines& lines, const Vtl::CArray<const CRasterComponent*>& drawn,
    const Corvaine::IPageObjects& page, const CTextProfileParams& params);

}
