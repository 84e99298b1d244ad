/*
 * Rates how likely a candidate is a graphic chart, and how much a word fragment looks like a
 * drawing rather than text. RateGraphicChart multiplies a given quality by one factor for each
 * thing that may speak against the chart, such as its size, text, axes or what its border cuts. A
 * factor that finds nothing, or can't judge yet, returns the best quality and so changes nothing.
 * This lets a chart be rated while it is still growing and again once it is completed. The factors
 * only read the chart and the area and don't depend on each other. The two fragment measures stand
 * apart from them and rest on thin strokes and few strokes in a column.
 */
#include "Charts/Graphic/GraphicChartQuality.h"

#include "Charts/ChartQuality.h"
#include "Charts/ThinStrokes.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Sort.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

int getLongerSide(const CSRect& rect)
{
    return std::max(rect.Width(), rect.Height());
}
int getShorterSide(const CSRect& rect)
{
    return std::min(rect.Width(), rect.Height());
}

// The width that the line has without the marks and drawings at its ends.
int getTextWidth(const CLineFragment& line)
{
    const auto isText = [](const auto& word) { return word->TextQuality >= word->PunctuationQuality; };
    // Works on a copy, as words are sorted and removed here. If no word is text, none is left.
    auto words = line.GetWordFragments();
    Vtl::QuickSort(words, ByLeft);
    words.erase(words.begin(), std::ranges::find_if(words, isText));
    // A second sort is needed because the word that begins last need not be the one that ends
    // last.
    Vtl::QuickSort(words, [](const auto& a, const auto& b) { return ByRight(b, a); });
    words.erase(words.begin(), std::ranges::find_if(words, isText));
    return GetBoundingRect(words).Width();
}

// How well one of the lines is a label beside a sample of a curve: good text, longer than high.
CQuality calculateLabelQuality(const CLines& lines)
{
    CQuality best = CQuality::WorstQuality;
    for (const CLineFragment* line : lines) {
        // A line as wide as high is worth nothing, one 5/2 times as wide counts fully. Width 70
        // and height 40 give 7/4, which is half way.
        const Vtl::rational proportions(getTextWidth(*line), line->GetRect().Height());
        best = std::max(best, line->GetTextQuality() * CalculateAscendingQuality(proportions, 1, {5, 2}));
    }
    return best;
}

// What speaks against a chart, each as a factor. Those that ask for texts wait until the chart is completed.
class CGraphicChartRating {
public:
    CGraphicChartRating(const CGraphicChart& chart, const CChartsArea& area)
        : chart(chart), rect(chart.GetRect()), area(area), content(area.GetContent())
    {
    }

    // The product makes this a hard condition: at a resolution of 300, a shorter side of 150 or
    // less spoils the whole rating, 225 halves it and 300 leaves it as it is.
    CQuality RateSize() const
    {
        return CalculateAscendingQuality(getShorterSide(rect), area.GetResolution() / 2, area.GetResolution());
    }

    // A chart has little text besides that of its axes.
    CQuality RateTextArea() const
    {
        // With source text the texts are judged even before the chart is completed.
        if (!area.IsSourceText() && !chart.IsCompleted())
            return CQuality::BestQuality;
        Vtl::CArray<CSRect> lines;
        for (const auto& block : chart.GetTextBlocks()) {
            // A block counts as a label only if it lies wholly in the strip of one axis. One that
            // sticks out is counted with all its lines.
            const auto isAlong = [&](TSide side) { return Contains(chart.GetAxes()[side].Rect, block->GetRect()); };
            if (std::ranges::none_of(AllSides, isAlong)) {
                for (const auto& line : block->GetLines())
                    lines.Add(line->GetRect());
            }
        }
        // For a chart of 1000 by 1000 and a height of 20, max is 200000 and the ramp begins at
        // 51200, so 125600 pixels of text give half. In small charts the bound max / 2 keeps the
        // beginning below the end.
        const long long height = std::max(area.GetPixels(8), area.TextHeight), max = GetArea(rect) / 5;
        // The lines are joined to one region first, so that overlapping ones aren't counted twice.
        return CalculateDescendingQuality(
            CreateRegionFromSRects(lines)->GetArea(), std::min(128 * height * height, max / 2), max);
    }

    CQuality RateAxes() const
    {
        const CChartAxes& axes = chart.GetAxes();
        if (!axes.HasAnyAxis())
            return CQuality(896);
        // Both faults together give about 900 of 1024, still a little more than the 896 of a chart
        // with no axis.
        const CQuality lack(960);
        CQuality quality = CQuality::BestQuality;
        if (!axes.HasVertAxis() || !axes.HasHorzAxis())
            quality = quality * lack;
        if (std::ranges::any_of(AllSides, [&](TSide side) { return isAxisContinued(side); }))
            quality = quality * lack;
        return quality;
    }

    // Something must reach over a good part of the chart in each direction.
    CQuality RateElementSizes() const
    {
        // Width and height may come from different objects: one long horizontal rule and one long
        // vertical rule are enough. In a chart 600 wide, 100 is worth nothing, 110 half and 120
        // everything.
        int width = 0, height = 0;
        forEachObject([&](const CSRect& object) {
            width = std::max(width, object.Width());
            height = std::max(height, object.Height());
        });
        return CalculateAscendingQuality(width, rect.Width() / 6, rect.Width() / 5) *
               CalculateAscendingQuality(height, rect.Height() / 6, rect.Height() / 5);
    }

    // Text that stands apart from anything drawn. Its lines count, not the rectangle around them: the dashes of a curve
    // are easily taken for words, and spread over half the chart.
    CQuality RateFreeText() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        // The margin has two uses: it is the distance within which a drawing counts as near, and
        // twice as much is roughly the thickness a block may have. With a margin of 40, a block
        // more than 80 thick is free text even right beside a curve.
        const int margin = std::min(2 * area.TextHeight, area.GetPixels(20));
        long long freeArea = 0;
        for (const auto& block : chart.GetTextBlocks()) {
            if (getShorterSide(block->GetRect()) > 4 * (margin / 2) ||
                !hasDrawingNear(Inflated(block->GetRect(), margin, margin), margin / 2))
                freeArea += SumRectAreas(block->GetLines());
        }
        // Measured in squares of the text height, which makes it independent of the resolution. At
        // a height of 20, 60000 pixels are 150 squares and give half.
        return CalculateDescendingQuality(freeArea / area.TextHeight / area.TextHeight, 100LL, 200LL);
    }

    // The border must not cut through dark fields.
    CQuality RateInvertedZones() const
    {
        const bool isCut =
            std::ranges::any_of(CollectObjectsInRect(*content.InvertedZones, rect), [&](const auto* zone) {
                // A zone that sticks out is accepted if more than two thirds of it lie inside. Of
                // 900 pixels, 600 inside mean a cut, 601 don't. Nothing inside is no cut either,
                // as the rectangles may meet where the zone itself doesn't reach.
                const long long inside = GetAreaInRect(*zone, rect);
                return !Contains(rect, zone->GetRect()) && inside > 0 && 3 * inside <= 2 * zone->GetRegion()->GetArea();
            });
        return isCut ? CQuality(819) : CQuality::BestQuality;
    }

    // In a frame of rules there must be more than text.
    CQuality RateFramedContent() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        // The frame is what the chart's own rules span together. Without rules it is empty, and
        // there is nothing to judge.
        const CSRect frame = GetBoundingRect(chart.GetObjects<CBlackSeparator>());
        if (frame.IsEmpty() || countFrameSides(frame) < 3)
            return CQuality::BestQuality;
        Vtl::CArray<CSRect> blocks;
        for (const auto& block : chart.GetTextBlocks())
            if (Contains(frame, block->GetRect()))
                blocks.Add(block->GetRect());
        const CRegionPtr text = CreateRegionFromSRects(blocks);
        long long drawnArea = 0;
        // Fragments that the text blocks cover are their words. The rest counts as drawn with the
        // full rectangles, and at a text height of 20 it must come to 2000 pixels.
        for (const CWordFragment* fragment : chart.GetObjects<CWordFragment>())
            if (!RegionContains(*text, *fragment))
                drawnArea += GetArea(fragment->GetRect());
        return drawnArea >= 5LL * area.TextHeight * area.TextHeight ? CQuality::BestQuality : CQuality(819);
    }

    // The border must not cut through large drawings either.
    CQuality RateCrossingFragments() const
    {
        // Only fragments at least as large as the resolution in both directions matter. Smaller
        // ones may stick out without harm.
        const auto isCut = [&](const CWordFragment* fragment) {
            return fragment->RasterInfo && getShorterSide(fragment->GetRect()) >= area.GetResolution() &&
                   !Contains(rect, fragment->GetRect()) && Intersects(*fragment, rect);
        };
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, rect), isCut) ? CQuality(512)
                                                                                              : CQuality::BestQuality;
    }

    // Short rules with text beside them may be samples of the curves. Many of them are rather fields of a form, or a
    // diagram of another kind, if something is drawn across one.
    CQuality RateLegend() const
    {
        // Lines may be null, and collectLabels dereferences them, so this check has to come first.
        if (area.Lines == nullptr || area.IsSourceText() || chart.GetAxes()[S_Left].IsPresent())
            return CQuality::BestQuality;
        const int height = area.TextHeight;
        int goodLabels = 0;
        bool isCrossed = false;
        for (const CBlackSeparator* rule : chart.GetObjects<CBlackSeparator>()) {
            // At a text height of 20, only horizontal rules from 80 to 400 long are looked at.
            const int length = getLongerSide(rule->GetRect());
            if (rule->IsVertical || length < 4 * height || length > 20 * height)
                continue;
            const CLines labels = collectLabels(*rule);
            if (labels.empty())
                continue;
            // Counts rules, not lines: however many labels a rule has, the best one decides and
            // adds one at most.
            goodLabels += calculateLabelQuality(labels) >= CQuality(512);
            isCrossed = isCrossed || isRuleCrossed(rule->GetRect());
        }
        // Without a crossed rule the number of labels doesn't matter. With one, 6 are still fine,
        // 11 give half and 16 rule the chart out.
        return isCrossed ? CalculateDescendingQuality(goodLabels, 6, 16) : CQuality::BestQuality;
    }

    // Pictures of the source document that text covers are the ground of a page, not a chart, unless they fill it.
    CQuality RateXPictures() const
    {
        if (area.Page->GetLanguageInfo()->TextType != Corvaine::TT_Image || !area.Page->IsSourceImageSynthetic())
            return CQuality::BestQuality;
        long long notText = 0, covered = 0;
        for (const CWordFragment* fragment : chart.GetObjects<CWordFragment>()) {
            // Each fragment counts by its area, weighed with the inverse of its text quality: 1000
            // pixels at an inverse of 256 count as 250.
            const long long share =
                Vtl::RoundDiv(GetArea(fragment->GetRect()) * (!fragment->TextQuality).Value(), 1024);
            notText += share;
            if (fragment->IsXPicture() && isCoveredByText(*fragment))
                covered += share;
        }
        // Otherwise both bounds of the first ramp below would be 0.
        if (notText == 0)
            return CQuality::BestQuality;
        // Either ramp may save the chart. With a rectangle of 1000 and 900 covered out of 900, the
        // first gives nothing, but the second is half way from 800 to 1000.
        return CalculateDescendingQuality(covered, notText / 2, notText) |
               CalculateAscendingQuality(covered, 8 * GetArea(rect) / 10, GetArea(rect));
    }

private:
    template<class TVisitor>
    void forEachObject(const TVisitor& visit) const
    {
        for (const auto* rule : chart.GetObjects<CBlackSeparator>())
            visit(rule->GetRect());
        for (const auto* rule : chart.GetObjects<CDottedSeparator>())
            visit(rule->GetRect());
        for (const auto* fragment : chart.GetObjects<CWordFragment>())
            visit(fragment->GetRect());
    }

    // Whether a rule across an end of the axis goes on beyond the axis that should begin there.
    bool isAxisContinued(TSide side) const
    {
        const CChartAxis& axis = chart.GetAxes()[side];
        if (!axis.IsPresent())
            return false;
        const bool isVertical = axis.IsVertical;
        const CSInterval along = GetExtentAlong(axis.Rect, isVertical), across = GetExtentAcross(axis.Rect, isVertical);
        const int thickness = across.Length();
        // The ends of an axis lie at the two neighbouring sides. If there is no axis on such a
        // side, a rule there continues nothing and is ignored.
        return std::ranges::any_of(std::array{GetPreviousSide(side), GetNextSide(side)}, [&](TSide endSide) {
            const CChartAxis& neighbour = chart.GetAxes()[endSide];
            const int end = IsStartSide(endSide) ? along.start : along.end;
            // A cut of no length through the end of the axis, widened by about the thickness of
            // the axis, so that rules that don't meet it exactly are found, too.
            const CSRect place =
                InflatedAlong(MakeRect({end, end}, across, isVertical), isVertical, thickness + 1, thickness);
            return neighbour.IsPresent() &&
                   std::ranges::any_of(CollectObjectsInRect(*content.BlackSeparators[!isVertical], place),
                       [&](const auto* rule) { return !Contains(neighbour.Rect, rule->GetRect()); });
        });
    }

    bool hasDrawingNear(const CSRect& place, int minFragmentLength) const
    {
        const auto isThere = [&](const auto* object) { return Intersects(object->GetRect(), place); };
        return std::ranges::any_of(chart.GetObjects<CBlackSeparator>(), isThere) ||
               std::ranges::any_of(chart.GetObjects<CDottedSeparator>(), isThere) ||
               std::ranges::any_of(chart.GetObjects<CWordFragment>(), [&](const CWordFragment* fragment) {
                   // Rules count at any length, fragments only from the given length on, so that
                   // specks and small marks don't tie a text to the chart.
                   return getLongerSide(fragment->GetRect()) >= minFragmentLength && isThere(fragment);
               });
    }

    int countFrameSides(const CSRect& frame) const
    {
        // The bound of a third of the shorter side keeps the margins narrow in small charts.
        const int margin = std::min(getShorterSide(rect) / 3, area.TextHeight / 2);
        bool hasStart[2] = {}, hasEnd[2] = {}; // top and bottom, left and right
        for (const CBlackSeparator* rule : chart.GetObjects<CBlackSeparator>()) {
            const bool isVertical = rule->IsVertical;
            const CSInterval sides = GetExtentAcross(frame, isVertical),
                             across = GetExtentAcross(rule->GetRect(), isVertical);
            // Only the place across the rule is compared, so the pieces of a broken side count
            // once. In a frame from 0 to 300 with a margin of 10, a vertical rule from 4 to 8
            // marks the left side, one from 292 to 296 the right, and one in the middle none.
            if (across.end <= sides.start + margin)
                hasStart[isVertical] = true;
            else if (across.start >= sides.end - margin)
                hasEnd[isVertical] = true;
        }
        return hasStart[0] + hasStart[1] + hasEnd[0] + hasEnd[1];
    }

    // The lines that the rule would underline if it weren't a part of the chart.
    CLines collectLabels(const CBlackSeparator& rule) const
    {
        const int height = area.TextHeight;
        const CUnderlineExpert expert(content);
        CLines lines = CollectObjectsInRect(*area.Lines, Inflated(rule.GetRect(), 4 * height, height));
        std::erase_if(lines, [&](const CLineFragment* line) {
            return line->GetRect().Height() > 4 * height || !expert.IsUnderline(&rule, CTextRectInfo(*line));
        });
        return lines;
    }

    bool isRuleCrossed(const CSRect& rule) const
    {
        const int height = area.TextHeight;
        const int left = rule.left + height / 2;
        // Half a text height is left out at each end, so that what merely touches an end doesn't
        // cross the rule: at a height of 20, one from 100 to 300 is searched from 110 to 290. The
        // maximum keeps the width from becoming negative.
        const CSRect place(left, rule.top - height, std::max(left, rule.right - height / 2), rule.bottom + height);
        return std::ranges::any_of(chart.GetObjects<CWordFragment>(), [&](const CWordFragment* fragment) {
            return getLongerSide(fragment->GetRect()) >= 2 * height &&
                   CGraphicChart::IsSparseWordFragment(*fragment, height) && Intersects(*fragment, place);
        });
    }

    bool isCoveredByText(const CWordFragment& picture) const
    {
        const auto others = CollectObjectsInRect(*content.WordFragments, picture.GetRect());
        // If another picture of the source overlaps this one, it doesn't count as covered,
        // whatever text lies there.
        return std::ranges::none_of(others, [&](auto* other) { return other != &picture && other->IsXPicture(); }) &&
               std::ranges::any_of(others, [](auto* other) { return other->TextQuality > CQuality(819); });
    }

    const CGraphicChart& chart;
    // Refers to the chart's own rectangle, so the chart must outlive the rating.
    const CSRect& rect;
    const CChartsArea& area;
    const CPageContent& content;
};

}

CQuality CalculateDrawnStrokesQuality(const CWordFragment& fragment, int limit)
{
    const CQuality quality = CalculateThinStrokesQuality(fragment, limit);
    // From here on RasterInfo is dereferenced, so each fragment that gets past this point must
    // have it.
    if (quality == CQuality::WorstQuality)
        return quality;
    // The average number of strokes that a column crosses. Up to 2 is typical of a curve, 8 rules
    // it out: 500 runs in 100 columns are 5 and give half.
    const Vtl::rational strokesInColumn(fragment.RasterInfo->VertRuns, fragment.GetRect().Width());
    return quality * CalculateDescendingQuality(strokesInColumn, 2, 8);
}

CQuality CalculateDrawingQuality(const CWordFragment& fragment, const CGraphicChart& chart, const CChartsArea& area)
{
    // The chart's own text height goes first, and -1 means that it has none yet.
    const int textHeight = chart.GetTextHeight() != -1 ? chart.GetTextHeight() : area.TextHeight;
    const CQuality size = CalculateAscendingQuality(getLongerSide(fragment.GetRect()), textHeight, 2 * textHeight);
    // For source text the size alone decides, with a small deduction for pictures. Strokes aren't
    // examined.
    if (area.IsSourceText())
        return fragment.IsXPicture() ? size * CQuality(819) : size;
    // A photograph has few strokes, too, but isn't white in between.
    if (getShorterSide(fragment.GetRect()) >= area.GetResolution() && fragment.RasterInfo &&
        5LL * fragment.RasterInfo->BlackPixels > 2 * GetArea(fragment.GetRect()))
        return CQuality::WorstQuality;
    const int unit = area.GetPixels(8);
    // Larger fragments may have thicker strokes, within bounds. With a unit of 24 and a text
    // height of 20, a shorter side of 80 gives 48, while 20 gives 12 and is raised to 16, and 200
    // gives 120 and is cut to 72.
    const int limit = getShorterSide(fragment.GetRect()) * unit / (2 * textHeight);
    return size * CalculateDrawnStrokesQuality(fragment, std::max(2 * unit / 3, std::min(3 * unit, limit)));
}

CQuality RateGraphicChart(const CGraphicChart& chart, const CChartsArea& area, CQuality quality)
{
    using CRating = CGraphicChartRating;
    // A new factor must be a const method without parameters that returns a CQuality, and takes
    // effect only when it is listed here. The temporary rating lives until the product is done.
    return MultiplyByFactors(quality, CRating(chart, area),
        {&CRating::RateSize, &CRating::RateTextArea, &CRating::RateAxes, &CRating::RateElementSizes,
            &CRating::RateFreeText, &CRating::RateInvertedZones, &CRating::RateFramedContent,
            &CRating::RateCrossingFragments, &CRating::RateLegend, &CRating::RateXPictures});
}

}
