#pragma once

#include "Separators/SeparatorsBoxesBuildingParams.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

using CSeparatorsBoxSides = Vtl::CArray<CSeparatorsBoxSide>;

// Which separators of the page belong to an area: those wholly in it, or also those that reach out of it.
enum class TAreaFit { Inside, Overlapping };

// Finds the rectangles in an area of the page that separators close, or nearly close: frames around text, form fields.
// Separators in one line are joined to sides, and every closed walk along sides that meet, or nearly meet, is a box.
// Those that other sides cross are dropped then, and of those that overlap each other only the largest is kept.
//
//     CSeparatorsBoxesBuilder builder(region, content.GetResolution());
//     builder.CollectSeparatorsInArea(content, SK_Ruled, TAreaFit::Inside);
//     const CSeparatorsBoxes boxes = builder.BuildBoxes({.MaxGap = 20, .ShouldAllowMissingSide = true});
class CSeparatorsBoxesBuilder {
public:
    using CBlockers = Vtl::CArray<const CRectangularArea*>;

    // Two separators of one line aren't joined across a blocker of their direction. The area and the blocking objects
    // are lent: they must outlive the builder.
    CSeparatorsBoxesBuilder(const Image::IRegion& area, int resolution, const CBlockers& verticalJoinBlockers = {},
        const CBlockers& horizontalJoinBlockers = {});

    // Separators that have less than half of their pixels in the area are left out; white ones are an internal error.
    void AddSeparator(CSeparatorVariant separator);
    // Adds those of the page that are of these kinds: black ones first, then dotted and gradient ones.
    void CollectSeparatorsInArea(const CPageContent& content, CSeparatorKinds kinds, TAreaFit fit);

    // May be asked again, with other parameters or after more separators. The sides that the separators were joined to,
    // in a box or not, are appended to joinedSides, horizontal ones first: none with ShouldUseCorners, and no vertical
    // ones if the horizontal ones are too few for a box.
    CSeparatorsBoxes BuildBoxes(
        const CSeparatorsBoxesParams& params = {}, CSeparatorsBoxSides* joinedSides = nullptr) const;

private:
    bool isWhollyInArea(CSeparatorVariant separator) const;
    bool isMostlyInArea(CSeparatorVariant separator) const;
    CSeparatorsBoxes buildFromSides(const CSeparatorsBoxesParams& params, const CSeparatorsBoxSides& horizontalSides,
        const CSeparatorsBoxSides& verticalSides) const;
    int toPixels(const Vtl::rational& points) const;

    const Image::IRegion& area;
    const CSRect areaRect;
    const int resolution;
    // Both horizontal, then vertical.
    CRectangularAreasMapBody blockers[2];
    CSeparatorVariants separators[2]; // in the order of adding
};

}
