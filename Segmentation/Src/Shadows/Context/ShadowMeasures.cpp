#include "Shadows/Context/ShadowMeasures.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

int CalculateTextLinesWeightInRect(const CSRect& rect, const CLines& lines)
{
    int weight = 0;
    for (const CLineFragment* line : lines) {
        const CSRect& own = line->GetRect();
        const int length = GetExtentAlong(own, line->IsVertical).Length();
        const int thickness = GetExtentAcross(own, line->IsVertical).Length();
        if (own.IsEmpty() || length < thickness)
            continue;
        const CQuality quality = line->GetTextQuality() * QualityOfRatio(GetArea(own & rect), GetArea(own));
        weight += InterpolateByQuality(0, length / thickness, quality);
    }
    return weight;
}

int CalculateMeanStrokeThickness(const CLineFragment& line)
{
    long long weightedSum = 0, area = 0;
    for (const auto& word : line.GetWordFragments()) {
        if (!word->RasterInfo || word->RasterInfo->HorzRuns == 0)
            continue;
        weightedSum += word->RasterInfo->BlackPixels / word->RasterInfo->HorzRuns * GetArea(word->GetRect());
        area += GetArea(word->GetRect());
    }
    return area == 0 ? -1 : static_cast<int>(weightedSum / area);
}

CQuality CalculateMinDistanceQuality(
    const CSRect& rect, const CScanImages& images, const CMarginScan& scan, int minMargin, int maxMargin)
{
    return CalculateAscendingQuality(MeasureRectBorder(rect, images, scan, TClearSides::All), minMargin, maxMargin);
}

int CountPageBlackPixelsInRect(const CSRect& rect, const CPageContent& content)
{
    return ImageWrapper::CountBlackPixelsInRect(*content.ExtendedImage->GetImage(), rect);
}

long long CountBlackPixelsInInvertedZones(Image::IImage& image, const Vtl::CArray<const CInvertedZone*>& zones)
{
    long long count = 0;
    for (const CInvertedZone* zone : zones)
        count += ImageWrapper::CountBlackPixelsInRegion(image, *zone->GetRegion());
    return count;
}

Vtl::CArray<CSRect> CollectLargeRectsInRegion(
    const CRasterComponents& components, const Image::IRegion& region, int textHeight)
{
    Vtl::CArray<CSRect> rects;
    for (const CRasterComponent* component : CollectObjectsInRect(components, GetRegionRect(region))) {
        const CSRect& rect = component->GetRect();
        if (std::min(rect.Width(), rect.Height()) >= 5 * textHeight && region.ContainsRect(rect))
            rects.Add(rect);
    }
    return rects;
}

Vtl::CArray<CSRect> CollectStripsOutsidePageRect(const CSRect& pageRect, const CSRect& otherPageRect)
{
    Vtl::CArray<CSRect> strips;
    const auto add = [&](const CSRect& strip) {
        if (!strip.IsEmpty())
            strips.Add(strip);
    };
    const auto& [left, top, right, bottom] = otherPageRect;
    add({left, pageRect.bottom, right, bottom});
    add({left, top, right, pageRect.top});
    add({left, top, pageRect.left, bottom});
    add({pageRect.right, top, right, bottom});
    return strips;
}

bool IntersectsAnyRect(const CSRect& rect, const Vtl::CArray<CSRect>& others)
{
    return std::ranges::any_of(others, [&](const CSRect& other) { return !(rect & other).IsEmpty(); });
}

bool IsRecognizableLanguageGroup(int group)
{
    return group == Glossaro::LG_Latin || group == Glossaro::LG_Cyrillic || group == Glossaro::LG_Hebrew;
}

}
