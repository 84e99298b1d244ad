#pragma once

#include "MultiColumn/DivisionGraph/DijkstraPathFinder.h"
#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"
#include "MultiColumn/StructureFinder/ColumnBounds.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Test/DrawnPage.h"

namespace Test {

// The words and pictures of a drawn page as an area that may have columns. Pages are drawn with every other row blank.
// To cut is dear between words, unless they stand two cells apart, and cheap beside a picture.
class CDrawnColumnsArea : public Velmora::CColumnsArea {
public:
    explicit CDrawnColumnsArea(const std::vector<std::string>& drawing)
    {
        using namespace Velmora;
        const auto content = DrawPage(drawing);
        for (const auto& fragment : *content->WordFragments) {
            const bool isText = fragment->TextQuality >= 512;
            const Vtl::CPtr<CDivisionWord> word =
                new CDivisionWord(fragment->GetRect(), isText ? DWK_TextWord : DWK_OtherSourceRegion);
            if (isText)
                word->Quality = fragment->TextQuality;
            Words.Add(word);
        }
        Rect = GetBoundingRect(Words);
        Region = Image::CreateRegion(Rect);
        Page = Corvaine::IPageObjects::Create(content, {.LanguageInfo = new Corvaine::ILanguageInfo});
        WordHeight = KernelGap = 10;

        auto graph = CreateDivisionGraph(Words, WordHeight);
        MinNodeY = Rect.bottom;
        MaxNodeY = Rect.top;
        for (CDivisionGraphNode* node = graph->GetFirstNode(); node != nullptr; node = node->Next()) {
            MinNodeY = std::min<int>(MinNodeY, node->Point.y);
            MaxNodeY = std::max<int>(MaxNodeY, node->Point.y);
            for (const auto& edge : node->GetOutEdges()) {
                const CDivisionWord &a = edge->FirstWord, &b = edge->SecondWord;
                edge->SetPenalty(a.Kind != b.Kind || GetHorzGap(a.GetRect(), b.GetRect()) >= 20 ? 5 : 100);
            }
        }
        Graph = std::move(graph);
        Adjacency = std::make_unique<CWordAdjacencyGraph>(*Graph);
    }

    // The cheapest path between the nodes that are nearest to these points.
    Velmora::CDivisionPath FindPath(CSPoint from, CSPoint to) const
    {
        return Velmora::CDijkstraPathFinder(findNode(from)).FindPath(findNode(to)).Path;
    }

private:
    const Velmora::CDivisionGraphNode& findNode(CSPoint point) const
    {
        return *std::ranges::min(Graph->GetNodes(), {},
            [&](const auto* node) { return std::abs(node->Point.x - point.x) + std::abs(node->Point.y - point.y); });
    }
};

}
