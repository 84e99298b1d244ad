/*
 * Scores a key-value page against a reading of another kind. KeyValue looks for a single column,
 * several columns, a margin text and a compound page in the judged reading, in this order, and the
 * first one found chooses the scoring. Each way starts from scoreTables, which sums points over
 * the page's tables in the rival's place; all but the last resort then subtract what favours that
 * rival. The sum isn't limited here and may be negative.
 */
#include "Comparison/KeyValue/KeyValuePenalties.h"
#include "Comparison/KeyValue/KeyValueTables.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/ListLikeTable.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

// The tables of the key-value page score by what another reading leaves unexplained in their place: boundaries between
// rows where it has no table of its own, and rules. What speaks for the other reading is taken off: columns of one
// width, rules beside margin notes, or lists that only look like tables.

namespace Velmora::KeyValuePenalties {

namespace {

const Vtl::rational drawnShare(2, 3);

bool isExplained(const CTableSplitPoint& rowBoundary, const Vtl::CArray<CSRect>& places)
{
    const CSRect& rect = rowBoundary.SplitPoint->GetRect();
    // The boundary must lie within the height of the place, but needs to share only some of its
    // columns.
    return std::ranges::any_of(places, [&](const CSRect& place) {
        return Intersects(GetColumns(rect), GetColumns(place)) && Contains(GetRows(place), GetRows(rect));
    });
}

// Along most of its length.
bool isDrawn(const CTableSplitPoint* boundary, CSplitPointTypes types)
{
    // A grid may lack a border; that counts as not drawn.
    if (boundary == nullptr)
        return false;
    const CSInterval extent = boundary->SplitPoint->GetExtentAlong();
    return boundary->SplitPoint->CoversInterval(extent.start, extent.end, drawnShare, types);
}

int scoreRows(const CTableStructure& table, const Vtl::CArray<CSRect>& places, bool isHieroglyphic)
{
    // With a text height of 10, gaps up to 16 are usual, or up to 20 in hieroglyphic text.
    const int height = table.GetTextHeight(), maxUsualGap = isHieroglyphic ? 2 * height : 3 * height / 2 + 1;
    const auto& boundaries = table.GetGrid().GetHorizontal();
    const auto isFilled = [](const CTableCell* cell) { return !cell->GetOccupiedRect().IsEmpty(); };
    int score = 0, unexplainedCount = 0, highGapsCount = 0;
    for (const CTableSplitPoint* boundary : boundaries) {
        // Explained boundaries add no points, yet remain in the total that the high gaps are
        // compared with below.
        if (isExplained(*boundary, places))
            continue;
        ++unexplainedCount;
        if (boundary->SplitPoint->CoversInterval(table.GetRect().left, table.GetRect().right, drawnShare, SPT_Explicit))
            score += 3;
        // The gap is judged only if all cells on both sides are filled, as an empty cell would
        // make the white space higher than the distance between rows.
        if (std::ranges::all_of(boundary->CellsBefore, isFilled) &&
            std::ranges::all_of(boundary->CellsAfter, isFilled)) {
            const int gap = boundary->SplitPoint->GetRect().Height();
            highGapsCount += gap > maxUsualGap;
            // With a text height of 10, a gap of 18 gives 1 point and one of 21 gives 2. In
            // hieroglyphic text both limits are 20, so it is 0 or 2.
            score += (gap > maxUsualGap) + (gap > 2 * height);
        }
    }
    // A bonus if every boundary has a high gap: 4 boundaries give 2 more points. A single
    // explained boundary rules it out. A table of one row has no boundaries and passes the test,
    // but gets (0 + 1) / 2 = 0.
    if (highGapsCount == boundaries.Size())
        score += (highGapsCount + 1) / 2;

    const auto *top = table.GetGrid().GetBorder(S_Top), *bottom = table.GetGrid().GetBorder(S_Bottom);
    // One drawn border alone gives nothing. The test also makes sure that neither pointer is null
    // in the next line.
    if (isDrawn(top, SPT_Explicit) && isDrawn(bottom, SPT_Explicit))
        score += 2 * !isExplained(*top, places) + 2 * !isExplained(*bottom, places);
    // The mere number of unexplained boundaries counts little: 1 gives 0, 2 give 1, 5 give 2, and
    // 14 reach the limit of 5.
    return score + std::min((unexplainedCount + 1) / 3 + unexplainedCount / 16, 5);
}

// Up to 3; each pair that doesn't begin at one height takes up to 3 off.
int scoreStartsOfRows(const CTableStructure& table)
{
    int score = 0;
    for (const CTableCell* key : GetKeysBoundary(table).CellsBefore) {
        const CTableCell& value = key->GetSingleNeighbour(S_Right);
        if (!key->IsEmpty() && !value.IsEmpty())
            score += InterpolateByQuality(
                -3, 1, RateValueStart(key->GetContentsRect(), value.GetContentsRect(), table.GetTextHeight()));
    }
    // Only the top is limited. Five aligned pairs give 3, while two aligned ones and a bad one
    // give 2 - 3 = -1.
    return std::min(score, 3);
}

int scoreVerticalRules(const CTableGridStructure& grid)
{
    // From 0 to 4: the rule between the first two columns counts as much as both outer ones
    // together. The grid must have at least one inner vertical boundary.
    return isDrawn(grid.GetBorder(S_Left), SPT_BlackSeparator) + isDrawn(grid.GetBorder(S_Right), SPT_BlackSeparator) +
           2 * isDrawn(grid.GetVertical()[0], SPT_BlackSeparator);
}

// What counts besides the rows, against some models.
struct CAspects {
    // All are off by default, so each caller names just those that tell something against its
    // rival.
    bool StartsOfRows = false, VerticalRules = false, Headers = false;
};

// The tables in the place of the rival, whose blocks may be those of a part of it.
int scoreTables(const CKeyValuePageInstance& page, const CDocumentModelInstance& rival,
    const CDocumentModelInstance& rivalBlocks, CAspects aspects)
{
    // The region of the whole rival selects the tables, while the blocks only explain boundaries.
    // Against a margin text the blocks are those of its body, so its notes explain nothing.
    const CSRect rivalRect = GetRegionRect(*rival.GetRegion());
    const auto places = CollectPlacesOfRows(rivalBlocks.GetFoundLayout()->GetBlocks());
    const bool isHieroglyphic =
        Glossaro::IsHieroglyphicLanguageGroup(page.GetEnvironment()->GetLanguageInfo()->GetLanguageGroup());
    // The tables must earn more than one point to speak for the page: a single row without any
    // rules ends at -1.
    int score = -1;
    bool hasTables = false;
    for (const CTableStructure* table : page.GetTableStructures()) {
        if (!Intersects(table->GetRect(), rivalRect))
            continue;
        hasTables = true;
        score += scoreRows(*table, places, isHieroglyphic);
        if (aspects.StartsOfRows)
            score += scoreStartsOfRows(*table);
        if (aspects.VerticalRules)
            score += scoreVerticalRules(table->GetGrid());
        // A header may also count against the page: a table of the worst quality loses 8 points by
        // it, one of the best gains 12.
        if (aspects.Headers && table->GetHeaderExtents().TopRows > 0)
            score += InterpolateByQuality(-8, 12, table->GetQuality());
    }
    // Without a table in the rival's place the initial -1 must not count either.
    return hasTables ? score : 0;
}

// Lists

int countLinesInPlace(const CSRect& place, const CTextColumnDocumentModelObject& column)
{
    int count = 0;
    for (const auto* paragraph : CollectObjects<CParagraphDocumentModelObject>(column)) {
        // Paragraphs outside the place are passed over whole; in the others each line is tested,
        // since a paragraph may reach beyond the table.
        if (Intersects(paragraph->GetRect(), place))
            count += std::ranges::count_if(
                paragraph->GetLines(), [&](const auto& line) { return Intersects(line->GetRect(), place); });
    }
    return count;
}

bool hasTextInBothColumns(const CTableStructure& table)
{
    const CTableSplitPoint& boundary = GetKeysBoundary(table);
    const auto isFilled = [](const CTableCell* cell) { return !cell->IsEmpty(); };
    return std::ranges::any_of(boundary.CellsBefore, isFilled) && std::ranges::any_of(boundary.CellsAfter, isFilled);
}

// The column's lines in the place of tables that are rather lists.
int weighListLines(const CKeyValuePageInstance& page, const CTextColumnDocumentModelObject& column,
    const CDocumentModelContext& context, const Vtl::rational& lineWeight, bool onlyWithSingleLineKeys)
{
    int sum = 0;
    for (const auto* table : CollectObjects<CTableDocumentModelObject>(page.GetObjects())) {
        const CTableStructure& structure = *table->GetTable().Structure;
        // A single row can't be a list. The text in both columns is checked before the keys.
        if (structure.GetRowsCount() < 2 ||
            (onlyWithSingleLineKeys && !(hasTextInBothColumns(structure) && HasSingleLineKeys(structure))))
            continue;
        const int linesCount = countLinesInPlace(table->GetRect(), column);
        // The recognizer is asked only if the column has lines here. With a weight of 5/2, 6 lines
        // in a table like a list give 15.
        if (linesCount > 0 && IsListLikeTable(*table, context.Recognizer))
            sum += RoundRational(linesCount * lineWeight);
    }
    return sum;
}

// Columns

// How much of a column is free, from 0 to 8.
int getSparseness(const CTextColumnDocumentModelObject& column)
{
    // A column that is at least half full gives 0. One 900 high with 100 filled gives 900 / 201 =
    // 4. The 1 added keeps the divisor above 0 for an empty column.
    return std::min(column.GetRect().Height() / (2 * GetFilledHeight(column) + 1), 8);
}

// Columns of text are filled and of one width; keys and values are two columns that aren't.
int scoreColumns(const CMultyColumnDocumentModelInstance& instance)
{
    constexpr int otherCountScore = 16;
    const auto& columns = instance.GetColumns();
    // The caller subtracts this score, so three or more columns speak against the key-value page
    // and fewer than two speak for it.
    if (columns.Size() != 2)
        return columns.Size() > 2 ? otherCountScore : -otherCountScore;
    if (instance.GetMeanLineHeight() <= 0)
        return 0;
    const int first = columns[0]->GetRect().Width(), second = columns[1]->GetRect().Width();
    // Two columns of 300 give 10 points, 400 beside 200 gives 0, as the difference is a third of
    // the sum. Sparse columns then take off up to 8 each, so the score lies between -16 and 10.
    return InterpolateByQuality(
               0, 10, CalculateDescendingQuality({std::abs(first - second), first + second}, 0, {1, 3})) -
           getSparseness(*columns[0]) - getSparseness(*columns[1]);
}

// Margins

// The rules that run all along the gap between a text and its notes, by their thickness.
int scoreRulesInGap(const CSRect& gap, const CPageContent& content)
{
    if (gap.Height() < 5)
        return 0;
    // A rule may end this much short of either end of the gap and still count as running all along
    // it.
    const int maxMissing = PointsToPixels(2, content.GetResolution()) + 1;
    // The 1 added keeps the divisor below above 0. With a unit of 5 pixels, a rule 12 thick gives
    // 2 points and one 4 thick gives none.
    const int unit = PointsToPixels(1, content.GetResolution()) + 1;
    const int middle = GetCenterY(gap);
    int score = 0;
    // A rule that runs all along the gap must cross its middle, so a narrow strip there is enough
    // to find all candidates.
    for (const CBlackSeparator* rule : CollectObjectsInRect(
             *content.BlackSeparators[/*isVertical*/ true], {gap.left, middle - 1, gap.right, middle + 1})) {
        const CSRect& rect = rule->GetRect();
        // The rule must stay within the gap's columns, and no horizontal rule may touch it, as
        // then it could belong to a box or a table.
        if (Contains(GetColumns(gap), GetColumns(rect)) && rect.top - maxMissing <= gap.top &&
            gap.bottom <= rect.bottom + maxMissing &&
            !HasObjectsInRect(*content.BlackSeparators[/*isVertical*/ false], rect))
            score += FloorRational(rule->EstimateThickness() / unit);
    }
    return score;
}

int scoreRulesBesideMargins(const CMarginTextDocumentModelInstance& instance, const CPageContent& content)
{
    const CSRect body = GetRegionRect(*instance.GetMainInstance().GetCoveredRegion());
    int score = 0;
    if (const auto* left = instance.GetLeftMargin()) {
        // The gap is as high as the notes and the body together, so a rule beside only the lower
        // part of the body isn't counted.
        const CSRect both = left->GetRect() | body;
        score += scoreRulesInGap({left->GetRect().right, both.top, body.left, both.bottom}, content);
    }
    if (const auto* right = instance.GetRightMargin()) {
        const CSRect both = right->GetRect() | body;
        score += scoreRulesInGap({body.right, both.top, right->GetRect().left, both.bottom}, content);
    }
    return score;
}

// Rivals

int scoreAgainstColumn(const CKeyValuePageInstance& page, const CSingleColumnDocumentModelInstance& rival,
    const CDocumentModelContext& context)
{
    // Each line in a table like a list takes two and a half points off, but only where both
    // columns have text and the keys are single lines.
    return scoreTables(page, rival, rival, {.VerticalRules = true}) -
           weighListLines(page, rival.GetTextColumn(), context, {5, 2}, /*onlyWithSingleLineKeys*/ true);
}

int scoreAgainstColumns(const CKeyValuePageInstance& page, const CMultyColumnDocumentModelInstance& rival)
{
    const bool hasRows = std::ranges::any_of(
        page.GetTableStructures(), [](const CTableStructure* table) { return table->GetRowsCount() > 1; });
    // A page whose tables all have one row looks much like columns of text and loses 5 more
    // points.
    return scoreTables(page, rival, rival, {}) - scoreColumns(rival) - (hasRows ? 0 : 5);
}

int weighListLinesInAreas(
    const CKeyValuePageInstance& page, const CDocumentModelInstance& compoundPage, const CDocumentModelContext& context)
{
    int sum = 0;
    for (const CDocumentModelInstance* area : GetParts(compoundPage)) {
        // Only areas with a single column are weighed, at 3 points a line; others add nothing.
        if (const auto* column = dynamic_cast<const CSingleColumnDocumentModelInstance*>(area))
            sum += weighListLines(page, column->GetTextColumn(), context, 3, /*onlyWithSingleLineKeys*/ false);
    }
    return sum;
}

int scoreAgainstMarginText(const CKeyValuePageInstance& page, const CMarginTextDocumentModelInstance& rival,
    const CDocumentModelContext& context)
{
    const CDocumentModelInstance& body = rival.GetMainInstance();
    const int score = scoreTables(page, rival, body, {.StartsOfRows = true, .VerticalRules = true, .Headers = true}) -
                      scoreRulesBesideMargins(rival, *context.PageObjects->GetContent());
    // Only a compound body has areas to search for lists; for any other the score stands as it is.
    return body.GetKind() == DMK_CompoundPageModel ? score - weighListLinesInAreas(page, body, context) : score;
}

}

int KeyValue(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CKeyValuePageInstance>(other);
    // The vote is for a key-value page against something else, so it is 0 if both readings have
    // one, or if just one of them is of the kind DMK_LegalPreprintedModel.
    if (page == nullptr || FindModelInstance(judged, DMK_KeyValueModel) != nullptr ||
        (judged.GetKind() == DMK_LegalPreprintedModel) != (other.GetKind() == DMK_LegalPreprintedModel))
        return 0;
    if (const auto* rival = FindModelInstance<CSingleColumnDocumentModelInstance>(judged))
        return scoreAgainstColumn(*page, *rival, context);
    if (const auto* rival = FindModelInstance<CMultyColumnDocumentModelInstance>(judged))
        return scoreAgainstColumns(*page, *rival);
    if (const auto* rival = FindModelInstance<CMarginTextDocumentModelInstance>(judged))
        return scoreAgainstMarginText(*page, *rival, context);
    // A compound page is its own source of blocks, so the contents of all its areas may explain
    // boundaries.
    if (const auto* rival = FindModelInstance(judged, DMK_CompoundPageModel))
        return scoreTables(*page, *rival, *rival, {.VerticalRules = true, .Headers = true}) -
               weighListLinesInAreas(*page, *rival, context);
    // For any other kind nothing is known that would speak for it, so nothing is subtracted.
    return scoreTables(*page, judged, judged, {.VerticalRules = true});
}

}
