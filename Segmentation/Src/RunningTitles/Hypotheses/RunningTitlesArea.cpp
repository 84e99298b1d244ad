#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Whether the rectangle frames just one line, with at most the line's height of white around it. One narrow character
// in a tight frame doesn't count: that is rather a box that was filled in.
bool isSingleLineRecord(const CSRect& rect, const CLineFragments& lines)
{
    const CLines inside = CollectObjectsInside(lines, rect);
    if (inside.Size() != 1)
        return false;
    const CSRect& line = inside[0]->GetRect();
    return Contains(Inflated(line, line.Height(), line.Height()), rect) && rect.left + line.Height() <= line.right;
}

}

CRunningTitlesArea::CRunningTitlesArea(const CDocumentModelContext& context,
    const Vtl::CPtr<const CLineFragments>& lines, const CSeparatorsBoxes& separatorsBoxes)
    : Page(context.PageObjects),
      Region(context.GetRegion()),
      Rect(context.GetRect()),
      IsHieroglyphic(context.IsCjkText()),
      IsSourceText(context.IsSourceText()),
      HasSourceObjects(context.PageObjects->HasSourceObjects()),
      Lines(lines),
      TableHypotheses(CTableHypothesesFinder(Region, Page, {.IsSeparatorsOnly = IsHieroglyphic}).Find()),
      SeparatorsBoxes(separatorsBoxes)
{
    std::erase_if(
        TableHypotheses, [&](const CTableHypothesis& table) { return isSingleLineRecord(table.Rect, *Lines); });
    std::erase_if(SeparatorsBoxes, [&](const CSeparatorsBox& box) { return isSingleLineRecord(box.Rect, *Lines); });
}

int CRunningTitlesArea::ToPixels(int points) const
{
    return PointsToPixels(points, GetContent().GetResolution());
}

}
