#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycCoverage.h"

namespace Velmora {

// Divides an area around its complex pictures, those with text in and between them.
class CPageAreaSplitterByComplexPicture {
public:
    // Both are lent. The coverage is that of the whole page.
    CPageAreaSplitterByComplexPicture(const CDocumentModelContext& context, const CRxycCoverage& coverage)
        : context(context), coverage(coverage)
    {
    }

    // True: the area got parts, of which those with a picture already have their instances, or it is one picture itself
    // and has that as its instance. False: it stays as it was.
    bool Split(CPageArea& area) const;

private:
    bool splitIntoSections(CPageArea& area) const;
    bool splitIntoPictureWords(CPageArea& area) const;
    bool readAsPicture(CPageArea& area) const;
    Vtl::CPtr<CDocumentModelInstance> findPicture(const CRegionPtr& region) const;

    const CDocumentModelContext& context;
    const CRxycCoverage& coverage;
};

}
