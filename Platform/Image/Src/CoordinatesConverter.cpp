#include "Platform/Image/CoordinatesConverter.h"

#include "Platform/Image/RunList.h"
#include "Platform/Image/Src/FloorDiv.h"
#include "Platform/Vantle/Registry.h"

#include <cmath>
#include <numbers>

namespace Image {

namespace {

enum TWay { Forward, Backward };

// Brings both ways together: a converter says where a point goes, and more only if rectangles and regions don't simply
// go where their corners go.
class CConverter : public ICoordinatesConverter {
public:
    CConverter(Vtl::CSize sourceSize, Vtl::CSize targetSize) : sourceSize(sourceSize), targetSize(targetSize) {}

    void ConvertForward(Vtl::CRect& rect) const override { rect = convert(rect, Forward); }
    void ConvertForward(Vtl::CPoint& point) const override { point = movePoint(point, Forward); }
    void ConvertForward(IRegion& region) const override { moveRegion(region, Forward); }
    void ConvertBackward(Vtl::CRect& rect) const override { rect = convert(rect, Backward); }
    void ConvertBackward(Vtl::CPoint& point) const override { point = movePoint(point, Backward); }
    void ConvertBackward(IRegion& region) const override { moveRegion(region, Backward); }
    Vtl::CSize GetSourceSize() const override { return sourceSize; }
    Vtl::CSize GetTargetSize() const override { return targetSize; }

protected:
    virtual Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const = 0;
    virtual Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const // never empty
    {
        const Vtl::CPoint a = movePoint({rect.left, rect.top}, way), b = movePoint({rect.right, rect.bottom}, way);
        return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
    }
    virtual void moveRegion(IRegion& region, TWay way) const
    {
        Vtl::CArray<Vtl::CRect> rects;
        region.GetRects(rects);
        for (Vtl::CRect& rect : rects)
            rect = moveRect(rect, way);
        region.SetRects(rects);
    }

    const Vtl::CSize sourceSize, targetSize;

private:
    Vtl::CRect convert(const Vtl::CRect& rect, TWay way) const
    {
        return rect.IsEmpty() ? Vtl::CRect() : moveRect(rect, way);
    }
};

class CShift final : public CConverter {
public:
    CShift(Vtl::CPoint resultOrigin, Vtl::CSize resultSize, Vtl::CSize sourceSize)
        : CConverter(sourceSize, resultSize), resultOrigin(resultOrigin)
    {
    }

private:
    Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const override
    {
        const int direction = way == Forward ? -1 : 1;
        return {point.x + direction * resultOrigin.x, point.y + direction * resultOrigin.y};
    }
    void moveRegion(IRegion& region, TWay way) const override
    {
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
        return from > 0 && to > 0 ? static_cast<int>(FloorDiv(static_cast<long long>(x) * to, from)) : x;
    }
    static int moveUp(int x, int from, int to) { return -moveDown(-x, from, to); }

    Vtl::CPoint movePoint(Vtl::CPoint point, TWay way) const override
    {
        const auto& [from, to] = getSizes(way);
        return {moveDown(point.x, from.width, to.width), moveDown(point.y, from.height, to.height)};
    }
    // Outwards, so that nothing vanishes and nothing leaves what it lay in.
    Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const override
    {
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

// Turns by a small angle around the pixel (0, 0): rows move sideways, then columns up or down, then rows again. A step
// only moves whole rows or columns, so no pixel is lost, and the way back is the turn by the opposite angle.
class CSmallTurn final : public CConverter {
public:
    CSmallTurn(double degrees, Vtl::CSize size)
        : CConverter(size, size),
          rowShift(-std::tan(degrees * std::numbers::pi / 360)),
          columnShift(std::sin(degrees * std::numbers::pi / 180))
    {
    }

private:
    static int shiftAt(int y, double shift, TWay way)
    {
        return static_cast<int>(std::lround(way == Forward ? y * shift : -y * shift));
    }

    Vtl::CPoint movePoint(Vtl::CPoint pixel, TWay way) const override
    {
        pixel.x += shiftAt(pixel.y, rowShift, way);
        pixel.y += shiftAt(pixel.x, columnShift, way);
        pixel.x += shiftAt(pixel.y, rowShift, way);
        return pixel;
    }
    // The bounding rectangle of the four corner pixels.
    Vtl::CRect moveRect(const Vtl::CRect& rect, TWay way) const override
    {
        Vtl::CRect bounds;
        for (const int x : {rect.left, rect.right - 1})
            for (const int y : {rect.top, rect.bottom - 1}) {
                const Vtl::CPoint corner = movePoint({x, y}, way);
                bounds = bounds | Vtl::CRect{corner.x, corner.y, corner.x + 1, corner.y + 1};
            }
        return bounds;
    }
    void moveRegion(IRegion& region, TWay way) const override
    {
        moveRows(region, rowShift, way);
        region.Transpose();
        moveRows(region, columnShift, way);
        region.Transpose();
        moveRows(region, rowShift, way);
    }
    static void moveRows(IRegion& region, double shift, TWay way)
    {
        const Vtl::CRect bounds = region.GetBoundingRect();
        std::vector<CSInterval> rows;
        for (int y = bounds.top; y < bounds.bottom; ++y) {
            const CSInterval* const row = region.GetRow(y);
            const size_t rowStart = rows.size();
            rows.resize(rowStart + (NextRow(row) - row));
            const int dx = shiftAt(y, shift, way);
            const CSInterval* const rowEnd = ClipRuns(row, INT16_MIN - dx, INT16_MAX - dx, dx, rows.data() + rowStart);
            rows.resize(rowEnd - rows.data());
        }
        region.SetRows(rows.data(), bounds.Height(), {0, bounds.top});
    }

    const double rowShift, columnShift; // pixels to the right for each row, down for each column
};

class CCompound final : public ICompoundCoordinatesConverter {
public:
    void ConvertForward(Vtl::CRect& rect) const override { convertForward(rect); }
    void ConvertForward(Vtl::CPoint& point) const override { convertForward(point); }
    void ConvertForward(IRegion& region) const override { convertForward(region); }
    void ConvertBackward(Vtl::CRect& rect) const override { convertBackward(rect); }
    void ConvertBackward(Vtl::CPoint& point) const override { convertBackward(point); }
    void ConvertBackward(IRegion& region) const override { convertBackward(region); }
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
        return new CStretch(sourceSize, resultSize);
    }
    Vtl::CPtr<ICoordinatesConverter> CreateTurn(int rotationCode, bool mirrored, Vtl::CSize sourceSize) override
    {
        return new CTurn(rotationCode, mirrored, sourceSize);
    }
    Vtl::CPtr<ICoordinatesConverter> CreateDeskew(double degrees, Vtl::CSize sourceSize) override
    {
        Vtl::CheckInternal(std::abs(degrees) <= 45);
        const Vtl::CPtr<ICoordinatesConverter> turn = new CSmallTurn(degrees, sourceSize);
        Vtl::CRect turned{0, 0, sourceSize.width, sourceSize.height};
        turn->ConvertForward(turned);
        const Vtl::CPtr<ICompoundCoordinatesConverter> deskew = new CCompound;
        deskew->Add(turn);
        deskew->Add(CreateShift(turned.left, turned.top, {turned.Width(), turned.Height()}, sourceSize));
        return deskew;
    }
};

const Vtl::CClassRegistrar<CCompound> compoundRegistrar(u"Image.CompoundCoordinatesConverter");
const Vtl::CClassRegistrar<CCreator> creatorRegistrar(u"Image.CoordinatesConvertersCreator");

}

}
