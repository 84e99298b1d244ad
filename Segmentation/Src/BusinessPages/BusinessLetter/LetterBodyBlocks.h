#pragma once

#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// Some lines below each other that may belong to the body of a letter.
struct CLetterBodyBlock {
    explicit CLetterBodyBlock(const CParagraphDocumentModelObject& paragraph);
    CLetterBodyBlock(const CLineDocumentModelObject& line, bool isText);

    CSRect Rect;
    int LineHeight; // pixels
    int LinesCount;
    bool IsText; // false: a line that doesn't look like running text
};
using CLetterBodyBlocks = Vtl::CArray<CLetterBodyBlock>;

// The lines of a page, sorted for a search of running text.
struct CLetterLines {
    CLineObjects Good, Rejected;
    CParagraphs Paragraphs; // of the good lines
    CLineDocumentModelObject::CFragments Leftovers;
};

// Paragraphs below this are no blocks: their lines stand for themselves.
inline constexpr CQuality MinLetterParagraphQuality(819);

// Paragraphs and the lines outside them, with all neighbours joined that read as one text. By top, then left.
CLetterBodyBlocks BuildLetterBodyBlocks(const CLetterLines& lines);

}
