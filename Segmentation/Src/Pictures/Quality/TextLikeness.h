#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// Judges how much lines and paragraphs look like text, and not like pieces of a drawing that happen to stand in a row:
// good words, at their places in the line, next to each other.
class CTextLikeness {
public:
    explicit CTextLikeness(int languageGroup);

    bool IsTextWord(const CWordFragment& word) const { return word.TextQuality >= minTextQuality; }
    bool IsReliableWord(const CWordFragment& word) const; // and it is no mark

    // The line is compared with the usual height of text lines, in pixels.
    CQuality RateLine(const CLineFragment& line, int textHeight) const;
    CQuality RateParagraph(const CParagraphDocumentModelObject& paragraph) const;

private:
    CQuality rateLineOfParagraph(const CLineDocumentModelObject& line) const;

    const CQuality minTextQuality;
};

// The mean height of the reliable words, or lines, the larger ones weighing more, but at most 32 points. A line of one
// word is as reliable as that. -1: there is none.
int EstimateTextHeight(const CWords& words, const CTextLikeness& likeness, int resolution);
int EstimateTextHeight(const CLines& lines, const CTextLikeness& likeness, int resolution);

}
