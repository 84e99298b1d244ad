#include "Platform/Document/Src/PageObjects/GroundTones.h"

#include "Toolset/Inc/Medians.h"

#include <algorithm>

// A ground has one tone, or shades off in some direction or from its middle. All of that is the sum of a tone for each
// row and one for each column. What is left of a photograph when these are taken away still differs from place to
// place.

namespace Velmora::PageObjects {

namespace {

constexpr int cells = 24;  // along each side of the rectangle
constexpr int samples = 6; // along each side of a cell
constexpr int noTone = -1;

// Row by row, the median of each cell, which the blurred edges of letters don't change. A cell that the piece hardly
// covers has none.
Vtl::CArray<int> readTones(const Vtl::CPtr<Image::IImage>& gray, const CPageInk& ink, int piece, const CSRect& rect)
{
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray->GetReader());
    constexpr int places = cells * samples;
    Vtl::CArray<int> tones;
    for (int row = 0; row < cells; ++row) {
        std::array<Vtl::CArray<int>, cells> found;
        for (int i = row * samples; i < (row + 1) * samples; ++i) {
            const int y = rect.top + rect.Height() * i / places;
            const unsigned char* const line = reader->GetRow(y);
            for (int j = 0; j < places; ++j) {
                const int x = rect.left + rect.Width() * j / places;
                const int run = ink.Rows.FindRun(y, x, x + 1);
                if (run >= 0 && ink.Pieces.OfRun[run] == piece)
                    found[j / samples].push_back(line[x]);
            }
        }
        for (Vtl::CArray<int>& cell : found)
            tones.push_back(4 * cell.Size() >= samples * samples ? FindMedian(cell) : noTone);
    }
    return tones;
}

// Takes from each row, or each column, the tone that it has in common.
void levelOut(Vtl::CArray<int>& rest, const Vtl::CArray<int>& tones, bool isByColumns)
{
    const int across = isByColumns ? 1 : cells, along = isByColumns ? cells : 1;
    for (int i = 0; i < cells; ++i) {
        Vtl::CArray<int> line;
        for (int j = 0; j < cells; ++j)
            if (tones[i * across + j * along] != noTone)
                line.push_back(rest[i * across + j * along]);
        const int common = line.empty() ? 0 : FindMedian(line);
        for (int j = 0; j < cells; ++j)
            rest[i * across + j * along] -= common;
    }
}

}

bool IsPhotograph(const Vtl::CPtr<Image::IImage>& gray, const CPageInk& ink, int piece, const CSRect& rect)
{
    constexpr int maxUnevenness = 4; // of 255
    const Vtl::CArray<int> tones = readTones(gray, ink, piece, rect);
    Vtl::CArray<int> rest = tones;
    for (const bool isByColumns : {false, true, false, true})
        levelOut(rest, tones, isByColumns);
    int all = 0, uneven = 0;
    for (int i = 0; i < tones.Size(); ++i) {
        all += tones[i] != noTone;
        uneven += tones[i] != noTone && std::abs(rest[i]) > maxUnevenness;
    }
    return 2 * uneven > all;
}

}
