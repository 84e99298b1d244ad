#include "Charts/ChartTextBuilder.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/GraphicChart.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

using CLineRects = Vtl::CArray<CSRect>; // by all sides

// A chart whose text blocks were built from these lines.
struct CBuiltChart {
    const CChartWithSeparators* Source;
    CLineRects Lines;
};

// As long as the blocks aren't built, each is one line.
CLines getLines(const CChart& chart)
{
    CLines lines;
    for (const auto& block : chart.GetTextBlocks())
        lines.Add(block->GetLines()[0]);
    return lines;
}

bool hasLine(const CLineRects& lines, const CSRect& line)
{
    return std::ranges::binary_search(lines, line, ByAllSides);
}

// Whether some lines of the block stand on one side of the separator, others on the other.
bool isCutBy(const CAdditionalTextBlock& block, const CSRect& separator)
{
    const bool isVertical = separator.Height() > separator.Width();
    const CSInterval across = GetExtentAcross(separator, isVertical);
    bool hasBefore = false, hasBehind = false;
    for (const auto& line : block.GetLines()) {
        if (!Contains(GetExtentAlong(separator, isVertical), GetExtentAlong(line->GetRect(), isVertical)))
            continue;
        const CSInterval extent = GetExtentAcross(line->GetRect(), isVertical);
        hasBefore |= extent.end < across.start;
        hasBehind |= extent.start > across.end;
    }
    return hasBefore && hasBehind && Intersects(block.GetRect(), separator) &&
           (!block.HasRegion() || block.GetRegion()->IntersectsRect(separator));
}

// The blocks of the outer chart that consist of lines of the inner one. None: not all lines of the inner chart are
// among those of the outer one, or a block doesn't fit.
std::optional<CAdditionalTextBlocks> copyBlocks(
    const CBuiltChart& outer, const CChartWithSeparators& inner, const CLineRects& lines)
{
    const CChart& outerChart = *outer.Source->Chart;
    if (!Contains(outerChart.GetRect(), inner.Chart->GetRect()) ||
        !std::ranges::includes(outer.Lines, lines, ByAllSides))
        return {};

    const bool haveSameSeparators = outer.Source->Separators == inner.Separators;
    CAdditionalTextBlocks blocks;
    for (const auto& block : outerChart.GetTextBlocks()) {
        const auto isOfInner = [&](const auto& line) { return hasLine(lines, line->GetRect()); };
        if (std::ranges::none_of(block->GetLines(), isOfInner))
            continue;
        const bool isCut = !haveSameSeparators && std::ranges::any_of(inner.Separators, [&](const CSRect& separator) {
            return isCutBy(*block, separator);
        });
        if (isCut || !std::ranges::all_of(block->GetLines(), isOfInner) ||
            !Contains(inner.Chart->GetRect(), block->GetRect()))
            return {};
        blocks.emplace_back(new CAdditionalTextBlock(*block));
    }
    return blocks;
}

// Whether the chart may have a column of labels that are separate texts.
bool hasStackedLabels(const CChart& chart)
{
    if (const auto* bars = dynamic_cast<const CBarChart*>(&chart))
        return bars->IsHorizontal();
    const auto* graph = dynamic_cast<const CGraphicChart*>(&chart);
    return graph != nullptr && graph->GetAxes().HasVertAxis();
}

CAdditionalTextBlocks buildBlocks(const Corvaine::IPageObjects& page, const CChartWithSeparators& chart)
{
    Vtl::CArray<CRectangularArea> separators(chart.Separators.begin(), chart.Separators.end());
    CObstacles obstacles;
    for (const CRectangularArea& separator : separators)
        obstacles.Add(&separator);
    CTextBlockBuilderOptions options;
    if (!hasStackedLabels(*chart.Chart))
        options.VerticalReachRatio = {3, 2};
    return CTextBlockBuilder(page, options).BuildTextBlocks(getLines(*chart.Chart), obstacles);
}

}

void BuildChartTexts(const Corvaine::IPageObjects& page, Vtl::CArray<CChartWithSeparators> charts)
{
    // The largest first; of equals that with more lines.
    Vtl::QuickSort(charts, [](const CChartWithSeparators& a, const CChartWithSeparators& b) {
        const auto getSize = [](const CChart& chart) {
            return std::pair(GetArea(chart.GetRect()), chart.GetTextBlocks().Size());
        };
        return getSize(*a.Chart) > getSize(*b.Chart);
    });

    Vtl::CArray<CBuiltChart> builtCharts;
    for (const CChartWithSeparators& chart : charts) {
        CLineRects lines;
        for (const CLineFragment* line : getLines(*chart.Chart))
            lines.Add(line->GetRect());
        std::optional<CAdditionalTextBlocks> blocks;
        for (int i = 0; i < builtCharts.Size() && !blocks; ++i)
            blocks = copyBlocks(builtCharts[i], chart, lines);
        if (!blocks) {
            blocks = buildBlocks(page, chart);
            builtCharts.Add({&chart, lines});
        }
        chart.Chart->SetTextBlocks(std::move(*blocks));
    }
}

}
