#include "Platform/Document/Src/PageObjects/Characters.h"

#include "Platform/Document/Src/PageObjects/LastSeen.h"
#include "Platform/Document/Src/PageObjects/Levels.h"

#include <numeric>

namespace Velmora::PageObjects {

static int sizeOf(const CPart& part)
{
    return std::max(part.Width(), part.Height());
}

// The largest pieces are whole characters, and most ink belongs to large ones.
static int findCharacterSize(std::vector<int> sizes)
{
    std::ranges::sort(sizes);
    const long long all = std::accumulate(sizes.begin(), sizes.end(), 0ll);
    long long sum = 0;
    for (const int size : sizes)
        if (5 * (sum += size) >= 4 * all)
            return size;
    return 0;
}

// What is slim and much longer than characters is a bar of a barcode.
static int findCharacterSize(const CParts& pieces, double point)
{
    std::vector<int> sizes, slimSizes;
    for (const CPart& piece : pieces) {
        const int size = sizeOf(piece);
        if (size >= 4 * point && size <= 60 * point)
            (size <= 4 * std::min(piece.Width(), piece.Height()) ? sizes : slimSizes).push_back(size);
    }
    const int broadSize = findCharacterSize(sizes);
    std::ranges::copy_if(slimSizes, std::back_inserter(sizes), [&](int size) { return size <= 2 * broadSize; });
    return findCharacterSize(std::move(sizes));
}

CCharacters::CCharacters(CParts pieces, double point) : size(findCharacterSize(pieces, point))
{
    for (const CPart& piece : pieces)
        next.resize(std::max<size_t>(next.size(), piece.Id + 1), -1);
    // Large pieces first: small ones then find the character that they belong to.
    std::ranges::stable_sort(pieces, std::greater(), [](const CPart& piece) { return piece.Width() * piece.Height(); });
    if (size > 0)
        join(pieces);
    else
        characters = std::move(pieces);
}

void CCharacters::join(const CParts& pieces)
{
    // Characters by the square of the page in which their first piece has its middle.
    int right = 0, bottom = 0;
    for (const CPart& piece : pieces) {
        right = std::max(right, piece.Right);
        bottom = std::max(bottom, piece.Bottom);
    }
    const int columns = right / size + 3, rows = bottom / size + 3; // with an empty square on all sides
    std::vector<int> firstInSquare(static_cast<size_t>(columns) * rows, -1), nextInSquare;

    for (const CPart& piece : pieces) {
        const int square =
            ((piece.Top + piece.Bottom) / 2 / size + 1) * columns + (piece.Left + piece.Right) / 2 / size + 1;
        CPart* nearest = nullptr;
        int leastGap = size / 5 + 1;
        for (const int rowStart : {square - columns, square, square + columns}) {
            for (int i = rowStart - 1; i <= rowStart + 1; ++i) {
                for (int index = firstInSquare[i]; index >= 0; index = nextInSquare[index]) {
                    CPart& character = characters[index];
                    const int width = std::max(character.Right, piece.Right) - std::min(character.Left, piece.Left);
                    const int height = std::max(character.Bottom, piece.Bottom) - std::min(character.Top, piece.Top);
                    const int gap = std::max(
                        {0, width - character.Width() - piece.Width(), height - character.Height() - piece.Height()});
                    if (gap < leastGap && width <= 1.12 * size && height <= 1.12 * size) {
                        nearest = &character;
                        leastGap = gap;
                    }
                }
            }
        }
        if (!nearest) {
            nextInSquare.push_back(std::exchange(firstInSquare[square], characters.Size()));
            characters.push_back(piece);
            continue;
        }
        nearest->Left = std::min(nearest->Left, piece.Left);
        nearest->Top = std::min(nearest->Top, piece.Top);
        nearest->Right = std::max(nearest->Right, piece.Right);
        nearest->Bottom = std::max(nearest->Bottom, piece.Bottom);
        nearest->BlackPixels += piece.BlackPixels;
        nearest->HorzRuns += piece.HorzRuns;
        nearest->VertRuns += piece.VertRuns;
        nearest->HoleCount += piece.HoleCount;
        next[piece.Id] = next[nearest->Id];
        next[nearest->Id] = piece.Id;
    }
}

// The median gap between a character and the next one to its right, limit if there are none nearer than that.
static int findGapBeside(CParts characters, int limit)
{
    std::ranges::stable_sort(characters, std::less(), &CPart::Left);
    int bottom = 0;
    for (const CPart& character : characters)
        bottom = std::max(bottom, character.Bottom);
    CLastSeen last(0, bottom);
    std::vector<int> gaps;
    for (int i = 0; i < characters.Size(); ++i) {
        const CPart& character = characters[i];
        const int neighbour = last.At((character.Top + character.Bottom) / 2);
        if (neighbour >= 0 && character.Left - characters[neighbour].Right < limit)
            gaps.push_back(std::max(0, character.Left - characters[neighbour].Right));
        last.Enter(character.Top, character.Bottom, i, [](int, int) { return true; });
    }
    return gaps.empty() ? limit : FindMedian(gaps);
}

bool CCharacters::AreWrittenInColumns() const
{
    CParts whole;
    for (const CPart& character : characters)
        if (2 * sizeOf(character) >= size && 4 * sizeOf(character) <= 5 * size)
            whole.push_back(character);
    const int gapBeside = findGapBeside(whole, 3 * size);
    std::ranges::for_each(whole, &CPart::Transpose);
    return 4 * findGapBeside(whole, 3 * size) < 3 * gapBeside;
}

}
