/*
 * Starts analyses of parts of the page around and inside the columns. Areas above or below are
 * read as a single column of text, with a limit on their height if asked for. Incuts of the
 * columns and regions outside them go through one shared path: the area is cut to the context,
 * freed of the upper and lower instances, analysed with the models that suit the incut, and
 * dropped if nothing comes of it.
 */
#include "MultiColumn/NestedAnalyses.h"

#include "Models/NestedLayouts.h"
#include "PageModels/IncutAnalysis.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

#include <functional>
#include <numeric>

namespace Velmora {

namespace {

// What lies outside all columns may be larger.
constexpr CDocumentModelKinds outsideModels =
    IncutModels | CDocumentModelKinds{DMK_CompoundPageModel, DMK_ComplexPicturesModel};

CDocumentModelKinds getIncutModels(const CDocumentModelContext& context, const CTextColumnIncut& incut)
{
    if (incut.IsSingleObject)
        return DMK_OnePictureModel;
    // The wider set is given only at the outer level; within an incut even an outside region gets
    // the ordinary incut models.
    return incut.IsFromColumnStructure && !context.Has(AF_IsIncut) ? outsideModels : IncutModels;
}

CTextColumnIncut createOutsideIncut(const CDocumentModelContext& context, const CRegionPtr& region)
{
    CTextColumnIncut incut{.Rect = GetRegionRect(*region)};
    // A rectangular region is fully described by Rect, so Region is set only for other shapes.
    if (!region->IsRectangle())
        incut.Region = region;
    incut.IsFromColumnStructure = true;
    incut.IsInverted = CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*context.PageObjects, *region);
    return incut;
}

}

Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyseAreaAsSingleColumn(
    const CDocumentModelContext& context, const CSRect& rect)
{
    constexpr CQuality minQuality(409);
    const CRegionPtr area = GetIntersection(*context.GetRegion(), rect);
    if (area->IsEmpty())
        return nullptr;
    // The changes go into a copy, so the caller's context keeps its region, models and flags.
    CDocumentModelContext nested = context;
    nested.SetRegion(area);
    // With this one model enabled, the cast of the result below can rely on its type.
    nested.EnabledModels = DMK_SingleColumnModel;
    nested.AnalysisFlags |= CAnalysisFlags{AF_ProhibitIncuts, AF_ProhibitTablesOfContents, AF_ProhibitWhiteTables,
        AF_ProhibitPictures, AF_ProhibitCharts, AF_IsIncut};
    const auto instance = StartNestedContest(nested)->GetFirstInstanceAtLeast(minQuality);
    return instance ? Vtl::CheckedCast<CSingleColumnDocumentModelInstance>(instance) : nullptr;
}

Vtl::CPtr<CSingleColumnDocumentModelInstance> AnalyseLowArea(
    const CDocumentModelContext& context, const CSRect& rect, int columnsHeight)
{
    const auto instance = AnalyseAreaAsSingleColumn(context, rect);
    if (!instance)
        return nullptr;
    const int height = GetRegionRect(*instance->GetRegion()).Height();
    // With columns 600 high, an area of 340 fails the first test, as 680 is more than 600. If its
    // two tallest lines are 50 and 40 high, 2 * (340 - 90) = 500 passes the second.
    const bool isLow = 2 * height <= columnsHeight ||
                       2 * (height - CalculateTallestLinesHeight(instance->GetTextColumn(), 2)) <= columnsHeight;
    return isLow ? instance : nullptr;
}

int CalculateTallestLinesHeight(const CTextColumnDocumentModelObject& column, int count)
{
    Vtl::CArray<int> heights;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        // Objects other than paragraphs add no lines, though they do count in the height of the
        // whole column.
        if (const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object)) {
            for (const auto& line : paragraph->GetLines())
                heights.Add(line->GetRect().Height());
        }
    }
    // This also covers a column without lines, and keeps the sort below within the list. The
    // height returned here includes the space between the lines.
    if (heights.Size() <= count)
        return GetRegionRect(*column.GetRegion()).Height();
    // Only the first count places need to be in order: of 12, 30, 14 and 20 with a count of 2, the
    // sum is 30 + 20 = 50.
    std::ranges::partial_sort(heights, heights.begin() + count, std::greater());
    return std::accumulate(heights.begin(), heights.begin() + count, 0);
}

Vtl::CPtr<const Image::IRegion> GetIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut)
{
    // In source text, an incut that has an object but no region of its own covers exactly the
    // rectangle of that object.
    if (!incut.Region && incut.Object && context.IsSourceText()) {
        Vtl::CheckInternal(incut.IsSingleObject);
        return Image::CreateRegion(incut.Object->GetRect());
    }
    return incut.GetRegion();
}

Vtl::CPtr<CDocumentModelInstance> AnalyseIncutArea(const CDocumentModelContext& context, const CTextColumnIncut& incut,
    const Image::IRegion& region, const CDocumentModelInstance* upper, const CDocumentModelInstance* lower)
{
    const CRegionPtr area = GetIntersection(*context.GetRegion(), region);
    // What the upper and lower instances already hold is taken away, so that it isn't read a
    // second time as part of an incut.
    for (const CDocumentModelInstance* side : {upper, lower}) {
        if (side != nullptr)
            area->Subtract(*side->GetRegion());
    }
    return AnalyzeIncut(
        context, area, getIncutModels(context, incut), incut.IsInverted, /*minQuality*/ CQuality::WorstQuality);
}

CAnalyzedIncuts CreateIncutEntries(const CDocumentModelContext& context, const CColumnIncuts& incuts,
    const CDocumentModelInstance* upper, const CDocumentModelInstance* lower,
    const Vtl::CArray<CRegionPtr>& outsideRegions)
{
    CAnalyzedIncuts analyzed;
    // The incut is taken by value because its rectangle is changed and it is then moved into the
    // result. Incuts without an instance are left out, so positions in the result needn't match
    // those in the input.
    const auto analyse = [&](CTextColumnIncut incut, const Image::IRegion& region) {
        if (const auto instance = AnalyseIncutArea(context, incut, region, upper, lower)) {
            // The rectangle shrinks to what the instance really covers.
            incut.Rect = incut.Rect & GetRegionRect(*instance->GetRegion());
            analyzed.Add({std::move(incut), instance});
        }
    };
    // An incut may reach beyond its column; only the part inside is analysed.
    for (const auto& [incut, column] : incuts)
        analyse(incut, *GetIntersection(*GetIncutArea(context, incut), *column));
    for (const CRegionPtr& region : outsideRegions)
        analyse(createOutsideIncut(context, region), *region);
    return analyzed;
}

}
