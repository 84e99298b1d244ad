#pragma once

#include "Platform/Objects/Quality.h"
#include "Platform/Objects/RasterComponent.h"
#include "Platform/Objects/XObjectInfo.h"
#include "Platform/Vantle/Rational.h"

namespace Velmora {

class CSeparator : public CShapedObject {
public:
    CSeparator() = default;
    CSeparator(const CSRect& rect, bool isVertical, CQuality quality)
        : CShapedObject(rect), IsVertical(isVertical), Quality(quality)
    {
    }
    bool IsVertical = false; // the text: bit 1 (black, dotted) or bit 0 (gradient, white)
    CQuality Quality;
    Vtl::CPtr<const CXObjectInfo> XInfo; // the "link"; null on separators made by the analysis
};

class CBlackSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsInverted = false;                       // flags bit 0, passed on to the host
    Vtl::CPtr<const CRasterObjectInfo> RasterInfo; // may be null
    Vtl::rational EstimateThickness() const;       // pixels
};
class CDottedSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsInverted = false;
    Vtl::CPtr<const CRasterComponents> Dots; // null or not empty
    mutable int Mark = 0;                    // free for the running phase
    Vtl::rational EstimateThickness() const;
    int CalculateDotPeriod() const; // pixels, -1: cannot tell
    int CalculateDotLength() const; // pixels, -1: no dots
};
class CGradientSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    int Strength = -1; // difference of darkness across it, 0 to 255; -1: not measured
};
class CWhiteSeparator : public CSeparator {
public:
    using CSeparator::CSeparator;
    bool IsWeak = false; // flags bit 1: no obstacle; no maker here sets it
};
class CBlackSeparators : public CRectangularObjectsContainer<CBlackSeparator> {};
class CDottedSeparators : public CRectangularObjectsContainer<CDottedSeparator> {};
class CGradientSeparators : public CRectangularObjectsContainer<CGradientSeparator> {};
class CWhiteSeparators : public CRectangularObjectsContainer<CWhiteSeparator> {};

}
