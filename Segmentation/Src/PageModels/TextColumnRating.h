#pragma once

#include "Context/DocumentModelContext.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

#include <functional>

namespace Velmora {

// How well what the covered region leaves of a column's area speaks for the column.
using CAreaRating =
    std::function<CQuality(const CTextColumnQualityCalculator& calculator, const Image::IRegion& covered)>;

// Whether what was found in an area really is one column of text, by everything but the qualities of its members. The
// quality is what else is known about that.
CQuality RateTextColumn(const CDocumentModelContext& context, const Vtl::CPtr<CTextColumnDocumentModelObject>& column,
    CQuality quality, const CAreaRating& rateArea);

// Lines whose spaces between words can be judged. In scripts that write words without spaces, justified lines have wide
// ones wherever a phrase ends.
CLineObjects CollectLinesWithSpaces(const CTextColumnDocumentModelObject& column);

// A mean line height; where it is -1 for unknown, what is usual in print.
int GetTextHeight(int meanLineHeight, const CDocumentModelContext& context);

}
