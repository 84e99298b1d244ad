#pragma once

#include "Toolset/Src/Geometry/SeparatedObject.h"
#include "Toolset/Src/Geometry/WhiteRects.h"
#include "Toolset/Src/Graphs/SimpleGraph.h"

namespace Velmora {

struct CWhiteRectsGraphNode : CSimpleGraphNode<CWhiteRectsGraphNode> {
    explicit CWhiteRectsGraphNode(const CWhiteRect<CSeparatedObject>& gap) : Gap(gap) {}
    const CSRect& GetRect() const { return Gap.Rect; }

    const CWhiteRect<CSeparatedObject> Gap;
};

// The white gaps between objects, each with edges to the next ones that are met going down from it: its paths are the
// white channels through a page.
class CWhiteRectsGraph : public CSimpleGraph<CWhiteRectsGraphNode> {
public:
    // The objects are lent; none is empty. The nodes are the gaps that FindWhiteRects finds, or some of them.
    explicit CWhiteRectsGraph(const Vtl::CArray<CSeparatedObject>& objects);
    CWhiteRectsGraph(
        const Vtl::CArray<CSeparatedObject>& objects, const Vtl::CArray<CWhiteRect<CSeparatedObject>>& gaps);

private:
    using CNodes = Vtl::CArray<CWhiteRectsGraphNode*>;

    void linkFacingGaps(const Vtl::CArray<CSeparatedObject>& objects, const CNodes& nodes);
    void linkGapsOfAdjacentRows(CNodes nodes);
};

}
