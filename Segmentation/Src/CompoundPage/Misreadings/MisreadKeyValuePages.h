#pragma once

#include "CompoundPage/Misreadings/AreaReading.h"

// Signs that an area is no page of keys and values. All are for readings as such.

namespace Velmora {

// Its only table begins with nothing.
bool HasEmptyFirstKey(const CAreaReading& reading);
bool HasUnalignedKeys(const CAreaReading& reading);
// A white gap runs down a key: there are columns of text.
bool HasDividedKeys(const CAreaReading& reading);
// No line of a paragraph crosses a wide gap in it.
bool HasGapInParagraph(const CAreaReading& reading);

}
