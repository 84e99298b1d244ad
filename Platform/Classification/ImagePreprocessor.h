#pragma once

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Image/Image.h"

namespace Velmora {

template<class T>
struct IXmlSerializable : virtual Vtl::IObject {
    virtual void SaveToXml() const = 0; // nothing calls them, the preprocessors refuse both
    virtual void LoadFromXml() = 0;
};
struct IImagePreprocessor : IXmlSerializable<IImagePreprocessor> {
    virtual void Process(Vtl::CPtr<Image::IImage>& result, const Vtl::CPtr<Image::IImage>& image,
        const Vtl::CPtr<Image::ICompoundCoordinatesConverter>& converter) = 0;
};

}
