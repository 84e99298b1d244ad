#pragma once

#include "Context/DocumentModelContext.h"
#include "Platform/Document/ObjectsExtraction.h"

// The steps by which the text-only model gets from the page's objects to lines of text.

namespace Velmora::TextOnly {

using CLineFragmentPtrs = Vtl::CArray<Vtl::CPtr<const CLineFragment>>;

// Of the smallest print that can be read, in pixels.
int GetMinTextHeight(const CDocumentModelContext& context);

// The words and marks that lie wholly in the context's region, without specks. Only the emergency variant takes the
// vertical ones too: no other model comes after it to read them.
CWords CollectWords(const CDocumentModelContext& context, bool isEmergency);

// The separators that no line and no block may cross: white, dotted, gradient, then black ones.
CObstacles CollectObstacles(const CDocumentModelContext& context, bool isEmergency);

// The lines that are good enough for their size, by top, then left. Each has a kernel.
CLineFragmentPtrs BuildLines(
    const CDocumentModelContext& context, const CWords& words, const CObstacles& obstacles, bool isEmergency);

}
