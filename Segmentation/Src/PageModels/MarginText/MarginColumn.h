#pragma once

#include "PageModels/MarginText/MarginLines.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// The notes in one margin.
struct CMarginColumn {
    Vtl::CPtr<CTextColumnDocumentModelObject> Column;
    CQuality Quality;
};

// Reads a margin as a column of notes. The quality of the notes takes in that of the cut. None: there is something else.
std::optional<CMarginColumn> ExtractMarginColumn(const CDocumentModelContext& context, const CRegionPtr& margin,
    const CMarginLines& lines, const CMarginNotes& notes);

}
