#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora {

// Tells how surely lines are text and no rows of things in a picture. Good words, a usual shape and freedom from
// foreign ink speak for a line, and so do its neighbours: text has lines of one height above each other that begin or
// end together.
class CPictureBuilderLinesQualitiesCalculator {
public:
    // Lines that are at least typical tell the usual text height. Those below the worst quality are no neighbours.
    CPictureBuilderLinesQualitiesCalculator(const CPageContent& content, CQuality worstNeighbour, CQuality typicalLine)
        : content(content), worstNeighbour(worstNeighbour), typicalLine(typicalLine)
    {
    }

    // By the line alone.
    CQuality CalculateLineQuality(const CLineFragment& line) const;
    // With their neighbours among each other; in the order of the lines.
    Vtl::CArray<CQuality> CalculateLinesQualities(const CLines& lines) const;

private:
    CQuality calculateOverlapsQuality(const CSRect& line) const;

    const CPageContent& content;
    const CQuality worstNeighbour, typicalLine;
};

}
