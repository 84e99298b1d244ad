/*
 * Offers whole-image operations that return new images: contour, conversion to black-and-white,
 * separation of ink, inversion, and turning or deskewing. Black-and-white images are handled as
 * regions of ink, gray and colour ones as rows of bytes. The class is registered by name at
 * start-up.
 */
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Deskew.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"
#include "Platform/Image/Src/InkSeparation.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

namespace {

// Turns keep all pixels of a row in line, across or down.
template<int PixelSize>
void turnPixels(CByteImage& source, CByteImage& target, const ICoordinatesConverter& turn)
{
    // Asks the converter where one source pixel lands and checks that this lies inside the target
    // before giving its address.
    const auto getPlace = [&](int x, int y) {
        Vtl::CRect pixel{x, y, x + 1, y + 1};
        turn.ConvertForward(pixel);
        Vtl::CheckInternal(GetImageRect(target).Contains(pixel));
        return target.Pixel(pixel.left, pixel.top);
    };
    const int last = source.GetWidth() - 1;
    for (int y = 0; y < source.GetHeight(); ++y) {
        const unsigned char* from = source.Row(y);
        unsigned char* to = getPlace(0, y);
        // In a turn, neighbours in a source row stay equally far apart in the target, so the
        // distance in bytes between the first two serves the whole row. It may be negative, or
        // span a target row. A row of one pixel has no second pixel to ask about.
        const std::ptrdiff_t step = last == 0 ? 0 : getPlace(1, y) - to;
        // Confirms the constant step at the far end, so that a converter that bends or scales rows
        // fails here instead of scattering pixels.
        Vtl::CheckInternal(getPlace(last, y) == to + last * step);
        for (int x = 0; x <= last; ++x, from += PixelSize, to += step)
            std::copy_n(from, PixelSize, to);
    }
}

class CImageTransformationServices : public IImageTransformationServices {
public:
    Vtl::CPtr<IImage> CreateContourImage(const Vtl::CPtr<IImage>& image) override
    {
        const auto ink = CreateInkRegion(image), inside = ink->Clone(), insideColumns = ink->Clone();
        // Shrinking across and down separately and intersecting leaves the pixels with ink on all
        // four sides; taking these away leaves the contour.
        inside->Inflate(-1, 0);
        insideColumns->Inflate(0, -1);
        inside->IntersectWith(*insideColumns);
        ink->Subtract(*inside);
        return CreateInkImage(image->GetInfo(), *ink);
    }

    Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image) override
    {
        // Without the qualifier the method would find its own name and call itself endlessly.
        return Image::ConvertToBlackWhite(image);
    }

    Vtl::CPtr<IImage> SeparateInk(const Vtl::CPtr<IImage>& image) override { return Image::SeparateInk(image); }

    Vtl::CPtr<IImage> Invert(const Vtl::CPtr<IImage>& image) override
    {
        if (image->GetType() == IT_BlackWhite) {
            // Ink becomes everything within the image that was not ink.
            const auto white = CreateRegion(GetImageRect(*image));
            white->Subtract(*CreateInkRegion(image));
            return CreateInkImage(image->GetInfo(), *white);
        }
        const auto result = CreateImage(image->GetType(), image->GetInfo());
        const auto from = BytesOf(image), to = BytesOf(result);
        for (int y = 0; y < image->GetHeight(); ++y)
            std::transform(from->Row(y), from->Row(y) + from->RowSize(), to->Row(y),
                [](unsigned char value) { return static_cast<unsigned char>(255 - value); });
        return result;
    }

    Vtl::CPtr<IImage> Convert(const Vtl::CPtr<IImage>& image, const ICoordinatesConverter& turnOrDeskew) override
    {
        CImageInfo info = image->GetInfo();
        info.Width = turnOrDeskew.GetTargetSize().width;
        info.Height = turnOrDeskew.GetTargetSize().height;
        if (image->GetType() == IT_BlackWhite) {
            const auto ink = CreateInkRegion(image);
            turnOrDeskew.ConvertForward(*ink);
            return CreateInkImage(info, *ink);
        }
        const auto result = CreateImage(image->GetType(), info);
        const auto from = BytesOf(image), to = BytesOf(result);
        // A deskew shifts pixels along a row by differing amounts, which turnPixels cannot follow,
        // so it moves them itself.
        if (const auto deskew = dynamic_cast<const CDeskew*>(&turnOrDeskew))
            deskew->MovePixels(*from, *to);
        else
            (from->PixelSize() == 1 ? turnPixels<1> : turnPixels<3>)(*from, *to, turnOrDeskew);
        return result;
    }
};

const Vtl::CClassRegistrar<CImageTransformationServices> registrar(u"Image.ImageTransformationServices");

}

}
