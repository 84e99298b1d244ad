/*
 * Turns the places where drawn lines of a head start or stop into white split points that run
 * across those lines. For each drawn piece that is a line start or an outstanding line, the white
 * before it is sought, and for an outstanding line also the white behind it. With horizontal lines
 * the gap between two texts is preferred, and findWhiteAtEnd is the fallback. Intervals are
 * measured along the lines, so the same steps serve vertical lines too.
 */
#include "TableHeaders/Vendrix/VendrixHeaderWhiteSplitPoints.h"

#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CRects = Vtl::CHashTable<CSRect, CRectHash>;

// Pieces are recognised again by their rects alone, so the rect must be the same in both searches.
CRects collectRects(const CSplitPointPieces& pieces)
{
    CRects rects;
    for (const CSplitPointPiece& piece : pieces)
        rects.Add(piece.Rect);
    return rects;
}

// The white at one end of a line, up to the text beside it, if that is nearer than the next line; else half a text
// height. Intervals lie along the line; a distance of 0 to the next line stands for none.
CSInterval findWhiteAtEnd(
    const CVendrixHeaderArea& area, const CPageContent& content, const CSRect& line, bool isBefore, int distanceToNext)
{
    const bool isVertical = area.HasVerticalLines();
    const int margin = area.TextHeight / 2;
    // Stops one pixel short of the next line. With a text height of 20, a distance of 31 gives a
    // depth of 30; a distance of 0 or 1 gives the full 60.
    const int depth = distanceToNext > 1 ? std::min(distanceToNext - 1, 3 * area.TextHeight) : 3 * area.TextHeight;
    const auto [start, end] = GetExtentAlong(line, isVertical);
    const CSInterval zone = isBefore ? CSInterval(start - depth, start) : CSInterval(end, end + depth);
    const CSRect zoneRect = MakeRect(zone, GetExtentAcross(line, isVertical), isVertical) & area.Rect;
    const CSInterval text =
        GetExtentAlong(GetBoundingRect(CollectObjectsInRect(*content.WordFragments, zoneRect)), isVertical);

    const CSInterval areaExtent = GetExtentAlong(area.Rect, isVertical);
    if (isBefore) {
        // With a line that starts at 100 and a margin of 10, no text gives 90-100 and text that
        // ends at 70 gives 70-100. Text that reaches past the start is cut to 99, which leaves one
        // pixel of white.
        const int limit = text.IsEmpty() ? start - margin : std::min<int>(text.end, start - 1);
        // Close to the area's border the margin can use up the white; tryAdd then drops the empty
        // interval.
        return {std::max(areaExtent.start + margin, limit), start};
    }
    const int limit = text.IsEmpty() ? end + margin : std::max<int>(text.start, end + 1);
    return {end, std::min(areaExtent.end - margin, limit)};
}

}

CSplitPoints CreateVendrixHeaderWhiteSplitPoints(const CVendrixHeaderArea& area, const CPageContent& content)
{
    const bool isVertical = area.HasVerticalLines();
    const CRects lineStarts = collectRects(FindVendrixHeaderLineStarts(area));
    const CRects outstandingLines = collectRects(FindVendrixOutstandingLines(area));
    CSplitPoints splitPoints;
    // Tells whether there was any white, so that the caller can fall back on another search.
    const auto tryAdd = [&](CSInterval white) {
        if (!white.IsEmpty())
            splitPoints.Add(new CSplitPoint(
                !isVertical, MakeRect(white, GetExtentAcross(area.Rect, isVertical), isVertical), SPT_WhiteGap));
        return !white.IsEmpty();
    };
    for (int index = 0; index < area.GetDrawnLines().Size(); ++index) {
        const CSplitPointPieces lines = GetDrawnPieces(*area.GetDrawnLines()[index]);
        // Gives 0 before the first piece and behind the last, which findWhiteAtEnd takes for no
        // neighbour.
        const auto getDistance = [&](int i) { // from the line before
            return 0 < i && i < lines.Size() ? GetGap(GetExtentAlong(lines[i - 1].Rect, isVertical),
                                                   GetExtentAlong(lines[i].Rect, isVertical))
                                             : 0;
        };
        for (int i = 0; i < lines.Size(); ++i) {
            const CSRect& line = lines[i].Rect;
            const bool isStart = lineStarts.Has(line);
            if (!isStart && !outstandingLines.Has(line))
                continue;
            const auto gap = isVertical ? std::nullopt : FindWhiteGapBeforeLineStart(area, lines[i], index);
            // The gap is kept half a text height away from the area's left edge. If nothing is
            // left of it, the white at the line's end is used instead.
            if (!gap || !tryAdd({std::max<int>(gap->start, area.Rect.left + area.TextHeight / 2), gap->end}))
                tryAdd(findWhiteAtEnd(area, content, line, /*isBefore*/ true, getDistance(i)));
            // A line that counts as a start gets white only before it, even if it is outstanding
            // as well.
            if (!isStart)
                tryAdd(findWhiteAtEnd(area, content, line, /*isBefore*/ false, getDistance(i + 1)));
        }
    }
    // Neither sorted nor merged: two lines that start at the same place give two split points.
    return splitPoints;
}

std::optional<CSInterval> FindWhiteGapBeforeLineStart(
    const CVendrixHeaderArea& area, const CSplitPointPiece& line, int index)
{
    const int left = line.Rect.left, textHeight = area.TextHeight;
    const CSplitPoints& rows = area.HorzSplitPoints;
    // The next split points above and below that are drawn there.
    const auto isDrawnBefore = [&](int i) {
        // Drawn there means more than one text height of rule within the two text heights before
        // the line's start.
        return CalculateSplitPointLengthInRange(*rows[i], SPT_Explicit, {left - 2 * textHeight, left}) > textHeight;
    };
    // The line's own split point is skipped, so the strip takes in the texts both above and below
    // it.
    int above = index - 1, below = index + 1;
    while (above >= 0 && !isDrawnBefore(above))
        --above;
    while (below < rows.Size() && !isDrawnBefore(below))
        ++below;
    if (above < 0 || below == rows.Size())
        return std::nullopt;

    const CSInterval strip(rows[above]->GetPosition(), rows[below]->GetPosition());
    CIntervals texts;
    for (const CLineFragment* text : CollectObjectsInHorzStrip(area.Texts, strip.start, strip.end)) {
        const int center = GetCenterY(text->GetRect());
        if (strip.start < center && center < strip.end && text->GetTextQuality() >= 614)
            texts.Add(GetColumns(text->GetRect()));
    }
    // Pieces of text less than about a text height apart become one column, so that spaces between
    // words are not taken for the gap.
    IntervalsSortAndUniteClose(texts, textHeight);
    const auto text =
        std::ranges::find_if(texts, [&](CSInterval interval) { return interval.start <= left && left < interval.end; });
    if (text == texts.end())
        return std::nullopt;
    // With texts at 10-80 and 120-200 and a line that starts at 130, the gap is 80-120. If the
    // text at 120 is the first, there is no end to measure from, and a text height of 20 gives
    // 110-120. At least one pixel is kept.
    const CSInterval gap(
        text == texts.begin() ? text->start - std::max(1, textHeight / 2) : std::prev(text)->end, text->start);

    // A vertical rule between the gap and the line's start, drawn along more than half of the
    // line's height, already parts the texts from the line.
    const bool isParted = std::ranges::any_of(area.VertSplitPoints, [&](const auto& splitPoint) {
        return gap.end <= splitPoint->GetPosition() && splitPoint->GetPosition() < left &&
               2 * CalculateSplitPointLengthInRange(*splitPoint, SPT_Explicit, GetRows(line.Rect)) > line.Rect.Height();
    });
    return isParted ? std::nullopt : std::optional(gap);
}

}
