#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RasterComponent.h"
#include "Platform/Objects/XObjectInfo.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

// Something straight that divides a page: a drawn line, a row of dots, an edge between two tones, a white gap. Its
// thickness lies across it.
class CSeparator : public CShapedObject {
public:
    CSeparator() = default;
    CSeparator(const CSRect& rect, bool isVertical, CQuality quality)
        : CShapedObject(rect), IsVertical(isVertical), Quality(quality)
    {
    }

    bool IsVertical = false;
    CQuality Quality;                    // how surely it is a line, or a gap
    Vtl::CPtr<const CXObjectInfo> XInfo; // null: not from a source document
};

// A drawn rule. A dashed one has several components.
class CBlackSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsInverted = false;                       // light on dark ground
    Vtl::CPtr<const CRasterObjectInfo> RasterInfo; // may be null

    // The mean thickness of its ink in pixels, or of its rectangle when the ink is unknown.
    Vtl::rational EstimateThickness() const;
};

// A row of dots.
class CDottedSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsInverted = false;                 // light on dark ground
    Vtl::CPtr<const CRasterComponents> Dots; // in any order; null or not empty
    mutable int Mark = 0;                    // notes of a running phase, which borrows it with CMarks

    // Medians over the dots, in pixels. Without dots the thickness is that of the rectangle.
    Vtl::rational EstimateThickness() const;
    int CalculateDotPeriod() const; // from one start to the next; -1: fewer than 3 dots
    int CalculateDotLength() const; // -1: no dots
};

// A straight edge between two tones.
class CGradientSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    int Strength = -1; // difference of darkness across it, 0 to 255; -1: not measured
};

// A white gap that runs through text.
class CWhiteSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsWeak = false; // no obstacle for anything
};

class CBlackSeparators : public CRectangularObjectsContainer<CBlackSeparator> {};
class CDottedSeparators : public CRectangularObjectsContainer<CDottedSeparator> {};
class CGradientSeparators : public CRectangularObjectsContainer<CGradientSeparator> {};
class CWhiteSeparators : public CRectangularObjectsContainer<CWhiteSeparator> {};

}
