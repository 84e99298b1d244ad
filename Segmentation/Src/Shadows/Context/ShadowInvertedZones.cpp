/*
 * Picks out the inverted zones that are shadows. A zone passes in one of two ways: as the dark
 * ground of a page, or as a strip that lies along a border, is attached to it and has no text.
 * Closeness is measured in text heights throughout. The test object keeps references to the page
 * content and the context, so both have to outlive it.
 */
#include "Shadows/Context/ShadowInvertedZones.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Shadows/Context/RegionLines.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Images/RunLists.h"

namespace Velmora {

namespace {

class CShadowZoneTest {
public:
    CShadowZoneTest(const Corvaine::IPageObjects& page, const CShadowContextObjects& objects)
        : content(*page.GetContent()),
          pageRect(content.GetPageRect()),
          objects(objects),
          languageGroup(page.GetLanguageInfo()->GetLanguageGroup())
    {
    }

    bool IsPassedBy(const CInvertedZone& zone) const
    {
        // A dark page passes even if it has text or isn't near a border. For the other way the
        // tests run from cheap to costly: rectangles first, then the rows of the region, and last
        // the text, for which lines may have to be built.
        return isDarkPage(zone) || (liesAlongBorder(zone.GetRect()) && isAttachedToBorder(zone) && !hasText(zone));
    }

private:
    int getDistance(const CSRect& zone, TSide side) const
    {
        // The absolute value treats a zone that sticks out of the page like one that ends just as
        // far inside it.
        return std::abs(GetSideCoordinate(zone, side) - GetSideCoordinate(pageRect, side));
    }
    bool isAtSide(const CSRect& zone, TSide side) const { return getDistance(zone, side) <= objects.TextHeight; }
    bool isDarkPage(const CInvertedZone& zone) const;
    bool liesAlongBorder(const CSRect& zone) const;
    bool isAttachedToBorder(const CInvertedZone& zone) const;
    bool hasText(const CInvertedZone& zone) const;

    const CPageContent& content;
    const CSRect pageRect;
    const CShadowContextObjects& objects;
    const int languageGroup;
};

// It surrounds the text without being its ground, and swarms with specks.
bool CShadowZoneTest::isDarkPage(const CInvertedZone& zone) const
{
    constexpr int maxComponentsCount = 20'000;
    const CSRect& kernel = objects.TextKernel.Rect;
    // Two equal rectangles contain each other, so a zone exactly as large as the kernel is turned
    // down. The total is checked first because no zone can have more components than the page,
    // which saves counting them zone by zone.
    if (!Contains(zone.GetRect(), kernel) || Contains(kernel, zone.GetRect()) ||
        content.RasterComponents->Size() <= maxComponentsCount)
        return false;
    const auto region = zone.GetRegion();
    // The rectangle contains the kernel, but the region itself must not, or the text would stand
    // on the dark area. Of the components, only those whose rectangle meets the region count, and
    // exactly 20,000 aren't enough.
    return !region->ContainsRect(kernel) &&
           std::ranges::count_if(CollectObjectsInRect(*content.RasterComponents, zone.GetRect()),
               [&](const CRasterComponent* component) { return region->IntersectsRect(component->GetRect()); }) >
               maxComponentsCount;
}

// The longer side of the zone must lie at the border and take up at least half of that page side.
// On a page 2,000 wide, a zone of 1,000 by 80 at the top passes, and one of 900 by 80 doesn't. A
// square has no longer side, so any border will do, with no demand on its length.
bool CShadowZoneTest::liesAlongBorder(const CSRect& zone) const
{
    const int width = zone.Width(), height = zone.Height();
    const bool isAtLeftOrRight = isAtSide(zone, S_Left) || isAtSide(zone, S_Right);
    const bool isAtTopOrBottom = isAtSide(zone, S_Top) || isAtSide(zone, S_Bottom);
    if (width == height)
        return isAtLeftOrRight || isAtTopOrBottom;
    return width > height ? isAtTopOrBottom && 2 * width >= pageRect.Width()
                          : isAtLeftOrRight && 2 * height >= pageRect.Height();
}

// Most of its rows reach the border; of a flat one, its columns.
bool CShadowZoneTest::isAttachedToBorder(const CInvertedZone& zone) const
{
    const CSRect& rect = zone.GetRect();
    const bool isVertical = rect.Width() < rect.Height();
    const TSide start = isVertical ? S_Left : S_Top, end = GetOppositeSide(start);
    // The nearer of the two opposite borders is the one tested; if both are equally far, it is the
    // right or the bottom one.
    const bool isAtStart = getDistance(rect, start) < getDistance(rect, end);
    const int border = GetSideCoordinate(pageRect, isAtStart ? start : end);

    const CRegionPtr region = zone.GetRegion()->Clone();
    // Transposing turns the columns of a flat zone into rows, so one loop serves both shapes. The
    // border's coordinate stays valid, as the old y values are now positions within a row. The
    // clone keeps the zone unchanged.
    if (!isVertical)
        region->Transpose();
    const CSInterval rows = GetRows(GetRegionRect(*region));
    int detachedRows = 0;
    for (int y = rows.start; y < rows.end; ++y) {
        // Only the outer ends of a row matter, so holes within it don't. An empty row isn't
        // detached but still counts in the total, and a row that reaches past the border has a
        // negative distance and is attached.
        const CSInterval hull = GetRowHull(region->GetRow(y));
        const int distance = isAtStart ? hull.start - border : border - hull.end;
        detachedRows += !hull.IsEmpty() && distance > objects.TextHeight;
    }
    // At most a fifth of the rows may be detached: of 200 rows, 40 are accepted and 41 aren't.
    return 5 * detachedRows <= rows.Length();
}

// Light on dark. In a narrow strip at the left or right, the text is vertical and may be in no line yet.
bool CShadowZoneTest::hasText(const CInvertedZone& zone) const
{
    const CSRect& rect = zone.GetRect();
    const auto isText = [](const auto& line) { return line->IsInverted && line->GetTextQuality() > CQuality(512); };
    if (std::ranges::any_of(CollectObjectsInRect(*objects.HorzLines, rect), isText) ||
        std::ranges::any_of(CollectObjectsInRect(*objects.VertLines, rect), isText))
        return true;
    // The second search is only for zones less than half as wide as they are high: 99 by 200 is
    // searched, 100 by 200 isn't. Hieroglyphic groups are left out.
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup) || 2 * rect.Width() >= rect.Height() ||
        !(isAtSide(rect, S_Left) || isAtSide(rect, S_Right)))
        return false;
    // Only inverted words are joined, because isText accepts nothing but inverted lines. No
    // obstacles are given, and the lines serve just for this answer.
    CWords words = CollectObjectsInside(*content.VertWordFragments, rect, *zone.GetRegion());
    std::erase_if(words, [](const CWordFragment* word) { return !word->IsInverted; });
    return std::ranges::any_of(*Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                                    ->BuildLines(words, {}, GetLinesParamsForShadows(languageGroup)),
        isText);
}

}

std::unordered_set<const CInvertedZone*> FindShadowInvertedZones(const Vtl::CArray<const CInvertedZone*>& zones,
    const Corvaine::IPageObjects& page, const CShadowContextObjects& objects)
{
    const CShadowZoneTest test(page, objects);
    std::unordered_set<const CInvertedZone*> shadows;
    for (const CInvertedZone* zone : zones) {
        if (test.IsPassedBy(*zone))
            shadows.insert(zone);
    }
    return shadows;
}

}
