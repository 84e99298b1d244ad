#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowContextObjects.h"

// The edges of the sheet of paper, which a scan may show as long straight lines beyond the text.

namespace Velmora {

// At most one for each side of the text kernel, by TSide. None on pages that came in black and white, which hardly show
// the edge of paper. The text height, at least 1, is the measure of all tolerances.
std::array<std::optional<CShadowBorderHypothesis>, 4> FindDocumentBorders(
    const Corvaine::IPageObjects& page, const CSRect& textKernelRect, int textHeight);

// How surely the line is such an edge, and not one of a picture, a frame or a table. Reads the objects' text height,
// horizontal lines, picture-like rectangles, boxes and conglomerates.
CQuality CalculateDocumentBorderQuality(const CShadowBorderHypothesis& border, TSide side, const CPageContent& content,
    const CShadowContextObjects& objects);

}
