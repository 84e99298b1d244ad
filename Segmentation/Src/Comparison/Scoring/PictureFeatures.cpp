#include "Comparison/Scoring/PictureFeatures.h"

#include "Charts/Bars/BarChart.h"
#include "Charts/ChartDocumentModelObject.h"
#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"

namespace Velmora {

namespace {

// Adds features of like things; their names begin with the prefix. Properties are members or functions.
template<class T>
class CGroupFeatures {
public:
    CGroupFeatures(CScoringFeatures& features, std::string prefix, Vtl::CArray<const T*> group)
        : features(features), prefix(std::move(prefix)), group(std::move(group))
    {
    }

    // Weighted by the areas of the rectangles; -1: there are none.
    void AddMeanQuality(const char* name, const auto& getQuality, const auto& getRect) const
    {
        Vtl::CArray<CQualityPerPiece> pieces;
        for (const T* thing : group) {
            const long long area = GetArea(std::invoke(getRect, *thing));
            pieces.Add({std::invoke(getQuality, *thing), static_cast<int>(area)});
        }
        features.Add(prefix + name, group.empty() ? -1 : CQuality::CombineQualities(pieces).ToDouble());
    }
    void AddCount(const char* name) const { features.Add(prefix + name, group.Size()); }
    // 0: there are none.
    void AddMean(const char* name, const auto& getValue) const
    {
        double sum = 0;
        for (const T* thing : group)
            sum += std::invoke(getValue, *thing);
        features.Add(prefix + name, group.empty() ? 0 : sum / group.Size());
    }

private:
    CScoringFeatures& features;
    const std::string prefix;
    const Vtl::CArray<const T*> group;
};

void addPictures(const CDocumentModelObjects& objects, CScoringFeatures& features)
{
    using CPicture = CPictureDocumentModelObject;
    const CGroupFeatures<CPicture> pictures(features, "", CollectObjects<CPicture>(objects));
    pictures.AddMeanQuality("MeanPicturesQuality", &CPicture::GetQuality, &CPicture::GetRect);
    pictures.AddCount("TotalPicturesCount");
    pictures.AddMean("BoxedPicturesRatio", &CPicture::HasFrame);
    pictures.AddMean("XPicturesRatio", [](const CPicture& picture) { return !picture.GetXPictures().IsEmpty(); });
    pictures.AddMean("BackgroundPicturesRatio", &CPicture::IsBackground);
}

void addScreenshots(const CDocumentModelObjects& objects, CScoringFeatures& features)
{
    using CScreenshot = CScreenshotDocumentModelObject;
    const CGroupFeatures<CScreenshot> screenshots(features, "Screenshots.", CollectObjects<CScreenshot>(objects));
    screenshots.AddMeanQuality("MeanQuality", &CScreenshot::GetQuality, &CScreenshot::GetCalculatedRect);
    screenshots.AddCount("Count");
    screenshots.AddMean("WithHeaderRatio", [](const CScreenshot& window) { return window.GetHeaderHeight() > 0; });
    screenshots.AddMean("WithApprovedHeaderRatio", &CScreenshot::HasApprovedHeader);
    screenshots.AddMean("WithXPictureRatio", [](const CScreenshot& window) { return window.GetXPicture() != nullptr; });
    screenshots.AddMean(
        "WithCalloutsRatio", [](const CScreenshot& window) { return !window.GetInnerObjects().empty(); });
    screenshots.AddMean("WithButtonsRatio", [](const CScreenshot& window) { return window.GetButtonsCount() > 0; });
    screenshots.AddMeanQuality("BoxMeanQuality", &CScreenshot::GetFrameQuality, &CScreenshot::GetCalculatedRect);
}

// Adds what is asked of charts of any kind; those of one class are returned for its own questions.
template<class TChart>
CGroupFeatures<TChart> addCharts(
    const char* prefix, const Vtl::CArray<const CChartDocumentModelObject*>& objects, CScoringFeatures& features)
{
    Vtl::CArray<const TChart*> ofClass;
    for (const CChartDocumentModelObject* object : objects) {
        if (const auto* chart = dynamic_cast<const TChart*>(&object->GetChart()))
            ofClass.Add(chart);
    }
    const CGroupFeatures<TChart> charts(features, prefix, std::move(ofClass));
    charts.AddMeanQuality("MeanQuality", &CChart::GetQuality, &CChart::GetRect);
    charts.AddCount("Count");
    charts.AddMean("XRatio", &CChart::IsXPictureChart);
    charts.AddMean("XRasterRatio", [](const CChart& chart) { return !chart.GetXPictures().IsEmpty(); });
    return charts;
}

void addCharts(const CDocumentModelObjects& objects, CScoringFeatures& features)
{
    const auto charts = CollectObjects<CChartDocumentModelObject>(objects);
    const auto hasAxis = [](const auto& chart) { return chart.GetAxes().HasAnyAxis(); };

    const auto graphs = addCharts<CGraphicChart>("Charts.GraphicChart.", charts, features);
    graphs.AddMean("WithAnyAxisRatio", hasAxis);

    const auto barCharts = addCharts<CBarChart>("Charts.BarChart.", charts, features);
    barCharts.AddMean("WithAnyAxisRatio", hasAxis);
    barCharts.AddMean("VertBarsRatio", std::not_fn(&CBarChart::IsHorizontal));
    barCharts.AddMean("HorzBarsRatio", &CBarChart::IsHorizontal);
    barCharts.AddMean("FramedRatio", &CBarChart::HasFrame);
    barCharts.AddMean("MeanBarsCount", [](const CBarChart& chart) { return chart.GetBars().Size(); });

    addCharts<CFlowChart>("Charts.FlowChart.", charts, features);
    Vtl::CArray<const CFlowChartElement*> shapes;
    for (const CChartDocumentModelObject* object : charts) {
        if (const auto* chart = dynamic_cast<const CFlowChart*>(&object->GetChart()))
            shapes.insert(shapes.end(), chart->GetElements().begin(), chart->GetElements().end());
    }
    const CGroupFeatures<CFlowChartElement> elements(features, "Charts.FlowChart.", std::move(shapes));
    const auto isZone = [](const CFlowChartElement& element) { return element.GetInvertedZone() != nullptr; };
    const auto isDrawn = [](const CFlowChartElement& element) { return element.GetWordFragment() != nullptr; };
    elements.AddMean("BoxedElementsRatio", &CFlowChartElement::IsSeparatorsBox);
    elements.AddMean("InversionElementsRatio", isZone);
    elements.AddMean("GeneralElementsRatio", isDrawn);
    elements.AddMean(
        "ElementsWithTextRatio", [](const CFlowChartElement& element) { return !element.GetTexts().empty(); });
}

}

void AddPictureFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    CDocumentModelObjects objects;
    instance.CollectObjects(objects);
    objects = ExpandTextColumns(objects);
    addPictures(objects, features);
    addScreenshots(objects, features);
    addCharts(objects, features);
}

}
