/*
 * Turns the row boundaries on which two candidate structures of one table differ into votes; a
 * positive vote speaks for the first structure. One comparator charges each structure for the
 * empty rows beside its own boundaries and subtracts the charges. The other asks of each cell
 * above such a boundary whether a drawn line, a gap, a hyphen or the places of the letters bear
 * the boundary out, adds this up for the first structure and subtracts it for the second. Text
 * decides only where no drawn line does.
 */
#include "TableStructures/Scoring/ComparatorsByRows.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/PunctuationLinePositioner.h"

namespace Velmora {

int CTableStructuresComparatorByEmptyRows::Compare(const CTableStructuresPair& pair) const
{
    const auto [first, second] = pair.GetRowBoundaries();
    // Without a common boundary there is no vote. Otherwise the second's penalty less the first's
    // is the vote: 5 against 0 gives 5, for the first structure.
    return first.Common.empty() ? 0 : penalize(pair.GetSecond(), second.Own) - penalize(pair.GetFirst(), first.Own);
}

int CTableStructuresComparatorByEmptyRows::penalize(
    const CTableStructure& structure, const Vtl::CArray<const CTableSplitPoint*>& ownBoundaries) const
{
    if (ownBoundaries.empty())
        return 0;
    const auto isEmpty = [](const CTableCell* cell) { return cell->GetOccupiedRect().IsEmpty(); };
    // Columns that hold nothing, but perhaps a head, don't count.
    Vtl::CHashTable<const CTableSplitPoint*> startsOfEmptyColumns;
    // A column is known by the boundary at its left, which is also what a cell's
    // GetSplitPoint(S_Left) is looked up by below.
    for (const CTableSplitPoint* column : structure.GetGrid().GetVertical()) {
        // The test for an empty list has to come first, as begin() + 1 would otherwise run past
        // the end. The first cell is skipped since it may be a head.
        if (column->CellsAfter.empty() ||
            std::all_of(column->CellsAfter.begin() + 1, column->CellsAfter.end(), isEmpty))
            startsOfEmptyColumns.Add(column);
    }
    // Of 5 columns with 2 empty ones, 3 count. The empty cells below are counted without those
    // columns too, so both numbers stay comparable.
    const int columnsCount = structure.GetColumnsCount() - startsOfEmptyColumns.Size();
    int penalty = 0;
    for (const CTableSplitPoint* boundary : ownBoundaries) {
        // Both rows beside the boundary are rated, so a row between two own boundaries is rated
        // twice: if empty, it costs 5 + 5.
        for (const CTableCells* row : {&boundary->CellsBefore, &boundary->CellsAfter}) {
            const auto emptyCount = std::ranges::count_if(*row, [&](const CTableCell* cell) {
                return isEmpty(cell) && !startsOfEmptyColumns.Has(cell->GetSplitPoint(S_Left));
            });
            penalty += rateRow(static_cast<int>(emptyCount), columnsCount, !row->empty() && !isEmpty((*row)[0]));
        }
    }
    return penalty;
}

int CTableStructuresComparatorByEmptyRows::rateRow(int emptyCount, int columnsCount, bool isFirstFilled) const
{
    // With 4 columns, 4 empty cells cost 5 as an empty row. For a single filled cell, 3 empty ones
    // cost 3, but nothing if the filled one is the first, which may well be a heading.
    switch (kind) {
    case TEmptyRows::EmptyRow:
        return emptyCount == columnsCount ? 5 : 0;
    case TEmptyRows::SingleNonEmptyCell:
        return emptyCount == columnsCount - 1 && !isFirstFilled ? 3 : 0;
    case TEmptyRows::EmptyCellsRatio:
        // The penalty starts above 3/4 of empty cells and grows up to a full share. A filled first
        // cell halves its upper end from 2 to 1.
        return InterpolateByQuality(0, isFirstFilled ? 1 : 2,
            CalculateAscendingQuality(Vtl::rational(emptyCount, columnsCount), Vtl::rational(3, 4), Vtl::rational(1)));
    }
    Vtl::CheckInternal(false);
    return 0;
}

int CTableStructuresComparatorByHorzSplits::Compare(const CTableStructuresPair& pair) const
{
    // With other columns the cells beside a boundary would differ for reasons that have nothing to
    // do with rows.
    if (!pair.HaveSameSplitPoints(/*isVertical*/ true))
        return 0;
    int vote = 0;
    for (const CTableStructuresPair::CStrip& strip : pair.GetStrips(/*isVertical*/ false)) {
        // Strips that both structures cut are passed over: there they disagree on where to cut,
        // not on whether to. A boundary of the second structure judged -2 adds 2 to the vote.
        if (strip.Second.Inner.empty()) {
            for (const CTableSplitPoint* boundary : strip.First.Inner)
                vote += judge(*boundary);
        } else if (strip.First.Inner.empty()) {
            for (const CTableSplitPoint* boundary : strip.Second.Inner)
                vote -= judge(*boundary);
        }
    }
    // A long table would otherwise outvote everything by its mere number of cells: a sum of 100
    // counts as 40.
    return std::clamp(vote, -40, 40);
}

// The cells above the boundary for which it is right, less those for which it is wrong.
int CTableStructuresComparatorByHorzSplits::judge(const CTableSplitPoint& boundary) const
{
    // An explicit boundary within the height of a text line is taken for a part of the text, so
    // the cells along it vote against it.
    const bool isThroughText = boundary.SplitPoint->IsExplicit() && isInsideTextLine(*boundary.SplitPoint);
    int vote = 0;
    for (const CTableCell* upper : boundary.CellsBefore) {
        // Only cells that face each other one to one are compared. A cell above two others has no
        // vote, since its text can't be set against a single neighbour.
        if (upper->GetNeighboursCount(S_Bottom) != 1 ||
            upper->GetSingleNeighbour(S_Bottom).GetNeighboursCount(S_Top) != 1)
            continue;
        if (isThroughText)
            --vote;
        else if (upper->IsSideOnExplicitSplitPoint(S_Bottom, {3, 4}))
            ++vote;
        else
            vote += judgeCells(*upper, upper->GetSingleNeighbour(S_Bottom));
    }
    return vote;
}

bool CTableStructuresComparatorByHorzSplits::isInsideTextLine(const CSplitPoint& boundary) const
{
    // Half a point, about 2 pixels at 300 dpi. It widens the search as well as the line's rows, so
    // a line from 100 to 140 takes in boundaries within 98 to 142.
    const int margin = PointsToPixels(1, params.Table.GetResolution()) / 2;
    return std::ranges::any_of(CollectObjectsInRect(*params.Table.Lines, Inflated(boundary.GetRect(), 0, margin)),
        [&](const CLineFragment* line) {
            const CSInterval rows(line->GetRect().top - margin, line->GetRect().bottom + margin);
            return line->GetTextQuality() > 819 && Contains(rows, GetRows(boundary.GetRect()));
        });
}

// Where the ink of a cell's text stands, seen from the text's left side; empty if some word has no ink.
static CIntervals getInkRuns(const CTableCell& cell)
{
    CIntervals runs;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        for (const auto& word : line->GetWordFragments()) {
            // One word without ink makes the whole list useless, because the remaining runs would
            // be compared as if they were complete. The empty result makes areAligned say no.
            if (word->RasterInfo == nullptr || word->RasterInfo->Components.empty())
                return {};
            for (const auto& component : word->RasterInfo->Components) {
                const CSRect& rect = component->GetRect();
                // Measured from the text's own left, so that two texts with different indents can
                // still match: ink from 210 to 218 in a text that starts at 200 becomes 10 to 18.
                runs.Add({rect.left - cell.GetContentsRect().left, rect.right - cell.GetContentsRect().left});
            }
        }
    }
    // Pieces above each other become one run, such as the dot and the stem of an i.
    IntervalsSortAndUniteClose(runs, 0);
    return runs;
}

// Whether most letters of one text stand exactly above those of the other, as in columns of figures.
static bool areAligned(const CTableCell& upper, const CTableCell& lower)
{
    CIntervals fewer = getInkRuns(upper), more = getInkRuns(lower);
    if (fewer.empty() || more.empty())
        return false;
    if (fewer.Size() > more.Size())
        std::swap(fewer, more);
    const auto findOnly = [](const CIntervals& runs, CSInterval run) -> const CSInterval* {
        const CSInterval* found = nullptr;
        for (const CSInterval& other : runs) {
            if (Intersects(other, run)) {
                if (found != nullptr)
                    return nullptr;
                found = &other;
            }
        }
        return found;
    };
    // A pair counts only if each run meets no other: a wide run over two narrow ones pairs with
    // neither. Comparing addresses works because count_if passes the elements of the same list
    // that findOnly searches.
    const auto pairsCount = std::ranges::count_if(fewer, [&](const CSInterval& run) {
        const CSInterval* const partner = findOnly(more, run);
        return partner != nullptr && findOnly(fewer, *partner) == &run;
    });
    const int runsCount = fewer.Size() + more.Size();
    // Less than a fifth of the runs may stay unpaired. For 10 runs above 10, 9 pairs leave 2 of 20
    // and pass; 8 pairs leave 4 and fail.
    return 5 * (runsCount - 2 * pairsCount) < runsCount;
}

int CTableStructuresComparatorByHorzSplits::judgeCells(const CTableCell& upper, const CTableCell& lower) const
{
    const CSRect &upperText = upper.GetContentsRect(), &lowerText = lower.GetContentsRect();
    if (upperText.IsEmpty() || lowerText.IsEmpty() || upper.GetOccupiedRect().IsEmpty() ||
        lower.GetOccupiedRect().IsEmpty())
        return 0;
    // Asked before the gap, since a word that goes on below outweighs even a wide gap.
    if (endsWithHyphen(upper))
        return -1;
    const CCellContentsProfile& upperProfile = upper.GetContentsProfile(params.Table.IsSourceText());
    const CCellContentsProfile& lowerProfile = lower.GetContentsProfile(params.Table.IsSourceText());
    if (GetVertGap(upperText, lowerText) > getGapLimit(upperProfile, lowerProfile))
        return 1;
    if (upperProfile.LinesCount == 1 && lowerProfile.LinesCount == 1 && areAligned(upper, lower))
        return 1;
    // With a height of 20, texts less than 20 apart at the left, one of them wider than 160, vote
    // against the boundary. More than 200 apart they vote for it, and anything between is
    // undecided.
    const int textHeight = std::max(upperProfile.MedianLineHeight, lowerProfile.MedianLineHeight);
    const int indent = std::abs(upperText.left - lowerText.left);
    if (indent < textHeight && std::max(upperText.Width(), lowerText.Width()) > 8 * textHeight)
        return -1; // long lines below each other are one text
    return indent > 10 * textHeight ? 1 : 0;
}

// What lies between lines of one text, at most.
int CTableStructuresComparatorByHorzSplits::getGapLimit(
    const CCellContentsProfile& upper, const CCellContentsProfile& lower) const
{
    // -1 stands for an unknown gap. Gaps of 6 and -1 give a limit of 12; if both are unknown,
    // heights of 20 and 24 give 30.
    const int gap = MinIgnoringUndefined(upper.MedianGap, lower.MedianGap);
    return gap != -1 ? 2 * gap : 3 * std::min(upper.MedianLineHeight, lower.MedianLineHeight) / 2;
}

// The lowest good line, and of several in a row the one at the right; null: there is none.
static const CLineFragment* findLastLine(const CTableCell& cell)
{
    const auto isBehind = [](const CSRect& a, const CSRect& b) {
        return Intersects(GetRows(a), GetRows(b)) ? a.right > b.right : a.bottom > b.bottom;
    };
    const CLineFragment* last = nullptr;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        if (line->GetTextQuality() >= 819 && (last == nullptr || isBehind(line->GetRect(), last->GetRect())))
            last = line;
    }
    return last;
}

// Whether a word of the cell goes on in the next line. The hyphen may stand apart, or be the last piece of ink of a
// word.
bool CTableStructuresComparatorByHorzSplits::endsWithHyphen(const CTableCell& cell) const
{
    const CLineFragment* const last = findLastLine(cell);
    if (last == nullptr)
        return false;
    const CSRect& rect = last->GetRect();
    const bool hasNarrowMargins = Glossaro::IsHieroglyphicLanguageGroup(params.Table.GetLanguageGroup());
    const auto isHyphen = [&](const CWordFragment& mark) {
        const CPunctuationPosition position =
            EstimatePunctuationLinePosition(rect.top, rect.bottom, mark, /*isVertical*/ false, hasNarrowMargins);
        return position.Kind == TMarkKind::Dash && position.Zone == TMarkZone::Middle && position.Quality > 512;
    };
    // First try: a mark of its own, at most one average line height to the right of the line.
    const CSRect behind(rect.right, rect.top, rect.right + params.Table.AverageLineHeight, rect.bottom);
    for (const CWordFragment* mark : CollectObjectsInRect(*params.Table.GetContent().WordFragments, behind)) {
        if (mark->TextQuality <= 101 && mark->PunctuationQuality >= 513 && isHyphen(*mark))
            return true;
    }

    // Second try: the hyphen was taken into the last word. That word needs two pieces of ink, or
    // nothing would be left before the hyphen.
    const auto& words = last->GetWordFragments();
    const auto lastWord = std::ranges::max_element(words, {}, [](const auto& word) { return word->GetRect().right; });
    if (lastWord == words.end() || (*lastWord)->RasterInfo == nullptr || (*lastWord)->RasterInfo->Components.Size() < 2)
        return false;
    const auto& letters = (*lastWord)->RasterInfo->Components;
    const auto& lastLetter =
        *std::ranges::max_element(letters, {}, [](const auto& letter) { return letter->GetRect().left; });
    // The estimate takes a word, so the last piece is wrapped in one that is made just for this
    // question.
    const Vtl::CPtr<CWordFragment> mark = new CWordFragment(lastLetter->GetRect());
    const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    ink->Add(lastLetter);
    mark->RasterInfo = ink;
    return isHyphen(*mark);
}

}
