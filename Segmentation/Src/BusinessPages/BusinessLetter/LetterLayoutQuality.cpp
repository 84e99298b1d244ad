/*
 * Rates how well the arrangement of a page fits a letter, as a product of factors: the number of
 * paragraphs, where the body begins, overlapping texts, dense objects amid text, and paragraphs
 * too close to the body. A signature makes the rating milder: overlaps weigh less, and nothing
 * needs to stand side by side above the body. The letter must have at least one body column.
 */
#include "BusinessPages/BusinessLetter/LetterQuality.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/WeightedMean.h"

namespace Velmora {

namespace {

// Of texts; what only touches a line of the other doesn't count.
long long calculateOverlapArea(const CLetter& letter)
{
    Vtl::CArray<CSRect> rects;
    for (const auto& paragraph : letter.Paragraphs)
        rects.Add(paragraph->GetRect());
    for (const auto& column : letter.Body)
        rects.Add(column->GetRect());
    // Heights are compared times three to avoid fractions: with a line height of 30, two texts
    // must share at least 20 rows. Each pair counts by itself, so a spot under three texts counts
    // three times.
    const int minHeight = 2 * letter.LineHeight; // thirds of a pixel
    long long area = 0;
    for (int i = 1; i < rects.Size(); ++i) {
        for (int j = 0; j < i && 3 * rects[i].Height() >= minHeight; ++j) {
            if (3 * GetVertOverlap(rects[i], rects[j]) >= minHeight)
                area += GetArea(rects[i] & rects[j]);
        }
    }
    return area;
}

CQuality rateOverlaps(const CLetter& letter)
{
    const long long unit = 5LL * letter.LineHeight * letter.LineHeight, area = calculateOverlapArea(letter);
    // With a line height of 30 the rating falls between 9000 and 36000 shared pixels if there is a
    // signature, else between 4500 and 18000. The last operand is the floor.
    return HasSignature(letter.Objects) ? CalculateDescendingQuality(area, 2 * unit, 8 * unit) | CQuality(716)
                                        : CalculateDescendingQuality(area, unit, 4 * unit) | CQuality(204);
}

// Ink

// Small objects, and those no denser than the text, are seals and signatures. Others may be pictures.
CQuality rateInk(const CBusinessObject& object, const CLetter& letter)
{
    const long long area = GetArea(object.Rect);
    if (area < 80LL * letter.LineHeight * letter.LineHeight)
        return CQuality::BestQuality;
    // For an area of 100000 and a density of 512 the usual ink is 50000 black pixels; the rating
    // falls from there to 75000.
    const long long usualInk = Vtl::RoundDiv(area * letter.InkDensity, 1024);
    const long long ink =
        ImageWrapper::CountBlackPixelsInRect(*letter.GetContent().ExtendedImage->GetImage(), object.Rect);
    return CalculateDescendingQuality(ink, usualInk, 3 * usualInk / 2);
}

// By the lines of text above it and beside it.
bool isAmidText(const CSRect& object, const CLetter& letter)
{
    constexpr CQuality minQuality(512);
    int above = 0, beside = 0;
    for (const auto& column : letter.Body) {
        if (column->GetRect().bottom < object.top)
            above += column->GetConformingLinesCount();
    }
    for (const auto& paragraph : letter.Paragraphs) {
        if (paragraph->GetRect().bottom < object.top)
            above += paragraph->GetLines().Size();
        for (const auto& line : paragraph->GetLines()) {
            const CSRect& rect = line->GetRect();
            beside += Intersects(GetRows(rect), GetRows(object)) && rect.Width() > letter.Context.GetRect().Width() / 4;
        }
    }
    // The ramps are multiplied, so much text above is enough by itself, and so is much beside.
    // Lines of the body count only above.
    return CalculateDescendingQuality(above, 5, 12) * CalculateDescendingQuality(beside, 4, 10) < minQuality;
}

CQuality rateInkAmidText(const CLetter& letter)
{
    CQuality quality = CQuality::BestQuality;
    for (const CBusinessObject& object : letter.Objects) {
        const CQuality ink = rateInk(object, letter);
        // A dense object that stands clear of the text leaves the rating as it is.
        if (ink < CQuality::BestQuality && isAmidText(object.Rect, letter))
            quality = quality * ink;
    }
    return quality;
}

// Distance from the body

// How the lines of the body stand below each other; the gap is at least 1.
struct CLineMeasures {
    int Height, Gap;
};

// None: no column knows the height of its lines.
std::optional<CLineMeasures> measureLines(const CTextColumns& body)
{
    CWeightedMean height, gap;
    for (const auto& column : body) {
        const int linesCount = column->GetConformingLinesCount();
        // -1 means unknown and must stay out of the means. Ten lines have nine gaps, hence weights
        // of 10 and 9; the minimum of 1 keeps single lines in.
        if (column->GetMeanLineHeight() != -1)
            height.Add(column->GetMeanLineHeight(), std::max(linesCount, 1));
        if (column->GetMeanInterlineGap() != -1)
            gap.Add(column->GetMeanInterlineGap(), std::max(linesCount - 1, 1));
    }
    const int meanHeight = height.Get();
    if (meanHeight == -1)
        return {};
    return CLineMeasures{meanHeight, gap.Get(/*otherwise*/ meanHeight + 1)};
}

// Negative: they overlap.
int getDistanceToBody(const CSRect& paragraph, const CLetter& letter)
{
    int distance = letter.Context.GetRect().Height();
    for (const auto& column : letter.Body) {
        const CSRect& rect = column->GetRect();
        const bool isAbove = GetCenterY(paragraph) < GetCenterY(rect);
        // Only rows are compared, so a paragraph beside a column also gets a negative distance.
        // For a column from 300 to 600, a paragraph from 250 to 290 is 10 away, one from 250 to
        // 310 is at -10.
        distance = std::min(distance, isAbove ? rect.top - paragraph.bottom : paragraph.top - rect.bottom);
    }
    return distance;
}

// What stands in the columns of the body, and as close to it as its own lines, belongs to it.
CQuality rateDistances(const CLetter& letter)
{
    constexpr CQuality unknownQuality(682), minQuality(896);
    const std::optional<CLineMeasures> lines = measureLines(letter.Body);
    if (!lines)
        return unknownQuality;
    const CSInterval columns = GetColumns(GetBoundingRect(letter.Body));
    const int margin = 3 * lines->Height / 2;
    CQuality quality = CQuality::BestQuality;
    for (const auto& paragraph : letter.Paragraphs) {
        const CSRect& rect = paragraph->GetRect();
        if (rect.left >= columns.start - margin && rect.right <= columns.end + margin) {
            const int distance = getDistanceToBody(rect, letter);
            // With a gap of 20 the rating falls from a distance of 30 down to -20. The minimum
            // limits what one paragraph costs, but several multiply.
            quality = quality * (CalculateAscendingQuality(distance, -lines->Gap, 3 * lines->Gap / 2) | minQuality);
        }
    }
    return quality;
}

}

int CountSharedRows(CSInterval rows, const CParagraphs& paragraphs, const CBusinessObjects& objects)
{
    // A row counts once however many things cover it: a date from 100 to 130 beside an address
    // from 110 to 200 gives 20 rows.
    CProfileBuilder profile(rows);
    for (const auto& paragraph : paragraphs)
        profile.Add(GetRows(paragraph->GetRect()));
    for (const CBusinessObject& object : objects)
        profile.Add(GetRows(object.Rect));
    return static_cast<int>(std::ranges::count_if(profile.Build(), [](int count) { return count >= 2; }));
}

CQuality CalculateLetterLayoutQuality(const CLetter& letter)
{
    const int usualHeight = letter.LineHeight, middle = GetCenterY(letter.Context.GetRect());
    const CSInterval rowsAbove(letter.Context.GetRect().top, GetBoundingRect(letter.Body).top);
    // In a region from 0 to 3000 with a line height of 30, the body may begin as low as 1260 at no
    // cost; the rating then falls until 1740.
    CQuality quality = CalculateDescendingQuality(letter.Paragraphs.Size(), 20, 40) *
                       CalculateDescendingQuality(rowsAbove.end, middle - 8 * usualHeight, middle + 8 * usualHeight);
    // Without a signature the head of the page must look like that of a letter: at a line height
    // of 30, the rating rises between 30 and 120 shared rows.
    if (!HasSignature(letter.Objects))
        quality = quality * CalculateAscendingQuality(CountSharedRows(rowsAbove, letter.Paragraphs, letter.Objects),
                                usualHeight, 4 * usualHeight);
    return quality * rateOverlaps(letter) * rateInkAmidText(letter) * rateDistances(letter);
}

}
