#include "Platform/Objects/WordFragment.h"

#include "Platform/Objects/Src/Axes.h"
#include "Platform/Objects/Src/Kernel.h"

#include <algorithm>

namespace Velmora {

int CWordFragment::GetKernelHeight() const
{
    return HasKernel() ? KernelEnd - KernelStart : -1;
}

CSRect CWordFragment::GetKernelRect() const
{
    Vtl::CheckInternal(HasKernel());
    return ReplaceAcross(GetRect(), IsVertical, KernelStart, KernelEnd);
}

CSRect CWordFragment::CalculateRoughKernelRect() const
{
    int start = KernelStart, end = KernelEnd;
    if (GetKernelHeight() <= 0 && !(RasterInfo && CalculateKernel(RasterInfo->Components, IsVertical, start, end)))
        return GetRect();
    return CutToKernel(GetRect(), IsVertical, start, end);
}

bool CWordFragment::IsXPicture() const
{
    const auto isText = [](const auto& item) { return dynamic_cast<const CXTextRunObjectInfo*>(&*item) != nullptr; };
    return XInfo && !XInfo->Items.empty() && std::ranges::none_of(XInfo->Items, isText);
}

void CWordFragment::AddXPicturesTo(Vtl::CHashTable<AuxInfo::IDocumentImage*>& images) const
{
    if (!XInfo)
        return;
    for (const auto& item : XInfo->Items)
        if (const auto* picture = dynamic_cast<const CXRasterImageObjectInfo*>(&*item); picture && picture->Image)
            images.Add(picture->Image);
}

bool CalculateKernel(
    const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical, int& start, int& end)
{
    const Vtl::CArray<CSRect> letters = GetLetterRects(components, isVertical);
    if (letters.empty())
        return false;
    Vtl::CArray<int> starts, ends;
    for (const CSRect& letter : letters) {
        starts.Add(GetAcross(letter, isVertical).start);
        ends.Add(GetAcross(letter, isVertical).end);
    }
    // Of an even number of letters the middle two may disagree: take the lower start and the higher end.
    const auto middleStart = starts.begin() + letters.Size() / 2;
    const auto middleEnd = ends.begin() + (letters.Size() - 1) / 2;
    std::nth_element(starts.begin(), middleStart, starts.end());
    std::nth_element(ends.begin(), middleEnd, ends.end());
    if (*middleEnd <= *middleStart)
        return false;
    start = *middleStart;
    end = *middleEnd;
    return true;
}

Vtl::CArray<CSRect> GetLetterRects(const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components, bool isVertical)
{
    const auto heightOf = [&](const auto& component) { return GetAcross(component->GetRect(), isVertical).Length(); };
    int greatest = 0;
    for (const auto& component : components)
        greatest = std::max(greatest, heightOf(component));
    Vtl::CArray<CSRect> letters;
    for (const auto& component : components)
        if (heightOf(component) * 2 > greatest)
            letters.Add(component->GetRect());
    return letters;
}

CSRect CutToKernel(const CSRect& rect, bool isVertical, int kernelStart, int kernelEnd)
{
    const CSRect cut = rect & ReplaceAcross(rect, isVertical, kernelStart, kernelEnd);
    return cut.IsEmpty() ? rect : cut;
}

}
