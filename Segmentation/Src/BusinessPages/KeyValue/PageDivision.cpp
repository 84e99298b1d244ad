// Rows in which text runs across the gap belong to bands of other text. What is left between the bands are the zones of
// keys and values. Then follow corrections: keys with colons may cross the gap, too, and zones may contain headings.

#include "BusinessPages/KeyValue/PageDivision.h"

#include "BusinessPages/KeyValue/BandEdges.h"
#include "BusinessPages/KeyValue/ColonKeys.h"
#include "BusinessPages/KeyValue/ZonesSplitter.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

class CBandsFinder {
public:
    explicit CBandsFinder(const CKeyValuePage& page) : page(page), edges(page), nextZone(page.InvertedZones.begin()) {}

    CKeyValueDivision Find()
    {
        const int pageTop = page.Rect.top, pageBottom = page.Rect.bottom;
        // The text at the top and at the bottom of the page is no key.
        addBand({pageTop, edges.FindBottom(pageTop + 1, getNextZoneTop())});
        for (int y = findCrossingRow(); y < pageBottom; y = findCrossingRow()) {
            if (getNextZoneTop() <= y) {
                skipInvertedZones();
                continue;
            }
            const CSInterval rows(edges.FindTop(y, end), edges.FindBottom(y + 1, getNextZoneTop()));
            Vtl::CheckInternal(Contains(rows, {y, y + 1})); // else the search would not go on
            addBand(rows);
        }
        addBand({edges.FindTop(pageBottom - 1, end), pageBottom});
        addGap(pageBottom);
        return std::move(division);
    }

private:
    // pageBottom: there are no more.
    int getNextZoneTop() const { return nextZone != page.InvertedZones.end() ? nextZone->top : page.Rect.bottom; }
    int findCrossingRow() const
    {
        int y = end > page.Rect.top ? end + 1 : end;
        while (y < page.Rect.bottom && !IsCrossingRow(page, y))
            ++y;
        return y;
    }

    void addBand(CSInterval rows)
    {
        if (rows.IsEmpty())
            return;
        addGap(rows.start);
        division.Bands.Add(MakeRect(GetColumns(page.Rect), rows, /*isVertical*/ false));
        end = rows.end;
    }

    // Those that share rows. They are read on their own.
    void skipInvertedZones()
    {
        CSInterval rows = GetRows(*nextZone);
        while (++nextZone != page.InvertedZones.end() && Intersects(GetRows(*nextZone), rows))
            rows = GetHull(rows, GetRows(*nextZone));
        addGap(rows.start);
        end = rows.end;
    }

    // What lies between the last band and this row.
    void addGap(int bottom)
    {
        const CSInterval rows = TrimToText(page, {end, bottom});
        if (rows.Length() > page.LineHeight / 2)
            (hasKeysAndValues(rows) ? division.Zones : division.Bands)
                .Add(MakeRect(GetColumns(page.Rect), rows, /*isVertical*/ false));
    }

    bool hasKeysAndValues(CSInterval rows) const
    {
        if (rows.Length() >= 5 * page.LineHeight || !page.Rows.GapRules.IsWhite(rows.start, rows.end))
            return true;
        const auto [keys, values] = page.GetSidesBounds(rows);
        return !values.IsEmpty() && 10 * (values.left - keys.right) >= 13 * page.LineHeight;
    }

    const CKeyValuePage& page;
    const CBandEdgesFinder edges;
    Vtl::CArray<CSRect>::const_iterator nextZone;
    int end = page.Rect.top; // of what is divided
    CKeyValueDivision division;
};

// Bands that nothing parts, unless they are far from each other.
void uniteCloseBands(const CKeyValuePage& page, CKeyValueDivision& division)
{
    Vtl::CArray<CSRect>& bands = division.Bands;
    for (int i = bands.Size() - 1; i > 0; --i) {
        const int top = bands[i].top, previousTop = bands[i - 1].top;
        const auto startsBetween = [&](const CSRect& rect) { return previousTop <= rect.top && rect.top <= top; };
        if (top < bands[i - 1].bottom + 8 * page.LineHeight && std::ranges::none_of(division.Zones, startsBetween) &&
            std::ranges::none_of(page.InvertedZones, startsBetween) &&
            std::ranges::none_of(page.Rules, startsBetween)) {
            bands[i - 1] |= bands[i];
            bands.erase(bands.begin() + i);
        }
    }
}

void fitBandsToLines(const CKeyValuePage& page, Vtl::CArray<CSRect>& bands)
{
    for (CSRect& band : bands)
        band = page.GetLinesBounds(band);
    std::erase_if(bands, [&](const CSRect& band) { return band.IsEmpty() || !page.Region->ContainsRect(band); });
}

}

CKeyValueDivision DivideKeyValuePage(const CKeyValuePage& page)
{
    CKeyValueDivision division = CBandsFinder(page).Find();
    const bool hasColonKeys = TakeBackColonKeys(page, division);
    SplitZones(page, hasColonKeys, division);
    uniteCloseBands(page, division);
    fitBandsToLines(page, division.Bands);
    return division;
}

CSInterval TrimToText(const CKeyValuePage& page, CSInterval rows)
{
    const int nextRule = page.CountRulesAbove(rows.start), rulesAboveEnd = page.CountRulesAbove(rows.end);
    const int ruleTop = nextRule < page.Rules.Size() ? page.Rules[nextRule].top : rows.end;
    const int ruleBottom = rulesAboveEnd > 0 ? page.Rules[rulesAboveEnd - 1].bottom : rows.start;
    const int top = std::min(page.Rows.Inner.FindFirstFilled(rows.start, rows.end), ruleTop);
    const int bottom = std::max(page.Rows.Inner.FindLastFilled(top, rows.end) + 1, std::min<int>(ruleBottom, rows.end));
    return {top, bottom};
}

void MergeByTop(const Vtl::CArray<CSRect>& added, Vtl::CArray<CSRect>& rects)
{
    Vtl::CArray<CSRect> merged;
    merged.Reserve(rects.Size() + added.Size());
    std::ranges::merge(added, rects, std::back_inserter(merged), ByTop);
    rects = std::move(merged);
}

}
