/*
 * Holds the common ground of a screenshot search: its region, its scale, and the separators and
 * text lines that its steps ask for. The constructor turns the sides of inverted zones into thin
 * gradient separators, once, and the separator queries then hand out pointers to them. Text lines
 * are put together only when GetLines is first called, from words that mayBeText accepts, with
 * separators and zone borders as obstacles between them. The result is kept, so later questions
 * about lines only pick from it.
 */
#include "Pictures/Screenshots/ScreenshotsSearch.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <map>

namespace Velmora {

namespace {

// The usual row (of horizontal sides) or column where the region begins or ends: a zone may be ragged, a border is
// straight.
int findUsualEdge(const Vtl::CArray<CSRect>& parts, TSide side)
{
    std::map<int, int> exposedLengths; // by row or column; where parts touch, their edges cancel out
    for (const CSRect& part : parts) {
        // For the top side, take a part 30 wide in rows 0 to 5 and one 100 wide in rows 5 to 50.
        // Row 0 gets 30, row 5 gets 100 - 30 = 70, and row 50 gets -100. The weighted median of
        // rows 0 and 5 is 5, so the narrow tip doesn't move the edge.
        const int length = GetExtentAlong(part, IsVerticalSide(side)).Length();
        exposedLengths[GetSideCoordinate(part, side)] += length;
        exposedLengths[GetSideCoordinate(part, GetOppositeSide(side))] -= length;
    }
    Vtl::CArray<CWeightedValue> edges;
    // A negative sum belongs to the opposite side, and zero is a seam inside the zone; neither is
    // an edge on this side.
    for (const auto& [coordinate, length] : exposedLengths)
        if (length > 0)
            edges.Add({coordinate, length});
    return GetWeightedMedian(std::move(edges));
}

// Punctuation is accepted on its own quality, before the text quality is looked at. Otherwise a
// word needs 958, or 512 in a special language, where one from 341 up to 512 is judged by its
// shape.
bool mayBeText(const CWordFragment& word, bool isSpecialLanguage)
{
    constexpr CQuality minMarkQuality(128), good(958), goodInSpecialLanguage(512), poorInSpecialLanguage(341);
    if (word.PunctuationQuality >= minMarkQuality)
        return true;
    if (!isSpecialLanguage)
        return word.TextQuality >= good;
    // Settles both clear cases at once: true from 512 up, false below 341. Only the doubtful words
    // between go on.
    if (word.TextQuality < poorInSpecialLanguage || word.TextQuality >= goodInSpecialLanguage)
        return word.TextQuality >= goodInSpecialLanguage;
    // A doubtful word mustn't be a single upright stroke.
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    // Without raster data only a clearly flat shape passes: at a height of 10 the width must be 50
    // or more.
    if (word.RasterInfo == nullptr)
        return width >= 5 * height;
    // At a height of 35, a width of 10 is enough. A narrower word needs more than 37 horizontal
    // runs, which a stroke with one run in each row doesn't reach.
    return 7 * width >= 2 * height || word.RasterInfo->HorzRuns > height + 2;
}

}

// With a text height of 20, TallHeight is 33 and WideWidth 60. The zone borders are complete when
// the constructor ends and don't change later, so the pointers that GetZoneBorders gives out stay
// valid.
CScreenshotsSearch::CScreenshotsSearch(const CPagePtr& page, const Image::IRegion& region, int textHeight)
    : Page(page),
      Content(*page->GetContent()),
      Region(region),
      RegionRect(GetRegionRect(region)),
      TextHeight(textHeight),
      TallHeight(5 * textHeight / 3),
      WideWidth(3 * textHeight)
{
    Vtl::CheckInternal(textHeight > 0);
    for (const CInvertedZone* zone : CollectObjectsInRect(*Content.InvertedZones, RegionRect))
        addZoneBorders(*zone);
}

void CScreenshotsSearch::addZoneBorders(const CInvertedZone& zone)
{
    const Vtl::CArray<CSRect> parts =
        zone.HasShape() ? GetRegionSRects(*zone.OwnRegion) : Vtl::CArray<CSRect>{zone.GetRect()};
    for (const TSide side : {S_Top, S_Bottom, S_Left, S_Right}) {
        const bool isVertical = IsVerticalSide(side);
        // End sides are exclusive: a zone that fills rows 10 to 19 has its bottom at 20, and its
        // last row, 19, becomes the border.
        const int edge = findUsualEdge(parts, side), start = IsStartSide(side) ? edge : edge - 1;
        // The border is one pixel thick and as long as the zone's whole rectangle, even where a
        // ragged zone is shorter.
        const CSRect border = ReplaceAcross(zone.GetRect(), isVertical, start, start + 1);
        // Each side is tested by itself, so a zone that the region cuts still gives the borders
        // that lie wholly inside.
        if (!Region.ContainsRect(border))
            continue;
        const Vtl::CPtr<CGradientSeparator> separator =
            new CGradientSeparator(border, isVertical, CQuality::BestQuality);
        // Far above the 8 or 10 that IsStrong asks for.
        separator->Strength = 128;
        zoneBorders.Add(separator);
    }
}

bool CScreenshotsSearch::IsSpecialLanguage() const
{
    return Glossaro::IsSpecialLanguageGroup(Page->GetLanguageInfo()->GetLanguageGroup());
}

CSeparatorVariants CScreenshotsSearch::CollectSeparators(const CSRect& rect, bool isVertical) const
{
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(Content, rect, isVertical, SK_Black | SK_Gradient);
    std::erase_if(separators, [&](CSeparatorVariant separator) {
        return separator.IsGradient() && !IsStrong(separator.GetGradientSeparator());
    });
    // Added after the filter and not limited to the rectangle, so a caller that wants only near
    // ones has to test their place.
    separators.AppendArray(GetZoneBorders(isVertical));
    return separators;
}

CSeparatorVariants CScreenshotsSearch::GetZoneBorders(bool isVertical) const
{
    CSeparatorVariants borders;
    for (const auto& border : zoneBorders)
        if (border->IsVertical == isVertical)
            borders.Add(&*border);
    return borders;
}

bool CScreenshotsSearch::IsStrong(const CGradientSeparator& separator) const
{
    return separator.Strength >= (Page->IsSourceImageSynthetic() ? 8 : 10);
}

CLines CScreenshotsSearch::CollectLines(const CSRect& rect) const
{
    return CollectObjectsInRect(GetLines(), rect);
}

const CLineFragments& CScreenshotsSearch::GetLines() const
{
    if (lines != nullptr)
        return *lines;

    // Obstacles are plain pointers, so whatever they point to must live until BuildLines returns.
    CObstacles obstacles;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(Content, RegionRect, true, SK_Visible | SK_White))
        if (!separator.IsWhite() || !separator.GetWhiteSeparator().IsWeak)
            obstacles.Add(&separator.GetSeparator());
    Vtl::CArray<CSRect> borderRects;
    for (const CInvertedZone* zone : CollectObjectsInRect(*Content.InvertedZones, RegionRect))
        zone->GetBorderRects(borderRects, borderRects);
    // A zone that only overlaps the region may have borders outside it.
    std::erase_if(borderRects, [&](const CSRect& rect) { return !Intersects(rect, RegionRect); });
    const Vtl::CArray<CRectangularArea> borders(borderRects.begin(), borderRects.end());
    // Their addresses are taken only now that the array is complete, since growing it could move
    // them.
    for (const CRectangularArea& border : borders)
        obstacles.Add(&border);

    const bool isSourceText = Page->GetLanguageInfo()->TextType == Corvaine::TT_Source;
    const CLinesParams params{.MaxGap = {isSourceText ? 2 : 3, 4}, .MaxShift = {3, 5}};
    lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                ->BuildLines(collectWords(), obstacles, params);
    return *lines;
}

CWords CScreenshotsSearch::collectWords() const
{
    CWords words = CollectObjectsInRect(*Content.WordFragments, RegionRect);
    // The language is asked for once, in the capture, and not for each word. A word that the
    // region's rectangle cuts is left out; the region's exact shape isn't tested.
    std::erase_if(words, [&, isSpecialLanguage = IsSpecialLanguage()](const CWordFragment* word) {
        return !Contains(RegionRect, word->GetRect()) || !mayBeText(*word, isSpecialLanguage);
    });
    return words;
}

}
