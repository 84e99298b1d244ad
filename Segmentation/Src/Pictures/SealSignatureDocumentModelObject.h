#pragma once

#include "Platform/Classification/ObjectsLocator.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// A seal or a signature, made of what an object locator found and of the word fragments that were added to it. One
// located object can speak for both kinds.
class CSealSignatureDocumentModelObject : public CDocumentModelObject {
public:
    static Vtl::CPtr<CSealSignatureDocumentModelObject> Create(const CLocatedObject& located, const CPagePtr& source);
    // A new object of both. They have the same source and no located object in common.
    static Vtl::CPtr<CSealSignatureDocumentModelObject> Merge(
        const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b);

    bool IsSeal() const;
    bool IsSignature() const;
    CQuality GetBestQuality() const; // of the located objects
    static bool HasCommonLocatedObject(
        const CSealSignatureDocumentModelObject& a, const CSealSignatureDocumentModelObject& b);

    Vtl::CHashTable<const CWordFragment*> WordFragments; // live with the page
    CRegionPtr Region;                                   // null: the whole rectangle

private:
    explicit CSealSignatureDocumentModelObject(const CPagePtr& source);

    bool isAssociatedWith(TPageObject kind) const;

    Vtl::CArray<CLocatedObject> locatedObjects; // as they were added
};

}
