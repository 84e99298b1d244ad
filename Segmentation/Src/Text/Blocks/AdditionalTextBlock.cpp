/*
 * Keeps the lines of a text block and works out their typical height when it is first asked for,
 * then holds it until another line is added. The region goes in and out as a copy, so callers
 * can't change the block's own one.
 */
#include "Text/Blocks/AdditionalTextBlock.h"

#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

CAdditionalTextBlock::CAdditionalTextBlock(const CAdditionalTextBlock& other)
    : rect(other.rect),
      isInverted(other.isInverted),
      isVertical(other.isVertical),
      lines(other.lines),
      region(other.region),
      lineHeight(other.lineHeight)
{
}

int CAdditionalTextBlock::GetLineHeight() const
{
    if (lineHeight == -1) {
        Vtl::CArray<CWeightedValue> heights;
        for (const auto& line : lines) {
            const int length = GetExtentAlong(line->GetRect(), isVertical).Length();
            heights.Add({GetExtentAcross(line->GetRect(), isVertical).Length(),
                InterpolateByQuality(0, length, line->GetTextQuality())});
        }
        lineHeight = GetWeightedMedian(std::move(heights));
    }
    return lineHeight;
}

CRegionPtr CAdditionalTextBlock::GetRegion() const
{
    return region ? region->Clone() : Image::CreateRegion(rect);
}

void CAdditionalTextBlock::AddLine(Vtl::CPtr<const CLineFragment> line)
{
    lines.Add(std::move(line));
    lineHeight = -1;
}

void CAdditionalTextBlock::SetRegion(const Image::IRegion& value)
{
    Vtl::CheckInternal(!value.IsEmpty() && GetRegionRect(value) == rect);
    region = value.Clone();
}

}
