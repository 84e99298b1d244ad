#pragma once

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Text/Paragraphs/SeparatorsBetweenLines.h"
#include "Text/Paragraphs/TextLayout.h"

namespace Velmora::Paragraphs {

// Consecutive lines that no paragraph leaves, and the drop caps that stand beside them.
struct CLineRange {
    CLineSpan Lines;
    CDropCaps DropCaps = {};
};

using CLineRanges = Vtl::CArray<CLineRange>;

// Cuts the record's lines wherever no paragraph can go on. The ranges are in their order and point into its array.
// Drop caps that don't stand at the start of one range move from the record to the end of setAsideDropCaps.
CLineRanges SplitIntoLineRanges(CExtractedLines& extracted, const CLinesStatistics& statistics,
    const CRulesAmongLines& rules, const Corvaine::IPageObjects& page, CDropCaps& setAsideDropCaps);

}
