#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Array.h"

namespace Velmora::PageObjects {

// Black pixels as run lists, row after row in one buffer. A run is known by its position there, so that arrays of the
// same size can tell more about every run. The markers that close the rows take positions, too.
class CInkRows {
public:
    CInkRows() = default;
    explicit CInkRows(int width) : width(width) {}
    CInkRows(int width, Vtl::CArray<CSInterval> runs, Vtl::CArray<int> rowStarts)
        : width(width), runs(std::move(runs)), rowStarts(std::move(rowStarts))
    {
    }

    int Width() const { return width; }
    int Height() const { return rowStarts.Size() - 1; }
    int Size() const { return runs.Size(); } // positions
    int RowStart(int y) const { return rowStarts[y]; }
    const CSInterval* Row(int y) const { return runs.data() + rowStarts[y]; }
    const CSInterval& operator[](int position) const { return runs[position]; }

    // The position of the row's first run with pixels in [from, to); -1: there is none.
    int FindRun(int y, int from, int to) const;
    // The same, quickly when that is about the n-th run of the row: neighbouring rows are much alike.
    int FindRun(int y, int from, int to, int n) const;

    void Reserve(int rows, int positions);
    void AddRun(const CSInterval& run) { runs.push_back(run); } // to the row that isn't closed yet
    void CloseRow();
    void AddRow(const CSInterval* row);

private:
    int width = 0;
    Vtl::CArray<CSInterval> runs;
    Vtl::CArray<int> rowStarts{0}; // and the end of the last row
};

// Whether a pixel of a row is ink. Skips the runs before it, for questions that go on from left to right.
inline bool IsInk(const CSInterval*& run, int x)
{
    while (run->end <= x && !Image::IsEndOfRuns(*run))
        ++run;
    return run->start <= x;
}

CInkRows ReadInk(Image::IImage& blackWhite);
Vtl::CPtr<Image::IImage> CreateImage(const CInkRows& ink, int resolution);

// The same ink with x and y exchanged: a row for each column.
CInkRows Transpose(const CInkRows& ink);

// The runs of ink in rows top..bottom - 1 whose positions are selected. The other rows are empty.
template<class TPredicate>
CInkRows SelectRuns(const CInkRows& ink, int top, int bottom, const TPredicate& isSelected)
{
    CInkRows selected(ink.Width());
    for (int y = 0; y < ink.Height(); ++y) {
        if (top <= y && y < bottom)
            for (int run = ink.RowStart(y); run < ink.RowStart(y + 1) - 1; ++run)
                if (isSelected(run))
                    selected.AddRun(ink[run]);
        selected.CloseRow();
    }
    return selected;
}

template<class TPredicate>
CInkRows SelectRuns(const CInkRows& ink, const TPredicate& isSelected)
{
    return SelectRuns(ink, 0, ink.Height(), isSelected);
}

// What is white in the rectangle; nothing outside.
CInkRows GetWhite(const CInkRows& ink, const CSRect& rect);
// The pixels of ink that aren't in taken; both have the same size.
CInkRows Subtract(const CInkRows& ink, const CInkRows& taken);

}
