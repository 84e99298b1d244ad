/*
 * Turns each strip of blocks into the region of a column. The rectangle around the text is widened
 * by bullets found to its left, then leftovers and foreign incuts are cut out and incuts that
 * belong to the column are added. The strips are handled in order, as the search for bullets
 * starts where the finished region before ends. Nothing lent is changed.
 */
#include "MultiColumn/EqualColumns/StripRegions.h"

#include "FoundLayout/FoundBlock.h"
#include "Text/Lists/BulletExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

namespace {

class CStripRegionsCreator {
public:
    // All are lent.
    CStripRegionsCreator(const CColumnedRegion& region, const CColumnCells& cells, const CColumnStrips& strips)
        : region(region),
          content(region.GetContent()),
          cells(cells),
          strips(strips),
          columnsRect(strips.GetRect()),
          bullets(content, region.TextHeight)
    {
    }

    CRegions Create() const;

private:
    CSRect getTextRect(const CBlockGroup& strip) const;
    CSRect addBullets(const CSRect& textRect, const CSRect& previousRect) const;
    CSRect findBulletsBand(const CSRect& gap) const;
    CRegionPtr createRegion(const CSRect& rect) const;
    void cutOut(const CSRect& rect, Image::IRegion& column) const;
    int countWords(const Image::IRegion& area) const;

    const CColumnedRegion& region;
    const CPageContent& content;
    const CColumnCells& cells;
    const CColumnStrips& strips;
    const CSRect columnsRect;
    // Built from the content, so it has to be declared after it.
    const CBulletExpert bullets;
};

CRegions CStripRegionsCreator::Create() const
{
    CRegions regions;
    CSRect previousRect;
    for (const CBlockGroup& strip : strips.Strips) {
        regions.Add(createRegion(addBullets(getTextRect(strip), previousRect)));
        // Takes the finished region, with its bullets and incuts, not just the rectangle of its
        // text.
        previousRect = GetRegionRect(*regions.back());
    }
    return regions;
}

// Around the blocks, with some white on all sides, but not beyond what bounds them.
CSRect CStripRegionsCreator::getTextRect(const CBlockGroup& strip) const
{
    const int margin = CFoundBlock::GetTextMargin(content.GetResolution());
    // Left and right start swapped, so the first block sets both. Top and bottom start at the full
    // height of all columns, so a short column gets as high as the others.
    CSRect textRect(columnsRect.right, columnsRect.top - margin, columnsRect.left, columnsRect.bottom + margin);
    for (const CRxycBlock* block : strip.Blocks) {
        const CSRect rect = Inflated(block->GetRect(), margin, margin);
        const auto getBounded = [&](TSide side) {
            const int coordinate = GetSideCoordinate(rect, side);
            const auto& bound = block->Bounds[side];
            if (!bound || bound->GetRect().IsEmpty())
                return coordinate;
            const int limit = GetSideCoordinate(bound->GetRect(), side);
            // A bound can only reduce the margin: a block at 200 with a margin of 10 would start
            // at 190, but a bound at 195 makes it 195.
            return IsStartSide(side) ? std::max(coordinate, limit) : std::min(coordinate, limit);
        };
        textRect = {std::min<int>(textRect.left, getBounded(S_Left)), std::min<int>(textRect.top, getBounded(S_Top)),
            std::max<int>(textRect.right, getBounded(S_Right)), std::max<int>(textRect.bottom, getBounded(S_Bottom))};
    }
    return textRect;
}

// Those in the gap between the column and the one before it, or the edge of the region.
CSRect CStripRegionsCreator::addBullets(const CSRect& textRect, const CSRect& previousRect) const
{
    constexpr CQuality minQuality(716);
    // For the first column the gap begins at the left edge of the region. For others it covers the
    // rows of both columns.
    const CSRect gap = previousRect.IsEmpty()
                           ? CSRect(region.Context.GetRect().left, textRect.top, textRect.left, textRect.bottom)
                           : CSRect(previousRect.right, std::min(previousRect.top, textRect.top), textRect.left,
                                 std::max(previousRect.bottom, textRect.bottom));
    if (gap.IsEmpty())
        return textRect;
    const auto rows = CollectObjectsInRect(*content.DottedSeparators[1], gap);
    for (const CDottedSeparator* dots : rows) {
        // The first dots that are good enough decide, and no others are added.
        if (bullets.CalculateBulletQuality(*dots, previousRect, textRect) >= minQuality)
            return textRect | dots->GetRect();
    }
    // Single bullets are looked for only if there are no dots in the gap at all; dots of poor
    // quality rule them out too.
    const CSRect band = rows.empty() ? findBulletsBand(gap) : CSRect();
    return band.IsEmpty() ? textRect : textRect | GetBoundingRect(bullets.FindBullets(band));
}

// Where all ink in the gap stands, if that is as narrow as a column of bullets. Empty: it isn't.
CSRect CStripRegionsCreator::findBulletsBand(const CSRect& gap) const
{
    CProfileBuilder builder(GetColumns(gap));
    for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents, gap)) {
        // Ink that crosses the edge of the gap is no bullet standing free, so the search ends.
        if (!Contains(gap, component->GetRect()))
            return {};
        builder.Add(GetColumns(component->GetRect()));
    }
    const Vtl::CArray<int> profile = builder.Build();
    const int first = HistogramFindFirstNotEqual(profile, 0, profile.Size(), 0);
    const int last = HistogramFindLastNotEqual(profile, 0, profile.Size(), 0);
    const int width = last - first;
    // For a text height of 30, widths from 11 to 29 pass.
    if (width >= region.TextHeight || 3 * width <= region.TextHeight)
        return {};
    // Half the width is added on each side. Ink from 12 to 32 in the gap gives a band from 2 to
    // 42.
    return {gap.left + first - width / 2, gap.top, gap.left + last + width / 2, gap.bottom};
}

CRegionPtr CStripRegionsCreator::createRegion(const CSRect& rect) const
{
    const CRegionPtr column = Image::CreateRegion(rect);
    for (const CBlockGroup& group : strips.Leftovers)
        cutOut(group.Rect, *column);
    for (const CTextColumnIncut& incut : region.PageIncuts) {
        // More than three quarters of the width must lie in the column: for an incut 400 wide, 301
        // is enough and 300 isn't.
        const bool isInColumn = 3 * incut.Rect.Width() < 4 * GetHorzOverlap(rect, incut.Rect);
        if (isInColumn && cells.FindCellBeside(incut.Rect, columnsRect) != -1)
            column->UniteWithRect(incut.Rect);
        else
            cutOut(incut.Rect, *column);
    }
    // Has to come last, since an added incut may reach beyond the region.
    column->IntersectWith(*region.Context.GetRegion());
    return column;
}

// With it goes what it leaves of its rows beside it, unless there is text on that side.
void CStripRegionsCreator::cutOut(const CSRect& rect, Image::IRegion& column) const
{
    constexpr int manyWords = 5;
    // Taken from the column as it is now, so earlier cuts count.
    const CSRect bounds = GetRegionRect(column);
    CSRect cutout = rect & bounds;
    if (cutout.IsEmpty())
        return;
    const CSRect left = GetStripBeside(cutout, S_Left, bounds.left);
    const CSRect right = GetStripBeside(cutout, S_Right, bounds.right);
    // Both sides are counted before the cutout grows. Words in parts already cut away are left out
    // by the intersection.
    const int leftCount = countWords(*GetIntersection(column, left));
    const int rightCount = countWords(*GetIntersection(column, right));
    // With 3 words on the left and 7 on the right, the left goes; with 4 on each, the right goes;
    // with 6 and 9 both stay. If neither side has words, the full rows go.
    if (leftCount == 0 || (leftCount < rightCount && leftCount < manyWords))
        cutout |= left;
    if (rightCount == 0 || (rightCount <= leftCount && rightCount < manyWords))
        cutout |= right;
    column.SubtractRect(cutout);
}

int CStripRegionsCreator::countWords(const Image::IRegion& area) const
{
    // The rectangle only gives the candidates; the shape of the area decides.
    const auto words = CollectObjectsInRect(*content.WordFragments, GetRegionRect(area));
    return static_cast<int>(
        std::ranges::count_if(words, [&](const CWordFragment* word) { return RegionIntersects(area, *word); }));
}

}

// Gives one region for each strip, in the same order.
CRegions CreateStripRegions(const CColumnedRegion& region, const CColumnCells& cells, const CColumnStrips& strips)
{
    return CStripRegionsCreator(region, cells, strips).Create();
}

}
