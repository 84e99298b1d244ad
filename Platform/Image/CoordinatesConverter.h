#pragma once

#include "Platform/Image/Region.h"

namespace Image {

// Says where places of one image, the source, lie in another one that was made from it, and the way back.
//
// What lay inside something still lies inside it afterwards, and nothing vanishes; only a rectangle may stick out of a
// region that held it after a deskew, where rectangles become bounding ones. Nothing is cut to the size of an image. An
// empty rectangle or region stays empty.
//
// A point is a corner between pixels, (0, 0) the corner of the image: a rectangle goes where its corners go.
class ICoordinatesConverter : public virtual Vtl::IObject {
public:
    virtual void ConvertForward(Vtl::CRect& rect) const = 0; // from the source
    virtual void ConvertForward(Vtl::CPoint& point) const = 0;
    virtual void ConvertForward(IRegion& region) const = 0;
    virtual void ConvertBackward(Vtl::CRect& rect) const = 0; // to the source
    virtual void ConvertBackward(Vtl::CPoint& point) const = 0;
    virtual void ConvertBackward(IRegion& region) const = 0;
    virtual Vtl::CSize GetSourceSize() const = 0;
    virtual Vtl::CSize GetTargetSize() const = 0;
};

// Several converters in turn, "Image.CompoundCoordinatesConverter". A new one changes nothing and has size (0, 0); then
// the source size is the first step's, the target size the last one's.
class ICompoundCoordinatesConverter : public virtual ICoordinatesConverter {
public:
    virtual void Add(const Vtl::CPtr<ICoordinatesConverter>& next) = 0; // applied after those before it
};

// Makes the single steps, "Image.CoordinatesConvertersCreator".
class ICoordinatesConvertersCreator : public virtual Vtl::IObject {
public:
    // The result's (0, 0) is the source's (dx, dy): positive for a cut, negative for an added border.
    virtual Vtl::CPtr<ICoordinatesConverter> CreateShift(
        int dx, int dy, Vtl::CSize resultSize, Vtl::CSize sourceSize) = 0;
    virtual Vtl::CPtr<ICoordinatesConverter> CreateIdentity(Vtl::CSize size) = 0;

    // Rectangles and regions grow outwards to whole pixels, points move up and to the left.
    virtual Vtl::CPtr<ICoordinatesConverter> CreateStretch(Vtl::CSize resultSize, Vtl::CSize sourceSize) = 0;

    // Mirrors left and right if asked to, then turns. Codes: 0 not at all, 1 a quarter clockwise, 2 a quarter
    // counter-clockwise, 3 upside down.
    virtual Vtl::CPtr<ICoordinatesConverter> CreateTurn(int rotationCode, bool mirrored, Vtl::CSize sourceSize) = 0;

    // Turns the content clockwise, by at most 15 degrees either way. Every pixel goes to a pixel of its own, so areas
    // stay and the way back is exact; lengths change by a pixel in 700 at 3 degrees. Rectangles become the bounding
    // ones of their four corner pixels, points move like pixels. The result is just large enough for the source's
    // corners.
    virtual Vtl::CPtr<ICoordinatesConverter> CreateDeskew(double degrees, Vtl::CSize sourceSize) = 0;
};

}
