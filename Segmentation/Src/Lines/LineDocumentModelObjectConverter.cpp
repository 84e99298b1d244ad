/*
 * Rebuilds a line word by word in the coordinates of a second page. Each rectangle is carried over
 * and cut to the destination page, while regions take the way through the source image in two
 * steps. Because of the quarter turn, what was measured across the line in y is measured in x
 * afterwards, or the reverse, so orientation, range, kernels and run counts all change sides.
 * ConvertLine uses CreateWordFragment for its words, which also works alone.
 */
#include "Lines/LineDocumentModelObjectConverter.h"

#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

// Assigns the counts alone, so the components of a raster object have to be rebuilt by the caller.
// With 7 horizontal and 3 vertical runs, the turned object has 3 and 7.
static void copyTurned(const CRasterCounts& from, CRasterCounts& to)
{
    to = from;
    std::swap(to.HorzRuns, to.VertRuns);
    std::swap(to.MaxHorzRun, to.MaxVertRun);
}

CLineDocumentModelObjectConverter::CLineDocumentModelObjectConverter(
    const Corvaine::IPageObjects& destination, const Corvaine::IPageObjects& source)
    : destination(destination), source(source)
{
    Vtl::CheckInternal(&destination != &source);
}

Vtl::CPtr<CLineDocumentModelObject> CLineDocumentModelObjectConverter::ConvertLine(
    const CLineDocumentModelObject& line, bool flipInversion) const
{
    const auto converted = CLineDocumentModelObject::Create(&destination);
    converted->SetVertical(!line.IsVertical());
    converted->SetInverted(line.IsInverted() != flipInversion);
    converted->SetNumeralLine(line.IsNumeralLine());
    // A horizontal line with its range in y gets one in x here. The new orientation selects the
    // sides, so SetVertical has to come first.
    const CSInterval range = GetExtentAcross(convertRect(line.GetRangeRect()), converted->IsVertical());
    converted->SetVertRange(range.start, range.end);
    for (const auto& word : line.GetFragments())
        converted->AddFragment(CreateWordFragment(*word, flipInversion));
    // This rates the line too, so the old quality can only be set afterwards.
    converted->Calculate(line.IsPositionCheckOff());
    // The line was judged where its letters stood upright.
    converted->SetQuality(line.GetQuality());
    return converted;
}

Vtl::CPtr<CWordFragment> CLineDocumentModelObjectConverter::CreateWordFragment(
    const CWordFragment& word, bool flipInversion) const
{
    const Vtl::CPtr<CWordFragment> converted = new CWordFragment(convertRect(word.GetRect()));
    converted->IsVertical = !word.IsVertical;
    converted->IsInverted = word.IsInverted != flipInversion;
    converted->TextQuality = word.TextQuality;
    converted->PunctuationQuality = word.PunctuationQuality;
    // The kernel travels as a rectangle, because its bounds lie in y on one page and in x on the
    // other.
    if (word.HasKernel()) {
        const CSInterval kernel = GetExtentAcross(convertRect(word.CalculateRoughKernelRect()), converted->IsVertical);
        converted->KernelStart = kernel.start;
        converted->KernelEnd = kernel.end;
    }
    if (word.OwnRegion != nullptr)
        converted->OwnRegion = convertRegion(*word.OwnRegion);
    if (word.RasterInfo != nullptr)
        converted->RasterInfo = convertRasterObjectInfo(*word.RasterInfo);
    return converted;
}

CSRect CLineDocumentModelObjectConverter::convertRect(const CSRect& rect) const
{
    return ConvertRectBetween(rect, source, destination) & destination.GetContent()->GetPageRect();
}

Vtl::CPtr<Image::IRegion> CLineDocumentModelObjectConverter::convertRegion(const Image::IRegion& region) const
{
    // The conversions change the region in place, so they work on a clone and the source word
    // keeps its own.
    const Vtl::CPtr<Image::IRegion> place = region.Clone();
    source.ConvertToSource(*place);
    destination.ConvertToPage(*place);
    place->IntersectWithRect(destination.GetContent()->GetPageRect());
    return place;
}

Vtl::CPtr<CRasterObjectInfo> CLineDocumentModelObjectConverter::convertRasterObjectInfo(
    const CRasterObjectInfo& info) const
{
    const Vtl::CPtr<CRasterObjectInfo> converted = new CRasterObjectInfo;
    copyTurned(info, *converted);
    for (const auto& component : info.Components) {
        const Vtl::CPtr<CRasterComponent> turned = new CRasterComponent(convertRect(component->GetRect()));
        copyTurned(*component, *turned);
        turned->IsInverted = component->IsInverted;
        converted->Components.Add(turned);
    }
    return converted;
}

}
