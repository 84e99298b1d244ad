#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"

#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/DivisionGraph/IntercolumnPathsFinder.h"
#include "MultiColumn/StructureFinder/ColumnsAreaPreparation.h"
#include "MultiColumn/StructureFinder/ColumnsLayoutBuilder.h"
#include "MultiColumn/StructureFinder/FullIncuts.h"
#include "MultiColumn/StructureFinder/SideContours.h"

namespace Velmora {

namespace {

using CColumns = Vtl::CArray<CColumnBounds>;

// The columns between the white paths that run where borders are expected. None: a path is missing or out of place.
std::optional<CColumns> findColumns(const CColumnsArea& area, int columnsCount, CSInterval span)
{
    const int halfWindow = area.Rect.Width() / (10 * columnsCount);
    const int width = span.Length() / columnsCount, tolerance = width / 8;
    CColumns columns;
    columns.emplace_back().Left = area.Rect.left;
    for (int i = 1; i < columnsCount; ++i) {
        const int center = span.start + span.Length() * i / columnsCount;
        const CDivisionPaths paths = FindIntercolumnPaths(
            *area.Graph, {center - halfWindow, center + halfWindow}, area.WordHeight, area.IsSourceText());
        const int expected = span.start + width * i;
        const int border = GetPathsMedianX(paths, {expected - tolerance, expected + tolerance});
        if (border <= columns.back().Left)
            return std::nullopt;
        columns.back().Right = border;
        columns.back().RightPaths = paths;
        columns.emplace_back().Left = border;
        columns.back().LeftPaths = paths;
    }
    columns.back().Right = area.Rect.right;
    return columns.back().Left < columns.back().Right ? std::optional(std::move(columns)) : std::nullopt;
}

}

CMultyColumnStructureFinder::CMultyColumnStructureFinder(CPagePtr page, CRegionPtr area, CColumnsAreaOptions options)
    : page(std::move(page)), region(std::move(area)), options(std::move(options))
{
}

CMultyColumnStructureFinder::~CMultyColumnStructureFinder() = default;

std::optional<CColumnsLayout> CMultyColumnStructureFinder::FindStructure(int columnsCount, CSInterval span)
{
    Vtl::CheckInternal(columnsCount >= 2);
    if (!area)
        area = PrepareColumnsArea(page, region, options);
    if (*area == nullptr)
        return std::nullopt;
    auto columns = findColumns(**area, columnsCount, span);
    if (!columns)
        return std::nullopt;
    for (CColumnBounds& column : *columns)
        if (!FindSideContours(**area, column))
            return std::nullopt;
    for (CColumnBounds& column : *columns)
        if (!CutFullIncuts(**area, column))
            return std::nullopt;
    return BuildColumnsLayout(**area, *columns, options.Body);
}

}
