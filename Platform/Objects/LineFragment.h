#pragma once

#include "Platform/Objects/FuzzyInterval.h"
#include "Platform/Objects/WordFragment.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

class CLineFragment : public CRectangularObject {
public:
    CLineFragment(bool isInverted, bool isVertical);                    // no words, all-zero rectangle
    explicit CLineFragment(const Vtl::CPtr<const CWordFragment>& word); // its rectangle, flags, kernel
    const bool IsInverted, IsVertical;                                  // flags bits 0 and 1
    mutable int KernelStart = -1, KernelEnd = -1;

    void AddWordFragment(const Vtl::CPtr<const CWordFragment>& word);
    const Vtl::CArray<Vtl::CPtr<const CWordFragment>>& GetWordFragments() const;

    CQuality GetTextQuality() const; // cached
    CQuality calculateTextQuality() const;
    CQuality GetWordFragmentsPositionQuality() const; // cached
    CQuality calculateWordFragmentsPositionQuality() const;
    int calculateHeightByWordFragments() const; // cached
    CQuality CalculateWordFragmentCorrelationQuality(const CWordFragment& word,
        const CFuzzyIntervalBase<Vtl::rational>& start, const CFuzzyIntervalBase<Vtl::rational>& end) const;

    int GetKernelHeight() const; // as for words
    CSRect GetKernelRect() const;
    CSRect CalculateRoughKernelRect() const;
    void CalculateKernelByLetters(bool isHieroglyphic, bool isTextTypeTwo, int& start, int& end) const;
    void setBaseLinesByWordFragments() const;

    void SplitAtPosition(int x, Vtl::CPtr<CLineFragment>& left, Vtl::CPtr<CLineFragment>& right) const;
    bool ExtractXText(const Vtl::CRect& rect, Vtl::CUnicodeString& text) const;
    int ExtractOrientationByXInfo(bool) const; // text rotation code, -1: cannot tell
};
class CLineFragments : public CRectangularObjectsContainer<CLineFragment> {};

}
