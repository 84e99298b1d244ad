#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora::LinesExtraction {

using CWordPtr = Vtl::CPtr<const CWordFragment>;

// What an extraction notes in the Mark of a word.
enum TWordMark {
    WM_Tall = 1, // reaches from one kernel into the next
    WM_Taken = 2 // belongs to a candidate or a drop cap, or was split
};

inline bool IsTall(const CWordFragment& word)
{
    return (word.Mark & WM_Tall) != 0;
}
inline bool IsTaken(const CWordFragment& word)
{
    return (word.Mark & WM_Taken) != 0;
}
inline void ReleaseWords(const Vtl::CArray<CWordPtr>& words)
{
    for (const CWordPtr& word : words)
        word->Mark &= ~WM_Taken;
}

// A line in the making: a range of rows and the words that it has taken so far.
class CLineCandidate {
public:
    CLineCandidate(const Corvaine::IPageObjects& page, CSInterval range, bool isInverted, bool isNumeralLine = false);

    CQuality Quality = CQuality::BestQuality; // what speaks against it besides its own words
    bool IsOnTexture = false;

    // For its range and for rating words against it; it holds none of them.
    const CLineDocumentModelObject& GetLine() const { return *line; }
    CSInterval GetRange() const { return line->GetRange(); }
    int GetHeight() const { return line->GetHeight(); }       // of the range
    const CSRect& GetRect() const { return line->GetRect(); } // around the words
    const Vtl::CArray<CWordPtr>& GetWords() const { return words; }
    // Whether the test holds for one of the words that share columns with the rectangle.
    bool HasWordInColumns(const CSRect& rect, const auto& test) const
    {
        return std::ranges::any_of(wordsMap->FindOverlapping({rect.left, INT_MIN, rect.right, INT_MAX}),
            [&](int index) { return test(*words[index]); });
    }
    // A new, calculated line of the words.
    Vtl::CPtr<CLineDocumentModelObject> CreateLineObject() const;

    void SetRange(CSInterval range) { line->SetVertRange(range.start, range.end); }
    void Take(const CWordFragment& word); // one that is taken: internal error
    // For a candidate that was dropped and comes back: it takes those of its words again that are still free.
    void RetakeWords();

private:
    Vtl::CPtr<CLineDocumentModelObject> line;
    Vtl::CArray<CWordPtr> words;
    std::unique_ptr<CRectangularAreasMapBody> wordsMap = std::make_unique<CRectangularAreasMapBody>(); // same indices
};

using CLineCandidates = Vtl::CArray<CLineCandidate>;

// Finds the candidates near some rows, as they were when the index was made.
class CCandidatesIndex {
public:
    // Each candidate is found within its rectangle, and within so many heights of its range.
    CCandidatesIndex(const CLineCandidates& candidates, int reachInHeights);

    // Ascending indices, lent until the next question.
    std::span<const int> FindInRows(CSInterval rows) const { return map.FindOverlapping({0, rows.start, 1, rows.end}); }

private:
    Vtl::CArray<CRectangularArea> reaches;
    CRectangularAreasMapBody map;
};

}
