#pragma once

#include "Text/Lists/TableOfContentsDocumentModelObject.h"

namespace Velmora {

// How much ordered and measured contents look like a table of contents: the worst quality, or at least half the best.
// The width is that of the table with its captions.
CQuality CalculateTableOfContentsQuality(
    const CTableOfContentsDocumentModelObject::CContents& contents, int lineHeight, int width);

}
