#pragma once

#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/AbstractObjectBuilder.h"

namespace Velmora {

// A speck, or what has grown from specks. It counts with the area of its specks.
struct CPictureFragment : CRectangularArea {
    explicit CPictureFragment(const CSRect& rect) : CRectangularArea(rect), Specks{rect} {}

    Vtl::CArray<CSRect> Specks; // by top
};

// Makes areas of the specks that halftones and shadings leave: those closer than the gap grow together, unless an edge
// between two tones runs through. Only small fragments are taken in, so areas that are large already stay apart.
//
//     const auto areas = CGradientComponentsBuilder(content, /*maxSeedSide*/ 8, /*maxGap*/ 16).Build(specks);
class CGradientComponentsBuilder final : public CAbstractObjectBuilder<CPictureFragment> {
public:
    // Lengths are in pixels and above 0. A fragment whose longer side reaches the seed side is large.
    CGradientComponentsBuilder(const CPageContent& content, int maxSeedSide, int maxGap);

private:
    void Prepare(Vtl::CArray<CPictureFragment>& fragments) const override;
    bool IsSeed(const CPictureFragment& fragment) const override;
    bool IsInForwardReach(const CPictureFragment& grown, const CPictureFragment& next) const override;
    bool IsInBackwardReach(const CPictureFragment& grown, const CPictureFragment& previous) const override;
    bool TryMerge(CPictureFragment& grown, CPictureFragment& candidate) const override;
    bool TakesPlaceOf(const CPictureFragment& grown, const CPictureFragment& candidate) const override;

    bool hasSpeckIn(const CPictureFragment& fragment, const CSRect& rect) const;

    const CPageContent& content;
    const int maxSeedSide, maxGap;
};

}
