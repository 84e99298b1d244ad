#include "Platform/Document/Src/PageObjects/InkPieces.h"

namespace Velmora::PageObjects {

namespace {

// One pass over the rows with a union-find. A run takes the label of the runs above that it touches. Where several
// labels meet, the smallest becomes the parent of the others, so that parents are always numbered before their
// children.
//
// By Euler's formula a piece has as many holes as it has touching pairs of runs beyond the pairs it takes to connect
// them, which is one less than there are runs.
class CPiecesFinder {
public:
    // Reach 1: runs that touch at a corner are neighbours, too.
    CPiecesFinder(const CInkRows& ink, int reach) : ink(ink), reach(reach) { found.OfRun.assign(ink.Size(), -1); }
    void PassOverShortRuns(int minLength);
    void KeepSteps(int minLength);
    void PassOver(const Vtl::CArray<bool>& isPassedOver);
    CInkPieces Find();

private:
    static constexpr int passedOver = -2;

    void addRow(int y);
    int findRoot(int label);
    int unite(int root, int label);
    void numberPieces();

    const CInkRows& ink;
    const int reach;
    Vtl::CArray<int> parents; // by label
    CInkPieces found;         // labels in place of pieces until they are numbered
};

void CPiecesFinder::PassOverShortRuns(int minLength)
{
    const CSInterval* const runs = ink.Row(0);
    for (int i = 0; i < ink.Size(); ++i)
        found.OfRun.data()[i] = runs[i].Length() < minLength ? passedOver : -1;
}

void CPiecesFinder::KeepSteps(int minLength)
{
    const CSInterval* const runs = ink.Row(0);
    Vtl::CArray<int> chain; // runs by turns of both rows
    const auto isSlantingStroke = [&] {
        const CSInterval &first = runs[chain[0]], &second = runs[chain[1]];
        return chain.Size() == 2 && first.end - second.start > second.end - first.end;
    };
    for (int y = 1; y < ink.Height(); ++y) {
        int start = 0, end = -1;
        const auto close = [&] {
            if (chain.Size() > 1 && end - start >= minLength && !isSlantingStroke())
                for (const int run : chain)
                    found.OfRun[run] = -1;
            chain.clear();
        };
        for (int above = ink.RowStart(y - 1), below = ink.RowStart(y);;) {
            const int next = runs[above].start < runs[below].start ? above++ : below++;
            const CSInterval& run = runs[next];
            if (Image::IsEndOfRuns(run))
                break;
            if (run.end <= end)
                continue;
            if (run.start > end + 1) { // a pixel may be missing at the step
                close();
                start = run.start;
            }
            chain.push_back(next);
            end = run.end;
        }
        close();
    }
}

void CPiecesFinder::PassOver(const Vtl::CArray<bool>& isPassedOver)
{
    for (int i = 0; i < ink.Size(); ++i)
        if (isPassedOver[i])
            found.OfRun[i] = passedOver;
}

CInkPieces CPiecesFinder::Find()
{
    for (int y = 0; y < ink.Height(); ++y)
        addRow(y);
    numberPieces();
    return std::move(found);
}

void CPiecesFinder::addRow(int y)
{
    const CSInterval* above = y == 0 ? &Image::EndOfRuns : ink.Row(y - 1);
    const int* aboveLabel = found.OfRun.data() + (y == 0 ? 0 : ink.RowStart(y - 1));
    for (int position = ink.RowStart(y); position < ink.RowStart(y + 1) - 1; ++position) {
        const CSInterval run = ink.Row(0)[position];
        if (found.OfRun.data()[position] == passedOver)
            continue;
        int label = -1, touching = 0;
        const int end = std::min<int>(run.end + reach, Image::EndOfRuns.start);
        for (; above->start < end; ++above, ++aboveLabel) {
            if (above->end + reach > run.start && *aboveLabel >= 0) {
                label = label < 0 ? findRoot(*aboveLabel) : unite(label, *aboveLabel);
                ++touching;
            }
            if (above->end > run.end)
                break; // the next run may touch it, too
        }
        if (label < 0) {
            label = parents.Size();
            parents.push_back(label);
            found.Pieces.push_back({{run.start, y, run.end, y + 1}, 0, 0, position});
        }
        found.OfRun.data()[position] = label;
        CInkPiece& piece = found.Pieces.data()[label];
        piece.Rect =
            CSRect(std::min(piece.Rect.left, run.start), piece.Rect.top, std::max(piece.Rect.right, run.end), y + 1);
        piece.Pixels += run.Length();
        piece.HoleCount += touching - 1;
    }
}

int CPiecesFinder::findRoot(int label)
{
    int* const parent = parents.data();
    while (parent[label] != label)
        label = parent[label] = parent[parent[label]];
    return label;
}

int CPiecesFinder::unite(int root, int label)
{
    const int other = findRoot(label);
    parents[std::max(root, other)] = std::min(root, other);
    return std::min(root, other);
}

// A root becomes a piece, and what was found under other labels is added to it.
void CPiecesFinder::numberPieces()
{
    Vtl::CArray<CInkPiece>& pieces = found.Pieces;
    int count = 0;
    for (int label = 0; label < parents.Size(); ++label) {
        const CInkPiece part = pieces[label];
        if (parents[label] == label) {
            parents[label] = count;
            pieces[count] = part;
            ++pieces[count++].HoleCount;
        } else {
            parents[label] = parents[parents[label]]; // a number by now
            CInkPiece& piece = pieces[parents[label]];
            piece.Rect |= part.Rect;
            piece.Pixels += part.Pixels;
            piece.HoleCount += part.HoleCount;
        }
    }
    pieces.SetSize(count);
    for (int& label : found.OfRun)
        label = label >= 0 ? parents.data()[label] : -1;
}

}

CInkPieces FindPieces(const CInkRows& ink)
{
    return CPiecesFinder(ink, 1).Find();
}

CInkPieces FindLongPieces(const CInkRows& ink, int minLength, bool hasSteps)
{
    CPiecesFinder finder(ink, 1);
    finder.PassOverShortRuns(minLength);
    if (hasSteps)
        finder.KeepSteps(minLength);
    return finder.Find();
}

CInkPieces FindPiecesWithout(const CInkRows& ink, const Vtl::CArray<bool>& isPassedOver)
{
    CPiecesFinder finder(ink, 1);
    finder.PassOver(isPassedOver);
    return finder.Find();
}

CInkPieces FindWhitePieces(const CInkRows& white)
{
    return CPiecesFinder(white, 0).Find();
}

}
