#pragma once

#include "Platform/Objects/PageContent.h"
#include "TableHeaders/Vendrix/VendrixHeaderLines.h"

#include <optional>

namespace Velmora {

// The white between the levels of a head, at the places where its lines start, or end. The area is that of the head.
CSplitPoints CreateVendrixHeaderWhiteSplitPoints(const CVendrixHeaderArea& area, const CPageContent& content);

// The columns between two texts, the second of which a line starts below, or above. For a head at the left; the line is
// a piece of the horizontal split point with the index. None: no drawn lines frame the texts, or one already parts
// them.
std::optional<CSInterval> FindWhiteGapBeforeLineStart(
    const CVendrixHeaderArea& area, const CSplitPointPiece& line, int index);

}
