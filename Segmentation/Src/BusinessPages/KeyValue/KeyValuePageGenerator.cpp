/*
 * Turns a page with a gap between keys and values into a single instance of the model, or none.
 * Prepare finds the page and ends the generator if there is none, so the other methods may use the
 * page without a test. GenerateNextInstance divides it into zones and bands, reads the bands as
 * other text and the zones as tables, and multiplies the qualities of all parts. Incuts are
 * analyzed last, and only if the rest is good enough.
 */
#include "BusinessPages/KeyValue/KeyValuePageGenerator.h"

#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "BusinessPages/KeyValue/KeyValueTableBuilder.h"
#include "BusinessPages/KeyValue/OtherText.h"
#include "BusinessPages/KeyValue/PageDivision.h"
#include "PageModels/IncutAnalysis.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Quality/KeyValueTableQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Those that lie in a zone of keys and values are part of it.
Vtl::CArray<CSRect> getInvertedZonesOutside(const Vtl::CArray<CSRect>& zones, const CKeyValuePage& page)
{
    // A zone that only partly lies in a zone of keys and values stays in the list, and the check
    // for shared rows then decides on it.
    Vtl::CArray<CSRect> outside = page.InvertedZones;
    std::erase_if(outside, [&](const CSRect& inverted) {
        return std::ranges::any_of(zones, [&](const CSRect& zone) { return Contains(zone, inverted); });
    });
    return outside;
}

// Compares rows only, wherever the rectangles lie across the page. With a line height of 40, 21
// common rows are enough and 20 are not.
bool sharesRows(const CSRect& rect, const Vtl::CArray<CSRect>& others, int lineHeight)
{
    return std::ranges::any_of(
        others, [&](const CSRect& other) { return GetVertOverlap(rect, other) > lineHeight / 2; });
}

CTableStructures buildTables(const CKeyValuePage& page, const CKeyValueDivision& division)
{
    // Needs at least one zone, since the top of the first is read below; the caller has ruled out
    // an empty division.
    const auto first = std::ranges::min_element(division.Zones, ByTop);
    const bool isTextAbove =
        std::ranges::any_of(division.Bands, [&](const CSRect& band) { return band.bottom < first->top; });
    CTableStructures tables;
    for (auto zone = division.Zones.begin(); zone != division.Zones.end(); ++zone) {
        // The last argument is true for the topmost zone alone, and only if no band ends above it.
        const auto table = BuildKeyValueTable(page, *zone, zone == first && !isTextAbove);
        // A zone without a table is passed over here, but its words then count as lost.
        if (table != nullptr && page.Context.GetRegion()->ContainsRect(table->GetRect()))
            tables.Add(table);
    }
    return tables;
}

// Zero without rectangles, so a page without bands gives the other text no weight.
int getTotalHeight(const Vtl::CArray<CSRect>& rects)
{
    int height = 0;
    for (const CSRect& rect : rects)
        height += rect.Height();
    return height;
}

// By the words that are in no part of the reading. Several marks such as check boxes show that it misses something.
CQuality rateLostWords(const CKeyValuePage& page, const Vtl::CArray<CSRect>& parts)
{
    CQuality quality = CQuality::BestQuality;
    int marksCount = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*page.GetContent().WordFragments, page.Context.GetRect())) {
        const CSRect& rect = word->GetRect();
        // A word must lie wholly in one part; if it sticks out, it is a leftover. Words outside
        // the region belong to something else and cost nothing.
        if (std::ranges::any_of(parts, [&](const CSRect& part) { return Contains(part, rect); }) ||
            !page.Context.GetRegion()->ContainsRect(rect))
            continue;
        // Multiplied for each word, so many small leftovers add up.
        quality = quality * RateLeftover(*word, page.LineHeight);
        marksCount += IsFilledSquareMark(*word, page.LineHeight);
    }
    // Up to two lost marks cost nothing extra, while ten give the worst quality.
    return CalculateDescendingQuality(marksCount, 2, 10) * quality;
}

Vtl::CPtr<CDocumentModelInstance> analyzeIncut(const CDocumentModelContext& context, const CTextColumnIncut& incut)
{
    // The flag is set in a copy, so it holds just for this analysis. It keeps an incut from being
    // searched for incuts of its own.
    CDocumentModelContext nested = context;
    nested.AnalysisFlags |= AF_ProhibitIncuts;
    return AnalyzeIncut(nested, GetIntersection(*context.GetRegion(), *incut.GetRegion()), IncutModels,
        incut.IsInverted, CQuality::WorstQuality);
}

}

void CKeyValuePageGenerator::Prepare()
{
    page = FindKeyValuePage(context);
    if (page == nullptr)
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CKeyValuePageGenerator::GenerateNextInstance()
{
    constexpr CQuality minTextQuality(128), minQuality(64);
    // Set before anything can fail, so every way out leaves the generator finished after one call.
    SetExhausted();
    const CKeyValueDivision division = DivideKeyValuePage(*page);
    const Vtl::CArray<CSRect> invertedZones = getInvertedZonesOutside(division.Zones, *page);
    // An inverted zone that stands beside a band or a zone, rather than above or below it, doesn't
    // fit a page made of rows from top to bottom.
    if (division.Zones.empty() || std::ranges::any_of(invertedZones, [&](const CSRect& zone) {
            return sharesRows(zone, division.Bands, page->LineHeight) ||
                   sharesRows(zone, division.Zones, page->LineHeight);
        }))
        return nullptr;

    const CKeyValueOtherText otherText = ReadOtherText(*page, division.Bands, invertedZones);
    const CTableStructures tables = buildTables(*page, division);
    if (tables.empty())
        return nullptr;
    const CQuality tablesQuality = CKeyValueTableQualityCalculator({.Page = *context.PageObjects,
                                                                       .Region = *context.GetRegion(),
                                                                       .Lines = *page->Lines,
                                                                       .Paragraphs = otherText.Paragraphs,
                                                                       .Gap = page->Gap.Rect,
                                                                       .LineHeight = page->LineHeight})
                                       .CalculateQuality(tables);
    // The heights are the weights. With bands of 200 and zones of 600, the other text weighs 200
    // and the tables 800, so the tables count at least as much however much other text there is.
    const int bandsHeight = getTotalHeight(division.Bands), zonesHeight = getTotalHeight(division.Zones);
    CQuality quality =
        page->Gap.Quality *
        CQuality::CombineGeometricQualities(otherText.Quality, bandsHeight, tablesQuality, zonesHeight + bandsHeight) *
        (page->Gap.PlaceQuality * otherText.LeftoversQuality);

    // The tables enter with their own rectangles, not those of their zones, so words of a zone
    // that its table leaves out are counted as lost.
    Vtl::CArray<CSRect> parts = division.Bands;
    parts.AppendArray(invertedZones);
    for (const auto& table : tables)
        parts.Add(table->GetRect());
    for (const CTextColumnIncut& incut : page->Incuts)
        parts.Add(incut.Rect);
    quality = quality * rateLostWords(*page, parts);
    // Stops here before the costly part, as each incut needs a nested analysis.
    if (quality < minTextQuality)
        return nullptr;

    CAnalyzedIncuts incuts;
    for (const CTextColumnIncut& incut : page->Incuts) {
        const auto instance = analyzeIncut(context, incut);
        // The incuts have been cut out of the page, so one that can't be read would leave a hole,
        // and the whole reading is given up.
        if (instance == nullptr)
            return nullptr;
        quality = quality * instance->GetQuality();
        incuts.Add({incut, instance});
    }
    // The limit is lower than the one before the incuts, because each of them has lowered the
    // quality further.
    return quality < minQuality ? nullptr
                                : new CKeyValuePageInstance(*this, quality, tables, otherText.Paragraphs, incuts);
}

// Known right after Prepare and without dividing the page. The same two qualities of the gap are
// factors of the final quality.
CQuality CKeyValuePageGenerator::CalculateQualityUpperBound() const
{
    return page->Gap.GetTotalQuality();
}

}
