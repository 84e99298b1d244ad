/*
 * Answers where the kernel of a word lies across its text direction and whether the word consists
 * of pictures. The kernel stored in the word comes first, then one calculated from its letters,
 * then the whole rectangle. The picture methods look at the dynamic types of the items in XInfo
 * and treat a word without it as having no pictures.
 */
#include "Platform/Objects/WordFragment.h"

#include "Platform/Objects/Src/Kernel.h"
#include "Toolset/Inc/Axes.h"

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
    // The letters are asked only if the word's own kernel is missing or empty, and then they
    // overwrite start and end.
    if (GetKernelHeight() <= 0 && !(RasterInfo && CalculateKernel(RasterInfo->Components, IsVertical, start, end)))
        return GetRect();
    return CutToKernel(GetRect(), IsVertical, start, end);
}

bool CWordFragment::IsXPicture() const
{
    const auto isText = [](const auto& item) { return dynamic_cast<const CXTextRunObjectInfo*>(&*item) != nullptr; };
    // The check for an empty list is needed because none_of is true of no items.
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

}
