/*
 * Splits the region of a context into blocks that each carry one prevailing text direction.
 * CutByTextDirection drives the steps: it gathers table rectangles, builds a page over the region
 * with them, joins the page's words into lines, and computes the coverage if those lines hold
 * enough vertical text. The leaves of the coverage are then copied out and merged. The table
 * rectangles found at the start serve three times: as extra rectangles of the page, to leave out
 * vertical lines, and as input of the coverage. An empty result means that no cut is made.
 */
#include "PageModels/Cjk/CjkPageCut.h"

#include "Pictures/Builder/PictureBuilder.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Rxyc/RxycPage.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/IndependentCellsAgglomeratesExtractor.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora::Cjk {

namespace {

// Refuses every division, which leaves the coverage with a single block when the context prohibits
// mixed directions.
class CNoDivisionRule final : public CRxycBlockDivisionRule {
public:
    bool CanDivide(const CRxycBlock&) const override { return false; }
};

// The share of the inner lines that are black separators must exceed two thirds: of a total of
// 300, 201 is enough and 200 isn't. A grid without inner lines in this direction has a total of 0
// and isn't ruled.
bool isMostlyRuled(const CTableGridStructure& grid, bool isVertical)
{
    const CSplitPointsLengths lengths = CalculateInnerLengths(grid, isVertical, SPT_BlackSeparator);
    return lengths.Typed > 2 * lengths.Total / 3;
}

// Columns of vertical text look like a table whose rows they run through.
bool isCrossedByText(const CTableStructure& table, const CWordFragments& vertWords)
{
    constexpr int manyWordsInCell = 16;
    constexpr CQuality minQuality(768);
    // Some crossed cells are tolerated, and more of them in large tables: 4 as long as there are
    // fewer than 160 cells, 10 if there are 320.
    const int maxCrossedCells = std::max(table.GetCells().GetCellsCount() / 32, 4);
    const int minArea = table.GetTextHeight() * table.GetTextHeight() / 4;
    const auto isCrossed = [&](const CTableCell& cell) {
        const auto words = CollectObjectsInRect(vertWords, cell.GetRect());
        // Either reason makes a cell crossed: a crowd of vertical words, whatever their quality,
        // or one good word that lies partly in the cell and partly outside. Both parts must exceed
        // a quarter of the squared text height, 100 pixels for a height of 20, so that a word that
        // merely grazes the border doesn't count.
        return words.Size() > manyWordsInCell || std::ranges::any_of(words, [&](const CWordFragment* word) {
            const long long areaInside = GetArea(word->GetRect() & cell.GetRect());
            return word->TextQuality >= minQuality && areaInside > minArea &&
                   GetArea(word->GetRect()) - areaInside > minArea;
        });
    };
    return std::ranges::count_if(table.GetCells(), isCrossed) > maxCrossedCells;
}

// No cut runs through these, and vertical text in them is their own business.
Vtl::CArray<CSRect> collectTableRects(const CDocumentModelContext& context)
{
    if (context.Has(AF_TextOnlyAnalysis))
        return {};
    Vtl::CArray<CSRect> rects;
    const CTablesExtractor extractor(context.GetRegion(), context.PageObjects, context.Recognizer,
        {.IsSeparatorsOnly = true, .AllowAnyCellShape = true});
    for (const auto& table : extractor.Extract()) {
        const CTableStructure& structure = *table->GetTable().Structure;
        // Black rules in one direction are enough to keep a table even if vertical text crosses
        // it. The text test decides only about tables that are weakly ruled both ways.
        if (isMostlyRuled(structure.GetGrid(), false) || isMostlyRuled(structure.GetGrid(), true) ||
            !isCrossedByText(structure, *context.PageObjects->GetContent()->VertWordFragments))
            rects.Add(table->GetRect());
    }
    constexpr CQuality doubtfulAgglomerate(409);
    // These are added without the test for crossing text. A rectangle may repeat a table's, which
    // does no harm where lines are left out, as any one holder will do.
    for (const auto& agglomerate : ExtractIndependentCellsAgglomerates(
             *context.GetRegion(), context.PageObjects, context.Recognizer, doubtfulAgglomerate))
        rects.Add(agglomerate->GetRect());
    return rects;
}

Vtl::CArray<CSRect> collectBoxRects(const CRxycPage& page)
{
    constexpr int maxGapInPoints = 24;
    CSeparatorsBoxesBuilder builder(page.GetArea(), page.GetContent().GetResolution());
    builder.CollectSeparatorsInArea(page.GetContent(), SK_Visible, TAreaFit::Inside);
    Vtl::CArray<CSRect> rects;
    for (const CSeparatorsBox& box : builder.BuildBoxes({.MaxGap = maxGapInPoints}))
        rects.Add(box.Rect);
    return rects;
}

// Uses the lines built for the cut, and words of both directions count as text, so that vertical
// writing isn't weighed differently from horizontal.
CRegions collectPictureRegions(const CDocumentModelContext& context, const CLineFragments& lines)
{
    CRegions regions;
    for (const auto& picture :
        CPictureBuilder(*context.GetRegion(), context.PageObjects, {lines.begin(), lines.end()})
            .BuildPictures({.CountWordFragmentsAsText = true, .CountVertWordFragmentsAsText = true}))
        regions.Add(picture->GetRegion().Region);
    return regions;
}

CWords collectWords(const CRxycPage& page)
{
    const CSRect& rect = page.GetRoot().GetRect();
    CWords words;
    for (const auto& collection : {page.GetContent().WordFragments, page.GetContent().VertWordFragments})
        words.AppendArray(CollectObjectsInside(*collection, rect, page.GetArea()));
    return words;
}

CObstacles collectObstacles(const CRxycPage& page)
{
    constexpr CQuality minGapQuality(615);
    CObstacles obstacles;
    const auto collect = [&](const auto& collections, CQuality minQuality = CQuality::UndefinedQuality) {
        for (const auto& separators : collections) {
            for (const CSeparator* separator : CollectObjectsInRect(*separators, page.GetRect())) {
                // The search goes by the page's rectangle, which can be larger than its area, so
                // the area is asked as well.
                if (separator->Quality >= minQuality && RegionIntersects(page.GetArea(), *separator))
                    obstacles.Add(separator);
            }
        }
    };
    const CPageContent& content = page.GetContent();
    collect(content.BlackSeparators);
    collect(content.DottedSeparators);
    collect(content.GradientSeparators);
    // White gaps need a quality of their own: one of 600 is no obstacle, and lines may be built
    // across it.
    collect(content.WhiteSeparators, minGapQuality);
    return obstacles;
}

}

CBlocks CutByTextDirection(const CDocumentModelContext& context)
{
    if (!HasObjectsInRect(*context.PageObjects->GetContent()->VertWordFragments, context.GetRect()))
        return {}; // spares most pages all of the following

    // Needed before the page, whose constructor takes the rectangles.
    const Vtl::CArray<CSRect> tableRects = collectTableRects(context);
    const Vtl::CPtr<CRxycPage> page = new CRxycPage(
        *context.GetRegion(), context.PageObjects, {.IsHorizontalTextOnly = false, .ExtraRects = tableRects});
    const Vtl::CPtr<CLineFragments> lines = BuildLines(*page);
    if (!HasEnoughVerticalText(*lines, page->GetArea(), tableRects))
        return {};

    const CNoDivisionRule noDivision;
    const CRxycCoverage coverage = page->CreateCjkCoverage(*lines, tableRects, collectBoxRects(*page),
        collectPictureRegions(context, *lines), context.Has(AF_ProhibitMixedDirection) ? &noDivision : nullptr);
    CBlocks blocks;
    // Regions are cloned so that the blocks handed to the caller share none with the leaves.
    for (const CRxycBlock* leaf : coverage.GetBlocks())
        blocks.Add({leaf->GetRect(), leaf->GetRegion().Clone(), GetPrevailingDirection(leaf->TextDirectionCode)});
    MergeBlocks(blocks);
    return blocks;
}

Vtl::CPtr<CLineFragments> BuildLines(const CRxycPage& page)
{
    // Special text may grow by a quarter more than other text; the limits of gap and shift are the
    // same for both.
    const Vtl::rational maxGrowth = page.GetObjects().GetLanguageInfo()->IsSpecialText ? Vtl::rational(5, 4) : 1;
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(
            collectWords(page), collectObstacles(page), {.MaxGap = 2, .MaxShift = {1, 2}, .MaxGrowth = maxGrowth});
}

bool HasEnoughVerticalText(
    const CLineFragments& lines, const Image::IRegion& region, const Vtl::CArray<CSRect>& tableRects)
{
    // Horizontal text for each unit of vertical text; to stay within one of both is enough.
    constexpr int maxCharactersRatio = 128, maxAreaRatio = 256;

    struct {
        long long Characters = 0, Area = 0;
    } horizontal, vertical;
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        const auto holdsLine = [&](const CSRect& table) { return Contains(table, rect); };
        // The test for an empty rectangle also protects the division below, as a line without
        // thickness would divide by zero.
        if (rect.IsEmpty() || !region.ContainsRect(rect) ||
            (line->IsVertical && std::ranges::any_of(tableRects, holdsLine)))
            continue;
        auto& sum = line->IsVertical ? vertical : horizontal;
        // Characters are estimated as squares along the line: one 400 long and 20 thick counts as
        // 20.
        sum.Characters +=
            GetExtentAlong(rect, line->IsVertical).Length() / GetExtentAcross(rect, line->IsVertical).Length();
        sum.Area += GetArea(rect);
    }
    // One vertical line of 10 characters and an area of 4000 is enough for up to 1280 horizontal
    // characters, or for a horizontal area of up to 1024000. Without the first condition, a region
    // with no text at all would pass, as 0 <= 0 holds.
    return vertical.Characters > 0 && (horizontal.Characters <= maxCharactersRatio * vertical.Characters ||
                                          horizontal.Area <= maxAreaRatio * vertical.Area);
}

}
