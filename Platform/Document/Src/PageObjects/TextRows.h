#pragma once

#include "Platform/Document/Src/PageObjects/Script.h"
#include "Platform/Vantle/Array.h"

#include <algorithm>
#include <utility>

namespace Velmora::PageObjects {

// Ink that is never divided: a component, or in square scripts the components of a character. Parts of vertical text
// come transposed, so that whoever reads them knows only rows that run from left to right.
struct CPart {
    int Left = 0, Top = 0, Right = 0, Bottom = 0;
    int BlackPixels = 0, HorzRuns = 0, VertRuns = 0, HoleCount = 0;
    int MaxHorzRun = 0, MaxVertRun = 0;
    int Id = 0;            // the caller's
    int Fall = 0;          // pixels by which a text line has fallen at the part's middle
    int Row = -1;          // -1: in none
    bool IsLetter = false; // else a mark

    int Width() const { return Right - Left; }
    int Height() const { return Bottom - Top; }
    double Stroke() const { return static_cast<double>(BlackPixels) / (HorzRuns + VertRuns); } // about its thickness
    // Like a disc or a bar. Letters that touch may be as black, but they have several strokes.
    bool IsSolid() const
    {
        return 4LL * BlackPixels >= 3LL * Width() * Height() && 8 * (HorzRuns + VertRuns) <= 9 * (Width() + Height());
    }
    void Transpose()
    {
        std::swap(Left, Top);
        std::swap(Right, Bottom);
        std::swap(HorzRuns, VertRuns);
        std::swap(MaxHorzRun, MaxVertRun);
    }
};
using CParts = Vtl::CArray<CPart>;

// Letters that stand side by side, with the marks between and around them. The band reaches from the top of the small
// letters to the base line. It is level: where a part stands, it has fallen by the part's Fall.
struct CTextRow {
    int FirstPart = 0, PartCount = 0; // from left to right
    int LetterCount = 0;
    int LetterHeight = 0; // median
    int Width = 0;
    int Top = 0, Base = 0;
    int NeighbourHeight = 0;   // of the band of a longer row that continues this short one; 0: none
    bool IsUpsideDown = false; // both axes then point up: Top is still the smaller number

    int Height() const { return Base - Top; }
    // One letter or two. In some scripts those of a word touch.
    bool IsShort() const { return LetterCount < 3 && Width <= 2 * LetterHeight; }
    // Sides of a letter, to be compared with the band.
    int TopOf(const CPart& part) const { return IsUpsideDown ? part.Fall - part.Bottom : part.Top - part.Fall; }
    int BaseOf(const CPart& part) const { return IsUpsideDown ? part.Fall - part.Top : part.Bottom - part.Fall; }
    // Pixel rows of the band, widened by so much, where the text line has fallen so far. The end is exclusive.
    std::pair<int, int> GetBand(int fall, int above = 0, int below = 0) const
    {
        return IsUpsideDown ? std::pair(fall - Base - below, fall - Top + above)
                            : std::pair(fall + Top - above, fall + Base + below);
    }
};

struct CTextRows {
    CParts Parts; // row by row, at the end those in no row
    Vtl::CArray<CTextRow> Rows;
    // Of the band in which a letter of this page stands, and of a letter's strokes; 0: too few to tell.
    int UsualHeight = 0;
    double UsualStroke = 0;
    // As in a photograph: there much ink has the size of letters, but seldom stands in rows.
    bool IsMostlyBlots = false;
};

struct CTextRowsParams {
    double Point = 1; // 1/72 inch in pixels
    double Slope = 0; // pixels by which a text line falls per pixel to the right
    CScript Script;
    bool MayBeUpsideDown = false; // for text of a page that was turned either way
    int LargestStop = 0;          // parts no larger than that are marks, though they may be as high as small letters
};

CTextRows FindTextRows(CParts parts, const CTextRowsParams& params);

}
