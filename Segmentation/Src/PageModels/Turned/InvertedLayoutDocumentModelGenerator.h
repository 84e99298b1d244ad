#pragma once

#include "PageModels/Turned/TransformedLayoutGenerator.h"

namespace Velmora {

// Reads a page, or a part of it, that is mostly printed light on dark: inverted, and also as it stands if a large part
// of it is dark on light after all.
class CInvertedLayoutDocumentModelGenerator final : public CTransformedLayoutGenerator {
public:
    CInvertedLayoutDocumentModelGenerator() : CTransformedLayoutGenerator(/*goodQuality*/ CQuality(768)) {}

    // Whether this generator should read the region: inverted zones fill much of it, and run along all four sides.
    static bool IsZoneWorthAnalysing(const Corvaine::IPageObjects& page, const Image::IRegion& region);

private:
    void Prepare() override;
};

}
