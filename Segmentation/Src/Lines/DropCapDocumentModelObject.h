#pragma once

#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// An enlarged initial letter, set into the first lines of a paragraph. Its creator sets the flags, adds the fragments
// that make up the letter and calls SetCalculated.
class CDropCapDocumentModelObject : public CDocumentModelObject {
public:
    using CComponents = Vtl::CArray<Vtl::CPtr<const CWordFragment>>;

    static Vtl::CPtr<CDropCapDocumentModelObject> Create(const CPagePtr& source);

    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    CQuality GetQuality() const { return quality; } // undefined unless set
    // In the order of adding. Before SetCalculated: internal error.
    const CComponents& GetComponents() const;

    void SetInverted(bool value) { isInverted = value; }
    void SetVertical(bool value) { isVertical = value; }
    void SetQuality(CQuality value) { quality = value; }
    void AddComponent(Vtl::CPtr<const CWordFragment> component); // the rectangle grows around it
    void SetCalculated() { isCalculated = true; }

private:
    explicit CDropCapDocumentModelObject(const CPagePtr& source);

    bool isInverted = false, isVertical = false, isCalculated = false;
    CQuality quality;
    CComponents components;
};

using CDropCaps = Vtl::CArray<Vtl::CPtr<CDropCapDocumentModelObject>>;

}
