#pragma once

#include "Platform/Image/Region.h"

namespace Image {

class ICoordinatesConverter : public virtual Vtl::IObject {
public: // forward: source image to result image
    virtual void ConvertForward(Vtl::CRect& rect) const = 0;
    virtual void ConvertForward(Vtl::CPoint& point) const = 0;
    virtual void ConvertForward(IRegion& region) const = 0;
    virtual void ConvertBackward(Vtl::CRect& rect) const = 0;
    virtual void ConvertBackward(Vtl::CPoint& point) const = 0;
    virtual void ConvertBackward(IRegion& region) const = 0;
    virtual Vtl::CSize GetSourceSize() const = 0;
    virtual Vtl::CSize GetTargetSize() const = 0;
};

class ICompoundCoordinatesConverter : public virtual ICoordinatesConverter { // "Image.CompoundCoordinatesConverter"
public:
    virtual void Add(const Vtl::CPtr<ICoordinatesConverter>& next) = 0; // applied after those before it
};

class ICoordinatesConvertersCreator : public virtual Vtl::IObject { // "Image.CoordinatesConvertersCreator"
public:
    virtual Vtl::CPtr<ICoordinatesConverter> CreateShift(
        int dx, int dy, Vtl::CSize resultSize, Vtl::CSize sourceSize) = 0;
    virtual Vtl::CPtr<ICoordinatesConverter> CreateIdentity(Vtl::CSize size) = 0;
    // for the transformers and the document layer
    virtual Vtl::CPtr<ICoordinatesConverter> CreateStretch(Vtl::CSize resultSize, Vtl::CSize sourceSize) = 0;
    virtual Vtl::CPtr<ICoordinatesConverter> CreateTurn(int rotationCode, bool mirrored, Vtl::CSize sourceSize) = 0;
    virtual Vtl::CPtr<ICoordinatesConverter> CreateDeskew(double degrees, Vtl::CSize sourceSize) = 0;
};

}
