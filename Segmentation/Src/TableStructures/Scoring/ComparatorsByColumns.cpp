/*
 * Scores two structures of one table by where their columns end; a positive result favours the
 * first, a negative one the second. Compare picks the measurement by aspect. For the votes, a
 * CColumnsJudge per structure weighs the boundaries found inside the pair's strips. The other
 * measurements are one-sided: they run once in each direction, and the second result is subtracted
 * from the first. Evidence comes from text gaps, cut lines, drawn separators and, for currency
 * symbols, character recognition.
 */
#include "TableStructures/Scoring/ComparatorsByColumns.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Language/LettersSets.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "TableStructures/Scoring/ComparatorsByShape.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Weighs what speaks for and against the column boundaries of a structure.
class CColumnsJudge {
public:
    CColumnsJudge(const CTableStructure& structure, bool isHieroglyphic)
        : structure(structure), isHieroglyphic(isHieroglyphic)
    {
    }

    // What speaks for a column boundary, less what speaks against it.
    int Judge(const CTableSplitPoint& boundary) const
    {
        // Keeps one long boundary from outweighing the others: 14 votes less 1 crossing cell is
        // 13, which counts as 10.
        return std::clamp(countVotes(boundary) - countCrossings(boundary), -10, 10);
    }

private:
    int countVotes(const CTableSplitPoint& boundary) const;
    int countCrossings(const CTableSplitPoint& boundary) const;
    bool hasHeaderCell(const CTableCells& cells, CSInterval column) const;

    // Held by reference, so the structure must outlive the judge.
    const CTableStructure& structure;
    const bool isHieroglyphic;
};

// Whether a picture fills some of the cell's rows.
bool meetsPictureRows(const CTableCell& cell, const CTableStructure& structure)
{
    // Compares rows and nothing else, so a stripe counts even where it comes from a picture in
    // another column.
    return std::ranges::any_of(structure.GetPictureStripes().Rows,
        [&](CSInterval stripe) { return Intersects(stripe, GetRows(cell.GetRect())); });
}

// Unites the rectangles of the lines of sufficient quality. The result stays empty if there are
// none, which countVotes takes as a lack of evidence.
CSRect getGoodTextRect(const CTableCell& cell)
{
    CSRect bounds;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (line->GetTextQuality() >= 513)
            bounds |= line->GetRect();
    }
    return bounds;
}

// Looks at pairs of cells that face each other across the boundary. A pair votes if a line is
// drawn between them or if their texts stand far apart; a pair with close texts is counted
// separately and may still be added at the end.
int CColumnsJudge::countVotes(const CTableSplitPoint& boundary) const
{
    int votes = 0, closePairs = 0;
    bool hasVoteOutsideBody = false;
    for (const CTableCell* left : boundary.CellsBefore) {
        // Both cells must have exactly one neighbour on the shared side, so a cell beside two
        // stacked ones does not take part. The counts are checked before GetSingleNeighbour is
        // used.
        if (left->GetNeighboursCount(S_Right) != 1 || left->GetSingleNeighbour(S_Right).GetNeighboursCount(S_Left) != 1)
            continue;
        const CTableCell& right = left->GetSingleNeighbour(S_Right);
        // A drawn side settles the vote before any text is looked at, so a pair with an empty cell
        // can vote as well.
        bool isVote = left->IsSideOnSplitPointOfTypes(S_Right, {SPT_BlackSeparator, SPT_Dash}, {3, 4});
        if (!isVote) {
            const CSRect leftText = getGoodTextRect(*left), rightText = getGoodTextRect(right);
            // Without readable text on both sides there is no gap to measure, and next to a lone
            // ideograph the gap proves nothing. Such a pair is neither a vote nor a close pair.
            if (leftText.IsEmpty() || rightText.IsEmpty() ||
                (isHieroglyphic && (IsSingleIdeograph(*left) || IsSingleIdeograph(right))))
                continue;
            const int textHeight = std::max(
                left->GetContentsProfile(false).MedianLineHeight, right.GetContentsProfile(false).MedianLineHeight);
            // The larger median height sets the scale: with heights 20 and 24 the gap must exceed
            // 48, and a gap of exactly 48 makes a close pair.
            isVote = GetHorzGap(leftText, rightText) > 2 * textHeight;
            closePairs += !isVote;
        }
        if (isVote) {
            ++votes;
            const CSRect& body = structure.GetBodyRect();
            // Both cells must reach out of the body; a cell that lies partly in it counts as
            // outside.
            hasVoteOutsideBody |= !Contains(body, left->GetRect()) && !Contains(body, right.GetRect());
        }
    }
    // Close pairs become votes if no cell crosses the boundary, a vote came from outside the body
    // and there are more than 10 of them. One such vote with 11 close pairs gives 12; with 10
    // close pairs it stays 1.
    return boundary.CrossingCells.empty() && hasVoteOutsideBody && closePairs > 10 ? votes + closePairs : votes;
}

int CColumnsJudge::countCrossings(const CTableSplitPoint& boundary) const
{
    // Crossings between the left header columns cost nothing under this model. With LeftColumns at
    // 3, boundaries 0 and 1 are exempt, while boundary 2, where the header columns end, is still
    // charged.
    if (structure.GetHeaderModel() == THM_Vendrix && structure.GetHeaderExtents().LeftColumns > boundary.Index + 1)
        return 0;
    const auto& columns = structure.GetGrid().GetVertical();
    // The outer edges of the two columns that meet at this boundary. The first and the last
    // boundary have no neighbour on one side, so the table's own edge stands in.
    const int previous = boundary.Index == 0 ? structure.GetRect().left : columns[boundary.Index - 1]->GetPosition();
    const int next =
        boundary.Index + 1 == columns.Size() ? structure.GetRect().right : columns[boundary.Index + 1]->GetPosition();
    const int own = boundary.GetPosition();
    const bool isBetweenHeaderCells =
        hasHeaderCell(boundary.CellsBefore, {previous, own}) && hasHeaderCell(boundary.CellsAfter, {own, next});
    // If both columns have a header cell of their own, the crossing cells are forgiven; otherwise
    // each of them takes away one vote.
    return isBetweenHeaderCells ? 0 : boundary.CrossingCells.Size();
}

// Whether there is text above the body in a cell that is as wide as the column.
bool CColumnsJudge::hasHeaderCell(const CTableCells& cells, CSInterval column) const
{
    const int bodyTop = structure.GetBodyRect().top;
    // Stops at the first cell that reaches below the top of the body, so it relies on the cells
    // being ordered from top to bottom. A cell that ends exactly at the body's top still belongs
    // to the header.
    const auto pastHeader =
        std::ranges::find_if(cells, [&](const CTableCell* cell) { return cell->GetRect().bottom > bodyTop; });
    return std::any_of(cells.begin(), pastHeader, [&](const CTableCell* cell) {
        // The columns must match exactly: a header cell that spans several columns does not vouch
        // for one of them.
        return !cell->GetContentsRect().IsEmpty() && !meetsPictureRows(*cell, structure) &&
               GetColumns(cell->GetRect()) == column;
    });
}

// How surely the texts on both sides of a boundary through the cell belong together: they do without a gap. Undefined:
// one side is empty.
CQuality calculateDivisionQuality(
    const CTableCell& cell, const CTableSplitPoint& boundary, const CTableStructure& owner, int lineHeight)
{
    // Each line goes whole to the side where its centre lies, even if the boundary cuts it. The
    // two sides can then overlap, and the negative gap is raised to 0 below.
    CSRect left, right;
    for (const CLineFragment* line : cell.GetLineFragments())
        (GetCenterX(line->GetRect()) < boundary.GetPosition() ? left : right) |= line->GetRect();
    if (left.IsEmpty() || right.IsEmpty())
        return CQuality::UndefinedQuality;

    const CSInterval body = GetRows(owner.GetBodyRect());
    const auto crossingCount = std::ranges::count_if(boundary.CrossingCells,
        [&](const CTableCell* crossing) { return Contains(body, GetRows(crossing->GetRect())); });
    // Counts the boundaries strictly inside the body and adds one, so the divisor below is at
    // least 1.
    const auto rowsCount = 1 + std::ranges::count_if(owner.GetGrid().GetHorizontal(), [&](const auto& row) {
        return body.start < row->GetPosition() && row->GetPosition() < body.end;
    });
    // The larger the share of body rows the boundary crosses, the wider a gap may be and still
    // count as belonging together. With a line height of 20, 5 crossing cells and 10 rows the
    // limit is 20 * 5 * 2 / 10 = 20.
    const long long limit = lineHeight * crossingCount * 2 / rowsCount;
    return CalculateDescendingQuality(std::max(right.left - left.right, 0), 0, limit);
}

// How surely a boundary through the cell cuts a line. Undefined: it cuts none.
CQuality calculateCutQuality(const CTableCell& cell, const CTableSplitPoint& boundary)
{
    CQuality quality;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        // The left edge is included and the right one is not: a line from 100 to 200 is cut at 100
        // and at 199, but not at 200. Among several cut lines the best readable one decides.
        if (line->GetRect().left <= boundary.GetPosition() && boundary.GetPosition() < line->GetRect().right)
            quality = std::max(quality, line->GetTextQuality());
    }
    return quality;
}

// Whether all boundaries in the body are drawn from end to end.
bool hasRuledBody(const CTableStructure& structure)
{
    const CSRect& body = structure.GetBodyRect();
    const CTableGridStructure& grid = structure.GetGrid();
    // Rows above the body are ignored, but a boundary at its very top is checked. Nine tenths of
    // the width is enough, so 900 drawn pixels do for a body 1000 wide.
    return std::ranges::all_of(grid.GetHorizontal(), [&](const CTableSplitPoint* row) {
        return row->GetPosition() < body.top ||
               (row->CrossingCells.empty() &&
                   CalculateSplitPointLength(*row->SplitPoint, SPT_Explicit) >= body.Width() * 9 / 10);
    }) && std::ranges::all_of(grid.GetVertical(), [&](const CTableSplitPoint* column) {
        // Columns are measured within the body's rows alone, and a crossing cell matters only if
        // it lies wholly in the body; a spanning header does no harm.
        return std::ranges::none_of(
                   column->CrossingCells, [&](const CTableCell* cell) { return Contains(body, cell->GetRect()); }) &&
               CalculateSplitPointLengthInRange(*column->SplitPoint, SPT_Explicit, GetRows(body)) >=
                   body.Height() * 9 / 10;
    });
}

// What speaks against white boundaries that only the second structure draws into the first one's ruled body.
int measureWhiteSplits(const CTableStructuresPair& pair)
{
    // Also the divisor of the ratio below, hence the early return for a single column.
    const int boundariesCount = pair.GetFirst().GetColumnsCount() - 1;
    if (boundariesCount == 0 || !hasRuledBody(pair.GetFirst()))
        return 0;
    int whiteCount = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ true)) {
        // The second structure must do nothing but add boundaries. One inner boundary of the
        // first, or one added boundary that is not purely white, voids the whole measurement.
        if (!strip.First.Inner.empty())
            return 0;
        for (const CTableSplitPoint* boundary : strip.Second.Inner) {
            if (boundary->SplitPoint->GetTypeMask() != CSplitPointTypes(SPT_WhiteGap))
                return 0;
            ++whiteCount;
        }
    }
    // Few white boundaries among many drawn ones weigh most. One among 20 gives 1/20, the middle
    // of the ramp; one among 10 gives 1/10, its end.
    return whiteCount == 0 ? 0
                           : ToVote(CalculateDescendingQuality(
                                 Vtl::rational(whiteCount, boundariesCount), Vtl::rational(0), Vtl::rational(1, 10)));
}

// The white between the contents on both sides of a boundary; empty if there is none.
CSInterval getWhiteGap(const CTableSplitPoint& boundary)
{
    const auto getContents = [](const CTableCell& cell) { return cell.GetOccupiedRect() | cell.GetContentsRect(); };
    std::optional<int> start, end;
    // The contents that reach furthest towards the boundary decide, but no further than the cell's
    // own edge. Cells without contents are skipped. Right edges at 110 and 130 facing left edges
    // at 180 and 160 leave the gap from 130 to 160.
    for (const CTableCell* cell : boundary.CellsBefore) {
        if (const CSRect contents = getContents(*cell);
            !cell->GetContentsRect().IsEmpty() && Intersects(cell->GetRect(), contents))
            start = std::max<int>(start.value_or(INT16_MIN), std::min(cell->GetRect().right, contents.right));
    }
    for (const CTableCell* cell : boundary.CellsAfter) {
        if (const CSRect contents = getContents(*cell);
            !cell->GetContentsRect().IsEmpty() && Intersects(cell->GetRect(), contents))
            end = std::min<int>(end.value_or(INT16_MAX), std::max(cell->GetRect().left, contents.left));
    }
    return start && end && *start < *end ? CSInterval(*start, *end) : CSInterval();
}

// How much a structure deserves for wide gaps between its columns where the other has no boundary.
int rateWideGaps(const CTableStructure& structure, const CTableStructure& other)
{
    const int textHeight = structure.GetTextHeight();
    if (textHeight == -1)
        return 0;
    int points = 0;
    for (const CTableSplitPoint* boundary : structure.GetGrid().GetVertical()) {
        // A boundary that a cell crosses has no continuous gap and earns nothing.
        const CSInterval gap = boundary->CrossingCells.empty() ? getWhiteGap(*boundary) : CSInterval();
        if (gap.IsEmpty())
            continue;
        // Half a text height of slack on both sides lets a slightly shifted boundary of the other
        // structure pass as the same one.
        const CSInterval widened(gap.start - textHeight / 2, gap.end + textHeight / 2);
        const bool isFound = std::ranges::any_of(other.GetGrid().GetVertical(),
            [&](const auto& record) { return Intersects(record->SplitPoint->GetExtentAcross(), widened); });
        if (!isFound) {
            // With a text height of 20, a gap of 120 earns nothing and one of 240 or more earns
            // the full 14 points.
            points +=
                InterpolateByQuality(0, 14, CalculateAscendingQuality(gap.Length(), 6 * textHeight, 12 * textHeight));
        }
    }
    return points;
}

// How surely the cell holds nothing but a currency symbol.
CQuality calculateCurrencyQuality(const CTableCell& cell, const CTableStructuresComparatorCommonParams& table)
{
    // The recognizer is given source coordinates, so the rectangle is converted first, then
    // widened by the recognizer's margin and clipped to the page.
    Vtl::CRect rect = cell.GetContentsRect();
    table.Page->ConvertToSource(rect);
    const int margin = table.Recognizer->GetRectMargin();
    rect.InflateRect(margin, margin);
    rect = rect & table.Page->GetSourceRect();
    if (rect.IsEmpty())
        return CQuality::WorstQuality;
    Vtl::CArray<Corvaine::CCharacterVariant> variants;
    table.Recognizer->RecognizeCharacter(variants, /*isInverted*/ false, false, rect);
    // Takes the first variant that consists of currency symbols, even if other variants precede
    // it. Its confidence counts from 40 upwards and fully from 55.
    const auto symbol = std::ranges::find_if(variants, [](const Corvaine::CCharacterVariant& variant) {
        return std::ranges::any_of(variant.Strings, [](const Vtl::CUnicodeString& text) {
            return !text.empty() && Glossaro::LettersSets::CurrencySymbols.HasAll(text);
        });
    });
    return symbol == variants.end() ? CQuality::WorstQuality : CalculateAscendingQuality(symbol->Confidence, 40, 55);
}

}

int CTableStructuresComparatorByVertSplits::Compare(const CTableStructuresPair& pair) const
{
    switch (aspect) {
    case TVertSplitsAspect::Votes:
        return compareByVotes(pair);
    case TVertSplitsAspect::TextDivision:
        // Gaps are compared only between structures with the same rows. Past this check both text
        // aspects share one measurement, which looks at the aspect again to choose the kind of
        // damage.
        if (!pair.HaveSameSplitPoints(/*isVertical*/ false))
            return 0;
        [[fallthrough]];
    case TVertSplitsAspect::TextCut:
        return measureTextDivision(pair) - measureTextDivision(pair.GetSwapped());
    case TVertSplitsAspect::SeparatedCurrencySymbol:
        // The null check must come before IsAvailable.
        if (!params.Table.IsSingleTableMode || params.Table.Recognizer == nullptr ||
            !params.Table.Recognizer->IsAvailable())
            return 0;
        return measureSeparatedCurrencySymbols(pair) - measureSeparatedCurrencySymbols(pair.GetSwapped());
    case TVertSplitsAspect::WhiteSplitsInsideExplicitRegularBody:
        return measureWhiteSplits(pair) - measureWhiteSplits(pair.GetSwapped());
    case TVertSplitsAspect::WideVertSplitLoss:
        return rateWideGaps(pair.GetFirst(), pair.GetSecond()) - rateWideGaps(pair.GetSecond(), pair.GetFirst());
    }
    Vtl::CheckInternal(false);
    return 0;
}

int CTableStructuresComparatorByVertSplits::compareByVotes(const CTableStructuresPair& pair) const
{
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(params.Table.GetLanguageGroup());
    const CColumnsJudge first(pair.GetFirst(), isHieroglyphic), second(pair.GetSecond(), isHieroglyphic);
    int vote = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ true)) {
        for (const CTableSplitPoint* boundary : strip.First.Inner)
            vote += first.Judge(*boundary);
        for (const CTableSplitPoint* boundary : strip.Second.Inner)
            vote -= second.Judge(*boundary);
    }
    // Four boundaries judged at the full 10 are enough to reach the limit.
    return std::clamp(vote, -40, 40);
}

// What speaks against the second structure's boundaries in cells that only the first has. A drawn line speaks for them.
int CTableStructuresComparatorByVertSplits::measureTextDivision(const CTableStructuresPair& pair) const
{
    const int lineHeight = params.Table.AverageLineHeight;
    if (lineHeight == -1)
        return 0;
    int points = 0;
    for (const CDifferentCell& different : pair.GetSplitCellsOfFirst()) {
        const CTableCell& cell = *different.Cell;
        if (different.VertSplitPoints.empty() || meetsPictureRows(cell, pair.GetSecond()))
            continue;
        // Only the most damaging boundary of a cell counts, so a cell cut three times still adds
        // at most 10.
        int most = 0;
        for (const CTableSplitPoint* boundary : different.VertSplitPoints) {
            const CQuality damage = aspect == TVertSplitsAspect::TextCut
                                        ? calculateCutQuality(cell, *boundary)
                                        : calculateDivisionQuality(cell, *boundary, pair.GetSecond(), lineHeight);
            if (damage.IsUndefined())
                continue;
            const int drawnLength =
                CalculateSplitPointLengthInRange(*boundary->SplitPoint, SPT_BlackSeparator, GetRows(cell.GetRect()));
            // A black line over half the cell's height excuses the boundary entirely: in a cell 40
            // high, 20 drawn pixels suffice, and 10 excuse it in part.
            const CQuality undrawn = CalculateDescendingQuality(drawnLength, 0, cell.GetRect().Height() / 2);
            most = std::max(most, InterpolateByQuality(0, 10, undrawn * damage));
        }
        points += most;
    }
    return points;
}

int CTableStructuresComparatorByVertSplits::measureSeparatedCurrencySymbols(const CTableStructuresPair& pair) const
{
    int points = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ true)) {
        // Looks at strips where the second structure adds a single boundary that is not drawn and
        // the first has none.
        if (!strip.First.Inner.empty() || strip.Second.Inner.Size() != 1 ||
            strip.Second.Inner[0]->SplitPoint->IsExplicit())
            continue;
        Vtl::CArray<CQualityPerPiece> qualities;
        // The symbol is sought to the left of the boundary, in cells with exactly one line. Each
        // such cell has the same weight in the combined quality.
        for (const CTableCell* cell : strip.Second.Inner[0]->CellsBefore) {
            if (cell->GetLineFragments().Size() == 1)
                qualities.Add({calculateCurrencyQuality(*cell, params.Table), 1});
        }
        if (!qualities.empty())
            points += ToVote(CQuality::CombineQualities(qualities));
    }
    return points;
}

}
