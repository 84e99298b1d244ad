#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RectangularObjectsContainer.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

enum TDivisionWordKind {
    DWK_TextWord,
    DWK_InvertedZone,
    DWK_Separator,        // drawn, not white
    DWK_OtherSourceRegion // known from elsewhere: a picture, an incut
};

// Something on the page that no border of a column may cross: most often a piece of a text line.
class CDivisionWord : public CShapedObject {
public:
    CDivisionWord(const CSRect& rect, TDivisionWordKind kind);
    CDivisionWord(const Vtl::CPtr<const Image::IRegion>& region, TDivisionWordKind kind); // shares the region

    Vtl::CArray<CSRect> GetRects() const; // together its shape
    int GetKernelHeight() const { return KernelBottom - KernelTop; }
    bool IsMark() const { return PunctuationQuality >= 512; }
    bool IsPoorText() const { return Quality < 341; }
    bool IsText() const { return Quality >= 512 && !IsMark(); }
    bool IsObject() const { return IsPoorText() && !IsMark(); } // a drawing, a dirty spot

    const TDivisionWordKind Kind;

    // Only text words have other values than these.
    CQuality Quality = CQuality::WorstQuality;            // how surely it is text
    CQuality PunctuationQuality = CQuality::WorstQuality; // how surely it is a mark
    int KernelTop, KernelBottom;                          // the rows of its small letters; else all of its rows
};

// The white between the small letters of two words above each other; 0: they share rows.
int GetKernelGap(const CDivisionWord& a, const CDivisionWord& b);

using CDivisionWordPointers = Vtl::CArray<const CDivisionWord*>;

class CDivisionWords : public CRectangularObjectsContainer<CDivisionWord> {};

}
