/*
 * Measures the tones of a gray page cell by cell. The constructor derives the side of a cell from
 * the horizontal resolution and walks down the page: CRowsReducer averages a band of pixel rows
 * into one row of places, CMeasures gathers extremes and steps for each place, and closeCells
 * folds every cell into one value after its last row. The row buffers live on between rows, so
 * resetting, adding, swapping and closing must keep their order.
 */
#include "Platform/Image/Src/ToneCells.h"

#include <cstdint>

// All loops run along whole rows, on plain pointers and with simple operations, so that the compiler does many pixels
// at a time.

namespace Image {

namespace {

unsigned char difference(unsigned char a, unsigned char b)
{
    return std::max(a, b) - std::min(a, b);
}

void addPixels(const unsigned char* pixels, int count, std::uint16_t* sums)
{
    for (int x = 0; x < count; ++x)
        sums[x] += pixels[x];
}

// The two buffers must not overlap, as __restrict promises; Reduce therefore adds into a second
// buffer and swaps.
void addPairs(const std::uint16_t* __restrict sums, int count, std::uint16_t* __restrict halved)
{
    for (int x = 0; x < count; ++x)
        halved[x] = sums[2 * x] + sums[2 * x + 1];
}

// Averages squares of pixels, whose side is a power of two.
class CRowsReducer {
public:
    // A side of 16 is the largest whose sums fit 16 bits: 16 * 16 * 255 = 65280. The width counts
    // averaged places, not pixels.
    CRowsReducer(CByteImage& gray, int side, int width)
        : gray(gray), side(side), sums(static_cast<std::size_t>(side) * width), halved(sums.size())
    {
    }

    // Beyond the page its last pixels go on.
    void Reduce(int row, unsigned char* output)
    {
        std::fill(sums.begin(), sums.end(), 0);
        const int width = gray.GetWidth();
        for (int i = 0; i < side; ++i)
            addPixels(gray.Row(std::min(row * side + i, gray.GetHeight() - 1)), width, sums.data());
        std::fill(sums.begin() + width, sums.end(), sums[width - 1]);

        int count = static_cast<int>(sums.size()), shift = 0;
        // Halving the side leaves four times as many pixels in a sum, hence two more bits of
        // shift. A side of 4 takes two turns and ends with sums of 16 pixels, shifted by 4 and so
        // rounded down; a side of 1 skips the loop.
        for (int size = side; size > 1; size /= 2, shift += 2) {
            count /= 2;
            addPairs(sums.data(), count, halved.data());
            sums.swap(halved);
        }
        const std::uint16_t* const squares = sums.data();
        for (int x = 0; x < count; ++x)
            output[x] = static_cast<unsigned char>(squares[x] >> shift);
    }

private:
    CByteImage& gray;
    const int side;
    std::vector<std::uint16_t> sums, halved;
};

// What is known of a row of cells, place by place, while its rows of pixels are read.
struct CMeasures {
    explicit CMeasures(int width) : Lightest(width), Darkest(width), AcrossStep(width), DownStep(width) {}

    // The row has one more pixel than the cells; the last row is that above.
    void Add(const unsigned char* row, const unsigned char* last)
    {
        const int width = static_cast<int>(Lightest.size());
        update(
            Lightest, [=](int x, unsigned char value) { return std::min(value, row[x]); }, width);
        update(
            Darkest, [=](int x, unsigned char value) { return std::max(value, row[x]); }, width);
        update(
            AcrossStep, [=](int x, unsigned char value) { return std::max(value, difference(row[x], row[x + 1])); },
            width);
        update(
            DownStep, [=](int x, unsigned char value) { return std::max(value, difference(row[x], last[x])); }, width);
    }

    std::vector<unsigned char> Lightest, Darkest, AcrossStep, DownStep;

private:
    template<class TChange>
    static void update(std::vector<unsigned char>& values, const TChange& change, int width)
    {
        unsigned char* const value = values.data();
        for (int x = 0; x < width; ++x)
            value[x] = change(x, value[x]);
    }
};

// Combines the values of each cell into the next free place of the result.
template<class TCombine>
void closeCells(
    std::vector<unsigned char>& line, int cellSize, const TCombine& combine, std::vector<unsigned char>& result)
{
    unsigned char* const values = line.data();
    const int width = static_cast<int>(line.size());
    // A value first stands for itself, then for a growing stretch to its right. With a cell of 5
    // the reach goes 1, 2, 4, 5; the last step is only 1, so stretches overlap. That is harmless
    // for minimum and maximum, but a sum would count places twice. Going left to right, values[x +
    // step] is still unchanged when read.
    for (int reach = 1; reach < cellSize;) { // each value now stands for as many
        const int step = std::min(reach, cellSize - reach);
        for (int x = 0; x < width - step; ++x)
            values[x] = combine(values[x], values[x + step]);
        reach += step;
    }
    for (int x = 0; x < width; x += cellSize)
        result.push_back(values[x]);
}

}

CToneCells::CToneCells(CByteImage& gray)
{
    constexpr int leastResolution = 112, cellsPerInch = 38;
    int resolution = gray.GetInfo().HorizontalResolution, pixelSide = 1;
    // 300 dpi is halved once to 150, so pixelSide is 2, cellSize is (150 + 19) / 38 = 4 and Side
    // is 8 pixels. The limit of 16 keeps the reducer's sums within 16 bits.
    for (; resolution >= 2 * leastResolution && pixelSide < 16; resolution /= 2)
        pixelSide *= 2;
    const int cellSize = std::max(2, (resolution + cellsPerInch / 2) / cellsPerInch);
    Side = pixelSide * cellSize;
    Columns = (gray.GetWidth() + Side - 1) / Side;
    Rows = (gray.GetHeight() + Side - 1) / Side;

    const auto lighter = [](unsigned char a, unsigned char b) { return std::min(a, b); };
    const auto darker = [](unsigned char a, unsigned char b) { return std::max(a, b); };
    const int width = Columns * cellSize;
    CRowsReducer reducer(gray, pixelSide, width);
    std::vector<unsigned char> row(width + 1), last;
    CMeasures measures(width);
    for (auto* const map : {&Lightest, &Darkest, &AcrossStep, &DownStep})
        map->reserve(static_cast<std::size_t>(Columns) * Rows);
    for (int y = 0; y < Rows * cellSize; ++y) {
        reducer.Reduce(y, row.data());
        // Repeats the last place, so that it shows no step to the right.
        row[width] = row[width - 1];
        if (y % cellSize == 0) {
            std::copy_n(row.begin(), width, measures.Lightest.begin());
            std::copy_n(row.begin(), width, measures.Darkest.begin());
            std::fill(measures.AcrossStep.begin(), measures.AcrossStep.end(), 0);
            std::fill(measures.DownStep.begin(), measures.DownStep.end(), 0);
            // The first row of a cell is compared with itself, so DownStep counts only differences
            // inside the cell. This also gives last its size before the first swap.
            last = row;
        }
        measures.Add(row.data(), last.data());
        last.swap(row);
        // closeCells overwrites the measures, which is why the next row must start them afresh.
        if (y % cellSize == cellSize - 1) {
            closeCells(measures.Lightest, cellSize, lighter, Lightest);
            closeCells(measures.Darkest, cellSize, darker, Darkest);
            closeCells(measures.AcrossStep, cellSize, darker, AcrossStep);
            closeCells(measures.DownStep, cellSize, darker, DownStep);
        }
    }
}

}
