/*
 * Stores a probability from 0 to 255 for each cell of 8 by 8 pixels and answers questions about
 * regions in pixels. SetValue raises cells, and the queries weigh each cell by the number of the
 * region's pixels in it. Most of them split the region into parts that lie within a single cell,
 * so that one lookup serves a whole part; CalculateMeanPixelValue sums up rows of cells instead.
 * Places outside the grid count as 0.
 */
#include "Platform/Objects/PageImages.h"

#include <algorithm>
#include <numeric>

namespace Velmora {

namespace {

constexpr int cellSizeLog = 3;
constexpr int maxValue = 255;

// Calls visit(part) for the part of the region in each cell, or for several parts that lie in one cell.
template<class TVisitor>
void forEachPartInCell(const Image::IRegion& region, const TVisitor& visit)
{
    // With an end of 30, a start of 5 gives 8, 8 gives 16 and 24 gives 30: each step stops at the
    // next cell border or at the end of the rectangle.
    const auto cellEnd = [](int start, int end) { return std::min(((start >> cellSizeLog) + 1) << cellSizeLog, end); };
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRects(rects);
    for (const Vtl::CRect& rect : rects)
        for (int top = rect.top, bottom; top < rect.bottom; top = bottom) {
            bottom = cellEnd(top, rect.bottom);
            for (int left = rect.left, right; left < rect.right; left = right) {
                right = cellEnd(left, rect.right);
                visit(Vtl::CRect{left, top, right, bottom});
            }
        }
}

// The mean over the region's pixels of a value that each cell has, from 0 to 1.
template<class TValue>
double calculateMean(const Image::IRegion& region, const TValue& valueAt)
{
    long long sum = 0, pixels = 0;
    forEachPartInCell(region, [&](const Vtl::CRect& part) {
        const int partPixels = part.Width() * part.Height();
        sum += partPixels * valueAt(part.left, part.top);
        pixels += partPixels;
    });
    // Dividing by the greatest value brings the mean into 0 to 1; a region without pixels gives 0.
    return pixels > 0 ? static_cast<double>(sum) / static_cast<double>(pixels * maxValue) : 0;
}

}

CProbabilityImage::CProbabilityImage(const CSRect& pageRect, int value)
    : columns((pageRect.right >> cellSizeLog) + 1), rows((pageRect.bottom >> cellSizeLog) + 1), cells(columns * rows)
{
    SetValue(pageRect, value);
}

void CProbabilityImage::SetValue(const CSRect& rect, int value)
{
    Vtl::CheckInternal(0 <= value && value <= maxValue);
    if (rect.IsEmpty())
        return;
    // Cells that are touched only in part are raised as a whole: 5 to 17 covers columns 0 to 2.
    // The limits keep a rectangle that reaches over the page inside the grid.
    const int left = std::max(rect.left >> cellSizeLog, 0),
              right = std::min((rect.right - 1) >> cellSizeLog, columns - 1);
    const int top = std::max(rect.top >> cellSizeLog, 0), bottom = std::min((rect.bottom - 1) >> cellSizeLog, rows - 1);
    // A cell keeps the greatest value it was ever given, so the order of calls doesn't matter and
    // a lower value can't erase a higher one.
    const auto raise = [value](unsigned char cell) { return std::max(cell, static_cast<unsigned char>(value)); };
    for (int row = top; row <= bottom && left <= right; ++row) {
        unsigned char* const first = &cells[row * columns + left];
        std::transform(first, first + right - left + 1, first, raise);
    }
}

Vtl::CPtr<Image::IRegion> CProbabilityImage::ConvertFromExtractedObjectsToProbImage(
    const Image::IRegion& region, bool) const
{
    // The region is returned as an unchanged copy; neither the cells nor the flag have an
    // influence.
    return region.Clone();
}

double CProbabilityImage::CalculateMeanPixelValue(const Image::IRegion& region) const
{
    Vtl::CArray<Vtl::CRect> rects;
    region.GetRects(rects);
    long long sum = 0, pixels = 0;
    for (const Vtl::CRect& rect : rects) {
        // Pixels are counted before the cut to the grid, so those outside lower the mean as zeros.
        pixels += 1LL * rect.Width() * rect.Height();
        const Vtl::CRect inside = rect & Vtl::CRect(0, 0, columns << cellSizeLog, rows << cellSizeLog);
        for (int top = inside.top, bottom; top < inside.bottom; top = bottom) {
            bottom = std::min(((top >> cellSizeLog) + 1) << cellSizeLog, inside.bottom);
            // All pixel rows within one row of cells have the same sum, so it is computed once and
            // multiplied by their number, at most 8.
            sum += 1LL * (bottom - top) * sumRow(top, inside.left, inside.right);
        }
    }
    return pixels > 0 ? static_cast<double>(sum) / static_cast<double>(pixels * maxValue) : 0;
}

// Over a row of pixels inside the page: all its cells in full, without what the first and the last have outside.
int CProbabilityImage::sumRow(int y, int left, int right) const
{
    const unsigned char* const row = &cells[(y >> cellSizeLog) * columns];
    const int first = left >> cellSizeLog, last = (right - 1) >> cellSizeLog;
    // From 5 to 18 over cells a, b, c this is 8(a + b + c) - 5a - 6c = 3a + 8b + 2c, which matches
    // the 3, 8 and 2 pixels inside. It also holds when the first and the last cell are the same.
    return (std::accumulate(row + first, row + last + 1, 0) << cellSizeLog) -
           row[first] * (left - (first << cellSizeLog)) - row[last] * (((last + 1) << cellSizeLog) - right);
}

double CProbabilityImage::CalculateMeanBackgroundPixelValue(
    const Image::IRegion& region, const Vtl::CArray<const CProbabilityImage*>& images)
{
    // Background is what the strongest image leaves over: values 55 and 155 leave 100. Without
    // images everything is background and the mean is 1.
    return calculateMean(region, [&images](int x, int y) {
        int greatest = 0;
        for (const CProbabilityImage* image : images)
            greatest = std::max(greatest, image->getValue(x, y));
        return maxValue - greatest;
    });
}

void CProbabilityImage::BuildProbabilityHistogram(
    const Image::IRegion& region, int threshold, bool perRow, Vtl::CArray<int>& histogram) const
{
    const Vtl::CRect bounds = region.GetBoundingRect();
    // First by how much each row or column differs from the last one.
    histogram.assign((perRow ? bounds.Height() : bounds.Width()) + 1, 0);
    forEachPartInCell(region, [&](const Vtl::CRect& part) {
        if (getValue(part.left, part.top) < threshold)
            return;
        const int thickness = perRow ? part.Width() : part.Height();
        // A part 4 wide over rows 2 to 4 adds 4 at row 2 and subtracts it at row 5; the running
        // sum then shows 4 in exactly these rows. This costs two writes, however thick the part
        // is.
        histogram[perRow ? part.top - bounds.top : part.left - bounds.left] += thickness;
        histogram[perRow ? part.bottom - bounds.top : part.right - bounds.left] -= thickness;
    });
    std::partial_sum(histogram.begin(), histogram.end(), histogram.begin());
    // The additional entry took the subtractions of parts that end at the region's edge.
    histogram.pop_back();
}

int CProbabilityImage::getValue(int x, int y) const
{
    const int column = x >> cellSizeLog, row = y >> cellSizeLog;
    return 0 <= column && column < columns && 0 <= row && row < rows ? cells[row * columns + column] : 0;
}

}
