#include "Pictures/Quality/Drawings.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

class CGridTest {
public:
    explicit CGridTest(const CPageContent& content)
        : content(content), reader(QueryRleImageReader(*content.DrawnExtendedImage->GetImage()))
    {
    }

    // Whether there is nothing but a frame, perhaps with round corners, and long rules.
    bool IsGrid(const CSRect& rect) const
    {
        constexpr int frameWidthInPoints = 5, speckSizeInPoints = 2;
        const int frameWidth = toPixels(frameWidthInPoints), speckSize = toPixels(speckSizeInPoints);
        const CSRect inside = Inflated(rect, -frameWidth, -frameWidth);
        if (inside.IsEmpty())
            return false;
        const CIntervals columns = findGaps(inside, /*isVertical*/ true), rows = findGaps(inside, /*isVertical*/ false);
        // A large table may well have a few dashes in its cells.
        const long long maxInk = std::max(1LL * speckSize * speckSize, GetArea(inside) / 2000);
        long long ink = 0;
        for (const CSInterval rowsBetween : rows) {
            for (int y = rowsBetween.start; y < rowsBetween.end; ++y) {
                const CSInterval* const runs = reader->GetRow(y);
                for (const CSInterval columnsBetween : columns)
                    ink += IntervalsCoverage(runs, columnsBetween.start, columnsBetween.end);
                if (ink > maxInk)
                    return false;
            }
        }
        return true;
    }

private:
    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    // Between the rules of one direction.
    CIntervals findGaps(const CSRect& rect, bool isVertical) const
    {
        const CSInterval range = GetExtentAcross(rect, isVertical);
        CProfileBuilder rules(range);
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, rect, isVertical, SK_Visible)) {
            const CSInterval across = GetExtentAcross(rule.GetRect(), isVertical);
            if (2 * GetExtentAlong(rule.GetRect(), isVertical).Length() >= GetExtentAlong(rect, isVertical).Length())
                rules.Add({across.start - toPixels(1), across.end + toPixels(1)});
        }
        const Vtl::CArray<int> profile = rules.Build();
        CIntervals gaps = HistogramFindZeroRuns(profile, 0, profile.Size());
        for (CSInterval& gap : gaps)
            gap = {range.start + gap.start, range.start + gap.end};
        return gaps;
    }

    const CPageContent& content;
    const Vtl::CPtr<Image::IRLEImageReader> reader;
};

}

CDrawings CollectDrawings(const CPageContent& content, const CSRect& rect)
{
    CDrawings drawings = CollectObjectsInRect(*content.DrawnComponents, rect);
    RemoveGrids(content, drawings);
    return drawings;
}

void RemoveGrids(const CPageContent& content, CDrawings& drawings)
{
    const CGridTest test(content);
    std::erase_if(drawings, [&](const CRasterComponent* drawing) { return test.IsGrid(drawing->GetRect()); });
}

}
