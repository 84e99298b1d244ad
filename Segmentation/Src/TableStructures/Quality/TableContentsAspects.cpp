/*
 * Judges how the words, text lines and inverted zones of a page fit a table's cells and outline.
 * Each judge gathers the objects in question, measures them as counts, lengths or areas, and turns
 * the measures into qualities by ramps. Where several qualities are multiplied, joining them by |
 * with a softening makes one bad cell weigh less. The judges of words and of text at the border
 * each build a CTableWordsExpert to tell what counts. Drawn lines shift the limits: a ruled table
 * bears more garbage, but less text cut at its border.
 */
#include "TableStructures/Quality/TableAspects.h"
#include "TableStructures/Quality/TableWordsExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::TableAspects {

namespace {

// Whether black lines divide most of the table.
bool isMostlyRuled(const CJudgedTable& table)
{
    // With a single row or column one of the maximum lengths would be 0, so such tables never
    // count as ruled.
    if (table.GetModel() == TM_KeyValue || table.RowsCount == 1 || table.ColumnsCount == 1)
        return false;
    const int horzLength = table.GetInnerLengths(false, SPT_BlackSeparator).Typed;
    const int vertLength = table.GetInnerLengths(true, SPT_BlackSeparator).Typed;
    const int maxHorzLength = table.Rect.Width() * (table.RowsCount - 1);
    const int maxVertLength = table.Rect.Height() * (table.ColumnsCount - 1);
    // For a table 600 wide and 400 high with 4 rows and 3 columns the possible lengths are 1800
    // and 800, and the limit is 2 * 2600 / 3 = 1733, so row lines alone can be enough. In a text
    // column one direction suffices: more than 1350 of row lines or more than 600 of column lines.
    return horzLength + vertLength > 2 * (maxHorzLength + maxVertLength) / 3 ||
           (table.Params.IsInTextColumn && (vertLength > 3 * maxVertLength / 4 || horzLength > 3 * maxHorzLength / 4));
}

CQuality judgeGarbageCount(const CJudgedTable& table, int garbageCount, bool isRuled)
{
    // With 64 cells the ramp runs from 1 to 12 pieces without rules, from 1 to 21 with them, and
    // from 1 to 16 with them in a special language.
    const int count = table.CellsCount;
    if (!isRuled)
        return CalculateDescendingQuality(garbageCount, std::max(1, count / 64), std::max(12, count / 8));
    const double maxShare = table.IsSpecialLanguage ? 0.25 : 0.321858;
    return CalculateDescendingQuality(garbageCount, std::max(1, static_cast<int>(Vtl::RoundDiv(count, 64))),
        std::max(16, Vtl::Round(count * maxShare)));
}

CQuality judgeGarbageArea(const CJudgedTable& table, long long garbageArea, bool isRuled)
{
    const int sizeInPoints = !isRuled ? 20 : table.IsSpecialLanguage ? 40 : 64;
    const long long size = PointsToPixels(sizeInPoints, table.Content.GetResolution());
    // Both limits are capped by a quarter of the table. The + 1 below keeps the upper one above
    // the lower when the table is so small that the cap applies to both.
    const long long area = size * size, quarterOfTable = GetArea(table.Rect) / 4;
    return CalculateDescendingQuality(garbageArea, std::min(area, quarterOfTable),
        std::min(std::min(table.CellsCount + 1, 12) * area, quarterOfTable + 1));
}

// Zones that reach into the table, and how many of them reach out of it.
struct CZonesOfTable {
    Vtl::CArray<const CInvertedZone*> Zones;
    int CrossingCount = 0;
};

// Whether the source document has something that explains why the zone ends elsewhere than the table.
bool hasSourceObjects(const CPageContent& content, const CSRect& zone)
{
    const auto isFromSource = [](const auto* object) { return object->XInfo != nullptr; };
    for (const bool isVertical : {false, true}) {
        if (std::ranges::any_of(
                CollectObjectsInRect(*content.BlackSeparators[isVertical], Inflated(zone, 2, 2)), isFromSource))
            return true;
    }
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, zone),
        [&](const CWordFragment* word) { return isFromSource(word) && Contains(zone, word->GetRect()); });
}

CZonesOfTable collectZones(const CJudgedTable& table)
{
    const int margin = 3 * table.TextHeight / 2;
    CZonesOfTable result;
    for (const auto& zone : *table.Content.InvertedZones) {
        // The zone is shrunk by one and a half text heights first: with text 20 high, one that
        // sticks out by up to 30 still counts as lying inside.
        const CSRect core = Inflated(zone->GetRect(), -margin, -margin);
        if (Contains(table.Rect, core)) {
            result.Zones.Add(zone);
        } else if (Intersects(core, table.Rect)) {
            result.Zones.Add(zone);
            // A zone that reaches out is collected in any case, but it isn't counted as crossing
            // if source objects explain it or, without that check, if its own region misses the
            // table although its rectangle doesn't.
            const bool isExcused = table.Params.CheckInvertedZones
                                       ? hasSourceObjects(table.Content, zone->GetRect())
                                       : zone->HasShape() && !zone->OwnRegion->IntersectsRect(table.Rect);
            result.CrossingCount += !isExcused;
        }
    }
    return result;
}

// Worsens the quality by how far the zone reaches over each side of the table, unless it is hardly inside.
CQuality addZoneAtBorder(CQuality quality, const CSRect& zone, const CJudgedTable& table)
{
    const auto judge = [&](int length) {
        return CalculateDescendingQuality(length, 2 * table.TextHeight, 8 * table.TextHeight + 1);
    };
    // A zone that overlaps the table by no more than two text heights in one direction is hardly
    // inside: the softening is then full, and its overhang in that direction costs nothing.
    const CQuality horzSoftening = judge(GetHorzOverlap(zone, table.Rect));
    const CQuality vertSoftening = judge(GetVertOverlap(zone, table.Rect));
    return quality * (judge(table.Rect.left - zone.left) | horzSoftening) *
           (judge(table.Rect.top - zone.top) | vertSoftening) * (judge(zone.right - table.Rect.right) | horzSoftening) *
           (judge(zone.bottom - table.Rect.bottom) | vertSoftening);
}

// The best when the zone covers nearly all of the cell or nearly nothing.
CQuality judgeZoneInCell(const CSRect& zone, const CSRect& cell, int textHeight)
{
    const int height = std::max(textHeight, 1);
    const auto getPartialLength = [](CSInterval zoneExtent, CSInterval cellExtent) {
        const int overlap = GetOverlap(zoneExtent, cellExtent);
        // Of a cell 100 wide, an overlap of 5 and one of 95 both give 5; the largest value, 50,
        // comes from covering half.
        return std::min(overlap, cellExtent.Length() - overlap);
    };
    // With text 20 high, a zone 120 wide and a cell 200 wide, the ramp for the width runs from
    // min(60, 25, 21) = 21 to min(121, 50, 51) = 50.
    const int maxWidth = std::min({zone.Width() + 1, cell.Width() / 4, 5 * height / 2 + 1});
    const int maxHeight = std::min({zone.Height() + 1, cell.Height() / 2, 2 * height});
    return CalculateDescendingQuality(getPartialLength(GetColumns(zone), GetColumns(cell)),
               std::min({zone.Width() / 2, cell.Width() / 8, height + 1}), maxWidth) *
           CalculateDescendingQuality(getPartialLength(GetRows(zone), GetRows(cell)),
               std::min({zone.Height() / 2, cell.Height() / 4, height - 1}), maxHeight);
}

}

CQuality WordsCutByBorder(const CJudgedTable& table)
{
    const CTableWordsExpert expert(table);
    const bool isFullyRuled = table.Structure.IsFullyRuled();
    int count = 0;
    long long area = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*table.Content.WordFragments, table.Rect)) {
        if (!expert.IsIgnorable(*word) && expert.IsCutByBorder(*word)) {
            ++count;
            area += GetAreaInRect(*word, expert.GetInnerRect());
        }
    }
    // In source text the number of cut words is ignored and only their area counts. The ramp for
    // the area ends at a sixteenth of the table when it is fully ruled, and at a third otherwise.
    const CQuality countQuality =
        table.IsSourceText ? CQuality::BestQuality : CalculateDescendingQuality(count, 0, isFullyRuled ? 6 : 8);
    return CalculateDescendingQuality((isFullyRuled ? 16 : 3) * area, 0, GetArea(table.Rect)) * countQuality;
}

CQuality GarbageInBody(const CJudgedTable& table)
{
    const CTableWordsExpert expert(table);
    const bool isRuled = !table.Params.IgnoreRuling && isMostlyRuled(table);
    int count = 0;
    long long area = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*table.Content.WordFragments, expert.GetInnerRect())) {
        if (expert.IsIgnorable(*word) || !expert.IsGarbage(*word, isRuled))
            continue;
        // Specks shorter than the text height don't count as pieces, but their area does.
        count += std::max(word->GetRect().Width(), word->GetRect().Height()) >= table.TextHeight;
        area += GetAreaInRect(*word, expert.GetInnerRect());
    }
    CQuality areaQuality = judgeGarbageArea(table, area, isRuled);
    // The ramp for the count starts at 1 or later, so a lone piece costs nothing there; its area
    // counts twice instead.
    if (!isRuled && count < 2 && !table.Params.IsInTextColumn)
        areaQuality = areaQuality * areaQuality;
    return areaQuality * judgeGarbageCount(table, count, isRuled);
}

CQuality TextOutsideBorderCells(const CJudgedTable& table)
{
    const CTableWordsExpert expert(table);
    const CQuality softening = table.GetFilledCellsQuality();
    const int maxOverhangX = table.TextHeight / 8 + 1;
    const int maxOverhangY = table.Structure.IsFullyRuled() ? table.TextHeight / 4 + 1 : maxOverhangX;
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        if (std::ranges::none_of(AllSides, [&](TSide side) { return cell.IsAtBorder(side); }))
            continue;
        CSRect text;
        for (const CLineFragment* line : cell.GetLineFragments()) {
            if (expert.IsTextLine(*line))
                text |= line->GetRect();
        }
        if (text.IsEmpty() || Contains(cell.GetRect(), text))
            continue;
        // Text is measured against the cell together with its separators, so that touching a drawn
        // border isn't sticking out.
        const CSRect bounds = GetRectWithSeparators(cell, /*withDashes*/ false);
        const auto judge = [&](TSide side, int overhang, int maxOverhang) {
            return cell.IsAtBorder(side) ? CalculateDescendingQuality(overhang, 0, maxOverhang) : CQuality::BestQuality;
        };
        // As * binds more tightly than |, left and right are multiplied first and softened
        // together, then top and bottom likewise.
        quality = quality *
                  (judge(S_Left, bounds.left - text.left, maxOverhangX) *
                          judge(S_Right, text.right - bounds.right, maxOverhangX) |
                      softening) *
                  (judge(S_Top, bounds.top - text.top, maxOverhangY) *
                          judge(S_Bottom, text.bottom - bounds.bottom, maxOverhangY) |
                      softening);
    }
    return quality;
}

// A few lines far larger than the others in the cell are a headline, or no text of the table.
CQuality OversizedCellLines(const CJudgedTable& table)
{
    // A cell with such lines costs 1 / CellsCount of the quality: with 4 cells the factor is 768
    // of 1024.
    const CQuality penalty(1024 - 1024 / table.CellsCount);
    CQuality quality = CQuality::BestQuality;
    for (const CTableCell& cell : table.GetCells()) {
        if (cell.GetLineFragments().Size() < 5) // one of them must be less than a third of the others
            continue;
        Vtl::CArray<CWeightedValue> thicknesses;
        for (const CLineFragment* line : cell.GetLineFragments()) {
            if (line->GetTextQuality() >= 512)
                thicknesses.Add({GetExtentAcross(line->GetRect(), line->IsVertical).Length(),
                    GetExtentAlong(line->GetRect(), line->IsVertical).Length()});
        }
        if (thicknesses.empty())
            continue;
        // The weight is the line's length, so a few short lines hardly shift the usual thickness.
        const int usual = GetWeightedMedian(thicknesses);
        const auto largeCount = std::ranges::count_if(
            thicknesses, [=](const CWeightedValue& thickness) { return thickness.Value > 4 * usual; });
        // One large line among five counts, as 4 < 5, but not one among four, which may be all
        // that is left once lines of low text quality are dropped.
        if (largeCount > 0 && 4 * largeCount < thicknesses.Size())
            quality = quality * penalty;
    }
    return quality;
}

CQuality InvertedZonesCrossingCells(const CJudgedTable& table)
{
    const auto [zones, crossingCount] = collectZones(table);
    // The more cells there are, the less one of them matters: the softening is 768 with 16 cells
    // and 896 with 48.
    const CQuality softening(1024 - 8192 / (table.CellsCount + 16));
    CQuality cellsQuality = CQuality::BestQuality, borderQuality = CQuality::BestQuality;
    for (const CInvertedZone* zone : zones) {
        for (const CTableCell* cell : table.GetCellsInRect(zone->GetRect())) {
            if (Intersects(*zone, cell->GetRect()))
                cellsQuality =
                    cellsQuality * (judgeZoneInCell(zone->GetRect(), cell->GetRect(), table.TextHeight) | softening);
        }
        if (table.Params.CheckInvertedZones)
            borderQuality = addZoneAtBorder(borderQuality, zone->GetRect(), table);
    }
    return cellsQuality * CalculateDescendingQuality(crossingCount, 0, 8) * borderQuality;
}

}
