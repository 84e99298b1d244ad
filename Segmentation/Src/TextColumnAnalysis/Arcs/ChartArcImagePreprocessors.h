#pragma once

#include "Toolset/Src/Images/ImageWrapper.h"

// How an arc is shown to a classifier that tells charts from other things. The preprocessors can also be created by
// name, for the models of a host:
//
//     "Velmora.ScalingChartArcImagePreprocessor"       makes the image small and gray
//     "Velmora.ContourizingChartArcImagePreprocessor"  the same, but leaves only contours

namespace Velmora {

// The image in gray, as large as it fits into 50 x 50 pixels, in the middle of a white border.
ImageWrapper::CImagePtr FitChartArcImage(Image::IImage& image, const ImageWrapper::CConverterPtr& converter);

}
