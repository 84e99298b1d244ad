#pragma once

#include "Platform/Document/Src/PageObjects/InkRows.h"

namespace Velmora::PageObjects {

struct CInkPiece {
    CSRect Rect;
    int Pixels = 0;
    int HoleCount = 0;
    int FirstRun = -1; // position of its leftmost run in its top row
};

// What hangs together, in the order of the first runs.
struct CInkPieces {
    Vtl::CArray<CInkPiece> Pieces;
    Vtl::CArray<int> OfRun; // by position of the run: its piece, or -1 for one that was passed over and for the markers
};

// Ink hangs together over sides and corners.
CInkPieces FindPieces(const CInkRows& ink);
// Of the long runs only. A thin line that was turned changes its row at every step of a pixel, often back and forth.
// Where there are steps, runs of two neighbouring rows that take over from each other are as long as they are together.
CInkPieces FindLongPieces(const CInkRows& ink, int minLength, bool hasSteps);
// The runs to be passed over are marked by their position.
CInkPieces FindPiecesWithout(const CInkRows& ink, const Vtl::CArray<bool>& isPassedOver);

// White between ink hangs together over sides only. Its pieces have no hole count.
CInkPieces FindWhitePieces(const CInkRows& white);

// The ink of a page before anything is known about it: by rows, by columns, and what of it hangs together.
struct CPageInk {
    explicit CPageInk(CInkRows ink) : Rows(std::move(ink)), Columns(Transpose(Rows)), Pieces(FindPieces(Rows)) {}

    // The piece that a black pixel belongs to.
    int PieceAt(int x, int y) const { return Pieces.OfRun[Rows.FindRun(y, x, x + 1)]; }

    const CInkRows Rows, Columns;
    const CInkPieces Pieces;
};

}
