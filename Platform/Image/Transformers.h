#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"
#include "Platform/Vantle/Rational.h"

// Steps that make a new image of a given one. They and their parameters are created by name:
//
//   "Image.CutTransformer"                        ICutParams                     what lies inside a region
//   "Image.PaintingTransformer"                   IPaintingParams                a copy with filled regions
//   "Image.StretchTransformer"                    IStretchParams                 another size
//   "Image.ColorityConversionToGrayTransformer"   IColorityConversionParams      gray
//   "Image.MorphologicalFilter"                   IMorphologicalFilteringParams  without short strokes
//   "Image.BWImageTransposingTransformer"         none                           rows and columns exchanged
//
// The last two are for black-and-white images only. What isn't named keeps the type and the resolution of the source.
namespace Image {

class IImageTransformer : public virtual Vtl::IObject {
public:
    // The way of coordinates through this step is added to the converter, unless that is null.
    virtual void Transform(Vtl::CPtr<IImage>& result, const Vtl::CPtr<IImage>& source,
        const Vtl::CPtr<Vtl::IObject>& params, const Vtl::CPtr<ICompoundCoordinatesConverter>& converter) = 0;
};

// A step with its parameters, to be carried out later. "Image.AlgorithmClass"
struct IAlgorithm : virtual Vtl::IObject {
    Vtl::CUnicodeString TransformerName;
    Vtl::CPtr<Vtl::IObject> Params;
};

// The result has the size of the region's bounding rectangle. Its pixels outside region or source get the fill.
// "Image.CutParams"
struct ICutParams : virtual Vtl::IObject {
    Vtl::CPtr<IRegion> Region;
    CImagePaintColor Fill;
};

// Later regions lie on top of earlier ones. "Image.PaintRegions" and "Image.PaintingParams"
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

// The size, or a factor when the size is (0, 0): no side becomes shorter than 1. Resolutions of 0 are those of the
// source. "Image.StretchParams"
struct IStretchParams : virtual Vtl::IObject {
    Vtl::CSize Size{0, 0};
    int HorizontalResolution = 0, VerticalResolution = 0;
    int Mode = 0; // without meaning
    Vtl::rational Factor{1, 1};
};

// May be left out. "Image.ColorityConversionParams"
struct IColorityConversionParams : virtual Vtl::IObject {
    int Mode = 0; // without meaning
};

// Black stretches of up to Length pixels along the direction turn white. "Image.MorphologicalFilteringParams"
struct IMorphologicalFilteringParams : virtual Vtl::IObject {
    int Operation = 0; // the only one
    int Direction = 1; // 1 horizontal, 2 vertical
    int Length = 2;
};

}
