#include "Platform/Image/Src/Images.h"

#include "Platform/Image/RunList.h"

#include <cstdlib>
#include <cstring>
#include <new>

namespace Image {

static void checkSides(const CImageInfo& info)
{
    Vtl::CheckInternal(0 <= info.Width && info.Width <= INT16_MAX && 0 <= info.Height && info.Height <= INT16_MAX);
}

CImageBase::CImageBase(TImageType type, const CImageInfo& info) : info(info), type(type)
{
    checkSides(info);
}

bool CImageBase::FindAttribute(const char* name, long long& value) const
{
    const auto found = attributes.find(name);
    if (found == attributes.end())
        return false;
    value = found->second;
    return true;
}

static CPixels createWhite(TImageType type, const CImageInfo& info)
{
    checkSides(info);
    const std::size_t rowSize = static_cast<std::size_t>(info.Width) * (type == IT_Gray ? 1 : 3);
    const std::size_t size = std::max<std::size_t>(rowSize * info.Height, 1);
    // Zeros are free where calloc takes new memory from the system.
    auto* const bytes = static_cast<unsigned char*>(type == IT_Gray ? std::calloc(size, 1) : std::malloc(size));
    if (!bytes)
        throw std::bad_alloc();
    if (type != IT_Gray)
        std::memset(bytes, 0xFF, size);
    return {{bytes, std::free}, 0, rowSize};
}

CByteImage::CByteImage(TImageType type, const CImageInfo& info) : CByteImage(type, info, createWhite(type, info)) {}

CByteImage::CByteImage(TImageType type, const CImageInfo& info, const CPixels& pixels)
    : CImageBase(type, info),
      pixelSize(type == IT_Gray ? 1 : 3),
      memory(pixels.Memory),
      rowStep(pixels.RowStep),
      firstRow(memory.get() + pixels.Offset)
{
}

namespace {

// Run lists lie one after another in one buffer, which grows as rows are closed.
class CBWImage final : public CImageBase, public IRLEImageReader, public IRLEImageWriter {
public:
    explicit CBWImage(const CImageInfo& info) : CImageBase(IT_BlackWhite, info) { rowStarts.reserve(info.Height); }

    const CSInterval* GetRow(int y) override { return 0 <= y && y < closedRows() ? &cells[rowStarts[y]] : &EndOfRuns; }
    void ReleaseRow(int) override {}

    CSInterval* GetRowBuffer() override { return GetRowBuffer((GetWidth() + 1) / 2); }
    CSInterval* GetRowBuffer(int runs) override
    {
        Vtl::CheckInternal(runs >= 0 && closedRows() < GetHeight());
        const std::size_t needed = rowStart + runs + 1;
        if (cells.size() < needed)
            cells.resize(std::max(needed, 2 * cells.size()));
        rowEnd = rowStart;
        return &cells[rowStart];
    }
    void SetRowEnd(const CSInterval* end) override
    {
        rowEnd = end - cells.data();
        Vtl::CheckInternal(rowStart < rowEnd && rowEnd <= cells.size() && IsEndOfRuns(end[-1]));
    }
    void CloseRow() override
    {
        Vtl::CheckInternal(rowStart < rowEnd);
        rowStarts.push_back(rowStart);
        rowStart = rowEnd;
    }

private:
    int closedRows() const { return static_cast<int>(rowStarts.size()); }

    std::vector<CSInterval> cells;
    std::vector<std::size_t> rowStarts;   // of closed rows
    std::size_t rowStart = 0, rowEnd = 0; // of the row being written; equal until its end is set
};

// A gray or colour image with the interfaces of its type.
template<class TReader, class TWriter>
class CImageOfBytes final : public CByteImage, public TReader, public TWriter {
public:
    using CByteImage::CByteImage;
    const unsigned char* GetRow(int y) override { return Row(y); }
    unsigned char* GetWritableRow(int y) override
    {
        TakeGray(); // won't be the same any more
        return Row(y);
    }
    void ReleaseRow(int) override {}
};

}

Vtl::CPtr<IImage> CreateImage(TImageType type, const CImageInfo& info)
{
    switch (type) {
    case IT_BlackWhite:
        return new CBWImage(info);
    case IT_Gray:
        return new CImageOfBytes<IGrayImageReader, IGrayImageWriter>(type, info);
    case IT_Color:
        return new CImageOfBytes<IRGBImageReader, IRGBImageWriter>(type, info);
    }
    Vtl::GenerateInternalError(__FILE__, __LINE__);
}

Vtl::CPtr<IImage> CreateImage(TImageType type, const CImageInfo& info, const CPixels& pixels)
{
    if (type == IT_Gray)
        return new CImageOfBytes<IGrayImageReader, IGrayImageWriter>(type, info, pixels);
    return new CImageOfBytes<IRGBImageReader, IRGBImageWriter>(type, info, pixels);
}

Vtl::CPtr<CByteImage> CopyBytes(const Vtl::CPtr<IImage>& image)
{
    const auto source = BytesOf(image), copy = BytesOf(CreateImage(image->GetType(), image->GetInfo()));
    for (int y = 0; y < image->GetHeight(); ++y)
        std::copy_n(source->Row(y), source->RowSize(), copy->Row(y));
    return copy;
}

}
