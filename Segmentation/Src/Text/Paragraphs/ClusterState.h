#pragma once

#include "Text/Paragraphs/ClusterParagraphsBuilder.h"
#include "Text/Paragraphs/LineTrimming.h"

namespace Velmora::Paragraphs {

// A cluster while it is being cut into paragraphs: what all rules ask of its lines, and the paragraphs made so far. A
// line is free until a paragraph takes it. Lines are given by their indices, ends are exclusive.
class CClusterState {
public:
    // The drop caps and the layout are lent.
    CClusterState(
        CLineSpan lines, const CDropCaps& dropCaps, const CTextLayout& layout, const Corvaine::IPageObjects& page);

    const CTextLayout& GetLayout() const { return layout; }
    int GetResolution() const { return page.GetContent()->GetResolution(); }
    int Size() const { return result.Lines.Size(); }
    // Only free lines are sure to be ordered by GetBottom: the others may have been trimmed.
    CLineSpan GetLines() const { return result.Lines; }
    const CLineDocumentModelObject& GetLine(int i) const { return *result.Lines[i]; }
    bool IsFree(int i) const { return 0 <= i && i < Size() && !lineStates[i].IsTaken; } // false outside the cluster
    bool HasParagraphs() const { return !result.Paragraphs.empty(); }

    // How far a line may miss an edge: by the layout's line height, and by its own.
    int GetTolerance() const { return CalculateEdgeTolerance(Size(), layout.LineHeight, GetResolution()); }
    int GetLineTolerance(int i) const
    {
        return CalculateEdgeTolerance(Size(), GetLine(i).GetHeight(), GetResolution());
    }

    // Whether the line may stand in the middle, at the start or at the end of a paragraph. A first line is one that
    // follows an indent, a last line one that ends short in justified text.
    CLineFit FitInnerLine(const CTextLayout& text, int i) const;
    bool FitsAsFirstLine(const CTextLayout& text, int i) const;
    CLineFit FitLastLine(const CTextLayout& text, int i) const;

    // For a free line that is about to join a paragraph. Text of the source document is never cut off.
    void Trim(int i, const CLineTrim& trim);
    // Of free lines. The paragraph is calculated, and has the drop cap beside its first line.
    CParagraphDocumentModelObject& AddParagraph(int first, int end, TTextAlignment alignment, TParagraphOrigin origin);
    // Calls back with the first index and the end of each longest run of free lines for whose rectangles the condition
    // holds, from the top down. The callback may take the run's lines.
    template<class TCondition, class TCallback>
    void ForEachFreeRun(const TCondition& condition, const TCallback& callback);

    CClusterParagraphs TakeResult() { return std::move(result); }

private:
    struct CLineState {
        int DropCap; // the index of the one beside the line before any trimming, or -1
        bool IsTaken = false;
    };

    const CDropCaps& dropCaps;
    const CTextLayout& layout;
    const Corvaine::IPageObjects& page;
    Vtl::CArray<CLineState> lineStates;
    CClusterParagraphs result;
};

template<class TCondition, class TCallback>
void CClusterState::ForEachFreeRun(const TCondition& condition, const TCallback& callback)
{
    for (int first = 0; first < Size();) {
        int end = first;
        while (IsFree(end) && condition(GetLine(end).GetRect()))
            ++end;
        if (end > first)
            callback(first, end);
        first = end + 1;
    }
}

// Whether the condition holds for the rectangles of all lines.
template<class TCondition>
bool AllLineRects(CLineSpan lines, const TCondition& condition)
{
    return std::ranges::all_of(lines, [&](const auto& line) { return condition(line->GetRect()); });
}

}
