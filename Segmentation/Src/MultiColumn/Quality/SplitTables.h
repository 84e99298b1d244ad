#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

Vtl::CArray<const CTableStructure*> CollectTables(const CTextColumnDocumentModelObject& column); // from top to bottom

// Two tables side by side in neighbouring columns are likely one that was cut in two, if they begin and end at the same
// heights and their rows agree; unless their columns are alike, too, as in a list that is set in columns. The text
// height is in pixels.
CQuality CalculateTablePairQuality(const CTableStructure& left, const CTableStructure& right, int textHeight);

}
