#pragma once

#include "Platform/Document/Src/PageObjects/TextRows.h"
#include "Platform/Objects/Quality.h"

namespace Velmora::PageObjects {

// Neighbouring parts of a row: a word, marks, or a drawing that only looks like text.
struct CTextWord {
    int Row = -1; // -1: a part by itself, in no row
    int FirstPart = 0, PartCount = 0;
    int LetterCount = 0;
    CQuality TextQuality = CQuality::WorstQuality, PunctuationQuality = CQuality::WorstQuality;
};

// Row by row, from left to right. Every part is in one word.
Vtl::CArray<CTextWord> FindTextWords(const CTextRows& text, const CTextRowsParams& params);

// The widest gap within a word, of a row with these gaps and with small letters of this height.
int FindWidestGapInWords(std::vector<int> gaps, int letterHeight);

}
