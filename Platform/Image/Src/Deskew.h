#pragma once

#include "Platform/Image/Src/Converter.h"
#include "Platform/Image/Src/Images.h"

namespace Image {

// Turns by a small angle in two steps: columns move down, then rows to the right, each as a whole. So no pixel is lost,
// areas stay and the way back is exact. What was level or upright before the page lay askew is so again. Lengths along
// x shrink by the angle's cosine, those along y grow by it: at 3 degrees by a pixel in 700.
class CDeskew final : public CConverter {
public:
    CDeskew(double degrees, Vtl::CSize sourceSize) : CDeskew(CShifts(degrees, sourceSize), sourceSize) {}

    // The target is white and of the target size.
    void MovePixels(CByteImage& source, CByteImage& target) const;

private:
    struct CShifts {
        CShifts(double degrees, Vtl::CSize sourceSize);

        int Down(int x) const;  // for a column
        int Right(int y) const; // for a row, after the columns have moved
        Vtl::CPoint Move(Vtl::CPoint pixel, TWay way) const;
        Vtl::CRect Move(const Vtl::CRect& rect, TWay way) const; // the bounding rectangle of its corner pixels

        const double fall, lean; // pixels down for each column, to the left for each row
        Vtl::CPoint origin;      // where the moved source would begin
        Vtl::CSize targetSize;
    };
    struct CStrip;

    CDeskew(const CShifts& shifts, Vtl::CSize sourceSize) : CConverter(sourceSize, shifts.targetSize), shifts(shifts) {}

    Vtl::CPoint movePoint(Vtl::CPoint pixel, TWay way) const override { return shifts.Move(pixel, way); }
    Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const override { return shifts.Move(rect, way); }
    void moveRegion(IRegion& region, TWay way) const override;
    void moveRows(IRegion& region, TWay way) const;
    void moveColumns(IRegion& region, TWay way) const;
    std::vector<CStrip> findStrips(int left, int right) const;

    const CShifts shifts;
};

}
