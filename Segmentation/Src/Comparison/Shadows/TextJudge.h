#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LineDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Toolset/Src/Images/Regions.h"

#include <deque>

namespace Velmora {

// Tells whether a part of a page holds lines of text or what only looks so. It reads no part twice.
class CTextJudge {
public:
    explicit CTextJudge(const CDocumentModelContext& context)
        : contextPage(context.PageObjects), isContextRotated(context.Has(AF_RotatedImage))
    {
    }

    // The lines of a region of that page, with the words that are in none. The page is that of the context, or that
    // page turned to read its vertical text.
    const CExtractedLines& Read(
        const Corvaine::IPageObjects& page, const Image::IRegion& region, bool isInverted) const;
    // Above 0: rather noise, from -93 to 93. Without any line it is 0, or 31 if there is a lot of other ink.
    int ScoreNoise(const Corvaine::IPageObjects& page, const Image::IRegion& region, bool isInverted) const;

private:
    struct CReading {
        Vtl::CPtr<const Corvaine::IPageObjects> Page;
        CRegionPtr Region;
        bool IsInverted;
        CExtractedLines Text;
    };

    const CPagePtr contextPage;
    const bool isContextRotated;
    mutable std::deque<CReading> readings;
};

}
