#include "PageModels/TextOnlyDocumentModelGenerator.h"

#include "PageModels/TextOnlyDocumentModelInstance.h"
#include "PageModels/TextOnlyLines.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

namespace {

void findObjects(bool isEmergency)
{
    if (isEmergency) {
        NotBuiltYet("Tables");    // unless they are prohibited, as all of these
        NotBuiltYet("Charts");    // with bar charts, without very poor ones
        NotBuiltYet("Pictures");  // screenshots, by the median height of the lines
        NotBuiltYet("Conflicts"); // among these three
    }
    NotBuiltYet("Pictures"); // in what these leave of the region
    // Lines that run into an object are taken apart, and their free words make new lines. Tables, charts and screenshots
    // become obstacles, and the text blocks avoid the regions of all objects.
    NotBuiltYet("Pictures");
}

}

// The variants read one context differently: neither may get the other's instance from the cache.
bool CTextOnlyDocumentModelGenerator::IsEqualTo(const CDocumentModelGenerator& other) const
{
    return CDocumentModelGenerator::IsEqualTo(other) &&
           isEmergency == static_cast<const CTextOnlyDocumentModelGenerator&>(other).isEmergency;
}

Vtl::CPtr<CDocumentModelInstance> CTextOnlyDocumentModelGenerator::GenerateNextInstance()
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    const CWords words = TextOnly::CollectWords(context, isEmergency);
    const CObstacles obstacles = TextOnly::CollectObstacles(context, isEmergency);
    const TextOnly::CLineFragmentPtrs lines = TextOnly::BuildLines(context, words, obstacles, isEmergency);
    findObjects(isEmergency);

    const CTextBlockBuilder builder(page, {.SaveAllText = !isEmergency});
    CUnconstrainedTexts texts;
    for (const auto& block : builder.BuildTextBlocks({lines.begin(), lines.end()}, obstacles))
        texts.Add(CUnconstrainedText::BuildFromRegion(*block, /*isAdditional*/ false, &page));

    SetExhausted();
    return new CTextOnlyDocumentModelInstance(*this, std::move(texts), isEmergency);
}

CQuality CTextOnlyDocumentModelGenerator::CalculateQualityUpperBound() const
{
    return CTextOnlyDocumentModelInstance::FixedQuality;
}

}
