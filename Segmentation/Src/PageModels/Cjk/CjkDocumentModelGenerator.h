#pragma once

#include "Models/DocumentModelGenerator.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// Reads pages with vertical text: Chinese, Japanese and Korean in columns, or turned lines of any other script. It cuts
// the page into blocks of one direction and has each analysed by the plain models, the vertical ones on a copy of the
// page that is turned to the left, where their columns are lines that follow each other downwards. A page without
// vertical text goes to the other enabled models as a whole. It gives one instance at most.
class CCjkDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    // Of the turned pages. In pairs, around an analysis.
    static void CreateModuleCache();
    static void DestroyModuleCache();

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    void addHorizontalGenerator(const CRegionPtr& region);
    void addVerticalGenerator(const Image::IRegion& region);

    Vtl::CArray<Vtl::CPtr<CDocumentModelGenerator>> horizontalGenerators, verticalGenerators;
};

}
