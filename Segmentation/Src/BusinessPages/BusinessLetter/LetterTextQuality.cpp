/*
 * Rates how well the parts of a letter account for its text, in two ways. One compares the page
 * with a region made from the lines, the columns and the rectangles of the objects, so text that
 * was left out shows. The other starts with the columns of the body, gives up early if they are
 * poor, and then weighs the quality of the texts against the arrangement of everything around
 * them. Both only read the letter, and most partial ratings are factors of a product.
 */
#include "BusinessPages/BusinessLetter/LetterQuality.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/WeightedMean.h"

namespace Velmora {

namespace {

CTextColumnQualityCalculator createCalculator(const CLetter& letter)
{
    return CTextColumnQualityCalculator(letter.Context.PageObjects, letter.Context.Has(AF_RotatedImage));
}

// How little of the page's text lies outside the covered region.
CQuality rateCoverage(const CLetter& letter, const Image::IRegion& covered)
{
    return createCalculator(letter).RateCoverage(
        *letter.Context.GetRegion(), covered, letter.LineHeight, /*acceptPictures*/ false);
}

// The rectangles of everything, in this order.
Vtl::CArray<CSRect> collectRects(const CLetter& letter, bool withBody)
{
    Vtl::CArray<CSRect> rects;
    if (withBody) {
        for (const auto& column : letter.Body)
            rects.Add(column->GetRect());
    }
    for (const auto& paragraph : letter.Paragraphs)
        rects.Add(paragraph->GetRect());
    for (const CBusinessObject& object : letter.Objects)
        rects.Add(object.Rect);
    return rects;
}

// The body

// As one column of text.
CQuality rateColumn(const CLetter& letter, const CTextColumnDocumentModelObject& column)
{
    constexpr CQuality minSplitQuality(960);
    const CTextColumnQualityCalculator calculator = createCalculator(letter);
    // The coverage is made for the region of this column alone, so cuts elsewhere on the page
    // don't count against it.
    const CRxycCoverage coverage = letter.Context.GetRxycPage()->CreateCoverage(*column.GetRegion(), minSplitQuality);
    const CQuality quality = calculator.RateBlockCuts(coverage, column);
    // The product would be the worst quality anyway, so the lines needn't be collected for the
    // second rating.
    return quality <= CQuality::WorstQuality ? CQuality::WorstQuality
                                             : calculator.RateCuts(column.CollectLines().Lines, column) * quality;
}

CQuality rateColumns(const CLetter& letter)
{
    // One badly cut column lowers the whole body, however good the others are.
    CQuality quality = CQuality::BestQuality;
    for (const auto& column : letter.Body)
        quality = quality * rateColumn(letter, *column);
    return quality;
}

// Text that is aligned is surer.
CQuality combineTextQualities(const CLetter& letter)
{
    // An unaligned column of quality 512 falls to 448. Missing alignment lowers the columns, while
    // alignment raises the other paragraphs, which lose nothing without it.
    constexpr CQuality unalignedFactor(896), alignedBonus(128);
    Vtl::CArray<CQualityPerPiece> pieces;
    const auto add = [&](CQuality quality, const CSRect& rect) {
        // The area is the weight, so a small note hardly changes the result of a large body.
        pieces.Add({quality, static_cast<int>(GetArea(rect))});
    };
    for (const auto& column : letter.Body) {
        const CQuality quality = column->GetQuality();
        add(column->GetAlignment() == TA_Undefined ? quality * unalignedFactor : quality, column->GetRect());
    }
    for (const auto& paragraph : letter.Paragraphs) {
        const CQuality quality = paragraph->GetQuality();
        add(paragraph->GetAlignment() != TA_Undefined ? quality | alignedBonus : quality, paragraph->GetRect());
    }
    return CQuality::CombineQualities(pieces);
}

// What is around the body

// Wide texts below each other keep a gap.
CQuality rateGapsBetweenTexts(const CLetter& letter)
{
    const int unit = letter.LineHeight;
    CQuality quality = CQuality::BestQuality;
    const auto add = [&](const CSRect& text, const CSRect& other) {
        // Taking 30 line heights off both sides leaves nothing of a text narrower than 60, so only
        // wide paragraphs are tested. The other text may have any width.
        if (Intersects(GetColumns(Inflated(text, -30 * unit, 0)), GetColumns(other))) {
            // Negative if the two share rows, which then rates as too close. At a line height of
            // 40, a gap up to 10 is worst and one from 30 on costs nothing.
            const int gap = std::max(text.top, other.top) - std::min(text.bottom, other.bottom);
            quality = quality * !CalculateDescendingQuality(gap, unit / 4, 3 * unit / 4);
        }
    };
    for (int i = 0; i < letter.Paragraphs.Size(); ++i) {
        const CSRect& rect = letter.Paragraphs[i]->GetRect();
        // Starting behind the current paragraph rates each pair of them once.
        for (int j = i + 1; j < letter.Paragraphs.Size(); ++j)
            add(rect, letter.Paragraphs[j]->GetRect());
        for (const auto& column : letter.Body)
            add(rect, column->GetRect());
    }
    return quality;
}

// A paragraph as wide as the body and close to it should be part of it.
CQuality rateWideNeighbours(const CLetter& letter)
{
    const CSRect body = GetBoundingRect(letter.Body);
    CWeightedMean widths;
    for (const auto& column : letter.Body)
        widths.Add(column->GetRect().Width(), column->GetRect().Height());
    const int width = widths.Get();

    CQuality lostPart = CQuality::WorstQuality;
    for (const auto& paragraph : letter.Paragraphs) {
        const CSRect& rect = paragraph->GetRect();
        const int gap = std::max(rect.top, body.top) - std::min(rect.bottom, body.bottom);
        // Both must hold for a loss: near and wide. With a body width of 1200, a paragraph up to
        // 800 wide costs nothing even if it touches the body, and one from 1600 on counts fully.
        lostPart = lostPart | CalculateDescendingQuality(gap, 2 * letter.LineHeight, 8 * letter.LineHeight) *
                                  CalculateAscendingQuality(rect.Width(), 2 * width / 3, 4 * width / 3);
    }
    return !lostPart;
}

// Paragraphs and objects that reach into the rows of the body.
CQuality rateObjectsBesideBody(const CLetter& letter, const Vtl::CArray<CSRect>& objects)
{
    const int unit = letter.LineHeight;
    CQuality quality = CQuality::BestQuality;
    for (const CSRect& rect : objects) {
        for (const auto& column : letter.Body) {
            const CSRect& text = column->GetRect();
            // An object may reach four line heights into a column from above or from below.
            // Deeper, or in the middle of the column, even a low one rules the letter out.
            if (rect.top + 4 * unit < text.bottom && text.top < rect.bottom - 4 * unit)
                return CQuality::WorstQuality;
            quality = quality * CalculateDescendingQuality(GetVertOverlap(rect, text), 2 * unit, 8 * unit);
        }
    }
    return quality;
}

CQuality rateSurroundings(const CLetter& letter)
{
    const CSInterval rows = GetRows(GetBoundingRect(letter.Body));
    Vtl::CArray<CSRect> beside = collectRects(letter, /*withBody*/ false);
    // Tested against the rows of the whole body, so an object between two columns that stand below
    // each other counts as well.
    std::erase_if(beside, [&](const CSRect& rect) { return !Intersects(GetRows(rect), rows); });
    // Up to four things beside the body cost nothing; eight or more give the worst quality.
    return rateWideNeighbours(letter) * rateObjectsBesideBody(letter, beside) *
           CalculateDescendingQuality(beside.Size(), 4, 8);
}

// The body holds most of the text, and the objects cover less than it.
CQuality rateAreas(const CLetter& letter)
{
    const long long body = SumRectAreas(letter.Body), others = SumRectAreas(letter.Paragraphs);
    // With a body of 100000 pixels, other paragraphs may cover as much without loss, and objects
    // half as much. Objects of 150000 give the worst quality.
    return CalculateAscendingQuality(body, others / 4, others) *
           CalculateDescendingQuality(GetUnitedArea(letter.Objects), body / 2, 3 * body / 2);
}

// Seals and letterheads are a few lines high, and no object lies on others.
CQuality rateObjectShapes(const CLetter& letter)
{
    CQuality quality = CQuality::BestQuality;
    long long area = 0;
    for (const CBusinessObject& object : letter.Objects) {
        area += GetArea(object.Rect);
        // Signatures are exempt because they may be low; other objects lose quality below three
        // line heights.
        if (object.Kind != TBusinessObjectKind::Signature)
            quality = quality * CalculateAscendingQuality(object.Rect.Height(), 0, 3 * letter.LineHeight);
    }
    const long long unitedArea = GetUnitedArea(letter.Objects);
    // The sum of the areas exceeds the united area by what is covered more than once. Two objects
    // of 600 in the same place give 1200 against 600, and the difference of 600 is the worst case.
    return quality * CalculateDescendingQuality(area - unitedArea, unitedArea / 2, unitedArea);
}

}

CQuality CalculateLetterTextQuality(const CLetter& letter)
{
    CLineObjects lines;
    // Paragraphs take part through their lines and not their rectangles, unlike in the rating of
    // the body.
    for (const auto& paragraph : letter.Paragraphs)
        lines.AppendArray(paragraph->GetLines());
    CTextColumnQualityCalculator::CColumns columns;
    for (const auto& column : letter.Body) {
        lines.AppendArray(column->CollectLines().Lines);
        columns.Add(column);
    }
    const CRegionPtr covered = createCalculator(letter).CreateCoveredRegion(lines, columns);
    // Ink within an object counts as explained even if no line was made of it.
    for (const CBusinessObject& object : letter.Objects)
        covered->UniteWithRect(object.Rect);
    return rateCoverage(letter, *covered);
}

CQuality CalculateLetterBodyQuality(const CLetter& letter)
{
    constexpr CQuality minColumnsQuality(341);
    const CQuality columns = rateColumns(letter);
    // Comes first because it spares the remaining ratings for a body that is cut badly.
    if (columns < minColumnsQuality)
        return CQuality::WorstQuality;
    // Here whole rectangles cover the page, and up to 17 paragraphs cost nothing, while 27 or more
    // are the worst case.
    const CQuality surroundings =
        rateCoverage(letter, *CreateRegionFromSRects(collectRects(letter, /*withBody*/ true))) *
        CalculateDescendingQuality(letter.Paragraphs.Size(), 17, 27) * rateGapsBetweenTexts(letter) *
        rateSurroundings(letter) * rateAreas(letter) * rateObjectShapes(letter);
    // The surroundings weigh four times as much as the texts. The columns are multiplied in at the
    // end, so nothing else can make up for bad cuts.
    return CQuality::CombineQualities(combineTextQualities(letter), 1, surroundings, 4) * columns;
}

}
