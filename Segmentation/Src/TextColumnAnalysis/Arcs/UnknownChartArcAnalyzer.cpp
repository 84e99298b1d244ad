/*
 * Decides whether an arc is one chart by two checks. The share of the objects' region that
 * extracted charts cover comes first, and if it is half or less the image classifier isn't run.
 * The classifier gets a sample of two images, the arc cut from the column image and a map of its
 * words, both tied to the page by one compound converter. The product of the two ratings, capped
 * by what finish() returns, becomes the quality of a new chart.
 */
#include "TextColumnAnalysis/Arcs/UnknownChartArcAnalyzer.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Platform/Vantle/Registry.h"
#include "TextColumnAnalysis/Arcs/ChartArcImagePreprocessors.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using ImageWrapper::CConverterPtr, ImageWrapper::CImagePtr;

// What the column's image shows of the region, white around it. Null: the image doesn't reach there.
CImagePtr cutColumnImage(const CColumnContext& column, const Image::IRegion& region, const CConverterPtr& converter)
{
    const auto& [image, columnConverter] = column.GetColumnImage();
    // The order matters: the region is clipped in page coordinates, then converted in place to
    // those of the column image. The converter gets the column's step before the cut, so that it
    // leads from the page to the cut image.
    const CRegionPtr part = GetIntersection(region, column.GetContent().GetPageRect());
    columnConverter->ConvertForward(*part);
    converter->Add(columnConverter);
    return part->IsEmpty() ? nullptr : ImageWrapper::CutImageByRegion(*image, *part, {}, converter);
}

// A map of the region's words, the blacker the surer they are text. It is as large as the converter's target.
CImagePtr drawWords(const CColumnContext& column, const Image::IRegion& region, const CConverterPtr& converter)
{
    constexpr int resolution = 300, black = 255;
    const Vtl::CSize size = converter->GetTargetSize();
    const CImagePtr map = ImageWrapper::CreateImageOfType(Image::IT_Gray, size.width, size.height, resolution);
    const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(map->GetWriter());
    for (const CWordFragment* word :
        CollectObjectsInside(*column.GetContent().WordFragments, GetRegionRect(region), region)) {
        // A word of quality 512 gets a darkness of about 127, one of the best quality 255.
        const auto darkness = static_cast<unsigned char>(InterpolateByQuality(0, black, word->TextQuality));
        // A copy, as the conversion works in place and the word must keep its page coordinates.
        Vtl::CRect rect = word->GetRect();
        converter->ConvertForward(rect);
        for (int y = rect.top; y < rect.bottom; ++y) {
            unsigned char* const row = writer->GetWritableRow(y);
            // Where words overlap on the map, the surer one prevails, whatever their order.
            for (int x = rect.left; x < rect.right; ++x)
                row[x] = std::max(row[x], darkness);
            writer->ReleaseRow(y);
        }
    }
    return map;
}

}

CUnknownChartArcAnalyzer::CUnknownChartArcAnalyzer(const CArcArea& arc)
    : CArcAnalyzer(AK_UnknownChart, arc), objectsRegion(arc.Context.GetAprioriQualities().GetObjectsRegion(arc.Region))
{
    // Without words and separators there is nothing to make a chart of, so the bound is the worst
    // from the start.
    setQualityBound(objectsRegion->IsEmpty()
                        ? CQuality::WorstQuality
                        : arc.GetAprioriQuality({AK_Table, AK_Text, AK_Screenshot, AK_TableOfContents}));
}

CArcAnalysisResultPtr CUnknownChartArcAnalyzer::analyzeNext(CCutOffIntervals& /*cutOffs*/)
{
    // Initialised from left to right, so finish() has run even if one of the early returns below
    // is taken.
    const CQuality maxQuality = finish(), chartsQuality = rateCharts();
    if (chartsQuality == CQuality::WorstQuality)
        return nullptr;
    const CQuality quality = chartsQuality * classify();
    if (quality == CQuality::WorstQuality)
        return nullptr;
    const Vtl::CPtr<CChart> chart = new CUnknownChart;
    chart->SetRect(GetRegionRect(*objectsRegion));
    chart->SetQuality(std::min(maxQuality, quality));
    const auto object = CChartDocumentModelObject::CreateFromChart(chart, arc.Context.PageObjects);
    object->Update();
    return new CArcAnalysisResult(kind, chart->GetQuality(), {object});
}

// Charts were found on more than half of it. Where they overlap, each counts.
CQuality CUnknownChartArcAnalyzer::rateCharts() const
{
    long long chartsArea = 0;
    for (const auto& chart : arc.Context.GetCharts())
        chartsArea += objectsRegion->GetAreaInRect(chart->GetRect());
    const long long area = objectsRegion->GetArea();
    // In a region of 10000 pixels, 5000 covered give nothing, 7500 a half and 10000 all. Two
    // charts over the same 4000 add up to 8000 and give three fifths.
    return CalculateAscendingQuality(chartsArea, area / 2, area);
}

CQuality CUnknownChartArcAnalyzer::classify() const
{
    const auto converter =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    const CImagePtr cut = cutColumnImage(arc.Context, *objectsRegion, converter);
    // With no picture to show the classifier the answer is the worst quality, which analyzeNext
    // turns into null.
    if (cut == nullptr)
        return CQuality::WorstQuality;
    CImageClassifier::CSample sample;
    sample.Add(FitChartArcImage(*cut, converter));
    // The map must come after the cut and the fitting: it takes its size and the places of the
    // words from the converter handed to them.
    sample.Add(drawWords(arc.Context, *objectsRegion, converter));

    const CImageClassifier* const classifier =
        CClassifiersManager::GetObject()->GetRleImageClassifier(u"TextColumnAnalysis", u"TextColumnAnalysis.ChartArc");
    Vtl::CArray<CQuality> qualities;
    classifier->EstimateProbability({sample}, classifier->GetTargetAssociatedWith(u"Positive"), qualities);
    // One sample went in, so the first quality is the one for this arc.
    return qualities[0];
}

}
