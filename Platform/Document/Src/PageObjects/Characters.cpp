/*
 * Puts pieces of ink together to square characters and finds those that are written in columns.
 * The constructor estimates the usual size of a character, on which the later limits rest, and
 * join then adds the pieces, large ones first, to the nearest character that has room.
 * GetThoseInColumns pairs characters with their neighbours beside and below, lets them vote for a
 * direction, and unites them to texts in CTexts from the closest pair on. If the size can't be
 * told, pieces stay single and no columns are reported.
 */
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
    // The size at which the running sum reaches four fifths of the total. For 5, 5, 20 and 20 the
    // total is 50, and the sum passes 40 at the last 20, so the small pieces don't pull the result
    // down.
    for (const int size : sizes)
        if (5 * (sum += size) >= 4 * all)
            return size;
    // Reached just for an empty list, as the last size completes the sum.
    return 0;
}

// What is slim and much longer than characters is a bar of a barcode.
static int findCharacterSize(const CParts& pieces, double point)
{
    std::vector<int> sizes, slimSizes;
    for (const CPart& piece : pieces) {
        const int size = sizeOf(piece);
        // With a point of 4 pixels, pieces of 16 to 240 pixels count. One more than four times as
        // long as it is wide goes to the slim ones.
        if (size >= 4 * point && size <= 60 * point)
            (size <= 4 * std::min(piece.Width(), piece.Height()) ? sizes : slimSizes).push_back(size);
    }
    const int broadSize = findCharacterSize(sizes);
    // Slim strokes take part up to twice the size that the broad pieces give. Without broad pieces
    // that limit is 0, no slim one passes, and the size stays unknown.
    std::ranges::copy_if(slimSizes, std::back_inserter(sizes), [&](int size) { return size <= 2 * broadSize; });
    return findCharacterSize(std::move(sizes));
}

CCharacters::CCharacters(CParts pieces, double point) : size(findCharacterSize(pieces, point))
{
    // Indexed by Id, so it must reach the highest one. At first no piece has a successor.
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
    // For a right edge of 100 and a size of 30 this gives 6 columns: middles fall into squares 1
    // to 4, and 0 and 5 stay empty. So the search below can look at the squares around without
    // checking for the edge.
    const int columns = right / size + 3, rows = bottom / size + 3; // with an empty square on all sides
    // Lists of characters by square: firstInSquare holds the index of the first, nextInSquare that
    // of the following one, and -1 ends a list.
    std::vector<int> firstInSquare(static_cast<size_t>(columns) * rows, -1), nextInSquare;

    for (const CPart& piece : pieces) {
        const int square =
            ((piece.Top + piece.Bottom) / 2 / size + 1) * columns + (piece.Left + piece.Right) / 2 / size + 1;
        CPart* nearest = nullptr;
        // The gap must be smaller than this: with a size of 30, at most 6 pixels. Of equal gaps
        // the first one found wins.
        int leastGap = size / 5 + 1;
        for (const int rowStart : {square - columns, square, square + columns}) {
            for (int i = rowStart - 1; i <= rowStart + 1; ++i) {
                for (int index = firstInSquare[i]; index >= 0; index = nextInSquare[index]) {
                    CPart& character = characters[index];
                    const int width = std::max(character.Right, piece.Right) - std::min(character.Left, piece.Left);
                    const int height = std::max(character.Bottom, piece.Bottom) - std::min(character.Top, piece.Top);
                    // What the common rectangle has beyond both widths or heights lies between
                    // them. A character from 10 to 30 and a piece from 34 to 40 span 30, less 20
                    // and 6 leaves 4. Overlaps come out negative and count as 0.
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
            // The size before the next line is the index of the new character, so the order of
            // these two lines matters. The list of its square now begins with it.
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
        // The piece goes right behind the first one: if 3 and then 5 join character 7, the chain
        // reads 7, 5, 3. The character's Id thus stays that of its first piece.
        next[piece.Id] = next[nearest->Id];
        next[nearest->Id] = piece.Id;
    }
}

namespace {

struct CNeighbours {
    int First, Second, Gap;
};

// What each text says about its direction: characters join it from the nearest on.
class CTexts {
public:
    // The parameter hides the member and is moved from, so the size is taken from the member,
    // which is declared, and hence filled, before parents.
    explicit CTexts(std::vector<int> votes) : votes(std::move(votes)), parents(this->votes.size())
    {
        std::iota(parents.begin(), parents.end(), 0);
    }

    // Texts that clearly run different ways stay apart.
    void Join(int a, int b)
    {
        // Texts with -3 and 5 votes stay apart; those with -2 and 9 unite and have 7.
        constexpr int clear = 3;
        a = find(a);
        b = find(b);
        if (a == b || (std::min(votes[a], votes[b]) <= -clear && std::max(votes[a], votes[b]) >= clear))
            return;
        parents[b] = a;
        votes[a] += votes[b];
    }
    int GetVotes(int character) { return votes[find(character)]; }

private:
    int find(int character)
    {
        // Shortens the path on the way, so that later searches in a large text stay quick.
        while (parents[character] != character)
            character = parents[character] = parents[parents[character]];
        return character;
    }

    std::vector<int> votes; // of a text's first character: those for columns less those for rows
    std::vector<int> parents;
};

}

// Each character with the next one to its left, if that is nearer than the limit.
static std::vector<CNeighbours> findNeighbours(const CParts& characters, int limit)
{
    std::vector<int> order(characters.size());
    std::iota(order.begin(), order.end(), 0);
    // From left to right, so that what was last seen in a row is the nearest on the left.
    std::ranges::stable_sort(order, {}, [&](int i) { return characters[i].Left; });
    int bottom = 0;
    for (const CPart& character : characters)
        bottom = std::max(bottom, character.Bottom);
    CLastSeen last(0, bottom);
    std::vector<CNeighbours> neighbours;
    for (const int i : order) {
        const CPart& character = characters[i];
        // Asked at the middle row before the character itself is entered, or it would find itself.
        const int neighbour = last.At((character.Top + character.Bottom) / 2);
        if (neighbour >= 0 && character.Left - characters[neighbour].Right < limit)
            neighbours.push_back({neighbour, i, std::max(0, character.Left - characters[neighbour].Right)});
        last.Enter(character.Top, character.Bottom, i, [](int, int) { return true; });
    }
    return neighbours;
}

CParts CCharacters::GetThoseInColumns() const
{
    if (size == 0)
        return {};
    // Halves of one character tell nothing.
    const auto areHalves = [&](const CNeighbours& pair) {
        const CPart &a = characters[pair.First], &b = characters[pair.Second];
        return std::max(a.Right, b.Right) - std::min(a.Left, b.Left) <= 1.12 * size &&
               std::max(a.Bottom, b.Bottom) - std::min(a.Top, b.Top) <= 1.12 * size;
    };
    // With x and y exchanged, the same search finds the neighbours above. Indices stay the same,
    // so both lists of pairs speak of the same characters.
    CParts transposed = characters;
    std::ranges::for_each(transposed, &CPart::Transpose);
    std::vector<CNeighbours> pairs[] = {findNeighbours(characters, 3 * size), findNeighbours(transposed, 3 * size)};
    // Lone figures of a table have none nearer than a character's size, and don't vote.
    std::vector<int> leastGaps[2], votes(characters.size());
    for (const int direction : {0, 1}) {
        std::erase_if(pairs[direction], areHalves);
        // Starts at the size of a character, so wider gaps change nothing.
        leastGaps[direction].assign(characters.size(), size);
        for (const auto& [first, second, gap] : pairs[direction]) {
            for (const int character : {first, second})
                leastGaps[direction][character] = std::min(leastGaps[direction][character], gap);
        }
    }
    for (int i = 0; i < characters.Size(); ++i) {
        const int beside = leastGaps[0][i], below = leastGaps[1][i];
        // With a size of 40, characters of 20 to 50 pixels vote. The nearer side must have less
        // than three quarters of the other's gap: 5 below and 10 beside give 1 for columns, 8 and
        // 10 give 0.
        if (2 * sizeOf(characters[i]) >= size && 4 * sizeOf(characters[i]) <= 5 * size)
            votes[i] = (4 * below < 3 * beside) - (4 * beside < 3 * below);
    }

    std::vector<CNeighbours> all = std::move(pairs[0]);
    all.insert(all.end(), pairs[1].begin(), pairs[1].end());
    // Close pairs first: texts have gathered their votes by the time that wide gaps would link
    // them to others.
    std::ranges::stable_sort(all, {}, &CNeighbours::Gap);
    CTexts texts(std::move(votes));
    for (const auto& [first, second, gap] : all)
        texts.Join(first, second);
    // A tie doesn't count as columns. The copies keep their Ids, so GetNextPiece works for them.
    CParts found;
    for (int i = 0; i < characters.Size(); ++i)
        if (texts.GetVotes(i) > 0)
            found.push_back(characters[i]);
    return found;
}

}
