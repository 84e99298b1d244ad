#pragma once

#include "Platform/Image/ImageInfo.h"
#include "Platform/Vantle/Object.h"
#include "Platform/Vantle/Rect.h"
#include "Toolset/Inc/Geometry.h"

// A page image and its rows. The type decides what a row is made of, so callers cast the reader and the writer to the
// interfaces of the type:
//     const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image->GetReader());
// A row pointer holds until the image is written to or released. Several threads may read an image at once.
namespace Image {

// Sides are 0 to 32767 pixels long.
class IImage : public virtual Vtl::IObject {
public:
    virtual const CImageInfo& GetInfo() const = 0;
    virtual int GetWidth() const = 0;
    virtual int GetHeight() const = 0;
    virtual TImageType GetType() const = 0;
    virtual Vtl::CPtr<Vtl::IObject> GetReader() = 0;
    virtual Vtl::CPtr<Vtl::IObject> GetWriter() = 0;

    // What the host knows of the image beyond its pixels. "isPDFWithTextLayer" is not 0 when the page comes from a
    // document with a text layer. Images made from this one don't inherit it.
    virtual bool FindAttribute(const char* name, long long& value) const = 0; // false: the value is left alone
    virtual void SetAttribute(const char* name, long long value) = 0;
};

inline Vtl::CSize GetImageSize(const IImage& image)
{
    return {image.GetWidth(), image.GetHeight()};
}

// All pixels of the image.
inline Vtl::CRect GetImageRect(const IImage& image)
{
    return {0, 0, image.GetWidth(), image.GetHeight()};
}

// Black-and-white: a row is the run list of its black pixels (RunList.h). Above and below the image, and where nothing
// was written yet, rows are empty.
class IRLEImageReader : public virtual Vtl::IObject {
public:
    virtual const CSInterval* GetRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};

// Gray: one byte a pixel, from 0 (white) to 255 (black).
class IGrayImageReader : public virtual Vtl::IObject {
public:
    virtual const unsigned char* GetRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};

// Colour: three bytes a pixel: blue, green, red.
class IRGBImageReader : public virtual Vtl::IObject {
public:
    virtual const unsigned char* GetRow(int y) = 0;
    virtual void ReleaseRow(int y) = 0;
};

// Rows are written once each, from the top to the bottom:
//     CSInterval* row = writer->GetRowBuffer();
//     writer->SetRowEnd(CopyRuns(source, row));
//     writer->CloseRow();
class IRLEImageWriter : public virtual Vtl::IObject {
public:
    virtual CSInterval* GetRowBuffer() = 0;            // room for any row
    virtual CSInterval* GetRowBuffer(int runs) = 0;    // room for so many runs and the end marker
    virtual void SetRowEnd(const CSInterval* end) = 0; // the position just after the end marker
    virtual void CloseRow() = 0;
};

// Rows are written in any order, as often as needed; what they held can be read in them.
class IGrayImageWriter : public virtual Vtl::IObject {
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
