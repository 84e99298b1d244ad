/*
 * Sets up the search for the objects of an area, which runs type by type when the area's container
 * is first asked. The whole page runs the extractors or queries the page's content. A part asks
 * its parent's container instead, which may start the parent's own search, and so on up to the
 * root. What lies wholly inside is shared with the parent, and what the border crosses is cut or
 * looked for anew. Text blocks are built from the area's own lines, so asking for them brings in
 * the lines first.
 */
#include "CompoundPage/Areas/PageAreaObjectsBuilder.h"

#include "Charts/ChartsExtractor.h"
#include "CompoundPage/Areas/PageAreaPictures.h"
#include "CompoundPage/Areas/PageAreaText.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Tables/TablesExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Found on the page

// What of the page's objects the area meets.
template<class T>
Vtl::CArray<const T*> collectObjects(const CDocumentModelContext& area, const CRectangularObjectsContainer<T>& objects)
{
    // The query by rectangle is only a first choice: an area may have notches, so each object is
    // then tested against the region itself.
    auto found = CollectObjectsInRect(objects, area.GetRect());
    std::erase_if(found, [&](const T* object) {
        if constexpr (std::is_base_of_v<CShapedObject, T>)
            return !RegionIntersects(*area.GetRegion(), *object);
        else
            return !area.GetRegion()->IntersectsRect(object->GetRect());
    });
    return found;
}

CTables findTables(const CDocumentModelContext& area)
{
    CTables tables = CTablesExtractor(area.GetRegion(), area.PageObjects, area.Recognizer,
        {.IsSeparatorsOnly = !area.IsFullTableDetectionAllowed(),
            .IsAggressive = area.Has(AF_AggressiveTableExtraction)})
                         .Extract();
    // A table that reaches out of the region stays, and getParts cuts its rectangle. Charts are
    // never cut, so findCharts keeps only those that lie wholly inside.
    std::erase_if(tables, [&](const auto& table) { return !area.GetRegion()->IntersectsRect(table->GetRect()); });
    return tables;
}

CChartObjects findCharts(const CDocumentModelContext& area)
{
    constexpr CQuality minQuality(409);
    CChartObjects charts = CChartsExtractor(area.GetRegion(), area.PageObjects).Extract();
    std::erase_if(charts, [&](const auto& chart) {
        return chart->GetQuality() < minQuality || !area.GetRegion()->ContainsRect(chart->GetRect());
    });
    return charts;
}

CSeparatorVariants collectSeparators(const CDocumentModelContext& area, CSeparatorKinds verticalKinds)
{
    const CPageContent& content = *area.PageObjects->GetContent();
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(content, area.GetRect(), false, SK_Visible);
    // White separators can come in only as vertical ones: for horizontal ones the kinds are fixed
    // to the visible.
    separators.AppendArray(CollectSeparatorVariantsInRect(content, area.GetRect(), true, verticalKinds));
    std::erase_if(separators,
        [&](const CSeparatorVariant separator) { return !area.GetRegion()->IntersectsRect(separator.GetRect()); });
    return separators;
}

CSeparatorsBoxes findBoxes(const CDocumentModelContext& area)
{
    // Known only from a drawing of the source document.
    const auto isUnseen = [&](const CSeparatorVariant separator) {
        // With source text nothing counts as unseen, so such gradients may then be sides of boxes.
        return !area.IsSourceText() && separator.IsGradient() && separator.GetSeparator().XInfo &&
               separator.GetGradientSeparator().Strength == -1;
    };
    const Image::IRegion& region = *area.GetRegion();
    CSeparatorsBoxesBuilder builder(region, area.PageObjects->GetContent()->GetResolution());
    for (const CSeparatorVariant separator : collectSeparators(area, SK_Visible)) {
        if (region.ContainsRect(separator.GetRect()) && !isUnseen(separator))
            builder.AddSeparator(separator);
    }
    CSeparatorsBoxes boxes =
        builder.BuildBoxes({.MaxGap = 8, .ShouldAllowMissingSide = true, .ShouldKeepCrossedBoxes = true});
    // Though each side lies in the region, the rectangle of the box may still cover a notch. Such
    // a box has to go here, because CPageAreaObject doesn't cut boxes.
    std::erase_if(boxes, [&](const CSeparatorsBox& box) { return !region.ContainsRect(box.Rect); });
    return boxes;
}

Vtl::CArray<const CRasterComponent*> collectComponents(const CDocumentModelContext& area)
{
    constexpr int maxSpeckSize = 4; // pixels
    auto components = collectObjects(area, *area.PageObjects->GetContent()->RasterComponents);
    std::erase_if(components, [](const CRasterComponent* component) {
        // The longer side decides: a component of 4 x 4 pixels is dropped, one of 5 x 1 stays.
        return std::max(component->GetRect().Width(), component->GetRect().Height()) <= maxSpeckSize;
    });
    return components;
}

// The parts of all these in the area. Values are moved.
template<class TSources>
CSharedPageAreaObjects getParts(const Image::IRegion& region, TSources&& sources)
{
    CSharedPageAreaObjects parts;
    parts.Reserve(sources.Size());
    for (auto& source : sources) {
        // Pointers are followed to their objects. For an object of the page the move changes
        // nothing, as CPageAreaObject takes only its address; other values really are moved, so
        // the sources can't be used afterwards.
        if constexpr (requires { *source; })
            parts.Add(new CPageAreaObject(std::move(*source), region));
        else
            parts.Add(new CPageAreaObject(std::move(source), region));
    }
    return parts;
}

CSharedPageAreaObjects findOnPage(
    const CDocumentModelContext& context, const CPageAreaObjectsContainer& objects, TPageAreaObjectType type)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const auto parts = [&](auto sources) { return getParts(*context.GetRegion(), std::move(sources)); };
    switch (type) {
    case PAT_Line:
        return parts(FindAreaLines(context));
    case PAT_Table:
        return parts(findTables(context));
    case PAT_Chart:
        return parts(findCharts(context));
    case PAT_Picture:
        return parts(FindAreaPictures(context));
    case PAT_SeparatorsBox:
        return parts(findBoxes(context));
    case PAT_PicturePart:
        return parts(FindAreaPictureParts(context));
    case PAT_InvertedZone:
        return parts(collectObjects(context, *content.InvertedZones));
    case PAT_TextureArea:
        return parts(collectObjects(context, *content.TextureAreas));
    case PAT_PictureWord:
        return parts(FindAreaPictureWords(context));
    case PAT_RasterComponent:
        return parts(collectComponents(context));
    case PAT_Separator:
        return parts(collectSeparators(context, SK_Visible | SK_White));
    default:
        Vtl::CheckInternal(type == PAT_TextBlock);
        // This asks the container for lines while it is still busy with text blocks. That works
        // because the search for lines never asks for blocks in turn.
        return parts(FindAreaTextBlocks(context, objects.GetSources<CLineFragment>(context.GetRect())));
    }
}

// Taken over from the area around it

CSharedPageAreaObjects cutToArea(const CDocumentModelContext& context, const CPageAreaObject& object)
{
    const Image::IRegion& region = *context.GetRegion();
    switch (object.GetType()) {
    // A line is taken apart into words and made up again from those that the area meets, so one
    // line can give several objects.
    case PAT_Line:
        return getParts(region, CutLine(context, object.GetSource<CLineFragment>()));
    case PAT_SeparatorsBox: {
        // A box that the border crosses isn't taken over itself. Only smaller boxes that lie
        // wholly in the area's share of its inside are looked for; if the area meets no more than
        // the frame, there are none.
        const CRegionPtr inside = GetIntersection(region, object.GetSource<CSeparatorsBox>().GetInnerRect());
        if (inside->IsEmpty())
            return {};
        // The search runs in a copy, so the caller's context keeps the region of the area.
        CDocumentModelContext insideOfBox = context;
        insideOfBox.SetRegion(inside);
        return getParts(region, findBoxes(insideOfBox));
    }
    case PAT_PictureWord:
        // On pages with their own text such a picture counts only as the ground of the whole area.
        if (context.IsSourceText() && !object.GetSource<CWordFragment>().GetRegion()->Contains(region))
            return {};
        break;
    case PAT_TextBlock:
        // Without a whole line in the area nothing is left of the block.
        if (auto block = CutTextBlock(region, object.GetSource<CAdditionalTextBlock>()))
            return {new CPageAreaObject(std::move(*block), region)};
        return {};
    default:
        break;
    }
    return {object.GetPartIn(region)};
}

CSharedPageAreaObjects takeOver(const CDocumentModelContext& context, const CPageArea& area, TPageAreaObjectType type)
{
    const Image::IRegion& region = *area.GetRegion();
    CSharedPageAreaObjects taken;
    for (const CPageAreaObject* object : area.GetParent()->GetObjects().GetObjects(type, area.GetRect())) {
        // The parent was asked by rectangle, so objects that lie only in a notch of the area have
        // to be skipped here.
        if (!RegionIntersects(region, *object))
            continue;
        // Whole objects are shared with the parent, not copied. The first table or chart that the
        // border crosses ends the loop: all taken so far is thrown away, because the new search
        // covers the entire area and would find the whole ones a second time.
        if (RegionContains(region, *object))
            taken.Add(object);
        else if (type == PAT_Table || type == PAT_Chart)
            return findOnPage(context, area.GetObjects(), type); // half a table is none
        else
            taken.AppendArray(cutToArea(context, *object));
    }
    return taken;
}

}

void BuildPageAreaObjects(const CDocumentModelContext& context, CPageArea& area)
{
    CDocumentModelContext areaContext = context;
    areaContext.SetRegion(area.GetRegion());
    // The finder keeps its own copy of the context but only a reference to the area, so the area
    // must stay where it is in memory. Whether it has a parent is checked when a type is first
    // asked for, not now.
    area.SetObjectsFinder([areaContext, &area](TPageAreaObjectType type) {
        return area.GetParent() ? takeOver(areaContext, area, type) : findOnPage(areaContext, area.GetObjects(), type);
    });
}

}
