// Two pages are rated by their readings, by how sure the split is, by the proportions of what stands on them, and by
// the seam between them.

#include "PageModels/TwoPages/TwoPagesDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Models/DocumentModelGenerator.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// What stands on a page is seldom much higher than wide.
CQuality calculateProportionQuality(const CSRect& rect)
{
    // A rectangle 1000 wide is best up to a height of 1800 and worst from 3600. An empty page has
    // no proportions that could speak against the split.
    return rect.IsEmpty() ? CQuality::BestQuality
                          : CalculateDescendingQuality(rect.Height(), rect.Width() * 9 / 5, rect.Width() * 18 / 5);
}

CQuality calculateQuality(
    const CDocumentModelInstance& first, const CDocumentModelInstance& second, const CDoublePageSplit& split)
{
    const CSRect firstRect = GetRegionRect(*first.GetCoveredRegion());
    const CSRect secondRect = GetRegionRect(*second.GetCoveredRegion());
    const CQuality firstQuality = first.GetCombinedQuality(), secondQuality = second.GetCombinedQuality();
    // One empty page is let through. With both empty there would be no widths left to weigh the
    // readings by.
    if (std::min(firstQuality, secondQuality) <= CQuality::WorstQuality || (firstRect | secondRect).IsEmpty())
        return CQuality::WorstQuality;

    // Each reading counts by the width of what it covers, so a page with little on it has little
    // say.
    const CQuality pagesQuality =
        CQuality::CombineQualities(firstQuality, firstRect.Width(), secondQuality, secondRect.Width());
    // One page of good proportions makes up for a narrow column on the other.
    const CQuality proportionQuality = calculateProportionQuality(firstRect) | calculateProportionQuality(secondRect);
    const CQuality seamQuality = CalculateSeamQuality(*first.GetFoundLayout(), *second.GetFoundLayout(),
        {split.GutterLeft, split.GutterRight}, first.GetEnvironment()->GetContent()->GetResolution());
    // The split and the readings are averaged with equal weight, while poor proportions or a
    // broken seam pull down the whole product.
    return proportionQuality * CQuality::CombineGeometricQualities(split.Quality, 1, pagesQuality, 1) * seamQuality;
}

// How two blocks on both sides of the seam lie to each other.
class CSeamPair {
public:
    // The shift is the larger difference of the top and of the bottom edges, so it is small only
    // where both agree. Rows 100 to 200 beside rows 110 to 260 give a lower height of 100, an
    // overlap of 90 and a shift of 60.
    CSeamPair(const CSRect& a, const CSRect& b, int resolution)
        : lowerHeight(std::min(a.Height(), b.Height())),
          greaterHeight(std::max(a.Height(), b.Height())),
          overlap(GetVertOverlap(a, b)),
          gap(GetHorzGap(a, b)),
          shift(std::max(std::abs(a.top - b.top), std::abs(a.bottom - b.bottom))),
          resolution(resolution)
    {
    }

    // An eighth of the lower block is enough: one 80 high must share 10 rows with the other.
    bool AreNeighbours() const { return 8 * overlap >= lowerHeight; }

    // Whether two texts could be one that runs over the seam.
    CQuality CalculateTextsQuality() const
    {
        // The ramp begins at minus the lower height, so that no overlap at all lies in its middle,
        // not at its bottom.
        const CQuality overlapping = CalculateAscendingQuality(overlap, -lowerHeight, lowerHeight) * getNearness(-4, 4);
        const CQuality shifted = CalculateAscendingQuality(shift, -lowerHeight, lowerHeight / 2) * getNearness(-6, 6);
        // Texts whose edges agree within 4 points may stand farther apart than in the other two
        // cases. From a gap of 16 points on, none of the three gives anything.
        const CQuality aligned = CalculateDescendingQuality(shift, 0, toPixels(4)) * getNearness(0, 16);
        return std::max({overlapping, shifted, aligned});
    }
    // The same for two tables or two pictures.
    CQuality CalculateObjectsQuality() const
    {
        return CalculateAscendingQuality(shift, -greaterHeight, greaterHeight) * getNearness(-16, 16);
    }

private:
    int toPixels(int points) const { return PointsToPixels(points, resolution); }
    CQuality getNearness(int minPoints, int maxPoints) const
    {
        return CalculateDescendingQuality(gap, toPixels(minPoints), toPixels(maxPoints));
    }

    const int lowerHeight, greaterHeight, overlap, gap, shift, resolution;
};

// The worst quality means here that nothing speaks for a continuation, which is good for the
// split: CalculateSeamQuality negates the result.
CQuality calculateContinuationQuality(const CFoundBlock& a, const CFoundBlock& b, int resolution)
{
    const CSeamPair pair(a.GetRect(), b.GetRect(), resolution);
    if (a.GetType() != b.GetType() || !pair.AreNeighbours())
        return CQuality::WorstQuality;
    switch (a.GetType()) {
    case FBT_Text:
        return pair.CalculateTextsQuality();
    case FBT_Table:
    case FBT_Picture:
        return pair.CalculateObjectsQuality();
    // Other kinds of blocks never count against the seam.
    default:
        return CQuality::WorstQuality;
    }
}

CFoundBlocks collectBlocksAtSeam(const CFoundLayout& layout, const CSInterval& gutter, int maxDistance)
{
    // This is a copy of the list, so that erasing from it leaves the layout as it is.
    CFoundBlocks blocks = layout.GetBlocks();
    std::erase_if(
        blocks, [&](const auto& block) { return GetGap(GetColumns(block->GetRect()), gutter) > maxDistance; });
    return blocks;
}

}

CQuality CalculateSeamQuality(
    const CFoundLayout& first, const CFoundLayout& second, const CSInterval& gutter, int resolution)
{
    // At 300 dots per inch these are 100 pixels.
    const int maxDistance = PointsToPixels(24, resolution);
    const CFoundBlocks secondBlocks = collectBlocksAtSeam(second, gutter, maxDistance);
    CQuality quality = CQuality::BestQuality;
    // Each pair takes its share from the product, so several doubtful pairs add up and one sure
    // continuation ruins the seam. Without blocks near the gutter on both sides the quality stays
    // best.
    for (const CFoundBlock* a : collectBlocksAtSeam(first, gutter, maxDistance)) {
        for (const CFoundBlock* b : secondBlocks)
            quality = quality * !calculateContinuationQuality(*a, *b, resolution);
    }
    return quality;
}

// The quality is worked out for the base class before the members are set, hence from the
// arguments. Both pages and the split are dereferenced there and must not be null.
CTwoPagesDocumentModelInstance::CTwoPagesDocumentModelInstance(const CDocumentModelGenerator& generator,
    const Vtl::CPtr<CDocumentModelInstance>& first, const Vtl::CPtr<CDocumentModelInstance>& second,
    const Vtl::CPtr<const CDoublePageSplit>& split)
    : CDocumentModelInstance(generator, calculateQuality(*first, *second, *split)),
      first(first),
      second(second),
      split(split)
{
}

void CTwoPagesDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    first->CollectObjects(objects);
    second->CollectObjects(objects);
}

void CTwoPagesDocumentModelInstance::CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    instances.Add(first);
    instances.Add(second);
}

Vtl::CPtr<CFoundLayout> CTwoPagesDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
    // The members are in reading order, and the pages are added in that order.
    creator.AddFoundLayout(*first->GetFoundLayout(), FLM_Flatten);
    creator.AddFoundLayout(*second->GetFoundLayout(), FLM_Flatten);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CTwoPagesDocumentModelInstance::BuildCoveredRegion() const
{
    // What lies between the pages stays uncovered unless one of them covers it.
    return GetUnion(*first->GetCoveredRegion(), *second->GetCoveredRegion());
}

}
