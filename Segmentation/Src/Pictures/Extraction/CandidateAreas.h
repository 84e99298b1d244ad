#pragma once

#include "Pictures/Extraction/PictureArea.h"
#include "Pictures/Extraction/PictureSearch.h"

namespace Velmora {

// The places in a column that may be pictures, by top. No two of them share a row.
CPictureAreas FindCandidateAreas(const CPictureSearch& search);

// Sorts the areas by top and unites all that share a row: what stands side by side in a column is one picture.
void MergeAreasSideBySide(CPictureAreas& areas);

}
