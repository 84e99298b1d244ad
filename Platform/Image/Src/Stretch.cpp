#include "Platform/Image/Src/Stretch.h"

#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/PackRuns.h"

// On a scale of n * m units, a side of n pixels that becomes one of m is made of source pixels m units long and result
// pixels n units long. So all overlaps are whole numbers, and the means are exact.
//
// Each source row is summed up once for all result pixels above each other; then the sums of the rows that a result row
// covers are added. Black-and-white pixels are stretched as 1 and 0: the mean, halves up, is 1 from half the area on.

namespace Image {

namespace {

struct COverlap {
    int Source, Result; // pixels along a side
    int Length;
};

std::vector<COverlap> findOverlaps(int sourceSize, int resultSize)
{
    std::vector<COverlap> overlaps;
    for (int source = 0, result = 0, start = 0; source < sourceSize && result < resultSize;) {
        const int sourceEnd = (source + 1) * resultSize, resultEnd = (result + 1) * sourceSize;
        const int end = std::min(sourceEnd, resultEnd);
        overlaps.push_back({source, result, end - start});
        source += sourceEnd == end;
        result += resultEnd == end;
        start = end;
    }
    return overlaps;
}

void unpackRuns(const CSInterval* run, std::vector<unsigned char>& pixels)
{
    std::fill(pixels.begin(), pixels.end(), 0);
    for (; !IsEndOfRuns(*run); ++run)
        std::fill(pixels.begin() + run->start, pixels.begin() + run->end, 1);
}

// Calls readRow(y) for the bytes of the source rows and writeRow(y, bytes) for those of the result, both from the top.
template<class TReadRow, class TWriteRow>
void stretch(Vtl::CSize source, Vtl::CSize result, int pixelSize, const TReadRow& readRow, const TWriteRow& writeRow)
{
    const std::vector<COverlap> columns = findOverlaps(source.width, result.width);
    const std::vector<COverlap> rows = findOverlaps(source.height, result.height);
    const double area = static_cast<double>(source.width) * source.height; // of a result pixel, in units of both scales

    std::vector<int> rowSums(pixelSize * result.width);
    std::vector<double> sums(rowSums.size()); // whole numbers far below 2^53
    std::vector<unsigned char> pixels(rowSums.size() + PackBytesPadding);
    int summedRow = -1;
    for (const COverlap& row : rows) {
        if (row.Source != summedRow) {
            summedRow = row.Source;
            std::fill(rowSums.begin(), rowSums.end(), 0);
            const unsigned char* bytes = readRow(row.Source);
            for (const COverlap& column : columns)
                for (int i = 0; i < pixelSize; ++i)
                    rowSums[column.Result * pixelSize + i] += column.Length * bytes[column.Source * pixelSize + i];
        }
        for (std::size_t i = 0; i < sums.size(); ++i)
            sums[i] += static_cast<double>(row.Length) * rowSums[i];
        if (const bool isLast = &row == &rows.back() || (&row)[1].Result != row.Result; isLast) {
            for (std::size_t i = 0; i < sums.size(); ++i)
                pixels[i] = static_cast<unsigned char>(static_cast<int>((sums[i] + area / 2) / area));
            std::fill(sums.begin(), sums.end(), 0);
            writeRow(row.Result, pixels.data());
        }
    }
}

}

Vtl::CPtr<IImage> StretchImage(const Vtl::CPtr<IImage>& source, const CImageInfo& info)
{
    const Vtl::CSize from{source->GetWidth(), source->GetHeight()}, to{info.Width, info.Height};
    const Vtl::CPtr<IImage> result = CreateImage(source->GetType(), info);
    if (source->GetType() == IT_BlackWhite) {
        const auto reader = RunsOf(source);
        const auto writer = Vtl::CheckedCast<IRLEImageWriter>(result);
        std::vector<unsigned char> unpacked(from.width);
        const auto readRow = [&](int y) {
            unpackRuns(reader->GetRow(y), unpacked);
            return unpacked.data();
        };
        stretch(from, to, 1, readRow, [&](int, const unsigned char* pixels) {
            writer->SetRowEnd(PackBytes(to.width, pixels, writer->GetRowBuffer()));
            writer->CloseRow();
        });
    } else {
        const auto reader = BytesOf(source), writer = BytesOf(result);
        const auto readRow = [&](int y) { return reader->Row(y); };
        stretch(from, to, reader->PixelSize(), readRow,
            [&](int y, const unsigned char* pixels) { std::copy_n(pixels, writer->RowSize(), writer->Row(y)); });
    }
    return result;
}

}
