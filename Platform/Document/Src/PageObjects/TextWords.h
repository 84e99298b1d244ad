#pragma once

#include "Platform/Document/Src/PageObjects/TextRows.h"
#include "Platform/Objects/Quality.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora::PageObjects {

// Neighbouring parts of a row: a word, marks, or a drawing that only looks like text.
struct CTextWord {
    int Row = -1; // -1: a part by itself, in no row
    int FirstPart = 0, PartCount = 0;
    int LetterCount = 0;
    bool IsLevel = true; // else its letters stand at many levels, as in a formula
    CQuality TextQuality = CQuality::WorstQuality, PunctuationQuality = CQuality::WorstQuality;
};

// Row by row, from left to right. Every part is in one word.
Vtl::CArray<CTextWord> FindTextWords(const CTextRows& text, const CTextRowsParams& params);

// How many letters seem to touch the one before them in a part of a row with small letters of this height.
int CountTouchingLetters(const CSInterval& place, int height, int horzRuns, int letterHeight);

// Cuts a row with small letters of this height. The parts stand from left to right, and there is at least one. Returns
// for each word the index behind its last part.
std::vector<int> FindWordEnds(const std::vector<CSInterval>& parts, int letterHeight, int touchingCount);

}
