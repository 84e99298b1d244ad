#pragma once

#include "Platform/Classification/ImageClassifier.h"
#include "Platform/Vantle/Rect.h"

namespace Velmora {

struct CLocatedObject {
    Vtl::CRect Rect;
    CClassificationTarget Target;
    CQuality Confidence;
};

// Finds objects of some classes on a page image. Rectangles are in image coordinates.
class CObjectsOnImageLocator : public IModel {
public:
    // Empties the result first.
    virtual void LocateOnRect(
        const Vtl::CPtr<Image::IImage>& image, const Vtl::CRect& rect, Vtl::CArray<CLocatedObject>& result) const = 0;
};

// How much two rectangles are the same: common area / united area, 0 when both are empty.
double CalcIOU(const Vtl::CRect& a, const Vtl::CRect& b);

}
