/*
 * Keeps two text columns, the middle between them and their optional frame and row lines as one
 * document object. The constructor checks that the geometry fits together. SetFrame and
 * SetRowSplitPoints can then be called in any order, and each replaces what it set before. Column
 * rectangles aren't stored but derived from the current rectangle and the middle, so they follow
 * caption changes.
 */
#include "Tables/RequisitesDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode requisitesIds;

CRequisitesDocumentModelObject::CRequisitesDocumentModelObject(const CSRect& rect, const Vtl::CPtr<CSplitPoint>& middle,
    CLineObjects leftLines, CLineObjects rightLines, const CPagePtr& source)
    : CDocumentModelObject(DMOT_Requisites, requisitesIds.GenerateId(), source),
      textRect(rect),
      middle(middle),
      leftLines(std::move(leftLines)),
      rightLines(std::move(rightLines))
{
    SetRect(rect);
    const CSRect& middleRect = middle->GetRect();
    Vtl::CheckInternal(middle->IsVertical() && Contains(rect, middleRect));
    // A column without lines passes, since all_of holds for an empty list.
    const auto holdLines = [](const CSRect& column, const CLineObjects& lines) {
        return std::ranges::all_of(lines, [&](const auto& line) { return Contains(column, line->GetRect()); });
    };
    // Both lists were moved out of the parameters, so the check must read the members. With a
    // rectangle from 0 to 100 and a middle from 48 to 52, left lines must lie in 0 to 48 and right
    // ones in 52 to 100.
    Vtl::CheckInternal(holdLines({rect.left, rect.top, middleRect.left, rect.bottom}, this->leftLines) &&
                       holdLines({middleRect.right, rect.top, rect.right, rect.bottom}, this->rightLines));
}

CSRect CRequisitesDocumentModelObject::GetLeftColumnRect() const
{
    return {GetRect().left, middle->GetRect().top, middle->GetRect().left, GetRect().bottom};
}

CSRect CRequisitesDocumentModelObject::GetRightColumnRect() const
{
    return {middle->GetRect().right, middle->GetRect().top, GetRect().right, GetRect().bottom};
}

void CRequisitesDocumentModelObject::SetFrame(const CSeparatorsBox& box)
{
    for (const TSide side : AllSides) {
        CSplitPointPieces pieces;
        for (const CSeparatorVariant separator : box.Sides[side].Separators)
            pieces.Add(CreateSplitPointPiece(separator));
        frame[side] = pieces.empty() ? nullptr : new CSplitPoint(IsVerticalSide(side), std::move(pieces));
    }
}

void CRequisitesDocumentModelObject::SetRowSplitPoints(const CTableGridStructure& grid)
{
    // Works on copies of the pieces, so the grid keeps its own. A split point with one drawn piece
    // out of three comes out with that piece alone; one with none is left out.
    rowSplitPoints.clear();
    for (const CTableSplitPoint* record : grid.GetHorizontal()) {
        CSplitPointPieces pieces = record->SplitPoint->GetPieces();
        std::erase_if(pieces, [](const CSplitPointPiece& piece) { return !piece.Type.HasAny(SPT_Explicit); });
        if (!pieces.empty())
            rowSplitPoints.Add(new CSplitPoint(/*isVertical*/ false, std::move(pieces)));
    }
}

void CRequisitesDocumentModelObject::OnCaptionChanged()
{
    // Starts from the text's own rectangle, not from the current one, which could only grow and
    // would keep the place of a caption that is gone.
    SetRect(textRect | GetCaptionsRect());
}

}
