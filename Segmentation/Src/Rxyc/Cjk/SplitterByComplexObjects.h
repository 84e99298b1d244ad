#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Rxyc/RxycSplitRecord.h"

namespace Velmora {

// Makes a final child of each picture, table or the like in a block, one of those that overlap, and a last child of the
// rest. Objects that don't lie wholly in the block, or that cover a character's worth of a line of text, stay where
// they are.
class CRxycSplitterByComplexObjects {
public:
    struct COptions {
        // Objects first take in the lines above and below them that are no wider, and then the strips up to the block's
        // sides that have no lines.
        bool ShouldGrowObjects = false;
    };

    // The lines are those of the page, and lent.
    CRxycSplitterByComplexObjects(const CRxycBlock& block, const CLineFragments& lines, const COptions& options)
        : block(block), lines(lines), options(options)
    {
    }

    CRxycSplitRecord Split(Vtl::CArray<CSRect> objects) const;

private:
    bool coversText(const CSRect& object) const;
    void growObjects(Vtl::CArray<CSRect>& objects) const;
    void absorbLines(Vtl::CArray<CSRect>& objects, int index, TSide side, const CLines& freeLines) const;
    void absorbFreeStrip(Vtl::CArray<CSRect>& objects, int index, TSide side) const;

    const CRxycBlock& block;
    const CLineFragments& lines;
    const COptions options;
};

}
