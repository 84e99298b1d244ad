/*
 * Weighs a bar chart against a picture found in the same place, with one function for each sure
 * outcome. Both first look at the axes, which can settle the matter at once, and otherwise gather
 * evidence into one quality that must pass a threshold. For the chart speak scale texts and grid
 * lines; for the picture speak graphics and ink that the chart doesn't account for, wide gaps
 * between the bars and a frame that isn't black. Sizes are mostly measured against the text height
 * or the frame, so the limits follow the scale of the page.
 */
#include "Conflicts/Rules/BarChartVsPicture.h"

#include "Conflicts/Rules/PageEvidence.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Each covers nearly all of the other.
bool areAlike(const CSRect& a, const CSRect& b)
{
    // Both directions are needed, as a small rectangle inside a large one is covered fully. For
    // 100 x 100 and 100 x 96 the common 9600 pixels pass; with 100 x 95 it is 950000 > 950000,
    // which fails.
    const long long common = GetArea(a & b);
    return 100 * common > 95 * GetArea(a) && 100 * common > 95 * GetArea(b);
}

// The picture lies in the chart's frame and fills it, as a picture that is nothing but the chart would.
bool isFrameOfChart(const CPictureRegion& picture, const CBarChart& chart)
{
    return chart.HasFrame() && picture.Region->IsRectangle() &&
           areAlike(GetRegionRect(*picture.Region), chart.GetFrame().Box.Rect);
}

CQuality rateScales(const CConflictContext& context, const CPictureRegion& picture, const CChartAxes& axes)
{
    Vtl::CArray<CSRect> scales;
    for (const TSide side : AllSides) {
        if (axes[side].IsPresent())
            scales.Add(axes[side].ScaleText.Rect);
    }
    // The texts are joined into one region first, so that pixels shared by two scales count once.
    // Without axes the area is 0.
    const long long area = CreateRegionFromSRects(scales)->GetAreaInRegion(*picture.Region);
    const long long textSquare = 1LL * context.TextHeight * context.TextHeight;
    // At a text height of 20 the square is 400, and the quality rises between 4000 and 16000
    // pixels.
    return CalculateAscendingQuality(area, 10 * textSquare, 40 * textSquare);
}

// Many times as long as the frame itself, the lines in it are a grid.
CQuality rateGridLines(const CConflictContext& context, const CSeparatorsBox& frame)
{
    const int perimeter = 2 * (frame.Rect.Width() + frame.Rect.Height());
    // The inner rectangle keeps the frame's own lines out of the sum. A frame of 300 x 200 has a
    // perimeter of 1000, so the quality rises between 4000 and 6000 pixels of lines.
    return CalculateAscendingQuality(
        GetInnerSeparatorsLength(context, frame.GetInnerRect()), 4 * perimeter, 6 * perimeter);
}

// What a component has in common with all that the chart consists of.
long long getCoveredArea(const CBarChart& chart, const CSRect& component)
{
    // Parts that overlap each other are added more than once, so the sum can exceed the area of
    // the component. The caller has to allow for that.
    long long area = 0;
    for (const CSRect& bar : chart.GetBars())
        area += GetArea(component & bar);
    for (const TSide side : AllSides) {
        const CChartAxis& axis = chart.GetAxes()[side];
        if (axis.IsPresent())
            area += GetArea(component & axis.Rect) + GetArea(component & axis.ScaleText.Rect) +
                    GetArea(component & axis.LabelText.Rect);
    }
    return area;
}

// The black pixels in the picture that don't belong to the chart.
long long countForeignInk(const CConflictContext& context, const CPictureRegion& picture, const CBarChart& chart)
{
    long long count = 0;
    for (const CRasterComponent* component :
        CollectObjectsInRect(*context.GetContent().RasterComponents, picture.Rect)) {
        const long long area = GetArea(component->GetRect()), covered = getCoveredArea(chart, component->GetRect());
        // The ink is taken as spread evenly over the component: 60 black pixels in an area of 200,
        // of which 50 are covered, count as 60 * 150 / 200 = 45. The first condition also keeps
        // the share from becoming negative.
        if (covered < area && picture.Region->ContainsRect(component->GetRect()))
            count += Vtl::RoundDiv(component->BlackPixels * (area - covered), area);
    }
    return count;
}

// The frame of a chart is drawn, that of a photograph is an edge between tones.
CQuality rateEdges(const CSeparatorsBox& frame)
{
    long long blackLength = 0, length = 0;
    for (const CSeparatorsBoxSide& side : frame.Sides) {
        for (const CSeparatorVariant separator : side.Separators) {
            // The longer side is the length, whichever way the separator runs.
            const int own = std::max(separator.GetWidth(), separator.GetHeight());
            length += own;
            blackLength += separator.IsBlack() ? own : 0;
        }
    }
    // With a length of 400, up to 200 black pixels leave the quality at its best, and from 300 on
    // it is at its worst.
    return CalculateDescendingQuality(4 * blackLength, 2 * length, 3 * length);
}

}

bool IsSurelyBarChart(
    const CConflictContext& context, const CPictureDocumentModelObject& picture, const CBarChart& chart)
{
    const CChartAxes& axes = chart.GetAxes();
    if (axes.HasHorzAxis() && axes.HasVertAxis())
        return true;

    const CPictureRegion& region = picture.GetRegion();
    CQuality quality = rateScales(context, region, axes);
    if (picture.HasFrame() || isFrameOfChart(region, chart)) {
        // If the picture has no frame, isFrameOfChart was true, and that implies that the chart
        // has one.
        const CSRect& frame = picture.HasFrame() ? region.Frame.Rect : chart.GetFrame().Box.Rect;
        const CSRect bars = chart.GetBarsRect();
        const int margin = context.GetPixels(3);
        const bool isVertical = chart.IsHorizontal(); // that the bars follow each other from top to bottom
        const CSInterval place = GetExtentAlong(InflatedAlong(frame, isVertical, margin, 0), isVertical);
        // Bars that leave the frame in the direction in which they follow each other aren't just
        // parts of what it encloses. The margin forgives a slight overshoot.
        if (!Contains(place, GetExtentAlong(bars, isVertical)))
            return true;
        if (chart.HasFrame())
            quality = quality | rateGridLines(context, chart.GetFrame().Box);
    } else if (picture.GetXPictures().IsEmpty() && (axes.HasAnyAxis() || chart.HasFrame())) {
        return true;
    }
    return quality > 921;
}

bool IsPictureTakenForBarChart(
    const CConflictContext& context, const CPictureDocumentModelObject& picture, const CBarChart& chart)
{
    if (chart.GetAxes().CountAxes() > 1)
        return false;
    const CSeparatorsBox& frame = chart.GetFrame().Box;
    const CSRect inside = frame.GetInnerRect();
    const CRegionPtr graphics = BuildGraphicsRegion(context, inside);
    // The bars are filled in a real chart too, so only graphics outside them speak for a picture.
    graphics->Subtract(*CreateRegionFromSRects(chart.GetBars()));
    const long long frameArea = GetArea(frame.Rect);
    const CQuality fill = CalculateAscendingQuality(graphics->GetArea(), frameArea / 3, 7 * frameArea / 10);

    const CQuality pictureAgainstChart = !chart.GetQuality() * picture.GetQuality();
    // The product is high only if the chart is poor and the picture good. Squared, middling values
    // count for little: a half becomes a quarter.
    CQuality quality = fill | pictureAgainstChart * pictureAgainstChart;
    if (picture.GetXPictures().IsEmpty()) {
        const long long minInk = 1LL * context.TextHeight * context.TextHeight + 1;
        // Adding minInk to the upper limit keeps it from falling below the lower one in a small
        // region. At a text height of 20 and a region of 160000 pixels the limits are 401 and
        // 10401.
        quality = quality | CalculateAscendingQuality(countForeignInk(context, picture.GetRegion(), chart), minInk,
                                picture.GetRegion().Region->GetArea() / 16 + minInk);
    } else {
        quality = quality | CQuality(256);
    }
    // Bars that stand far apart are hardly bars.
    const int width = chart.GetBarWidth(), length = chart.IsHorizontal() ? inside.Height() : inside.Width();
    // How many more bars would fit into the gaps: 5 bars of 20 in a length of 400 leave room for
    // 15.
    const int whiteBars = (length - width * chart.GetBars().Size()) / width;
    quality = (quality | CalculateAscendingQuality(whiteBars, 3, 10)) * rateEdges(frame);
    // This is added after the product with rateEdges, so a black frame doesn't weaken it.
    if (!chart.GetAxes().HasVertAxis())
        quality = quality | CQuality(fill.Value() / 2);
    return quality > 716;
}

}
