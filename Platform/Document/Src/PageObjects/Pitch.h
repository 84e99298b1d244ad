#pragma once

#include "Platform/Document/Src/PageObjects/TextRows.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora::PageObjects {

// The pixels from each letter to the next on a typewritten page. 0: it is none, or has too few letters to tell.
double FindPitch(const CTextRows& text);

// Whether a row of such a page is typed itself. A letterhead or handwriting isn't.
bool HasPitch(const CTextRows& text, const CTextRow& row, double pitch);

// Cuts it where the typist has left a space. The parts stand from left to right, and there is at least one. Returns for
// each word the index behind its last part.
std::vector<int> FindTypedWordEnds(const std::vector<CSInterval>& parts, double pitch);

}
