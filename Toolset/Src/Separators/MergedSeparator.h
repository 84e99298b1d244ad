#pragma once

#include "Platform/Objects/RectangularArea.h"
#include "Toolset/Src/AbstractObjectBuilder.h"

namespace Velmora {

// A piece of a rule, or several that were joined. The flags tell what is among them.
struct CMergedSeparator : CRectangularArea {
    explicit CMergedSeparator(const CSRect& rect, bool isSeed = true)
        : CRectangularArea(rect), HasSeed(isSeed), HasOtherPiece(!isSeed)
    {
    }

    bool HasSeed; // only such a one grows
    bool HasOtherPiece;
};

// Joins pieces of one direction that lie on one line with small gaps.
class CMergedSeparatorBuilder final : public CAbstractObjectBuilder<CMergedSeparator> {
public:
    // The gap across counts only as far as that along reaches, too.
    CMergedSeparatorBuilder(int maxGapAlong, int maxGapAcross, bool isVertical)
        : maxGapAlong(maxGapAlong), maxGapAcross(maxGapAcross), isVertical(isVertical)
    {
    }

private:
    void Prepare(Vtl::CArray<CMergedSeparator>& pieces) const override;
    bool IsSeed(const CMergedSeparator& piece) const override { return piece.HasSeed; }
    bool IsInForwardReach(const CMergedSeparator& grown, const CMergedSeparator& next) const override;
    bool IsInBackwardReach(const CMergedSeparator& grown, const CMergedSeparator& previous) const override;
    bool TryMerge(CMergedSeparator& grown, CMergedSeparator& candidate) const override;

    CSInterval getAlong(const CMergedSeparator& piece) const;
    CSInterval getAcross(const CMergedSeparator& piece) const;

    const int maxGapAlong, maxGapAcross;
    const bool isVertical;
};

}
