#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RasterComponent.h"
#include "Platform/Objects/XObjectInfo.h"
#include "Platform/Vantle/HashTable.h"

namespace Velmora {

// A word or a piece of one, a punctuation mark, or anything else that may be part of text: a drawing, a blot, a picture
// of the source document. The two qualities tell them apart:
//
//                                        text         punctuation   kernel
//   word of clean letters                1024         0             set
//   doubtful word                        512 to 983   0             set
//   small mark in a row of words         64           1024          none
//   drawing, blot, piece of a rule       0            0             none
//
// Large drawings have their ink as own region: a frame or the dark edges of a copy may surround the whole page.
class CWordFragment : public CShapedObject {
public:
    using CShapedObject::CShapedObject;

    bool IsInverted = false;     // light on dark ground
    bool IsVertical = false;     // of vertical text
    CQuality TextQuality;        // how surely it is a word of letters or digits
    CQuality PunctuationQuality; // how surely it is a mark of text: dot, comma, dash, quote, bullet, leader

    // The band of the small letters across the text: of horizontal text from their top to the base line. -1: no kernel.
    short KernelStart = -1, KernelEnd = -1;

    Vtl::CPtr<const CRasterObjectInfo> RasterInfo; // null: not made from ink
    Vtl::CPtr<const CXObjectInfo> XInfo;           // null: no source document

    // Notes of the running phase of an analysis, which borrows it with CMarks.
    mutable int Mark = 0;

    bool HasKernel() const { return KernelStart != -1 && KernelEnd != -1; }
    int GetKernelHeight() const;  // -1 without a kernel
    CSRect GetKernelRect() const; // the rectangle with the kernel as its sides across; without one: internal error
    // The part of the rectangle in the kernel. Without one, its letters tell where it would be, and without letters it
    // is the whole rectangle: never empty, unless the word is.
    CSRect CalculateRoughKernelRect() const;

    // Whether it stands for pictures or drawings of the source document.
    bool IsXPicture() const;
    void AddXPicturesTo(Vtl::CHashTable<AuxInfo::IDocumentImage*>& images) const;
};
class CWordFragments : public CRectangularObjectsContainer<CWordFragment> {};

// Estimates the kernel of a word from its letters alone, so that tall letters and tails lose against the small ones.
// False: no letters, or no band common to most of them; start and end stay.
bool CalculateKernel(
    const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical, int& start, int& end);

}
