/*
 * Reduces a block of lines to a shape and a few measures across the text, and carries the shape
 * from page to page. All measuring is done at construction, while the lines are at hand; a later
 * conversion touches only the rectangle and the region.
 */
#include "Text/UnconstrainedText.h"

#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode textIds;

// How many of the block's rows, or columns if it is vertical, run through a line.
static int getCoveredLength(const CAdditionalTextBlock& block)
{
    CIntervals covered;
    for (const auto& line : block.GetLines())
        covered.Add(GetExtentAcross(line->GetRect(), block.IsVertical()));
    IntervalsSortAndUniteClose(covered, 0);
    return IntervalsTotalLength(covered);
}

Vtl::CPtr<CUnconstrainedText> CUnconstrainedText::BuildFromRegion(
    const CAdditionalTextBlock& block, bool isAdditional, const CPagePtr& source)
{
    return new CUnconstrainedText(block, isAdditional, source);
}

CUnconstrainedText::CUnconstrainedText(const CAdditionalTextBlock& block, bool isAdditional, const CPagePtr& source)
    : CDocumentModelObject(DMOT_UnconstrainedText, textIds.GenerateId(), source),
      isInverted(block.IsInverted()),
      isVertical(block.IsVertical()),
      isAdditional(isAdditional),
      region(block.HasRegion() ? block.GetRegion() : nullptr),
      lineHeight(block.GetLineHeight())
{
    SetRect(block.GetRect());
    const int covered = getCoveredLength(block);
    // Lines side by side share rows, so covered rows are counted and not lines: with a height of
    // 20, 29 rows give one line and 30 give two.
    linesCount = static_cast<int>(Vtl::RoundDiv(covered, lineHeight));
    if (linesCount >= 2) {
        const int blank = GetExtentAcross(GetRect(), isVertical).Length() + 1 - covered; // both ends count
        lineGap = std::max(static_cast<int>(Vtl::RoundDiv(blank, linesCount - 1)), 1);
    }
}

CRegionPtr CUnconstrainedText::GetRegion() const
{
    return region ? region->Clone() : Image::CreateRegion(GetRect());
}

void CUnconstrainedText::ConvertCoordinates(const Corvaine::IPageObjects& from, const Corvaine::IPageObjects& to)
{
    SetRect(ConvertRectBetween(GetRect(), from, to));
    if (region) {
        // The region is changed in place, by way of the source image that both pages share. A null
        // region needs nothing, since it stands for the rectangle just converted.
        from.ConvertToSource(*region);
        to.ConvertToPage(*region);
    }
}

}
