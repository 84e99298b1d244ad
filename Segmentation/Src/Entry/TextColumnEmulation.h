#pragma once

#include "Context/DocumentModelContext.h"
#include "FoundLayout/FoundLayout.h"

#include <functional>

namespace Velmora {

// Instead of the contest, when the settings ask for it: reads the whole region as one column of text. Null: it can't be
// read so.
Vtl::CPtr<CFoundLayout> EmulateTextColumnAnalysis(const CDocumentModelContext& context);

// Null: nothing found.
using CLayoutReader = std::function<Vtl::CPtr<CFoundLayout>(const CDocumentModelContext&)>;

// For a reader that knows text from left to right only: it gets a page in another script mirrored, and what it finds is
// mirrored back.
Vtl::CPtr<CFoundLayout> ReadFromLeftToRight(const CDocumentModelContext& context, const CLayoutReader& read);

}
