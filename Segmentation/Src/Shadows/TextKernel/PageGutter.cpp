/*
 * Rates the gap between two texts by two signs, either of which is enough. The first is its width,
 * measured against the white gap between the columns of the page's own text or, if it has none,
 * against the text height. The second is the share of its rows in which words, separators or long
 * strokes are seen. Those rows are gathered as intervals from several sources and united before
 * they are counted.
 */
#include "Shadows/TextKernel/PageGutter.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <unordered_set>

namespace Velmora {

namespace {

// Between the texts, as high as both together.
CSRect getGap(const CSRect& a, const CSRect& b)
{
    // Works whichever text is on the left: the columns 0 to 100 and 150 to 200 give 100 to 150.
    return {std::min(a.right, b.right), std::min(a.top, b.top), std::max(a.left, b.left), std::max(a.bottom, b.bottom)};
}

// The rows of separators in and around the gap that belong to neither text.
void addForeignSeparators(
    const CPageContent& content, const CSRect& surroundings, const CTextKernel* const (&texts)[2], CIntervals& rows)
{
    // Items are told apart by address, so the texts must refer to the objects of this very page.
    std::unordered_set<const CRectangularArea*> ownItems;
    for (const CTextKernel* text : texts)
        ownItems.insert(text->Items.begin(), text->Items.end());
    for (const bool isVertical : {false, true})
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, surroundings, isVertical, SK_Visible))
            if (!ownItems.contains(&separator.GetSeparator()))
                rows.Add(GetRows(separator.GetRect()));
}

// The median over the component's rows. It counts what the ink covers, without the gaps in it.
int calculateInkWidth(const CExtendedRleImage& image, const CRasterComponent& component)
{
    // Only this component is drawn, so other ink inside its rectangle doesn't count.
    const auto ink = image.CreateImage(component.GetRect(), {&component});
    const auto reader = QueryRleImageReader(*ink);
    Vtl::CArray<int> widths;
    for (int y = 0; y < ink->GetHeight(); ++y)
        widths.Add(IntervalsCoverage(reader->GetRow(y), 0, ink->GetWidth()));
    // A few thick rows, such as a blot on the line, don't move the median.
    return GetMedian(std::move(widths));
}

// The dark line of a fold or an edge.
bool isLongStroke(const CRasterComponent& component, const CExtendedRleImage& image, int textHeight)
{
    const CSRect& rect = component.GetRect();
    const int maxThickness = 3 * textHeight / 2;
    // For a text height of 20 the stroke must be 160 long, at most 30 thick and at least half as
    // high as it is wide. The mean length of a black run comes first because it is cheap, whereas
    // the median needs an image.
    return std::max(rect.Width(), rect.Height()) >= 8 * textHeight && 2 * rect.Height() >= rect.Width() &&
           component.BlackPixels / component.HorzRuns <= maxThickness &&
           calculateInkWidth(image, component) <= maxThickness;
}

// How many rows of the gap anything is seen in.
int calculateFilledHeight(
    const CTextKernelArea& area, const CSRect& gap, const CTextKernel* const (&texts)[2], int textHeight)
{
    CIntervals rows;
    for (const CWordFragment* word : CollectObjectsInRect(area.Words, gap))
        rows.Add(GetRows(GetRectOfPart(*word, gap)));
    // Horizontal separators are left out here, as a rule across the gap says nothing about a fold.
    for (const CBlackSeparator* separator : CollectObjectsInRect(area.BlackSeparators, gap))
        if (separator->IsVertical)
            rows.Add(GetRows(GetRectOfPart(*separator, gap)));
    // The search reaches three text heights beyond the gap, since a slanting fold can leave it.
    // These rows aren't cut to the gap.
    addForeignSeparators(area.Content, Inflated(gap, 3 * textHeight, 3 * textHeight), texts, rows);
    for (const CRasterComponent* component : CollectObjectsInRect(*area.Content.NonTextComponents, gap))
        if (isLongStroke(*component, *area.Content.ExtendedImage, textHeight))
            rows.Add(GetRows(component->GetRect()));

    DeleteEmptyIntervals(rows);
    // Rows that several objects cover must count once: 0 to 50 and 30 to 80 make 80, not 100.
    IntervalsSortAndUniteClose(rows, 0);
    return IntervalsTotalLength(rows);
}

// The first white gap that runs through most of the text. -1: there is none.
int calculateColumnGapWidth(const CPageContent& content, const CSRect& text)
{
    constexpr double minShareOfHeight = 0.635764;
    // For each column of the text, the summed heights of the white separators over it. Pieces
    // above each other thus add up to one gap.
    CProfileBuilder builder(GetColumns(text));
    for (const CWhiteSeparator* separator : CollectObjectsInRect(*content.WhiteSeparators[/*isVertical*/ 1], text))
        if (Contains(GetColumns(text), GetColumns(separator->GetRect())))
            builder.Add(GetColumns(separator->GetRect()), separator->GetRect().Height());
    const Vtl::CArray<int> heights = builder.Build();
    // For a text 1000 rows high, 636 of them must be white.
    const int minHeight = Vtl::Round(text.Height() * minShareOfHeight);
    const int start = HistogramFindFirstNotLess(heights, 0, heights.Size(), minHeight);
    const int end = HistogramFindFirstNotGreater(heights, start, heights.Size(), minHeight - 1);
    // The gap must end before the text does. White that runs on to the right edge is no gap
    // between columns.
    return end < heights.Size() ? end - start : -1;
}

CQuality scoreGapWidth(int width, int columnGapWidth, int textHeight)
{
    // With a text height of 20 and no column gap, the ramp runs from 60 to 100. A column gap of 40
    // makes it 42 to 139.
    return columnGapWidth == -1 ? CalculateAscendingQuality(width, 3 * textHeight, 5 * textHeight)
                                : CalculateAscendingQuality(width, Vtl::Round(columnGapWidth * 1.042805),
                                      Vtl::Round(columnGapWidth * 3.477595));
}

CQuality scoreFilledHeight(int filled, int height, bool hasSourceObjects)
{
    // With source objects, a gap 1000 high needs more than 310 filled rows to score at all and 602
    // for the full quality. Without them each row helps, up to 750.
    return hasSourceObjects
               ? CalculateAscendingQuality(filled, Vtl::Round(height * 0.309883), Vtl::Round(height * 0.602058))
               : CalculateAscendingQuality(filled, 0, 3 * height / 4);
}

}

CQuality CalculateGutterQuality(
    const CTextKernelArea& area, const CTextKernel& pageText, const CTextKernel& otherText, int textHeight)
{
    const CSRect gap = getGap(pageText.Rect, otherText.Rect);
    const int columnGapWidth = calculateColumnGapWidth(area.Content, pageText.Rect);
    const int filled = calculateFilledHeight(area, gap, {&pageText, &otherText}, textHeight);
    return scoreGapWidth(gap.Width(), columnGapWidth, textHeight) |
           scoreFilledHeight(filled, gap.Height(), area.Page.HasSourceObjects());
}

}
