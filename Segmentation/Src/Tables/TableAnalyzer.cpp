// What may part rows and columns is collected from the area's separators and from the white between its lines. Then the
// generators of all enabled models propose structures, and the best one wins.

#include "Tables/TableAnalyzer.h"

#include "Platform/Vantle/Registry.h"
#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableGrid/Cells/TableCellsMerger.h"
#include "TableGrid/SplitPoints/HorzTableSplitPointsExtractor.h"
#include "TableGrid/SplitPoints/TableSplitPointsFilter.h"
#include "TableGrid/SplitPoints/VertTableSplitPointsExtractor.h"
#include "TableGrid/TableText.h"
#include "TableHeaders/TableHeaderStructuresGenerator.h"
#include "TableStructures/Quality/TableStructureQualityCalculator.h"
#include "Tables/PictureStripesFinder.h"
#include "Toolset/Src/AnalysisCache.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

struct CAnalysis {
    CPagePtr Page; // kept, so that no other page gets its address
    CSRect Rect;
    // As the caller asked for them, before findBestStructure narrows them for an area without
    // text.
    CTableModels EnabledModels;
    bool IsSingleTableMode;
    Vtl::CPtr<CTableStructure> Result; // never null
    bool WasStopped;                   // the result was good enough for who asked then

    // A table that was found in a larger area is the same in any part of it that holds the table.
    bool Answers(const CTableAnalyzerParams& params, CTableModels enabledModels, ITableAnalysisStopper* stopper) const
    {
        // The new area must lie between the found table and the area analysed then. If 0 to 1000
        // was analysed and the table takes 200 to 600, a request for 100 to 700 is answered, but
        // one for 300 to 700 isn't, as it would cut the table. The stopper is asked last, only
        // when all else fits.
        return Page == params.Page && EnabledModels == enabledModels && IsSingleTableMode == params.IsSingleTableMode &&
               Contains(Rect, params.Rect) && Contains(params.Rect, Result->GetRect()) &&
               (!WasStopped || isGoodEnough(stopper));
    }

private:
    // A stopped search left later structures untried, so its result serves only a caller who would
    // have stopped at it, too. The new stopper is shown the result as if it had just been
    // generated; without a stopper the full search is wanted.
    bool isGoodEnough(ITableAnalysisStopper* stopper) const
    {
        if (stopper == nullptr)
            return false;
        stopper->OnStructureGenerated(Result);
        return stopper->NeedStop();
    }
};
CAnalysisCache<CAnalysis> analysesCache;

// What the judges of structures remember while a table is analysed. An analysis within another one shares it.
class CJudgesCachesHolder {
public:
    // Only the outermost holder creates the caches: a count from 0 to 1 does, from 1 to 2 doesn't.
    // The destructor mirrors this, so an inner analysis can't destroy what the outer one still
    // uses.
    CJudgesCachesHolder()
    {
        if (holdersCount++ == 0) {
            CTableStructureQualityCalculator::CreateCache();
            CTableHeaderStructuresGenerator::CreateHeaderCache();
        }
    }
    ~CJudgesCachesHolder()
    {
        if (--holdersCount == 0) {
            CTableStructureQualityCalculator::DestroyCache();
            CTableHeaderStructuresGenerator::DestroyHeaderCache();
        }
    }
    // A copy would lower the count without having raised it, and the caches would go too early.
    CJudgesCachesHolder(const CJudgesCachesHolder&) = delete;
    CJudgesCachesHolder& operator=(const CJudgesCachesHolder&) = delete;

private:
    static inline int holdersCount = 0;
};

// Textures are full of rows of dots and of edges, which are no boundaries.
bool isPartOfTexture(CSeparatorVariant separator, const CTextureAreas& textureAreas)
{
    // Only gradients of both directions and horizontal dotted separators can be texture; solid
    // lines and vertical dotted ones are kept without a look at the areas.
    if (!separator.IsGradient() && (!separator.IsDotted() || separator.IsVertical()))
        return false;
    // One texture alone must cover more than half of the separator; shares of several aren't added
    // up. Of an area of 100, 51 is enough and 50 isn't.
    return std::ranges::any_of(CollectObjectsInRect(textureAreas, separator.GetRect()), [&](const CTextureArea* area) {
        return 2 * GetAreaInRect(*area, separator.GetRect()) > GetArea(separator.GetRect());
    });
}

bool hasTextureArea(const CTextureAreas& textureAreas, const CSRect& rect)
{
    return std::ranges::any_of(
        CollectObjectsInRect(textureAreas, rect), [&](const CTextureArea* area) { return Intersects(*area, rect); });
}

}

CTableAnalyzer::CTableAnalyzer(const CTableAnalyzerParams& params) : params(params)
{
    constexpr int minLineHeightInPoints = 3;
    Vtl::CheckInternal(
        !params.Rect.IsEmpty() && params.Page != nullptr && params.Recognizer != nullptr && params.Lines != nullptr);
    // Only the lines inside the area shape the two heights, while later steps also collect lines
    // that merely reach into it.
    const CLines lines = CollectObjectsInside(*params.Lines, params.Rect);
    // The limit is given in points to be independent of resolution: 3 points are about 12 pixels
    // at 300 dpi. The result is -1 if no height can be told, and the methods below test for that.
    averageLineHeight = CalculateMeanLineHeight(
        lines, PointsToPixels(minLineHeightInPoints, params.Page->GetContent()->GetResolution()));
    kernelHeight = CalculateMedianKernelHeight(lines);
}

Vtl::CPtr<CTableStructure> CTableAnalyzer::Analyze(CTableModels enabledModels, ITableAnalysisStopper* stopper) const
{
    // A hit hands out the remembered structure itself, not a copy, so a caller who changes it
    // changes the later answers as well.
    const auto isAnswer = [&](const CAnalysis& analysis) { return analysis.Answers(params, enabledModels, stopper); };
    if (const CAnalysis* const analysis = analysesCache.Find(isAnswer))
        return analysis->Result;
    // Must live until the search is over, since the generators' judges use these caches.
    const CJudgesCachesHolder caches;
    const Vtl::CPtr<CTableStructure> structure = findBestStructure(enabledModels, stopper);
    // A failed search isn't remembered, because Answers reads the result's rectangle without a
    // null check. Such an area is searched anew each time.
    if (structure != nullptr) {
        const bool wasStopped = stopper != nullptr && stopper->NeedStop();
        analysesCache.Add({params.Page, params.Rect, enabledModels, params.IsSingleTableMode, structure, wasStopped});
    }
    return structure;
}

Vtl::CPtr<CTableStructure> CTableAnalyzer::findBestStructure(
    CTableModels enabledModels, ITableAnalysisStopper* stopper) const
{
    // Without text only drawn lines can show a table.
    if (averageLineHeight == -1)
        enabledModels &= TM_ExplicitSeparators;
    // This local keeps the white separators alive while the split points are made from them; the
    // list of all holds only references.
    const CSeparators separators = findSeparators();
    const CSRect contentRect = calculateContentRect(separators.All);
    if (contentRect.IsEmpty())
        return nullptr;
    // Drawn lines alone count if the caller enabled just that model or if the missing text left no
    // other.
    const CTableStructuresGeneratorsCommonParams table =
        findSplitPoints(contentRect, separators.All, enabledModels == TM_ExplicitSeparators);
    return CTableStructuresGenerator(table, enabledModels, stopper).Generate();
}

auto CTableAnalyzer::findSeparators() const -> CSeparators
{
    constexpr int minHeightInLines = 3;
    const CPageContent& content = *params.Page->GetContent();
    CSeparators separators;
    separators.WhiteOnes = params.WhiteSeparators;
    // Separators from the caller are used as they are. Otherwise they are sought between all lines
    // that reach into the area.
    if (separators.WhiteOnes == nullptr) {
        separators.WhiteOnes =
            Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                ->FindWhiteSeparators(CollectObjectsInRect(*params.Lines, params.Rect), minHeightInLines);
    }

    for (const bool isVertical : {false, true})
        separators.All.AppendArray(CollectSeparatorVariantsInRect(content, params.Rect, isVertical, SK_Visible));
    const CTableCellPicturesExtractor picturesExtractor(params.Page);
    const Vtl::CArray<CSRect>& pictures = picturesExtractor.GetCellPictures(params.Rect);
    // Lines within a picture belong to it and bound no cells. A picture lower than a mean line
    // doesn't count: at a mean of 20 pixels, one of 15 leaves its separators in. With the height
    // unknown, -1, every picture counts.
    const auto isPartOfPicture = [&](const CSRect& rect) {
        return std::ranges::any_of(pictures,
            [&](const CSRect& picture) { return picture.Height() >= averageLineHeight && Contains(picture, rect); });
    };
    std::erase_if(separators.All, [&](CSeparatorVariant separator) {
        return isPartOfPicture(separator.GetRect()) || isPartOfTexture(separator, *content.TextureAreas);
    });
    // Added after the filtering, so the picture and texture tests never see the white ones.
    for (const CWhiteSeparator* separator : CollectObjectsInRect(*separators.WhiteOnes, params.Rect))
        separators.All.Add(separator);
    return separators;
}

// The area without its white margins; empty if there is nothing in it.
CSRect CTableAnalyzer::calculateContentRect(const CSeparatorVariants& separators) const
{
    // Lines and separators that stick out of the area are taken whole, hence the cut at the end.
    // In an area from 0 to 500, text from 60 to 420 and a rule from 50 to 510 give 50 to 500.
    CSRect content = GetBoundingRect(CollectObjectsInRect(*params.Lines, params.Rect));
    for (const CSeparatorVariant separator : separators) {
        // White separators may run through the margins and would bring them back in.
        if (!separator.IsWhite())
            content |= separator.GetRect();
    }
    return content & params.Rect;
}

CTableStructuresGeneratorsCommonParams CTableAnalyzer::findSplitPoints(
    const CSRect& rect, const CSeparatorVariants& separators, bool isExplicitOnly) const
{
    const CPageContent& content = *params.Page->GetContent();
    const bool isSourceText = params.Page->GetLanguageInfo()->TextType == Corvaine::TT_Source;
    // Sought in the full area, not in the trimmed rectangle; the removals below must get that same
    // area. Row stripes go with horizontal split points and column stripes with vertical ones.
    const CPictureStripes stripes = FindPictureStripes(content, params.Rect, averageLineHeight);

    CSplitPoints horizontal = CHorzTableSplitPointsExtractor(rect, content, *params.Lines, separators,
        averageLineHeight,
        {.IsExplicitOnly = isExplicitOnly, .IsSingleTableMode = params.IsSingleTableMode, .IsSourceText = isSourceText})
                                  .Extract();
    RemoveSplitPointsInStripes(stripes.Rows, params.Rect, /*isVertical*/ false, horizontal);
    CSplitPoints vertical = CVertTableSplitPointsExtractor(rect, *params.Page, *params.Lines, separators,
        averageLineHeight, kernelHeight, params.TableColumns, /*isWordProfileMode*/ isSourceText)
                                .Extract();
    RemoveSplitPointsInStripes(stripes.Columns, params.Rect, /*isVertical*/ true, vertical);

    return {{.Page = params.Page,
                .Recognizer = params.Recognizer,
                .TableRect = rect,
                .Lines = params.Lines,
                .AverageLineHeight = averageLineHeight,
                .KernelHeight = kernelHeight,
                .AllowAnyCellShape = params.AllowAnyCellShape,
                .IsAggressive = params.IsAggressive,
                .IsSingleTableMode = params.IsSingleTableMode},
        std::move(horizontal), std::move(vertical), stripes, hasTextureArea(*content.TextureAreas, params.Rect)};
}

// Never null: without text, without horizontal split points or without a header it returns the
// fallback. Unlike Analyze, it neither asks nor fills the cache of analyses and works on the
// untrimmed area.
Vtl::CPtr<CTableStructure> CTableAnalyzer::AnalyzeHeaderOnly() const
{
    if (averageLineHeight == -1)
        return CreateFallbackStructure();
    const CSeparators separators = findSeparators();
    const CTableStructuresGeneratorsCommonParams table =
        findSplitPoints(params.Rect, separators.All, /*isExplicitOnly*/ false);
    const CTableSplitPoints grid = CTableSplitPointsFilter(table).Filter(table.HorzSplitPoints, table.VertSplitPoints);
    if (grid.Horizontal.empty())
        return CreateFallbackStructure();
    const CTableHeaderAnalysisCommonParams headerParams(table, grid.Horizontal, grid.Vertical);
    const CTableHeaderStructures headers = CTableHeaderStructuresGenerator(headerParams).GenerateStructures();
    if (headers.empty())
        return CreateFallbackStructure();

    // The first header proposed is taken; the others aren't compared with it.
    const CTableHeaderStructure& header = *headers[0];
    const Vtl::CPtr<CTableStructure> structure = new CTableStructure(
        params.Rect, TM_General, averageLineHeight, params.Page->GetContent()->GetResolution(), params.Lines);
    // The order matters. The grid gives the cells, the header tells where the body begins, and
    // only then can the head's cells and the body be merged. With six rows and two header levels,
    // the lower four rows become one cell.
    structure->SetGrid(grid);
    structure->SetHeader(header.GetModel(), {.TopRows = header.GetLevelsCount()});
    CTableCellsMergerByExistingStructure(*structure, header).MergeCells();
    structure->GetCellsForChange().MergeCellsInRect(structure->GetBodyRect());
    // Only after both merges is it known which split points no longer part any cells, such as
    // those within the body.
    structure->RemoveUnusedSplitPoints();
    structure->UpdateGridFromCells();
    return structure;
}

Vtl::CPtr<CTableStructure> CTableAnalyzer::CreateFallbackStructure() const
{
    // Stands in for a height that the text can't give: 6 points are 25 pixels at 300 dpi.
    constexpr int usualLineHeightInPoints = 6;
    const int resolution = params.Page->GetContent()->GetResolution();
    const int lineHeight =
        averageLineHeight != -1 ? averageLineHeight : PointsToPixels(usualLineHeightInPoints, resolution);
    const Vtl::CPtr<CTableStructure> structure =
        CTableStructure::CreateOneCellTableStructure(params.Rect, TM_General, lineHeight, resolution, params.Lines);
    structure->SetQuality(CQuality::WorstQuality);
    return structure;
}

void CTableAnalyzer::CreateAnalysesCache()
{
    analysesCache.Create();
}

void CTableAnalyzer::DestroyAnalysesCache()
{
    analysesCache.Destroy();
}

}
