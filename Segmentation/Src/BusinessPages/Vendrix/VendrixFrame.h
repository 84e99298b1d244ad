#pragma once

#include "Context/DocumentModelContext.h"
#include "Separators/SeparatorsConglomerate.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <optional>

namespace Velmora {

using CRuledTables = Vtl::CArray<CSeparatorsConglomerate>; // the rules of each

// The frame that holds the content of a page, and the ruled tables in it.
struct CVendrixFrame {
    CSeparatorsBox Box;  // closed on all sides
    CRuledTables Tables; // at least one
};

// None: the page isn't made so. The content is what the ink of the page covers.
std::optional<CVendrixFrame> FindVendrixFrame(const CDocumentModelContext& context, const CSRect& content);

}
