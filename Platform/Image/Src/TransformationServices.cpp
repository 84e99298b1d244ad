#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Src/ColorConversion.h"
#include "Platform/Image/Src/Images.h"
#include "Platform/Image/Src/Ink.h"
#include "Platform/Vantle/Registry.h"

namespace Image {

namespace {

// Moves the pixels of a gray or colour image. To ask the converter for each of them would take longest by far. But
// turns keep all pixels of a row in line, across or down, and deskews long parts of it, which are all about as long:
// the parts are found and copied as a whole.
class CPixelsMover {
public:
    CPixelsMover(
        const Vtl::CPtr<IImage>& source, const Vtl::CPtr<IImage>& target, const ICoordinatesConverter& converter)
        : source(BytesOf(source)), target(BytesOf(target)), converter(converter)
    {
    }

    void MoveRow(int y)
    {
        for (int left = 0, right; left < source->GetWidth(); left = right) {
            right = findLineEnd(y, left);
            longestLine = std::max(longestLine, right - left);
            const Vtl::CRect line = convert({left, y, right, y + 1}), first = convert({left, y, left + 1, y + 1});
            const int direction = first.left == line.left && first.top == line.top ? 1 : -1;
            copyLine(source->Pixel(left, y), right - left, target->Pixel(first.left, first.top),
                direction * (line.Height() == 1 ? target->PixelSize() : target->RowSize()));
        }
    }

private:
    Vtl::CRect convert(Vtl::CRect rect) const
    {
        converter.ConvertForward(rect);
        Vtl::CheckInternal(GetImageRect(*target).Contains(rect));
        return rect;
    }
    bool isLine(int y, int left, int right) const
    {
        const Vtl::CRect moved = convert({left, y, right, y + 1});
        return std::min(moved.Width(), moved.Height()) == 1 && std::max(moved.Width(), moved.Height()) == right - left;
    }
    int findLineEnd(int y, int left) const
    {
        int end = left + 1, tooFar = source->GetWidth() + 1;
        const auto probe = [&](int right) { (isLine(y, left, right) ? end : tooFar) = right; };
        for (const int length : {longestLine, longestLine + 1, longestLine - 1})
            if (end < left + length && left + length < tooFar)
                probe(left + length);
        while (tooFar - end > 1)
            probe((end + tooFar) / 2);
        return end;
    }
    void copyLine(const unsigned char* from, int length, unsigned char* to, std::ptrdiff_t step) const
    {
        const int pixelSize = source->PixelSize();
        if (step == pixelSize) {
            std::copy_n(from, length * pixelSize, to);
            return;
        }
        for (int i = 0; i < length; ++i)
            std::copy_n(from + i * pixelSize, pixelSize, to + i * step);
    }

    const Vtl::CPtr<CByteImage> source, target;
    const ICoordinatesConverter& converter;
    int longestLine = 0;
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
        CPixelsMover mover(image, result, turnOrDeskew);
        for (int y = 0; y < image->GetHeight(); ++y)
            mover.MoveRow(y);
        return result;
    }
};

const Vtl::CClassRegistrar<CImageTransformationServices> registrar(u"Image.ImageTransformationServices");

}

}
