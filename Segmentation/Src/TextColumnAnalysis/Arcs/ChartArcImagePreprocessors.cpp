/*
 * Makes small gray images for a classifier, either from the picture itself or from its contours.
 * Both preprocessor classes end in the same fitting function, so size and border are alike, and
 * the contourizing one only puts a step in front of it. They hold no state of their own, and
 * static registrars make them available by name.
 */
#include "TextColumnAnalysis/Arcs/ChartArcImagePreprocessors.h"

#include "Platform/Classification/ImagePreprocessor.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

using ImageWrapper::CConverterPtr, ImageWrapper::CImagePtr;

CImagePtr FitChartArcImage(Image::IImage& image, const CConverterPtr& converter)
{
    constexpr Vtl::CSize size{50, 50};
    return ImageWrapper::FitImageIntoSize(*ImageWrapper::ConvertToGray(image), size, {}, converter);
}

namespace {

// Those of a gray image lie where the darkness jumps.
CImagePtr createContours(const CImagePtr& image)
{
    if (image->GetType() == Image::IT_BlackWhite)
        return ImageWrapper::GetImageTransformationServices()->CreateContourImage(image);
    // A gray image is used as it is; other types that are not black and white are converted first,
    // since the gradients are taken from gray.
    const CImagePtr gray = image->GetType() == Image::IT_Gray ? image : ImageWrapper::ConvertToGray(*image);
    Vtl::CPtr<const CGradientRleImage> gradients[2];
    Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->CreateGradientImages(gray, gradients);
    return ImageWrapper::CombineBWImagesByRows(*gradients[0]->GetImage(), *gradients[1]->GetImage());
}

// They know nothing that could be saved.
struct CChartArcImagePreprocessor : IImagePreprocessor {
    // There are no settings to keep, so a caller that tries to store or load them fails the check
    // instead of getting an empty result.
    void SaveToXml() const override { Vtl::CheckInternal(false); }
    void LoadFromXml() override { Vtl::CheckInternal(false); }
};

struct CScalingChartArcImagePreprocessor final : CChartArcImagePreprocessor {
    void Process(CImagePtr& result, const CImagePtr& image, const CConverterPtr& converter) override
    {
        result = FitChartArcImage(*image, converter);
    }
};

struct CContourizingChartArcImagePreprocessor final : CChartArcImagePreprocessor {
    void Process(CImagePtr& result, const CImagePtr& image, const CConverterPtr& converter) override
    {
        // Contours are taken at full size and shrunk afterwards. The other way round, they would
        // be those of an image that has already lost its fine lines.
        result = FitChartArcImage(*createContours(image), converter);
    }
};

const Vtl::CClassRegistrar<CScalingChartArcImagePreprocessor> scaling(u"Velmora.ScalingChartArcImagePreprocessor");
const Vtl::CClassRegistrar<CContourizingChartArcImagePreprocessor> contourizing(
    u"Velmora.ContourizingChartArcImagePreprocessor");

}

}
