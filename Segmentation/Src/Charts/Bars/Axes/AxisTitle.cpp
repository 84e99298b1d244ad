/*
 * Looks for the text that names a vertical value axis, first beside its scale and, if nothing is
 * found there, above it. The search beside builds vertical lines from words, picks the columns
 * next to the scale and then keeps those lines in them that stand level with it. The search above
 * climbs line by line from the axis and gives up when a rule cuts in, or when the place or the
 * number of rows doesn't suit. Both measure from the rectangle of the scale text, so the scale
 * must be found before.
 */
#include "Charts/Bars/Axes/AxisTitle.h"

#include "Charts/Bars/Axes/TextBands.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Text beside the scale

Vtl::CPtr<const CLineFragments> buildVerticalLines(const CAxisSearch& search, const CSRect& place)
{
    const CWords words =
        CollectObjectsInRect(*search.Area.GetContent().GetVertWordFragments(*Image::CreateRegion(place)), place);
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
}

// The surer it is text, the shorter it may be.
bool isVerticalText(const CLineFragment& line)
{
    constexpr CQuality minQuality(460);
    constexpr int maxElongation = 5;
    const CQuality quality = line.GetTextQuality();
    // Doubt shrinks as the quality rises from 512 to 1024, and the elongation asked for shrinks
    // with it, from 5 towards 1.
    const CQuality doubt(1024 - CalculateAscendingQuality(quality.Value(), 512, 1024).Value());
    return quality >= minQuality &&
           line.GetRect().Height() / line.GetRect().Width() >= InterpolateByQuality(1, maxElongation, doubt);
}

// Columns of text that follow each other closely, from the scale outwards, up to the first rule. Empty: there is none.
CSInterval findTitleColumn(
    const CAxisSearch& search, const CAxisHypothesis& axis, const CLines& lines, CSInterval titleRows)
{
    const int maxGap = (search.Area.IsSourceText() ? 1 : 2) * search.Area.TextHeight;
    CIntervals columns;
    for (const CLineFragment* line : lines)
        columns.Add(GetColumns(line->GetRect()));
    IntervalsSortAndUniteClose(columns, 0);
    // The sorted columns run from left to right, so for a scale on the left they are reversed to
    // lead outwards.
    if (IsStartSide(axis.Side))
        std::ranges::reverse(columns);

    CSInterval title, previous = GetColumns(axis.ScaleText.Rect);
    for (const CSInterval column : columns) {
        // The strip between two neighbours, whichever of them is on the left: with the previous
        // column at 150 to 190 and this one at 100 to 120 it is 120 to 150. If they overlap, the
        // strip is empty and no rule is looked for.
        const CSRect between =
            MakeRect({std::min(previous.end, column.end), std::max(previous.start, column.start)}, titleRows, false);
        // The distance is tested from the second column on. How far the first may stand from the
        // scale is bounded by the place where the lines were collected.
        if ((!title.IsEmpty() && GetGap(column, previous) > maxGap) ||
            (!between.IsEmpty() && HasSeparatorsInRect(search.Area.GetContent(), between, true, SK_Visible)))
            break;
        title = GetHull(title, column);
        previous = column;
    }
    return title;
}

CChartAxisText findTitleBeside(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    const int textHeight = search.Area.TextHeight;
    const CSRect& scale = axis.ScaleText.Rect;
    const bool isLeft = axis.Side == S_Left;
    // Four text heights outwards, above and below, and one into the scale, so that a title which
    // slightly overlaps the labels is found too. With a text height of 10 and a left scale that
    // starts at 100, columns 60 to 110 are searched.
    const CSRect place =
        CSRect(isLeft ? scale.left - 4 * textHeight : scale.right - textHeight, scale.top - 4 * textHeight,
            isLeft ? scale.left + textHeight : scale.right + 4 * textHeight, scale.bottom + 4 * textHeight) &
        search.Area.Rect;
    const Vtl::CPtr<const CLineFragments> allLines = buildVerticalLines(search, place);
    CLines lines = CollectObjectsInRect(*allLines, place);
    std::erase_if(lines, [&](const CLineFragment* line) {
        return !search.Area.Region->IntersectsRect(line->GetRect()) || !isVerticalText(*line);
    });
    const CSInterval column = findTitleColumn(search, axis, lines, GetRows(place));

    CChartAxisText title;
    if (column.IsEmpty())
        return title;
    // The strip is collected from all lines again, not from the filtered ones, so isVerticalText
    // must be repeated. The other conditions keep out what isn't level with the scale or a drawn
    // line, and what lies within the columns of the labels.
    for (const CLineFragment* line : CollectObjectsInVertStrip(*allLines, column.start, column.end)) {
        const CSRect& rect = line->GetRect();
        if (isVerticalText(*line) && Intersects(GetRows(rect), GetRows(scale)) &&
            (!axis.HasLine || Intersects(GetRows(rect), axis.Along)) &&
            !Contains(GetColumns(scale), GetColumns(rect)) && GetHorzOverlap(rect, scale) < textHeight)
            title.AddLine(line);
    }
    return title;
}

// Text above the axis

bool hasRuleBetween(const CAxisSearch& search, const CSRect& upper, const CSRect& lower)
{
    const CSRect between = MakeRect(GetColumns(upper | lower), {upper.bottom, lower.top}, false);
    // Lines of the same row leave no space between them, so no rule can part them.
    if (between.IsEmpty())
        return false;
    CIntervals rules;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(search.Area.GetContent(), between, false, SK_Visible))
        rules.Add(GetColumns(rule.GetRect()));
    // Pieces that nearly touch are joined first, so that a broken rule counts with its whole
    // length.
    IntervalsSortAndUniteClose(rules, search.Area.GetPixels(1));
    return std::ranges::any_of(rules, [&](CSInterval rule) { return rule.Length() > search.Area.GetPixels(7); });
}

// The lines of the lowest text above the axis, from the lowest up to the first wide gap.
CLines findLinesAbove(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& axisRect)
{
    constexpr CQuality minQuality(512);
    const int textHeight = search.Area.TextHeight;
    const CSRect outline = axisRect | axis.ScaleText.Rect;
    const CIntervals bands =
        FindTextBands(search, axis, CSRect(outline.left, outline.top - 10 * textHeight, outline.right, outline.top));
    if (bands.empty())
        return {};
    // The band that starts lowest is the nearest one. With a text height of 10 the search goes up
    // 100 pixels, but this band must end within 40 of the outline.
    const CSInterval band = std::ranges::max(bands, {}, &CSInterval::start);
    if (outline.top - band.end > 4 * textHeight)
        return {};
    CLines lines = CollectObjectsInRect(*search.Area.Lines, MakeRect(GetColumns(outline), band, false));
    std::erase_if(lines, [&](const CLineFragment* line) { return line->GetTextQuality() < minQuality; });
    // One inverted line rejects the whole band, not just itself.
    if (std::ranges::any_of(lines, &CLineFragment::IsInverted))
        return {};
    std::ranges::stable_sort(lines, std::greater(), [](const CLineFragment* line) { return line->GetRect().bottom; });
    for (int i = 1; i < lines.Size(); ++i) {
        // The limit is 1.8 times the height of the lowest line: if that is 20, a gap of 36 passes
        // and one of 37 cuts. Shortening the array also ends the loop.
        if (10 * GetVertGap(lines[i - 1]->GetRect(), lines[i]->GetRect()) > 18 * lines[0]->GetRect().Height())
            lines.resize(i);
    }
    return lines;
}

bool isTitlePlace(const CAxisSearch& search, const CAxisHypothesis& axis, const CSRect& axisRect, const CSRect& title)
{
    // Titles begin about where the scale does, and may run on above the chart.
    const int textHeight = search.Area.TextHeight;
    const CSRect& scale = axis.ScaleText.Rect;
    const bool isLeft = axis.Side == S_Left;
    // Both distances are signed: a title that stays short of the edge gives a negative one, which
    // passes.
    const int outwards = isLeft ? scale.left - title.left : title.right - scale.right;
    const int inwards = isLeft ? title.right - axisRect.right : axisRect.left - title.left;
    if (outwards >= 4 * textHeight || inwards >= 18 * textHeight)
        return false;
    const CSRect& frame = search.Chart.GetFrame().Box.Rect;
    // With a frame, a title is refused if it juts out by a text height or more at both ends; one
    // end that keeps the limit is enough.
    return !search.Chart.HasFrame() || frame.left - title.left < textHeight || title.right - frame.right < textHeight;
}

CChartAxisText findTitleAbove(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    constexpr int maxRows = 3;
    const CSRect& scale = axis.ScaleText.Rect;
    const CSRect axisRect = axis.HasLine ? axis.GetRect() : MakeRect(GetRows(scale), axis.Across, true);
    const CLines lines = findLinesAbove(search, axis, axisRect);
    const bool useKernels = search.Area.IsSourceText();
    CChartAxisText title;
    if (lines.empty() || !isTitlePlace(search, axis, axisRect, GetBoundingRect(lines)) ||
        GetTextRows(search, lines, useKernels).Size() > maxRows)
        return title;
    // The lines come sorted from the lowest up, so each is compared with the one before it, and
    // the first with the scale. A single rule drops the whole title, not just the lines above the
    // rule.
    CSRect below = scale;
    for (const CLineFragment* line : lines) {
        const CSRect rect = useKernels ? line->CalculateRoughKernelRect() : line->GetRect();
        if (hasRuleBetween(search, rect, below))
            return {};
        below = rect;
    }
    // Reversed, so that the title is put together from the top down.
    for (int i = lines.Size() - 1; i >= 0; --i)
        title.AddLine(lines[i]);
    return title;
}

}

CChartAxisText FindAxisTitle(const CAxisSearch& search, const CAxisHypothesis& axis)
{
    if (!axis.IsValueAxis || !axis.IsVertical())
        return {};
    const CChartAxisText title = findTitleBeside(search, axis);
    return title.Rect.IsEmpty() ? findTitleAbove(search, axis) : title;
}

}
