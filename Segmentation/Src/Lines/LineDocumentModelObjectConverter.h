#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

// Carries lines and words from one page to another that shows the same source image turned by a quarter: what was read
// as horizontal text on a turned page becomes vertical text of the page itself, and the other way round. Places are cut
// to the destination page.
class CLineDocumentModelObjectConverter {
public:
    // Two different pages; both are lent.
    CLineDocumentModelObjectConverter(const Corvaine::IPageObjects& destination, const Corvaine::IPageObjects& source);

    // A new, calculated line of the destination page with the quality of the given one, which is calculated and has a
    // range. The inversion is flipped between pages of which one is the negative of the other.
    Vtl::CPtr<CLineDocumentModelObject> ConvertLine(const CLineDocumentModelObject& line, bool flipInversion) const;
    // The new word has the ink of the given one, but not its text from the source document.
    Vtl::CPtr<CWordFragment> CreateWordFragment(const CWordFragment& word, bool flipInversion) const;

private:
    CSRect convertRect(const CSRect& rect) const;
    Vtl::CPtr<Image::IRegion> convertRegion(const Image::IRegion& region) const;
    Vtl::CPtr<CRasterObjectInfo> convertRasterObjectInfo(const CRasterObjectInfo& info) const;

    const Corvaine::IPageObjects& destination;
    const Corvaine::IPageObjects& source;
};

}
