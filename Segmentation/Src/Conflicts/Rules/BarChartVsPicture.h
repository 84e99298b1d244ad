#pragma once

#include "Charts/Bars/BarChart.h"
#include "Conflicts/Rules/ConflictContext.h"
#include "Pictures/PictureDocumentModelObject.h"

// A photograph with upright or lying parts of one width is easily taken for a bar chart, and a bar chart in a frame for
// a picture. These two find the sure cases; both may answer false.

namespace Velmora {

bool IsSurelyBarChart(const CConflictContext&, const CPictureDocumentModelObject&, const CBarChart&);
bool IsPictureTakenForBarChart(const CConflictContext&, const CPictureDocumentModelObject&, const CBarChart&);

}
