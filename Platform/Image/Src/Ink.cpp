#include "Platform/Image/Src/Ink.h"

#include "Platform/Image/Src/Images.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

std::vector<CSInterval> CopyRows(const Vtl::CPtr<IImage>& image, int top, int bottom)
{
    const auto reader = RunsOf(image);
    std::vector<CSInterval> rows;
    for (int y = top; y < bottom; ++y)
        rows.insert(rows.end(), reader->GetRow(y), NextRow(reader->GetRow(y)));
    return rows;
}

Vtl::CPtr<IRegion> CreateInkRegion(const Vtl::CPtr<IImage>& image, int top, int bottom)
{
    top = std::clamp(top, 0, image->GetHeight());
    bottom = std::clamp(bottom, top, image->GetHeight());
    const auto ink = Vtl::CreateObject<IRegion>(u"Image.Region");
    ink->SetRows(CopyRows(image, top, bottom).data(), bottom - top, {0, top});
    return ink;
}

Vtl::CPtr<IImage> CreateInkImage(const CImageInfo& info, const IRegion& ink, Vtl::CPoint origin)
{
    return CreateBWImage(info, [&](int y, CSInterval* output) {
        return ClipRuns(ink.GetRow(origin.y + y), origin.x, origin.x + info.Width, -origin.x, output);
    });
}

}
