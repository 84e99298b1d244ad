/*
 * Measures the clear space beside a rectangle by reading rows outwards from it. Left and right
 * sides are handled by transposing the rectangle and reading the image with x and y exchanged, so
 * one row scan serves both axes. The border measure combines such scans, long sides first, into
 * one minimum.
 */
#include "Toolset/Src/Images/WhiteMargins.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr int maxNoiseInPoints = 2;

// Goes by the step, 1 or -1, from the start row on.
int scanClearDistance(Image::IImage& image, CSInterval columns, int start, int step, const CMarginScan& scan)
{
    // The smallest of three limits holds: with MaxInk 40, 24 columns and 2 points making 8 pixels,
    // a row may have min(10, 6, 8) = 6.
    const int maxNoise = std::min(
        {scan.MaxInk / 4, columns.Length() / 4, PointsToPixels(maxNoiseInPoints, GetImageResolution(image.GetInfo()))});
    // A rectangle at the top edge gives start -1 and so a negative count: nothing is read and the
    // result is 0.
    const int rowCount = std::min(2 * scan.Reach, step < 0 ? start : image.GetHeight() - start);
    const auto reader = QueryRleImageReader(image);

    int clearRows = 0, inkOfBand = 0;
    for (int i = 0; i < rowCount; ++i) {
        const int black = IntervalsCoverage(reader->GetRow(start + i * step), columns.start, columns.end);
        const int ink = scan.CountsWhite ? columns.Length() - black : black;
        // With MaxInk 20 and noise up to 5, rows of 0, 9, 8, 0, 12 and 9 give 2: the band of 17 is
        // passed over, that of 21 ends the scan.
        if (ink <= maxNoise) {
            ++clearRows;
            inkOfBand = 0;
        } else {
            inkOfBand += ink;
            if (inkOfBand >= scan.MaxInk)
                break;
        }
    }
    return clearRows;
}

}

CScanImages::CScanImages(const CPageContent& content)
    : CScanImages(*content.ExtendedImage->GetImage(), *content.TransposedImage)
{
}

int ScanRectSide(const CSRect& rect, TSide side, const CScanImages& images, const CMarginScan& scan)
{
    return ScanRectSideOfImage(rect, side, IsVerticalSide(side) ? images.Columns : images.Rows, scan);
}

int ScanRectSideOfImage(const CSRect& rect, TSide side, Image::IImage& image, const CMarginScan& scan)
{
    const CSRect onImage = IsVerticalSide(side) ? Transposed(rect) : rect;
    if (IsStartSide(side))
        return scanClearDistance(image, GetColumns(onImage), onImage.top - 1, -1, scan);
    return scanClearDistance(image, GetColumns(onImage), onImage.bottom, 1, scan);
}

int MeasureRectBorder(const CSRect& rect, const CScanImages& images, const CMarginScan& scan, TClearSides sides)
{
    const auto measure = [&](TSide side) { return ScanRectSide(rect, side, images, scan); };
    const bool isTall = rect.Height() > rect.Width();
    const int alongside = std::min(measure(isTall ? S_Left : S_Top), measure(isTall ? S_Right : S_Bottom));
    // The result can't exceed this margin, so the ends needn't be scanned.
    if (alongside == 0)
        return 0;
    const int before = measure(isTall ? S_Top : S_Left), after = measure(isTall ? S_Bottom : S_Right);
    // With 12 alongside and ends of 0 and 9, All gives 0 and AllButOneShort 9.
    return std::min(alongside, sides == TClearSides::All ? std::min(before, after) : std::max(before, after));
}

}
