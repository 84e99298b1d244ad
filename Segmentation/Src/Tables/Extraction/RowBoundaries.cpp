/*
 * Looks for the place where the next row beside a table ends, going down or up from it.
 * FindRowBoundary asks three helpers in a fixed order: the edge of an inverted zone wins outright,
 * then a drawn line at a plausible distance, and a white gap only where it comes well before the
 * line. Each result is a horizontal split point as wide as the band. Nothing is kept between
 * calls, so the caller moves the band on from one row to the next.
 */
#include "Tables/Extraction/RowBoundaries.h"

#include "Tables/Extraction/TableSides.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

namespace {

using CSplitPointPtr = Vtl::CPtr<CSplitPoint>;

// The piece, with white on both sides where it doesn't reach the ends of the band.
CSplitPointPtr createBoundary(CSplitPointPiece piece, const CSRect& band)
{
    // A rule may stick out of the band; cut to it, the boundary is never wider than the table.
    piece.Rect = CSRect(std::max(piece.Rect.left, band.left), piece.Rect.top, std::min(piece.Rect.right, band.right),
        piece.Rect.bottom);
    const CSRect& rect = piece.Rect;
    CSplitPointPieces pieces(1, piece);
    if (band.left < rect.left)
        pieces.Add({{band.left, rect.top, rect.left, rect.bottom}, SPT_WhiteGap});
    if (rect.right < band.right)
        pieces.Add({{rect.right, rect.top, band.right, rect.bottom}, SPT_WhiteGap});
    return new CSplitPoint(/*isVertical*/ false, std::move(pieces));
}

// Takes the zone edge nearest to the table, in the chosen direction, and returns it as a boundary
// one pixel high; null if no zone has an edge that counts.
CSplitPointPtr findInvertedZoneEdge(const CTablesExtraction& extraction, const CSRect& band, bool isDown)
{
    const int tolerance = extraction.ToPixels(1);
    const int start = band.top + tolerance, end = band.bottom - tolerance;
    const CInvertedZone* nearest = nullptr;
    int nearestEdge = 0;
    for (const CInvertedZone* zone : CollectObjectsInRect(*extraction.GetContent().InvertedZones, band)) {
        const CSRect& rect = zone->GetRect();
        // A zone that covers the whole band has no edge in it to stop at, and one that ends within
        // the tolerance of the table's side lies behind that side. The overlap must be at least
        // half of the narrower of the two widths.
        const bool fillsBand = rect.top <= start && rect.bottom >= end;
        const bool isAtTable = isDown ? rect.bottom >= start : rect.top <= end;
        if (fillsBand || !isAtTable || 2 * GetHorzOverlap(rect, band) < std::min(rect.Width(), band.Width()))
            continue;
        // A zone that starts away from the table ends the row before it, so its near edge counts.
        // One that already touches the table holds the row itself, so its far edge counts.
        const int edge = (isDown ? rect.top > start : rect.bottom >= end) ? rect.top : rect.bottom;
        if (nearest == nullptr || (isDown ? edge < nearestEdge : edge > nearestEdge)) {
            nearest = zone;
            nearestEdge = edge;
        }
    }
    if (nearest == nullptr)
        return nullptr;
    const CSRect line(nearest->GetRect().left, nearestEdge - 1, nearest->GetRect().right, nearestEdge);
    const CSplitPointPtr boundary = createBoundary({line, SPT_GradientSeparator}, band);
    boundary->SetPosition(nearestEdge);
    return boundary;
}

// The nearest one of each kind, and of these the one that begins first.
CSeparatorVariant findNearestSeparator(const CPageContent& content, const CSRect& band, bool isDown)
{
    const auto isNearer = [&](int a, int b) { return isDown ? a < b : a > b; };
    CSeparatorVariant best;
    for (const CSeparatorKinds kind : {SK_Black, SK_Dotted, SK_Gradient}) {
        CSeparatorVariant nearest;
        for (const auto& separator : CollectSeparatorVariantsInRect(content, band, /*isVertical*/ false, kind)) {
            const CSRect& rect = separator.GetRect();
            // The line must lie wholly within the band's height and cover at least a quarter of
            // its width: 200 of 800 pixels are enough.
            if (Contains(GetRows(band), GetRows(rect)) && 4 * GetHorzOverlap(rect, band) >= band.Width() &&
                (nearest.IsEmpty() || isNearer(separator.GetCenterY(), nearest.GetCenterY())))
                nearest = separator;
        }
        // The comparison is strict, so with equal tops the kind that is tried first stays: black
        // before dotted before gradient.
        if (!nearest.IsEmpty() && (best.IsEmpty() || isNearer(nearest.GetTop(), best.GetTop())))
            best = nearest;
    }
    return best;
}

// The first white gap that is high enough, or what is left of one at the region's edge. The rows next to the table
// don't count: there the text may be close to it. Empty: there is none.
CSInterval findWhiteGap(const CTablesExtraction& extraction, const CSRect& band, int lineHeight, bool isDown)
{
    Vtl::CArray<int> profile = BuildCoverageProfile(extraction, band, /*isVertical*/ true);
    profile.SetSize(band.Height()); // without the place behind it
    const int size = profile.Size(), least = profile[HistogramFindMinimum(profile, 0, size)];
    const int maxLeast = std::max(2, band.Width() / 32);
    // If even the emptiest row has this much ink, there is no gap to find. For a band 960 wide the
    // bound is 30.
    if (least >= maxLeast)
        return {};
    // With a line height of 32, a width of 960 and an empty row somewhere, rows with up to 17
    // count as low, and more than 3 of them in succession are needed.
    const int maxInk = std::min(maxLeast, std::max(lineHeight / 2, least) + 1), maxLowRows = lineHeight / 16 + 1;

    if (!isDown)
        std::ranges::reverse(profile); // now the table is where the profile begins
    int start = lineHeight / 2, end = start;
    // A row with too much ink starts the run anew behind it. The loop stops as soon as the run is
    // long enough, so the gap is the beginning of the white and not all of it.
    for (; end < size && end - start <= maxLowRows; ++end) {
        if (profile[end] > maxInk)
            start = end + 1;
    }
    const bool reachesRegionEdge =
        isDown ? band.bottom == extraction.RegionRect.bottom : band.top == extraction.RegionRect.top;
    // Where the region ends the white may be cut off, so two low rows at the end of the band will
    // do.
    if (end - start <= maxLowRows && !(reachesRegionEdge && end - start >= 2))
        return {};
    return isDown ? CSInterval(band.top + start, band.top + end) : CSInterval(band.bottom - end, band.bottom - start);
}

}

Vtl::CPtr<CSplitPoint> FindRowBoundary(
    const CTablesExtraction& extraction, const CTableStructure& table, const CSRect& band, int rowHeight, TSide side)
{
    const int lineHeight = table.GetTextHeight();
    const bool isDown = side == S_Bottom;
    // A band lower than a line has no room for a row. This also keeps the profile in findWhiteGap
    // from being empty.
    if (band.IsEmpty() || band.Height() < lineHeight)
        return nullptr;
    if (const auto edge = findInvertedZoneEdge(extraction, band, isDown))
        return edge;

    const CSeparatorVariant separator = findNearestSeparator(extraction.GetContent(), band, isDown);
    const CSplitPointPtr ruled = separator.IsEmpty() ? nullptr : createBoundary(CreateSplitPointPiece(separator), band);
    if (ruled) {
        const int distance = isDown ? separator.GetTop() - band.top : band.bottom - separator.GetBottom();
        if (2 * distance < 3 * rowHeight && distance > lineHeight / 2)
            return ruled;
    }

    const CSInterval gap = findWhiteGap(extraction, band, lineHeight, isDown);
    if (gap.IsEmpty())
        return ruled;
    // Without a line any gap will do. Otherwise the gap must end at least a row height before the
    // line; a gap behind the line gives a negative lead and loses.
    const int lead = !ruled ? rowHeight : isDown ? separator.GetTop() - gap.end : gap.start - separator.GetBottom();
    if (lead < rowHeight)
        return ruled;
    return new CSplitPoint(/*isVertical*/ false, ReplaceAcross(band, false, gap.start, gap.end), SPT_WhiteGap);
}

}
