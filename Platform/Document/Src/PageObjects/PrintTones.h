#pragma once

#include "Platform/Image/Image.h"

#include <array>

namespace Velmora::PageObjects {

// Tells print from the grain of a photograph, which may have the shape of letters: of print either the ground or the
// ink has nearly one tone, of grain neither. Blurred print has less of it, but all over the page.
class CPrintTones {
public:
    // The white within letters that touch would pass for light ink if it were read as generously as blurred print.
    CPrintTones(const Vtl::CPtr<Image::IImage>& gray, bool isLightInk);

    // How much in and around the rectangle has nearly one tone, in thousandths.
    int MeasureEvenness(const CSRect& rect) const;
    // Whether the large letter in the rectangle is filled with one tone. Things on a photograph are shaded.
    bool HasEvenInk(const CSRect& rect) const;

private:
    // In a sample of rows.
    std::array<int, 256> countTones(const Vtl::CRect& place, int maxRows) const;

    const Vtl::CRect page;
    const Vtl::CPtr<Image::IGrayImageReader> reader;
    const bool isLightInk;
    int minSpread = 4; // of the tones that count as one
};

}
