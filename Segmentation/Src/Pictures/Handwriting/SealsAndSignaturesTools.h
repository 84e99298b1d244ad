#pragma once

#include "Platform/Objects/PageContent.h"
#include "Platform/Vantle/HashTable.h"

// Which of a page's word fragments are the ink of a seal or a signature. The text height is that of the print, in
// pixels.

namespace Velmora::SealsAndSignaturesTools {

using CMembers = Vtl::CHashTable<const CWordFragment*>;
using CFragments = Vtl::CArray<const CWordFragment*>;

bool IsTextLikeWord(const CWordFragment& fragment, int textHeight);
// By itself large enough. Seals are asked strictly, since they are larger than signatures.
bool IsSealOrSignatureLike(const CWordFragment& fragment, int textHeight, bool isStrict);
// Whether it touches a member, and has one near it that is large enough by itself.
bool CanJoin(const CMembers& members, const CWordFragment& fragment, int textHeight, bool isStrict, int resolution);
// The rectangle around the members. Where the given one is larger, each side goes out again over neighbouring fragments
// as far as the next gap, but not beyond the bounds.
CSRect FitRect(
    const CSRect& rect, const CMembers& members, const CFragments& fragments, const CSRect& bounds, int resolution);

// The ink of a seal or a signature, and where it is.
struct CInk {
    CSRect Rect;
    CMembers Members;
};
// Collects what lies about in the rectangle, fits the rectangle around it, and goes on from there as long as there is
// more. All lies in the bounds. Where there is no such ink, the rectangle stays as it is.
CInk CollectInk(const CPageContent& content, const CSRect& rect, const CSRect& bounds, int textHeight, bool isStrict);

}
