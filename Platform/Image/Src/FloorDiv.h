#pragma once

namespace Image {

// n / d rounded down, also below 0; d > 0.
constexpr long long FloorDiv(long long n, long long d)
{
    return n / d - (n % d < 0);
}
constexpr long long CeilDiv(long long n, long long d)
{
    return -FloorDiv(-n, d);
}

}
