/*
 * Rates a text column by multiplying separate judgements, so one bad judgement is enough to sink
 * it. The rating collects the column's lines, lets the caller judge the area they cover and then
 * rates gaps and pictures. Two helpers choose lines with usable spaces and supply a text height.
 */
#include "PageModels/TextColumnRating.h"

#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

CQuality RateTextColumn(const CDocumentModelContext& context, const Vtl::CPtr<CTextColumnDocumentModelObject>& column,
    CQuality quality, const CAreaRating& rateArea)
{
    if (quality == CQuality::WorstQuality)
        return quality;
    const CTextColumnQualityCalculator calculator(context.PageObjects, context.Has(AF_RotatedImage));
    const CLineObjects lines = column->CollectLines().Lines;
    quality = quality * calculator.RateCuts(lines, *column);
    // A product cannot recover from the worst quality, so the remaining ratings are skipped.
    if (quality == CQuality::WorstQuality)
        return quality;
    quality = quality * rateArea(calculator, *calculator.CreateCoveredRegion(lines, {column}));
    if (quality == CQuality::WorstQuality)
        return quality;
    // Gaps in lines are judged on a second collection of lines, which for Thai and Burmese leaves
    // out those aligned on both sides.
    return quality * calculator.RateGapsBetweenMembers(*column) *
           calculator.RateGapsInLines(CollectLinesWithSpaces(*column), *column) *
           calculator.RatePicturesOverlap(*column);
}

CLineObjects CollectLinesWithSpaces(const CTextColumnDocumentModelObject& column)
{
    const int group = column.GetSource()->GetLanguageInfo()->GetLanguageGroup();
    const bool isWithoutSpaces = group == Glossaro::LG_Thai || group == Glossaro::LG_Burmese;
    return column.CollectLines(isWithoutSpaces ? AllTextAlignments - TA_LeftAndRight : AllTextAlignments).Lines;
}

int GetTextHeight(int meanLineHeight, const CDocumentModelContext& context)
{
    return meanLineHeight != -1
               ? meanLineHeight
               : CTextColumnQualityCalculator::GetDefaultTextHeight(context.PageObjects->GetContent()->GetResolution());
}

}
