/*
 * Tells the host what is still to be detected in tables, runs the detection in texts and cells,
 * and checks the outcome. SetCellAnalysisParams and DetectTableCellsOrientation ask the same two
 * private predicates, so a table announces just what is detected later, as long as the settings
 * stay the same between the calls. The check comes last: a text whose rotation is still unknown
 * fails it, and one failing block makes the whole tree invalid.
 */
#include "FoundLayout/ExportServices.h"

#include "Context/Settings.h"
#include "FoundLayout/FoundBlock.h"
#include "Platform/Document/Services.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

namespace {

constexpr int unknown = -1; // of a mode or property of the host's blocks
constexpr int cellsLanguageMode = 2;

Vtl::CPtr<IPageServices> createPageServices()
{
    return Vtl::CreateObject<IPageServices>(u"Velmora.PageServices");
}

// AnalysisParams and TextOrientation must be set. A mode other than 0 counts as work still to do,
// even if the property itself is known by now.
bool isValidText(const Corvaine::ITextBlock& text)
{
    const Corvaine::ITextBlockAnalysisParams& params = *text.AnalysisParams;
    const bool isLeftToDetect =
        params.LanguageMode == unknown || params.OrientationMode != 0 || params.InversionMode != 0;
    return !isLeftToDetect && text.TextOrientation->Rotation != Corvaine::RT_Unknown &&
           text.TextOrientation->Direction != unknown && text.Inverted != unknown;
}

bool isValidForItsType(const Corvaine::IBlock& block)
{
    switch (block.GetType()) {
    case Corvaine::BT_Text:
        return isValidText(*Vtl::CheckedCast<Corvaine::ITextBlock>(&block));
    case Corvaine::BT_Separator:
        return Vtl::CheckedCast<Corvaine::ISeparatorBlock>(&block)->GetSeparatorsCount() > 0;
    default:
        // Types without a rule of their own pass up to BT_SeparatorsBox, so the order of the enum
        // matters here.
        return block.GetType() <= Corvaine::BT_SeparatorsBox;
    }
}

}

void CExportServices::SetCellAnalysisParams(Corvaine::ITableBlock& table) const
{
    const bool detectsInversion = shouldDetectCellsInversion();
    const bool detectsOrientation = shouldDetectCellsOrientation();

    table.LanguageInfo = session.Page->GetLanguageInfo();
    table.AnalysisParams = Vtl::CreateObject<Corvaine::ITextBlockAnalysisParams>(u"Corvaine.TextBlockAnalysisParams");
    table.AnalysisParams->LanguageMode = cellsLanguageMode;
    table.AnalysisParams->OrientationMode = detectsOrientation;
    table.AnalysisParams->InversionMode = detectsInversion;
    // Null leaves the rotation of the cells open. When nothing will detect it, they must be given
    // a definite one, here upright rows.
    table.TextOrientation = detectsOrientation ? nullptr : CreateTextOrientation(/*isVertical*/ false);
    table.Inverted = detectsInversion ? Corvaine::TI_Unknown : Corvaine::TI_DarkOnLight;
}

void CExportServices::DetectOrientationInBlocks(Corvaine::IBlock& block) const
{
    if (auto* const text = dynamic_cast<Corvaine::ITextBlock*>(&block)) {
        // A rotation that is known already is kept. Vertical text arrives here with RT_Unknown
        // from CreateTextOrientation.
        if (text->TextOrientation->Rotation == Corvaine::RT_Unknown)
            createPageServices()->DetectTextBlockOrientation(*session.Page, *text);
    } else if (auto* const table = dynamic_cast<Corvaine::ITableBlock*>(&block)) {
        DetectTableCellsOrientation(*table);
    } else if (const auto* const children = block.GetBlocks()) {
        // Only blocks that are neither text nor table are searched for children; a table is
        // handled as a whole above.
        for (const auto& child : *children)
            DetectOrientationInBlocks(*child);
    }
}

void CExportServices::DetectTableCellsOrientation(Corvaine::ITableBlock& table) const
{
    if (shouldDetectCellsInversion())
        createPageServices()->DetectCellsInversion(*session.Page, table);
    if (shouldDetectCellsOrientation())
        createPageServices()->DetectCellsOrientation(*session.Page, table);
}

bool CExportServices::IsValidBlock(Corvaine::IBlock& block)
{
    // The order counts: the region is tested for null before it is asked whether it is empty.
    if (block.BlockMode == unknown || block.Region == nullptr || block.Region->IsEmpty() || !isValidForItsType(block))
        return false;
    const auto* const children = block.GetBlocks();
    return children == nullptr ||
           std::ranges::all_of(*children, [](const auto& child) { return IsValidBlock(*child); });
}

bool CExportServices::IsValidLayout(const Corvaine::ILayout& layout)
{
    Corvaine::IContainerBlock& root = *layout.GetRoot();
    // A page on which nothing was found is still valid, though its root has an empty region. With
    // a single block in it, the root has to meet the same rules as other blocks.
    return root.GetBlocks()->empty() ? root.BlockMode != unknown && root.Region != nullptr : IsValidBlock(root);
}

bool CExportServices::shouldDetectCellsInversion() const
{
    return !GetAnalyzeOnlyHeaderSetting() && session.TableParams->Has(TTableOption::DetectCellsInversion);
}

bool CExportServices::shouldDetectCellsOrientation() const
{
    return !GetAnalyzeOnlyHeaderSetting() && session.Recognizer->IsAvailable() &&
           session.TableParams->Has(TTableOption::DetectCellsOrientation);
}

}
