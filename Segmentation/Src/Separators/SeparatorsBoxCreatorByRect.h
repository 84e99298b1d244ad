#pragma once

#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <optional>

namespace Velmora {

// What counts as a frame around a rectangle. Lengths are in pixels; one that isn't given is the creator's distance.
struct CBoxByRectOptions {
    static constexpr int AnyDistance = -1;

    Vtl::rational MinCoverageRatio{6, 10};     // of the perimeter; above 0, at most 1
    std::optional<int> MaxGap = {};            // a separator lies less than this from its edge
    std::optional<int> MaxDistanceToRect = {}; // by which it may run past the ends of the edge; or AnyDistance
    int MaxMissingSides = 0; // how many edges may lie at the border of the page; they count as covered
    CSeparatorKinds Kinds = SK_Black;
};

// Tells whether a given rectangle, such as that of a picture, is framed by separators, and by which.
class CSeparatorsBoxCreatorByRect {
public:
    // An edge lies at the border of the page if it is less than half the distance from it. The content is lent.
    CSeparatorsBoxCreatorByRect(const CPageContent& content, int distance, const CBoxByRectOptions& options = {});

    // The box has the given rectangle; some of its sides may have no separators. None: not framed well enough, or
    // empty.
    std::optional<CSeparatorsBox> CreateBox(const CSRect& rect) const;
    // The same from these separators instead of all that the page has.
    std::optional<CSeparatorsBox> CreateBox(
        const CSRect& rect, const CSeparatorVariants& horizontal, const CSeparatorVariants& vertical) const;

private:
    CSeparatorVariants collectSeparators(const CSRect& rect, bool isVertical) const;
    void addToSides(CSeparatorsBox& box, const CSeparatorVariants& separators, bool isVertical) const;
    bool isFramed(const CSeparatorsBox& box) const;

    const CPageContent& content;
    const CBoxByRectOptions options;
    const int borderDistance, maxGap;
    const int maxOvershoot; // without a limit: longer than any page
};

}
