// Both predicates are signs of determinants. An infinite point is its direction times a distance M; the determinant is
// then a polynomial in M, and for a large M its highest term decides.

#include "Toolset/Src/Graphs/DelaunayPredicates.h"

#include <array>

namespace Velmora {

namespace {

__extension__ typedef __int128 CWide; // four factors of 16 bits, summed

template<size_t Size>
using CPolynomial = std::array<CWide, Size>; // from the constant term on

template<size_t Size>
CPolynomial<Size> operator+(CPolynomial<Size> a, const CPolynomial<Size>& b)
{
    for (size_t i = 0; i < Size; ++i)
        a[i] += b[i];
    return a;
}

template<size_t Size>
CPolynomial<Size> operator-(CPolynomial<Size> a, const CPolynomial<Size>& b)
{
    for (size_t i = 0; i < Size; ++i)
        a[i] -= b[i];
    return a;
}

template<size_t Size>
CPolynomial<2 * Size - 1> operator*(const CPolynomial<Size>& a, const CPolynomial<Size>& b)
{
    CPolynomial<2 * Size - 1> product{};
    for (size_t i = 0; i < Size; ++i)
        for (size_t j = 0; j < Size; ++j)
            product[i + j] += a[i] * b[j];
    return product;
}

template<size_t Size>
int getSign(const CPolynomial<Size>& polynomial)
{
    for (size_t i = Size; i-- > 0;) {
        if (polynomial[i] != 0)
            return polynomial[i] > 0 ? 1 : -1;
    }
    return 0;
}

// From one point to another. Size 1 does for finite points, and is plain arithmetic.
template<size_t Size>
struct CVector {
    CVector(CDelaunayTriangulationPoint from, CDelaunayTriangulationPoint to)
    {
        const auto add = [&](CDelaunayTriangulationPoint point, int sign) {
            const size_t power = point.IsInfinite ? Size - 1 : 0;
            X[power] += sign * point.Place.x;
            Y[power] += sign * point.Place.y;
        };
        add(to, 1);
        add(from, -1);
    }
    auto Cross(const CVector& other) const { return X * other.Y - Y * other.X; }
    auto Square() const { return X * X + Y * Y; }

    CPolynomial<Size> X{}, Y{};
};

template<size_t Size>
int getCircleSign(CVector<Size> a, CVector<Size> b, CVector<Size> c)
{
    return getSign(a.Square() * b.Cross(c) + b.Square() * c.Cross(a) + c.Square() * a.Cross(b));
}

}

int GetOrientation(CDelaunayTriangulationPoint a, CDelaunayTriangulationPoint b, CDelaunayTriangulationPoint c)
{
    return a.IsInfinite || b.IsInfinite || c.IsInfinite ? getSign(CVector<2>(a, b).Cross({a, c}))
                                                        : getSign(CVector<1>(a, b).Cross({a, c}));
}

bool IsInCircle(CDelaunayTriangulationPoint a, CDelaunayTriangulationPoint b, CDelaunayTriangulationPoint c,
    CDelaunayTriangulationPoint point)
{
    return a.IsInfinite || b.IsInfinite || c.IsInfinite || point.IsInfinite
               ? getCircleSign<2>({point, a}, {point, b}, {point, c}) > 0
               : getCircleSign<1>({point, a}, {point, b}, {point, c}) > 0;
}

}
