/*
 * Tells whether a line of a cluster fits a layout in the middle, at the start or at the end of a
 * paragraph, and records the paragraphs made of the lines. The tests change nothing: those for
 * inner and last lines return a proposed trim, which the caller applies with Trim before
 * AddParagraph hands the line to a paragraph. In these two, a line beside a drop cap is excused
 * from the left edge and the centre.
 */
#include "Text/Paragraphs/ClusterState.h"

#include "Text/Paragraphs/DropCapLines.h"

namespace Velmora::Paragraphs {

namespace {

constexpr int indentToleranceInPoints = 7;

CLineFit wholeIf(bool fits)
{
    // An empty trim means that the line fits as it is, no value that it doesn't fit.
    return fits ? CLineFit(CLineTrim()) : std::nullopt;
}

}

CClusterState::CClusterState(
    CLineSpan lines, const CDropCaps& dropCaps, const CTextLayout& layout, const Corvaine::IPageObjects& page)
    : dropCaps(dropCaps), layout(layout), page(page)
{
    Vtl::CheckInternal(layout.IsValid() && !lines.empty());
    result.Lines.assign(lines.begin(), lines.end());
    // Size counts result.Lines, which therefore has to be filled first.
    lineStates.Reserve(Size());
    for (const auto& line : lines)
        lineStates.Add({.DropCap = FindDropCapBeside(*line, dropCaps)});
}

CLineFit CClusterState::FitInnerLine(const CTextLayout& text, int i) const
{
    Vtl::CheckInternal(text.Alignment != TA_Undefined);
    const CLineDocumentModelObject& line = GetLine(i);
    const int tolerance = GetLineTolerance(i);
    // A drop cap moves the start and the centre of the lines beside it.
    const bool isBesideDropCap = lineStates[i].DropCap != -1;
    if (text.Alignment == TA_Center)
        return wholeIf(isBesideDropCap || std::abs(GetCenterX(line.GetRect()) - text.Center) < tolerance);
    if (text.Alignment == TA_Left)
        return isBesideDropCap ? CLineTrim() : FitLineToEdge(line, S_Left, text.Left, tolerance);
    // Beside a drop cap the right edge decides alone, even in justified text.
    if (text.Alignment == TA_Right || isBesideDropCap)
        return FitLineToEdge(line, S_Right, text.Right, tolerance);
    return FitLineToEdges(line, text.Left, text.Right, tolerance);
}

// A line at the left edge itself passes too, but not in a layout without indents.
bool CClusterState::FitsAsFirstLine(const CTextLayout& text, int i) const
{
    if (!HasLeftEdge(text.Alignment) || text.Indents.empty())
        return false;
    const CLineDocumentModelObject& line = GetLine(i);
    const int tolerance = CalculateEdgeTolerance(Size(), line.GetHeight(), GetResolution(), indentToleranceInPoints);
    return text.FitsLeftOrIndents(line.GetRect().left, tolerance) &&
           (text.Alignment == TA_Left || std::abs(line.GetRect().right - text.Right) < GetLineTolerance(i));
}

CLineFit CClusterState::FitLastLine(const CTextLayout& text, int i) const
{
    const int tolerance = GetLineTolerance(i);
    // The line may end short by any amount but must not stick out: with a right edge of 1000 and a
    // tolerance of 10, 1009 passes and 1010 doesn't.
    if (text.Alignment != TA_LeftAndRight || GetLine(i).GetRect().right >= text.Right + tolerance)
        return std::nullopt;
    return lineStates[i].DropCap != -1 ? CLineTrim() : FitLineToEdge(GetLine(i), S_Left, text.Left, tolerance);
}

void CClusterState::Trim(int i, const CLineTrim& trim)
{
    const auto isSourceText = [](const auto& fragment) { return fragment->XInfo != nullptr; };
    // The caller isn't told of a refused cut; the line then joins its paragraph whole.
    if (trim.Line == nullptr || std::ranges::any_of(trim.CutFragments, isSourceText))
        return;
    result.Lines[i] = trim.Line;
    result.RemovedFragments.AppendArray(trim.CutFragments);
}

CParagraphDocumentModelObject& CClusterState::AddParagraph(
    int first, int end, TTextAlignment alignment, TParagraphOrigin origin)
{
    Vtl::CheckInternal(first < end);
    const auto paragraph = CParagraphDocumentModelObject::Create(&page);
    paragraph->SetAlignment(alignment);
    paragraph->SetOrigin(origin);
    paragraph->SetInverted(GetLine(first).IsInverted());
    for (int i = first; i < end; ++i) {
        Vtl::CheckInternal(IsFree(i));
        lineStates[i].IsTaken = true;
        paragraph->AddLine(result.Lines[i]);
    }
    if (lineStates[first].DropCap != -1)
        paragraph->SetDropCap(dropCaps[lineStates[first].DropCap]);
    // Runs once the lines and the drop cap are set. A caller may overwrite values afterwards
    // through the returned reference, as the rule for single lines does with the indent and the
    // edges.
    paragraph->Calculate();
    result.Paragraphs.Add(paragraph);
    return *paragraph;
}

}
