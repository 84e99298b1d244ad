/*
 * Turns a region of a page into the words, usual sizes and division graph that the search for
 * columns works on, or gives null where columns can't fit. Words are gathered source by source,
 * first incuts, then pictures, inverted zones and text, and what the first three cover is cut out
 * of a shared free region. The usual word height comes from these words and must be known before
 * the body check, the graph and the usual kernel gap, which take it as their unit. Penalties need
 * that gap as well, so they follow it.
 */
#include "MultiColumn/StructureFinder/ColumnsAreaPreparation.h"

#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"
#include "MultiColumn/DivisionGraph/DivisionGraphEdgePenaltyCalculator.h"
#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/StructureFinder/HorzRules.h"
#include "MultiColumn/StructureFinder/TextPieces.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

constexpr int minWordHeight = 4; // pixels
constexpr CQuality minTextQuality(512);

// Each source of words sees only what those before it have left free.
class CWordsCollector {
public:
    CWordsCollector(const CRegions& incuts, CColumnsArea& area)
        : content(area.GetContent()), incuts(incuts), area(area), freeRegion(area.Region->Clone())
    {
    }

    // False: there is hardly any text.
    bool Collect()
    {
        collectIncuts();
        collectPictures();
        collectInvertedZones();
        // The text isn't cut out afterwards, so SortHorzRules gets a free region that still
        // includes it.
        const auto text = FindTextPieces(*area.Page, *freeRegion);
        if (!text)
            return false;
        area.Marks = text->Marks;
        for (const auto& word : text->Words)
            area.Words.Add(word);
        area.WordHeight = getUsualKernelHeight();
        // This also catches the 0 of getUsualKernelHeight, so the height is positive from here on.
        if (area.WordHeight < minWordHeight)
            return false;
        SortHorzRules(*freeRegion, area);
        return true;
    }

private:
    void collectIncuts()
    {
        for (const CRegionPtr& incut : incuts) {
            CShapedObject object(GetRegionRect(*incut));
            object.OwnRegion = incut;
            add(object, DWK_OtherSourceRegion);
        }
        cutOut();
    }

    void collectPictures()
    {
        // A picture with text on it is its ground. But a hidden text layer only repeats what the picture shows.
        const bool isTextHidden = area.Page->GetLanguageInfo()->TextType == Corvaine::TT_ImageWithText;
        for (const CWordFragment* const fragment : CollectObjectsInRect(*content.WordFragments, getFreeRect())) {
            if (!IsSourcePicture(*fragment))
                continue;
            // A picture that is passed over isn't cut out either, which leaves its place free for
            // FindTextPieces.
            const bool hasText = std::ranges::any_of(content.TextLayerFragments,
                [&](const auto& words) { return HasObjectsInRect(*words, fragment->GetRect()); });
            if (fragment->HasShape() || isTextHidden || !hasText)
                add(*fragment, DWK_OtherSourceRegion);
        }
        cutOut();
    }

    void collectInvertedZones()
    {
        for (const CInvertedZone* const zone : CollectObjectsInRect(*content.InvertedZones, getFreeRect()))
            add(*zone, DWK_InvertedZone);
        cutOut();
    }

    // A bounding rectangle may take in places already cut out, so add hands the free region itself
    // to CreateDivisionWord.
    CSRect getFreeRect() const { return GetRegionRect(*freeRegion); }

    void add(const CShapedObject& object, TDivisionWordKind kind)
    {
        if (const auto word = CreateDivisionWord(object, *freeRegion, kind))
            area.Words.Add(word);
    }

    // What the words of the last source cover.
    void cutOut()
    {
        // Runs once after each source, not after each word, so that words of one source don't take
        // space from each other. With 2 incuts and then 3 pictures, the second call starts at word
        // 2 and stops at 5.
        Vtl::CArray<CSRect> rects;
        for (; cutWordsCount < area.Words.Size(); ++cutWordsCount)
            rects.AppendArray(area.Words[cutWordsCount]->GetRects());
        if (!rects.empty())
            freeRegion->Subtract(*CreateRegionFromSRects(rects));
    }

    // Of sure words that are long enough. 0: there are none.
    int getUsualKernelHeight() const
    {
        Vtl::CArray<int> heights;
        // A kernel height of 10 needs a word wider than 40.
        for (const auto& word : area.Words)
            if (word->Quality >= minTextQuality && word->PunctuationQuality <= CQuality(204) &&
                word->GetRect().Width() > 4 * word->GetKernelHeight())
                heights.Add(word->GetKernelHeight());
        return heights.empty() ? 0 : GetMedian(std::move(heights));
    }

    const CPageContent& content;
    const CRegions& incuts;
    CColumnsArea& area;
    // A clone, since cutOut changes it in place while area.Region must stay whole.
    const CRegionPtr freeRegion;
    int cutWordsCount = 0;
};

bool isBodySpanned(const CColumnsArea& area, CSInterval body)
{
    // With a word height of 10 and an area from 0 to 600, a word from 30 to 570 in the rows of the
    // body spans it. An area 70 wide has nothing left between the margins and counts as spanned
    // too.
    const int margin = 4 * area.WordHeight;
    const CSInterval inside(area.Rect.left + margin, area.Rect.right - margin);
    return inside.IsEmpty() || (!body.IsEmpty() && std::ranges::any_of(area.Words, [&](const auto& word) {
        return Contains(GetColumns(word->GetRect()), inside) && Intersects(GetRows(word->GetRect()), body);
    }));
}

// Between the kernels of lines of ordinary text. -1: there is none.
int getUsualKernelGap(const CDivisionGraph& graph, int wordHeight)
{
    Vtl::CArray<int> gaps;
    for (const CDivisionGraphEdge* const edge : graph.GetForwardEdges()) {
        const CDivisionWord &a = edge->FirstWord, &b = edge->SecondWord;
        const auto isOrdinary = [&](const CDivisionWord& word) {
            // For a word height of 10, kernels from 5 to 20 high are ordinary, so much larger or
            // smaller print doesn't shift the median.
            const int height = word.GetKernelHeight();
            return word.GetRect().Width() >= 3 * a.GetKernelHeight() && word.Quality >= minTextQuality &&
                   word.PunctuationQuality < CQuality(512) && 2 * height >= wordHeight && height <= 2 * wordHeight;
        };
        if (edge->IsBetweenStackedWords() && isOrdinary(a) && isOrdinary(b) &&
            GetVertGap(a.GetRect(), b.GetRect()) < 4 * wordHeight)
            gaps.Add(GetKernelGap(a, b));
    }
    return gaps.empty() ? -1 : GetMedian(std::move(gaps));
}

// Boundaries between words that touch go: there is no white between them.
void setPenalties(const CDivisionGraphEdgePenaltyCalculator& calculator, CDivisionGraph& graph)
{
    for (CDivisionGraphEdge* const edge : graph.GetForwardEdges()) {
        // Looked up before either edge is deleted. Both directions get the same penalty, or go
        // together.
        CDivisionGraphEdge& opposite = GetOppositeEdge(*edge);
        if (const auto penalty = calculator.CalculatePenalty(edge->FirstWord, edge->SecondWord)) {
            edge->SetPenalty(*penalty);
            opposite.SetPenalty(*penalty);
        } else {
            graph.DeleteEdge(opposite);
            graph.DeleteEdge(*edge);
        }
    }
}

}

std::unique_ptr<const CColumnsArea> PrepareColumnsArea(
    const CPagePtr& page, const CRegionPtr& region, const CColumnsAreaOptions& options)
{
    auto area = std::make_unique<CColumnsArea>();
    area->Page = page;
    area->Region = region;
    area->Rect = GetRegionRect(*region);
    // The order matters: Collect fills in the words and the word height that isBodySpanned reads.
    if (area->Rect.IsEmpty() || !CWordsCollector(options.Incuts, *area).Collect() || isBodySpanned(*area, options.Body))
        return nullptr;

    auto graph = CreateDivisionGraph(area->Words, area->WordHeight);
    area->KernelGap = getUsualKernelGap(*graph, area->WordHeight);
    if (area->KernelGap == -1)
        return nullptr;
    // Built while the graph still has the boundaries between touching words, which setPenalties
    // deletes next. The layout builder groups the words by it.
    area->Adjacency = std::make_unique<CWordAdjacencyGraph>(*graph);
    setPenalties(CDivisionGraphEdgePenaltyCalculator({*page->GetContent(), area->Rect, options.IntercolumnPositions,
                     area->WordHeight, area->KernelGap}),
        *graph);

    // Starts high, so that the first node replaces it: nodes at 120, 40 and 300 give 40.
    area->MinNodeY = INT16_MAX;
    for (const CDivisionGraphNode* const node : graph->GetNodes()) {
        area->MinNodeY = std::min<int>(area->MinNodeY, node->Point.y);
        area->MaxNodeY = std::max<int>(area->MaxNodeY, node->Point.y);
    }
    area->Graph = std::move(graph);
    return area;
}

}
