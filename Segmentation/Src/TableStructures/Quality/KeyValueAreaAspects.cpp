/*
 * Judges key-value tables by what the page holds around and between their cells: separators, words
 * in the gap, underlines, boxes and white columns. The helpers first gather the geometry, such as
 * the gap widened to the contents or the longest gutter, and the aspects turn what they find into
 * a quality, where 1024 is the best. Three aspects look at one table, pairing keys with values
 * through GetKeys and GetValue; the others take the tables together. Nothing is kept between
 * calls, so the aspects don't depend on the order in which they are called.
 */
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Separators/UnderlineExpert.h"
#include "TableGrid/TableText.h"
#include "TableStructures/Quality/KeyValueAspects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::KeyValueAspects {

namespace {

// The gap of the area, as wide as the tables' contents leave it.
CSRect getWidestGap(const CTableStructures& tables, const CSRect& gap)
{
    // Contents that end before the center push the left limit, those that begin after it pull in
    // the right one. Contents that touch or cross the center leave no side to choose, so the gap
    // stays as it was.
    const int center = GetCenterX(gap);
    int left = INT16_MIN, right = INT16_MAX;
    for (const auto& table : tables) {
        for (const CTableCell& cell : table->GetCells()) {
            const CSRect& contents = cell.GetContentsRect();
            if (contents.right < center)
                left = std::max<int>(left, contents.right);
            else if (contents.left > center)
                right = std::min<int>(right, contents.left);
            else
                return gap;
        }
    }
    // An untouched limit means that a side has no contents. The gap may grow but not shrink: for a
    // gap from 100 to 140, contents that end at 90 and begin at 150 give 90 to 150, while a key
    // that ends at 110 gives back 100 to 140.
    const bool hasBothSides = left != INT16_MIN && right != INT16_MAX;
    return hasBothSides && left <= gap.left && gap.right <= right ? CSRect(left, gap.top, right, gap.bottom) : gap;
}

// Whether the contents of a cell reach out of the box.
bool reachesOut(const CTableStructure& table, const CSRect& box, bool isSourceText)
{
    if (table.GetTextHeight() == -1)
        return false;
    // Source text is measured by its kernels and may stand out by a third of its height, 8 pixels
    // for a height of 24. Other text gets no margin, but its whole contents count.
    const int margin = isSourceText ? table.GetTextHeight() / 3 : 0;
    return std::ranges::any_of(table.GetCells(), [&](const CTableCell& cell) {
        const CSRect& contents = isSourceText ? cell.GetKernelRect() : cell.GetContentsRect();
        return !contents.IsEmpty() && !Contains(Inflated(box, margin, margin), contents);
    });
}

// The longest white column inside what the tables hold, a line height away from its sides; null: there is none.
const CWhiteSeparator* findGutter(const CTableStructures& tables, const CKeyValueArea& area)
{
    CSRect occupied;
    for (const auto& table : tables)
        occupied |= table->GetOccupiedRect();
    const CWhiteSeparator* longest = nullptr;
    const auto getLength = [](const CSRect& rect) { return std::max(rect.Width(), rect.Height()); };
    const auto& gutters = *area.Page.GetContent()->WhiteSeparators[/*isVertical*/ true];
    for (const CWhiteSeparator* gutter : CollectObjectsInRect(gutters, CSRect(area.Region.GetBoundingRect()))) {
        const CSRect& rect = gutter->GetRect();
        // A gutter closer to the edge than a line height, or outside, is white beside the tables
        // and not a column inside them. Of gutters with equal length the first found stays.
        if (rect.left >= occupied.left + area.LineHeight && rect.right <= occupied.right - area.LineHeight &&
            (longest == nullptr || getLength(rect) > getLength(longest->GetRect())))
            longest = gutter;
    }
    return longest;
}

// The height of the text beside the gutter that belongs to no table. Rows with drawings don't count.
int getHeightOfTextBeside(const CSRect& gutter, const CTableStructures& tables, const CKeyValueArea& area)
{
    const CSRect zone = Inflated(gutter, 2 * area.LineHeight, 0);
    CIntervals textRows, drawnRows;
    for (const CWordFragment* word : CollectObjectsInRect(*area.Page.GetContent()->WordFragments, zone)) {
        const CSRect& rect = word->GetRect();
        // Poor as text and with no sign of punctuation, the fragment is taken for a drawing. Its
        // region is tested too, as its rectangle may reach into the zone where its pixels don't.
        if (word->TextQuality < 102 && word->PunctuationQuality == CQuality::WorstQuality &&
            word->GetRegion()->IntersectsRect(zone))
            drawnRows.Add(GetRows(rect));
        if (word->TextQuality >= 614 &&
            std::ranges::none_of(tables, [&](const auto& table) { return Intersects(table->GetRect(), rect); }))
            textRows.Add(GetRows(rect));
    }
    // Must come before the rows are united. Afterwards a single drawing would remove the whole
    // block of text rows that had grown together.
    std::erase_if(textRows, [&](CSInterval row) {
        return std::ranges::any_of(drawnRows, [&](CSInterval drawn) { return Intersects(row, drawn); });
    });
    // Words side by side must not count twice: rows 100 to 120 and 110 to 130 make 30, not 40.
    IntervalsSortAndUniteClose(textRows, 0);
    return IntervalsTotalLength(textRows);
}

}

CQuality ValueSeparators(const CTableStructure& table, const CKeyValueArea& area)
{
    const auto& separators = *area.Page.GetContent()->BlackSeparators[/*isVertical*/ true];
    int count = 0;
    for (const CTableCell* key : GetKeys(table)) {
        const CTableCell& value = GetValue(*key);
        for (const CBlackSeparator* separator : CollectObjectsInRect(separators, value.GetRect())) {
            // A separator that touches the split point at the left or right of the value is its
            // edge and doesn't cut it.
            const auto isOnSide = [&](TSide side) {
                const CTableSplitPoint* const record = value.GetSplitPoint(side);
                return record != nullptr && Intersects(record->SplitPoint->GetRect(), separator->GetRect());
            };
            // Counted per value, so a long separator that runs through three values counts three
            // times and reaches the end of the ramp.
            count +=
                !isOnSide(S_Right) && !isOnSide(S_Left) && separator->GetRect().Height() > value.GetRect().Height() / 2;
        }
    }
    return CalculateDescendingQuality(count, 0, 3);
}

CQuality GapWords(const CTableStructure& table, const CKeyValueArea& area)
{
    int keysCount = 0, markedCount = 0;
    for (const CTableCell* key : GetKeys(table)) {
        // Keys without a readable line count neither as marked nor in the number that the marks
        // are measured against.
        if (!HasLineWithTextQualityAtLeast(key->GetLineFragments(), CQuality(615)))
            continue;
        ++keysCount;
        const CSRect& contents = key->GetContentsRect();
        const auto words = CollectObjectsInRect(
            *area.Page.GetContent()->WordFragments, {area.Gap.left, contents.top, area.Gap.right, contents.bottom});
        // The comparison applies to the count, so a key adds one if exactly one such mark stands
        // in the gap beside it. Several in a row, as in a dotted leader, add nothing.
        markedCount += std::ranges::count_if(words,
                           [](const CWordFragment* word) { return word->PunctuationQuality > word->TextQuality; }) == 1;
    }
    // One or two of them may be chance.
    return CalculateDescendingQuality(markedCount, 0, 5 * keysCount) |
           CQuality(1024 - CalculateAscendingQuality(markedCount, 0, 3).Value());
}

CQuality GapSeparators(const CTableStructure& table, const CKeyValueArea& area)
{
    const auto boundaries = table.GetGrid().GetWithBorders(/*isVertical*/ false);
    int count = 0;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(*area.Page.GetContent(), area.Gap, /*isVertical*/ false, SK_Visible)) {
        const CSRect& rect = separator.GetRect();
        // The separator must lie within the table and span the whole gap. One that shares rows
        // with a boundary or border of the grid is where a row should end, so it doesn't count.
        count += Contains(table.GetRect(), rect) && Contains(GetColumns(rect), GetColumns(area.Gap)) &&
                 std::ranges::none_of(boundaries, [&](const CTableSplitPoint* record) {
                     return Intersects(GetRows(record->SplitPoint->GetRect()), GetRows(rect));
                 });
    }
    return CalculateDescendingQuality(count, 0, 2);
}

CQuality Underlines(const CTableStructures& tables, const CKeyValueArea& area)
{
    const CPageContent& content = *area.Page.GetContent();
    const CSRect gap = getWidestGap(tables, area.Gap);
    CSeparatorVariants rules = CollectSeparatorVariantsInRect(content, gap, /*isVertical*/ false, SK_Ruled);
    const int minOverlap = PointsToPixels(1, content.GetResolution());
    // Rules that barely touch the gap are dropped: they must reach into it by a point, about 4
    // pixels at 300 dpi.
    std::erase_if(rules, [&](CSeparatorVariant rule) { return GetHorzOverlap(rule.GetRect(), gap) < minOverlap; });
    if (rules.empty())
        return CQuality::BestQuality;

    CSRect bounds;
    for (const CSeparatorVariant rule : rules)
        bounds |= rule.GetRect();
    // The expert answers with an index into this array, so the order must not change while the
    // rules are checked. Lines up to five line heights beside the rules are offered, since an
    // underlined text may begin outside the gap.
    Vtl::CArray<CTextRectInfo> texts;
    for (const CLineFragment* line : CollectObjectsInRect(area.Lines, Inflated(bounds, 5 * area.LineHeight, 0)))
        texts.Add({line->GetRect(), line->GetWordFragments()});

    const CUnderlineExpert expert(content);
    int count = 0, countInGap = 0;
    for (const CSeparatorVariant rule : rules) {
        if (const int index = expert.FindUnderlinedRect(rule, texts); index != -1) {
            ++count;
            countInGap += Intersects(rule.GetRect() | texts[index].Rect, gap);
        }
    }
    // A single underline already costs a fifth, 819 of 1024, on top of the ramp, which ends at
    // two.
    return CQuality(count > 0 ? 819 : 1024) * CalculateDescendingQuality(countInGap, 0, 2);
}

CQuality SeparatorBoxes(const CTableStructures& tables, const CKeyValueArea& area)
{
    const CPageContent& content = *area.Page.GetContent();
    CSeparatorsBoxesBuilder builder(area.Region, content.GetResolution());
    // The separators have to be collected before the boxes are built from them.
    builder.CollectSeparatorsInArea(content, SK_Black, TAreaFit::Inside);
    for (const CSeparatorsBox& box : builder.BuildBoxes({.ShouldAllowMissingSide = true})) {
        // A box that holds the whole text of a table may be its frame. One that meets the table
        // while text lies outside it encloses just a part, and the first such box decides.
        if (std::ranges::any_of(tables, [&](const auto& table) {
                return Intersects(table->GetRect(), box.Rect) && reachesOut(*table, box.Rect, area.IsSourceText());
            }))
            return CQuality(512);
    }
    return CQuality::BestQuality;
}

CQuality WhiteGutter(const CTableStructures& tables, const CKeyValueArea& area)
{
    const CWhiteSeparator* const gutter = findGutter(tables, area);
    if (gutter == nullptr)
        return CQuality::BestQuality;
    const int height = getHeightOfTextBeside(gutter->GetRect(), tables, area);
    // Text of up to one line height is free. With a line height of 30 the ramp runs from 30 to 600
    // pixels.
    return CalculateDescendingQuality(height, area.LineHeight, 20 * area.LineHeight) | CQuality(512);
}

}
