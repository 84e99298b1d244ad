#pragma once

#include "Pictures/Quality/TextLikeness.h"

namespace Velmora {

struct CTextProfileParams {
    bool IsImage = false;      // the caller knows that it is one
    bool HasXPictures = false; // it holds pictures of the source document
    int TextHeight = -1;       // usual height of text lines in pixels; -1: unknown
};

// How little a rectangle of the page looks like text: by how much of it the lines fill beside what is drawn there, and
// by how its rows and columns run through them.
CQuality RateTextProfile(
    const CSRect& rect, const CLines& lines, const Corvaine::IPageObjects& page, const CTextProfileParams& params);

}
