/*
 * Splits a block in which horizontal and vertical lines of text lie apart. The constructor draws
 * one rectangle around the lines of each direction, and both public methods work from that pair,
 * giving an empty record when either rectangle is empty. One looks for a straight band of white
 * between the two. The other cuts a rectangle out of the block, once it is found free of lines of
 * the other direction and white around its sides, and has grown over boxes and loose words. The
 * direction flag doubles as the index into the pair: 0 for horizontal, 1 for vertical.
 */
#include "Rxyc/Cjk/CjkRxycSplitterByLines.h"

#include "Platform/Vantle/Registry.h"
#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr int minZoneAreaInCharacters = 6;
constexpr int looseWordsReachInCharacters = 2;

// In points.
constexpr int usualCharacterSize = 9;
constexpr int minZoneMargin = 3, marginScanReach = 20;
constexpr int maxMarginInkInSquarePoints = 16;
constexpr int boxTolerance = 1;

}

CCjkRxycSplitterByLines::CCjkRxycSplitterByLines(
    const CRxycBlock& block, const CLineFragments& lines, const Vtl::CArray<CSRect>& protectedRects)
    : block(block), lines(lines)
{
    // Lines that cross the block's edge or a cutout count for neither zone. A horizontal line
    // inside a protected rectangle is left to that rectangle, which is added below if it lies
    // wholly in the block; a vertical line there still widens the vertical zone.
    for (const CLineFragment* line : CollectObjectsInRect(lines, block.GetRect())) {
        const auto holdsLine = [&](const CSRect& rect) { return Contains(rect, line->GetRect()); };
        if (block.ContainsRect(line->GetRect()) &&
            (line->IsVertical || std::ranges::none_of(protectedRects, holdsLine)))
            zones[line->IsVertical] |= line->GetRect();
    }
    for (const CSRect& rect : protectedRects) {
        if (block.ContainsRect(rect))
            zones[0] |= rect;
    }
}

CRxycSplitRecord CCjkRxycSplitterByLines::SplitAtGap() const
{
    if (!hasBothZones())
        return {};
    for (const bool isCutVertical : {false, true}) {
        // The band runs from the nearer end to the farther start, and is empty if the zones
        // overlap on this axis. Rows 100 to 400 and 450 to 900 give 400 to 450; rows 100 to 500
        // and 450 to 900 give nothing.
        const CSInterval a = GetExtentAcross(zones[0], isCutVertical), b = GetExtentAcross(zones[1], isCutVertical);
        const CSInterval between(std::min(a.end, b.end), std::max(a.start, b.start));
        // The first axis with a band decides: if the cut is refused there, the other axis isn't
        // tried.
        if (!between.IsEmpty())
            return splitBetweenZones(between, isCutVertical);
    }
    return {};
}

CRxycSplitRecord CCjkRxycSplitterByLines::SplitByZones() const
{
    // A text height of -1 is taken as 0, which lets zones of any size pass. At 30 pixels the
    // smaller zone needs 6 * 30 * 30 = 5400 pixels.
    const long long textHeight = std::max(block.GetTextHeight(), 0);
    if (!hasBothZones() ||
        std::min(GetArea(zones[0]), GetArea(zones[1])) < minZoneAreaInCharacters * textHeight * textHeight)
        return {};
    for (const bool isVertical : {false, true}) {
        // The first candidate to pass every check is cut out, so the horizontal zone has
        // precedence. A failure only moves on to the next candidate.
        for (const CSRect& candidate : proposeZones(isVertical)) {
            if (hasLines(candidate, !isVertical) || !isClearOfInk(candidate))
                continue;
            if (const std::optional<CSRect> zone = growByBoxes(candidate, isVertical))
                return cutOut(growByLooseWords(*zone, isVertical));
        }
    }
    return {};
}

CRxycSplitRecord CCjkRxycSplitterByLines::splitBetweenZones(CSInterval range, bool isCutVertical) const
{
    CProfileBuilder text(range);
    for (const auto& word : block.GetWordFragments()) {
        if (IsReliableWordFragment(block.GetLanguageGroup(), *word))
            text.Add(GetExtentAcross(word->GetRect(), isCutVertical));
    }
    CSInterval gap = range;
    // Runs are offsets from the start of the range: in a range of 400 to 450, a run of 10 to 45
    // means 410 to 445. If the words leave no empty run, the whole range goes on to the test of
    // its middle.
    if (const CIntervals runs = HistogramFindZeroRuns(text.Build(), 0, range.Length()); !runs.empty()) {
        const CSInterval widest = std::ranges::max(runs, {}, &CSInterval::Length);
        gap = {range.start + widest.start, range.start + widest.end};
    }
    if (gap.Length() < block.GetTextHeight())
        return {};

    // Only a band of half a text height in the middle must be free.
    const CSRect rect = MakeRect(GetExtentAlong(block.GetRect(), isCutVertical), gap, isCutVertical);
    // A gap of 60 pixels and a text height of 40 give (60 - 20) / 2 = 20, which leaves the middle
    // 20 pixels to be free.
    const int margin = (gap.Length() - block.GetTextHeight() / 2) / 2;
    if (IntersectsReliableWordFragment(rect, block, isCutVertical ? margin : 0, isCutVertical ? 0 : margin))
        return {};
    return SplitBlockBySplitPoints(block, {new CSplitPoint(isCutVertical, rect, SPT_WhiteGap)});
}

// A zone in the middle of the block is drawn out to one side or the other, so that the rest has no hole. One whose
// lines span the other zone isn't cut out at all.
Vtl::CArray<CSRect> CCjkRxycSplitterByLines::proposeZones(bool isVertical) const
{
    const CSRect& zone = zones[isVertical];
    const CSInterval along = GetExtentAlong(zone, isVertical), across = GetExtentAcross(zone, isVertical);
    if (Contains(along, GetExtentAlong(zones[!isVertical], isVertical)))
        return {};
    const CSInterval room = GetExtentAcross(block.GetRect(), isVertical);
    // A zone that touches a side of the block leaves no hole and is taken as it is. Otherwise a
    // vertical zone in columns 300 to 400 of a block from 0 to 1000 yields 0 to 400 and 300 to
    // 1000.
    if (across.start == room.start || across.end == room.end)
        return {zone};
    return {
        MakeRect(along, {room.start, across.end}, isVertical), MakeRect(along, {across.start, room.end}, isVertical)};
}

bool CCjkRxycSplitterByLines::hasLines(const CSRect& rect, bool isVertical) const
{
    return std::ranges::any_of(
        CollectObjectsInRect(lines, rect), [&](const CLineFragment* line) { return line->IsVertical == isVertical; });
}

// Sides that the zone shares with the block need no margin.
bool CCjkRxycSplitterByLines::isClearOfInk(const CSRect& zone) const
{
    const CSRect rect = zone & block.GetContent().GetPageRect();
    // The ink limit is an area, so the pixels per point go in twice. At 4 pixels to a point it is
    // 16 * 4 * 4 = 256 pixels, with a reach of 80 and a least margin of 12.
    const CMarginScan scan{
        .MaxInk = maxMarginInkInSquarePoints * toPixels(1) * toPixels(1), .Reach = toPixels(marginScanReach)};
    return std::ranges::all_of(AllSides, [&](TSide side) {
        return GetSideCoordinate(rect, side) == GetSideCoordinate(block.GetRect(), side) ||
               ScanRectSide(rect, side, block.GetContent(), scan) >= toPixels(minZoneMargin);
    });
}

// Takes in the boxes that reach into the zone. None: one of them has text of the other direction.
std::optional<CSRect> CCjkRxycSplitterByLines::growByBoxes(CSRect zone, bool isVertical) const
{
    const int tolerance = toPixels(boxTolerance);
    for (const CSeparatorsBox& box : block.GetPage().GetSeparatorsBoxes(block.GetRegion(), TRxycBoxesSet::Loose)) {
        // The box is shrunk first, so that one which merely touches the zone isn't taken in. The
        // test uses the zone as grown so far, so a box can be reached through an earlier one.
        if (!Intersects(Inflated(box.Rect, -tolerance, -tolerance), zone))
            continue;
        if (hasLines(box.Rect, !isVertical))
            return std::nullopt;
        zone |= box.Rect;
    }
    return zone;
}

// Words just beyond the ends of the zone's lines may belong to no line, as they stand too far apart. Lines are built
// anew with wider gaps allowed, and the zone takes in those that continue its own.
CSRect CCjkRxycSplitterByLines::growByLooseWords(CSRect zone, bool isVertical) const
{
    const CPageContent& content = block.GetContent();
    const int reach = looseWordsReachInCharacters *
                      (block.GetTextHeight() != -1 ? block.GetTextHeight() : toPixels(usualCharacterSize));
    // The search area is longer than the zone only in the direction of its lines: at a text height
    // of 30 pixels, by 60 at either end, as far as the block allows.
    const CSRect area = Inflated(zone, isVertical ? 0 : reach, isVertical ? reach : 0) & block.GetRect();
    const auto isInZone = [&](const CWordFragment* word) { return Contains(zone, word->GetRect()); };

    CWords words = CollectObjectsInRect(isVertical ? *content.VertWordFragments : *content.WordFragments, area);
    // A word that meets a line of either direction isn't loose. If those left all lie in the zone,
    // there is nothing to grow by.
    std::erase_if(words, [this](const CWordFragment* word) { return HasObjectsInRect(lines, word->GetRect()); });
    if (std::ranges::all_of(words, isInZone))
        return zone;
    // The words of the zone's own lines join the loose ones, so that a new line can run from a
    // known line out to a word beyond it.
    for (const CLineFragment* line : CollectObjectsInRect(lines, zone)) {
        if (line->IsVertical == isVertical)
            std::ranges::copy_if(line->GetWordFragments(), std::back_inserter(words), isInZone);
    }
    CObstacles obstacles;
    for (const CSeparatorVariant separator : CollectSeparatorVariantsInRect(content, area, !isVertical, SK_Ruled))
        obstacles.Add(&separator.GetSeparator());

    const auto looseLines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                                ->BuildLines(words, obstacles, {.MaxGap = 3, .MaxShift = 2});
    for (const auto& line : *looseLines) {
        const CSRect& rect = line->GetRect();
        // The new line must meet a known line of the zone's direction and none of the other; one
        // that meets no known line is ignored.
        if (Intersects(rect, zone) && hasLines(rect, isVertical) && !hasLines(rect, !isVertical))
            zone |= rect;
    }
    return zone;
}

CRxycSplitRecord CCjkRxycSplitterByLines::cutOut(const CSRect& zone) const
{
    // The extra pixel can pass the block's edge, hence the clipping. The same rectangle is the
    // first child and the hole in the second, so the children don't overlap.
    const CSRect rect = Inflated(zone, 1, 1) & block.GetRect();
    CRxycSplitRecord record;
    record.AddChild(block, rect);
    record.AddChild(block, block.GetRect()).AddCutouts({rect});
    DistributeWordFragments(block, record);
    return record;
}

int CCjkRxycSplitterByLines::toPixels(int points) const
{
    return PointsToPixels(points, block.GetContent().GetResolution());
}

}
