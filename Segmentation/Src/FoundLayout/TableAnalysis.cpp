/*
 * Finds the grid of a table whose area is already known and returns it as a found table block.
 * Both entry points work on a clone of the region, since the helpers shrink or extend the area in
 * place. A table analyser is set up from the area's lines and columns, and its structure then goes
 * through a container filler to become the block. The two differ when no structure is found: a
 * plain region gives null, a host's table gets a fallback structure.
 */
#include "FoundLayout/TableAnalysis.h"

#include "Context/EntryGuard.h"
#include "Context/Settings.h"
#include "FoundLayout/Creator/FoundContainerFiller.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"

namespace Velmora {

namespace {

// For an area that is one table. That of a source document shrinks to its text.
CTableAnalyzer createTableAnalyzer(Image::IRegion& area, const CSessionArguments& session)
{
    const Corvaine::ILanguageInfo& language = *session.Page->GetLanguageInfo();
    const Vtl::CPtr<CLineFragments> lines = language.TextType == Corvaine::TT_Source
                                                ? BuildLinesAndFitRegion(area, session.Page)
                                                : BuildLinesForTableAnalysis(area, session.Page);
    // The rectangle is read after the lines are built, because building them may have fitted the
    // area to the text.
    return CTableAnalyzer({.Rect = GetRegionRect(area),
        .Page = session.Page,
        .Recognizer = session.Recognizer,
        .Lines = lines,
        .TableColumns = BuildColumns(*session.Page, *lines, /*allowDifferentWidths*/ false),
        .AllowAnyCellShape = Glossaro::IsRtlScript(language.GetLanguageGroup()),
        .IsAggressive = session.PageParams->Has(TPageOption::AggressiveTableDetection),
        .IsSingleTableMode = true});
}

// The table may reach beyond its area.
Vtl::CPtr<CFoundTableBlock> createFoundTable(
    Image::IRegion& area, const CTableStructure& structure, const Corvaine::IPageObjects& page)
{
    // The area must grow before the filler receives it, so that it takes in the whole structure.
    area.UniteWithRect(structure.GetRect());
    CFoundContainerFiller filler(*page.GetContent(), area);
    filler.AddTable(structure, /*needsTableAnalysis*/ false);
    // The filler was given one table and nothing else, so the first child is that table.
    return Vtl::CheckedCast<CFoundTableBlock>(filler.GetContainer()->GetChildren()[0]);
}

}

Vtl::CPtr<CFoundTableBlock> AnalyzeTableRegion(const Image::IRegion& region, const CSessionArguments& session)
{
    const CRegionPtr area = region.Clone();
    const Vtl::CPtr<CTableStructure> structure =
        createTableAnalyzer(*area, session).Analyze(GetEnabledTableModels(*session.TableParams));
    return structure != nullptr ? createFoundTable(*area, *structure, *session.Page) : nullptr;
}

Vtl::CPtr<CFoundTableBlock> AnalyzeTableBlock(const Vtl::CPtr<Corvaine::ITableBlock>& table,
    const CSessionArguments& session, const Vtl::CPtr<Corvaine::IProgressCallback>& callback)
{
    const CRegionPtr area = table->Region->Clone();
    // The host's region is not in page coordinates. The clone is converted before the analyser
    // takes its rectangle from it.
    session.Page->ConvertToPage(*area);
    const CTableAnalyzer analyzer = createTableAnalyzer(*area, session);
    // Analysis of the header alone ignores the enabled table models.
    Vtl::CPtr<CTableStructure> structure = GetAnalyzeOnlyHeaderSetting()
                                               ? analyzer.AnalyzeHeaderOnly()
                                               : analyzer.Analyze(GetEnabledTableModels(*session.TableParams));
    if (structure == nullptr) {
        // The host is told first; the fallback then guarantees that there is a structure to build
        // the block from.
        NotifyHost(callback, Corvaine::N_NoTable, table);
        structure = analyzer.CreateFallbackStructure();
    }
    return createFoundTable(*area, *structure, *session.Page);
}

}
