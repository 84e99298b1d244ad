#pragma once

#include "Platform/Objects/WordFragment.h"

namespace Velmora {

// What white gaps between columns are measured by, in pixels.
struct CGapScale {
    int Resolution = 0;
    int TextHeight = 0, VerticalSpacing = 0, HorizontalSpacing = 0; // typical of the text, at least 1
    bool HasWideGaps = false;                                       // as rendered pages do

    int GetSearchWidth() const { return (HasWideGaps ? 7 : 4) * HorizontalSpacing; } // for one gap
    int GetSearchHeight() const { return 3 * TextHeight + 2 * VerticalSpacing; }     // for the lines around a word
};

// Follows a white gap through a text, up and down from word to word. It looks at rectangles only, and passes over marks.
class CGapTracer {
public:
    // The words are sorted by top. Both must outlive the tracer.
    CGapTracer(const Vtl::CArray<const CWordFragment*>& words, const CGapScale& scale) : words(words), scale(scale) {}

    struct CGap {
        CSInterval Columns;      // empty: there is no gap
        int FirstWord, LastWord; // those that it was sought between, from the lines around
    };
    // The widest gap in the corridor beside the word, or what is left there of the previous gap unless that is empty.
    CGap FindGap(int word, CSInterval corridor, CSInterval previousGap = {}) const;

    // The way through the gap from the word on, up or down to the limit or to the row where the gap ends. Each stretch
    // between two of its points covers the columns of both.
    Vtl::CArray<CSPoint> Trace(int word, CSInterval gap, CSInterval corridor, int limit, bool isDownward) const;

private:
    Vtl::CArray<int> buildProfile(int firstWord, int lastWord, CSInterval corridor) const;
    int getWeight(const CWordFragment& word) const;
    CSInterval findWidestGap(const Vtl::CArray<int>& profile, int from, int to) const;
    CSInterval followGap(const Vtl::CArray<int>& profile, CSInterval previousGap) const;

    const Vtl::CArray<const CWordFragment*>& words;
    const CGapScale& scale;
};

}
