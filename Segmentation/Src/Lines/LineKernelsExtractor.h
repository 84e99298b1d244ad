#pragma once

#include "Platform/Document/PageObjects.h"

#include <optional>

namespace Velmora {

// The page rows Top to Bottom - 1 in which the bodies of a line's letters lie, without ascenders and descenders.
struct CLineKernel {
    int Top = 0, Bottom = 0;

    bool operator==(const CLineKernel&) const = default;
    friend std::ostream& operator<<(std::ostream& stream, const CLineKernel& kernel)
    {
        return stream << '{' << kernel.Top << ", " << kernel.Bottom << '}';
    }
};

// Finds the rows of horizontal text in an area. The ink of the words decides: each peak of its row profile is a line.
// The words' own kernels bring back lines that this loses, and stand in where words have no ink.
class CLineKernelsExtractor {
public:
    // The page and the array are lent. The words may reach beyond the area; all are inverted, or none is.
    CLineKernelsExtractor(const Corvaine::IPageObjects& page, bool isInverted, const CSRect& area,
        const Vtl::CArray<const CWordFragment*>& words);

    // By ascending bottom; none is empty, all lie in the rows of the area.
    Vtl::CArray<CLineKernel> GetLineKernels() const;
    // For an area that is known to hold one line. None: no text, or ink and words disagree on where it is.
    std::optional<CLineKernel> GetSingleLineKernel() const;

private:
    Vtl::CArray<CLineKernel> findCoverageKernels() const;

    const Corvaine::IPageObjects& page;
    const bool isInverted;
    const CSRect area;
    const Vtl::CArray<const CWordFragment*>& words;
    const bool hasInk; // at least one of the words
};

}
