#pragma once

#include "Context/DocumentModelContext.h"
#include "RunningTitles/ReadTitle.h"

// Whether titles stand apart from the text of the page: what else is there speaks against them.

namespace Velmora {

// By the words that are neither titles nor in the region that is left without them. At least 512.
CQuality CalculateHeadersAndFootersIsolation(const CDocumentModelContext& context, const Image::IRegion& rest,
    const CReadTitles& headers, const CReadTitles& footers);

// All titles at the left or the right side of the page, taken together.
class CSideTitlesIsolation {
public:
    // The context is lent. The rectangle is that around the titles.
    CSideTitlesIsolation(const CDocumentModelContext& context, const CSRect& rect, TSide side);

    // By the words beside them, in rows where no header or footer stands.
    CQuality Calculate(CSInterval rows) const;

private:
    CQuality calculateLineNumbersQuality() const;

    const CDocumentModelContext& context;
    const TSide side;
    const CSRect rect;
    const int textSize; // height of the letters, in pixels
    const CQuality lineNumbersQuality;
};

}
