#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RasterComponent.h"
#include "Platform/Objects/XObjectInfo.h"
#include "Platform/Vantle/HashTable.h"

namespace Velmora {

class CWordFragment : public CShapedObject {
public:
    using CShapedObject::CShapedObject;
    bool IsInverted = false;                       // flags bit 0: light on dark
    bool IsVertical = false;                       // flags bit 1: vertical text
    CQuality TextQuality;                          // "quality", first quality or value, q1
    CQuality PunctuationQuality;                   // second quality or value, q2
    short KernelStart = -1, KernelEnd = -1;        // bounds of the small letters across; also base-line values
    Vtl::CPtr<const CRasterObjectInfo> RasterInfo; // null: not made from ink
    Vtl::CPtr<const CXObjectInfo> XInfo;           // null: no source document
    mutable int Mark = 0;                          // free for the running phase
    mutable const void* OwnerBlock = nullptr;

    int GetKernelHeight() const;  // KernelEnd - KernelStart; -1 when either is -1
    CSRect GetKernelRect() const; // only with a kernel, else internal error
    CSRect CalculateRoughKernelRect() const;
    bool IsXPicture() const;
    void AddXPicturesTo(Vtl::CHashTable<AuxInfo::IDocumentImage*>& images) const;
};
class CWordFragments : public CRectangularObjectsContainer<CWordFragment> {};

// false: no letters, start and end stay
bool CalculateKernel(
    const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical, int& start, int& end);

}
