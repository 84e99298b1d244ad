/*
 * Rates a set of key-value tables as a product of one factor per aspect. Aspects of a single table
 * are multiplied over all tables, while the others see the whole set at once. The aspects defined
 * here look at the cells: they take the cells at the left border as keys and the neighbour at the
 * right as value, count the rows that look odd and put the count on a ramp. An aspect that doesn't
 * apply returns the best quality and so leaves the product as it is.
 */
#include "TableStructures/Quality/KeyValueTableQualityCalculator.h"

#include "TableStructures/Quality/KeyValueAspects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <optional>

namespace Velmora {

CQuality CKeyValueTableQualityCalculator::CalculateQuality(const CTableStructures& tables) const
{
    using namespace KeyValueAspects;
    // Starts from the best quality, so without tables these factors are neutral, and it is
    // OwnQuality that makes the result the worst.
    const auto judgeEach = [&](CQuality (*judge)(const CTableStructure&, const CKeyValueArea&)) {
        CQuality quality = CQuality::BestQuality;
        for (const auto& table : tables)
            quality = quality * judge(*table, area);
        return quality;
    };
    // Each product is rounded down, so the order counts.
    return WhiteGutter(tables, area) * judgeEach(TextStyle) * judgeEach(KeyOffset) * judgeEach(EmptyKeys) *
           SeparatorBoxes(tables, area) * OwnQuality(tables, area) * judgeEach(EmptyValues) * Underlines(tables, area) *
           judgeEach(ValueSeparators) * judgeEach(SingleRowKeyLines) * judgeEach(SingleRowBalance) *
           judgeEach(KeysAlignment) * judgeEach(GapWords) * judgeEach(GapSeparators);
}

// The left and right ends of each line of a key, from top to bottom. None if a line has no text of the table.
static CIntervals getLineEnds(const CTableCell& key, const CLineFragments& lines)
{
    const CSRect& contents = key.GetContentsRect();
    // The contents are cut into as many bands of equal height as the profile has lines. With no
    // lines the loop doesn't run, so nothing is divided by zero.
    const int count = key.GetContentsProfile(/*useKernels*/ false).LinesCount, height = contents.Height();
    CIntervals ends;
    for (int i = 0; i < count; ++i) {
        // Multiplying before dividing spreads the remainder: a height of 100 with 3 lines gives
        // bands that begin at 0, 33 and 66.
        const int top = contents.top + height * i / count;
        const CSRect band(contents.left, top, contents.right, top + height / count);
        CSRect text;
        for (const CLineFragment* line : CollectObjectsInRect(lines, band)) {
            // Three quarters of the line's height must lie in the band, so a line can't be counted
            // in two neighbouring bands.
            if (GetVertOverlap(line->GetRect(), band) >= 3 * line->GetRect().Height() / 4)
                text |= line->GetRect();
        }
        if (text.IsEmpty())
            return {};
        ends.Add(GetColumns(text));
    }
    return ends;
}

CQuality CKeyValueTableQualityCalculator::CalculateKeysAlignmentQuality(const CTableStructure& table)
{
    CQuality quality = CQuality::BestQuality;
    if (table.GetTextHeight() == -1)
        return quality;
    for (const CTableCell* key : KeyValueAspects::GetKeys(table)) {
        if (key->IsEmpty() || Contains(table.GetHeaderRect(), key->GetRect()))
            continue;
        const CIntervals ends = getLineEnds(*key, *table.GetLines());
        // A single line has nothing to be aligned with. This also skips keys for which getLineEnds
        // gave up, and minmax below needs at least one element.
        if (ends.Size() < 2)
            continue;
        // Measures how far one end strays between the lines. With a text height of 20 the ramp
        // ends at a spread of 120 pixels.
        const auto judge = [&](int16_t CSInterval::*end) {
            const auto [least, greatest] = std::ranges::minmax(ends, {}, end);
            return CalculateDescendingQuality(greatest.*end - least.*end, 0, 6 * table.GetTextHeight());
        };
        // The better end counts, so keys flush at the left or at the right are both fine, however
        // ragged the other end is. Centred lines of unequal length lose at both.
        quality = quality * std::max(judge(&CSInterval::start), judge(&CSInterval::end));
    }
    return quality;
}

namespace KeyValueAspects {

namespace {

int getLinesCount(const CTableCell& cell)
{
    return cell.GetContentsProfile(/*useKernels*/ false).LinesCount;
}

bool hasParagraphAbove(const CTableCell& key, const CParagraphs& paragraphs)
{
    // The distance doesn't matter, just that the paragraph shares columns with the key and ends
    // above it.
    return std::ranges::any_of(paragraphs, [&](const auto& paragraph) {
        const CSRect& rect = paragraph->GetRect();
        return Intersects(GetColumns(rect), GetColumns(key.GetRect())) && rect.bottom < key.GetRect().top;
    });
}

// That of all text which comes from the source document; none if there is no such text, or in several styles.
std::optional<int> getCommonStyle(const CTableCell& cell)
{
    std::optional<int> style;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        for (const auto& word : line->GetWordFragments()) {
            if (word->XInfo == nullptr)
                continue;
            for (const auto& item : word->XInfo->Items) {
                const auto* const run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
                if (run == nullptr)
                    continue;
                // The first run is compared with itself and passes; a later one in another style
                // ends the search. Styles 3, 3 give 3, and 3, 3, 5 give none.
                if (style.value_or(run->Source->Style) != run->Source->Style)
                    return std::nullopt;
                style = run->Source->Style;
            }
        }
    }
    return style;
}

}

CTableCells GetKeys(const CTableStructure& table)
{
    // The pointers lead into the table, which has to outlive them.
    CTableCells keys;
    for (const CTableCell& cell : table.GetCells()) {
        if (cell.IsAtBorder(S_Left))
            keys.Add(&cell);
    }
    return keys;
}

const CTableCell& GetValue(const CTableCell& key)
{
    // Relies on the key having exactly one neighbour at the right, which holds while no cell is
    // merged.
    return key.GetSingleNeighbour(S_Right);
}

CQuality EmptyValues(const CTableStructure& table, const CKeyValueArea&)
{
    const auto count =
        std::ranges::count_if(GetKeys(table), [](const CTableCell* key) { return GetValue(*key).IsEmpty(); });
    // The number counts, not the share: five empty values weigh the same in a table of six rows as
    // in one of fifty.
    return CalculateDescendingQuality(count, 0, 5);
}

CQuality EmptyKeys(const CTableStructure& table, const CKeyValueArea& area)
{
    if (table.GetHeaderExtents().TopRows > 0)
        return CQuality::BestQuality;
    const auto count = std::ranges::count_if(GetKeys(table), [&](const CTableCell* key) {
        // An empty key with neither a cell nor a paragraph above it is excused.
        return key->IsEmpty() && (key->GetNeighboursCount(S_Top) > 0 || hasParagraphAbove(*key, area.Paragraphs));
    });
    return CalculateDescendingQuality(count, 0, 20);
}

CQuality KeyOffset(const CTableStructure& table, const CKeyValueArea& area)
{
    const auto count = std::ranges::count_if(GetKeys(table), [&](const CTableCell* key) {
        const CTableCell& value = GetValue(*key);
        // With a line height of 30 and a value that begins at 100, a key counts from 191 on.
        return !key->IsEmpty() && !value.IsEmpty() &&
               key->GetContentsRect().top > value.GetContentsRect().top + 3 * area.LineHeight;
    });
    return CalculateDescendingQuality(count, 0, 5);
}

CQuality TextStyle(const CTableStructure& table, const CKeyValueArea&)
{
    int count = 0, differentCount = 0;
    for (const CTableCell* key : GetKeys(table)) {
        const std::optional<int> keyStyle = getCommonStyle(*key), valueStyle = getCommonStyle(GetValue(*key));
        if (keyStyle && valueStyle) {
            ++count;
            differentCount += keyStyle != valueStyle;
        }
    }
    // What disturbs is the mixture, so the rarer case is counted. Of 10 rows, 2 that differ give 2
    // on a ramp to 12, and 8 that differ give 2 on a ramp to 18, which is milder. If all differ or
    // none does, the count is 0.
    return CalculateDescendingQuality(std::min(differentCount, count - differentCount), 0, count + differentCount);
}

CQuality SingleRowKeyLines(const CTableStructure& table, const CKeyValueArea&)
{
    return table.GetRowsCount() == 1 ? CalculateDescendingQuality(getLinesCount(*GetKeys(table)[0]), 7, 30)
                                     : CQuality::BestQuality;
}

CQuality SingleRowBalance(const CTableStructure& table, const CKeyValueArea&)
{
    if (table.GetRowsCount() > 1)
        return CQuality::BestQuality;
    const CTableCell& key = *GetKeys(table)[0];
    const int keyLines = getLinesCount(key), valueLines = getLinesCount(GetValue(key));
    // A key of 4 lines beside a value of 4 is marked down, one of 2 lines beside a value of 1 is
    // not.
    return keyLines >= 3 && keyLines >= valueLines ? CQuality(921) : CQuality::BestQuality;
}

CQuality KeysAlignment(const CTableStructure& table, const CKeyValueArea&)
{
    // Stretches the scale so that just badly ragged keys cost something: from 358 of 1024 on, the
    // alignment is good enough.
    return CalculateAscendingQuality(
        CKeyValueTableQualityCalculator::CalculateKeysAlignmentQuality(table).Value(), 0, 358);
}

CQuality OwnQuality(const CTableStructures& tables, const CKeyValueArea&)
{
    if (tables.empty())
        return CQuality::WorstQuality;
    Vtl::CArray<CQualityPerPiece> qualities;
    // The height goes in as the size of the piece, so that a tall table weighs more than a short
    // one.
    for (const auto& table : tables)
        qualities.Add({table->GetQuality(), table->GetRect().Height()});
    return CQuality::CombineGeometricQualities(qualities);
}

}

}
