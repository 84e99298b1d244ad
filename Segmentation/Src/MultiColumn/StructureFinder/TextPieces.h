#pragma once

#include "MultiColumn/DivisionGraph/DivisionWord.h"
#include "Platform/Document/PageObjects.h"

#include <optional>

namespace Velmora {

struct CTextPieces {
    Vtl::CArray<Vtl::CPtr<CDivisionWord>> Words;
    Vtl::CArray<CSRect> Marks; // too small to keep columns apart; they belong to the text around them
};

// The lines of text in the region, cut where they may run on into another column. What stands there beside text counts,
// too, but not pictures of a source document or light text. None: there is no text of a usual height.
std::optional<CTextPieces> FindTextPieces(const Corvaine::IPageObjects& page, const Image::IRegion& region);

// The part of an object that lies in the region. Null: there is none.
Vtl::CPtr<CDivisionWord> CreateDivisionWord(
    const CShapedObject& object, const Image::IRegion& region, TDivisionWordKind kind);

// Whether it stands for a picture of the source document.
bool IsSourcePicture(const CWordFragment& fragment);

}
