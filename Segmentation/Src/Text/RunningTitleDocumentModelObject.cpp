/*
 * Collects the lines of a running title in whatever order they come and hands them out only after
 * Finish has checked, sorted and enclosed them; each added line closes that access again until the
 * next Finish.
 */
#include "Text/RunningTitleDocumentModelObject.h"

#include "Lines/LineMeasures.h"
#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode runningTitleIds;

Vtl::CPtr<CRunningTitleDocumentModelObject> CRunningTitleDocumentModelObject::Create(const CPagePtr& source)
{
    return new CRunningTitleDocumentModelObject(source);
}

CRunningTitleDocumentModelObject::CRunningTitleDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_RunningTitle, runningTitleIds.GenerateId(), source)
{
}

const CLineObjects& CRunningTitleDocumentModelObject::GetLines() const
{
    Vtl::CheckInternal(isFinished);
    return lines;
}

void CRunningTitleDocumentModelObject::AddLine(Vtl::CPtr<CLineDocumentModelObject> line)
{
    Vtl::CheckInternal(line != nullptr);
    lines.Add(std::move(line));
    isFinished = false;
}

void CRunningTitleDocumentModelObject::Finish()
{
    for (const auto& line : lines)
        Vtl::CheckInternal(line->IsInverted() == isInverted && line->IsVertical() == isVertical);
    SortLinesByBottom(lines);
    // The union keeps the rectangle that was set before, so finishing again after another AddLine
    // can only enlarge it.
    SetRect(GetRect() | GetBoundingRect(lines));
    isFinished = true;
}

}
