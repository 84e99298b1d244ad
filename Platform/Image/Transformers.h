#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"
#include "Platform/Vantle/Rational.h"

namespace Image {

class IImageTransformer : public virtual Vtl::IObject {
public: // a new image; the source stays; the step's converter is added to converter unless that is null
    virtual void Transform(Vtl::CPtr<IImage>& result, const Vtl::CPtr<IImage>& source,
        const Vtl::CPtr<Vtl::IObject>& params, const Vtl::CPtr<ICompoundCoordinatesConverter>& converter) = 0;
};

// Parameter objects are plain records; "setter" in the Parts = assignment, in the order of the fields.
struct IAlgorithm : virtual Vtl::IObject {
    Vtl::CUnicodeString TransformerName;
    Vtl::CPtr<Vtl::IObject> Params;
};
struct ICutParams : virtual Vtl::IObject {
    Vtl::CPtr<IRegion> Region;
    CImagePaintColor Fill;
};
struct CPaintRegion {
    Vtl::CPtr<IRegion> Region;
    CImagePaintColor Fill;
};
struct IPaintRegions : virtual Vtl::IObject {
    Vtl::CArray<CPaintRegion> Items;
};
struct IPaintingParams : virtual Vtl::IObject {
    Vtl::CPtr<IPaintRegions> Regions;
};
struct IStretchParams : virtual Vtl::IObject {
    Vtl::CSize Size{0, 0};
    int HorizontalResolution = 0, VerticalResolution = 0;
    int Mode = 0;
    Vtl::rational Factor{1, 1}; // counts when Size is (0, 0)
};
struct IColorityConversionParams : virtual Vtl::IObject {
    int Mode = 0;
};
struct IMorphologicalFilteringParams : virtual Vtl::IObject {
    int Operation = 0, Direction = 1, Length = 2;
};

}
