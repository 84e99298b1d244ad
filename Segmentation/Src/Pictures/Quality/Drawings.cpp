#include "Pictures/Quality/Drawings.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <optional>
#include <unordered_map>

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
        const CSRect inside = getInside(rect);
        if (inside.IsEmpty())
            return false;
        const CIntervals columns = findGaps(inside, /*isVertical*/ true), rows = findGaps(inside, /*isVertical*/ false);
        const long long maxInk = getMaxStrayInk(inside);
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

    // Whether the drawing is the rules of a table, whatever else stands in its cells. Some of these may be filled.
    bool IsTable(const CRasterComponent& drawing) const
    {
        const CSRect inside = getInside(drawing.GetRect());
        if (inside.IsEmpty())
            return false;
        const CIntervals columns = findGaps(inside, /*isVertical*/ true, &drawing),
                         rows = findGaps(inside, /*isVertical*/ false, &drawing);
        if (columns.Size() * rows.Size() < 2)
            return false;
        const long long maxInk = getMaxStrayInk(inside);
        long long strayInk = 0, filledArea = 0, wholeArea = 0;
        for (const CSInterval rowsBetween : rows) {
            const Vtl::CArray<long long> inks = measureInk(drawing, rowsBetween, columns);
            for (int i = 0; i < columns.Size(); ++i) {
                const long long area = 1LL * rowsBetween.Length() * columns[i].Length();
                wholeArea += area;
                if (5 * inks[i] > 3 * area) // there may be light text in it
                    filledArea += area;
                else
                    strayInk += inks[i];
            }
            if (strayInk > maxInk)
                return false;
        }
        return 2 * filledArea <= wholeArea;
    }

private:
    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    CSRect getInside(const CSRect& rect) const
    {
        constexpr int frameWidthInPoints = 5;
        return Inflated(rect, -toPixels(frameWidthInPoints), -toPixels(frameWidthInPoints));
    }

    // A large table may well have a few dashes in its cells.
    long long getMaxStrayInk(const CSRect& inside) const
    {
        constexpr int speckSizeInPoints = 2;
        const long long speckSize = toPixels(speckSizeInPoints);
        return std::max(speckSize * speckSize, GetArea(inside) / 2000);
    }

    bool isRuleOf(const CRasterComponent& drawing, const CSRect& rule, bool isVertical) const
    {
        const CSRect place = rule & drawing.GetRect();
        return !place.IsEmpty() && 2 * measureInk(drawing, GetRows(place), {GetColumns(place)}).front() >=
                                       GetExtentAlong(place, isVertical).Length();
    }

    // The drawing's own ink in each column, in these rows.
    Vtl::CArray<long long> measureInk(const CRasterComponent& drawing, CSInterval rows, const CIntervals& columns) const
    {
        Vtl::CArray<long long> inks;
        inks.resize(columns.Size());
        for (int y = rows.start; y < rows.end; ++y) {
            const CRasterComponent* const* owner = content.DrawnExtendedImage->GetData().GetLine(y);
            int first = 0;
            // The end of the row lies beyond all columns.
            for (const CSInterval* run = reader->GetRow(y); run->start < columns.back().end; ++run, ++owner) {
                if (*owner != &drawing)
                    continue;
                while (first < columns.Size() && columns[first].end <= run->start)
                    ++first;
                for (int i = first; i < columns.Size() && columns[i].start < run->end; ++i)
                    inks[i] += GetOverlap(*run, columns[i]);
            }
        }
        return inks;
    }

    // Between the rules of one direction; only those of the drawing, if it is given.
    CIntervals findGaps(const CSRect& rect, bool isVertical, const CRasterComponent* drawing = nullptr) const
    {
        const CSInterval range = GetExtentAcross(rect, isVertical);
        CProfileBuilder rules(range);
        for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, rect, isVertical, SK_Visible)) {
            const CSRect strip = InflatedAlong(rule.GetRect(), isVertical, 0, toPixels(1));
            if (2 * GetExtentAlong(strip, isVertical).Length() >= GetExtentAlong(rect, isVertical).Length() &&
                (drawing == nullptr || isRuleOf(*drawing, strip, isVertical)))
                rules.Add(GetExtentAcross(strip, isVertical));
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

// Every reading of a place asks about the drawings there, and a large frame has much to look through.
struct CKnownDrawing {
    Vtl::CPtr<const CRasterComponent> Drawing; // kept, so that no other one gets its address
    bool IsGrid;
};
std::optional<std::unordered_map<const CRasterComponent*, CKnownDrawing>> knownDrawings; // none between analyses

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
    const auto isGrid = [&](const CRasterComponent* drawing) {
        return test.IsGrid(drawing->GetRect()) || test.IsTable(*drawing);
    };
    std::erase_if(drawings, [&](const CRasterComponent* drawing) {
        if (!knownDrawings)
            return isGrid(drawing);
        auto known = knownDrawings->find(drawing);
        if (known == knownDrawings->end())
            known = knownDrawings->emplace(drawing, CKnownDrawing{drawing, isGrid(drawing)}).first;
        return known->second.IsGrid;
    });
}

void CreateGridsCache()
{
    knownDrawings.emplace();
}

void DestroyGridsCache()
{
    knownDrawings.reset();
}

}
