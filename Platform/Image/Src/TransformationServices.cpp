#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

namespace {

// Moves the pixels of a gray or colour image. To ask the converter for each of them would take longest by far. But
// turns keep all pixels of a row in line, and deskews long parts of it: a part that is still a line, across or down,
// is copied as a whole, and others are halved.
class CPixelsMover {
public:
    CPixelsMover(
        const Vtl::CPtr<IImage>& source, const Vtl::CPtr<IImage>& target, const ICoordinatesConverter& converter)
        : source(BytesOf(source)), target(BytesOf(target)), converter(converter)
    {
    }

    void MoveRowPart(int y, int left, int right) const
    {
        const int length = right - left;
        const Vtl::CRect line = convert({left, y, right, y + 1});
        const bool isAcross = line.Width() == length && line.Height() == 1;
        const bool isDown = line.Width() == 1 && line.Height() == length;
        if (isAcross || isDown) {
            const Vtl::CRect first = convert({left, y, left + 1, y + 1});
            const int direction = first.left == line.left && first.top == line.top ? 1 : -1;
            copyLine(source->Pixel(left, y), length, {first.left, first.top},
                direction * (isAcross ? target->PixelSize() : target->RowSize()));
        } else {
            MoveRowPart(y, left, left + length / 2);
            MoveRowPart(y, left + length / 2, right);
        }
    }

private:
    Vtl::CRect convert(Vtl::CRect rect) const
    {
        converter.ConvertForward(rect);
        Vtl::CheckInternal(Vtl::CRect{0, 0, target->GetWidth(), target->GetHeight()}.Contains(rect));
        return rect;
    }
    void copyLine(const unsigned char* from, int length, Vtl::CPoint first, std::ptrdiff_t step) const
    {
        const int pixelSize = source->PixelSize();
        unsigned char* to = target->Pixel(first.x, first.y);
        if (step == pixelSize) {
            std::copy_n(from, length * pixelSize, to);
            return;
        }
        for (int i = 0; i < length; ++i, from += pixelSize)
            std::copy_n(from, pixelSize, to + i * step);
    }

    const Vtl::CPtr<CByteImage> source, target;
    const ICoordinatesConverter& converter;
};

class CImageTransformationServices : public IImageTransformationServices {
public:
    Vtl::CPtr<IImage> CreateContourImage(const Vtl::CPtr<IImage>& image) override
    {
        const auto ink = CreateInkRegion(image), inside = ink->Clone(), insideColumns = ink->Clone();
        inside->Inflate(-1, 0);
        insideColumns->Inflate(0, -1);
        inside->IntersectWith(*insideColumns);
        ink->Subtract(*inside);
        return CreateInkImage(image->GetInfo(), *ink);
    }

    Vtl::CPtr<IImage> ConvertToBlackWhite(const Vtl::CPtr<IImage>& image) override
    {
        return Image::ConvertToBlackWhite(image);
    }

    Vtl::CPtr<IImage> Invert(const Vtl::CPtr<IImage>& image) override
    {
        if (image->GetType() == IT_BlackWhite) {
            const auto white = CreateRegion({0, 0, image->GetWidth(), image->GetHeight()});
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
        const CPixelsMover mover(image, result, turnOrDeskew);
        if (image->GetWidth() > 0)
            for (int y = 0; y < image->GetHeight(); ++y)
                mover.MoveRowPart(y, 0, image->GetWidth());
        return result;
    }
};

const Vtl::CClassRegistrar<CImageTransformationServices> registrar(u"Image.ImageTransformationServices");

}

}
