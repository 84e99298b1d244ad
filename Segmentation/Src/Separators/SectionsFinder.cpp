/*
 * Gathers the rows of text, separators and objects in any order and works out the sections only
 * when asked. The rows of the bands are united, and the gaps between them are the candidates. A
 * gap divides if the margins of every band allow it, or if an object's edge in it suffices;
 * objects then narrow it.
 */
#include "Separators/SectionsFinder.h"

namespace Velmora {

static bool hasRow(CSInterval rows, int y)
{
    return rows.start <= y && y < rows.end;
}

void CSectionsFinder::AddSection(CSInterval rows, CSectionMargins margins, CSectionMargins marginsWithSeparator)
{
    Vtl::CheckInternal(!rows.IsEmpty());
    Vtl::CheckInternal(
        std::min({margins.Above, margins.Below, marginsWithSeparator.Above, marginsWithSeparator.Below}) >= 0);
    bands.Add({rows, margins, marginsWithSeparator});
}

void CSectionsFinder::AddSeparator(CSeparatorVariant separator)
{
    const CSRect& rect = separator.GetRect();
    if (!separator.IsVertical() && Contains(GetRows(area), GetRows(rect)) && GetHorzOverlap(area, rect) > 0)
        separatorRows.Add(GetRows(rect));
}

void CSectionsFinder::AddObject(const CSRect& rect)
{
    if (Intersects(area, rect))
        objectRows.Add(GetRows(rect));
}

CIntervals CSectionsFinder::FindSections(bool splitAtObjectEdges) const
{
    CIntervals boundaries;
    for (const CSInterval gap : findGaps()) {
        if ((splitAtObjectEdges && hasObjectEdge(gap)) || isWideEnough(gap))
            boundaries.Add(narrowByObjects(gap));
    }
    return boundaries;
}

CIntervals CSectionsFinder::findGaps() const
{
    CIntervals covered;
    for (const CBand& band : bands)
        covered.Add(band.Rows);
    // Leaves each band wholly above or wholly below a gap, which isWideEnough relies on.
    IntervalsSortAndUniteClose(covered, 0);
    return GetIntervalsGaps(covered);
}

bool CSectionsFinder::hasObjectEdge(CSInterval gap) const
{
    return std::ranges::any_of(
        objectRows, [gap](CSInterval rows) { return hasRow(gap, rows.start) || hasRow(gap, rows.end); });
}

// No margin reaches over the gap, be it that of a band further away.
bool CSectionsFinder::isWideEnough(CSInterval gap) const
{
    const bool hasSeparator =
        std::ranges::any_of(separatorRows, [gap](CSInterval rows) { return Contains(gap, rows); });
    // Distances run from the band to the far end of the gap. With a gap from 100 to 130, a band
    // that ends at 90 may ask for 40 below it (130 - 90), and one that starts at 130 for less than
    // 30 above it.
    return std::ranges::all_of(bands, [&](const CBand& band) {
        const CSectionMargins& margins = hasSeparator ? band.MarginsWithSeparator : band.Margins;
        return band.Rows.end <= gap.start ? gap.end - band.Rows.end >= margins.Below
                                          : band.Rows.start - gap.start > margins.Above;
    });
}

CSInterval CSectionsFinder::narrowByObjects(CSInterval gap) const
{
    // Each object meets the gap as the earlier ones left it. The start is tested first: an object
    // at 120 to 150 cuts a gap of 100 to 200 to 100 to 120.
    for (const CSInterval rows : objectRows) {
        if (hasRow(gap, rows.start))
            gap.end = rows.start;
        else if (hasRow(gap, rows.end))
            gap.start = rows.end;
    }
    return gap;
}

}
