#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"
#include "Platform/Vantle/Rational.h"

namespace Corvaine {

// The pixels of a page and the way to them from the source: a part of it, inverted, mirrored, turned, deskewed. The
// view of a derived page begins as a copy of its parent's and changes step by step; images are replaced, never written
// to.
class CPageView {
public:
    // The source as it is. The gray image may be null.
    CPageView(const Vtl::CPtr<Image::IImage>& blackWhite, const Vtl::CPtr<Image::IImage>& gray);
    CPageView(const CPageView& other);
    CPageView& operator=(const CPageView&) = delete;

    const Vtl::CPtr<Image::IImage>& GetBlackWhite() const { return blackWhite; }
    const Vtl::CPtr<Image::IImage>& GetGray() const { return gray; }
    const Image::IRegion& GetArea() const { return *area; } // what is shown, in source coordinates
    const Image::ICoordinatesConverter& GetConverter() const { return *converter; } // source to page
    const Vtl::rational& GetSkewAngle() const { return skewAngle; }                 // degrees

    // Leaves what lies in the region, given in source coordinates; the rest becomes white. Nothing left: internal
    // error.
    void Cut(const Image::IRegion& region);
    void CutAndInvert(const Image::IRegion& region);
    // Leaves the sheet, as found on the source. What is left around a bent or turned one gets the tone of its paper.
    void CutOutSheet(const Image::IRegion& sheet);
    void Turn(int rotation, bool isMirrored); // first the mirror, then the TRotationType
    void Deskew(double degrees);              // clockwise; 0 is no skew, either

private:
    void cut(const Image::IRegion& region, const Image::CImagePaintColor& outside);
    void move(const Vtl::CPtr<Image::ICoordinatesConverter>& step);
    template<class TChange>
    void changeImages(const TChange& change);

    Vtl::CPtr<Image::IImage> blackWhite, gray;
    Vtl::CPtr<Image::IRegion> area;
    Vtl::CPtr<Image::ICompoundCoordinatesConverter> converter;
    Vtl::rational skewAngle;
};

}
