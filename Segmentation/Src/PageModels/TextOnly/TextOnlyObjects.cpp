/*
 * Finds what a page holds beside its lines of text. In the emergency variant FindObjects gathers
 * tables, charts and screenshots, lets a resolver settle which of them stay, and fetches texts for
 * the charts that are left. The rectangles of what stays are then cut out of the region in which
 * pictures are built, so the order of these steps matters. The other variant goes straight to the
 * pictures and leaves the three other lists empty. Analysis flags can switch a kind off, which
 * yields an empty list and no error.
 */
#include "PageModels/TextOnly/TextOnlyObjects.h"

#include "Charts/ChartsExtractor.h"
#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/Screenshots/ScreenshotsExtractor.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::TextOnly {

namespace {

// Chooses between two sets of limits, for screenshots and for the pictures of the emergency
// variant.
bool isOrdinaryScript(const CDocumentModelContext& context)
{
    return !Glossaro::IsSpecialLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
}

// Long lines count most.
int calculateTextHeight(const CDocumentModelContext& context, const CLineFragmentPtrs& lines)
{
    // Without lines there is nothing to take a median of, so the smallest readable height stands
    // in.
    if (lines.empty())
        return GetMinTextHeight(context);
    Vtl::CArray<CWeightedValue> heights;
    for (const CLineFragment* line : lines) {
        heights.Add({GetExtentAcross(line->GetRect(), line->IsVertical).Length(),
            GetExtentAlong(line->GetRect(), line->IsVertical).Length()});
    }
    return GetWeightedMedian(std::move(heights));
}

CTables findTables(const CDocumentModelContext& context)
{
    if (context.Has(AF_ProhibitTables))
        return {};
    return CTablesExtractor(context.GetRegion(), context.PageObjects, context.Recognizer,
        {.IsSeparatorsOnly = !context.IsFullTableDetectionAllowed(),
            .IsAggressive = context.Has(AF_AggressiveTableExtraction)})
        .Extract();
}

CChartObjects findCharts(const CDocumentModelContext& context)
{
    constexpr CQuality minQuality(97);
    if (context.Has(AF_ProhibitCharts))
        return {};
    CChartObjects charts = CChartsExtractor(context.GetRegion(), context.PageObjects).Extract();
    // The extractor is given no limit, so weak charts are weeded out here; one of exactly 97
    // stays.
    std::erase_if(charts, [&](const auto& chart) { return chart->GetQuality() < minQuality; });
    return charts;
}

CScreenshotObjects findScreenshots(const CDocumentModelContext& context, int textHeight)
{
    if (context.Has(AF_ProhibitPictures))
        return {};
    const CQuality minQuality(isOrdinaryScript(context) ? 721 : 478);
    return CScreenshotsExtractor(
        context.PageObjects, *context.GetRegion(), textHeight, /*shouldFetchText*/ !context.Has(AF_ProhibitHiddenText))
        .Extract(minQuality);
}

// Of tables, charts and screenshots that claim one place, one stays.
void resolveConflicts(const CDocumentModelContext& context, int textHeight, CPageObjectsFound& found)
{
    CDocumentObjectsConflictsResolver::CObjects objects;
    const auto add = [&](const auto& some) { objects.insert(objects.end(), some.begin(), some.end()); };
    add(found.Tables);
    add(found.Charts);
    add(found.Screenshots);
    // The resolver asks for paragraphs too; with an empty list the three kinds compete among
    // themselves.
    CParagraphs noParagraphs;
    CDocumentObjectsConflictsResolver(*context.PageObjects, context.Recognizer, textHeight)
        .Resolve(noParagraphs, objects);

    // The resolver works on one mixed list, which is sorted back by type here. Each typed list is
    // emptied first, so what the resolver took out is gone from it as well.
    const auto takeBack = [&]<class T>(Vtl::CArray<Vtl::CPtr<T>>& some) {
        some.clear();
        for (const auto& object : objects) {
            if (T* const own = dynamic_cast<T*>(&*object))
                some.Add(own);
        }
    };
    takeBack(found.Tables);
    takeBack(found.Charts);
    takeBack(found.Screenshots);
}

// The emergency variant takes far more for a picture. Its numbers were fitted to sample pages.
CPictureBuilderParams choosePictureParams(const CDocumentModelContext& context, bool isEmergency)
{
    const auto fitted = [](double ratio) { return Vtl::rational(ratio, 1e-6); };
    CPictureBuilderParams params;
    if (isEmergency) {
        params = {.ObstacleKinds = {},
            .SeedFromRasterComponents = true,
            .SeedFromNonTextComponents = true,
            .MinSeedSize = 8,
            .UseRectangularWordSeeds = false,
            .MaxPictureWordQuality = CQuality(825),
            .TextPartQuality = CQuality(757),
            .StripShare = fitted(0.4064055160062708),
            .MinStripDepth = 1,
            .StrictObstacles = true,
            .MaxTextCoverageOfArea = {1, 5},
            .SnapToFrames = false};
        // Outside the ordinary scripts five of the values are replaced; the others stay as set
        // above.
        if (!isOrdinaryScript(context)) {
            params.MinSeedSize = 4;
            params.MaxPictureWordQuality = CQuality(770);
            params.TextPartQuality = CQuality(91);
            params.StripShare = fitted(0.4971301792109328);
            params.MinStripDepth = 2;
        }
    }
    // Set after the branch, for both variants: the assignment above replaces the whole struct and
    // would undo them.
    params.CountWordFragmentsAsText = true;
    params.FetchPictureText = !context.Has(AF_ProhibitHiddenText);
    return params;
}

CPictureObjects findPictures(const CDocumentModelContext& context, const CLineFragmentPtrs& lines,
    const Vtl::CArray<CSRect>& takenRects, bool isEmergency)
{
    if (context.Has(AF_ProhibitPictures))
        return {};
    // The region belongs to the context, so the taken places are cut out of a copy.
    const CRegionPtr region = context.GetRegion()->Clone();
    for (const CSRect& rect : takenRects)
        region->SubtractRect(rect);
    return CPictureBuilder(*region, context.PageObjects, {lines.begin(), lines.end()})
        .BuildPictures(choosePictureParams(context, isEmergency));
}

}

// Pictures are left out because FindObjects uses this list to keep them off these places, before
// any have been built.
Vtl::CArray<CSRect> CPageObjectsFound::GetRects() const
{
    Vtl::CArray<CSRect> rects;
    const auto add = [&](const auto& objects) {
        for (const auto& object : objects)
            rects.Add(object->GetRect());
    };
    add(Tables);
    add(Charts);
    add(Screenshots);
    return rects;
}

CRegions CPageObjectsFound::GetRegions() const
{
    CRegions regions;
    for (const auto& picture : Pictures)
        regions.Add(picture->GetRegion().Region);
    for (const CSRect& rect : GetRects())
        regions.Add(Image::CreateRegion(rect));
    return regions;
}

CPageObjectsFound FindObjects(const CDocumentModelContext& context, const CLineFragmentPtrs& lines, bool isEmergency)
{
    CPageObjectsFound found;
    if (isEmergency) {
        const int textHeight = calculateTextHeight(context, lines);
        found.Tables = findTables(context);
        found.Charts = findCharts(context);
        found.Screenshots = findScreenshots(context, textHeight);
        // Comes before the chart texts and the pictures: no text is fetched for a chart that
        // loses, and what a loser covered alone is open to pictures again.
        resolveConflicts(context, textHeight, found);
        for (const auto& chart : found.Charts) {
            if (!context.Has(AF_ProhibitChartText))
                FetchChartTexts(*chart, context.Recognizer);
        }
    }
    // In the ordinary variant there are no rectangles yet, so pictures may use the whole region.
    found.Pictures = findPictures(context, lines, found.GetRects(), isEmergency);
    return found;
}

}
