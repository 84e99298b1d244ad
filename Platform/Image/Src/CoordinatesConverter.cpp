/*
 * Supplies converters that carry points, rectangles and regions between a source image and the
 * image made from it: shifts, stretches, turns and chains of them, with small rotations taken from
 * CDeskew. CCreator makes the single steps, and CCompound passes a place through the steps added
 * to it, forward in the order of adding and backward in reverse. The classes stay in an unnamed
 * namespace and are registered by name at the end.
 */
#include "Platform/Image/CoordinatesConverter.h"

#include "Platform/Image/Src/Deskew.h"
#include "Platform/Image/Src/FloorDiv.h"
#include "Platform/Vantle/Registry.h"

#include <cmath>

namespace Image {

namespace {

class CShift final : public CConverter {
public:
    CShift(Vtl::CPoint resultOrigin, Vtl::CSize resultSize, Vtl::CSize sourceSize)
        : CConverter(sourceSize, resultSize), resultOrigin(resultOrigin)
    {
    }

private:
    Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const override
    {
        // The origin is subtracted on the way forward: with 10 as its x, the source column 15
        // becomes 5 in the result.
        const int direction = way == Forward ? -1 : 1;
        return {point.x + direction * resultOrigin.x, point.y + direction * resultOrigin.y};
    }
    void moveRegion(IRegion& region, TWay way) const override
    {
        // An identity is a shift by nothing, and its regions needn't be taken apart and rebuilt.
        if (resultOrigin != Vtl::CPoint())
            CConverter::moveRegion(region, way);
    }

    const Vtl::CPoint resultOrigin; // in the source image
};

class CStretch final : public CConverter {
public:
    using CConverter::CConverter;

private:
    // An image without pixels has nothing to stretch.
    static int moveDown(int x, int from, int to)
    {
        // The product is formed in 64 bits, as that of two large ints would overflow. Rounding
        // goes down for negative positions too.
        return from > 0 && to > 0 ? static_cast<int>(FloorDiv(static_cast<long long>(x) * to, from)) : x;
    }
    // Negating twice turns rounding down into rounding up: from 10 to 3, the position 5 gives 1.5,
    // so moveDown returns 1 and moveUp 2.
    static int moveUp(int x, int from, int to) { return -moveDown(-x, from, to); }

    Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const override
    {
        const auto& [from, to] = getSizes(way);
        return {moveDown(point.x, from.width, to.width), moveDown(point.y, from.height, to.height)};
    }
    // Outwards, so that nothing vanishes and nothing leaves what it lay in.
    Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const override
    {
        // From 10 to 3, the pixel from 3 to 4 covers 0.9 to 1.2 and becomes 0 to 2.
        const auto& [from, to] = getSizes(way);
        return {moveDown(rect.left, from.width, to.width), moveDown(rect.top, from.height, to.height),
            moveUp(rect.right, from.width, to.width), moveUp(rect.bottom, from.height, to.height)};
    }
    std::pair<Vtl::CSize, Vtl::CSize> getSizes(TWay way) const
    {
        return way == Forward ? std::pair(sourceSize, targetSize) : std::pair(targetSize, sourceSize);
    }
};

// Quarter turns and mirror images. Each is a choice of three steps: mirror x, mirror y, exchange x and y.
class CTurn final : public CConverter {
public:
    // Code 0 keeps the image, 1 is a quarter turn clockwise, 2 one counterclockwise and 3 a half
    // turn. With mirrored, the source is first mirrored left to right; for codes 2 and 3 this
    // cancels the mirroring in x that the turn needs.
    CTurn(int rotationCode, bool mirrored, Vtl::CSize size)
        : CConverter(size, isQuarter(rotationCode) ? Vtl::CSize{size.height, size.width} : size),
          mirrorsX((rotationCode >= 2) != mirrored),
          mirrorsY(rotationCode % 2 == 1),
          exchanges(isQuarter(rotationCode))
    {
        Vtl::CheckInternal(0 <= rotationCode && rotationCode <= 3);
    }

private:
    static bool isQuarter(int rotationCode) { return rotationCode == 1 || rotationCode == 2; }

    Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const override
    {
        // The mirrorings use the source size, so the exchange comes last on the way forward and
        // first on the way back. A mirroring undoes itself and needs no direction. With code 1 and
        // a source 40 high, (10, 5) goes to (10, 35), then to (35, 10).
        if (exchanges && way == Backward)
            std::swap(point.x, point.y);
        if (mirrorsX)
            point.x = sourceSize.width - point.x;
        if (mirrorsY)
            point.y = sourceSize.height - point.y;
        if (exchanges && way == Forward)
            std::swap(point.x, point.y);
        return point;
    }

    const bool mirrorsX, mirrorsY, exchanges;
};

class CCompound final : public ICompoundCoordinatesConverter {
public:
    void ConvertForward(Vtl::CRect& rect) const override { convertForward(rect); }
    void ConvertForward(Vtl::CPoint& point) const override { convertForward(point); }
    void ConvertForward(IRegion& region) const override { convertForward(region); }
    void ConvertBackward(Vtl::CRect& rect) const override { convertBackward(rect); }
    void ConvertBackward(Vtl::CPoint& point) const override { convertBackward(point); }
    void ConvertBackward(IRegion& region) const override { convertBackward(region); }
    // Without steps a place stays as it is and both sizes are the default.
    Vtl::CSize GetSourceSize() const override { return steps.empty() ? Vtl::CSize() : steps.front()->GetSourceSize(); }
    Vtl::CSize GetTargetSize() const override { return steps.empty() ? Vtl::CSize() : steps.back()->GetTargetSize(); }
    void Add(const Vtl::CPtr<ICoordinatesConverter>& next) override
    {
        Vtl::CheckInternal(next != nullptr);
        steps.push_back(next);
    }

private:
    template<class T>
    void convertForward(T& place) const
    {
        for (const auto& step : steps)
            step->ConvertForward(place);
    }
    template<class T>
    void convertBackward(T& place) const
    {
        for (auto step = steps.rbegin(); step != steps.rend(); ++step)
            (*step)->ConvertBackward(place);
    }

    std::vector<Vtl::CPtr<ICoordinatesConverter>> steps;
};

class CCreator final : public ICoordinatesConvertersCreator {
public:
    Vtl::CPtr<ICoordinatesConverter> CreateShift(int dx, int dy, Vtl::CSize resultSize, Vtl::CSize sourceSize) override
    {
        return new CShift({dx, dy}, resultSize, sourceSize);
    }
    Vtl::CPtr<ICoordinatesConverter> CreateIdentity(Vtl::CSize size) override { return CreateShift(0, 0, size, size); }
    Vtl::CPtr<ICoordinatesConverter> CreateStretch(Vtl::CSize resultSize, Vtl::CSize sourceSize) override
    {
        // The constructor taken over from CConverter wants the source size first.
        return new CStretch(sourceSize, resultSize);
    }
    Vtl::CPtr<ICoordinatesConverter> CreateTurn(int rotationCode, bool mirrored, Vtl::CSize sourceSize) override
    {
        return new CTurn(rotationCode, mirrored, sourceSize);
    }
    Vtl::CPtr<ICoordinatesConverter> CreateDeskew(double degrees, Vtl::CSize sourceSize) override
    {
        Vtl::CheckInternal(std::abs(degrees) <= 15);
        return new CDeskew(degrees, sourceSize);
    }
};

const Vtl::CClassRegistrar<CCompound> compoundRegistrar(u"Image.CompoundCoordinatesConverter");
const Vtl::CClassRegistrar<CCreator> creatorRegistrar(u"Image.CoordinatesConvertersCreator");

}

}
