#pragma once

#include "Platform/Classification/ImageClassifier.h"
#include "Platform/Vantle/Rect.h"

namespace Velmora {

struct CLocatedObject {
    Vtl::CRect Rect;
    CClassificationTarget Target;
    CQuality Confidence;
};

class CObjectsOnImageLocator : public IModel {
public: // rect and results in image coordinates; empties result first
    virtual void LocateOnRect(
        const Vtl::CPtr<Image::IImage>& image, const Vtl::CRect& rect, Vtl::CArray<CLocatedObject>& result) const = 0;
};

double CalcIOU(const Vtl::CRect& a, const Vtl::CRect& b); // common area / united area, 0 when both are empty

}
