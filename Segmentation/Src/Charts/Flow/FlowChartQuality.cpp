/*
 * Lowers the quality of a supposed flow chart by a row of factors, one for each kind of evidence
 * against it. RateFlowChart sets up a rating over the chart and its area and multiplies the given
 * quality by what the methods return. Qualities run up to 1024, and a factor that doesn't apply
 * returns the best one, which changes nothing; several do so until the chart is completed. Where
 * qualities are combined, * asks for both sides, | is content with either, and ! turns good into
 * bad.
 */
#include "Charts/Flow/FlowChartQuality.h"

#include "Charts/ChartQuality.h"
#include "Charts/Flow/LineEnds.h"
#include "Charts/Flow/RoundedRamps.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CElement = CFlowChartElement;

// What speaks against a flow chart, each as a factor. The shapes have their texts and rules only when the chart is
// completed.
class CFlowChartRating {
public:
    // Keeps only references, so the chart and the area must outlive the rating.
    CFlowChartRating(const CFlowChart& chart, const CChartsArea& area)
        : chart(chart), area(area), content(area.GetContent()), elements(chart.GetElements())
    {
    }

    // One or two shapes cost the chart some quality, three or more nothing.
    CQuality RateCount() const { return CalculateRoundedRise(elements.Size(), 0, 3); }

    // Words across the border of a shape, and texts much larger than the shape that they would belong to.
    CQuality RateTextsAcrossBorders() const
    {
        return multiply(elements, [&](const CElement& element) { return rateTextAcrossBorder(element); });
    }

    CQuality RatePairs() const
    {
        CQuality quality = CQuality::BestQuality;
        for (int i = 0; i < elements.Size(); ++i) {
            // Takes each pair once. No factor can raise the worst quality again, so the remaining
            // pairs are skipped when it is reached.
            for (int j = i + 1; j < elements.Size() && quality > CQuality::WorstQuality; ++j)
                quality = quality * ratePair(*elements[i], *elements[j]);
        }
        return quality;
    }

    // The shapes neither vanish in the chart nor fill it.
    CQuality RateFilling() const
    {
        Vtl::CArray<CSRect> rects;
        for (const auto& element : elements)
            rects.Add(element->GetRect());
        // The area of the united region is used because shapes may lie in one another: a sum of
        // their areas would count the inner ones twice.
        const long long filled = CreateRegionFromSRects(rects)->GetArea(), all = getChartArea();
        // In a chart of 32000 pixels the shapes should cover at least 1001, and the quality falls
        // from 24000 on. The added 1 keeps the first range from being empty in a tiny chart.
        return CalculateRoundedRise(filled, 0, all / 32 + 1) * CalculateRoundedFall(filled, 3 * all / 4, all + 1);
    }

    CQuality RateLineEnds() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        // The ends are taken in the middle of the line's thickness, at the two short edges of its
        // rectangle.
        const auto rateLine = [&](const CSeparator& line) {
            const CSRect& rect = line.GetRect();
            const int x = GetCenterX(rect), y = GetCenterY(rect);
            const CQuality quality =
                line.IsVertical
                    ? CalculateLineEndsQuality(chart, area.GetResolution(), {x, rect.top}, {x, rect.bottom})
                    : CalculateLineEndsQuality(chart, area.GetResolution(), {rect.left, y}, {rect.right, y});
            // A line with bad ends is forgiven as far as it is small in the chart. For good ends
            // there is nothing to forgive, so the smallness isn't calculated.
            return quality == CQuality::BestQuality ? quality
                                                    : std::max(quality, CalculateSmallnessQuality(rect, chart, area));
        };
        const CQuality all = multiply(chart.GetObjects<CDottedSeparator>(), rateLine) *
                             multiply(chart.GetObjects<CBlackSeparator>(), rateLine);
        // Line ends are weak evidence and take away an eighth at most: 1024 stays 1024, 512
        // becomes 960 and 0 becomes 896.
        return CQuality(896 + all.Value() / 8);
    }

    // A row of dots through a shape: a list or a form with leaders.
    CQuality RateDottedLines() const
    {
        // A shape counts once, however many dotted lines cross it.
        const auto crossedCount = std::ranges::count_if(elements, [&](const auto& element) {
            return std::ranges::any_of(element->template GetObjects<CDottedSeparator>(),
                [&](const CDottedSeparator* line) { return isCrossedBy(*element, *line); });
        });
        // Two crossed shapes are still free, and five bring the factor to its lowest.
        return CalculateRoundedFall(crossedCount, 2, 5);
    }

    // A box with columns of text is a table.
    CQuality RateTableBoxes() const
    {
        // rateTableBox reads the lines without a test of its own, so it mustn't be reached when
        // they are null.
        if (area.Lines == nullptr)
            return CQuality::BestQuality;
        return multiply(elements, [&](const CElement& element) {
            return element.IsSeparatorsBox() ? rateTableBox(element.GetRect()) : CQuality::BestQuality;
        });
    }

    // Lines lead away from most shapes, or text stands in drawn shapes.
    CQuality RateConnections() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        const auto drawnWithText = std::ranges::count_if(elements,
            [](const auto& element) { return element->GetWordFragment() != nullptr && !element->GetTexts().empty(); });
        const auto connected =
            std::ranges::count_if(elements, [&](const auto& element) { return isConnected(*element); });
        // Either share is enough. Of 8 shapes, 4 drawn ones with text give the full quality, and
        // so do 6 connected ones; with no more than 2 and 4 neither share helps.
        return CalculateAscendingQuality({drawnWithText, elements.Size()}, {1, 4}, {1, 2}) |
               CalculateAscendingQuality({connected, elements.Size()}, {1, 2}, {3, 4});
    }

    CQuality RateTextOutside() const
    {
        long long outside = 0, shapes = 0;
        for (const auto& element : elements)
            shapes += GetArea(element->GetRect());
        for (const auto& block : chart.GetTextBlocks()) {
            outside += GetArea(block->GetRect());
            for (const auto& element : elements)
                outside -= GetArea(block->GetRect() & element->GetRect());
        }
        // With shapes of 1000 pixels in all, 1000 pixels of text outside them cost nothing, and
        // 2500 or more cost everything.
        return CalculateDescendingQuality(Vtl::rational(outside, shapes), 1, {5, 2});
    }

    // Text of one shape isn't divided by white or coloured edges, nor light and dark at once.
    CQuality RateTextUnity() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        Vtl::CArray<CQualityPerPiece> pieces;
        for (const auto& element : elements)
            pieces.Add(rateTextUnity(*element));
        // The pieces are weighted by their text, so a small divided label does less harm than a
        // large divided paragraph.
        return CQuality::CombineGeometricQualities(pieces);
    }

    // Rules under the text of boxes are the lines of a form.
    CQuality RateUnderlines() const
    {
        if (!chart.IsCompleted())
            return CQuality::BestQuality;
        int count = 0;
        for (const auto& element : elements)
            count += element->IsSeparatorsBox() ? countUnderlines(*element) : 0;
        // One underline already costs something, and four bring the factor to its lowest.
        return CalculateRoundedFall(count, 0, 4);
    }

    // In a source document, coloured boxes higher than a line are the ground of a design.
    CQuality RateColouredBoxes() const
    {
        const int height = chart.GetTextHeight();
        if (!chart.IsCompleted() || !area.Page->IsSourceImageSynthetic() || height == -1)
            return CQuality::BestQuality;
        long long coloured = 0;
        for (const auto& element : elements) {
            if (element->IsSeparatorsBox() && isColoured(element->GetSeparatorsBox())) {
                const CSRect& rect = element->GetRect();
                coloured += Vtl::RoundDiv(
                    GetArea(rect) * CalculateRoundedFall(rect.Height(), height, 2 * height).Value(), 1024);
            }
        }
        return CalculateRoundedFall(coloured, getChartArea() / 10, getChartArea() / 3);
    }

    CQuality RateXPictures() const
    {
        long long pictures = 0;
        for (const CWordFragment* fragment : chart.GetObjects<CWordFragment>())
            pictures += fragment->IsXPicture() ? GetArea(fragment->GetRect()) : 0;
        // The floor of 768 lets pictures take away no more than a quarter, even if they fill the
        // chart.
        return std::max(CalculateRoundedFall(pictures, 0, getChartArea()), CQuality(768));
    }

private:
    // Without any things the result is the best quality, so a chart that has no dotted lines, say,
    // loses nothing by it.
    static CQuality multiply(const auto& things, const auto& rate)
    {
        CQuality quality = CQuality::BestQuality;
        for (const auto& thing : things)
            quality = quality * rate(*thing);
        return quality;
    }
    long long getChartArea() const { return GetArea(chart.GetRect()); }

    CQuality rateTextAcrossBorder(const CElement& element) const
    {
        const CSRect outside = element.GetOuterTextRect();
        if (outside.IsEmpty())
            return CQuality::BestQuality;
        const CSRect text = GetBoundingRect(element.GetTexts());
        // The text covers more than a fifth of the shape and is more than twice as large. For a
        // shape of 1000 pixels, a text of 2500 with 300 of them inside is too much.
        if (element.GetArea() < 5 * GetArea(text & element.GetRect()) && GetArea(text) > 2 * element.GetArea())
            return CQuality::WorstQuality;
        const int point = area.GetPixels(1);
        CQuality quality = CQuality::BestQuality;
        for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, outside)) {
            const CSRect& rect = word->GetRect();
            // Leaves out words whose own region doesn't reach the outer text, words that miss this
            // shape, and words that lie wholly in some shape and so cross no border of it.
            if ((word->HasShape() && !word->OwnRegion->IntersectsRect(outside)) || !element.IntersectsRect(rect) ||
                std::ranges::any_of(elements, [&](const auto& other) { return Contains(other->GetRect(), rect); }))
                continue;
            const long long inner = GetArea(rect & element.GetRect()), outer = GetArea(rect) - inner;
            // The smaller part counts, so a word that barely crosses the border costs little. With
            // 2 pixels to a point the limit is 64: a word with 150 pixels inside and 50 outside is
            // rated by the 50.
            quality = quality * CalculateRoundedFall(std::min(inner, outer), -1, 16 * point * point);
        }
        return quality;
    }

    // Shapes stand apart or one in the other; those that overlap by a part are no shapes.
    CQuality ratePair(const CElement& a, const CElement& b) const
    {
        // Shapes nearer than half a text height are treated as touching, as their edges are seldom
        // found to the pixel.
        const int margin = area.TextHeight / 2;
        const auto widen = [&](const CElement& element) { return Inflated(element.GetRect(), margin, margin); };
        if (!Intersects(widen(a), b.GetRect()) || !doTouch(a, b, margin))
            return CQuality::BestQuality;
        // Neighbouring boxes may share a side or stand close together, as long as their rectangles
        // don't overlap.
        if (a.IsSeparatorsBox() && b.IsSeparatorsBox() && !Intersects(a.GetRect(), b.GetRect()))
            return CQuality::BestQuality;
        const CElement &larger = a.GetArea() > b.GetArea() ? a : b, &smaller = &larger == &a ? b : a;
        // The smaller one lies inside with room on all sides, which is proper nesting.
        if (Contains(Inflated(larger.GetRect(), -margin, -margin), smaller.GetRect()))
            return CQuality::BestQuality;

        const CSRect& rect = smaller.GetRect();
        // The smaller shape is widened here, so a near miss also has something in common with the
        // larger one.
        const long long common = GetArea(larger.GetRect() & widen(smaller)),
                        all = 1LL * (rect.Width() + margin) * (rect.Height() + margin);
        // The overlap is bad in the middle of the range. For a smaller shape of 100 by 40 and a
        // margin of 10, all is 110 * 50 = 5500: a common area up to 343 is harmless, from 1375 to
        // 4400 it is a full overlap, and towards 5500 it fades again, as the shape then lies
        // almost wholly in the other.
        const CQuality overlap =
            CalculateRoundedRise(common, all / 16, all / 4) * CalculateRoundedFall(common, 4 * all / 5, all + 1);
        const bool isZoneWithBox = (a.GetInvertedZone() != nullptr && b.IsSeparatorsBox()) ||
                                   (b.GetInvertedZone() != nullptr && a.IsSeparatorsBox());
        return isZoneWithBox ? !overlap * CQuality(819) : !overlap;
    }

    // Expects that the widened rectangles already meet, as ratePair has tested, and looks at the
    // true outlines where a shape isn't a rectangle.
    static bool doTouch(const CElement& a, const CElement& b, int margin)
    {
        if (a.IsRectangular() && b.IsRectangular())
            return true;
        // Between two such outlines no margin is allowed: they have to meet themselves.
        if (!a.IsRectangular() && !b.IsRectangular())
            return a.Intersects(b);
        const CElement &shape = a.IsRectangular() ? b : a, &box = a.IsRectangular() ? a : b;
        return shape.IntersectsRect(Inflated(box.GetRect(), margin, margin));
    }

    bool isCrossedBy(const CElement& element, const CDottedSeparator& line) const
    {
        const bool isVertical = line.IsVertical;
        const CSRect& rect = line.GetRect();
        // A line that sticks out of the shape, or is no longer than half of it, doesn't cross it.
        if (!Contains(element.GetRect(), rect) ||
            2 * GetExtentAlong(rect, isVertical).Length() <= GetExtentAlong(element.GetRect(), isVertical).Length())
            return false;
        // The sides of a box may be dotted.
        const int tolerance = area.GetPixels(1) + 1;
        // For a box, a line within the tolerance of a side that runs the same way is taken for
        // that side and not for a crossing.
        return !element.IsSeparatorsBox() || std::ranges::none_of(AllSides, [&](TSide side) {
            const CSRect place = InflatedAlong(element.GetSeparatorsBox().Sides[side].Rect, isVertical, 0, tolerance);
            return IsVerticalSide(side) == isVertical &&
                   Contains(GetExtentAcross(place, isVertical), GetExtentAcross(rect, isVertical));
        });
    }

    CQuality rateTableBox(const CSRect& box) const
    {
        const auto gaps = CollectObjectsInRect(*content.WhiteSeparators[true], box);
        if (gaps.empty())
            return CQuality::BestQuality;
        CSRect text;
        for (const CLineFragment* line : CollectObjectsInRect(*area.Lines, box)) {
            // Only good lines that lie wholly in the box count. Their common rectangle includes
            // the gaps between columns, so text in several columns can fill the box.
            if (Contains(box, line->GetRect()) && line->GetTextQuality() >= CQuality(921))
                text |= line->GetRect();
        }
        if (text.IsEmpty())
            return CQuality::BestQuality;
        const auto gapsInside = std::ranges::count_if(gaps, [&](auto* gap) { return Contains(box, gap->GetRect()); });
        // Bad only if both signs come together: in a box of 10000 pixels, text over more than 7500
        // of them and also gaps inside. A box full of text without an inner gap keeps the best
        // quality.
        return CalculateRoundedFall(GetArea(text), 3 * GetArea(box) / 4, GetArea(box)) |
               CalculateRoundedFall(gapsInside, 0, 3);
    }

    // By a line that leads away from it.
    bool isConnected(const CElement& element) const
    {
        // Lines may stop short of the shape: at 300 dots per inch those up to 12 pixels away are
        // still found.
        const int margin = std::max(area.GetResolution() / 25, 1);
        const CSRect place = Inflated(element.GetRect(), margin, margin) & chart.GetRect();
        const auto leadsAway = [&](const CSRect& line) {
            const CSRect inside = line & element.GetRect();
            // A line belongs to the shape if more than half of it lies inside in both directions.
            // A rule 100 long with 40 inside leads away, one with 60 inside doesn't. Around an
            // inverted zone, a fragment that encloses the whole zone is its surroundings and no
            // connection.
            const bool isPartOfShape = (line.Width() < 2 * inside.Width() && line.Height() < 2 * inside.Height()) ||
                                       (element.GetInvertedZone() != nullptr && Contains(line, element.GetRect()));
            return std::max(line.Width(), line.Height()) >= area.GetResolution() / 12 && !isPartOfShape;
        };
        for (const bool isVertical : {false, true}) {
            // The sides of other boxes don't count either, for a box standing next to the shape
            // doesn't connect it.
            for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, place, isVertical, SK_Ruled))
                if (leadsAway(rule.GetRect()) && !isSideOfBox(rule))
                    return true;
        }
        // Slanted or bent connections aren't rules and are found among the word fragments instead.
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, place),
            [&](const CWordFragment* fragment) { return leadsAway(fragment->GetRect()) && isThin(*fragment); });
    }

    bool isSideOfBox(CSeparatorVariant rule) const
    {
        return std::ranges::any_of(elements, [&](const auto& element) {
            return element->IsSeparatorsBox() && element->GetSeparatorsBox().HasSeparator(rule);
        });
    }

    // No word, and neither a tangle of lines nor a filled area.
    bool isThin(const CWordFragment& fragment) const
    {
        if (fragment.TextQuality > CQuality(area.IsSpecialLanguage() ? 512 : 964))
            return false;
        // Without raster data nothing speaks against a line, so it is given the benefit of the
        // doubt.
        if (!fragment.RasterInfo)
            return true;
        const CSRect& rect = fragment.GetRect();
        // Fewer than five runs in a row of pixels on average rules out a tangle, and at least a
        // twentieth left white rules out a filled area. A solid piece still passes if it is
        // narrow, up to 25 pixels at 300 dots per inch.
        return fragment.RasterInfo->HorzRuns < 5 * rect.Height() &&
               (20LL * fragment.RasterInfo->BlackPixels <= 19 * GetArea(rect) ||
                   std::min(rect.Width(), rect.Height()) <= area.GetResolution() / 12);
    }

    // Weighs as much as the element has text.
    CQualityPerPiece rateTextUnity(const CElement& element) const
    {
        const auto& texts = element.GetTexts();
        // The weight of 0 keeps shapes without text from improving the average of RateTextUnity.
        if (texts.empty())
            return {CQuality::BestQuality, 0};
        long long textArea = 0;
        for (const auto& text : texts)
            textArea += GetArea(text->GetRect());
        const bool isMixed =
            std::ranges::any_of(texts, [&](const auto& text) { return text->IsInverted() != texts[0]->IsInverted(); });
        CQuality quality(isMixed ? 512 : 1024);
        const auto divide = [&](const auto& edges, long long limit) {
            for (const CSeparator* edge : CollectObjectsInRect(edges, element.GetRect())) {
                const long long divided = getSmallerSideOfText(texts, edge->GetRect());
                // An edge costs much only if it is both distinct and has much text on either side.
                // At a quality of 512 its square is 256, which leaves at least 768 however much it
                // divides.
                quality = quality * (!(edge->Quality * edge->Quality) | CalculateRoundedFall(divided, 0, limit));
            }
        };
        // A white edge through the middle of the text reaches about the whole limit. The limit for
        // coloured edges is twice as high, so the same cut costs less there. The added 1 keeps it
        // above 0.
        divide(*content.WhiteSeparators[true], textArea / 2 + 1);
        divide(*content.GradientSeparators[true], textArea + 1);
        return {quality, static_cast<int>(textArea)};
    }

    // How much text beside the edge lies on that side of it where there is less.
    static long long getSmallerSideOfText(const CAdditionalTextBlocks& texts, const CSRect& edge)
    {
        long long left = 0, right = 0;
        for (const auto& text : texts) {
            const CSRect& rect = text->GetRect();
            // Only the strip between the top and the bottom of the edge counts. For a text 200
            // wide and 20 high, with an edge from 50 to 60 along its full height, left is 60 * 20
            // = 1200 and right 150 * 20 = 3000, so the cut is rated by 1200.
            left += GetArea(rect & CSRect(rect.left, edge.top, edge.right, edge.bottom));
            right += GetArea(rect & CSRect(edge.left, edge.top, rect.right, edge.bottom));
        }
        return std::min(left, right);
    }

    int countUnderlines(const CElement& element) const
    {
        const CUnderlineExpert expert(content);
        // Keeps the expert to rules near the text, within five text heights in each direction.
        const int reach = 5 * area.TextHeight;
        int count = 0;
        for (const CBlackSeparator* rule : element.GetObjects<CBlackSeparator>()) {
            // Counts pairs of a rule and a text block: a rule that serves two blocks adds 2, but
            // several lines of one block add only 1.
            count += std::ranges::count_if(element.GetTexts(), [&](const auto& text) {
                return Intersects(Inflated(text->GetRect(), reach, reach), rule->GetRect()) &&
                       std::ranges::any_of(text->GetLines(), [&](const auto& line) {
                           return line->GetTextQuality() > CQuality(512) &&
                                  10 * GetHorzOverlap(line->GetRect(), rule->GetRect()) < line->GetRect().Width() &&
                                  expert.IsUnderline(rule, CTextRectInfo(*line));
                       });
            });
        }
        return count;
    }

    // Whether all its sides are edges of fields that the source document paints, neither black nor white.
    static bool isColoured(const CSeparatorsBox& box)
    {
        constexpr unsigned black = 0, white = 0xFFFFFF;
        const auto isColouredEdge = [](CSeparatorVariant rule) {
            if (!rule.IsGradient() || !rule.GetSeparator().XInfo)
                return false;
            bool hasColour = false;
            for (const auto& item : rule.GetSeparator().XInfo->Items) {
                if (const auto* field = dynamic_cast<const CXVectorImageObjectInfo*>(&*item)) {
                    // A single black or white field settles it for the edge, whatever colours the
                    // other fields have. Items of other kinds are passed over.
                    if (field->Color == black || field->Color == white)
                        return false;
                    hasColour = true;
                }
            }
            // An edge without any painted field isn't coloured, though nothing spoke against it.
            return hasColour;
        };
        return std::ranges::all_of(
            box.Sides, [&](const auto& side) { return std::ranges::all_of(side.Separators, isColouredEdge); });
    }

    const CFlowChart& chart;
    const CChartsArea& area;
    const CPageContent& content;
    const Vtl::CPointerArray<CElement>& elements;
};

}

CQuality RateFlowChart(const CFlowChart& chart, const CChartsArea& area, CQuality quality)
{
    using CRating = CFlowChartRating;
    // A new factor takes effect only when it is listed here. The rating is a temporary that lives
    // until the product is calculated.
    return MultiplyByFactors(quality, CRating(chart, area),
        {&CRating::RateCount, &CRating::RateTextsAcrossBorders, &CRating::RatePairs, &CRating::RateFilling,
            &CRating::RateLineEnds, &CRating::RateDottedLines, &CRating::RateTableBoxes, &CRating::RateConnections,
            &CRating::RateTextOutside, &CRating::RateTextUnity, &CRating::RateUnderlines, &CRating::RateColouredBoxes,
            &CRating::RateXPictures});
}

}
