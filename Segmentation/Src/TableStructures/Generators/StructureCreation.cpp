#include "TableStructures/Generators/StructureCreation.h"

#include "TableGrid/TableLinesSplitter.h"
#include "TableGrid/TableText.h"
#include "TableHeaders/TableHeaderStructuresGenerator.h"

namespace Velmora {

Vtl::CPtr<const CTableHeaderStructure> FindTableHeader(
    const CTableStructuresGeneratorsCommonParams& params, const CTableSplitPoints& splitPoints)
{
    if (params.AverageLineHeight < 1 || splitPoints.Horizontal.empty())
        return nullptr;
    const CTableHeaderAnalysisCommonParams headerParams(params, splitPoints.Horizontal, splitPoints.Vertical);
    const CTableHeaderStructures headers = CTableHeaderStructuresGenerator(headerParams).GenerateStructures();
    return headers.empty() ? nullptr : headers[0];
}

Vtl::CPtr<CTableStructure> CreateTableStructure(
    const CTableStructuresGeneratorsCommonParams& params, TTableModel model, const CTableSplitPoints& splitPoints)
{
    const Vtl::CPtr<const CLineFragments> lines =
        SplitLinesBySplitPoints(SelectLinesInTableRect(params.Lines, params.TableRect), params.TableRect,
            params.AverageLineHeight, splitPoints.Horizontal, splitPoints.Vertical);
    const Vtl::CPtr<CTableStructure> structure = new CTableStructure(
        params.TableRect, model, params.AverageLineHeight, params.GetResolution(), lines, params.PictureStripes);
    structure->SetGrid(splitPoints);
    return structure;
}

}
