/*
 * Reads a margin that has been cut off as a column of text and judges whether it looks like notes.
 * The extracted column is rated by the text it took in, the area it covers, the shape of its lines
 * and the spaces in them. These ratings are multiplied, so a single bad one is enough to reject
 * the margin.
 */
#include "PageModels/MarginText/MarginColumn.h"

#include "PageModels/TextColumnRating.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// The places of paragraphs and captions. None: there are tables or the like, which aren't notes.
std::optional<Vtl::CArray<CSRect>> collectTextPlaces(const CTextColumnDocumentModelObject& column)
{
    Vtl::CArray<CSRect> places;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        switch (object->GetType()) {
        case DMOT_Paragraph:
            places.Add(object->GetRect());
            break;
        // A picture is no text itself, but its captions are; without them their lines would count
        // as missed by the column.
        case DMOT_Picture:
            for (const CCaption* caption : Vtl::CheckedCast<CPictureDocumentModelObject>(object)->GetCaptions())
                places.Add(caption->GetRect());
            break;
        case DMOT_Table:
        case DMOT_TableOfContents:
        case DMOT_Chart:
        case DMOT_IndependentCellsAgglomerate:
            return std::nullopt;
        default:
            break;
        }
    }
    return places;
}

// Most text of the margin must have come into the column.
CQuality rateCoverage(const Image::IRegion& margin, const CMarginLines& lines, const Vtl::CArray<CSRect>& places)
{
    long long area = 0, covered = 0;
    for (const CLineFragment* line : CollectObjectsInRect(lines.GetLines(), GetRegionRect(margin))) {
        // Lines that the border of the margin cuts belong in part to the body, so they count
        // neither for nor against the column.
        if (!margin.ContainsRect(line->GetRect()))
            continue;
        area += GetArea(line->GetRect());
        for (const CSRect& place : places)
            covered += GetArea(line->GetRect() & place);
    }
    // With 8000 pixels of text in the margin, 4000 in the column are worth nothing and 6000 are
    // enough. A margin without whole lines can't be notes.
    return area == 0 ? CQuality::WorstQuality : CalculateAscendingQuality(covered, area / 2, 3 * area / 4);
}

// Lines are longer than high; else they are marks or single letters. The more of them there are, the worse.
CQuality rateLineShapes(const CLineObjects& lines)
{
    constexpr CQuality least(819);
    Vtl::rational proportion = 0;
    // The longest line in proportion decides, so one proper line makes up for short ones such as
    // the end of a paragraph.
    for (const CLineDocumentModelObject* line : lines)
        proportion = std::max(proportion, Vtl::rational(line->GetRect().Width(), line->GetRect().Height()));
    const CQuality quality = CalculateAscendingQuality(proportion, {1, 2}, 4) | least;
    // One line costs the factor once, two to four lines twice, five or more three times: a single
    // mark may be a note, a stack of them hardly.
    return lines.Size() <= 1 ? quality : lines.Size() <= 4 ? quality * quality : quality * quality * quality;
}

CQuality rateSpaces(const CLineObjects& lines)
{
    constexpr CQuality least(960);
    CQuality quality = CQuality::BestQuality;
    for (const CLineDocumentModelObject* line : lines) {
        if (line->GetMaxSpace() != -1) {
            quality =
                quality *
                (CalculateDescendingQuality(line->GetMaxSpace(), 2 * line->GetHeight(), 3 * line->GetHeight()) | least);
        }
    }
    return quality;
}

CQuality rateColumn(const CDocumentModelContext& context, const Image::IRegion& margin, const CMarginLines& lines,
    const Vtl::CPtr<CTextColumnDocumentModelObject>& column)
{
    const auto places = collectTextPlaces(*column);
    // Checked before the other ratings, which need the places.
    if (!places)
        return CQuality::WorstQuality;
    const CTextColumnQualityCalculator calculator(context.PageObjects, context.Has(AF_RotatedImage));
    const CLineObjects columnLines = column->CollectLines().Lines;
    return rateCoverage(margin, lines, *places) *
           calculator.RateCoverage(margin, *calculator.CreateCoveredRegion(columnLines, {column}),
               column->GetMeanLineHeight(), /*acceptPictures*/ true) *
           rateLineShapes(columnLines) * rateSpaces(CollectLinesWithSpaces(*column));
}

}

std::optional<CMarginColumn> ExtractMarginColumn(
    const CDocumentModelContext& context, const CRegionPtr& margin, const CMarginLines& lines, CQuality quality)
{
    constexpr CQuality least(682);
    // The same threshold is applied three times as factors are added. Since they only lower the
    // product, a margin that fails early is spared the extraction or the rating.
    if (quality < least)
        return std::nullopt;
    const auto column = CTextColumnExtractor(
        context, margin, {.ExtractPictures = !context.Has(AF_ProhibitPictures), .SkipSmallClusters = true})
                            .Extract();
    if (!column || column->GetQuality() * quality < least)
        return std::nullopt;
    const CQuality columnQuality = rateColumn(context, *margin, lines, column);
    if (column->GetQuality() * quality * columnQuality < least)
        return std::nullopt;
    // The column's own quality has been tested but isn't multiplied in; callers find it in the
    // column.
    return CMarginColumn{column, quality * columnQuality};
}

}
