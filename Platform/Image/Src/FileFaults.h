#pragma once

#include <cstdint>
#include <vector>

namespace Image {

// What hosts are told of files that can't be used.
inline constexpr const char16_t* DamagedImage = u"The image is damaged or cut off.";

// Looks through the bytes of an image file before they are decoded. The format is one of Leptonica's IFF_ values.
// Returns what is wrong, or null. Parts of no use that would make a decoder talk are taken out.
const char16_t* FindFileFault(std::vector<unsigned char>& file, int format);

// The same for the sides of an image.
const char16_t* FindSidesFault(long long width, long long height);

// Four bytes, the highest first.
std::uint32_t ReadNumber(const unsigned char* bytes);

}
