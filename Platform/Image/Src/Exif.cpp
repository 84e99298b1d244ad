/*
 * Reads the orientation from the first directory of TIFF data and turns a picture accordingly.
 * TakeOrientation changes its input: the entry found is reset to 1, so a second call reports an
 * upright picture. Data that is too short, has another signature or lacks the entry counts as
 * upright.
 */
#include "Platform/Image/Src/Exif.h"

#include <algorithm>
#include <string_view>

namespace Image {

int TakeOrientation(std::span<unsigned char> tiff)
{
    constexpr std::size_t headerSize = 8, entrySize = 12, tag = 274;
    constexpr int upright = 1;
    constexpr std::string_view lowFirst("II*\0", 4), highFirst("MM\0*", 4);
    if (tiff.size() < headerSize)
        return upright;
    const std::string_view start(reinterpret_cast<const char*>(tiff.data()), 4);
    const bool isHighFirst = start == highFirst;
    if (!isHighFirst && start != lowFirst)
        return upright;
    const auto read = [&](std::size_t position, int size) {
        std::size_t number = 0;
        // The highest byte goes in first: in low-first data the bytes 6, 0 are taken as 0, 6 and
        // give 6.
        for (int i = 0; i < size; ++i)
            number = number << 8 | tiff[position + (isHighFirst ? i : size - 1 - i)];
        return number;
    };
    const std::size_t directory = read(4, 4);
    if (directory + 2 > tiff.size())
        return upright;
    // Tag, type, count, value. Behind the last entry there may be pixels, which mustn't be taken for one.
    const std::size_t end = std::min(tiff.size(), directory + 2 + read(directory, 2) * entrySize);
    for (std::size_t entry = directory + 2; entry + entrySize <= end; entry += entrySize) {
        if (read(entry, 2) != tag)
            continue;
        // The number is passed on unchecked; TurnUpright leaves the picture alone unless it is 2
        // to 8.
        const int orientation = static_cast<int>(read(entry + 8, 2));
        // The two bytes become 1 in the file's own order: 1, 0 or 0, 1.
        tiff[entry + 8] = !isHighFirst;
        tiff[entry + 9] = isHighFirst;
        return orientation;
    }
    return upright;
}

CPix TurnUpright(CPix pix, int orientation)
{
    static constexpr struct {
        int ClockwiseQuarters;
        bool IsMirroredThen;
    } ways[] = {{0, false}, {0, true}, {2, false}, {2, true}, {1, true}, {1, false}, {3, true}, {3, false}};
    if (!pix || orientation <= 1 || orientation > static_cast<int>(std::size(ways)))
        return pix;
    // Orientation 6 picks one clockwise quarter without mirroring.
    const auto [quarters, isMirroredThen] = ways[orientation - 1];
    CPix upright(pixRotateOrth(pix.get(), quarters));
    if (upright && isMirroredThen)
        pixFlipLR(upright.get(), upright.get());
    // A quarter turn swaps the sides, so the resolutions along x and y change places too.
    if (upright && quarters % 2 == 1)
        pixSetResolution(upright.get(), pixGetYRes(pix.get()), pixGetXRes(pix.get()));
    return upright;
}

}
