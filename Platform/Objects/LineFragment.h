#pragma once

#include "Platform/Objects/FuzzyInterval.h"
#include "Platform/Objects/WordFragment.h"

#include <optional>

namespace Velmora {

// Words that stand in one line of text, in any order; lines may share them. "Start" and "end" across the line are top
// and bottom for horizontal text, left and right for vertical text.
class CLineFragment : public CRectangularObject {
public:
    CLineFragment(bool isInverted, bool isVertical); // no words, all-zero rectangle
    explicit CLineFragment(const Vtl::CPtr<const CWordFragment>& word);

    const bool IsInverted, IsVertical;

    // Start and end (the base line) of the small letters, across the line. -1: no word has a kernel.
    mutable int KernelStart = -1, KernelEnd = -1;

    // The line grows around the word, and its kernel is found anew.
    void AddWordFragment(const Vtl::CPtr<const CWordFragment>& word);
    const Vtl::CArray<Vtl::CPtr<const CWordFragment>>& GetWordFragments() const { return words; }

    // How surely the line is text: the mean over its words by area, so that a mark costs little. Always defined.
    CQuality GetTextQuality() const; // kept until a word is added
    CQuality calculateTextQuality() const;

    // How well the words keep to the height of the line; marks don't count.
    CQuality GetWordFragmentsPositionQuality() const; // kept until a word is added
    CQuality calculateWordFragmentsPositionQuality() const;
    // The same for one word, which needn't belong to the line: where its start may lie, seen from the line's start, and
    // its end, seen from the line's end, in heights of the line.
    CQuality CalculateWordFragmentCorrelationQuality(const CWordFragment& word,
        const CFuzzyIntervalBase<Vtl::rational>& start, const CFuzzyIntervalBase<Vtl::rational>& end) const;

    // Mean height of the words, without marks if there are others. -1: no words. Kept until a word is added.
    int calculateHeightByWordFragments() const;

    bool HasKernel() const { return KernelStart != -1 && KernelEnd != -1; }
    int GetKernelHeight() const;  // -1 without a kernel
    CSRect GetKernelRect() const; // without a kernel: internal error
    // The part of the line's rectangle in the kernel, or where its letters say that it would be. Never empty, unless
    // the line is.
    CSRect CalculateRoughKernelRect() const;
    // The kernel from words without one, too; if nothing tells it, the line's own sides. In hieroglyphic text the
    // characters fill the whole height. The second argument has no influence.
    void CalculateKernelByLetters(bool isHieroglyphic, bool isSourceText, int& start, int& end) const;
    void setBaseLinesByWordFragments() const;

    // Shares out the words by their centres. Both parts keep the line's kernel; one without words is null.
    void SplitAtPosition(int x, Vtl::CPtr<CLineFragment>& left, Vtl::CPtr<CLineFragment>& right) const;

    // Appends the source document's characters whose centres lie in the rectangle (source-image coordinates). False:
    // there are none.
    bool ExtractXText(const Vtl::CRect& rect, Vtl::CUnicodeString& text) const;
    // The text rotation code that all source text of the line has; -1: none, or several. The argument has no influence.
    int ExtractOrientationByXInfo(bool) const;

private:
    Vtl::CArray<const CWordFragment*> getWordsOfLetters() const;
    template<class TVisitor>
    void forEachTextRun(const TVisitor& visit) const;

    Vtl::CArray<Vtl::CPtr<const CWordFragment>> words;
    mutable std::optional<CQuality> textQuality, positionQuality;
    mutable std::optional<int> height;
};
class CLineFragments : public CRectangularObjectsContainer<CLineFragment> {};

}
