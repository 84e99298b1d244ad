#include "Platform/Image/Src/Exif.h"

namespace Image {

int TakeOrientation(std::span<unsigned char> tiff)
{
    constexpr std::size_t headerSize = 8, entrySize = 12, version = 42, tag = 274;
    constexpr int upright = 1;
    const bool isHighFirst = !tiff.empty() && tiff[0] == 'M';
    const auto read = [&](std::size_t position, int size) {
        std::size_t number = 0;
        for (int i = 0; i < size; ++i)
            number = number << 8 | tiff[position + (isHighFirst ? i : size - 1 - i)];
        return number;
    };
    if (tiff.size() < headerSize || read(2, 2) != version)
        return upright;
    // Tag, type, count, value; the number of entries stands before the first one.
    for (std::size_t entry = read(4, 4) + 2; entry + entrySize <= tiff.size(); entry += entrySize) {
        if (read(entry, 2) != tag)
            continue;
        const int orientation = static_cast<int>(read(entry + 8, 2));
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
    const auto [quarters, isMirroredThen] = ways[orientation - 1];
    CPix upright(pixRotateOrth(pix.get(), quarters));
    if (upright && isMirroredThen)
        pixFlipLR(upright.get(), upright.get());
    if (upright && quarters % 2 == 1)
        pixSetResolution(upright.get(), pixGetYRes(pix.get()), pixGetXRes(pix.get()));
    return upright;
}

}
