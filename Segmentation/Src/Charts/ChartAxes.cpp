/*
 * Keeps the axes of a chart and gathers their texts without doubles: no line is added twice, and a
 * word stands either on its own or in a line. An axis is only accepted on a free side that has its
 * direction, so one that is to be replaced must be cleared first.
 */
#include "Charts/ChartAxes.h"

namespace Velmora {

template<class T>
static bool haveSameElements(const Vtl::CArray<T>& a, const Vtl::CArray<T>& b)
{
    return a.size() == b.size() && std::ranges::is_permutation(a, b);
}

bool CChartAxisText::operator==(const CChartAxisText& other) const
{
    return Rect == other.Rect && haveSameElements(Lines, other.Lines) &&
           haveSameElements(WordFragments, other.WordFragments);
}

static bool hasElement(const auto& elements, const auto& element)
{
    return std::ranges::find(elements, element) != elements.end();
}

void CChartAxisText::AddLine(const Vtl::CPtr<const CLineFragment>& line)
{
    if (hasElement(Lines, line))
        return;
    Lines.Add(line);
    // Words that came before their line would otherwise be there twice.
    std::erase_if(WordFragments, [&](const auto& word) { return hasElement(line->GetWordFragments(), word); });
    Rect |= line->GetRect();
}

void CChartAxisText::AddWordFragment(const Vtl::CPtr<const CWordFragment>& word)
{
    // A word of a known line is skipped too, so it doesn't matter whether the line or the word
    // comes first.
    if (hasElement(WordFragments, word) ||
        std::ranges::any_of(Lines, [&](const auto& line) { return hasElement(line->GetWordFragments(), word); }))
        return;
    WordFragments.Add(word);
    Rect |= word->GetRect();
}

void CChartAxisText::Add(const CChartAxisText& other)
{
    for (const auto& line : other.Lines)
        AddLine(line);
    for (const auto& word : other.WordFragments)
        AddWordFragment(word);
    // Rect can be set from outside and so be larger than its lines and words together; that
    // surplus is kept.
    Rect |= other.Rect;
}

CChartAxes::CChartAxes()
{
    // An absent axis has its direction too, and ClearAxis leaves it as it is.
    for (const TSide side : AllSides)
        axes[side].IsVertical = IsVerticalSide(side);
}

int CChartAxes::CountAxes() const
{
    return static_cast<int>(std::ranges::count_if(axes, &CChartAxis::IsPresent));
}

bool CChartAxes::HasAxisWithLabel(TSide side) const
{
    return axes[side].IsPresent() && !axes[side].LabelText.Rect.IsEmpty();
}

CSRect CChartAxes::GetBoundingRect() const
{
    CSRect result;
    for (const CChartAxis& axis : axes)
        result |= axis.GetBoundingRect();
    return result;
}

void CChartAxes::SetAxis(TSide side, const CChartAxis& axis)
{
    Vtl::CheckInternal(!axes[side].IsPresent() && axis.IsPresent() && axis.IsVertical == IsVerticalSide(side));
    axes[side] = axis;
}

}
