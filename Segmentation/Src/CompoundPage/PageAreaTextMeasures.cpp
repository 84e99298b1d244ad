#include "CompoundPage/PageAreaTextMeasures.h"

#include "CompoundPage/Areas/PageArea.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr CQuality minTextQuality(409);
constexpr int usualHeightInPoints = 10;

bool isProperLine(const CLineFragment& line)
{
    return line.GetTextQuality() >= minTextQuality && line.GetRect().Width() >= 2 * line.GetKernelHeight();
}

bool areHeightsAlike(int a, int b)
{
    return 2 * std::max(a, b) < 3 * std::min(a, b);
}

bool isWithinTenth(int a, int b)
{
    return 9 * std::max(a, b) < 10 * std::min(a, b);
}

// That of the small letters; long lines count more. -1: no lines.
int estimateKernelHeight(const CLines& lines)
{
    Vtl::CArray<CWeightedValue> heights;
    for (const CLineFragment* line : lines)
        heights.Add({line->GetKernelHeight(), line->GetRect().Width()});
    return heights.empty() ? -1 : std::max(GetWeightedMedian(heights), 1);
}

// Of a number or a few capitals the kernel is the whole height, half as high again as small letters would be.
bool hasHeight(const CLineFragment& line, int textHeight)
{
    const int kernelHeight = line.GetKernelHeight(), height = line.GetRect().Height();
    return areHeightsAlike(kernelHeight, textHeight) ||
           (line.GetRect().Width() < 3 * kernelHeight && 5 * kernelHeight > 4 * height &&
               areHeightsAlike(2 * height / 3, textHeight));
}

}

void MeasurePageAreaText(const CDocumentModelContext& context, CPageArea& area)
{
    const CPageArea* const parent = area.GetParent();
    CLines lines = area.GetObjects().GetSources<CLineFragment>(area.GetRect());
    std::erase_if(lines, [](const CLineFragment* line) { return !isProperLine(*line); });

    int textHeight = estimateKernelHeight(lines);
    if (textHeight == -1) {
        textHeight = parent != nullptr
                         ? parent->GetTextHeight()
                         : PointsToPixels(usualHeightInPoints, context.PageObjects->GetContent()->GetResolution());
    }

    // Headlines stand further apart. The letters of Arabic text differ too much for this.
    if (context.PageObjects->GetLanguageInfo()->GetLanguageGroup() != Glossaro::LG_Arabic)
        std::erase_if(lines, [&](const CLineFragment* line) { return !hasHeight(*line, textHeight); });
    const int wholeHeight = 3 * textHeight / 2;
    const int step =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->EstimateLineSpacing(lines, wholeHeight);
    int interlineGap = std::max(step, wholeHeight + 1) - textHeight; // a smaller step is one within a slanting line
    if (step == -1) {
        interlineGap = parent != nullptr && isWithinTenth(textHeight, parent->GetTextHeight())
                           ? parent->GetInterlineGap()
                           : textHeight * 3 / 2;
    }
    area.SetTextMeasures(textHeight, interlineGap);
}

}
