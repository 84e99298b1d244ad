#pragma once

#include "Platform/Document/Src/PageObjects/Rules.h"
#include "Platform/Objects/PageImages.h"

namespace Velmora::PageObjects {

// All ink of a page, shared out among the components of the rules and these.
struct CFoundComponents {
    COwnedInk Ink;
    CInkRows Columns; // the same ink with x and y exchanged
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> Components;
    CComponents Letters; // those that may be text or patterns: all but the grounds of light text
};

// Joins what the rules leave of the ink to components, and measures these and the rules'. Where a letter touches a rule
// within a row it loses a pixel, so that every run has one owner. isGround tells of each piece of the page's ink
// whether light text stands on it.
CFoundComponents FindComponents(const CPageInk& ink, const CFoundRules& rules, const Vtl::CArray<bool>& isGround);

// The measured components of an image without regard to rules.
Vtl::CArray<Vtl::CPtr<CRasterComponent>> CreateComponents(Image::IImage& blackWhite);

// Makes a component of each piece, not yet measured.
COwnedInk ShareOut(CInkRows ink, const CInkPieces& pieces, Vtl::CArray<Vtl::CPtr<CRasterComponent>>& components);

// Measures the owners of ink: rectangles and all counts but HoleCount.
void MeasureOwners(const COwnedInk& ink);

// Leaves those components for which the test holds, and their ink.
template<class TPredicate>
void KeepComponents(COwnedInk& ink, Vtl::CArray<Vtl::CPtr<CRasterComponent>>& components, const TPredicate& isKept)
{
    ink.Rows = SelectRuns(ink.Rows, [&](int run) { return isKept(*ink.Owners.data()[run]); });
    std::erase_if(ink.Owners, [&](const CRasterComponent* owner) { return owner && !isKept(*owner); });
    std::erase_if(components, [&](const auto& component) { return !isKept(*component); });
}

// The image shows this ink.
Vtl::CPtr<const CExtendedRleImage> CreateExtendedImage(const Vtl::CPtr<Image::IImage>& image, const COwnedInk& ink);

}
