#pragma once

#include "Context/DocumentModelContext.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Text/Blocks/AdditionalTextBlock.h"

#include <optional>

// Lines and blocks of text in a part of the page. The area is the region of the context.

namespace Velmora {

using CAreaLines = CAdditionalTextBlock::CLineFragmentPtrs;

CAreaLines FindAreaLines(const CDocumentModelContext& area);
// The words of a line that the area meets: those inside stay together, as far as the line between them does; each of
// the others becomes a line of its own.
CAreaLines CutLine(const CDocumentModelContext& area, const CLineFragment& line);

CAdditionalTextBlocks FindAreaTextBlocks(const CDocumentModelContext& area, CLines lines);
// Its lines and separators that lie inside; none without any line.
std::optional<CAdditionalTextBlock> CutTextBlock(const Image::IRegion& area, const CAdditionalTextBlock& block);

}
