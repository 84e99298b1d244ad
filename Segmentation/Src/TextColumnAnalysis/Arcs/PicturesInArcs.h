#pragma once

#include "Pictures/PictureDocumentModelObject.h"
#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// All that is in the arc as one picture, without the texts in it; null: there is nothing.
Vtl::CPtr<CPictureDocumentModelObject> FindPicture(const CArcArea& arc);

// Gives the pictures and charts of the readings the texts that stand in them, as far as the analysis allows. That costs
// more than to find the objects, so it is done for the chosen column only.
void FetchInnerTexts(const Vtl::CArray<CArcAnalysisResultPtr>& readings, const CColumnContext& column);

}
