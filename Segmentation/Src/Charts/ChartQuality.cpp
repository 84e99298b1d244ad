#include "Charts/ChartQuality.h"

#include "Platform/Objects/FuzzyInterval.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// The length of the separator that lies in the chart, if it comes from outside.
int getPenetration(const CSRect& separator, bool isVertical, const CSRect& chart)
{
    const CSInterval across = GetExtentAcross(separator, isVertical), chartAcross = GetExtentAcross(chart, isVertical);
    const bool isBetweenSides = chartAcross.start < across.start && across.end < chartAcross.end;
    return isBetweenSides && !Contains(chart, separator)
               ? GetOverlap(GetExtentAlong(separator, isVertical), GetExtentAlong(chart, isVertical))
               : 0;
}

// How little a chart loses at worst by one separator.
CQuality getLeastQuality(const CSeparatorVariant& separator)
{
    return CQuality(separator.IsBlack() ? 682 : separator.IsDotted() ? 768 : 896);
}

}

CQuality CalculateCutQuality(const CChart& chart, const CChartsArea& area)
{
    CQuality quality = CQuality::BestQuality;
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant& separator :
            CollectSeparatorVariantsInRect(area.GetContent(), chart.GetRect(), isVertical, SK_Visible)) {
            const int inside = getPenetration(separator.GetRect(), isVertical, chart.GetRect());
            const int outside = GetExtentAlong(separator.GetRect(), isVertical).Length() - inside;
            CQuality end =
                CalculateDescendingQuality(std::min(inside, outside), area.TextHeight / 2 + 1, 3 * area.TextHeight + 1);
            if (separator.IsGradient())
                end = end | (end * !separator.GetQuality());
            quality = quality * (end | getLeastQuality(separator));
        }
    }
    return quality;
}

CQuality CalculateProportionsQuality(const CChart& chart, const CChartsArea& area)
{
    const int width = chart.GetRect().Width(), height = chart.GetRect().Height();
    const int textHeight = std::max(chart.GetTextHeight(), area.TextHeight);
    return CalculateAscendingQuality(width, 3 * textHeight - 1, 6 * textHeight + 1) *
           CalculateAscendingQuality(height, 2 * textHeight - 1, 3 * textHeight + 1) *
           CalculateDescendingQuality(height, 5 * width, 10 * width);
}

CQuality CalculateLabelQuality(const CAdditionalTextBlock& block, const CChart& chart, const CChartsArea& area)
{
    constexpr CQuality minTextQuality(410);
    CSRect longLines;
    for (const auto& line : block.GetLines()) {
        const CSRect& rect = line->GetRect();
        if (GetExtentAlong(rect, block.IsVertical()).Length() >
                3 * GetExtentAcross(rect, block.IsVertical()).Length() &&
            line->GetTextQuality() >= minTextQuality)
            longLines |= rect;
    }
    const int fewLines = 5 * std::min(area.TextHeight, block.GetLineHeight());
    const int mostOfChart = 3 * GetExtentAcross(chart.GetRect(), block.IsVertical()).Length() / 4;
    return CalculateDescendingQuality(GetExtentAcross(longLines, block.IsVertical()).Length(), fewLines,
        std::max(fewLines + 1, std::min(4 * fewLines, mostOfChart)));
}

CQuality CalculateWordQuality(const CWordFragment& word, const CChart& chart, const CChartsArea& area)
{
    if (!area.IsSourceText() && word.IsXPicture())
        return CQuality::BestQuality;
    const int textHeight = area.TextHeight;
    const CFuzzyIntervalBase<int> usualHeight(
        textHeight / 2 - 1, 3 * textHeight / 4 - 1, 2 * textHeight, 3 * textHeight + 1);
    const CQuality textQuality = area.IsSpecialLanguage()
                                     ? CalculateAscendingQuality(word.TextQuality.Value(), 0, 512)
                                     : CalculateAscendingQuality(word.TextQuality.Value(), 159, 982);
    const CQuality quality =
        usualHeight.GetMembership(GetExtentAcross(word.GetRect(), word.IsVertical).Length()) * textQuality;
    if (quality == CQuality::BestQuality)
        return quality;
    const CQuality smallness = CalculateSmallnessQuality(word.GetRect(), chart, area);
    return std::max(quality, smallness | (!quality * smallness));
}

CQuality CalculateThinInkQuality(const CWordFragment& word, const CChart& chart, const CChartsArea& area)
{
    if (word.RasterInfo == nullptr)
        return CQuality::BestQuality;
    const CSRect& rect = word.GetRect();
    const int textHeight = chart.GetTextHeight() != -1 ? chart.GetTextHeight() : area.TextHeight;
    const int large = std::min(8 * textHeight, std::min(chart.GetRect().Width(), chart.GetRect().Height()) / 4);
    const int dense = static_cast<int>((4 * GetArea(rect) + 5) / 10);
    return std::min(CalculateDescendingQuality(rect.Width(), large / 2, large),
               CalculateDescendingQuality(rect.Height(), large / 2, large)) |
           CalculateDescendingQuality(word.RasterInfo->BlackPixels, dense / 2, dense);
}

CQuality CalculateSmallnessQuality(const CSRect& rect, const CChart& chart, const CChartsArea& area)
{
    // On the pictures of a source document hardly anything is too small to tell.
    const bool isSynthetic = area.Page->IsSourceImageSynthetic();
    const bool isOnPictures = isSynthetic && chart.IsXPictureChart();
    const bool isCovered = isOnPictures && area.Page->HasSourceObjects() &&
                           DoPicturesCover(CollectXPictures(area.GetContent(), rect), rect);
    const int unit = isCovered ? 0 : area.GetPixels(3);
    const int speck = isOnPictures ? 1 : 3;
    const int smallest = std::max(unit, speck);
    const CQuality least(isCovered ? 256 : 512);

    const int size = rect.Width() + rect.Height();
    const int chartShare = (chart.GetRect().Width() + chart.GetRect().Height()) / 10;
    return CalculateDescendingQuality(size, smallest, 24 * unit + 1 + speck) | least |
           CalculateDescendingQuality(size, chartShare / 32 + smallest, chartShare + 1 + smallest);
}

CWords CollectXPictures(const CPageContent& content, const CSRect& rect)
{
    CWords pictures = CollectObjectsInRect(*content.WordFragments, rect);
    std::erase_if(pictures, [](const CWordFragment* word) { return !word->IsXPicture(); });
    return pictures;
}

bool DoPicturesCover(const CWords& pictures, const CSRect& rect)
{
    long long covered = 0;
    for (const CWordFragment* picture : pictures)
        covered += GetArea(picture->GetRect() & rect);
    return 3 * covered > 2 * GetArea(rect);
}

}
