#pragma once

#include "PageModels/MarginText/MarginLines.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// The notes in one margin.
struct CMarginColumn {
    Vtl::CPtr<CTextColumnDocumentModelObject> Column;
    CQuality Quality;
};

// Reads a margin as a column of notes. The quality is that with which it was cut off. None: there is something else.
std::optional<CMarginColumn> ExtractMarginColumn(
    const CDocumentModelContext& context, const CRegionPtr& margin, const CMarginLines& lines, CQuality quality);

}
