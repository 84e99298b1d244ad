#pragma once

#include "ComplexPictures/PicturesPage.h"

#include <optional>

namespace Velmora {

// Places that turned out to be text.
struct CRefusedPictures {
    int Count = 0;
    long long Area = 0;
};

// The one picture that stands for all if pictures fill most of the page. None: they are pictures among text, or the
// contents of a frame.
std::optional<CComplexPictureRegion> FindSinglePicture(
    const CComplexPictureRegions& pictures, const CRefusedPictures& refused, const CPicturesPage& page);

// Of a source document: one that was put on the page as a part of it, and not the scan of the whole page.
bool IsPlacedPicture(const CWordFragment& word, const Corvaine::IPageObjects& page);

}
