#include "Shadows/Context/ShadowContextObjectsBuilder.h"

#include "Charts/Flow/FlowChartsExtractor.h"
#include "Charts/Graphic/GraphicChartsExtractor.h"
#include "Pictures/Handwriting/HandwrittenTextFinder.h"
#include "Pictures/PictureClassifier.h"
#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Borders/DocumentBorders.h"
#include "Shadows/Borders/PunchHoles.h"
#include "Shadows/Context/ContextBoxes.h"
#include "Shadows/Context/PictureLikeObjectsExtractor.h"
#include "Shadows/Context/RegionLines.h"
#include "Shadows/Context/ShadowInvertedZones.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Shadows/TextKernel/AnotherPageTextKernelExtractor.h"
#include "Tables/TableAnalyzer.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Images/ImageWrapper.h"

namespace Velmora {

namespace {

// Each step adds something to the context, and reads what earlier ones have found.
class CContextBuilder {
public:
    CContextBuilder(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds)
        : region(region),
          page(page),
          content(*page->GetContent()),
          recognizer(recognizer ? recognizer : Vtl::CPtr<Corvaine::IRecognizer>(new Corvaine::IRecognizer)),
          useRegionBounds(useRegionBounds),
          languageGroup(page->GetLanguageInfo()->GetLanguageGroup()),
          regionRect(GetRegionRect(*region)),
          objects(content, *region)
    {
    }

    std::unique_ptr<const CShadowContextObjects> Build();

private:
    void findText();
    void findConglomerates();
    void findTables();
    void createNonTextImage();
    void findPictures();
    void findHandwriting();
    void findBorders();
    void findPunchHoles();
    void findCharts();
    void findBorderSeparators();

    CLines collectLines(const CLineFragments& lines, CQuality minTextQuality) const;

    const Vtl::CPtr<const Image::IRegion> region;
    const CPagePtr page;
    const CPageContent& content;
    const Vtl::CPtr<Corvaine::IRecognizer> recognizer;
    const bool useRegionBounds;
    const int languageGroup;
    const CSRect regionRect;
    const CRegionObjects objects;
    std::unique_ptr<CShadowContextObjects> context = std::make_unique<CShadowContextObjects>();
};

std::unique_ptr<const CShadowContextObjects> CContextBuilder::Build()
{
    context->TextKernel = ExtractTextKernel(*region, *page);
    if (context->TextKernel.Rect.IsEmpty())
        return nullptr;
    const CTextKernelLines lines = BuildRegionLines(objects, *region, *page);
    if (lines.Height < 1)
        return nullptr;
    context->HorzLines = lines.Horizontal;
    context->VertLines = lines.Vertical;
    context->TextHeight = lines.Height;
    context->AnotherPageTextKernel = ExtractAnotherPageTextKernel(*region, *page, context->TextKernel, lines);

    context->SeparatorsBoxes = FindContextBoxes(objects, *region, content, context->TextHeight);
    findText();
    context->ShadowInvertedZones = FindShadowInvertedZones(objects.InvertedZones, *page, *context);
    findConglomerates();
    findTables();
    createNonTextImage();
    findPictures();
    findHandwriting();
    findBorders();
    findPunchHoles();
    findCharts();
    findBorderSeparators();
    return std::move(context);
}

void CContextBuilder::findText()
{
    const CQuality minTextQuality(307);
    CLines lines = collectLines(*context->HorzLines, minTextQuality);
    const CSRect& kernel = context->TextKernel.Rect;
    std::erase_if(
        lines, [&](const CLineFragment* line) { return !kernel.IsEmpty() && Contains(kernel, line->GetRect()); });
    CObstacles obstacles(objects.BlackSeparators.begin(), objects.BlackSeparators.end());
    obstacles.insert(obstacles.end(), objects.DottedSeparators.begin(), objects.DottedSeparators.end());
    context->TextBlocks = CTextBlockBuilder(*page).BuildTextBlocks(lines, obstacles);

    context->VerticalTextLines = collectLines(*context->VertLines, CQuality(minTextQuality.Value() + 1));
}

void CContextBuilder::findConglomerates()
{
    const int alongMargin = static_cast<int>(Vtl::RoundDiv(context->TextHeight, 2));
    const int acrossMargin = static_cast<int>(Vtl::RoundDiv(context->TextHeight, 8));
    CSeparatorsConglomerate all;
    for (const CBlackSeparator* separator : objects.BlackSeparators)
        all.AddSeparator(separator, alongMargin, acrossMargin);
    for (const CDottedSeparator* separator : objects.DottedSeparators)
        all.AddSeparator(separator, alongMargin, acrossMargin);
    all.PrepareSeparators();
    all.PruneSeparators(2);
    context->SeparatorsConglomerates = all.BuildConglomerates();
    std::erase_if(context->SeparatorsConglomerates,
        [&](const CSeparatorsConglomerate& conglomerate) { return conglomerate.GetRect() == content.GetPageRect(); });
}

// Only drawn ones. A rough idea of their structure is enough.
void CContextBuilder::findTables()
{
    class CStopperByFirst final : public ITableAnalysisStopper {
        void OnStructureGenerated(const Vtl::CPtr<CTableStructure>&) override {}
        bool NeedStop() const override { return true; }
    } stopper;

    const CTableHypothesesFinder finder(region, page,
        {.SkipColumnHypotheses = true,
            .SkipWhiteSeparatorHypotheses = true,
            .SkipWhiteRectHypotheses = true,
            .IgnoreGradientSeparators = true,
            .IgnoreInvertedZoneBorders = true,
            .MinGroupSize = 6});
    for (const CTableHypothesis& hypothesis : finder.FindWithLines(context->HorzLines)) {
        CQuality quality;
        if (hypothesis.Source == HS_CrossingGroup) {
            const auto structure =
                CTableAnalyzer({.Rect = hypothesis.Rect,
                                   .Page = page,
                                   .Recognizer = recognizer,
                                   .Lines = context->HorzLines,
                                   .CellShapeKey = Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? -1 : 0})
                    .Analyze(TM_ExplicitSeparators, &stopper);
            quality = structure ? structure->GetQuality() : CQuality::WorstQuality;
        } else if (hypothesis.Source != HS_RuledFrame && hypothesis.Source != HS_SpacedRules) {
            continue;
        }
        context->TableHypotheses.Add({hypothesis, quality});
    }
}

void CContextBuilder::createNonTextImage()
{
    CLines lines(context->HorzLines->begin(), context->HorzLines->end());
    lines.insert(lines.end(), context->VertLines->begin(), context->VertLines->end());
    context->NonTextImage = CreateNonTextImage(content, lines);
    context->TransposedNonTextImage = ImageWrapper::TransposeBWImage(*context->NonTextImage);
}

void CContextBuilder::findPictures()
{
    CPictureLikeObjects found = ExtractPictureLikeObjects({*region, page, *context->HorzLines, *context->VertLines,
        {*context->NonTextImage, *context->TransposedNonTextImage}, context->TextHeight});
    const CRegionPtr zones = CreateEmptyRegion();
    for (const CInvertedZone* zone : objects.InvertedZones)
        zones->UniteWith(*zone->GetRegion());
    const auto getWithoutZones = [&zones](const Vtl::CArray<CRegionPtr>& pictures) {
        Vtl::CArray<Vtl::CPtr<const Image::IRegion>> regions;
        for (const CRegionPtr& picture : pictures) {
            const CRegionPtr rest = picture->Clone();
            rest->Subtract(*zones);
            regions.Add(rest);
        }
        return regions;
    };
    context->PictureLikeRects = std::move(found.Objects);
    context->PictureLikeObjectRegions = getWithoutZones(found.Pictures);
    context->PictureLikeRegions = getWithoutZones(found.TextlessPictures);
}

// Not where the text is surely print, nor in pictures.
void CContextBuilder::findHandwriting()
{
    if (languageGroup != Glossaro::LG_Latin && languageGroup != Glossaro::LG_Cyrillic)
        return;
    const CQuality minPrintQuality(987), minPictureQuality(716);
    CSRect printRect = GetBoundingRect(collectLines(*context->VertLines, minPrintQuality)) |
                       GetBoundingRect(collectLines(*context->HorzLines, minPrintQuality));
    for (const CPictureLikeObject& picture : context->PictureLikeRects) {
        if (picture.Quality >= minPictureQuality)
            printRect |= picture.Rect;
    }
    context->HandwrittenTexts =
        FindHandwrittenTexts(content, *region, *Image::CreateRegion(printRect), context->TextHeight);
    std::erase_if(context->HandwrittenTexts, [&](const CHandwrittenText& text) {
        return std::ranges::any_of(context->PictureLikeObjectRegions, [&](const auto& picture) {
            return picture->IntersectsRect(text.GetRect()) && picture->GetArea() >= 2 * GetArea(text.GetRect());
        });
    });
}

void CContextBuilder::findBorders()
{
    const CQuality minQuality(102);
    context->BorderHypotheses = FindDocumentBorders(*page, context->TextKernel.Rect, context->TextHeight);
    for (const TSide side : AllSides) {
        auto& border = context->BorderHypotheses[side];
        if (border && CalculateDocumentBorderQuality(*border, side, content, *context) < minQuality)
            border.reset();
    }
}

void CContextBuilder::findPunchHoles()
{
    context->PunchHypotheses = FindPunchHoles(*region, content, context->TextKernel.Rect, context->TextHeight);
    std::erase_if(context->PunchHypotheses, [&](const CShadowPunchHypothesis& hole) {
        return std::ranges::any_of(context->PictureLikeRects, [&](const CPictureLikeObject& picture) {
            return Contains(picture.Rect, hole.Rect);
        }) || std::ranges::any_of(context->PictureLikeObjectRegions, [&](const auto& picture) {
            return picture->ContainsRect(hole.Rect) && picture->GetArea() >= 5 * GetArea(hole.Rect);
        });
    });
}

// Those at the very edge of the region may be shadows.
void CContextBuilder::findCharts()
{
    const CRegionPtr inner = region->Clone();
    inner->Inflate(-context->TextHeight, -context->TextHeight);
    const CChartsArea area(inner, page, context->HorzLines, context->TextHeight);
    const auto add = [&](CSpecialChartsExtractor&& extractor) {
        for (const auto& chart : extractor.Extract().Charts) {
            if (inner->ContainsRect(chart->GetRect()))
                context->Charts.Add(chart);
        }
    };
    add(CGraphicChartsExtractor(area));
    add(CFlowChartsExtractor(area));
}

void CContextBuilder::findBorderSeparators()
{
    const CQuality minQuality(513);
    for (const CBlackSeparator* separator : objects.BlackSeparators) {
        if (CalculateDistanceFromBorderQuality(
                *separator, useRegionBounds ? regionRect : content.GetPageRect(), context->TextHeight) >= minQuality)
            context->BorderSeparators.Add(separator);
    }
}

CLines CContextBuilder::collectLines(const CLineFragments& lines, CQuality minTextQuality) const
{
    CLines good;
    for (const auto& line : lines) {
        if (line->GetTextQuality() >= minTextQuality)
            good.Add(&*line);
    }
    return good;
}

}

std::unique_ptr<const CShadowContextObjects> BuildShadowContextObjects(const Vtl::CPtr<const Image::IRegion>& region,
    const CPagePtr& page, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds)
{
    return CContextBuilder(region, page, recognizer, useRegionBounds).Build();
}

}
