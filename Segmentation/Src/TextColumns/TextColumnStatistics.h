#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// Measures the text of a column from its objects, which lie in the rectangle. Beside an incut a line says nothing about
// the column's edge there. The intervals are ascending and disjoint.
CTextColumnStatistics MeasureTextColumn(const CDocumentModelObjects& objects, const CSRect& columnRect,
    const CIntervals& leftIncuts, const CIntervals& rightIncuts);

}
