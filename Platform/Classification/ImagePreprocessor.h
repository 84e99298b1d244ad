#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"

namespace Velmora {

// What a trained model keeps of itself as XML. T is the interface that derives from it.
template<class T>
struct IXmlSerializable : virtual Vtl::IObject {
    virtual void SaveToXml() const = 0;
    virtual void LoadFromXml() = 0;
};

// Brings an image into the form that an image classifier expects.
struct IImagePreprocessor : IXmlSerializable<IImagePreprocessor> {
    // A new image; the converter gets the steps that lead from the old one to it.
    virtual void Process(Vtl::CPtr<Image::IImage>& result, const Vtl::CPtr<Image::IImage>& image,
        const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter) = 0;
};

}
