#pragma once

#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycCoverage.h"

namespace Velmora {

class CPageArea;

// Divides an area around its complex pictures, those with text in and between them.
class CPageAreaSplitterByComplexPicture {
public:
    // Both are lent. The coverage is that of the whole page.
    CPageAreaSplitterByComplexPicture(const CDocumentModelContext& context, const CRxycCoverage& coverage)
        : context(context), coverage(coverage)
    {
    }

    // True: the area got areas below, of which the pictures already have their instances, or it is one picture itself and
    // got that as its instance. False: it stays as it was.
    bool Split(CPageArea& area) const;

private:
    const CDocumentModelContext& context;
    const CRxycCoverage& coverage;
};

}
