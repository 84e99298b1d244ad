/*
 * Builds, step by step, one context object that describes what a region holds, from text and
 * separators to pictures, borders and charts. The text kernel and the lines with their height come
 * first: without them there is no result, and the later steps use the height as their unit. All
 * steps write to the same object, so their order matters. Pictures need the non-text image, while
 * handwriting and punch holes are checked against the pictures already found.
 */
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
    // A null recogniser is replaced by a new one, so the table analysis gets an object in either
    // case. Members are initialised in the order of their declaration, and regionObjects reads
    // content, so content must stay declared ahead of it.
    CContextBuilder(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds)
        : region(region),
          page(page),
          content(*page->GetContent()),
          recognizer(recognizer ? recognizer : Vtl::CPtr<Corvaine::IRecognizer>(new Corvaine::IRecognizer)),
          useRegionBounds(useRegionBounds),
          languageGroup(page->GetLanguageInfo()->GetLanguageGroup()),
          regionRect(GetRegionRect(*region)),
          regionObjects(content, *region)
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
    const CRegionObjects regionObjects;
    // Build() moves this out when it succeeds, so a builder gives its result only once; a second
    // call would find a null pointer here.
    std::unique_ptr<CShadowContextObjects> objects = std::make_unique<CShadowContextObjects>();
};

std::unique_ptr<const CShadowContextObjects> CContextBuilder::Build()
{
    objects->TextKernel = ExtractTextKernel(*region, *page);
    if (objects->TextKernel.Rect.IsEmpty())
        return nullptr;
    const CTextKernelLines lines = BuildRegionLines(regionObjects, *region, *page);
    // This also catches the -1 of a failed estimate. From here on the height is at least 1 pixel.
    if (lines.Height < 1)
        return nullptr;
    // The lines and the height have to be in the context before it is passed on as a whole, as it
    // is to the search for shadow zones and the rating of borders.
    objects->HorzLines = lines.Horizontal;
    objects->VertLines = lines.Vertical;
    objects->TextHeight = lines.Height;
    objects->AnotherPageTextKernel = ExtractAnotherPageTextKernel(*region, *page, objects->TextKernel, lines);

    objects->SeparatorsBoxes = FindContextBoxes(regionObjects, *region, content, objects->TextHeight);
    findText();
    objects->ShadowInvertedZones = FindShadowInvertedZones(regionObjects.InvertedZones, *page, *objects);
    findConglomerates();
    findTables();
    createNonTextImage();
    findPictures();
    findHandwriting();
    findBorders();
    findPunchHoles();
    findCharts();
    findBorderSeparators();
    // A member isn't moved implicitly on return, and a unique_ptr can't be copied, so the move has
    // to be written out.
    return std::move(objects);
}

// Text blocks are built only from horizontal lines that aren't wholly inside the text kernel, so
// they describe the text around it. Vertical lines are kept as single lines, even inside the
// kernel, and need a quality of 308 where horizontal ones need 307.
void CContextBuilder::findText()
{
    const CQuality minTextQuality(307);
    CLines lines = collectLines(*objects->HorzLines, minTextQuality);
    const CSRect& kernel = objects->TextKernel.Rect;
    std::erase_if(
        lines, [&](const CLineFragment* line) { return !kernel.IsEmpty() && Contains(kernel, line->GetRect()); });
    // Only drawn separators are obstacles here, whereas the lines were also kept apart by white
    // ones.
    CObstacles obstacles(regionObjects.BlackSeparators.begin(), regionObjects.BlackSeparators.end());
    obstacles.insert(obstacles.end(), regionObjects.DottedSeparators.begin(), regionObjects.DottedSeparators.end());
    objects->TextBlocks = CTextBlockBuilder(*page).BuildTextBlocks(lines, obstacles);

    objects->VerticalTextLines = collectLines(*objects->VertLines, CQuality(minTextQuality.Value() + 1));
}

void CContextBuilder::findConglomerates()
{
    // Separators get a margin of half a text height along their direction and an eighth across it:
    // 20 and 5 pixels for a height of 40.
    const int alongMargin = static_cast<int>(Vtl::RoundDiv(objects->TextHeight, 2));
    const int acrossMargin = static_cast<int>(Vtl::RoundDiv(objects->TextHeight, 8));
    // One set takes both kinds, so that black and dotted separators can be judged together. Both
    // loops must be done before the set is prepared, pruned and split into conglomerates.
    CSeparatorsConglomerate all;
    for (const CBlackSeparator* separator : regionObjects.BlackSeparators)
        all.AddSeparator(separator, alongMargin, acrossMargin);
    for (const CDottedSeparator* separator : regionObjects.DottedSeparators)
        all.AddSeparator(separator, alongMargin, acrossMargin);
    all.PrepareSeparators();
    all.PruneSeparators(2);
    objects->SeparatorsConglomerates = all.BuildConglomerates();
    // A conglomerate whose rectangle is exactly that of the page marks no particular place on it.
    std::erase_if(objects->SeparatorsConglomerates,
        [&](const CSeparatorsConglomerate& conglomerate) { return conglomerate.GetRect() == content.GetPageRect(); });
}

// Only drawn ones. A rough idea of their structure is enough.
void CContextBuilder::findTables()
{
    // NeedStop() returns true whenever it is asked, which keeps the analysis from going on to
    // refine the structure. The structure passed to the callback is ignored; only the one that
    // Analyze() returns is used.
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
    for (const CTableHypothesis& hypothesis : finder.FindWithLines(objects->HorzLines)) {
        // Ruled frames and spaced rules are added with this default value, because only crossing
        // groups are analysed for their structure. Hypotheses from other sources are skipped.
        CQuality quality;
        if (hypothesis.Source == HS_CrossingGroup) {
            const auto structure =
                CTableAnalyzer({.Rect = hypothesis.Rect,
                                   .Page = page,
                                   .Recognizer = recognizer,
                                   .Lines = objects->HorzLines,
                                   .AllowAnyCellShape = Glossaro::IsHieroglyphicLanguageGroup(languageGroup)})
                    .Analyze(TM_ExplicitSeparators, &stopper);
            // A group without a structure isn't dropped: it is added with the worst quality, and
            // the readers of the list have to weigh it.
            quality = structure ? structure->GetQuality() : CQuality::WorstQuality;
        } else if (hypothesis.Source != HS_RuledFrame && hypothesis.Source != HS_SpacedRules) {
            continue;
        }
        objects->TableHypotheses.Add({hypothesis, quality});
    }
}

// Has to run before findPictures(), which passes both images on. Lines of both directions are
// treated as text here, with no further limit on their quality.
void CContextBuilder::createNonTextImage()
{
    CLines lines(objects->HorzLines->begin(), objects->HorzLines->end());
    lines.insert(lines.end(), objects->VertLines->begin(), objects->VertLines->end());
    objects->NonTextImage = CreateNonTextImage(content, lines);
    objects->TransposedNonTextImage = ImageWrapper::TransposeBWImage(*objects->NonTextImage);
}

void CContextBuilder::findPictures()
{
    CPictureLikeObjects found = ExtractPictureLikeObjects({*region, page, *objects->HorzLines, *objects->VertLines,
        {*objects->NonTextImage, *objects->TransposedNonTextImage}, objects->TextHeight});
    // All inverted zones of the region are united here, not only those found to be shadows. They
    // are cut out of the picture regions below, while the picture-like objects are stored as they
    // were found.
    const CRegionPtr zones = CreateEmptyRegion();
    for (const CInvertedZone* zone : regionObjects.InvertedZones)
        zones->UniteWith(*zone->GetRegion());
    const auto getWithoutZones = [&zones](const Vtl::CArray<CRegionPtr>& pictures) {
        Vtl::CArray<Vtl::CPtr<const Image::IRegion>> regions;
        for (const CRegionPtr& picture : pictures) {
            // The subtraction works on a clone, so the region that was found stays as it is. A
            // picture that lies wholly within zones still gets its entry, with an empty region.
            const CRegionPtr rest = picture->Clone();
            rest->Subtract(*zones);
            regions.Add(rest);
        }
        return regions;
    };
    objects->PictureLikeObjects = std::move(found.Objects);
    objects->Pictures = getWithoutZones(found.Pictures);
    objects->TextlessPictures = getWithoutZones(found.TextlessPictures);
}

// Not where the text is surely print, nor in pictures.
void CContextBuilder::findHandwriting()
{
    // In other language groups the list of handwritten texts just stays empty.
    if (languageGroup != Glossaro::LG_Latin && languageGroup != Glossaro::LG_Cyrillic)
        return;
    const CQuality minPrintQuality(987), minPictureQuality(716);
    // This is a single bounding rectangle, so it also takes in the space between strong lines that
    // are far apart. Each strong picture-like object extends it further, and one in a far corner
    // can make it cover most of the page.
    CSRect printRect = GetBoundingRect(collectLines(*objects->VertLines, minPrintQuality)) |
                       GetBoundingRect(collectLines(*objects->HorzLines, minPrintQuality));
    for (const CPictureLikeObject& picture : objects->PictureLikeObjects) {
        if (picture.Quality >= minPictureQuality)
            printRect |= picture.Rect;
    }
    objects->HandwrittenTexts =
        FindHandwrittenTexts(content, *region, *Image::CreateRegion(printRect), objects->TextHeight);
    // A text is dropped if a picture meets its rectangle and has at least twice its area: for a
    // text of 1,000 pixels, a picture of 2,000 is enough and one of 1,999 isn't. The picture's
    // area is counted without the inverted zones, which findPictures() has cut out.
    std::erase_if(objects->HandwrittenTexts, [&](const CHandwrittenText& text) {
        return std::ranges::any_of(objects->Pictures, [&](const auto& picture) {
            return picture->IntersectsRect(text.GetRect()) && picture->GetArea() >= 2 * GetArea(text.GetRect());
        });
    });
}

void CContextBuilder::findBorders()
{
    const CQuality minQuality(102);
    objects->BorderHypotheses = FindDocumentBorders(*page, objects->TextKernel.Rect, objects->TextHeight);
    for (const TSide side : AllSides) {
        auto& border = objects->BorderHypotheses[side];
        // A side may have no hypothesis at all, hence the test before the dereference. The rating
        // sees the context as filled so far, without the punch holes, charts and border separators
        // that come later.
        if (border && CalculateDocumentBorderQuality(*border, side, content, *objects) < minQuality)
            border.reset();
    }
}

void CContextBuilder::findPunchHoles()
{
    objects->PunchHypotheses = FindPunchHoles(*region, content, objects->TextKernel.Rect, objects->TextHeight);
    // A picture-like object removes any hole inside its rectangle, whatever its size. A picture
    // region must also have at least five times the hole's area, 4,500 pixels for a hole of 900,
    // so that a region hardly larger than the hole doesn't remove it.
    std::erase_if(objects->PunchHypotheses, [&](const CShadowPunchHypothesis& hole) {
        return std::ranges::any_of(objects->PictureLikeObjects, [&](const CPictureLikeObject& picture) {
            return Contains(picture.Rect, hole.Rect);
        }) || std::ranges::any_of(objects->Pictures, [&](const auto& picture) {
            return picture->ContainsRect(hole.Rect) && picture->GetArea() >= 5 * GetArea(hole.Rect);
        });
    });
}

// Those at the very edge of the region may be shadows.
void CContextBuilder::findCharts()
{
    const CRegionPtr inner = region->Clone();
    // The negative amounts shrink the region by one text height on each side. This is done on a
    // clone, as the other steps need the full region.
    inner->Inflate(-objects->TextHeight, -objects->TextHeight);
    const CChartsArea area(inner, page, objects->HorzLines, objects->TextHeight);
    const auto add = [&](CSpecialChartsExtractor&& extractor) {
        for (const auto& chart : extractor.Extract().Charts) {
            // Although the extractors work on the shrunken region, a chart counts only if its
            // whole rectangle is inside it.
            if (inner->ContainsRect(chart->GetRect()))
                objects->Charts.Add(chart);
        }
    };
    add(CGraphicChartsExtractor(area));
    add(CFlowChartsExtractor(area));
}

void CContextBuilder::findBorderSeparators()
{
    const CQuality minQuality(513);
    for (const CBlackSeparator* separator : regionObjects.BlackSeparators) {
        if (CalculateDistanceFromBorderQuality(
                *separator, useRegionBounds ? regionRect : content.GetPageRect(), objects->TextHeight) >= minQuality)
            objects->BorderSeparators.Add(separator);
    }
}

// Keeps the order of the lines. The result holds plain pointers to lines of the given collection,
// so it is valid only as long as that collection keeps them.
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
