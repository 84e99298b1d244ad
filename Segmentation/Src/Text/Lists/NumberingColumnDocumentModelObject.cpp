/*
 * Builds a numbering column through Create, which checks the lines and orders them by bottom
 * before the private constructor stores them, so that gaps can later be taken between neighbours
 * in the array.
 */
#include "Text/Lists/NumberingColumnDocumentModelObject.h"

#include "Lines/LineMeasures.h"
#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode numberingColumnIds;

Vtl::CPtr<CNumberingColumnDocumentModelObject> CNumberingColumnDocumentModelObject::Create(
    Vtl::CPtr<const Image::IRegion> region, CLineObjects lines, const CRecognitionResult& recognitionResult,
    CQuality quality, const CPagePtr& source)
{
    Vtl::CheckInternal(region != nullptr && lines.Size() >= 2);
    Vtl::CheckInternal(std::ranges::none_of(lines, [](const auto& line) { return line->IsVertical(); }));
    SortLinesByBottom(lines);
    return new CNumberingColumnDocumentModelObject(
        std::move(region), std::move(lines), recognitionResult, quality, source);
}

CNumberingColumnDocumentModelObject::CNumberingColumnDocumentModelObject(Vtl::CPtr<const Image::IRegion> region,
    CLineObjects lines, const CRecognitionResult& recognitionResult, CQuality quality, const CPagePtr& source)
    : CDocumentModelObject(DMOT_NumberingColumn, numberingColumnIds.GenerateId(), source),
      region(std::move(region)),
      lines(std::move(lines)),
      recognitionResult(recognitionResult),
      quality(quality)
{
    // The bare name region means the parameter here, which has been moved from; GetRegion reads
    // the member.
    SetRect(GetRegionRect(GetRegion()));
}

int CNumberingColumnDocumentModelObject::GetMedianLineGap() const
{
    // The two lines that Create demands give at least one gap, so there is always a median. Rows
    // 0–10, 14–24, 30–40 and 45–55 give the gaps 4, 6 and 5, and the median is 5.
    Vtl::CArray<int> gaps;
    for (int i = 1; i < lines.Size(); ++i)
        gaps.Add(GetVertGap(lines[i - 1]->GetRect(), lines[i]->GetRect()));
    return GetMedian(std::move(gaps));
}

}
