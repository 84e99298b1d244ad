/*
 * Compares two readings by what each does to the tables of the other. For every table found, a
 * scoreCut chosen by the class of the other reading tells whether its layout tears the table
 * apart, and the scale of lost grids adds what is missing from its blocks. Running titles and
 * compound pages are taken apart first, so that the scoreCut functions meet the plain readings
 * inside them. The final result is the difference of both directions.
 */
#include "Comparison/Tables/BrokenTablesComparator.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "BusinessPages/KeyValue/KeyValuePageInstance.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Comparison/Tables/CutsByAreas.h"
#include "Comparison/Tables/CutsByColumns.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Each scoreCut tells what speaks for a table against one kind of reading.

int scoreCut(const CFoundTableBlock& table, const CMultyColumnDocumentModelInstance& reading,
    const CDocumentModelContext& context)
{
    // A table that sticks out of the region isn't judged by its columns at all.
    return reading.GetRegion()->ContainsRect(table.GetRect()) ? RateCutByColumns(table, reading, context) : 0;
}

// The text of a letter that lies well inside a table is a part of it.
CQuality rateReachBeyond(const CSRect& text, const CSRect& table, int textHeight)
{
    const auto rate = [&](TSide side) {
        // Positive if the text ends inside the table, negative if it goes beyond. With a text
        // height of 20, an inset up to 10 still counts as reaching the border, and one of 60 or
        // more doesn't.
        const int inset =
            (GetSideCoordinate(text, side) - GetSideCoordinate(table, side)) * (IsStartSide(side) ? 1 : -1);
        return CalculateDescendingQuality(inset, textHeight / 2, 3 * textHeight);
    };
    // As a product, it is high only if the text reaches the border on all four sides. One side
    // well inside is enough to bring it down.
    return (rate(S_Left) * rate(S_Right)) * (rate(S_Top) * rate(S_Bottom));
}

// Adds up to 16 for each text column and up to 6 for each paragraph that shares something with the
// table, the more the deeper it lies inside. Text that reaches past the table on all sides adds
// nothing, as it may just as well be the table that is wrong.
int scoreCut(const CFoundTableBlock& table, const CBusinessLetterDocumentModelInstance& reading,
    const CDocumentModelContext& context)
{
    constexpr int columnScore = 16, paragraphScore = 6, maxColumnsOfList = 3;
    const CSRect& rect = table.GetRect();
    const int usualHeight = PointsToPixels(10, context.PageObjects->GetContent()->GetResolution());
    int score = 0;
    for (const CTextColumnDocumentModelObject* column : reading.GetTextColumns()) {
        // The height sets the scale of the insets, so a column without lines needs a substitute
        // for -1.
        const int height = column->GetMeanLineHeight() == -1 ? usualHeight : column->GetMeanLineHeight();
        if (Intersects(column->GetRect(), rect))
            score += InterpolateByQuality(0, columnScore, !rateReachBeyond(column->GetRect(), rect, height));
    }
    for (const CParagraphDocumentModelObject* paragraph : reading.GetParagraphs()) {
        const int height = paragraph->GetLineHeight() == -1 ? usualHeight : paragraph->GetLineHeight();
        // In a table of up to three columns, a paragraph wider than three line heights may be the
        // running text of a list, which a letter can hold as well. With a height of 20, that is
        // any paragraph wider than 60.
        const bool isTextOfList =
            table.GetGrid().GetColumnsCount() <= maxColumnsOfList && paragraph->GetRect().Width() > 3 * height;
        if (Intersects(paragraph->GetRect(), rect) && !isTextOfList)
            score += InterpolateByQuality(0, paragraphScore, !rateReachBeyond(paragraph->GetRect(), rect, height));
    }
    return score;
}

// By the first incut that shares something with the table.
int scoreCut(const CFoundTableBlock& table, const CSingleColumnDocumentModelInstance& reading,
    const CDocumentModelContext& /*context*/)
{
    constexpr int incutInTableScore = 68, overlapScore = 9;
    const CSRect& rect = table.GetRect();
    const auto incut = std::ranges::find_if(
        reading.GetIncuts(), [&](const CAnalyzedIncut& incut) { return Intersects(incut.Incut.Rect, rect); });
    // An incut around the whole table leaves it in one piece.
    if (incut == reading.GetIncuts().end() || Contains(incut->Incut.Rect, rect))
        return 0;
    const Image::IRegion& column = *reading.GetTextColumn().GetRegion();
    // The table has to lie partly in the main column and partly outside it. Only then does the
    // border between column and incut run through it.
    if (column.ContainsRect(rect) || !column.IntersectsRect(rect))
        return 0;
    // An incut wholly inside the table looks like one of its cells, hence the much higher score.
    return Contains(rect, incut->Incut.Rect) ? incutInTableScore : overlapScore;
}

// A table of keys and values over as many rows, though there are more than two columns.
int scoreCut(
    const CFoundTableBlock& table, const CKeyValuePageInstance& reading, const CDocumentModelContext& /*context*/)
{
    const CSRect& rect = table.GetRect();
    const int boundaries = table.GetGrid().Vertical.Size();
    // Fewer than two inner boundaries mean two columns at most, which keys and values explain as
    // well.
    if (boundaries < 2)
        return 0;
    int score = 0;
    for (const CTableStructure* keyValueTable : reading.GetTableStructures()) {
        // The score is the shared part of the height times 3 * boundaries - 4. With four
        // boundaries, a key-value table beside half of the rows gives 8 / 2 = 4. It must also span
        // more than 7/8 of the width, over 700 of 800 pixels.
        if (GetHorzOverlap(keyValueTable->GetRect(), rect) > rect.Width() * 7 / 8)
            score += static_cast<int>(
                Vtl::RoundDiv(GetVertOverlap(keyValueTable->GetRect(), rect) * (3 * boundaries - 4), rect.Height()));
    }
    return score;
}

int scoreCut(const CFoundTableBlock& table, const CMarginTextDocumentModelInstance& reading,
    const CDocumentModelContext& /*context*/)
{
    constexpr int maxScore = 72;
    if (!reading.GetRegion()->ContainsRect(table.GetRect()))
        return 0;
    int score = 0;
    for (const CTextColumnDocumentModelObject* margin : {reading.GetLeftMargin(), reading.GetRightMargin()}) {
        // The limit holds for each margin by itself and is reached at 36 cells. A table that
        // touches both margins can get twice as much.
        if (margin != nullptr && Intersects(margin->GetRect(), table.GetRect()))
            score += std::min(2 * table.GetCells().Size(), maxScore);
    }
    return score;
}

// Pictures that reach into the table without covering it.
int scoreCut(const CFoundTableBlock& table, const CComplexPicturesDocumentModelInstance& reading,
    const CDocumentModelContext& /*context*/)
{
    constexpr int pictureScore = 15, maxGridScore = 62, pictureQualityScore = 30;
    const CSRect& rect = table.GetRect();
    const CFoundTableGrid& grid = table.GetGrid();
    // Drawn boundaries count four times as much as white ones, since a picture seldom shows a
    // regular set of rules.
    int gridScore = 0;
    for (const bool isVertical : {false, true}) {
        for (const CSplitPoint* boundary : grid.GetSplitPoints(isVertical))
            gridScore += boundary->IsExplicit() ? 4 : 1;
    }
    int score = 0;
    for (const CPictureDocumentModelObject* picture : reading.GetPictures()) {
        const CPictureRegion& place = picture->GetRegion();
        // This can fall below 0: a grid worth 3 against a picture of the best quality gives 15 + 3
        // - 30 = -12.
        if (place.Region->IntersectsRect(rect) && !place.Region->ContainsRect(rect))
            score += pictureScore + std::min(gridScore, maxGridScore) -
                     InterpolateByQuality(0, pictureQualityScore, picture->GetQuality());
    }
    return score;
}

// For all tables, if the other one is, or wraps, a reading of the class.
template<class TInstance>
std::optional<int> scoreCutsBy(
    const CFoundTables& tables, const CDocumentModelInstance& other, const CDocumentModelContext& context)
{
    const auto* reading = FindModelInstance<TInstance>(other);
    // Not the same as a score of 0, which would end the search in scoreCutsByFirstOf.
    if (reading == nullptr)
        return std::nullopt;
    int score = 0;
    for (const CFoundTableBlock* table : tables)
        score += scoreCut(*table, *reading, context);
    return score;
}

// Tries the classes in the order given and stops at the first one that the reading is or wraps,
// even if its score is 0. The order of the arguments therefore matters for readings that match
// several classes.
template<class... TInstances>
int scoreCutsByFirstOf(
    const CFoundTables& tables, const CDocumentModelInstance& other, const CDocumentModelContext& context)
{
    std::optional<int> score;
    ((score = scoreCutsBy<TInstances>(tables, other, context)) || ...);
    return score.value_or(0);
}

}

int CDocumentModelInstancesComparatorByBrokenTables::Compare(const CDocumentModelInstancesPair& pair) const
{
    // Swapping the pair only turns the sign, so neither place in it is favoured.
    return scoreTables(pair.First, pair.Second) - scoreTables(pair.Second, pair.First);
}

int CDocumentModelInstancesComparatorByBrokenTables::scoreTables(
    const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const
{
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();
    const CFoundTables tables = CollectFoundBlocks<CFoundTableBlock>(blocks);
    if (tables.empty())
        return 0;
    // The tables of a key-value reading aren't held against the division of the other one, only
    // their loss counts.
    const bool isKeyValue = FindModelInstance(instance, DMK_KeyValueModel) != nullptr;
    const int cutsScore = isKeyValue ? 0 : scoreCuts(tables, other);
    const int lossScore = lostGrids.Weigh(blocks, other.GetFoundLayout()->GetBlocks());
    // A score below 0 says that the division is right, so the loss of such tables weighs less: -20
    // for the cuts and 40 for the loss give -20 + 30 = 10.
    return cutsScore + (cutsScore < 0 ? 3 * lossScore / 4 : lossScore);
}

int CDocumentModelInstancesComparatorByBrokenTables::scoreCuts(
    const CFoundTables& tables, const CDocumentModelInstance& other) const
{
    // The titles are rated on their own, then the reading they are wrapped around is judged in the
    // same way, down to a plain one.
    if (const auto* titled = FindModelInstance<CRunningTitlesDocumentModelInstance>(other))
        return RateCutsByRunningTitles(tables, *titled) + scoreCuts(tables, *titled->GetWrappedInstance());
    if (const auto* compoundPage = FindModelInstance<CCompoundPageDocumentModelInstance>(other)) {
        int score = 0;
        for (const CFoundTableBlock* table : tables)
            score += RateCutByAreas(*table, *compoundPage, *params.PageObjects);
        // Each area gets all tables, including those that lie elsewhere. A scoreCut therefore has
        // to check for itself that the table concerns its reading.
        for (const CDocumentModelInstance* area : compoundPage->GetAreaInstances())
            score += scoreCuts(tables, *area);
        return score;
    }
    return scoreCutsByFirstOf<CSingleColumnDocumentModelInstance, CKeyValuePageInstance,
        CMultyColumnDocumentModelInstance, CBusinessLetterDocumentModelInstance, CMarginTextDocumentModelInstance,
        CComplexPicturesDocumentModelInstance>(tables, other, params);
}

}
