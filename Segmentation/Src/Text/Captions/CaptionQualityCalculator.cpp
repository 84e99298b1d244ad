/*
 * Rates a caption by the widest space in its lines, the separators that cross it and its width,
 * the first and last against the given line height. The three ratings are multiplied, so a poor
 * one isn't made up for by the others.
 */
#include "Text/Captions/CaptionQualityCalculator.h"

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

constexpr CQuality maxHarmlessDivision(512);

// How surely the separator cuts the caption in two: it lies in its middle half, and one of both spans the other.
CQuality calculateDivision(CSeparatorVariant separator, const CSRect& caption)
{
    // For a caption from 100 to 140 the quarter is 10: the place is best from 110 to 130 and worst
    // at either edge.
    const int y = separator.GetCenterY(), quarter = caption.Height() / 4;
    const CQuality place = CalculateAscendingQuality(y, caption.top, caption.top + quarter) *
                           CalculateDescendingQuality(y, caption.bottom - quarter, caption.bottom);
    // Measured by the narrower of both, so a short rule within a wide caption can cover as well as
    // a long one.
    const int span = std::min(separator.GetWidth(), caption.Width());
    const CQuality cover = CalculateAscendingQuality(GetHorzOverlap(separator.GetRect(), caption), span / 2, span);
    return separator.GetQuality() * place * cover;
}

}

CCaptionQualityCalculator::CCaptionQualityCalculator(const CPageContent& content, int lineHeight)
    : content(content), lineHeight(lineHeight)
{
    Vtl::CheckInternal(lineHeight > 0);
}

CQuality CCaptionQualityCalculator::CalculateQuality(const CCaption& caption) const
{
    int maxSpace = 0;
    for (const auto& line : caption.GetLines())
        maxSpace = std::max(maxSpace, line->GetMaxSpace());
    const CQuality bySpaces = CalculateDescendingQuality(maxSpace, 2 * lineHeight, 6 * lineHeight);
    const CQuality byWidth = CalculateAscendingQuality(caption.GetRect().Width(), lineHeight, 4 * lineHeight);
    return bySpaces * calculateSeparatorsQuality(caption) * byWidth;
}

CQuality CCaptionQualityCalculator::calculateSeparatorsQuality(const CCaption& caption) const
{
    // Nothing can be cut in two here, so a rule under a single line does no harm.
    if (caption.GetLines().Size() < 2)
        return CQuality::BestQuality;
    // The strongest separator decides; several weak ones don't add up.
    CQuality division = CQuality::WorstQuality;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(content, caption.GetRect(), false, SK_Visible))
        division = std::max(division, calculateDivision(separator, caption.GetRect()));
    return CalculateDescendingQuality(division.Value(), maxHarmlessDivision.Value(), CQuality::BestQuality.Value());
}

}
