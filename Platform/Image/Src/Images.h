#pragma once

#include "Platform/Image/Image.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Image {

// A new white image of any type.
Vtl::CPtr<IImage> CreateImage(TImageType type, const CImageInfo& info);

// Where the pixels of a gray or colour image lie. Two images may share the memory.
struct CPixels {
    std::shared_ptr<unsigned char> Memory;
    std::size_t Offset = 0, RowStep = 0; // of the first row, and from each row to the next
};
Vtl::CPtr<IImage> CreateImage(TImageType type, const CImageInfo& info, const CPixels& pixels);

// What images of all types share. Each is its own reader and writer, so handing back a row has nothing to do.
class CImageBase : public IImage {
public:
    CImageBase(TImageType type, const CImageInfo& info);

    const CImageInfo& GetInfo() const override { return info; }
    int GetWidth() const override { return info.Width; }
    int GetHeight() const override { return info.Height; }
    TImageType GetType() const override { return type; }
    Vtl::CPtr<Vtl::IObject> GetReader() override { return this; }
    Vtl::CPtr<Vtl::IObject> GetWriter() override { return this; }
    bool FindAttribute(const char* name, long long& value) const override;
    void SetAttribute(const char* name, long long value) override { attributes[name] = value; }

private:
    const CImageInfo info;
    const TImageType type;
    std::map<std::string, long long> attributes;
};

// A gray or colour image, for whoever treats both alike: pixels of one or three bytes.
class CByteImage : public CImageBase {
public:
    CByteImage(TImageType type, const CImageInfo& info); // white
    CByteImage(TImageType type, const CImageInfo& info, const CPixels& pixels);

    int PixelSize() const { return pixelSize; }
    int RowSize() const { return pixelSize * GetWidth(); }
    std::ptrdiff_t RowStep() const { return rowStep; } // from a row to the next
    unsigned char* Row(int y)
    {
        Vtl::CheckInternal(0 <= y && y < GetHeight());
        return firstRow + y * rowStep;
    }
    unsigned char* Pixel(int x, int y) { return Row(y) + x * pixelSize; }

    // The same image in gray, when it was made along with a colour one. Whoever wants it first gets it; the next one
    // has to convert.
    void KeepGray(const Vtl::CPtr<IImage>& image) { gray = image; }
    Vtl::CPtr<IImage> TakeGray() { return std::exchange(gray, nullptr); }

private:
    const int pixelSize;
    const std::shared_ptr<unsigned char> memory;
    const std::ptrdiff_t rowStep;
    unsigned char* const firstRow;
    Vtl::CPtr<IImage> gray;
};

// The access to the rows of an image whose type the caller knows; for another type an internal error.
inline Vtl::CPtr<CByteImage> BytesOf(const Vtl::CPtr<IImage>& image)
{
    return Vtl::CheckedCast<CByteImage>(image);
}
Vtl::CPtr<CByteImage> CopyBytes(const Vtl::CPtr<IImage>& image);
inline Vtl::CPtr<IRLEImageReader> RunsOf(const Vtl::CPtr<IImage>& image)
{
    return Vtl::CheckedCast<IRLEImageReader>(image);
}

// Writes a whole black-and-white image. writeRow(y, output) writes the run list of row y and returns the position just
// after its end marker.
template<class TWriteRow>
Vtl::CPtr<IImage> CreateBWImage(const CImageInfo& info, const TWriteRow& writeRow)
{
    const Vtl::CPtr<IImage> image = CreateImage(IT_BlackWhite, info);
    const auto writer = Vtl::CheckedCast<IRLEImageWriter>(image);
    for (int y = 0; y < info.Height; ++y) {
        writer->SetRowEnd(writeRow(y, writer->GetRowBuffer()));
        writer->CloseRow();
    }
    return image;
}

}
