#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/Context/RegionObjects.h"
#include "Shadows/ShadowHypothesis.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// How firmly the objects that may be content belong to the page, in the order of the context objects. One of undefined
// weight never counts as content.
struct CShadowObjectWeights {
    using CWeights = Vtl::CArray<CQuality>;
    CWeights TextKernelItems, SeparatorsBoxes, SeparatorsConglomerates, TableHypotheses, Charts, PictureLikeObjects,
        TextBlocks, VerticalTextLines;
};

// Prepares the page's objects for the search with one hypothesis: tells what it takes for content and what for shadow,
// and cuts large words and inverted zones at the borders between both, so that each piece can have its own fate. One
// creator serves all hypotheses about a region.
class CShadowSearchContextCreator {
public:
    // All is lent. The zones among the objects are those that may be content. With useRegionBounds the page ends where
    // the region does.
    CShadowSearchContextCreator(const Image::IRegion& region, const CPageContent& content, bool useRegionBounds,
        const CShadowContextObjects& objects, const CRegionObjects& regionObjects);

    // Everything is content.
    CShadowSearchContext CreateRegionContext() const;
    // What has at least this weight is content, what the selection names is shadow.
    CShadowSearchContext CreateHypothesisContext(
        const CShadowObjectWeights& weights, CQuality minWeight, const CShadowContextSelection& selection) const;
    // Content is the text kernel with the boxes and rules that reach over it; all beyond is shadow.
    CShadowSearchContext CreateTextKernelContext(const CShadowObjectWeights& weights, CQuality minWeight) const;
    // Content is what the rules close to the border surround. None: there are no such rules, or nothing is left.
    std::optional<CShadowSearchContext> CreateBorderSeparatorsContext() const;

    // What a context's kept rectangles cover. It lives until other ones are asked for or a context is created.
    const Image::IRegion& GetKeptRegion(const Vtl::CArray<CSRect>& keptRects) const;

private:
    CShadowSearchContext create(Vtl::CArray<CSRect> keptRects, Vtl::CArray<CSRect> cutRects) const;
    Vtl::CArray<CSRect> collectContentRects(const CShadowObjectWeights& weights, CQuality minWeight) const;
    Vtl::CArray<CSRect> collectShadowRects(const CShadowContextSelection& selection) const;

    const CSRect regionRect, pageRect;
    const bool useRegionBounds;
    const CShadowContextObjects& objects;
    const CRegionObjects& regionObjects;

    // All objects, uncut.
    Vtl::CPtr<const CWordFragments> words;
    Vtl::CPtr<const CBlackSeparators> blackSeparators;
    Vtl::CPtr<const CDottedSeparators> dottedSeparators;
    Vtl::CPtr<const CInvertedZones> invertedZones;
    const bool hasLargeObjects;

    // The last one asked for: hundreds of hypotheses differ only in what they take for shadow.
    mutable Vtl::CArray<CSRect> lastKeptRects;
    mutable CRegionPtr lastKeptRegion;
};

}
