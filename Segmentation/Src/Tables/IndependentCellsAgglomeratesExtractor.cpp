/*
 * Finds ruled boxes in a region, has each analysed as a table by its drawn separators, and keeps
 * those whose quality beats the limit. Boxes are first reduced to disjoint ones, but the quality
 * check still gets the full list, since it must see the boxes nested in a candidate. The text
 * lines are built once and shared by all candidates.
 */
#include "Tables/IndependentCellsAgglomeratesExtractor.h"

#include "Separators/SeparatorsBoxesBuilder.h"
#include "Tables/IndependentCellsAgglomerateQuality.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"

namespace Velmora {

static CSeparatorsBoxes buildBoxes(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const bool isSourceText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
    CSeparatorsBoxesBuilder builder(region, page.GetContent()->GetResolution());
    builder.CollectSeparatorsInArea(*page.GetContent(), SK_Black, TAreaFit::Overlapping);
    CSeparatorsBoxes boxes = builder.BuildBoxes({.MaxGap = isSourceText ? 1 : 2,
        .ShouldUseCorners = true,
        .MaxCornerDistance = isSourceText ? Vtl::rational(1) : Vtl::rational(3, 2)});
    // Separators that only overlap the region were collected too, so a box may reach outside it.
    std::erase_if(boxes, [&](const CSeparatorsBox& box) { return !region.ContainsRect(box.Rect); });
    return boxes;
}

// The larger box keeps its place. One that went still holds it against smaller ones.
static CSeparatorsBoxes selectDisjointBoxes(CSeparatorsBoxes boxes)
{
    Vtl::QuickSort(boxes, [](const auto& a, const auto& b) { return GetArea(a.Rect) > GetArea(b.Rect); });
    // Going from the smallest up keeps the larger boxes in place for each test. If A overlaps B
    // and B overlaps the smaller C, C goes because of B, then B because of A, and only A stays,
    // even where A and C are apart.
    for (int i = boxes.Size() - 1; i > 0; --i) {
        const auto overlapsBox = [&](const CSeparatorsBox& larger) { return Intersects(larger.Rect, boxes[i].Rect); };
        if (std::any_of(boxes.begin(), boxes.begin() + i, overlapsBox))
            boxes.DeleteAt(i);
    }
    return boxes;
}

CIndependentCellsAgglomerates ExtractIndependentCellsAgglomerates(const Image::IRegion& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, CQuality doubtfulQuality)
{
    const CSeparatorsBoxes boxes = buildBoxes(region, *page);
    if (boxes.empty())
        return {};

    const Vtl::CPtr<const CLineFragments> lines = BuildLinesForTableAnalysis(region, page);
    CIndependentCellsAgglomerates agglomerates;
    for (const CSeparatorsBox& box : selectDisjointBoxes(boxes)) {
        const CTableAnalyzer analyzer({.Rect = box.Rect, .Page = page, .Recognizer = recognizer, .Lines = lines});
        const Vtl::CPtr<CTableStructure> structure = analyzer.Analyze(TM_ExplicitSeparators);
        if (structure == nullptr)
            continue;
        const CQuality quality = CalculateAgglomerateQuality(box, *structure, boxes, lines, page);
        if (quality > doubtfulQuality)
            agglomerates.Add(new CIndependentCellsAgglomerate(structure, quality, page));
    }
    return agglomerates;
}

}
