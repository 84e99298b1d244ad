#pragma once

#include "Platform/Image/Src/Images.h"

namespace Image {

// The tones of a gray page in cells of about 2 points: less than a letter, more than its strokes. Small pixels are
// averaged first, which takes the grain off paper and print.
struct CToneCells {
    explicit CToneCells(CByteImage& gray);

    int Side; // pixels; the last cells may reach beyond the page
    int Columns, Rows;
    // Cell after cell, row after row: the darkness of its lightest and darkest place, and the largest differences
    // between neighbouring places along a row and down a column.
    std::vector<unsigned char> Lightest, Darkest, AcrossStep, DownStep;
};

}
