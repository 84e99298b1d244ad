#include "Pictures/Quality/Drawings.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <numeric>
#include <optional>
#include <unordered_map>

namespace Velmora {

namespace {

using CReader = Vtl::CPtr<Image::IRLEImageReader>;

// What a drawing itself has drawn, taken out of the page once: hundreds of rules may be compared with it.
class COwnInk {
public:
    COwnInk(const CRasterComponent& drawing, const CExtendedRleImageData& owners, const CReader& reader);

    // How much there is in each column, in these rows.
    Vtl::CArray<long long> Measure(CSInterval rows, const CIntervals& columns) const;
    // Whether it fills at least half the length of the rule's place.
    bool HasRule(const CSRect& place, bool isVertical) const;

private:
    const CSRect rect;
    Vtl::CArray<CSInterval> runs;
    Vtl::CArray<int> rowStarts{0};  // and the end of the last row
    Vtl::CArray<int> columnHeights; // how many of its pixels are in each column of the rectangle
};

COwnInk::COwnInk(const CRasterComponent& drawing, const CExtendedRleImageData& owners, const CReader& reader)
    : rect(drawing.GetRect())
{
    CProfileBuilder columns(GetColumns(rect));
    for (int y = rect.top; y < rect.bottom; ++y) {
        const CRasterComponent* const* owner = owners.GetLine(y);
        // The end of the row lies beyond all columns.
        for (const CSInterval* run = reader->GetRow(y); run->start < rect.right; ++run, ++owner) {
            if (*owner == &drawing) {
                runs.Add(*run);
                columns.Add(*run);
            }
        }
        rowStarts.Add(runs.Size());
    }
    columnHeights = columns.Build();
}

Vtl::CArray<long long> COwnInk::Measure(CSInterval rows, const CIntervals& columns) const
{
    Vtl::CArray<long long> inks;
    inks.resize(columns.Size());
    for (int y = rows.start - rect.top; y < rows.end - rect.top; ++y) {
        int first = 0;
        for (int run = rowStarts[y]; run < rowStarts[y + 1]; ++run) {
            while (first < columns.Size() && columns[first].end <= runs[run].start)
                ++first;
            for (int i = first; i < columns.Size() && columns[i].start < runs[run].end; ++i)
                inks[i] += GetOverlap(runs[run], columns[i]);
        }
    }
    return inks;
}

bool COwnInk::HasRule(const CSRect& place, bool isVertical) const
{
    const CSRect common = place & rect;
    if (common.IsEmpty())
        return false;
    const int minInk = (GetExtentAlong(common, isVertical).Length() + 1) / 2;
    const auto firstHeight = columnHeights.begin() + (common.left - rect.left);
    return std::accumulate(firstHeight, firstHeight + common.Width(), 0LL) >= minInk && // quickly told of most rules
           Measure(GetRows(common), {GetColumns(common)}).front() >= minInk;
}

class CGridTest {
public:
    explicit CGridTest(const CPageContent& content)
        : content(content), reader(QueryRleImageReader(*content.DrawnExtendedImage->GetImage()))
    {
    }

    bool IsGrid(const CRasterComponent& drawing) const
    {
        constexpr int frameWidthInPoints = 5;
        const int frameWidth = toPixels(frameWidthInPoints);
        const CSRect inside = Inflated(drawing.GetRect(), -frameWidth, -frameWidth);
        if (inside.IsEmpty())
            return false;
        const CRules rules = findRules(inside, /*minPercent*/ 50);
        return hasOnlyRules(inside, rules) || isTable(drawing, inside, rules);
    }

private:
    using CRules = std::array<Vtl::CArray<CSRect>, 2>; // the places of the horizontal and of the vertical ones

    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    // A large table may well have a few dashes in its cells.
    long long getMaxStrayInk(const CSRect& inside) const
    {
        constexpr int speckSizeInPoints = 2;
        const long long speckSize = toPixels(speckSizeInPoints);
        return std::max(speckSize * speckSize, GetArea(inside) / 2000);
    }

    // Those that are long enough for the place.
    CRules findRules(const CSRect& inside, int minPercent) const
    {
        CRules rules;
        for (const bool isVertical : {false, true}) {
            const int minLength = minPercent * GetExtentAlong(inside, isVertical).Length();
            for (const CSeparatorVariant rule :
                CollectSeparatorVariantsInRect(content, inside, isVertical, SK_Visible)) {
                const CSRect place = InflatedAlong(rule.GetRect(), isVertical, 0, toPixels(1));
                if (100 * GetExtentAlong(place, isVertical).Length() >= minLength)
                    rules[isVertical].Add(place);
            }
        }
        return rules;
    }

    static CIntervals findGaps(const CSRect& inside, const CRules& rules, bool isVertical)
    {
        const CSInterval range = GetExtentAcross(inside, isVertical);
        CProfileBuilder builder(range);
        for (const CSRect& rule : rules[isVertical])
            builder.Add(GetExtentAcross(rule, isVertical));
        const Vtl::CArray<int> profile = builder.Build();
        CIntervals gaps = HistogramFindZeroRuns(profile, 0, profile.Size());
        for (CSInterval& gap : gaps)
            gap = {range.start + gap.start, range.start + gap.end};
        return gaps;
    }

    // Whether there is nothing but a frame, perhaps with round corners, and long rules.
    bool hasOnlyRules(const CSRect& inside, const CRules& rules) const
    {
        const CIntervals columns = findGaps(inside, rules, /*isVertical*/ true);
        const long long maxInk = getMaxStrayInk(inside);
        long long ink = 0;
        for (const CSInterval rowsBetween : findGaps(inside, rules, /*isVertical*/ false)) {
            for (int y = rowsBetween.start; y < rowsBetween.end; ++y) {
                ink += measureInk(reader->GetRow(y), columns);
                if (ink > maxInk)
                    return false;
            }
        }
        return true;
    }

    static int measureInk(const CSInterval* run, const CIntervals& columns)
    {
        int ink = 0;
        for (const CSInterval column : columns) {
            while (run->start < column.start && run->end <= column.start)
                ++run;
            for (; run->start < column.end; ++run) {
                ink += GetOverlap(*run, column);
                if (run->end > column.end)
                    break; // it may reach into the next one, too
            }
        }
        return ink;
    }

    // Whether the drawing is the rules of a table, whatever else stands in its cells. Some of these may be filled.
    bool isTable(const CRasterComponent& drawing, const CSRect& inside, CRules rules) const
    {
        if (rules[false].empty() && rules[true].empty())
            return false;
        const COwnInk own(drawing, content.DrawnExtendedImage->GetData(), reader);
        for (const bool isVertical : {false, true})
            std::erase_if(rules[isVertical], [&](const CSRect& rule) { return !own.HasRule(rule, isVertical); });
        const CIntervals columns = findGaps(inside, rules, /*isVertical*/ true);
        const CIntervals rows = findGaps(inside, rules, /*isVertical*/ false);
        if (columns.Size() * rows.Size() < 2)
            return false;
        const long long maxInk = getMaxStrayInk(inside);
        long long strayInk = 0, filledArea = 0, wholeArea = 0;
        for (const CSInterval rowsBetween : rows) {
            const Vtl::CArray<long long> inks = own.Measure(rowsBetween, columns);
            for (int i = 0; i < columns.Size(); ++i) {
                const long long area = 1LL * rowsBetween.Length() * columns[i].Length();
                wholeArea += area;
                if (5 * inks[i] <= 3 * area)
                    strayInk += inks[i] > 0 ? measureStrayInk(own, MakeRect(columns[i], rowsBetween, false)) : 0;
                else if (columns.Size() == 1 || !hasLightText(MakeRect(columns[i], rowsBetween, /*isVertical*/ false)))
                    filledArea += area; // a single column: the banner over a box with a picture
            }
            if (strayInk > maxInk)
                return false;
        }
        return 2 * filledArea <= wholeArea;
    }

    // In a form, each row has its own fields: what parts them runs from one rule to the next.
    long long measureStrayInk(const COwnInk& own, const CSRect& cell) const
    {
        const CRules rules = findRules(cell, /*minPercent*/ 90);
        const CIntervals columns = findGaps(cell, rules, /*isVertical*/ true);
        long long ink = 0;
        for (const CSInterval rowsBetween : findGaps(cell, rules, /*isVertical*/ false)) {
            const Vtl::CArray<long long> inks = own.Measure(rowsBetween, columns);
            ink = std::accumulate(inks.begin(), inks.end(), ink);
        }
        return ink;
    }

    // As in the dark head of a table.
    bool hasLightText(const CSRect& cell) const
    {
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, cell),
            [](const CWordFragment* word) { return word->IsInverted && word->TextQuality >= 512; });
    }

    const CPageContent& content;
    const CReader reader;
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
    std::erase_if(drawings, [&](const CRasterComponent* drawing) {
        if (!knownDrawings)
            return test.IsGrid(*drawing);
        auto known = knownDrawings->find(drawing);
        if (known == knownDrawings->end())
            known = knownDrawings->emplace(drawing, CKnownDrawing{drawing, test.IsGrid(*drawing)}).first;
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
