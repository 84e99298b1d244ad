#pragma once

#include "Platform/Objects/PageContent.h"

#include <string>
#include <vector>

namespace Test {

// A page as a test sees it: what was found on it, drawn as text. What the drawing can't show is added to the result.
//
//     DrawPage({"AAA BB   CCCC",      A cell is 10 x 10 pixels, at 100 dpi.
//               "-------------",      A run of equal letters is a word, each cell one letter of it.
//               "DDDD .  | ###",      - and | are black separators, 2 pixels thick, + belongs to both.
//               "EE EEE  | ###"})     A dot is a mark, a block of # a picture.
//
// The small letters of a word reach from 3 pixels below its top to its bottom. In ExtendedImage and TransposedImage
// a word is hatched in these rows (every other column is black), so they are the kernel of its line as well; all else
// is solid. IPageObjects::Create makes the other images. For letters of real pixels there is CCanvas.
Vtl::CPtr<Velmora::CPageContent> DrawPage(const std::vector<std::string>& rows);

}
