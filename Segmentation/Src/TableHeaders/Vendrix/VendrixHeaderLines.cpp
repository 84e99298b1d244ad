/*
 * Finds drawn lines that start inside a table and derives from them the boundary at which its
 * header ends. FindVendrixHeaderLineStarts collects the starts, lets them vote for an end and
 * drops those that lie away from it; FindVendrixHeaderEnd then counts these together with the
 * outstanding lines. Top and left share the code, with lengths taken along the lines and
 * thicknesses across them. The boundaries must be ordered by position, since the first match is
 * taken as the nearest.
 */
#include "TableHeaders/Vendrix/VendrixHeaderLines.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CSplitPointPieces GetDrawnPieces(const CSplitPoint& splitPoint)
{
    CSplitPointPieces pieces = splitPoint.GetPieces();
    std::erase_if(pieces, [](const CSplitPointPiece& piece) { return !piece.Type.HasAny(SPT_Drawn); });
    return pieces;
}

static CSInterval widen(CSInterval interval, int margin)
{
    return {interval.start - margin, interval.end + margin};
}

// Whether something long that is no text, such as a row of dots, leads to the line: then it doesn't start there.
static bool hasNoiseBefore(const CVendrixHeaderArea& area, const CSRect& line)
{
    // The strip is at least one pixel wide, even where half the text height rounds down to
    // nothing.
    const CSRect strip(line.left - std::max(1, area.TextHeight / 2), line.top, line.left, line.bottom);
    return std::ranges::any_of(CollectObjectsInRect(area.Texts, strip), [](const CLineFragment* text) {
        return text->GetRect().Width() >= 5 * text->GetRect().Height() && text->GetTextQuality() < 102;
    });
}

static bool startsInside(const CVendrixHeaderArea& area, const CSplitPoint& splitPoint, const CSplitPointPiece& line)
{
    const bool isVertical = area.HasVerticalLines();
    const int textHeight = area.TextHeight;
    const CSInterval extent = GetExtentAlong(line.Rect, isVertical), areaExtent = GetExtentAlong(area.Rect, isVertical);
    // A start too close to the edge is taken for a line that begins with the table. With a text
    // height of 10 the distance must be at least 10 pixels at the top and 18 at the left. A line
    // that is also drawn just before this piece doesn't start here either.
    if (extent.start - areaExtent.start < (isVertical ? textHeight : 9 * textHeight / 5) ||
        extent.start > areaExtent.end ||
        splitPoint.CoversInterval(extent.start - textHeight, extent.start, 0, SPT_Drawn) ||
        (!isVertical && hasNoiseBefore(area, line.Rect)))
        return false;

    // The first boundary that is drawn where the line is must be one that the line leads to, not one that it hangs
    // from.
    const CSInterval around = widen(GetExtentAcross(line.Rect, isVertical), textHeight);
    for (int i = 0; i < area.GetBoundaries().Size(); ++i) {
        const CSplitPoint& boundary = *area.GetBoundaries()[i];
        const CSInterval thickness = boundary.GetExtentAcross();
        if (!Intersects(extent, widen(thickness, textHeight / 3)) ||
            CalculateSplitPointLengthInRange(boundary, SPT_Drawn, around) <= 2 * around.Length() / 3)
            continue;
        // The boundary lies at the start of the line, so the line hangs from it. Going on to the
        // next one would accept ordinary columns below a rule.
        if (boundary.GetPosition() < extent.start + textHeight / 2)
            return false;
        if (!isVertical && Intersects(GetRows(line.Rect), GetRows(boundary.GetRect())))
            return true;
        // A vertical line must cross the boundary and reach half a text height beyond it on both
        // sides; one that merely ends there is passed over. At index 0 no boundary is left above
        // that could part two levels.
        if (isVertical && Contains(extent, widen(thickness, textHeight / 2)))
            return i > 0;
    }
    return false;
}

CSplitPointPieces FindVendrixHeaderLineStarts(const CVendrixHeaderArea& area)
{
    const bool isVertical = area.HasVerticalLines();
    CSplitPointPieces lineStarts;
    for (const auto& splitPoint : area.GetDrawnLines()) {
        const CSplitPointPieces lines = GetDrawnPieces(*splitPoint);
        for (int i = 0; i < lines.Size(); ++i) {
            // A small break doesn't make a new line: with a text height of 10, a gap of 4 pixels
            // goes on and one of 5 may be a start. This relies on the pieces being in order along
            // the line.
            const bool goesOn = i > 0 && GetGap(GetExtentAlong(lines[i - 1].Rect, isVertical),
                                             GetExtentAlong(lines[i].Rect, isVertical)) < area.TextHeight / 2;
            if (!goesOn && startsInside(area, *splitPoint, lines[i]))
                lineStarts.Add(lines[i]);
        }
    }
    // Others are the body's.
    if (const int end = FindVendrixHeaderEnd(area, lineStarts, {}); end != -1) {
        const CSRect& boundary = area.GetBoundaries()[end]->GetRect();
        std::erase_if(lineStarts, [&](const CSplitPointPiece& line) {
            return !Intersects(Inflated(line.Rect, area.TextHeight, area.TextHeight), boundary);
        });
    }
    return lineStarts;
}

// The line must hang free: inside the area, at least a text height below its top, with nothing
// drawn for three quarters of a text height above and below.
static bool isOutstanding(const CVendrixHeaderArea& area, const CSplitPoint& splitPoint, const CSplitPointPiece& line)
{
    const int textHeight = area.TextHeight, margin = 3 * textHeight / 4;
    const CSInterval rows = GetRows(line.Rect);
    if (!Contains(GetRows(area.Rect), rows) || rows.start - area.Rect.top < textHeight ||
        splitPoint.CoversInterval(rows.start - margin, rows.start, 0, SPT_Drawn) ||
        splitPoint.CoversInterval(rows.end, rows.end + margin, 0, SPT_Drawn))
        return false;
    const CSInterval around = widen(GetColumns(line.Rect), textHeight);
    return std::ranges::none_of(area.HorzSplitPoints, [&](const auto& boundary) {
        return Intersects(rows, widen(boundary->GetExtentAcross(), textHeight / 3)) &&
               CalculateSplitPointLengthInRange(*boundary, SPT_Drawn, around) > 4 * around.Length() / 10;
    });
}

CSplitPointPieces FindVendrixOutstandingLines(const CVendrixHeaderArea& area)
{
    CSplitPointPieces outstanding;
    if (!area.HasVerticalLines())
        return outstanding;
    for (const auto& splitPoint : area.VertSplitPoints) {
        for (const CSplitPointPiece& line : GetDrawnPieces(*splitPoint)) {
            if (isOutstanding(area, *splitPoint, line))
                outstanding.Add(line);
        }
    }
    return outstanding;
}

int FindVendrixHeaderEnd(
    const CVendrixHeaderArea& area, const CSplitPointPieces& lineStarts, const CSplitPointPieces& outstandingLines)
{
    const bool isVertical = area.HasVerticalLines();
    const CSplitPoints& boundaries = area.GetBoundaries();
    Vtl::CArray<int> votes(boundaries.Size());
    // Gives one vote to the first boundary behind the position that covers the whole thickness of
    // the line. A line without such a boundary has no vote.
    const auto voteForNext = [&](const CSplitPointPiece& line, int position) {
        const CSInterval across = GetExtentAcross(line.Rect, isVertical);
        const auto next = std::ranges::find_if(boundaries, [&](const auto& boundary) {
            return boundary->GetPosition() > position &&
                   boundary->CoversInterval(across.start, across.end, 0, SPT_Explicit);
        });
        if (next != boundaries.end())
            ++votes[static_cast<int>(next - boundaries.begin())];
    };
    // A line that starts inside runs up to its boundary or through it, so the search begins at its
    // start. An outstanding line ends before the boundary, so its search begins at its end.
    for (const CSplitPointPiece& line : lineStarts)
        voteForNext(line, GetExtentAlong(line.Rect, isVertical).start);
    for (const CSplitPointPiece& line : outstandingLines)
        voteForNext(line, GetExtentAlong(line.Rect, isVertical).end);
    const auto most = std::ranges::max_element(votes);
    // On a tie the first boundary wins, the one nearest to the top or left: votes of 0, 2, 2 give
    // index 1. The test for the end comes first, because without boundaries there is no element to
    // read.
    return most == votes.end() || *most == 0 ? -1 : static_cast<int>(most - votes.begin());
}

}
