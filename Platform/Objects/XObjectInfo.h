#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"

// What a source document with its own text, pictures and drawings says of its page. Scanned pages have none of it.
// Rectangles and points lie in the coordinates of the source image, but for those of rectangular objects.

namespace AuxInfo {

// A picture of the source document.
class IDocumentImage : public virtual Vtl::IObject {
public:
    virtual unsigned long long GetKey() const = 0; // equal for equal pictures
    virtual Vtl::CRect GetRect() const = 0;
    virtual bool IsMask() const = 0;
};

}

namespace Velmora {

struct CXCharacter {
    unsigned short Code = 0xFFFD; // UTF-16; this one: unknown
    Vtl::CRect Rect;
};

// A stretch of text in one style.
class CXTextSource : public Vtl::CFastObject {
public:
    Vtl::CArray<CXCharacter> Characters;
    unsigned Color = 0;  // 0xRRGGBB
    int Style = 0;       // equal for equal fonts
    int WritingMode = 0; // 0: in rows, 1: in columns
    int Flow = 0;        // equal within one text flow
    int Rotation = 0;    // text rotation code, 0 to 3
};

// Something in the source document that a page object stands for.
class CXObjectInfoItem : public Vtl::CFastObject {};

class CXTextRunObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CPtr<const CXTextSource> Source; // never null
    int From = 0, To = 0;                 // its characters From to To - 1
    int Kind = 1;
};

class CXRasterImageObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CPtr<AuxInfo::IDocumentImage> Image; // may be null
};

class CXVectorImageObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CRect Rect;
    unsigned Color = 0xFFFFFF; // white: not coloured
    Vtl::CArray<int> ElementKinds;
};

class CXObjectInfo : public Vtl::CFastObject {
public:
    Vtl::CArray<Vtl::CPtr<const CXObjectInfoItem>> Items;
};

struct CPathCommand {
    int Type = 0; // 0 and 1: move to one point, 2: curve over three, 3 and 4: curve over two
    Vtl::CPoint Points[3];
};

// A path drawn in the source document.
class CVectorDrawing : public CRectangularObject {
public:
    using CRectangularObject::CRectangularObject;
    Vtl::CArray<CPathCommand> Commands;
    unsigned Color = 0xFFFFFF; // white: not coloured
};
class CVectorDrawings : public CRectangularObjectsContainer<CVectorDrawing> {};

}
