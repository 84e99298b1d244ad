#include "CompoundPage/PageAreaTextMeasures.h"

#include "CompoundPage/Areas/PageArea.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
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

}

void MeasurePageAreaText(const CDocumentModelContext& context, CPageArea& area)
{
    const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    const CPageArea* const parent = area.GetParent();
    CLines lines = area.GetObjects().GetSources<CLineFragment>(area.GetRect());
    std::erase_if(lines, [](const CLineFragment* line) { return !isProperLine(*line); });

    int textHeight = extraction->EstimateTextHeight(lines);
    if (textHeight == -1) {
        textHeight = parent != nullptr
                         ? parent->GetTextHeight()
                         : PointsToPixels(usualHeightInPoints, context.PageObjects->GetContent()->GetResolution());
    }

    // Headlines stand further apart. The letters of Arabic text differ too much for this.
    if (context.PageObjects->GetLanguageInfo()->GetLanguageGroup() != Glossaro::LG_Arabic) {
        std::erase_if(lines, [&](const CLineFragment* line) {
            return !areHeightsAlike(extraction->EstimateTextHeight(CLines{line}), textHeight);
        });
    }
    int lineSpacing = extraction->EstimateLineSpacing(lines, textHeight);
    if (lineSpacing == -1) {
        lineSpacing = parent != nullptr && isWithinTenth(textHeight, parent->GetTextHeight()) ? parent->GetLineSpacing()
                                                                                              : textHeight * 3 / 2;
    }
    area.SetTextMeasures(textHeight, lineSpacing);
}

}
