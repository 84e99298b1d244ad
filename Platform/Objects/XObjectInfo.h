#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"

namespace AuxInfo {
class IDocumentImage : public virtual Vtl::IObject {
public:
    virtual unsigned long long GetKey() const = 0; // hash, and what AddImageKey takes
    virtual Vtl::CRect GetRect() const = 0;        // source-image coordinates
    virtual bool IsMask() const = 0;               // the "flag" of 22.204
};
}

namespace Velmora {

struct CXCharacter {
    unsigned short Code = 0xFFFD;
    Vtl::CRect Rect;
}; // source-image coordinates

class CXTextSource : public Vtl::CFastObject { // text of one style
public:
    Vtl::CArray<CXCharacter> Characters;
    unsigned Color = 0;  // 0xRRGGBB
    int Style = 0;       // equal for equal fonts
    int WritingMode = 0; // 1: sets the orientation's boolean
    int Flow = 0;        // equal within one text flow
    int Rotation = 0;    // text rotation code 0 to 3
};

class CXObjectInfoItem : public Vtl::CFastObject {};

class CXTextRunObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CPtr<const CXTextSource> Source;
    int From = 0, To = 0; // characters [From, To)
    int Kind = 1;
};
class CXRasterImageObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CPtr<AuxInfo::IDocumentImage> Image; // may be null
};
class CXVectorImageObjectInfo : public CXObjectInfoItem {
public:
    Vtl::CRect Rect; // source-image coordinates
    unsigned Color = 0xFFFFFF;
    Vtl::CArray<int> ElementKinds;
};

class CXObjectInfo : public Vtl::CFastObject {
public:
    Vtl::CArray<Vtl::CPtr<const CXObjectInfoItem>> Items;
};

struct CPathCommand {
    int Type = 0;
    Vtl::CPoint Points[3];
};

class CVectorDrawing : public CRectangularObject {
public:
    Vtl::CArray<CPathCommand> Commands; // 0, 1 move; 2 curve over three points; 3, 4 curve over two
    unsigned Color = 0xFFFFFF;          // white: not coloured
};
class CVectorDrawings : public CRectangularObjectsContainer<CVectorDrawing> {};

}
