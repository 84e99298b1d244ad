/*
 * Supplies the lines, paragraphs, boxes, table guesses, charts and images of one text column to
 * those who analyse it. The cached getters go through getOrBuild and fetch what they need from one
 * another, so callers may use them in whatever order: paragraphs and line height pull in the
 * initial lines, white separators the lines for table analysis. These dependencies must not form a
 * circle, or a first call would never end. Nothing cached is renewed, so the page and the region
 * must stay as they are while the context is in use.
 */
#include "TextColumnAnalysis/ColumnContext.h"

#include "Charts/ChartsExtractor.h"
#include "Lines/LineMeasures.h"
#include "Lines/MonospaceDetector.h"
#include "Pictures/Quality/Drawings.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Rxyc/RxycPage.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Tables/IndependentCellsAgglomeratesExtractor.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

template<class T, class TBuilder>
static const T& getOrBuild(std::optional<T>& object, const TBuilder& build)
{
    // The value is built before the optional is filled, so a builder that throws leaves it empty
    // and the next call tries again. The reference stays valid as long as the context, as nothing
    // resets the optional.
    if (!object)
        object.emplace(build());
    return *object;
}

// The a priori calculator is handed the context while the cached members, declared after it, don't
// exist yet. Its constructor must therefore not call the getters that fill them.
CColumnContext::CColumnContext(
    const CDocumentModelContext& column, CArcKinds arcKinds, const CExtractedLines* initialLines)
    : CDocumentModelContext(column), arcKinds(arcKinds), aprioriQualities(*this)
{
    Vtl::CheckInternal(GetRegion() != nullptr && GetRxycPage() != nullptr && Recognizer != nullptr);
    // The lines are copied, so the caller's own may go away afterwards. The getter then finds the
    // member filled and runs no extractor.
    if (initialLines != nullptr)
        this->initialLines = *initialLines;
}

const CExtractedLines& CColumnContext::GetInitialLines() const
{
    return getOrBuild(initialLines, [&] {
        return CMixedInversionLinesExtractor(
            *GetRegion(), *PageObjects, GetRxycPage(), {.IsRotatedImage = Has(AF_RotatedImage)})
            .Extract();
    });
}

const CWordFragments& CColumnContext::GetDrawings() const
{
    return *getOrBuild(drawings, [&] { return findDrawings(); });
}

int CColumnContext::GetTypicalLineHeight() const
{
    // The prefix is needed because the member function hides the free one of the same name. The
    // minimum of 1 keeps limits derived from the height, such as the two text heights in
    // rateRejectedStrips, above zero.
    return getOrBuild(typicalLineHeight,
        [&] { return std::max(Velmora::GetTypicalLineHeight(GetInitialLines().Lines, GetResolution()), 1); });
}

CQuality CColumnContext::GetMonospaceQuality() const
{
    return getOrBuild(
        monospaceQuality, [&] { return CMonospaceDetector(*PageObjects, GetInitialLines().Lines).Calculate(); });
}

const CParagraphs& CColumnContext::GetParagraphs() const
{
    return getOrBuild(paragraphs, [&] {
        // The builder works on a copy, so the initial lines, which other getters share, stay as
        // they were extracted.
        CExtractedLines lines = GetInitialLines();
        return CParagraphsBuilder(*PageObjects).BuildParagraphs(lines).Paragraphs;
    });
}

const CTablesOfContents& CColumnContext::GetTablesOfContents() const
{
    return getOrBuild(tablesOfContents, [&] {
        return CTablesOfContentsExtractor(
            *GetRegion(), PageObjects, GetRxycPage(), GetInitialLines(), Has(AF_RotatedImage))
            .Extract()
            .Tables;
    });
}

const CSeparatorsBoxes& CColumnContext::GetSeparatorsBoxes() const
{
    return getOrBuild(separatorsBoxes, [&] { return findSeparatorsBoxes(); });
}

const Vtl::CPtr<const CLineFragments>& CColumnContext::GetLinesForTableAnalysis() const
{
    return getOrBuild(linesForTableAnalysis, [&] { return BuildLinesForTableAnalysis(*GetRegion(), PageObjects); });
}

const Vtl::CPtr<const CWhiteSeparators>& CColumnContext::GetWhiteSeparators() const
{
    constexpr int minHeightInLines = 2;
    return getOrBuild(whiteSeparators, [&] {
        // White gaps are sought between the lines for table analysis, not between the initial
        // ones, so both kinds of lines may be extracted for one column.
        const CLineFragments& lines = *GetLinesForTableAnalysis();
        return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
            ->FindWhiteSeparators(CLines(lines.begin(), lines.end()), minHeightInLines);
    });
}

const CTableHypotheses& CColumnContext::GetTableHypotheses() const
{
    return getOrBuild(tableHypotheses, [&] { return findTableHypotheses(); });
}

const CIndependentCellsAgglomerates& CColumnContext::GetIndependentCellsAgglomerates() const
{
    return getOrBuild(
        agglomerates, [&] { return ExtractIndependentCellsAgglomerates(*GetRegion(), PageObjects, Recognizer); });
}

CTableQualityCalculatorParams CColumnContext::GetTableQualityParams() const
{
    // Put together anew on each call; of its parts only the lines are cached here.
    return {.Page = PageObjects,
        .Lines = GetLinesForTableAnalysis(),
        .IsInTextColumn = true,
        .IsAggressive = Has(AF_AggressiveTableExtraction),
        .AllowAnyCellShape = false,
        .UseFramedWordTest = PageObjects->IsSourceImageSynthetic(),
        .CheckInvertedZones = PageObjects->HasSourceObjects()};
}

const CChartObjects& CColumnContext::GetCharts() const
{
    return getOrBuild(charts, [&] { return CChartsExtractor(GetRegion(), PageObjects).Extract(); });
}

const Vtl::CArray<int>& CColumnContext::GetProbabilityHistogram() const
{
    constexpr int tableImage = 2, threshold = 100;
    return getOrBuild(probabilityHistogram, [&] {
        Vtl::CArray<int> histogram;
        // The histogram's first entry is the region's top row; RateProbableRows counts on that
        // when it subtracts the column's top.
        GetContent().ProbabilityImages[tableImage]->BuildProbabilityHistogram(
            *GetRegion(), threshold, /*perRow*/ true, histogram);
        return histogram;
    });
}

auto CColumnContext::GetColumnImage() const -> const CColumnImage&
{
    return getOrBuild(columnImage, [&] { return createColumnImage(); });
}

Vtl::CPtr<const CWordFragments> CColumnContext::findDrawings() const
{
    const Vtl::CPtr<CWordFragments> found = new CWordFragments;
    for (const CRasterComponent* component : CollectDrawings(GetContent(), GetRect())) {
        const CSRect& rect = component->GetRect();
        const auto isSame = [&](const auto* object) {
            // The same means that the common part is more than half of the rectangle around both.
            // For a component of 100 by 100, a word of 100 by 60 inside it is the same; one of 100
            // by 50 is not, as 2 * 5000 isn't more than 10000.
            return 2 * GetArea(object->GetRect() & rect) > GetArea(object->GetRect() | rect);
        };
        // The dark ground of a heading or of a table's head is none.
        if (std::ranges::any_of(CollectObjectsInRect(*GetContent().WordFragments, rect), isSame) ||
            std::ranges::any_of(CollectObjectsInRect(*GetContent().InvertedZones, rect), isSame))
            continue;
        const Vtl::CPtr<CWordFragment> drawing = new CWordFragment(rect);
        // With both qualities at the worst, whoever reads them takes the drawing neither for a
        // word nor for a punctuation mark.
        drawing->TextQuality = drawing->PunctuationQuality = CQuality::WorstQuality;
        found->Add(drawing);
    }
    return found;
}

CSeparatorsBoxes CColumnContext::findSeparatorsBoxes() const
{
    CSeparatorsBoxesBuilder builder(*GetRegion(), GetResolution());
    builder.CollectSeparatorsInArea(GetContent(), SK_Visible, TAreaFit::Inside);
    CSeparatorsBoxes boxes = builder.BuildBoxes(
        {.ShouldAllowMissingSide = true, .ShouldKeepOverlappingBoxes = true, .ShouldKeepCrossedBoxes = true});
    // With the largest first, a box that holds another is in the list before the smaller one comes
    // up, and one pass is enough. Of boxes with equal rectangles the first stays; boxes that
    // overlap only in part all stay.
    std::ranges::stable_sort(boxes, std::greater(), [](const CSeparatorsBox& box) { return GetArea(box.Rect); });

    CSeparatorsBoxes outerBoxes;
    for (CSeparatorsBox& box : boxes) {
        const auto holdsBox = [&](const CSeparatorsBox& outer) { return Contains(outer.Rect, box.Rect); };
        if (std::ranges::none_of(outerBoxes, holdsBox))
            outerBoxes.Add(std::move(box));
    }
    return outerBoxes;
}

CTableHypotheses CColumnContext::findTableHypotheses() const
{
    // Where full table detection isn't allowed, the finder goes by separators alone.
    CTableHypothesesFinder finder(
        GetRegion(), PageObjects, {.IsSeparatorsOnly = !IsFullTableDetectionAllowed(), .IsExtendedSearch = true});
    // The columns must be added before Find, which takes no arguments and works with what the
    // finder holds.
    finder.AddTableColumns(
        CTableHypothesesFinder::FindTableColumns(*GetRegion(), PageObjects, /*isInTextColumn*/ true));
    return finder.Find();
}

// Outlines instead of ink: filled areas and fat strokes weigh no more than fine ones.
auto CColumnContext::createColumnImage() const -> CColumnImage
{
    constexpr int maxSide = 256;
    const auto* gradients = GetContent().GradientImages;
    // Both gradient images are needed; if either is missing, a contour image made from the page's
    // extended image takes their place.
    const ImageWrapper::CImagePtr outlines =
        gradients[0] != nullptr && gradients[1] != nullptr
            ? ImageWrapper::CombineBWImagesByRows(*gradients[0]->GetImage(), *gradients[1]->GetImage())
            : ImageWrapper::GetImageTransformationServices()->CreateContourImage(
                  GetContent().ExtendedImage->GetImage());
    // Starts empty and is passed to the cut and then to the stretch, so it leads from the page to
    // the final image. cutColumnImage relies on that to place an arc in it.
    const auto converter =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    ImageWrapper::CImagePtr image =
        ImageWrapper::ConvertToGray(*ImageWrapper::CutImageByRegion(*outlines, *GetRegion(), {}, converter));

    const int side = std::max(image->GetWidth(), image->GetHeight());
    if (side > maxSide) {
        // Rounds to the nearest pixel: 1000 by 300 becomes 256 by 77. A side of 1 would round to 0
        // there, so at least 1 is kept. Images that fit already aren't enlarged.
        const auto scale = [&](int length) { return std::max((2 * length * maxSide + side) / (2 * side), 1); };
        image = ImageWrapper::StretchImage(*image, {scale(image->GetWidth()), scale(image->GetHeight())}, converter);
    }
    return {image, converter};
}

}
