#pragma once

#include "MultiColumn/GapScale.h"
#include "Platform/Objects/WordFragment.h"

namespace Velmora {

// Follows a white gap through a text, up and down from word to word. It looks at rectangles only, and passes over
// marks.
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
