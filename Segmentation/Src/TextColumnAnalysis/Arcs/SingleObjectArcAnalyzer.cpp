/*
 * Looks for one object of a given kind and rates it by its own quality and by the words it leaves
 * out. A table gives each kind a function for the bound and one for the search. The constructor
 * calls only the first; the search waits for the single step, which may not come if other kinds do
 * better. Some searches pick from objects the column already has, others run an extractor on the
 * arc.
 */
#include "TextColumnAnalysis/Arcs/SingleObjectArcAnalyzer.h"

#include "Charts/Bars/BarChart.h"
#include "Pictures/PictureQualityCalculator.h"
#include "Pictures/Screenshots/ScreenshotsExtractor.h"
#include "TextColumnAnalysis/Arcs/LooseWords.h"
#include "TextColumnAnalysis/Arcs/PicturesInArcs.h"
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

struct CFoundObject {
    Vtl::CPtr<CDocumentModelObject> Object = nullptr; // null: nothing fills the arc
    CQuality Quality = {};                            // by itself
    bool IsExclusive = true;                          // once it is sure, no other kind is tried for its rows
};
template<class T>
CFoundObject describe(const Vtl::CPtr<T>& object)
{
    // A null object becomes a default description, which analyzeNext turns into no reading.
    return object != nullptr ? CFoundObject{object, object->GetQuality()} : CFoundObject();
}

// The only object in the arc. Null: there is none, or several, or one reaches out of the arc.
template<class T>
Vtl::CPtr<T> findOnlyObject(const Vtl::CArray<Vtl::CPtr<T>>& objects, const CArcArea& arc)
{
    Vtl::CPtr<T> only;
    for (const Vtl::CPtr<T>& object : objects) {
        if (!arc.Region->IntersectsRect(object->GetRect()))
            continue;
        // One object inside the arc and another that merely reaches into it give null, although
        // the first alone would fit.
        if (only != nullptr || !arc.Contains(object->GetRect()))
            return nullptr;
        only = object;
    }
    return only;
}

CQuality rateNoText(const CArcArea& arc)
{
    return arc.GetAprioriQuality({AK_Table, AK_Text, AK_Screenshot, AK_TableOfContents});
}

// Tables of contents

CQuality rateNoChart(const CArcArea& arc)
{
    return arc.GetAprioriQuality({AK_KnownChart});
}

CFoundObject findTableOfContents(const CArcArea& arc)
{
    const CColumnContext& column = arc.Context;
    const CExtractedLines lines = arc.SelectLines(/*areLinesInside*/ true);
    return describe(CTablesOfContentsExtractor(
        *arc.Region, column.PageObjects, column.GetRxycPage(), lines, column.Has(AF_RotatedImage))
                        .ExtractBest());
}

// Agglomerates of independent cells

CQuality rateBoxes(const CArcArea& arc)
{
    Vtl::CArray<CSRect> boxes;
    for (const CSeparatorsBox& box : arc.Context.GetSeparatorsBoxes()) {
        // A box that reaches out of the arc does not count at all, not even with the part inside.
        if (arc.Contains(box.Rect))
            boxes.Add(box.Rect);
    }
    const long long area = arc.Region->GetArea();
    // The area is that of the boxes' common region, so overlaps count once. In an arc of 1000
    // pixels, boxes of up to 500 add nothing and leave 512, while 750 give the best quality.
    return CalculateAscendingQuality(CreateRegionFromSRects(boxes)->GetArea(), area / 2, 3 * area / 4) | CQuality(512);
}

CQuality rateAgglomerate(const CArcArea& arc)
{
    return rateBoxes(arc) * arc.GetAprioriQuality({AK_TableOfContents, AK_Text});
}

CFoundObject findAgglomerate(const CArcArea& arc)
{
    CFoundObject found = describe(findOnlyObject(arc.Context.GetIndependentCellsAgglomerates(), arc));
    // Otherwise a sure agglomerate would cut off the other kinds for these rows in analyzeNext.
    found.IsExclusive = false;
    return found;
}

// Pictures

CQuality ratePicture(const CArcArea& arc)
{
    // This bound comes from the words and page objects in the arc itself, while those of the other
    // kinds rest on a priori qualities.
    return CPictureQualityCalculator(*arc.Context.PageObjects, arc.Context.GetTypicalLineHeight())
        .CalculateQuality(
            arc.Rect, CollectObjectsInside(*arc.Context.GetContent().WordFragments, arc.Rect, *arc.Region));
}

CFoundObject findPicture(const CArcArea& arc)
{
    return describe(FindPicture(arc));
}

// Screenshots

CFoundObject findScreenshot(const CArcArea& arc)
{
    // Only the largest screenshot is taken; words left beside it lower the quality through the
    // coverage in analyzeNext.
    return describe(CScreenshotsExtractor(arc.Context.PageObjects, *arc.Region, arc.Context.GetTypicalLineHeight(),
        /*shouldFetchText*/ !arc.Context.Has(AF_ProhibitHiddenText))
                        .ExtractLargest());
}

// Charts

CFoundObject findKnownChart(const CArcArea& arc)
{
    // The chart belongs to the column's list, where the search for another arc can come upon it
    // too, so the reading gets a clone.
    const Vtl::CPtr<CChartDocumentModelObject> chart = findOnlyObject(arc.Context.GetCharts(), arc);
    if (chart == nullptr)
        return {};
    // Its captions will be those of this reading.
    CFoundObject found = describe(chart->Clone());
    // Bars that are only rules may as well be those of a table.
    const auto* const barChart = dynamic_cast<const CBarChart*>(&chart->GetChart());
    // The cast gives null for other types of charts, which therefore stay exclusive. Bars made of
    // separators cost a chart this right, but none of its quality.
    found.IsExclusive = barChart == nullptr || !barChart->HasSeparatorBars;
    return found;
}

const struct CObjectKind {
    TArcKind Kind;
    CQuality (*CalculateQualityBound)(const CArcArea&);
    CFoundObject (*FindObject)(const CArcArea&);
    int MinCoverage; // of the arc's words by the object
} objectKinds[] = {
    {AK_KnownChart, rateNoText, findKnownChart, 0},
    {AK_Picture, ratePicture, findPicture, 0},
    {AK_Screenshot, rateNoText, findScreenshot, 0},
    {AK_TableOfContents, rateNoChart, findTableOfContents, 0},
    {AK_IndependentCellsAgglomerate, rateAgglomerate, findAgglomerate, 716},
};

// The kind must be in the table, since the result of the search is dereferenced without a test.
const CObjectKind& getObjectKind(TArcKind kind)
{
    return *std::ranges::find(objectKinds, kind, &CObjectKind::Kind);
}

}

CSingleObjectArcAnalyzer::CSingleObjectArcAnalyzer(TArcKind kind, const CArcArea& arc) : CArcAnalyzer(kind, arc)
{
    setQualityBound(getObjectKind(kind).CalculateQualityBound(arc));
}

CArcAnalysisResultPtr CSingleObjectArcAnalyzer::analyzeNext(CCutOffIntervals& cutOffs)
{
    const CObjectKind& objectKind = getObjectKind(kind);
    // Comes before the search, so the analyzer is done even if nothing is found. What it returns
    // caps the quality of the reading.
    const CQuality maxQuality = finish();
    const CFoundObject found = objectKind.FindObject(arc);
    if (found.Object == nullptr)
        return nullptr;
    // RateCoverage gives at least 512. From a lower end of 0, loose words can thus cost no more
    // than about half; from 716, that same 512 falls to the worst quality, and a coverage of 870
    // lies halfway up the ramp.
    const CQuality coverage = CalculateAscendingQuality(
        RateCoverage(arc, found.Object->GetRect()).Value(), objectKind.MinCoverage, CQuality::BestQuality.Value());
    // The minimum keeps the promise made by the bound: no reading turns out better than was
    // announced.
    const CQuality quality = std::min(maxQuality, found.Quality * coverage);
    if (quality >= SureReadingQuality && found.IsExclusive)
        cutOffOtherKinds(cutOffs);
    return new CArcAnalysisResult(kind, quality, {found.Object});
}

}
