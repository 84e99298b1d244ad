/*
 * Runs the search for charts of one kind, from hypotheses to rated charts with texts. Growth and
 * merging alternate until nothing changes, since a merged chart may reach new neighbours and a
 * grown one may meet another. The rating then comes in two rounds around the building of texts, so
 * that texts are built only for charts whose shapes pass. The steps all work on the shared list of
 * charts, and the virtual ones let a kind replace a step or one of the questions it asks.
 */
#include "Charts/SpecialChartsExtractor.h"

#include "Charts/ChartConflicts.h"
#include "Charts/ChartGrid.h"
#include "Charts/ChartGrowth.h"
#include "Charts/ChartQuality.h"
#include "Charts/ChartTextBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

CQuality getMinQuality(TChartType type, bool isSpecialLanguage)
{
    constexpr int minQualities[] = {594, 297, 277, 341}; // by type
    // For a special language the entry of CT_Unknown holds for every type. The types serve as
    // indices, so their order must match the table.
    return CQuality(minQualities[isSpecialLanguage ? CT_Unknown : type]);
}

template<class T>
void addRects(const CChart& chart, Vtl::CArray<CSRect>& rects)
{
    for (const T* object : chart.GetObjects<T>())
        rects.Add(object->GetRect());
}

// Asks the page for what lies there: a chart's objects are all its, and a large chart has thousands of them.
template<class T>
bool hasObjectIn(const CChart& chart, const CRectangularObjectsContainer<T>& pageObjects, const CSRect& rect)
{
    // Spares the query on the page for a chart that has no object of this type.
    if (chart.GetObjects<T>().IsEmpty())
        return false;
    const auto near = pageObjects.GetMapBody().FindOverlapping(rect);
    return std::ranges::any_of(near, [&](int index) { return chart.HasObject(&*pageObjects[index]); });
}

}

CSpecialChartsExtractor::CSpecialChartsExtractor(const CChartsArea& area) : area(area)
{
    for (const CRasterComponent* component : CollectObjectsInRect(*area.GetContent().DrawnComponents, area.Rect)) {
        const CSRect& rect = component->GetRect();
        const int size = std::min(rect.Width(), rect.Height());
        // Each component goes into one list at most. At a text height of 20 a smaller side of 160
        // pixels or more is big, 60 to 159 is medium, and anything less is left out.
        if (size >= 3 * area.TextHeight && area.Contains(rect))
            (size >= 8 * area.TextHeight ? bigComponents : mediumComponents).Add(component);
    }
}

CFoundCharts CSpecialChartsExtractor::Extract()
{
    FindChartHypotheses();
    ExpandCharts();
    CFoundCharts found;
    // Noted after growth but before the first filter, so that rejected places are included at
    // their full size.
    for (const auto& chart : charts)
        found.HypothesisRects.Add(chart->GetRect());

    rateCharts(/*beforeTexts*/ true);
    FilterCharts(/*beforeTexts*/ true);
    completeCharts();
    rateCharts(/*beforeTexts*/ false);
    FilterCharts(/*beforeTexts*/ false);
    found.Charts = charts;
    return found;
}

void CSpecialChartsExtractor::ExpandCharts()
{
    // Charts that didn't grow when last tried. The loop ends once all of them rest, at once if
    // there are none.
    Vtl::CHashTable<const CChart*> resting;
    const auto isResting = [&](const CChart* chart) { return resting.Has(chart); };
    while (!std::ranges::all_of(charts, isResting)) {
        for (const auto& chart : charts) {
            if (!isResting(chart) && !ExpandChart(*chart))
                resting.Add(chart);
        }
        // A chart that has taken in another has new content and perhaps new neighbours, so it must
        // be tried again.
        for (const CChart* merged : MergeCharts())
            resting.Delete(merged);
    }
}

bool CSpecialChartsExtractor::ExpandChart(CChart& chart, const CChartsArea& place) const
{
    return GrowChart(chart, place,
        {.HasContentNear = [&](const CSRect& rect) { return HasContentNearRect(chart, rect); },
            .CanAddLine = [&](const CLineFragment& line) { return CanAddLine(line, chart); }});
}

bool CSpecialChartsExtractor::AddGround(CChart& chart, const CSRect& drawing) const
{
    const CSRect own = chart.GetRect();
    const int tolerance = area.TextHeight / 2;
    for (const CRasterComponent* component : bigComponents) {
        const CSRect& rect = component->GetRect();
        // The ground may miss the drawing by half a text height. Its area is compared with the
        // chart's rectangle at the start, not with the grown one, so that several grounds can't
        // push the limit up step by step: a chart of 20000 pixels accepts none above 40000.
        if (Contains(Inflated(rect, tolerance, tolerance), drawing) && GetArea(rect) <= 2 * GetArea(own))
            chart.SetRect(chart.GetRect() | rect);
    }
    for (const TSide side : AllSides) {
        // Each line found moves the side outwards, and the next search starts from there, until no
        // line is left beyond it.
        for (CSRect line; !(line = FindGridLineBeyond(chart.GetRect(), side, area)).IsEmpty();)
            chart.SetRect(chart.GetRect() | line);
    }
    return chart.GetRect() != own;
}

Vtl::CHashTable<const CChart*> CSpecialChartsExtractor::MergeCharts()
{
    Vtl::CHashTable<const CChart*> merged;
    // A merged chart is larger and may now meet one that was passed before, so passes repeat until
    // one leaves the count unchanged.
    for (int lastCount = -1; lastCount != charts.Size();) {
        lastCount = charts.Size();
        for (int i = 0; i < charts.Size(); ++i) {
            const auto other = std::find_if(charts.begin() + i + 1, charts.end(),
                [&](const auto& chart) { return CanMergeCharts(*charts[i], *chart); });
            if (other == charts.end())
                continue;
            charts[i]->Merge(**other);
            merged.Add(charts[i]);
            // The chart taken in may itself have merged others earlier. It leaves the answer
            // before it leaves the list, while the iterator is still valid.
            merged.Delete(*other);
            charts.erase(other);
        }
    }
    return merged;
}

void CSpecialChartsExtractor::rateCharts(bool beforeTexts)
{
    for (const auto& chart : charts) {
        // Before the texts no chart may be completed, afterwards all must be, as the quality
        // depends on that state.
        Vtl::CheckInternal(chart->IsCompleted() != beforeTexts);
        chart->SetQuality(CalculateChartQuality(*chart));
    }
}

void CSpecialChartsExtractor::FilterCharts(bool beforeTexts)
{
    std::erase_if(charts, [&](const auto& chart) {
        return chart->GetQuality() < getMinQuality(chart->GetType(), area.IsSpecialLanguage());
    });
    // Overlaps wait for the final qualities: before the texts, a chart could lose its place to one
    // that its texts would have beaten.
    if (!beforeTexts)
        SettleOverlaps(charts, [&](const CChart& a, const CChart& b) { return IsBetterChart(a, b); });
}

void CSpecialChartsExtractor::completeCharts()
{
    Vtl::CArray<CChartWithSeparators> chartsWithSeparators;
    for (const auto& chart : charts)
        chartsWithSeparators.Add({chart, CollectSeparatorRects(*chart)});
    // One call builds the texts of all charts that are left, each with the rules that its blocks
    // must not cross.
    BuildChartTexts(*area.Page, std::move(chartsWithSeparators));

    for (const auto& chart : charts) {
        if (area.Page->IsSourceImageSynthetic() && area.Page->HasSourceObjects()) {
            const auto pictures = CollectXPictures(area.GetContent(), chart->GetRect());
            // A table, so that an image shared by several fragments is kept once.
            Vtl::CHashTable<AuxInfo::IDocumentImage*> images;
            for (const CWordFragment* picture : pictures)
                picture->AddXPicturesTo(images);
            chart->SetXPictures(DoPicturesCover(pictures, chart->GetRect()), images);
        }
        chart->FinishObjects();
    }
}

bool CSpecialChartsExtractor::CanMergeCharts(const CChart& first, const CChart& second) const
{
    return Intersects(first.GetRect(), second.GetRect());
}

bool CSpecialChartsExtractor::HasContentNearRect(const CChart& chart, const CSRect& rect) const
{
    const int height = area.TextHeight;
    // Text may be twice as far away as words and rules: at a text height of 20, 20 pixels against
    // 10.
    const CSRect near = Inflated(rect, height / 2, height / 2), nearText = Inflated(rect, height, height);
    const CPageContent& content = area.GetContent();
    const auto hasSeparator = [&](const auto& separators) {
        return hasObjectIn(chart, *separators[0], near) || hasObjectIn(chart, *separators[1], near);
    };
    const auto isTextNear = [&](const auto& block) { return Intersects(block->GetRect(), nearText); };
    return hasObjectIn(chart, *content.WordFragments, near) || hasSeparator(content.BlackSeparators) ||
           hasSeparator(content.DottedSeparators) || std::ranges::any_of(chart.GetTextBlocks(), isTextNear);
}

Vtl::CArray<CSRect> CSpecialChartsExtractor::CollectSeparatorRects(const CChart& chart) const
{
    Vtl::CArray<CSRect> rects;
    addRects<CBlackSeparator>(chart, rects);
    addRects<CDottedSeparator>(chart, rects);
    return rects;
}

bool CSpecialChartsExtractor::IsBetterChart(const CChart& first, const CChart& second) const
{
    return first.GetQuality() > second.GetQuality();
}

CQuality CSpecialChartsExtractor::CalculateChartQuality(const CChart& chart) const
{
    constexpr CQuality doubtful(819);
    // Both stay at their best until the chart is completed, so that the first rating goes by cuts
    // and proportions alone.
    CQuality texts = CQuality::BestQuality, words = CQuality::BestQuality;
    if (chart.IsCompleted()) {
        for (const auto& block : chart.GetTextBlocks())
            texts = texts * CalculateTextBlockQuality(chart, *block);
        for (const CWordFragment* word : chart.GetObjects<CWordFragment>()) {
            const CQuality quality = CalculateWordFragmentQuality(*word, chart);
            // The thin ink is asked about only for words that are in doubt already; good ones keep
            // their quality.
            words = words * (quality < doubtful ? quality * CalculateThinInkQuality(*word, chart, area) : quality);
        }
    }
    return texts * CalculateCutQuality(chart, area) * words * CalculateProportionsQuality(chart, area);
}

CQuality CSpecialChartsExtractor::CalculateTextBlockQuality(
    const CChart& chart, const CAdditionalTextBlock& block) const
{
    return CalculateLabelQuality(block, chart, area);
}

CQuality CSpecialChartsExtractor::CalculateWordFragmentQuality(const CWordFragment& word, const CChart& chart) const
{
    return CalculateWordQuality(word, chart, area);
}

}
