/*
 * Turns a region of a page into chart objects. The reliable words there are joined into lines,
 * whose usual thickness sets the scale, and the finders of the requested kinds then run in turn
 * over this one area, with overlaps settled after each. The result goes into a cache that all
 * extractors share and that is asked before any search. Texts come in a separate step on the
 * finished object, where only blocks that size and direction leave in doubt go to the recogniser.
 */
#include "Charts/ChartsExtractor.h"

#include "Charts/Bars/BarChartsExtractor.h"
#include "Charts/ChartConflicts.h"
#include "Charts/ChartsCache.h"
#include "Charts/Flow/FlowChartsExtractor.h"
#include "Charts/FlowChart.h"
#include "Charts/Graphic/GraphicChartsExtractor.h"
#include "Charts/GraphicChart.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/Unicode.h"
#include "Platform/Vantle/Registry.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Punctuation/Characters.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <numeric>

namespace Velmora {

namespace {

CChartsCache cache;

int getLanguageGroup(const Corvaine::IPageObjects& page)
{
    return page.GetLanguageInfo()->GetLanguageGroup();
}

CWords collectReliableWords(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    constexpr CQuality minMarkQuality(512);
    const CQuality minTextQuality(Glossaro::IsSpecialLanguageGroup(getLanguageGroup(page)) ? 512 : 575);
    const CPageContent& content = *page.GetContent();
    const CSRect rect = GetRegionRect(region);
    CWords words = CollectObjectsInside(*content.WordFragments, rect, region);
    words.AppendArray(CollectObjectsInside(*content.VertWordFragments, rect, region));
    // Punctuation has a quality of its own, so a word goes only if it is poor both as text and as
    // marks: with 500 as text and 600 as marks it stays.
    std::erase_if(words, [&](const CWordFragment* word) {
        return word->TextQuality < minTextQuality && word->PunctuationQuality < minMarkQuality;
    });
    return words;
}

// Null: there are no words.
Vtl::CPtr<const CLineFragments> buildLines(const CWords& words, const CSRect& rect, const CPageContent& content)
{
    if (words.empty())
        return nullptr;
    CObstacles obstacles;
    // Rules and white gaps of both directions are obstacles, so that words on either side of one
    // aren't taken for one line.
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant& separator :
            CollectSeparatorVariantsInRect(content, rect, isVertical, SK_Visible | SK_White))
            obstacles.Add(&separator.GetSeparator());
    }
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, obstacles);
}

// The usual thickness of the lines, where long ones count more.
int calculateTextHeight(const CLineFragments* lines, int resolution)
{
    // At 144 dots per inch these are 8 and 16 pixels. Lower lines would pull the median towards
    // specks and marks.
    constexpr int minHeightInPoints = 4, defaultHeightInPoints = 8;
    Vtl::CArray<CWeightedValue> heights;
    if (lines != nullptr) {
        for (const auto& line : *lines) {
            const CSRect& rect = line->GetRect();
            if (rect.Height() >= PointsToPixels(minHeightInPoints, resolution) && IsReliableLine(*line))
                heights.Add({GetExtentAcross(rect, line->IsVertical).Length(),
                    GetExtentAlong(rect, line->IsVertical).Length()});
        }
    }
    return heights.empty() ? PointsToPixels(defaultHeightInPoints, resolution) : GetWeightedMedian(std::move(heights));
}

// Needs two passes, as a curve is recognised by its size against the text height, which is known
// only once lines have been built.
CChartsArea prepareArea(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page)
{
    const CPageContent& content = *page->GetContent();
    const CSRect rect = GetRegionRect(*region);
    CWords words = collectReliableWords(*region, *page);
    auto lines = buildLines(words, rect, content);
    const int textHeight = calculateTextHeight(lines, content.GetResolution());
    // A curve may pass for a word.
    const auto isCurve = [&](const CWordFragment* word) {
        return CGraphicChart::IsSparseWordFragment(*word, 3 * textHeight / 2);
    };
    // The lines are built anew only if a word was dropped, and are null if none is left. The text
    // height stays that of the first pass.
    if (std::erase_if(words, isCurve) > 0)
        lines = buildLines(words, rect, content);
    return {region, page, lines, textHeight};
}

// Gives the finders one signature, so that they fit into the table of findCharts.
template<class TExtractor>
CFoundCharts extract(const CChartsArea& area)
{
    return TExtractor(area).Extract();
}

CFoundCharts findCharts(
    const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page, Vtl::CEnumSet<TChartType> types)
{
    static constexpr struct {
        TChartType Type;
        CFoundCharts (*Extract)(const CChartsArea& area);
    } finders[] = {
        {CT_Flow, extract<CFlowChartsExtractor>},
        {CT_Graphic, extract<CGraphicChartsExtractor>},
        {CT_Bar, extract<CBarChartsExtractor>},
    };
    const CChartsArea area = prepareArea(region, page);
    CFoundCharts all;
    for (const auto& finder : finders) {
        if (!types.Has(finder.Type))
            continue;
        const CFoundCharts found = finder.Extract(area);
        // The rectangles of charts that lose against others below stay here too, so the cache
        // won't answer for a region that cuts one of them.
        all.HypothesisRects.AppendArray(found.HypothesisRects);
        all.Charts.AppendArray(found.Charts);
        // Settled after each finder, so the next one's charts compete only with those that are
        // left.
        SettleOverlaps(all.Charts,
            [&](const CChart& first, const CChart& second) { return IsMoreLikelyChart(first, second, area); });
    }
    return all;
}

// What the recogniser thinks of most of the text, as far above 0 as it is sure of letters and digits.
int calculateRecognitionScore(
    const CAdditionalTextBlock& block, const Corvaine::IPageObjects& page, Corvaine::IRecognizer& recognizer)
{
    const auto text = recognizer.RecognizeRect(
        GetRectToRecognize(page, recognizer, block.GetRect()), block.IsInverted(), false, /*orientation*/ 0);
    Vtl::CArray<CWeightedValue> scores;
    for (const Corvaine::CRecognizedLine& line : text->Lines) {
        for (const Corvaine::CRecognizedWord& word : line.Words) {
            const Corvaine::CRecognizedVariant& variant = word.Variants[0];
            const int worthless = Unicode::GetLetters().HasAny(variant.Text) ? -40 : -100;
            // The sum starts at 40 for a variant with letters and at 100 for one without: scores
            // of -30 in all give 10 and 70.
            const int score = std::accumulate(std::begin(variant.Scores), std::end(variant.Scores), -worthless);
            // A variant that isn't flagged as text counts as 0 but keeps its weight, so a long one
            // can pull the median down.
            scores.Add({(variant.Flags & Corvaine::VF_Text) != 0 ? score : 0, static_cast<int>(variant.Text.size())});
        }
    }
    // Where nothing was recognised, 0 lies below the least score of isText, and the block is
    // dropped.
    return scores.empty() ? 0 : GetWeightedMedian(std::move(scores));
}

bool isText(const CAdditionalTextBlock& block, int textHeight, const Corvaine::IPageObjects& page,
    Corvaine::IRecognizer* recognizer)
{
    constexpr int minScore = 2;
    const int lineHeight = block.GetLineHeight();
    if (lineHeight > 4 * textHeight)
        return false;
    const bool isLong = block.GetRect().Width() >= 8 * lineHeight && 2 * lineHeight >= textHeight;
    // The order matters: the recogniser is tested for null before it is used, and it runs last,
    // only for blocks that nothing cheaper has let through.
    return isLong || block.IsVertical() || recognizer == nullptr || !recognizer->IsAvailable() ||
           Glossaro::IsHieroglyphicLanguageGroup(getLanguageGroup(page)) ||
           calculateRecognitionScore(block, page, *recognizer) > minScore;
}

}

CChartsExtractor::CChartsExtractor(
    const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page, Vtl::CEnumSet<TChartType> types)
    : region(region), page(page), types(types)
{
}

CChartObjects CChartsExtractor::Extract() const
{
    const CChartsKey key{region, page, types};
    // An empty list is an answer as well: a region known to have no charts isn't searched again.
    std::optional<CCharts> charts = cache.Find(key);
    if (!charts) {
        const CFoundCharts found = findCharts(region, page, types);
        cache.Add(key, found);
        charts = found.Charts;
    }

    CChartObjects objects;
    for (const auto& chart : *charts) {
        // The objects are made anew at each call, also for charts from the cache.
        const auto object = CChartDocumentModelObject::CreateFromChart(chart, page);
        object->Update();
        objects.Add(object);
    }
    return objects;
}

void FetchChartTexts(CChartDocumentModelObject& object, const Vtl::CPtr<Corvaine::IRecognizer>& recognizer)
{
    const CChart& chart = object.GetChart();
    const CPagePtr& page = object.GetSource();
    const auto addTexts = [&](const CAdditionalTextBlocks& blocks) {
        for (const auto& block : blocks) {
            if (isText(*block, chart.GetTextHeight(), *page, recognizer))
                object.AddText(CUnconstrainedText::BuildFromRegion(*block, /*isAdditional*/ false, page));
        }
    };
    addTexts(chart.GetTextBlocks());
    // The cast gives null for charts of other kinds, which have no texts beyond their own blocks
    // here.
    if (const auto* flowChart = dynamic_cast<const CFlowChart*>(&chart)) {
        for (const auto& element : flowChart->GetElements())
            addTexts(element->GetTexts());
    }
}

void CChartsExtractor::CreateCache()
{
    cache.Create();
}

void CChartsExtractor::DestroyCache()
{
    cache.Destroy();
}

}
