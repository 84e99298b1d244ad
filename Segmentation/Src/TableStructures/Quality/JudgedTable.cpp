/*
 * Answers the questions that rating a table structure keeps asking: its measures, its borders, how
 * its inner boundaries are drawn, and where the text of a cell really lies. The constructor
 * derives the plain measures once from the structure and the page, and the methods combine them
 * with the grid and the cells on demand. The one thing that is filled later is the map of cells,
 * built by the first search in a rectangle. The free functions at the end need just a cell or a
 * split point and no table.
 */
#include "TableStructures/Quality/JudgedTable.h"

#include "Platform/Language/LanguageGroup.h"

namespace Velmora {

static const Corvaine::ILanguageInfo& getLanguage(const CTableQualityCalculatorParams& params)
{
    return *params.Page->GetLanguageInfo();
}

// MinTextHeight relies on TextHeight, and WordLimits on IsSpecialLanguage. Members are initialised
// in the order of their declaration, so the class must declare these in that order too. A negative
// text height becomes 0, and special languages get default word limits instead of the ordinary
// ones.
CJudgedTable::CJudgedTable(const CTableStructure& structure, int kernelHeight,
    const CTableQualityCalculatorParams& params, const CTextWordLimits& ordinaryWordLimits)
    : Structure(structure),
      Params(params),
      Content(*params.Page->GetContent()),
      Rect(structure.GetRect()),
      TextHeight(std::max(structure.GetTextHeight(), 0)),
      MinTextHeight(HasText() ? TextHeight / 6 : 1),
      KernelHeight(kernelHeight),
      RowsCount(structure.GetRowsCount()),
      ColumnsCount(structure.GetColumnsCount()),
      CellsCount(structure.GetCells().GetCellsCount()),
      IsSourceText(getLanguage(params).TextType == Corvaine::TT_Source),
      IsSpecialLanguage(Glossaro::IsSpecialLanguageGroup(getLanguage(params).GetLanguageGroup())),
      WordLimits(IsSpecialLanguage ? CTextWordLimits() : ordinaryWordLimits)
{
}

// Null if the table has no border there. The pointer is borrowed from the grid, so the caller must
// not keep it beyond the structure.
const CSplitPoint* CJudgedTable::GetBorder(TSide side) const
{
    const CTableSplitPoint* const border = GetGrid().GetBorder(side);
    return border != nullptr ? &*border->SplitPoint : nullptr;
}

CTableCells CJudgedTable::GetCellsInRect(const CSRect& rect) const
{
    // An empty map means that it hasn't been built. It stores the addresses of the cells, which
    // therefore must stay where they are, and it is filled here although the method is const.
    if (cellsMap.GetObjectsCount() == 0) {
        for (const CTableCell& cell : GetCells())
            cellsMap.AddObject(&cell);
    }
    CTableCells cells;
    CRectangularAreasMap<const CTableCell>(cellsMap).GetObjectsInRect(rect, cells);
    return cells;
}

bool CJudgedTable::IsFromSideToSide(const CTableCell& cell, bool isVertical) const
{
    // The extents must be equal to the unit, without tolerance. isVertical asks for the full
    // height, otherwise for the full width.
    return GetExtentAlong(cell.GetRect(), isVertical) == GetExtentAlong(Rect, isVertical);
}

CSplitPointsLengths CJudgedTable::GetInnerLengths(bool isVertical, CSplitPointTypes types) const
{
    return CalculateInnerLengths(GetGrid(), isVertical, types);
}

bool CJudgedTable::AreInnerOfTypes(bool isVertical, CSplitPointTypes types, const Vtl::rational& share) const
{
    const CSplitPointsLengths lengths = GetInnerLengths(isVertical, types);
    // The comparison is strict, so a table without inner boundaries gives false for a share of 0
    // too.
    return lengths.Typed > share * lengths.Total;
}

bool CJudgedTable::IsMostlyBlack(bool isVertical) const
{
    // Measured against inner lines running through the whole table, so stretches without a black
    // line count against it. Three inner rows 600 wide give 1800, of which more than 1200 must be
    // black.
    const int fullLength = GetGrid().GetInner(isVertical).Size() * GetExtentAlong(Rect, isVertical).Length();
    return GetInnerLengths(isVertical, SPT_BlackSeparator).Typed > 2 * fullLength / 3;
}

// Whether a drawn piece of the split point runs along the whole line and covers more than a third of its thickness.
static bool liesOnRule(const CSRect& line, const CTableSplitPoint* record)
{
    if (record == nullptr || !record->SplitPoint->IsExplicit() || !Contains(record->SplitPoint->GetRect(), line))
        return false;
    const bool isVertical = record->SplitPoint->IsVertical();
    const CSInterval along = GetExtentAlong(line, isVertical), across = GetExtentAcross(line, isVertical);
    return std::ranges::any_of(record->SplitPoint->GetPieces(), [&](const CSplitPointPiece& piece) {
        return piece.Type.HasAny(SPT_Explicit) && Contains(GetExtentAlong(piece.Rect, isVertical), along) &&
               GetOverlap(GetExtentAcross(piece.Rect, isVertical), across) > across.Length() / 3;
    });
}

CLines CJudgedTable::GetTextLines(const CTableCell& cell) const
{
    CLines textLines;
    for (const CLineFragment* line : cell.GetLineFragments()) {
        const CSRect& rect = line->GetRect();
        // The smaller side is taken so that vertical lines are covered as well. A text height
        // below 2 makes no line flat.
        const bool isFlat = std::min(rect.Width(), rect.Height()) < TextHeight / 2;
        // Both conditions are needed: a flat line away from the rules may be a dash, and a high
        // one on a rule may be text that the rule crosses.
        if (IsTextLine(*line) && !(isFlat && std::ranges::any_of(AllSides, [&](TSide side) {
                return liesOnRule(rect, cell.GetSplitPoint(side));
            })))
            textLines.Add(line);
    }
    return textLines;
}

CSRect CJudgedTable::GetTextRect(const CTableCell& cell) const
{
    // Stays empty if the cell has no text lines, which CellsText() and EmptyCells() rule out by
    // asking MayHoldText().
    CSRect bounds;
    for (const CLineFragment* line : GetTextLines(cell))
        bounds |= line->CalculateRoughKernelRect();
    return bounds;
}

bool CJudgedTable::IsInPictureStripe(const CSRect& rect) const
{
    const auto isInStripe = [&](bool isVertical) {
        // A stripe is stretched over the whole table and widened by one unit on each side. The
        // rectangle must fit into a single stripe, so one that straddles two is not inside.
        return std::ranges::any_of(Structure.GetPictureStripes().Get(isVertical), [&](CSInterval stripe) {
            return Contains(Inflated(MakeRect(GetExtentAlong(Rect, isVertical), stripe, isVertical), 1, 1), rect);
        });
    };
    return isInStripe(false) || isInStripe(true);
}

CQuality CJudgedTable::GetFilledCellsQuality() const
{
    const auto count = std::ranges::count_if(GetCells(), [&](const CTableCell& cell) {
        const CSRect& contents = cell.GetOccupiedRect();
        // Contents no higher than the minimum are taken for specks, but an explicit frame makes
        // even an empty cell count.
        return (!contents.IsEmpty() && contents.Height() > MinTextHeight) || IsFramed(cell, SPT_Explicit, {1, 4});
    });
    const bool isModelOfRows = CTableModels{TM_SingleLine, TM_DigitBody, TM_FilledLines}.Has(GetModel());
    const int softness = isModelOfRows ? 4 : 16;
    // Rises from 0 towards 1024 with each filled cell. For models of rows 4 cells give 512 and 12
    // give 768, while the others need 16 and 48 for the same.
    return CQuality(1024 - softness * 1024 / (softness + static_cast<int>(count)));
}

// isVertical is the direction of the rules: true asks for those at the left and right, false for
// those above and below. A side without a split point has no rule.
bool IsBetweenRules(const CTableCell& cell, bool isVertical)
{
    const CSInterval extent = GetExtentAlong(cell.GetRect(), isVertical);
    const auto hasRule = [&](TSide side) {
        const CTableSplitPoint* const record = cell.GetSplitPoint(side);
        return record != nullptr && record->SplitPoint->CoversInterval(extent.start, extent.end, {1, 4}, SPT_Explicit);
    };
    return isVertical ? hasRule(S_Left) && hasRule(S_Right) : hasRule(S_Top) && hasRule(S_Bottom);
}

bool IsFramed(const CTableCell& cell, CSplitPointTypes types, const Vtl::rational& share)
{
    return std::ranges::all_of(
        AllSides, [&](TSide side) { return cell.IsSideOnSplitPointOfTypes(side, types, share); });
}

bool IsAlongSplitPoint(const CSRect& rect, const CSplitPoint& splitPoint, int tolerance)
{
    const bool isVertical = splitPoint.IsVertical();
    const CSInterval across = GetExtentAcross(rect, isVertical), thickness = splitPoint.GetExtentAcross();
    // A long line may be slightly tilted, so the distance allowed from its position grows with its
    // length. A horizontal one of 2048 gives a slant of 2, and with a tolerance of 3 the centre
    // must be less than 8 away. White gaps are just tested for their thickness, since text may lie
    // anywhere in them.
    const int slant = splitPoint.GetExtentAlong().Length() / (isVertical ? 512 : 1024);
    return across.start >= thickness.start - tolerance && across.end <= thickness.end + tolerance &&
           (!splitPoint.IsExplicit() || std::abs(splitPoint.GetPosition() - GetCenter(across)) < slant + 2 * tolerance);
}

CSRect GetRectWithSeparators(const CTableCell& cell, bool withDashes)
{
    CSRect bounds = cell.GetRect();
    for (const TSide side : AllSides) {
        if (cell.GetSplitPoint(side) == nullptr)
            continue;
        const bool isVertical = IsVerticalSide(side);
        // Taken from the cell itself and not from the growing bounds, so separators at one side
        // don't bring in pieces beside the cell at the next.
        const CSInterval extent = GetExtentAlong(cell.GetRect(), isVertical);
        // Dashes at the bottom are left out even if they are asked for.
        const CSplitPointTypes types = withDashes && side != S_Bottom ? SPT_Drawn : SPT_Explicit;
        for (const CSplitPointPiece& piece : cell.GetSplitPoint(side)->SplitPoint->GetPieces()) {
            if (piece.Type.HasAny(types) && Intersects(GetExtentAlong(piece.Rect, isVertical), extent)) {
                const CSInterval thickness = GetExtentAcross(piece.Rect, isVertical);
                // One unit is added on both sides of the piece, and along it the bounds grow no
                // further than the cell.
                bounds |= MakeRect(extent, {thickness.start - 1, thickness.end + 1}, isVertical);
            }
        }
    }
    return bounds;
}

}
