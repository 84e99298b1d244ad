/*
 * Rates charts and handwriting by their looks, then weighs the ratings by the area that a
 * hypothesis cuts off or keeps. A rating class turns one object into eight qualities, of which the
 * last is the product of the other seven; rateCharts and rateHandwriting pair them with the
 * object's rectangle and are asked for through the context. The two measures differ in the area
 * that they hand to sumAspects: the part outside of the kept rectangle for charts, the part inside
 * for handwriting. The order of the eight values has to stay the same from the ratings to the
 * sums.
 */
#include "Shadows/Comparators/DrawnObjects.h"

#include "Shadows/Comparators/LineEvidence.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

// What an object looks like doesn't depend on the hypothesis, only how much of it is cut off or kept.

namespace Velmora {

using CAspects = std::array<CQuality, 8>; // in the order of the measure's values
using CRatedObjects = Vtl::CArray<std::pair<CSRect, CAspects>>;

// Each object weighs as many square inches as getArea gives pixels.
template<class TGetArea>
static std::array<double, 8> sumAspects(
    const CRatedObjects& objects, const CShadowComparisonContext& context, const TGetArea& getArea)
{
    const int resolution = context.Content.GetResolution();
    std::array<double, 8> sums{};
    // The area becomes a double before the division, so that parts of a square inch count: 45000
    // pixels at 300 dpi weigh 0.5.
    for (const auto& [rect, aspects] : objects)
        AddQualities(sums, aspects, static_cast<double>(getArea(rect)) / (resolution * resolution));
    return sums;
}

// Also used for handwriting, where a good chart around the text speaks against it.
static CQuality rateChart(const CChart& chart)
{
    return CalculateAscendingQuality(chart.GetQuality().Value(), 307, 921);
}

// Charts

namespace {

// Holds references to the context and the chart, so it mustn't outlive them; it is made for one
// call of Rate. The rectangle mustn't be empty, because rateShape divides by its shorter side.
class CChartRating {
public:
    CChartRating(const CShadowComparisonContext& context, const CChart& chart)
        : context(context), chart(chart), rect(chart.GetRect()), textHeight(context.Objects.TextHeight)
    {
    }

    CAspects Rate() const
    {
        const CLines lines = context.Objects.CollectLinesInRect(rect);
        const CQuality look = rateChart(chart), size = rateSize(), zones = rateInvertedZones(),
                       pictures = ratePictures(), rules = rateRules(), shape = rateShape(),
                       text = CalculateUncutTextQuality(rect, lines, /*maxOverhangInHeights*/ 1);
        // One aspect of the worst quality brings the product down to the worst as well, whatever
        // the others say.
        return {look, size, zones, pictures, rules, shape, text, look * size * zones * pictures * rules * shape * text};
    }

private:
    // It doesn't fill the page.
    CQuality rateSize() const
    {
        // Shares of the page's area: on a page of 1000 x 1000 pixels the quality falls between
        // about 429000 and 796000 pixels of chart.
        static const Vtl::rational low(0.42940594368559426, 1e-6), high(0.7958068482789132, 1e-6);
        const long long page = GetArea(context.Content.GetPageRect());
        return CalculateDescendingQuality(GetArea(rect), (low * page).Round(), (high * page).Round());
    }
    // No dark area reaches in and out.
    CQuality rateInvertedZones() const
    {
        const CSRect around = Inflated(rect, textHeight, textHeight);
        // A text height of tolerance both ways: with a height of 30, a zone that reaches 20 pixels
        // into the chart, or one that sticks out of it by 25, divides nothing.
        const auto isDivided = [&](const CInvertedZone* zone) {
            return Intersects(Inflated(zone->GetRect(), -textHeight, -textHeight), rect) &&
                   !Contains(around, zone->GetRect());
        };
        return any(CollectObjectsInRect(*context.Content.InvertedZones, rect), isDivided);
    }
    // It isn't part of a drawing that is none.
    CQuality ratePictures() const
    {
        // The word's rectangle has to hold the whole chart, and the word itself has to meet it
        // too, not just its rectangle.
        const auto isAround = [&](const CWordFragment* word) {
            return word->TextQuality < 102 && Contains(word->GetRect(), rect) && Intersects(*word, rect);
        };
        return any(CollectObjectsInRect(*context.Content.WordFragments, rect), isAround);
    }
    // Needs separators from both calls, the one with true and the one with false; a chart with one
    // sort alone gets the worst quality.
    CQuality rateRules() const
    {
        return HasSeparatorsInRect(context.Content, rect, true, SK_Visible) &&
                       HasSeparatorsInRect(context.Content, rect, false, SK_Visible)
                   ? CQuality::BestQuality
                   : CQuality::WorstQuality;
    }
    // Only flow charts are narrow, and the others rather wide than high.
    CQuality rateShape() const
    {
        if (chart.GetType() != CT_Graphic)
            return CQuality::BestQuality;
        const int width = rect.Width(), height = rect.Height();
        const CQuality quality =
            CalculateDescendingQuality(Vtl::rational(std::max(width, height), std::min(width, height)), 2, 5);
        // Squaring makes high charts fall faster than wide ones: a quality of one half becomes one
        // quarter. A square chart isn't punished.
        return height > width ? quality * quality : quality;
    }

    // Turns the answer round: one object that passes the test gives the worst quality, and an
    // empty list gives the best.
    template<class TObjects, class TTest>
    static CQuality any(const TObjects& objects, const TTest& isBad)
    {
        return std::ranges::any_of(objects, isBad) ? CQuality::WorstQuality : CQuality::BestQuality;
    }

    const CShadowComparisonContext& context;
    const CChart& chart;
    const CSRect rect;
    const int textHeight;
};

// Takes nothing but the context, so the ratings hold for whichever hypothesis is measured.
// Anything that depends on the kept rectangle belongs into the area function of sumAspects.
CRatedObjects rateCharts(const CShadowComparisonContext& context)
{
    CRatedObjects charts;
    for (const auto& chart : context.Objects.Charts) {
        if (!chart->GetRect().IsEmpty())
            charts.Add({chart->GetRect(), CChartRating(context, *chart).Rate()});
    }
    return charts;
}

}

std::array<double, 8> MeasureCutCharts(const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    // A chart that is wholly kept adds nothing. Of one with 600 x 300 pixels that is kept up to a
    // width of 400, 60000 pixels are cut off, which is 0.67 square inches at 300 dpi.
    return sumAspects(context.Get(rateCharts), context,
        [&](const CSRect& chart) { return GetArea(chart) - GetArea(chart & hypothesis.Result.KeptRect); });
}

// Handwriting

namespace {

class CHandwritingRating {
public:
    CHandwritingRating(const CShadowComparisonContext& context, const CHandwrittenText& text)
        : context(context), text(text), rect(text.GetRect())
    {
    }

    CAspects Rate() const
    {
        const CQuality noPicture = text.VsPictureQuality, noPrint = text.VsTextQuality, noChart = rateCharts(),
                       noTexture = rateTextures(), size = rateSize();
        const auto [holdsNoText, isNoText] = rateLines();
        return {noPicture, noPrint, noChart, noTexture, holdsNoText, isNoText, size,
            noPrint * noPicture * noChart * noTexture * holdsNoText * isNoText * size};
    }

private:
    // Inside the class this name hides the free function that rates all charts. A chart of at most
    // twice the text's area has no say; a larger one that is three quarters sure leaves a quarter
    // of the quality.
    CQuality rateCharts() const
    {
        CQuality quality = CQuality::BestQuality;
        for (const auto& chart : context.Objects.Charts) {
            if (Intersects(chart->GetRect(), rect) && GetArea(chart->GetRect()) > 2 * GetArea(rect))
                quality = quality * !rateChart(*chart);
        }
        return quality;
    }
    CQuality rateTextures() const
    {
        Vtl::CArray<CSRect> textures;
        for (const CTextureArea* texture : CollectObjectsInRect(*context.Content.TextureAreas, rect))
            textures.Add(texture->GetRect());
        // The region joins the rectangles, so that overlapping textures count once and the rest
        // can't become negative. With a quarter of the text on texture, three quarters of the
        // quality remain.
        const CRegionPtr region = CreateRegionFromSRects(textures);
        return QualityOfRatio(GetArea(rect) - region->GetAreaInRect(rect), GetArea(rect));
    }
    // How little print it has inside, and how little it looks like a part of a line of print.
    std::pair<CQuality, CQuality> rateLines() const
    {
        const int tolerance = PointsToPixels(1, context.Content.GetResolution());
        CQuality holdsNoText = CQuality::BestQuality, isNoText = CQuality::BestQuality;
        for (const CLineFragment* line : CollectObjectsInRect(*context.Objects.HorzLines, rect)) {
            const CSRect& place = line->GetRect();
            const CQuality inside = QualityOfRatio(GetArea(place & rect), GetArea(place));
            // A sure line of print that lies half inside takes away half of the quality, and
            // several such lines multiply.
            if (line->GetTextQuality() >= 819)
                holdsNoText = holdsNoText * !(line->GetTextQuality() * inside);
            // Here the line's text quality doesn't matter, only that it holds the whole text, give
            // or take a point, and goes on beyond it.
            if (Contains(Inflated(place, tolerance, tolerance), rect)) {
                // Whole numbers: a line of 1090 x 100 has 10 and still no effect. One of 1700 x
                // 100 around a text of 200 x 100 has 17 and lies outside by 15/17, so about 0.12
                // is left.
                const int elongation =
                    std::max(place.Width(), place.Height()) / std::min(place.Width(), place.Height());
                const CQuality outside = QualityOfRatio(GetArea(place) - GetArea(place & rect), GetArea(place));
                isNoText = isNoText * !(outside * CalculateAscendingQuality(elongation, 10, 17));
            }
        }
        return {holdsNoText, isNoText};
    }
    CQuality rateSize() const
    {
        const CSRect& page = context.Content.GetPageRect();
        // Width and height are judged apart: on a page 2400 pixels wide the quality starts to fall
        // at a text width of 600 and is the worst from 1200 on.
        return CalculateDescendingQuality(rect.Width(), page.Width() / 4, page.Width() / 2) *
               CalculateDescendingQuality(rect.Height(), page.Height() / 4, page.Height() / 2);
    }

    const CShadowComparisonContext& context;
    const CHandwrittenText& text;
    const CSRect rect;
};

CRatedObjects rateHandwriting(const CShadowComparisonContext& context)
{
    CRatedObjects texts;
    for (const CHandwrittenText& text : context.Objects.HandwrittenTexts)
        texts.Add({text.GetRect(), CHandwritingRating(context, text).Rate()});
    return texts;
}

}

std::array<double, 8> MeasureKeptHandwriting(
    const CShadowComparisonContext& context, const CShadowHypothesis& hypothesis)
{
    // Handwriting that is wholly cut off adds nothing, the reverse of the charts.
    return sumAspects(context.Get(rateHandwriting), context,
        [&](const CSRect& text) { return GetArea(text & hypothesis.Result.KeptRect); });
}

}
