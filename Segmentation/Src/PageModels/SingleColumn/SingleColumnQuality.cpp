/*
 * Rates a column with its incuts in two stages. First the qualities of the pieces are combined and
 * lowered for incuts of unlikely size, and a good alignment may raise the result. Then
 * RateTextColumn judges the column with a factor for its shape and, through a callback, how well
 * it covers the region beside the incuts. Most ratings here are factors, with the best quality as
 * the neutral one.
 */
#include "PageModels/SingleColumn/SingleColumnQuality.h"

#include "PageModels/SingleColumn/FalseIncuts.h"
#include "PageModels/TextColumnRating.h"
#include "Rxyc/RxycPage.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

CQuality combineQualities(const CTextColumnDocumentModelObject& column, const CAnalyzedIncuts& incuts)
{
    // A page has less than 2^30 pixels.
    Vtl::CArray<CQualityPerPiece> pieces;
    // Each piece goes in with its area in pixels: the column by its full rectangle, an incut by
    // its region.
    pieces.Add({column.GetQuality(), static_cast<int>(GetArea(column.GetRect()))});
    for (const CAnalyzedIncut& incut : incuts)
        pieces.Add({incut.Instance->GetQuality(), static_cast<int>(incut.Instance->GetRegion()->GetArea())});
    return CQuality::CombineQualities(pieces);
}

// Incuts are a few lines large, but smaller than their column.
CQuality rateIncutSizes(const CTextColumnDocumentModelObject& column, const CAnalyzedIncuts& incuts)
{
    const int lineHeight = column.GetMeanLineHeight();
    CQuality quality = CQuality::BestQuality;
    // With -1 as height, the ends of the first ramp below would be 16 and -4, the wrong way round.
    if (lineHeight == -1)
        return quality;
    const auto rate = [&](int size, int columnSize) {
        quality = quality * CalculateAscendingQuality(size, -16 * lineHeight, 4 * lineHeight);
        // In a column 1000 pixels wide, an incut loses nothing up to 800, and the ramp ends at
        // 2000.
        quality = quality * CalculateDescendingQuality(size, 4 * columnSize / 5, 2 * columnSize);
    };
    for (const CAnalyzedIncut& incut : incuts) {
        const CSRect rect = GetRegionRect(*incut.Instance->GetCoveredRegion());
        rate(rect.Width(), column.GetRect().Width());
        rate(rect.Height(), column.GetRect().Height());
    }
    return quality;
}

CQuality getAlignmentBonus(const CTextColumnDocumentModelObject& column)
{
    // Alignment without a paragraph that conforms to it is no evidence, so there is no bonus.
    if (column.GetConformingParagraphsCount() == 0)
        return CQuality::WorstQuality;
    switch (column.GetAlignment()) {
    case TA_Left:
    case TA_Right:
        return CQuality(128);
    case TA_LeftAndRight:
        return CQuality(256);
    case TA_Center:
        return CQuality(85);
    default:
        return CQuality::WorstQuality;
    }
}

bool isSingleLine(const CTextColumnDocumentModelObject& column)
{
    if (column.GetObjects().Size() != 1)
        return false;
    const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(&*column.GetObjects()[0]);
    return paragraph != nullptr && paragraph->GetLines().Size() == 1;
}

// Text that keeps to no common edge is hardly a column.
CQuality rateAlignment(const CTextColumnDocumentModelObject& column)
{
    constexpr CQuality unaligned(896), unalignedText(768), unalignedLine(921);
    // Picture-like objects have no lines that could share an edge, so a column of nothing else is
    // not marked down. The same goes for one without objects.
    if (column.GetAlignment() != TA_Undefined || std::ranges::all_of(column.GetObjects(), [](const auto& object) {
            return GetPictureLikeObjectRect(*object).has_value();
        }))
        return CQuality::BestQuality;
    if (column.GetConformingParagraphsCount() == 0)
        return unaligned;
    // A single line can hardly show an alignment, so its second factor is milder than that for
    // more text.
    return unaligned * (isSingleLine(column) ? unalignedLine : unalignedText);
}

// Incuts along most of a side are a column of their own.
CQuality rateSideIncuts(const CTextColumnDocumentModelObject& column, const CAnalyzedIncuts& incuts)
{
    CTextColumnIncuts records;
    for (const CAnalyzedIncut& incut : incuts)
        records.Add(incut.Incut);
    const int height = column.GetRect().Height();
    // In a column 1000 pixels high, side incuts cost nothing up to 500 pixels, and at 1000 the
    // quality is at its worst.
    return CalculateDescendingQuality(GetSideIncutsHeight(records), height / 2, height);
}

// Beside the incuts, the column must hold all text, and whatever else is framed.
CQuality rateCoverage(const CTextColumnQualityCalculator& calculator, const CDocumentModelContext& context,
    const CTextColumnDocumentModelObject& column, const Image::IRegion& covered, const CAnalyzedIncuts& incuts)
{
    // A copy, because the subtraction would otherwise change the region of the context.
    const CRegionPtr region = context.GetRegion()->Clone();
    for (const CAnalyzedIncut& incut : incuts)
        region->SubtractRect(incut.Incut.Rect);
    const int lineHeight = GetTextHeight(column.GetMeanLineHeight(), context);
    const CSeparatorsBoxes boxes = context.GetRxycPage()->GetSeparatorsBoxes(*region, TRxycBoxesSet::Loose);
    // As the two ratings are multiplied, a good one can't make up for a bad one.
    return calculator.RateEmptyBoxes(*region, covered, lineHeight, boxes) *
           calculator.RateCoverage(*region, covered, lineHeight, /*acceptPictures*/ true);
}

}

CQuality CalculateSingleColumnQuality(const CDocumentModelContext& context,
    const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CAnalyzedIncuts& incuts, bool applyAlignmentBonus)
{
    constexpr CQuality minQualityForBonus(257);
    CQuality quality = combineQualities(*column, incuts) * rateIncutSizes(*column, incuts);
    // Below the minimum the bonus is left out, so that alignment alone can't lift a poor column
    // over the 256 that CSingleColumnDocumentModelGenerator asks for.
    if (applyAlignmentBonus && quality >= minQualityForBonus)
        quality = quality | getAlignmentBonus(*column);
    const CQuality shape = rateAlignment(*column) * rateSideIncuts(*column, incuts);
    // The covered region is known only inside RateTextColumn, so the coverage is rated in a
    // callback.
    return quality * RateTextColumn(context, column, shape, [&](const auto& calculator, const Image::IRegion& covered) {
        return rateCoverage(calculator, context, *column, covered, incuts);
    });
}

}
