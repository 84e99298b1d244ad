#pragma once

#include "Platform/Document/Src/PageObjects/Words.h"

// What a printed photograph or a patterned ground is made of. Unlike dust, dots are drawings.

namespace Velmora::PageObjects {

// There may be a hundred thousand. If each were a drawing, all that follows would look at every single one: then those
// close together become one.
void JoinDots(const CPage& page, Vtl::CArray<Vtl::CPtr<CWordFragment>>& words);

// The dots of a printed photograph hang together here and there, and look like letters. But there are more of them all
// around than letters have room.
class CScreen {
public:
    CScreen(std::vector<CSPoint> dots, double point);
    bool IsAround(const CSRect& word) const;

private:
    std::vector<CSPoint> dots; // from top to bottom
    const int maxSize;         // pixels
};

// Black-and-white pages show light grays as specks. Where a texture has no text these are no dust: a photograph would
// lack its lightest tones without them, and what looks like a word in its grain is none. Else they are a ground.
void AddSpecksOfPictures(const CPage& page, const CComponents& specks, const CTextures& textures,
    Vtl::CArray<Vtl::CPtr<CWordFragment>>& words);

}
