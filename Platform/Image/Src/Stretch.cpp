#include "Platform/Image/Src/Stretch.h"

#include "Platform/Image/PackRuns.h"
#include "Platform/Image/Src/Images.h"

// On a scale of n * m units, a side of n pixels that becomes one of m is made of source pixels m units long and result
// pixels n units long. So all overlaps are whole numbers, and the means are exact.
//
// The source rows under a result row are added up first, which the compiler does for many columns at a time; then the
// columns of the sum. Black-and-white pixels are stretched as 1 and 0: the mean, halves up, is 1 from half the area on.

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

// All factors fit 16 bits, whose products the processor has at once.
void addRow(const unsigned char* row, int16_t weight, std::vector<int>& sums)
{
    for (std::size_t i = 0; i < sums.size(); ++i)
        sums[i] += weight * row[i];
}

// Calls readRow(y) for the bytes of source rows and writeRow(y, bytes) for those of the result, both from the top.
template<int PixelSize, class TReadRow, class TWriteRow>
void stretch(Vtl::CSize source, Vtl::CSize result, const TReadRow& readRow, const TWriteRow& writeRow)
{
    const std::vector<COverlap> rows = findOverlaps(source.height, result.height);
    const std::vector<COverlap> columns = findOverlaps(source.width, result.width);
    const double area = static_cast<double>(source.width) * source.height; // of a result pixel, in units of both scales

    std::vector<int> rowSums(PixelSize * source.width);
    std::vector<unsigned char> pixels(PixelSize * result.width + PackBytesPadding);
    for (auto row = rows.begin(); row != rows.end();) {
        const int y = row->Result;
        std::fill(rowSums.begin(), rowSums.end(), 0);
        for (; row != rows.end() && row->Result == y; ++row)
            addRow(readRow(row->Source), static_cast<int16_t>(row->Length), rowSums);

        for (auto column = columns.begin(); column != columns.end();) {
            const int x = column->Result;
            long long sums[PixelSize] = {};
            for (; column != columns.end() && column->Result == x; ++column)
                for (int i = 0; i < PixelSize; ++i)
                    sums[i] += static_cast<long long>(column->Length) * rowSums[column->Source * PixelSize + i];
            // Whole numbers far below 2^53, so the quotient is right to the last one.
            for (int i = 0; i < PixelSize; ++i)
                pixels[x * PixelSize + i] =
                    static_cast<unsigned char>((static_cast<double>(sums[i]) + area / 2) / area);
        }
        writeRow(y, pixels.data());
    }
}

}

Vtl::CPtr<IImage> StretchImage(const Vtl::CPtr<IImage>& source, const CImageInfo& info)
{
    const Vtl::CSize from = GetImageSize(*source), to{info.Width, info.Height};
    const Vtl::CPtr<IImage> result = CreateImage(source->GetType(), info);
    if (from.width == 0 || from.height == 0)
        return result;
    if (source->GetType() == IT_BlackWhite) {
        const auto reader = RunsOf(source);
        const auto writer = Vtl::CheckedCast<IRLEImageWriter>(result);
        std::vector<unsigned char> unpacked(from.width);
        const auto readRow = [&](int y) {
            unpackRuns(reader->GetRow(y), unpacked);
            return unpacked.data();
        };
        stretch<1>(from, to, readRow, [&](int, const unsigned char* pixels) {
            writer->SetRowEnd(PackBytes(to.width, pixels, writer->GetRowBuffer()));
            writer->CloseRow();
        });
    } else {
        const auto reader = BytesOf(source), writer = BytesOf(result);
        const auto readRow = [&](int y) { return reader->Row(y); };
        const auto writeRow = [&](int y, const unsigned char* pixels) {
            std::copy_n(pixels, writer->RowSize(), writer->Row(y));
        };
        source->GetType() == IT_Gray ? stretch<1>(from, to, readRow, writeRow)
                                     : stretch<3>(from, to, readRow, writeRow);
    }
    return result;
}

}
