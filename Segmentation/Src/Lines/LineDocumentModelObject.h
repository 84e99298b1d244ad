#pragma once

#include "Platform/Objects/FuzzyInterval.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <span>

namespace Velmora {

// The gaps between the words of a line that are wider than half its height, in pixels. All are 0 if there is no such
// gap, and -1 in a line without a range.
struct CLineSpaces {
    int Max = -1;
    // The regular spaces are the middle one and those that are linked to it by steps of at most 2.5 times.
    int RegularMedian = -1, RegularCount = -1, RegularSum = -1;
};

// One line of text: word fragments and the range across the text in which the bodies of their letters lie. Top, bottom
// and height are those of the range, so in a vertical line they are measured in x. Fragments may reach far beyond it.
//
//     const auto line = CLineDocumentModelObject::Create(page);
//     line->SetVertRange(kernel.Top, kernel.Bottom);
//     line->AddFragment(word);
//     line->Calculate();
//
// How fragments may lie depends on the language group, on the text type and on whether the image is synthetic. The line
// takes all three from its page.
class CLineDocumentModelObject : public CDocumentModelObject {
public:
    using CFragments = Vtl::CArray<Vtl::CPtr<const CWordFragment>>;
    // In line heights from a side of the range; positive is down.
    using CBand = CFuzzyIntervalBase<Vtl::rational>;

    static Vtl::CPtr<CLineDocumentModelObject> Create(const CPagePtr& source);
    // A new line of the same page with this one's rectangle, range and flags, but without fragments and not calculated.
    Vtl::CPtr<CLineDocumentModelObject> CreateEmptyCopy() const;

    // -1, -1 and 0 without a range.
    int GetTop() const { return top; }
    int GetBottom() const { return bottom; }
    int GetHeight() const { return bottom - top; }
    CSInterval GetRange() const { return {top, bottom}; }
    // GetRect lies around the fragments; this is the same with the range as its sides across.
    CSRect GetRangeRect() const { return ReplaceAcross(GetRect(), isVertical, top, bottom); }
    // From this range to that of the next line, at least 1. The next one must not end above this one.
    int GetInterlineDistance(const CLineDocumentModelObject& next) const;

    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    // A line of CJK numerals. Their strokes look like no letters, so it has the best quality unexamined.
    bool IsNumeralLine() const { return isNumeralLine; }
    bool IsPositionCheckOff() const { return isPositionCheckOff; } // as given to Calculate
    CQuality GetQuality() const { return quality; }                // undefined until calculated or set

    // These are an internal error unless the line is calculated. The fragments are ordered along it, each once.
    const CFragments& GetFragments() const { return calculated().fragments; }
    int GetMedianSpace() const { return calculated().spaces.RegularMedian; }
    int GetMaxSpace() const { return calculated().spaces.Max; }
    int GetRegularSpacesCount() const { return calculated().spaces.RegularCount; }
    int GetRegularSpacesSum() const { return calculated().spaces.RegularSum; }

    // How well the fragment would do as a member, by its size and by its place across the line, times its text quality
    // if that is asked for. Of the line it takes only the range.
    CQuality CalculateWordFragmentQuality(const CWordFragment& fragment, bool useFragmentQuality) const;
    // How well the object's sides across lie in two bands: one around the top of the range, one around its bottom.
    CQuality CalculateFitQuality(const CRectangularArea& object, const CBand& topBand, const CBand& bottomBand) const;

    // The flags come before the fragments, which must be as inverted and as vertical as the line.
    void SetInverted(bool value) { isInverted = value; }
    void SetVertical(bool value) { isVertical = value; }
    void SetNumeralLine(bool value) { isNumeralLine = value; }
    void SetVertRange(int newTop, int newBottom); // not empty
    // Changes nothing else, but the line is no longer calculated.
    void AddFragment(Vtl::CPtr<const CWordFragment> fragment);
    // Sets the rectangle, cuts the range to it, measures the spaces and rates the line. Fragments that miss the range
    // leave a line without one, of the worst quality. The position check, made for the universal language group only,
    // wants the fragments near the range on average.
    void Calculate(bool skipPositionCheck = false);
    void SetQuality(CQuality value) { quality = value; }

private:
    explicit CLineDocumentModelObject(const CPagePtr& source);

    const CLineDocumentModelObject& calculated() const
    {
        Vtl::CheckInternal(isCalculated);
        return *this;
    }
    void sortFragments();
    CQuality calculateQuality() const;

    const int languageGroup;
    const bool isSourceText, isSynthetic;
    bool isInverted = false, isVertical = false, isNumeralLine = false;
    bool isCalculated = false, isPositionCheckOff = false;
    int top = -1, bottom = -1;
    CQuality quality;
    CLineSpaces spaces;
    CFragments fragments;
};

using CLineObjects = Vtl::CArray<Vtl::CPtr<CLineDocumentModelObject>>;
using CLineSpan = std::span<const Vtl::CPtr<CLineDocumentModelObject>>;

}
