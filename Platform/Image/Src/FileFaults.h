#pragma once

#include <vector>

namespace Image {

// What hosts are told of files that can't be used.
inline constexpr const char16_t* DamagedImage = u"The image is damaged, cut off or of a rare kind.";

// Looks at the header of an image file before its pixels are decoded. The format is one of Leptonica's IFF_ values.
// Returns what is wrong, or null. Spaces out what Leptonica wants longer: tiny PNM files, and the pixels of "P1" files.
const char16_t* FindFileFault(std::vector<unsigned char>& file, int format);

// The same for the sides of an image.
const char16_t* FindSidesFault(long long width, long long height);

}
