/*
 * Implements the image transformers as plain functions, each taking a source and its parameters
 * and returning a CStep: the new image with a converter from source to result coordinates.
 * CTransformer wraps such a function in the common interface, adds the converter to the caller's
 * chain and hands over the image. Black-and-white images are worked on as ink regions or runs,
 * others as bytes. The registrars at the end make transformers and parameter classes available by
 * name.
 */
#include "Platform/Image/Transformers.h"

#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"
#include "Platform/Image/Src/Stretch.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

namespace {

Vtl::CPtr<ICoordinatesConvertersCreator> converters()
{
    return Vtl::CreateObject<ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
}

// What a step makes: the image, and where its pixels come from.
struct CStep {
    Vtl::CPtr<IImage> Result;
    Vtl::CPtr<ICoordinatesConverter> Converter;
};

// The count is in pixels, not bytes. Gray takes one byte of darkness, colour three in the order
// blue, green, red.
void fill(const CByteImage& image, const CImagePaintColor& color, unsigned char* pixels, int count)
{
    if (image.PixelSize() == 1) {
        std::fill_n(pixels, count, color.Darkness);
        return;
    }
    for (; count > 0; --count, pixels += 3) {
        pixels[0] = color.Blue;
        pixels[1] = color.Green;
        pixels[2] = color.Red;
    }
}

Vtl::CPtr<IImage> cutInk(const Vtl::CPtr<IImage>& source, const ICutParams& params, const CImageInfo& info)
{
    const IRegion& region = *params.Region;
    const Vtl::CRect bounds = region.GetBoundingRect();
    const auto ink = CreateInkRegion(source, bounds.top, bounds.bottom);
    ink->IntersectWith(region);
    // Black filling has to be added as ink, while white is what remains without any. Filled is
    // every pixel of the bounds that the region leaves out or that lies outside the source: with
    // bounds starting at x = -2, the columns -2 and -1 turn black.
    if (params.Fill.Light == 0) {
        const auto kept = region.Clone(), filled = CreateRegion(bounds);
        kept->IntersectWithRect(GetImageRect(*source));
        filled->Subtract(*kept);
        ink->UniteWith(*filled);
    }
    // The corner of the bounds becomes pixel (0, 0) of the result.
    return CreateInkImage(info, *ink, {bounds.left, bounds.top});
}

Vtl::CPtr<IImage> cutBytes(const Vtl::CPtr<IImage>& source, const ICutParams& params, const CImageInfo& info)
{
    const Vtl::CRect bounds = params.Region->GetBoundingRect();
    const auto from = BytesOf(source), to = BytesOf(CreateImage(source->GetType(), info));
    // The filling goes first over the whole result; the copied runs then cover it wherever region
    // and source overlap.
    for (int y = 0; y < info.Height; ++y)
        fill(*to, params.Fill, to->Row(y), info.Width);
    VisitRuns(*params.Region, GetImageRect(*source), [&](int y, int start, int end) {
        std::copy_n(
            from->Pixel(start, y), (end - start) * from->PixelSize(), to->Pixel(start - bounds.left, y - bounds.top));
    });
    return to;
}

CStep cut(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)
{
    // The reference outlives the pointer returned by the cast because params still holds the
    // object.
    const ICutParams& what = *Vtl::CheckedCast<ICutParams>(params);
    const Vtl::CRect bounds = what.Region->GetBoundingRect();
    CImageInfo info = source->GetInfo();
    info.Width = bounds.Width();
    info.Height = bounds.Height();
    const bool isInk = source->GetType() == IT_BlackWhite;
    // The shift matches the pixels: with bounds starting at (3, 2), source pixel (4, 2) is pixel
    // (1, 0) of the result.
    return {isInk ? cutInk(source, what, info) : cutBytes(source, what, info),
        converters()->CreateShift(bounds.left, bounds.top, {info.Width, info.Height}, GetImageSize(*source))};
}

CStep paint(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)
{
    const Vtl::CArray<CPaintRegion>& regions = Vtl::CheckedCast<IPaintingParams>(params)->Regions->Items;
    Vtl::CPtr<IImage> result;
    if (source->GetType() == IT_BlackWhite) {
        // Regions are applied in their order, so where two overlap the later one wins.
        // Black-and-white knows only two fillings: Light of 0 adds ink, any other value removes
        // it.
        const auto ink = CreateInkRegion(source);
        for (const auto& [region, color] : regions)
            color.Light == 0 ? ink->UniteWith(*region) : ink->Subtract(*region);
        result = CreateInkImage(source->GetInfo(), *ink);
    } else {
        // Painting works on a copy, which leaves the source as it was.
        const auto bytes = CopyBytes(source);
        for (const auto& [region, color] : regions)
            VisitRuns(*region, GetImageRect(*source),
                [&](int y, int start, int end) { fill(*bytes, color, bytes->Pixel(start, y), end - start); });
        result = bytes;
    }
    return {result, converters()->CreateIdentity(GetImageSize(*source))};
}

CStep stretch(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)
{
    const IStretchParams& target = *Vtl::CheckedCast<IStretchParams>(params);
    Vtl::CSize size = target.Size;
    // Size has priority; Factor is used only when no size is set.
    if (size == Vtl::CSize()) {
        const auto multiply = [&](int side) {
            // Clamping happens in 64 bits before narrowing. A side of 3 with a factor of 0.1
            // rounds to 0 and is raised to 1, so no side vanishes.
            return static_cast<int>(std::clamp<long long>((side * target.Factor).Round(), 1, INT_MAX));
        };
        size = {multiply(source->GetWidth()), multiply(source->GetHeight())};
    }
    CImageInfo info = source->GetInfo();
    info.Width = size.width;
    info.Height = size.height;
    // A resolution that is not positive keeps that of the source; it is not scaled along with the
    // size.
    if (target.HorizontalResolution > 0)
        info.HorizontalResolution = target.HorizontalResolution;
    if (target.VerticalResolution > 0)
        info.VerticalResolution = target.VerticalResolution;
    return {StretchImage(source, info), converters()->CreateStretch(size, GetImageSize(*source))};
}

CStep convertToGray(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)
{
    // Parameters are optional and none of their values is read, but an object of another type is
    // refused.
    if (params)
        Vtl::CheckedCast<IColorityConversionParams>(params);
    const bool isGray = source->GetType() == IT_Gray;
    // A gray source is copied too, so the caller gets an image of its own.
    return {isGray ? CopyBytes(source) : ConvertToGray(source), converters()->CreateIdentity(GetImageSize(*source))};
}

Vtl::CPtr<IImage> transposeInk(const Vtl::CPtr<IImage>& source)
{
    const auto ink = CreateInkRegion(source);
    ink->Transpose();
    const CImageInfo& info = source->GetInfo();
    // Across becomes down, so the resolutions change places with the sides: 20 by 10 pixels at 300
    // by 600 dpi become 10 by 20 at 600 by 300.
    return CreateInkImage({info.Height, info.Width, info.VerticalResolution, info.HorizontalResolution}, *ink);
}

CStep transpose(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>&)
{
    // Mirrored and then turned counter-clockwise, the first row becomes the first column.
    return {transposeInk(source), converters()->CreateTurn(2, true, GetImageSize(*source))};
}

// Removes the black runs of each row whose length is at most longestDropped: with 3, a run of 3
// goes and one of 4 stays.
Vtl::CPtr<IImage> dropShortRuns(const Vtl::CPtr<IImage>& source, int longestDropped)
{
    const auto reader = RunsOf(source);
    return CreateBWImage(source->GetInfo(), [&](int y, CSInterval* output) {
        const CSInterval* const row = reader->GetRow(y);
        output = std::copy_if(row, FindEndOfRuns(row), output,
            [longestDropped](const CSInterval& run) { return run.Length() > longestDropped; });
        *output++ = EndOfRuns;
        return output;
    });
}

CStep filterStrokes(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)
{
    const auto& filter = *Vtl::CheckedCast<IMorphologicalFilteringParams>(params);
    // Only operation 0 is supported, in direction 1, along rows, or 2, down columns.
    Vtl::CheckInternal(filter.Operation == 0 && (filter.Direction == 1 || filter.Direction == 2));
    // Columns are filtered as rows of the transposed image. Transposing again restores sides,
    // resolutions and places, which is why the identity is the right converter in both cases.
    return {filter.Direction == 1 ? dropShortRuns(source, filter.Length)
                                  : transposeInk(dropShortRuns(transposeInk(source), filter.Length)),
        converters()->CreateIdentity(GetImageSize(*source))};
}

// The function is a template argument, so each step yields a class of its own for the registrars.
template<CStep (*Step)(const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params)>
class CTransformer final : public IImageTransformer {
public:
    void Transform(Vtl::CPtr<IImage>& result, const Vtl::CPtr<IImage>& source, const Vtl::CPtr<Vtl::IObject>& params,
        const Vtl::CPtr<ICompoundCoordinatesConverter>& converter) override
    {
        Vtl::CheckInternal(source != nullptr);
        const CStep step = Step(source, params);
        // The converter is optional; a caller who chains transformers passes the same one to each,
        // in order.
        if (converter)
            converter->Add(step.Converter);
        // Assigned last, since result and source may be the same variable. If the step throws,
        // result keeps its former value.
        result = step.Result;
    }
};

const Vtl::CClassRegistrar<CTransformer<cut>> cutter(u"Image.CutTransformer");
const Vtl::CClassRegistrar<CTransformer<paint>> painter(u"Image.PaintingTransformer");
const Vtl::CClassRegistrar<CTransformer<stretch>> stretcher(u"Image.StretchTransformer");
const Vtl::CClassRegistrar<CTransformer<convertToGray>> grayConverter(u"Image.ColorityConversionToGrayTransformer");
const Vtl::CClassRegistrar<CTransformer<transpose>> transposer(u"Image.BWImageTransposingTransformer");
const Vtl::CClassRegistrar<CTransformer<filterStrokes>> strokesFilter(u"Image.MorphologicalFilter");

const Vtl::CClassRegistrar<IAlgorithm> algorithm(u"Image.AlgorithmClass");
// The steps expect exactly these types: a caller fills such an object and passes it as params,
// where CheckedCast looks for the matching class.
const Vtl::CClassRegistrar<ICutParams> cutParams(u"Image.CutParams");
const Vtl::CClassRegistrar<IPaintRegions> paintRegions(u"Image.PaintRegions");
const Vtl::CClassRegistrar<IPaintingParams> paintingParams(u"Image.PaintingParams");
const Vtl::CClassRegistrar<IStretchParams> stretchParams(u"Image.StretchParams");
const Vtl::CClassRegistrar<IColorityConversionParams> colorityConversionParams(u"Image.ColorityConversionParams");
const Vtl::CClassRegistrar<IMorphologicalFilteringParams> filteringParams(u"Image.MorphologicalFilteringParams");

}

}
