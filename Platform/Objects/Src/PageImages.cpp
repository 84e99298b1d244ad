/*
 * Keeps black and white page images together with the component that owns each run. The owners lie
 * in one flat array with a start index per line, in the same order as the runs of the image.
 * CreateImage relies on this to walk runs and owners in step and copy only those of the wanted
 * components.
 */
#include "Platform/Objects/PageImages.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Vantle/Registry.h"

#include <unordered_set>

namespace Velmora {

void CExtendedRleImageData::AddLine(const Vtl::CArray<const CRasterComponent*>& lineOwners)
{
    // Lines are numbered by the order of the calls, so a line without runs must be added, too.
    lineStarts.Add(static_cast<int>(owners.size()));
    owners.insert(owners.end(), lineOwners.begin(), lineOwners.end());
}

const CRasterComponent* const* CExtendedRleImageData::GetLine(int y) const
{
    // The pointer holds only until the next AddLine, which may move the array.
    return 0 <= y && y < lineStarts.Size() ? owners.data() + lineStarts[y] : nullptr;
}

int CExtendedRleImageData::GetRunsCount(int y) const
{
    if (y < 0 || y >= lineStarts.Size())
        return 0;
    // Lines with 2, 0 and 3 owners start at 0, 2 and 2; the last has no successor and ends at the
    // array's size, 5.
    return (y + 1 < lineStarts.Size() ? lineStarts[y + 1] : static_cast<int>(owners.size())) - lineStarts[y];
}

CExtendedRleImage::CExtendedRleImage(
    const Vtl::CPtr<Image::IImage>& image, const Vtl::CPtr<const CExtendedRleImageData>& data)
    : image(image), data(data)
{
    Vtl::CheckInternal(image->GetType() == Image::IT_BlackWhite && data->GetLinesCount() == image->GetHeight());
}

Vtl::CPtr<Image::IImage> CExtendedRleImage::CreateImage(
    const CSRect& rect, const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components) const
{
    const std::unordered_set<const CRasterComponent*> wanted(components.begin(), components.end());
    const auto result = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                            ->CreateBWImage(std::max(rect.Width(), 0), std::max(rect.Height(), 0),
                                image->GetInfo().HorizontalResolution);
    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(image->GetReader());
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(result->GetWriter());
    for (int y = rect.top; y < rect.bottom; ++y) {
        CSInterval* end = writer->GetRowBuffer();
        const CRasterComponent* const* owner = data->GetLine(y);
        // The owner advances with skipped runs as well, or later runs would be matched with the
        // wrong component. For a rectangle from 100 to 200, a run from 90 to 120 is written as 0
        // to 20.
        for (const CSInterval* run = reader->GetRow(y); run->start < rect.right && !Image::IsEndOfRuns(*run);
             ++run, ++owner)
            if (run->end > rect.left && wanted.contains(*owner))
                *end++ =
                    CSInterval(std::max(run->start, rect.left) - rect.left, std::min(run->end, rect.right) - rect.left);
        *end++ = Image::EndOfRuns;
        // The end handed over lies behind the terminator.
        writer->SetRowEnd(end);
        writer->CloseRow();
    }
    return result;
}

CGradientRleImage::CGradientRleImage(const Vtl::CPtr<Image::IImage>& image) : image(image)
{
    Vtl::CheckInternal(image->GetType() == Image::IT_BlackWhite);
}

}
