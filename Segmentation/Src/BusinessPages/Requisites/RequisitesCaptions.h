#pragma once

#include "BusinessPages/Requisites/RequisitesBlock.h"

namespace Velmora {

// Whether a row of text is set in from both sides of the text that it belongs to, and stands in its middle. Neither is
// empty.
bool IsCentredHeading(const CSRect& row, const CSRect& text);

// Makes the text in the rectangle the caption of the requisites, if there is any.
void AddRequisitesCaption(CRequisitesDocumentModelObject& requisites, const CSRect& rect, const CRequisitesPage& page,
    const CSealsAndSignatures& seals);
// The same for the last row of the text above, if it is a heading and stands apart from the text before it. The row
// stays in the text.
void AddRequisitesCaptionFromTextAbove(CRequisitesDocumentModelObject& requisites, const CRequisitesPrint& above,
    const CSRect& textRect, const CRequisitesPage& page, const CSealsAndSignatures& seals);

}
