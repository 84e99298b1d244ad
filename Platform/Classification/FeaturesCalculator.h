#pragma once

#include "Platform/Classification/ObjectFeatures.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

class CFeaturesCalculator {
public:
    static CObjectFeatures Calculate(const CFeaturesSet&, const Image::IRegion& region, const Corvaine::IPageObjects&);
    static CObjectFeatures CalculateHandwritingFeatures(
        const CFeaturesSet&, const CRasterObjectInfo&, const Vtl::CPtr<Image::IImage>&);
};

}
