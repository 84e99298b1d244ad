#include "Conflicts/Rules/PageEvidence.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Pages of a document with its own objects tell what is drawn: the edges come from its drawings.
CRegionPtr buildDrawingsRegion(const CConflictContext& context, const CSRect& rect)
{
    Vtl::CArray<CSRect> drawings;
    for (const bool isVertical : {true, false}) {
        for (const CSeparatorVariant edge :
            CollectSeparatorVariantsInRect(context.GetContent(), rect, isVertical, SK_Gradient)) {
            if (edge.GetSeparator().XInfo == nullptr)
                continue;
            for (const auto& item : edge.GetSeparator().XInfo->Items) {
                Vtl::CRect drawing = Vtl::CheckedCast<CXVectorImageObjectInfo>(item)->Rect;
                context.Page.ConvertToPage(drawing);
                drawings.Add(CSRect(drawing));
            }
        }
    }
    return CreateRegionFromSRects(drawings);
}

// Scans tell by what doesn't look like text.
CRegionPtr buildNonTextRegion(const CConflictContext& context, const CSRect& rect)
{
    Vtl::CArray<CSRect> rects;
    Vtl::CArray<const CShapedObject*> shapes;
    const auto add = [&](const CShapedObject& object) {
        if (object.HasShape())
            shapes.Add(&object);
        else
            rects.Add(object.GetRect());
    };
    for (const CTextureArea* area : CollectObjectsInRect(*context.GetContent().TextureAreas, rect))
        add(*area);
    const bool isSpecialLanguage = Glossaro::IsSpecialLanguageGroup(context.Page.GetLanguageInfo()->GetLanguageGroup());
    const CQuality minTextQuality(isSpecialLanguage ? 614 : 980);
    const int minSize = context.GetPixels(3);
    for (const CWordFragment* fragment : CollectObjectsInRect(*context.GetContent().WordFragments, rect)) {
        const CSRect& own = fragment->GetRect();
        if (std::max(own.Width(), own.Height()) >= minSize && fragment->TextQuality < minTextQuality)
            add(*fragment);
    }
    const CRegionPtr region = CreateRegionFromSRects(rects);
    for (const CShapedObject* object : shapes)
        region->UniteWith(*object->OwnRegion);
    return region;
}

// Along the side of a rectangle, or close to it.
bool hasSeparatorAlongSide(const CConflictContext& context, const CSRect& rect, TSide side, bool isBeyond)
{
    const bool isVertical = IsVerticalSide(side);
    const int position = GetSideCoordinate(rect, side), margin = context.TextHeight / 4 + 1 + context.GetPixels(1);
    const CSInterval along = GetExtentAlong(rect, isVertical);
    const CSRect strip = InflatedAlong(ReplaceAcross(rect, isVertical, position, position), isVertical, 0, margin);
    const CSeparatorVariants separators =
        CollectSeparatorVariantsInRect(context.GetContent(), strip, isVertical, SK_Visible);
    return std::ranges::any_of(separators, [&](CSeparatorVariant separator) {
        const CSInterval own = GetExtentAlong(separator.GetRect(), isVertical);
        const int common = GetOverlap(own, along);
        const int minLength = 2 * context.TextHeight + 1 + context.GetPixels(12);
        return isBeyond ? common > minLength && own.Length() - common > minLength
                        : 2 * common > std::min(own.Length(), along.Length());
    });
}

}

CRegionPtr BuildGraphicsRegion(const CConflictContext& context, const CSRect& rect)
{
    const bool hasSourceObjects = context.Page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
    const CRegionPtr region = hasSourceObjects ? buildDrawingsRegion(context, rect) : buildNonTextRegion(context, rect);
    region->IntersectWithRect(rect);
    return region;
}

int GetInnerSeparatorsLength(const CConflictContext& context, const CSRect& rect)
{
    int length = 0;
    for (const bool isVertical : {false, true}) {
        const CSInterval sides = GetExtentAcross(rect, isVertical);
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(context.GetContent(), rect, isVertical, SK_Black | SK_Gradient)) {
            const CSInterval across = GetExtentAcross(separator.GetRect(), isVertical);
            const auto isClose = [&](int side) { return GetGap(across, {side, side}) < context.GetPixels(1); };
            if (!isClose(sides.start) && !isClose(sides.end))
                length += GetExtentAlong(separator.GetRect(), isVertical).Length();
        }
    }
    return length;
}

bool IsFramedBySeparators(const CConflictContext& context, const CSRect& rect)
{
    return std::ranges::all_of(
        AllSides, [&](TSide side) { return hasSeparatorAlongSide(context, rect, side, /*isBeyond*/ false); });
}

bool HasSeparatorBeyondSide(const CConflictContext& context, const CSRect& rect)
{
    return std::ranges::any_of(
        AllSides, [&](TSide side) { return hasSeparatorAlongSide(context, rect, side, /*isBeyond*/ true); });
}

}
