#pragma once

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// How much empty space a section's text must have around it for a new section to begin there. Pixels, not negative.
struct CSectionMargins {
    int Above = 0, Below = 0;
};

// Divides an area into sections from top to bottom. It is told the rows of the text, and finds the gaps between them
// that are wide enough for the text on both sides.
class CSectionsFinder {
public:
    explicit CSectionsFinder(const CSRect& area) : area(area) {}

    // In any order; the rows must not be empty. The second margins hold for gaps in which a separator lies.
    void AddSection(CSInterval rows, CSectionMargins margins, CSectionMargins marginsWithSeparator);
    // Only horizontal ones count that don't leave the area at the top or the bottom.
    void AddSeparator(CSeparatorVariant separator);
    // Something that no gap may run into, such as an inverted zone.
    void AddObject(const CSRect& rect);

    // The gaps that divide sections, from top to bottom; an object may narrow one to nothing. With splitAtObjectEdges,
    // a gap in which an object begins or ends needs no margins.
    CIntervals FindSections(bool splitAtObjectEdges) const;

private:
    struct CBand {
        CSInterval Rows;
        CSectionMargins Margins, MarginsWithSeparator;
    };

    CIntervals findGaps() const;
    bool hasObjectEdge(CSInterval gap) const;
    bool isWideEnough(CSInterval gap) const;
    CSInterval narrowByObjects(CSInterval gap) const;

    const CSRect area;
    Vtl::CArray<CBand> bands;
    CIntervals separatorRows, objectRows;
};

}
