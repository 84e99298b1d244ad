#pragma once

#include "Platform/Image/ImageInfo.h"
#include "Platform/Vantle/Object.h"
#include "Toolset/Inc/Geometry.h"

namespace Image {

class IImage : public virtual Vtl::IObject {
public:
    virtual const CImageInfo& GetInfo() const = 0;
    virtual int GetWidth() const = 0;
    virtual int GetHeight() const = 0;
    virtual TImageType GetType() const = 0;
    virtual Vtl::CPtr<Vtl::IObject> GetReader() = 0; // callers cast to the interface of the type
    virtual Vtl::CPtr<Vtl::IObject> GetWriter() = 0;
    virtual bool FindAttribute(const char* name, long long& value) const = 0; // false: no such attribute
    virtual void SetAttribute(const char* name, long long value) = 0;         // for hosts and tests
};

class IRLEImageReader : public virtual Vtl::IObject { // black-and-white
public:
    virtual const CSInterval* GetRow(int y) = 0; // run list of the black pixels
    virtual void ReleaseRow(int y) = 0;
};
class IGrayImageReader : public virtual Vtl::IObject { // one byte a pixel
public:
    virtual const unsigned char* GetRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};
class IRGBImageReader : public virtual Vtl::IObject { // three bytes a pixel: blue, green, red
public:
    virtual const unsigned char* GetRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};

class IRLEImageWriter : public virtual Vtl::IObject { // rows 0, 1, 2 … in order
public:
    virtual CSInterval* GetRowBuffer() = 0;            // (width + 3) / 2 cells: any row fits
    virtual CSInterval* GetRowBuffer(int runs) = 0;    // runs + 1 cells
    virtual void SetRowEnd(const CSInterval* end) = 0; // position just after the end marker
    virtual void CloseRow() = 0;                       // enters the row, moves on to the next
};
class IGrayImageWriter : public virtual Vtl::IObject { // any row, any order, old content readable
public:
    virtual unsigned char* GetWritableRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};
class IRGBImageWriter : public virtual Vtl::IObject {
public:
    virtual unsigned char* GetWritableRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};

}
