/*
 * Tests a key-value reading for marks of ordinary text or of a badly placed key column. The tests
 * use the found table blocks, the table structures and the paragraphs, and each stands by itself.
 * Only the alignment test needs the key-value instance itself, which must not be null there.
 */
#include "CompoundPage/Misreadings/MisreadKeyValuePages.h"

#include "FoundLayout/FoundTableBlock.h"
#include "TableStructures/Quality/KeyValueTableQualityCalculator.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CQuality minAlignmentQuality(614);
constexpr int maxGapInWordSpacings = 5;

bool hasWideGap(const CParagraphDocumentModelObject& paragraph)
{
    // Without a known word spacing there is no measure for a wide gap.
    if (paragraph.GetWordSpacing() == -1)
        return false;
    CIntervals extents;
    for (const auto& line : paragraph.GetLines()) {
        for (const auto& word : line->GetFragments())
            extents.Add(GetColumns(word->GetRect()));
    }
    // The words of all lines are projected onto one axis, so a single line that crosses the gap
    // closes it. With a word spacing of 8 pixels, gaps narrower than 40 are bridged; more than one
    // interval left means a wide gap.
    IntervalsSortAndUniteClose(extents, maxGapInWordSpacings * paragraph.GetWordSpacing());
    return extents.Size() > 1;
}

}

bool HasEmptyFirstKey(const CAreaReading& reading)
{
    const auto tables = CollectFoundBlocks<CFoundTableBlock>(reading.GetBlocks());
    return tables.Size() == 1 && tables[0]->GetCells()[0].TextRect.IsEmpty();
}

bool HasUnalignedKeys(const CAreaReading& reading)
{
    CQuality quality = CQuality::BestQuality;
    // The qualities are multiplied, so several tables with slightly ragged keys can fail together.
    // Without tables the best quality remains and there is no sign.
    for (const CTableStructure* table : reading.KeyValuePage->GetTableStructures())
        quality = quality * CKeyValueTableQualityCalculator::CalculateKeysAlignmentQuality(*table);
    return quality < minAlignmentQuality;
}

bool HasDividedKeys(const CAreaReading& reading)
{
    const auto isDivided = [&](const CSRect& key) {
        const auto gaps = CollectObjectsInRect(*reading.GetContent().WhiteSeparators[true], key);
        return std::ranges::any_of(gaps, [&](const auto* gap) {
            // The gap must lie within the width of the key and run beside more than one text
            // height of it; a shorter one may be just a space between words.
            return Contains(GetColumns(key), GetColumns(gap->GetRect())) &&
                   GetVertOverlap(key, gap->GetRect()) > reading.TextHeight;
        });
    };
    return std::ranges::any_of(CollectFoundBlocks<CFoundTableBlock>(reading.GetBlocks()), [&](const auto& table) {
        return std::ranges::any_of(table->GetCells(),
            [&](const CFoundTableCell& cell) { return table->IsAtBorder(cell, S_Left) && isDivided(cell.TextRect); });
    });
}

bool HasGapInParagraph(const CAreaReading& reading)
{
    return std::ranges::any_of(CollectInstanceObjectsOfType(reading.Instance, DMOT_Paragraph),
        [](const auto& object) { return hasWideGap(dynamic_cast<const CParagraphDocumentModelObject&>(*object)); });
}

}
