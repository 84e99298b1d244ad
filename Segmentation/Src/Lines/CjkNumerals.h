#pragma once

#include "Platform/Objects/PageContent.h"

// The CJK characters for one, two and three are so many flat strokes above each other. Each stroke comes as a word
// fragment of its own that doesn't look like text, and a row of them gives no line kernel.

namespace Velmora {

struct CCjkNumeral {
    CSRect Rect;                               // around the strokes
    Vtl::CArray<const CWordFragment*> Strokes; // 1 to 3, from the last to the first; lent
};

struct CCjkNumeralLine {
    CSRect Rect; // around the numerals
    Vtl::CArray<CCjkNumeral> Numerals;
};

// Picks the word fragments that look like strokes, and stacks them into numerals.
class CCjkNumeralsFinder {
public:
    // The page is lent: what touches its rules is no stroke. The size is the usual height of characters, in pixels. In
    // vertical text the strokes stand upright and beside each other.
    CCjkNumeralsFinder(const CPageContent& page, int characterSize, bool isVerticalText)
        : page(page), characterSize(characterSize), isVerticalText(isVerticalText)
    {
    }

    // Takes any range of pointers to word fragments. A stack of more than three strokes gives nothing.
    template<class TWords>
    Vtl::CArray<CCjkNumeral> Find(const TWords& words) const
    {
        Vtl::CArray<const CWordFragment*> strokes;
        for (const auto& word : words) {
            if (isNumeralStroke(*word))
                strokes.Add(&*word);
        }
        return groupStrokes(std::move(strokes));
    }

private:
    bool isNumeralStroke(const CWordFragment& word) const;
    Vtl::CArray<CCjkNumeral> groupStrokes(Vtl::CArray<const CWordFragment*> strokes) const;

    const CPageContent& page;
    const int characterSize;
    const bool isVerticalText;
};

// Puts numerals that stand at one height into horizontal lines.
class CCjkNumeralLinesBuilder {
public:
    // From the bottom of the page upwards. Of two lines with common rows only the taller one stays.
    static Vtl::CArray<CCjkNumeralLine> BuildLines(Vtl::CArray<CCjkNumeral> numerals);
    // False if the line has gaps, and all are as wide as its smallest numeral is large, or wider.
    static bool IsDenseLine(const CCjkNumeralLine& line);
};

}
