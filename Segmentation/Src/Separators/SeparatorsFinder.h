#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// The rules of a page as blocks of the host's layout, in source-image coordinates.
struct CFoundSeparators {
    Vtl::CArray<Vtl::CPtr<Corvaine::ISeparatorsBoxBlock>> Boxes;
    // Those in no box. Here and in each box: black before dotted ones, and of both the horizontal ones first.
    Vtl::CArray<Vtl::CPtr<Corvaine::ISeparatorBlock>> Separators;
};

// Hands the black and dotted separators of a page to the host, those that make a frame as one box.
class CSeparatorsFinder {
public:
    // The page is lent: it must outlive the finder.
    explicit CSeparatorsFinder(const Corvaine::IPageObjects& page) : page(page) {}

    // Those that lie wholly in the region, which is given in source-image coordinates.
    CFoundSeparators FindSeparators(const Image::IRegion& searchRegion) const;

private:
    const Corvaine::IPageObjects& page;
};

}
