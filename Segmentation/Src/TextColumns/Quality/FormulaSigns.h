#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

// What belongs to the formulas in a text, though it is in none of its lines.

namespace Velmora {

// Integrals, brackets and fractions: too high for their lines, but read with them.
Vtl::CArray<CSRect> CollectTallSigns(const CLineObjects& lines, const CPageContent& content);

// Numbers of formulas stand alone at the right edge of the column, but not always level with the line that was made of
// the formula, which is set in on its other side.
Vtl::CArray<CSRect> CollectFormulaNumbers(
    const CLineObjects& lines, const CTextColumnDocumentModelObject& column, const CPageContent& content);

}
