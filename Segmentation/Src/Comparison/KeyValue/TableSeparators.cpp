/*
 * Computes penalties from the rules, white gaps, boxes and blanks to fill in that lie in or around
 * the key-value tables of the judged reading. The other reading serves as a witness: its text
 * blocks show what a rule runs beside, and where it found something other than text, several
 * penalties don't apply. The helpers rate or count the signs within one table, and the public
 * functions turn them into votes, some of them per table and some for all tables together.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora::KeyValuePenalties {

namespace {

bool isFramed(const CFoundTableBlock& table)
{
    // One open side still makes a frame; two drawn sides don't.
    return std::ranges::count_if(AllSides, [&](TSide side) { return IsSideDrawn(table, side); }) >= 3;
}

// Rules that leave the table

// Whether the rule also runs beside text that isn't in the table.
bool isBesideOtherText(const CSRect& rule, const CSRect& table, const CFoundBlocks& blocks)
{
    return std::ranges::any_of(blocks, [&](const auto& block) {
        // The rule must pass the whole height of the text, so one that ends halfway beside it
        // doesn't count.
        return block->GetType() == FBT_Text && !Intersects(block->GetRect(), table) &&
               Contains(GetRows(rule), GetRows(block->GetRect()));
    });
}

CQuality rateRules(const CSRect& table, const CFoundBlocks& blocks, int lineHeight, const CPageContent& content)
{
    constexpr CQuality crossingPenalty(819);
    CQuality quality = CQuality::BestQuality;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(content, table, /*isVertical*/ true, SK_Visible)) {
        const CSRect& rect = rule.GetRect();
        // Only the part outside the table matters. With a line height of 10, a rule of 300 that
        // shares 200 with the table sticks out by 100, which is the worst rating; up to 10 is
        // free.
        if (Contains(GetColumns(table), GetColumns(rect)) && isBesideOtherText(rect, table, blocks))
            quality = quality * CalculateDescendingQuality(
                                    rect.Height() - GetVertOverlap(rect, table), lineHeight, 10 * lineHeight);
    }
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(content, table, /*isVertical*/ false, SK_Visible)) {
        const int inside = GetHorzOverlap(rule.GetRect(), table);
        // Both parts must be longer than two line heights. With a line height of 10, a rule of 100
        // with 70 inside crosses the border, while one of 85 with 70 inside merely overshoots it.
        if (inside > 2 * lineHeight && rule.GetWidth() - inside > 2 * lineHeight)
            quality = quality * crossingPenalty;
    }
    // The factors multiply over all rules of both directions, so several slight signs add up to a
    // bad rating.
    return quality;
}

// Separators in keys

bool hasLinesOnBothSides(const CTableCell& key, const CSRect& gap)
{
    bool hasLines[2] = {};
    for (const CLineFragment* line : key.GetLineFragments()) {
        // Only lines at the height of the gap can be parted by it. The comparison serves as the
        // index: true stands for the left side, false for the right.
        if (Intersects(GetRows(line->GetRect()), GetRows(gap)))
            hasLines[GetCenterX(line->GetRect()) < GetCenterX(gap)] = true;
    }
    return hasLines[false] && hasLines[true];
}

int countSeparatorsInKeys(const CFoundTableBlock& table, const CPageContent& content)
{
    int count = 0;
    for (const CFoundTableCell& cell : table.GetCells()) {
        if (IsKey(cell))
            count += std::ranges::count_if(
                CollectSeparatorVariantsInRect(content, cell.TextRect, /*isVertical*/ true, SK_Visible),
                [&](CSeparatorVariant rule) {
                    // The rule has to lie within the width of the text itself. One at the edge of
                    // the cell that merely touches the text is a border and no sign of a split
                    // key.
                    return Contains(GetColumns(cell.TextRect), GetColumns(rule.GetRect()));
                });
    }
    return count;
}

// Room to fill in: a row of underscores, or a rule with nothing written on it, after a word

struct CCharacterCounts {
    int Underscores = 0, Others = 0;
};

CCharacterCounts countCharacters(const CWordFragment& word, const Corvaine::IPageObjects& page)
{
    const Vtl::CUnicodeString text = GetSourceText(word, page);
    const int underscores = static_cast<int>(std::ranges::count(text, u'_'));
    return {underscores, static_cast<int>(text.size()) - underscores};
}

int countUnderscoreExtensions(const CSRect& table, const Corvaine::IPageObjects& page)
{
    const CWordFragments& words = *page.GetContent()->TextLayerFragments[/*isVertical*/ false];
    const int maxGap = PointsToPixels(8, page.GetContent()->GetResolution());
    const auto hasLabelBeside = [&](const CWordFragment* word) {
        const CSInterval rows = GetRows(word->CalculateRoughKernelRect());
        // The search strip covers the 8 points at the left of the word.
        const CSRect place = GetStripBeside(word->GetRect(), S_Left, word->GetRect().left - maxGap);
        return std::ranges::any_of(CollectObjectsInRect(words, place), [&](const CWordFragment* label) {
            // The word itself can turn up in the strip and must not be its own label. Another run
            // of underscores is no label either, because it has no other characters.
            return label != word && Intersects(GetRows(label->CalculateRoughKernelRect()), rows) &&
                   countCharacters(*label, page).Others > 0;
        });
    };
    return static_cast<int>(std::ranges::count_if(CollectObjectsInRect(words, table), [&](const CWordFragment* word) {
        const auto [underscores, others] = countCharacters(*word, page);
        // "Name_____" qualifies by itself, whereas "_____" needs a word close at its left. Fewer
        // than five underscores are never a blank.
        return underscores >= 5 && (others > 0 || hasLabelBeside(word));
    }));
}

int countUnderlineExtensions(const CSRect& table, const CPageContent& content)
{
    constexpr CQuality minWordQuality(614);
    const auto toPixels = [&](int points) { return PointsToPixels(points, content.GetResolution()); };
    const int endLength = toPixels(4), maxHeightAbove = toPixels(2), maxGap = toPixels(8);
    const CUnderlineExpert expert(content);
    const auto isExtension = [&](CSeparatorVariant rule) {
        const CSRect& rect = rule.GetRect();
        // The place to write is cut by 4 points at each end, so that a word which just touches the
        // end of the rule doesn't make it a used one. It begins 2 points above the rule.
        const CSRect place(rect.left + endLength, rect.top - maxHeightAbove, rect.right - endLength, rect.bottom);
        const CSRect labelPlace = GetStripBeside(rect, S_Left, rect.left - maxGap);
        // The width is tested first because a rule of 8 points or less would leave no place
        // between its ends, and the search in it would be meaningless.
        return rect.Width() > 2 * endLength && !HasObjectsInRect(*content.WordFragments, place) &&
               std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, labelPlace), [&](const auto* word) {
                   // The label is passed as a list of one word, and the rule counts only if it
                   // would be the underline of that word, were it below it.
                   const Vtl::CPtr<const CWordFragment> words[] = {word};
                   const CSRect& label = word->GetRect();
                   return word->TextQuality >= minWordQuality &&
                          expert.IsUnderline(rule, CTextRectInfo(label, label.top, label.bottom, words));
               });
    };
    return static_cast<int>(std::ranges::count_if(
        CollectSeparatorVariantsInRect(content, table, /*isVertical*/ false, SK_Ruled), isExtension));
}

}

int BoxesInsideKeyValue(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    if (FindModelInstance(judged, DMK_KeyValueModel) == nullptr)
        return 0;
    const CPageContent& content = *context.PageObjects->GetContent();
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    int count = 0;
    for (const auto& table : CollectTablesLikeKeyValue(judged)) {
        // In a framed table boxes are to be expected, so they say nothing against it.
        if (isFramed(*table) || HasOtherThanText(blocks, table->GetRect()))
            continue;
        CSeparatorsBoxesBuilder builder(table->GetRegion(), content.GetResolution());
        builder.CollectSeparatorsInArea(content, SK_Black, TAreaFit::Overlapping);
        // Boxes are built from the separators collected just before. One missing side is allowed,
        // so a box open at one side counts as well.
        count += builder.BuildBoxes({.ShouldAllowMissingSide = true}).Size();
    }
    // With source text a single box is still tolerated, without it one already counts. Three boxes
    // give the full vote in both cases.
    return ToVote(CalculateAscendingQuality(count, context.IsSourceText() ? 1 : 0, 3));
}

int OutstandingExplicitSeparatorsFromKeyValue(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto pages = CollectInstancesOfClass<CKeyValuePageInstance>(judged);
    const int lineHeight = GetCommonLineHeight(judged, other);
    if (pages.empty() || lineHeight == -1)
        return 0;
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    int penalty = 0;
    for (const CKeyValuePageInstance* page : pages) {
        // Each table votes by itself and the votes are added, so two badly ruled tables cost more
        // than one.
        for (const CTableStructure* table : page->GetTableStructures())
            penalty += ToVote(!rateRules(table->GetRect(), blocks, lineHeight, *context.PageObjects->GetContent()));
    }
    return penalty;
}

int WhiteSeparatorsInKey(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    if (GetCommonLineHeight(judged, other) == -1)
        return 0;
    int count = 0;
    for (const CKeyValuePageInstance* page : CollectInstancesOfClass<CKeyValuePageInstance>(judged)) {
        const auto& gaps = *page->GetEnvironment()->GetContent()->WhiteSeparators[/*isVertical*/ true];
        for (const CTableStructure* table : page->GetTableStructures()) {
            // What is counted is gaps, not keys: a gap that splits three keys of a table counts
            // once. Tables with ruled borders are left out altogether.
            if (!table->GetGrid().HasRuledBorders())
                count += std::ranges::count_if(CollectObjectsInRect(gaps, table->GetRect()), [&](const auto* gap) {
                    return std::ranges::any_of(GetKeysBoundary(*table).CellsBefore,
                        [&](const CTableCell* key) { return hasLinesOnBothSides(*key, gap->GetRect()); });
                });
        }
    }
    // Two gaps over all tables together are enough for the full vote.
    return ToVote(CalculateAscendingQuality(count, 0, 2));
}

int VertSeparatorsInKey(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const CFoundTables tables = CollectTablesLikeKeyValue(judged);
    if (tables.empty() || HasOtherThanText(other, tables))
        return 0;
    int count = 0;
    for (const auto& table : tables)
        count += countSeparatorsInKeys(*table, *context.PageObjects->GetContent());
    // A single rule gives no vote, three or more give the full one. The count runs over all tables
    // before it is rated.
    return ToVote(CalculateAscendingQuality(count, 1, 3));
}

int ExtensionsInKeyValueTable(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    if (FindModelInstance(judged, DMK_KeyValueModel) == nullptr)
        return 0;
    const CFoundBlocks blocks = other.GetFoundLayout()->GetBlocks();
    const Corvaine::IPageObjects& page = *context.PageObjects;
    int penalty = 0;
    for (const auto& table : CollectFoundBlocks<CFoundTableBlock>(judged)) {
        const CSRect& rect = table->GetRect();
        // Tables are tested one by one here, so a table of another shape in the same reading
        // doesn't excuse the rest, as it would with CollectTablesLikeKeyValue.
        if (IsLikeKeyValueTable(*table) && !HasOtherThanText(blocks, rect))
            penalty += ToVote(CalculateAscendingQuality(
                std::max(countUnderlineExtensions(rect, *page.GetContent()), countUnderscoreExtensions(rect, page)), 2,
                10));
    }
    return penalty;
}

}
