#include "PageModels/TextOnlyDocumentModelGenerator.h"

#include "PageModels/TextOnlyDocumentModelInstance.h"
#include "PageModels/TextOnlyLines.h"
#include "Tables/TablesExtractor.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

namespace {

using TextOnly::CLineFragmentPtrs;

CTables findTables(const CDocumentModelContext& context, bool isEmergency)
{
    if (!isEmergency || context.Has(AF_ProhibitTables))
        return {};
    NotBuiltYet("Charts");    // with bar charts, without very poor ones
    NotBuiltYet("Pictures");  // screenshots, by the median height of the lines
    NotBuiltYet("Conflicts"); // among these three
    return CTablesExtractor(context.GetRegion(), context.PageObjects, context.Recognizer,
        {.IsSeparatorsOnly = !context.IsFullTableDetectionAllowed(),
            .IsAggressive = context.Has(AF_AggressiveTableExtraction)})
        .Extract();
}

// Lines that run into a table are taken apart, and what lies outside makes new lines that keep out of it.
void rebuildLinesAroundTables(const CDocumentModelContext& context, const CTables& tables, bool isEmergency,
    CObstacles& obstacles, CLineFragmentPtrs& lines)
{
    if (tables.empty())
        return;
    obstacles.insert(obstacles.end(), tables.begin(), tables.end());
    const auto isInTable = [&](const auto& object) {
        return std::ranges::any_of(
            tables, [&](const auto& table) { return Intersects(table->GetRect(), object->GetRect()); });
    };
    CWords freeWords;
    for (const auto& line : lines) {
        if (isInTable(line))
            std::ranges::copy_if(line->GetWordFragments(), std::back_inserter(freeWords), std::not_fn(isInTable));
    }
    std::erase_if(lines, isInTable);
    lines.AppendArray(TextOnly::BuildLines(context, freeWords, obstacles, isEmergency));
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
    CObstacles obstacles = TextOnly::CollectObstacles(context, isEmergency);
    CLineFragmentPtrs lines = TextOnly::BuildLines(context, words, obstacles, isEmergency);
    CTables tables = findTables(context, isEmergency);
    NotBuiltYet("Pictures"); // in what these leave of the region; lines and text blocks keep out of them, too
    rebuildLinesAroundTables(context, tables, isEmergency, obstacles, lines);
    Vtl::CArray<CRegionPtr> tableRegions;
    for (const auto& table : tables)
        tableRegions.Add(Image::CreateRegion(table->GetRect()));

    const CTextBlockBuilder builder(page, {.SaveAllText = !isEmergency});
    CUnconstrainedTexts texts;
    for (const auto& block : builder.BuildTextBlocks({lines.begin(), lines.end()}, obstacles, tableRegions))
        texts.Add(CUnconstrainedText::BuildFromRegion(*block, /*isAdditional*/ false, &page));

    SetExhausted();
    return new CTextOnlyDocumentModelInstance(*this, std::move(texts), std::move(tables), isEmergency);
}

CQuality CTextOnlyDocumentModelGenerator::CalculateQualityUpperBound() const
{
    return CTextOnlyDocumentModelInstance::FixedQuality;
}

}
