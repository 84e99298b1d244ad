#pragma once

#include "CompoundPage/Misreadings/AreaReading.h"

// Signs that an area is no single column, or that it holds something else than what was found in it. All but the first
// are for readings as a column.

namespace Velmora {

// A table or a chart of the area isn't found again, nearly whole, as such.
bool LosesTableOrChart(const CAreaReading& reading);

// There are more texts beside the column than one expects there.
bool HasSeveralTextIncuts(const CAreaReading& reading);
// A white gap runs through a text block, between lines that belong to different texts of the source document.
bool JoinsTextFlows(const CAreaReading& reading);
// The same with a gap as high as the block, whatever the source says.
bool HasDividedTextBlock(const CAreaReading& reading);

bool HasWeakChart(const CAreaReading& reading);
// It has no title bar, and is no darker than the page.
bool HasFrameLikeScreenshot(const CAreaReading& reading);
bool HasMeaninglessPicture(const CAreaReading& reading);

}
